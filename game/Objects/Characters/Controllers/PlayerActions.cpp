// CPlayerController: what the buttons do, and a shake of the remote.
#include <utility>

#include "game/AI/AIDebug.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/Controllers/CPlayerController.h"
#include "game/Objects/Characters/Players.h"
#include "game/Objects/InteractiveObjects/eSmartObjectType.h"
#include "game/System/Core/DebugChannels.h"
#include "game/UI/UIScreenManager.h"

namespace Characters {

using InputDevices::ButtonMessage;

void CPlayerController::ReadButtons(float seconds) {
    for (int action = 0; action < eAP_NumActions; ++action) {
        mButtonFilters[action].Update(seconds, Ask(mButtonQueryMsg[action]) > 0);
    }
}

// A release may be among what is dropped.
void CPlayerController::ClearButtons() {
    for (InputDevices::CDoubleClickWatcher& watcher : mButtonFilters) watcher.Clear();
    mbJumpHeld = m_bIsCharging = false;
}

// All buttons are watched: the one that joins may be the one that pauses, and mustn't count as a new press for that.
void CPlayerController::InactiveUpdate(float seconds) {
    ReadButtons(seconds);
    // A release may belong to the press that opened the menu in which he has left.
    bool joins = false;
    InputDevices::CDoubleClickWatcher& join = mButtonFilters[eAP_JoinGame];
    while (!join.IsEmpty()) joins |= join.PopMessage() != InputDevices::bmReleased;
    ClearButtons();
    if (joins) RWS::SendMsg(PlayerDropIn, RWS::MsgWordFromInt(mPadNumber));
}

void CPlayerController::ProcessActionsInOrder() {
    static constexpr void (CPlayerController::*kActions[eAP_NumActions])(ButtonMessage) = {
        &CPlayerController::OnMelee, &CPlayerController::OnRanged, &CPlayerController::OnHotSwap,
        &CPlayerController::OnJump,  &CPlayerController::OnPause,  nullptr};
    if (kDeveloper && AI::Debug::OverridingPadButtons()) return ClearButtons();
    for (int action = 0; action < eAP_NumActions; ++action) {
        const auto react = kActions[action];
        while (!mButtonFilters[action].IsEmpty()) {
            const ButtonMessage message = mButtonFilters[action].PopMessage();
            if (m_pOwner && react) (this->*react)(message);
        }
    }
}

void CPlayerController::OnMelee(ButtonMessage message) {
    if (message == InputDevices::bmReleased) m_pOwner->ClearAttack();
    if (message != InputDevices::bmPressed) return;
    if (m_pOwner->GetAttackType() != eAtk_None && !m_pOwner->GetAttackWindowOpen()) return;
    if (mNearInteractiveObject && !m_pOwner->IsJumping()) {
        mInteractTriggered = true;
    } else if (!m_pOwner->IsPushingBlock() && !m_pOwner->IsUsingUpThrust()) {
        m_pOwner->DoAttack();
    }
}

void CPlayerController::OnRanged(ButtonMessage message) {
    if (message == InputDevices::bmPressed && !m_pOwner->IsPushingBlock()) {
        DBG_SECTION(DCS_PLAYER, "Shoot!!!!!!!");
        m_pOwner->DoAttackProjectile();
        m_bIsCharging = true;
        mProjectileChargeTimer = 0;
    } else if (message == InputDevices::bmReleased) {
        m_pOwner->ClearAttackProjectile();
        m_bIsCharging = false;
    }
}

void CPlayerController::OnHotSwap(ButtonMessage message) {
    if (message != InputDevices::bmPressed) return;
    const bool busy = (m_pOwner->IsJumping() && !m_pOwner->IsSwimming()) || m_pOwner->IsDying() ||
                      m_pOwner->GetAttackType() == eAtk_Super ||
                      m_pOwner->IsSmartInteracting(Interaction::eSO_UpThrustTeleport);
    if (!busy) SetOwner(CycleSwitchTarget());
}

void CPlayerController::OnJump(ButtonMessage message) {
    if (message == InputDevices::bmPressed || message == InputDevices::bmRepeat || message == InputDevices::bmHeld) {
        m_pOwner->SetDiving(true);
        if (!std::exchange(mbJumpHeld, true) && !m_pOwner->IsSwimming()) m_pOwner->StartJump();
    } else if (message == InputDevices::bmReleased) {
        m_pOwner->SetDiving(false);
        m_pOwner->ClearJump();
        mbJumpHeld = false;
    }
}

void CPlayerController::OnPause(ButtonMessage message) {
    UIScreenManager& screens = *UIScreenManager::GetInstance();
    if (message == InputDevices::bmPressed && screens.CanPause()) screens.EnablePauseMenu(true, mPadNumber);
}

void CPlayerController::GestureCompleteCallBack(CCharacterBehaviour* hero, InputDevices::Gesture*) {
    CPlayerController* player = hero->GetPlayerController();
    if (!player || hero->IsPushingBlock() || hero->IsUsingUpThrust() || hero->IsSwimming() || hero->IsWaterJumping()) {
        return;
    }
    if (!hero->GetSpecialAttackReady() && player->mSuperEnergy <= 0) return;
    hero->DoSuperAttack();
    if (player->mSuperEnergy > 0) --player->mSuperEnergy;
}

}  // namespace Characters
