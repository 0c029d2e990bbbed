#include "game/Objects/Characters/Controllers/CCharacterController.h"

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"

namespace Characters {

void CCharacterController::SetOwner(CCharacterBehaviour* owner) {
    m_pOwner = owner;
    OnOwnerSelected();
}

NVec3 CCharacterController::GetPos() const { return m_pOwner ? m_pOwner->GetNVecPos() : NVec3(); }
NVec3 CCharacterController::GetDir() const { return m_pOwner ? m_pOwner->GetAt() : NVec3(); }

float CCharacterController::DistanceSq2D(const NVec3& point) const {
    const NVec3 way = GetPos() - point;
    return way.x * way.x + way.z * way.z;
}

}  // namespace Characters
