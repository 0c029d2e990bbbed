// CCharacterBehaviour: where it is, and who holds it. It doesn't teleport yet, and no camera hears of it.
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/System/Core/Debug.h"
#include "game/System/Physics/CPhysicsCharacterController.h"

namespace Characters {

void CCharacterBehaviour::SetMatrix(const RwMatrix* matrix, bool resetVelocity) {
    RwMatrix place = *matrix;  // it may be its own, which the body moves
    NVec3 position = place.pos;
    RWS_ASSERT(position == position, "NaN!");
    ValidatePosition(GetNVecPos(), position);
    if (m_physicsController) {
        RwMatrix centre;
        RwMatrixOrthoNormalize(&centre, &place);
        centre.pos = NVec3(place.pos) - NVec3(m_modelDisplacement.pos);
        m_physicsController->Respot(&centre, resetVelocity);
    }
    mOldPosition = position;
    RememberFacing(place.at);
    if (mTargettingTurnBlocked) mTargetTurnDirection = mTurnDirection = place.at;
    place.pos = position;
    CBaseBehaviour::SetMatrix(&place);
}

void CCharacterBehaviour::SetPosition(const NVec3& position) {
    RWS_ASSERT(position == position, "NaN!");
    NVec3 valid = position;
    ValidatePosition(GetNVecPos(), valid);
    GetMatrix()->pos = valid;
}

void CCharacterBehaviour::Respot(const RwMatrix* matrix, bool resetVelocity) {
    if (IsSwimming()) DoSwimming(false, true);
    SetMatrix(matrix, resetVelocity);
}

void CCharacterBehaviour::Respot(const NVec3& position, bool resetVelocity) {
    RwMatrix matrix = *GetMatrix();
    matrix.pos = position;
    Respot(&matrix, resetVelocity);
}

void CCharacterBehaviour::UpdateMatrixFromMount(const Animation::s_Mount* mount) { Respot(mount->Matrix.pos, true); }

void CCharacterBehaviour::Teleport(const NVec3&, const NVec3&) {}
void CCharacterBehaviour::DoTeleport(const RwMatrix&, bool) {}
bool CCharacterBehaviour::UpdateFinishedTeleporting() { return false; }
void CCharacterBehaviour::UpdateRespotting(float) {}
void CCharacterBehaviour::ResetToLastValidPos(bool) {}
void CCharacterBehaviour::AddToTrackingDetails(bool, bool) {}

bool CCharacterBehaviour::FindSpotOnCollision(const NVec3&, NVec3&, int16_t, float, float,
                                              Physics::CPhysicsObject*) const {
    return false;
}

void CCharacterBehaviour::ZoneExit(CZone* zone) {
    RWS_ASSERT(zone == mp_zone, "Removed from a different zone to which this was added");
    mp_zone = nullptr;
}

void CCharacterBehaviour::SetPlayerController(CPlayerController* controller) {
    m_pPlayerController = controller;
    m_Activator.DelQueryTrigger(controller ? &ActivatorMessages::ally_trigger : &ActivatorMessages::player_trigger);
    m_Activator.AddQueryTrigger(controller ? &ActivatorMessages::player_trigger : &ActivatorMessages::ally_trigger);
    m_Activator.SetEnabled(true);
}

}  // namespace Characters
