// Water to swim in. None is made yet.
#pragma once

#include "game/System/toolkits/math/NVec3.h"

namespace Interaction {

class CWaterFilter {
public:
    static bool IsPointInWater(const NVec3&) { return false; }
};

}  // namespace Interaction
