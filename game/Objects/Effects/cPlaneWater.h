// The zone's water. There is none yet.
#pragma once

#include "platform/rw/math/RwMatrix.h"

class CZone;

class cPlaneWater {
public:
    static void Reflect(RwMatrix*) {}
    static void Render(CZone*, bool, float, float, float, float) {}
};
