// What drives a character: a player or the AI. A character has at most one of each.
#pragma once

#include "game/System/toolkits/math/NVec3.h"

enum eControllerType { eController_None, eController_Player, eController_Enemy, eController_NPC };

namespace Characters {

class CCharacterBehaviour;

class CCharacterController {
public:
    virtual void OnOwnerSelected() {}
    virtual void SetOwner(CCharacterBehaviour* owner);
    virtual eControllerType GetType() const { return eController_None; }
    virtual void Update(float /*seconds*/) {}

    CCharacterBehaviour* GetOwner() const { return m_pOwner; }
    // Zero without an owner.
    NVec3 GetPos() const;
    NVec3 GetDir() const;
    // Along the ground: heights don't count.
    float DistanceSq2D(const NVec3& point) const;
    float DistanceSq2D(const CCharacterController& other) const { return DistanceSq2D(other.GetPos()); }

protected:
    ~CCharacterController() = default;

    CCharacterBehaviour* m_pOwner = nullptr;
};

}  // namespace Characters
