// Something that players collect. None is made yet.
#pragma once

#include "game/Objects/Characters/CharacterMsgs.h"
#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace Interaction {

class CPickUp : public CBaseBehaviour {
public:
    ePickupTypes GetPickupType() const { return ePickupTypes_Invalid; }
    void Throw(const RwV3d& /*velocity*/, Characters::CCharacterBehaviour* /*thrower*/) {}
};

}  // namespace Interaction
