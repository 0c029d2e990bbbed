// CCharacterBehaviour: turning, walking, jumping and swimming. It only asks; its body does it in the physics' steps.
#include <cmath>
#include <utility>

#include "game/KeskTransition/CStateMachine.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Cheats/CCheatManager.h"
#include "game/System/Core/Debug.h"
#include "game/System/Physics/Characters/CPhysicsCharacterController.h"
#include "game/System/mainloop/MainLoop.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/draw/RwCamera.h"

namespace Characters {

void CCharacterBehaviour::ProcessMovement(float seconds) {
    ProcessOrientation();
    Set(mStickMagnitudeSDO, m_stickMag);
    if (!m_physicsController) return;

    NVec3& velocity = mThisFrameMovement;
    mStateMachine->GetStateVelocity(velocity);
    const float cheat = Cheats::CCheatManager::IsCheatActive(Cheats::ECheat_DoubleSpeed) ? 2 : 1;
    velocity.z *= GetMovementSpeed() * cheat * mMovementSpeedModifier;
    if (seconds > 0) velocity += GetCurrentVEDisplacement() / seconds;

    constexpr float kDrift = 1e-6f;  // squared; what an animation that stands may leave
    bool moves = seconds > 0 && velocity.SquaredLength() > kDrift;
    if (moves && m_onFrameMoveCB) {
        NVec3 target = m_physicsController->GetAproxTargetPos(velocity * seconds);
        target.y -= m_modelDisplacement.pos.y;
        moves = m_onFrameMoveCB(GetNVecPos(), target, m_onFrameMoveCBData) == eOnScreen;
    }
    m_physicsController->SetMoveVelocity(moves ? velocity : NVec3());
    Set(mMovementValueSDO, GetMovementSpeed());
}

void CCharacterBehaviour::ProcessOrientation() {
    NVec3 facing = mOldOrientation;
    if (mStateMachine->GetTurningDisabled()) {
        Set(mTurnAmountSDO, 0.0f);
    } else {
        GetOrientation(facing);
        if (DoCustomTurnAnim(facing)) facing = mOldOrientation;
    }
    RWS_ASSERT(facing.SquaredLength() < 5, "Orientation is bollox!");
    if (GetTargettingTurn(facing)) {
        RememberFacing(mTurnDirection = facing);
        TurnRootEffects();
    }

    RwMatrix& matrix = *GetMatrix();
    constexpr float kLeastTurn = 0.001f;
    if (const float turn = facing.DotProduct(matrix.right); turn > kLeastTurn) Set(mTurnAmountSDO, turn);
    facing.Normalize();
    // Without a direction along the ground there is no right either: it goes on looking where it did.
    if (const NVec3 right = GLOBAL_UP_VECTOR.CrossProduct(facing); right.SquaredLength() > 0) {
        matrix.at = mOldOrientation = facing;
        matrix.right = right;
    }
    RwMatrixOrthoNormalize(&matrix, &matrix);
    if (IsREEnabled()) {
        const RwV3d up = GLOBAL_UP_VECTOR;
        RwMatrixRotate(&matrix, &up, GetCurrentRERotation(), rwCOMBINEPRECONCAT);
        RememberFacing(matrix.at);
    }
    if (m_physicsController) m_physicsController->SetRotation(matrix);
    // Mounts and combat capsules are placed by this matrix before the tick is over.
    RwMatrixScale(&matrix, &mScale, rwCOMBINEPRECONCAT);
    RwMatrixUpdate(&matrix);
}

void CCharacterBehaviour::SetTargettingTurn(const NVec3& direction) {
    if (mTargettingTurnBlocked) return;
    mTargetTurnDirection = direction;
    mDoTargettingTurn = true;
}

bool CCharacterBehaviour::GetTargettingTurn(NVec3& direction) {
    const bool asked = std::exchange(mDoTargettingTurn, false);
    NVec3 toTarget;
    const bool tracks = m_enemyTracking && GetAttackTargetTurn(toTarget);
    if (tracks || asked) direction = tracks ? toTarget : mTargetTurnDirection;
    return tracks || asked;
}

void CCharacterBehaviour::GetMovementBasisVectors(NVec3& forward, NVec3& right) const {
    if (!mUseCameraRelativeMovement) {
        right = {1, 0, 0};
        forward = {0, 0, 1};
        return;
    }
    const RWS::MainLoop::sUpdateData* frame = RWS::MainLoop::GetUpdateData();
    RwFrame* camera = frame && frame->Camera ? RwCameraGetFrame(frame->Camera) : nullptr;
    if (!camera) return;
    const RwMatrix& view = *RwFrameGetLTM(camera);
    constexpr float kSteep = 0.7f;  // seen from above, forward is up in the picture
    right = view.right;
    forward = std::fabs(view.at.y) > kSteep ? view.up : view.at;
    RWS_ASSERT(std::fabs(right.Length() - 1) < 0.1f, "Camera right vector bollox!");
    RWS_ASSERT(std::fabs(forward.Length() - 1) < 0.1f, "Camera at vector bollox!");
}

void CCharacterBehaviour::SetOnFrameMoveCB(OnFrameMoveCB check, void* data) {
    m_onFrameMoveCB = check;
    m_onFrameMoveCBData = data;
}

NVec3 CCharacterBehaviour::GetCurrentVEDisplacement() { return mStateMachine->GetCurrentVEDisplacement(); }

NVec3 CCharacterBehaviour::GetPhysicsVelocity() const {
    return m_physicsController ? m_physicsController->GetLinearVelocity() : RwV3d();
}

// In the air and during an attack it is the graph that allows it, by opening its window.
void CCharacterBehaviour::StartJump() {
    const bool isFree = IsOnGround() && GetAttackType() == eAtk_None;
    if (m_physicsController && (isFree || GetAttackWindowOpen())) Set(IsJumping() ? mDoubleJumpSDO : mJumpSDO, true);
}

void CCharacterBehaviour::ClearJump() {
    Set(mDoubleJumpSDO, false);
    Set(mJumpSDO, false);
}

void CCharacterBehaviour::Jump(float height) {
    if (m_physicsController) m_physicsController->Jump(height);
}

void CCharacterBehaviour::JumpLandedCB(void* character) { static_cast<CCharacterBehaviour*>(character)->JumpLanded(); }

void CCharacterBehaviour::JumpLanded() {
    if (IsSwimming() || IsWaterJumping()) return;
    Set(mLandedSDO, true);
    if (m_physicsController) m_physicsController->SetAllowUpwardMovement(false);
    m_bDoingDoubleJump = false;
    mSmartInteractingFlags &= ~kInWater;
}

bool CCharacterBehaviour::IsOnGround() const { return m_physicsController && m_physicsController->IsOnGround(); }
bool CCharacterBehaviour::IsJumping() const { return m_physicsController && m_physicsController->IsJumping(); }
bool CCharacterBehaviour::IsFalling() const { return m_physicsController && m_physicsController->IsFalling(); }

bool CCharacterBehaviour::IsBelowLastValidHeightOffGround() const {
    constexpr float kStep = 0.1f;
    return m_physicsController && !IsOnGround() && GetNVecPos().y < mLastValidMatrix.pos.y - kStep;
}

void CCharacterBehaviour::DoSwimming(bool swim, bool force) {
    if (!m_physicsController) return;
    if (swim != IsSwimming()) m_swimmingIsNews = true;
    Set(mSwimmingSDO, swim);
    Set(mForceSwimmingSDO, force);
    m_physicsController->SetSwimming(swim);
    if (swim) {
        m_physicsController->SetAllowUpwardMovement(true);
        mSmartInteractingFlags |= kInWater;
    } else {
        RwMatrix upright;
        RwMatrixOrthoNormalize(&upright, GetMatrix());
        m_physicsController->ClearShapeRotation(upright);
        m_physicsController->SetGravity(-GetDefaultGravityValue());
    }
}

void CCharacterBehaviour::SetSmartInteracting(uint32_t kinds, bool interacting) {
    mSmartInteractingFlags = interacting ? mSmartInteractingFlags | kinds : mSmartInteractingFlags & ~kinds;
}

void CCharacterBehaviour::SetUnderWater(bool under) {
    if (!under || IsSwimming()) Set(mUnderWaterSDO, under);
}

}  // namespace Characters
