// CCharacterBehaviour: where it is, where it was last safe, and who holds it.
#include <algorithm>

#include "game/KeskTransition/CStateMachine.h"
#include "game/Objects/Cameras/CameraMsgs.h"
#include "game/Objects/Cameras/Constraint/CConstraintCamera.h"
#include "game/Objects/Cameras/Halvi/CHalviCamera.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/Objects/Characters/Players.h"
#include "game/Objects/Effects/Instances/SFXManager.h"
#include "game/Objects/Triggers/Activator.h"
#include "game/ProgressTracking/CSessionData.h"
#include "game/System/Core/Debug.h"
#include "game/System/Physics/CBulletPhysics.h"
#include "game/System/Physics/Characters/CPhysicsCharacterController.h"

namespace Characters {

static constexpr int16_t kGround =
    Physics::eCollisionFilterDefault | Physics::eCollisionFilterStatic | Physics::eCollisionFilterKinematic;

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
    if (Effects::SFXManager::Exists()) Effects::SFXManager::Instance()->ForceUpdate();
}

void CCharacterBehaviour::Respot(const NVec3& position, bool resetVelocity) {
    RwMatrix matrix = *GetMatrix();
    matrix.pos = position;
    Respot(&matrix, resetVelocity);
}

void CCharacterBehaviour::UpdateMatrixFromMount(const Animation::s_Mount* mount) { Respot(mount->Matrix.pos, true); }

static void TeleportCamera() {
    Camera::CBaseCamera* selected = GetSelectedCamera();
    if (auto* camera = selected ? selected->SafeCast<Camera::CConstraintCamera>() : nullptr) camera->DoTeleport(true);
}

// The follow camera has watched the first player fall, and would look back at him from beyond the edge.
static void BringFollowCameraBehind() {
    if (auto* camera = dynamic_cast<Camera::CHalviCamera*>(GetSelectedCamera())) camera->BeginBehindHero();
}

void CCharacterBehaviour::Teleport(const NVec3& position, const NVec3& direction) {
    NVec3 right = GLOBAL_UP_VECTOR.CrossProduct(direction);
    right.Normalize();
    RwMatrix place = *GetMatrix();  // without a direction along the ground it looks where it did
    if (right != NVec3()) place = {.right = right, .up = direction.CrossProduct(right), .at = direction};
    place.pos = position;
    DoTeleport(place, true);
}

void CCharacterBehaviour::DoTeleport(const RwMatrix& matrix, bool withEffect) {
    mTeleDestination = matrix;
    if (withEffect) ShowRespotEffect(mTeleDestination.pos);
    BlockTargettingTurn(true);
    Respot(&mTeleDestination, true);
    m_bTeleporting = true;
    PerformRespotCoolOff();
}

// At the height of its centre.
void CCharacterBehaviour::ShowRespotEffect(const NVec3& place) {
    const RwV3d position = place - GLOBAL_UP_VECTOR * m_modelDisplacement.pos.y, forward = GetAt();
    CreateHitEffect(&position, &forward, false, "Re_spot_FX.rws");
}

bool CCharacterBehaviour::UpdateFinishedTeleporting() {
    constexpr float kArrived = 0.3f;
    NVec3 way = GetNVecPos() - NVec3(mTeleDestination.pos);
    way.y = 0;
    if (!(way.Length() < kArrived)) return false;
    BlockTargettingTurn(false);
    m_bTeleporting = false;
    return true;
}

void CCharacterBehaviour::AddToTrackingDetails(bool add, bool useLastValidPos) {
    if (m_bTeleporting && UpdateFinishedTeleporting()) TeleportCamera();
    StTrackingDetails details(this);
    details.flags = eTracking_Character;
    details.dir = GetAt();
    if (useLastValidPos) {
        details.pos = mLastValidMatrix.pos;
    } else if (m_bTeleporting) {
        details.pos = mTeleDestination.pos;
    } else {
        details.pos = GetNVecPos();
        details.vel = GetPhysicsVelocity();
    }
    RWS::SendMsg(add ? Camera::CamMsgAddToTrackingDetails : Camera::CamMsgRemoveFromTrackingDetails, &details);
}

