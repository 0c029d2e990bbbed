// Places where the picture wavers. There are none yet.
#pragma once

class CZone;

class cDistortObject {
public:
    static void RenderEffects(CZone*) {}
};
