// Ground that travels. None is made yet.
#pragma once

#include "game/AI/DynamicPortalBuilder.h"

namespace Interaction {

class CMovingPlatform : public AI::DynamicPortalBuilder {};

}  // namespace Interaction
