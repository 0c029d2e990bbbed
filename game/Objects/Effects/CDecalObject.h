// Marks on the ground and the walls. There are none yet.
#pragma once

namespace RWS::MainLoop {
struct sUpdateData;
}

class CDecalObject {
public:
    static void RenderDecals(const RWS::MainLoop::sUpdateData&, bool) {}
};
