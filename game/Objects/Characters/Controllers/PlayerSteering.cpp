// CPlayerController: its tick, and the way from the stick to the hero's legs.
#include <algorithm>

#include "game/Controllers/Wii/CWiiControlBehaviour.h"
#include "game/KeskTransition/CStateMachine.h"
#include "game/Objects/Cameras/CCameraDirector.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/Objects/Characters/Controllers/CPlayerController.h"
#include "game/Objects/Characters/PlayerCount.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/System/toolkits/math/MathUtils.h"

namespace Characters {

// The interact trigger is cleared before any return, so one from the last tick never carries over.
// While the controls are disabled or the AI has the hero, the tick ends before the stick is read,
// and mStickPos keeps its last value.
void CPlayerController::Update(float seconds) {
    mInteractTriggered = false;
    if (m_waitingForJumpEnd) m_waitingForJumpEnd = m_pOwner && m_pOwner->GetAIController()->IsJumping();
    UpdateRing(seconds);
    if (mCurrentDisableControlsFlags || UnderAiControl()) return;

    if (!m_pWiiPad) FindRemote();
    if (!m_pOwner) return;
    mGesture.Update(seconds);
    mStickPos = {Ask(m_inqStickX), Ask(m_inqStickY)};
    ReadButtons(seconds);
    if (!RWS::MainLoop::GetUpdateData()->Camera) return ClearButtons();

    Steer(seconds);
    if (GetNumPlayers() > 1) UpdateDragging(seconds);
    ProcessActionsInOrder();
    // Cleared after the actions have run, so what was set since the last full tick is still there
    // for them.
    mNearInteractiveObject = nullptr;
    if (m_bIsCharging) mProjectileChargeTimer += seconds;
    if (m_pOwner) m_pOwner->SetProjectileChargeTime(mProjectileChargeTimer);
    UpdateRing(seconds);
    UpdateAura(seconds);
}

// 0 without a remote, and while the developers' camera has it.
float CPlayerController::Ask(const RWS::CEventId& query) const {
    if (!Camera::CCameraDirector::Instance()->IsFlyCamPlayerControlEnabled()) return 0;
    RWS::CMsg msg(query);
    RWS::SendMsgToEventHandler(msg, m_pWiiPad.GetNativePointer());
    return RWS::MsgGetReal(msg);
}

void CPlayerController::Steer(float seconds) {
    constexpr float C_StickDEADZONE = 0.35f;
    constexpr float kFacesStick = 0.98f;  // a cosine: farther off, he turns on the spot
    float magnitude = std::hypot(mStickPos.x, mStickPos.y);
    // The dead zone is a circle and is not scaled out: (0.2, 0.2) has the length 0.28 and counts
    // as nothing, while (0.3, 0.3) passes as 0.42.
    if (magnitude < C_StickDEADZONE) {
        mStickPos = {};
        magnitude = 0;
    }
    m_pOwner->SetStickMagnitude(magnitude);

    NVec3 direction = GetCamerafiedStick();
    // Dropping the height shortens a direction from a tilted basis, hence the second Normalize.
    // With the stick at rest the vector is zero, and the last heading stays.
    direction.y = 0;
    direction.Normalize();
    if (direction != NVec3()) {
        mDesiredDir = direction;
        InterpolateDir(seconds);
        m_pOwner->SetTurnDirection(mNewDir);
    }
    // Measured after this tick's turn: 0.98 is about 11.5 degrees, and until the new heading is
    // that close to the desired one the speed is 0.
    const bool stands =
        m_pOwner->GetStateMachine()->GetMovementDisabled() || mNewDir.DotProduct(mDesiredDir) < kFacesStick;
    m_pOwner->SetMovementSpeed(stands ? 0 : magnitude);
}

NVec3 CPlayerController::GetCamerafiedStick() const {
    if (!m_pOwner) return {};
    NVec3 forward(0, 0, 1), right(1, 0, 0);
    m_pOwner->GetMovementBasisVectors(forward, right);
    NVec3 direction = right * mStickPos.x + forward * mStickPos.y;
    direction.Normalize();
    return direction;
}

// Blends along the straight line between the two directions, then restores the length. In a tick
// of 1/60 second turn is 0.5; for a right angle of 1.57 the part is 0.32, which gives some 25
// degrees.
void CPlayerController::InterpolateDir(float seconds) {
    constexpr float kTurnRate = 30;  // radians a second
    constexpr float kOneDegree = RWS::Utils::DegToRad(1);
    NVec3 current = m_pOwner ? GetDir() : NVec3(0, 0, 1);
    current.Normalize();
    mDesiredDir.Normalize();
    const float angle = std::acos(std::clamp(current.DotProduct(mDesiredDir), -1.0f, 1.0f));
    // The straight line to the opposite direction leads to neither side, and keys always ask for just that one.
    if (seconds > 0 && angle > std::numbers::pi_v<float> - kOneDegree) {
        // Starting one degree to the side keeps the blend from passing through zero. A tick of no
        // length skips this, or it would move the heading.
        current = -mDesiredDir;
        current.RotateAboutOriginInXZPlane(kOneDegree);
    }
    const float turn = kTurnRate * seconds;
    // An angle of 0 fails the comparison and takes the part 1, so nothing is divided by zero.
    mNewDir = current + (mDesiredDir - current) * (turn < angle ? turn / angle : 1);
    mNewDir.Normalize();
    RWS_ASSERT(std::fabs(mNewDir.Length() - 1) < 0.5f, "Orientation is likely bollox");
}

// A player may walk off any edge, but not by a blow's lunge, nor just after he was put back.
eScreenPos CPlayerController::TargetPlayerPositionIsValid(const NVec3& from, const NVec3& to) const {
    const bool guarded = m_pOwner && (m_pOwner->IsRespotCoolOffActive() || m_pOwner->GetAttackType() != eAtk_None);
    return guarded && m_pOwner->IsWalkingOffNavMesh(from, to) ? eBlockMovement : eOnScreen;
}

eScreenPos PlayerOnFrameMoveCB(const NVec3& from, const NVec3& to, void* controller) {
    return controller ? static_cast<CPlayerController*>(controller)->TargetPlayerPositionIsValid(from, to) : eOnScreen;
}

}  // namespace Characters
