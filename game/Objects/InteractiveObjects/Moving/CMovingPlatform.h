// Ground that travels. None is made yet.
#pragma once

#include "game/AI/DynamicPortalBuilder.h"

namespace Interaction {

class CMovingPlatform : public AI::DynamicPortalBuilder {
public:
    NVec3 GetVel() const { return {}; }
};

}  // namespace Interaction