void CCharacterBehaviour::UpdateRespotting(float seconds) {
    constexpr float kFallDamage = 1e8f, kFollowedFall = 0.5f;  // seconds; then the camera stays at the edge
    if (!IsOnGround()) {
        mIsOnGroundDecay = 1;
    } else if (mIsOnGroundDecay > 0) {
        mIsOnGroundDecay -= seconds;
    }
    const bool held = IsSmartInteracting() || (mp_aiController && mp_aiController->IsInteracting());
    if (m_physicsController && !IsOnGround() && GetNVecPos().y < mLastValidMatrix.pos.y && !held &&
        !mStateMachine->GetGravityDisabled()) {
        mFallTimer += seconds;
        if (mFallTimer >= mFallTime) {
            ReceiveDamage({.damage = kFallDamage});
            if (IsPlayer()) mFallTimer = 0;
        }
    } else if (!IsJumping()) {
        if (!mIsDead) UpdateLastValidMatrix();  // the bottom of a pit is no place to come back to
        mFallTimer = 0;
    }
    const bool followed = (IsAlive() && mFallTimer < kFollowedFall) || IsSmartInteracting() || IsWaterJumping();
    AddToTrackingDetails(IsUnderControl(), !followed);
    if (followed) mRespotCoolOff -= seconds;
}

void CCharacterBehaviour::ResetToLastValidPos(bool cameraTeleport) {
    if (m_physicsController) m_physicsController->SetNoContactResponse(false);
    mStateMachine->mWeaponMask = 0;
    const AILocation safe = mp_aiController ? mp_aiController->GetRespotLocation() : AILocation();
    NVec3 spot = mLastValidMatrix.pos, facing = mLastValidMatrix.at;
    if (safe.p_navCell) {
        spot = safe.GetCenter();
        facing = mp_aiController->GetRespotFacing();
    }
    FindSpotOnCollision(spot, spot, kGround, 1.0f);
    Teleport(spot, facing);
    mFallTimer = 0;  // that fall is over, though its body hasn't touched the ground yet
    if (cameraTeleport) TeleportCamera();
    if (this == GetFirstPlayer()) BringFollowCameraBehind();
    if (IsPlayer()) SetHitPoints(GetStartHitPoints());
}

bool TestRay(const NVec3& from, const NVec3& to, Physics::SRayCastResult& result, Physics::CPhysicsObject* first,
             int16_t group, int16_t filter) {
    return (first && first->RayCast(from, to, result)) ||
           Physics::CBulletPhysics::GetInstance()->RayCast(from, to, result, group, filter, true);
}

bool CCharacterBehaviour::FindSpotOnCollision(const NVec3& from, NVec3& spot, int16_t filter, float up, float down,
                                              Physics::CPhysicsObject* first) const {
    if (!m_physicsController) return false;
    const RwV3d size = m_physicsController->GetBoundingBoxSize();
    const float step = std::max({size.x, size.y, size.z});
    for (const NVec3& aside : {NVec3(), {step, 0, 0}, {-step, 0, 0}, {0, 0, step}, {0, 0, -step}}) {
        const NVec3 point = from + aside;
        Physics::SRayCastResult ground;
        if (TestRay(point + GLOBAL_UP_VECTOR * up, point + GLOBAL_UP_VECTOR * down, ground, first,
                    Physics::eCollisionFilterCharacter, filter)) {
            spot = ground.m_hitPosition;
            return true;
        }
    }
    return false;
}

void CCharacterBehaviour::ZoneExit(CZone* zone) {
    RWS_ASSERT(zone == mp_zone, "Removed from a different zone to which this was added");
    mp_zone = nullptr;
}

void CCharacterBehaviour::SetPlayerController(CPlayerController* controller) {
    if (m_pPlayerController && !m_isDying) SetAlpha(1);  // the camera may have been looking through it
    m_pPlayerController = controller;
    m_Activator->DelQueryTrigger(controller ? &ActivatorMessages::ally_trigger : &ActivatorMessages::player_trigger);
    m_Activator->AddQueryTrigger(controller ? &ActivatorMessages::player_trigger : &ActivatorMessages::ally_trigger);
    m_Activator->SetEnabled(true);
    if (!controller) return;
    PerformRespotCoolOff();
    Session::PlayerData* player = GetPlayerData();
    const bool carriesOn = player && player->health > 0;
    SetHitPoints(carriesOn ? player->health : GetStartHitPoints());
    SetHitCounter(carriesOn ? player->hitCountMeter : 0);
    if (player) player->maxHealth = GetStartHitPoints();
}

Session::PlayerData* CCharacterBehaviour::GetPlayerData() const {
    Session::CSessionData* session = IsUnderControl() ? Session::CSessionData::GetInstance() : nullptr;
    return session ? session->GetPlayerData(this) : nullptr;
}

}  // namespace Characters
