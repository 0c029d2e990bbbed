// CPlayerController: which hero is the player's, and what goes with him from one to the next.
#include <algorithm>

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/CharacterEffects/CCharacterSwap.h"
#include "game/Objects/Characters/CharacterEffects/CPlayerRing.h"
#include "game/Objects/Characters/CharacterEvents.h"
#include "game/Objects/Characters/CharacterInMsg.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/Objects/Characters/Controllers/CPlayerController.h"
#include "game/System/Core/Build.h"
#include "game/System/Core/DebugUtils/DebugLib.h"

namespace Characters {

// Whom the data means for this player, whoever holds him now.
static CCharacterBehaviour* AskForHero(uint32_t number) {
    sPlayerInfo query{nullptr, number};
    RWS::SendMsg(GetPlayerCharacter, &query);
    return query.pPlayer;
}

bool CPlayerController::FindAndSetOwner() {
    if (m_pOwner) return false;
    for (const uint32_t number : {mLastCharNum, 0u, 1u, 2u, 3u, 4u}) {
        SetOwner(AskForHero(number));
        if (m_pOwner) return true;
    }
    return false;
}

void CPlayerController::SetOwner(CCharacterBehaviour* hero) {
    if (!hero || hero->IsUnderControl()) return;
    CCharacterBehaviour* old = m_pOwner;
    const float hits = old ? old->GetHitCounter() : 0;
    const float specialAttacks = old ? old->GetSpecialAttackCounter() : 0;
    if (old) {
        old->SetHitCounter(0);
        old->SetSpecialAttackCounter(0);
        LetGo();
    }
    CCharacterSwap::Swap(mPadNumber, old, hero);

    // Only from here on does the play data know whose he is. It gives him that player's health, and he tells us.
    m_pOwner = hero;
    hero->SetPlayerController(this);
    hero->ClearAttackProjectile();
    hero->ClearAttack();
    hero->ClearBlockPush();
    hero->ClearSuperAttack();
    if (old) {
        hero->SetHitCounter(hits);
        hero->SetSpecialAttackCounter(specialAttacks);
    }
    mLastCharNum = hero->GetDefaultPlayer();
    if (std::exchange(m_startsAnew, false)) m_currentHitPoints = 0;
    hero->SetHitPoints(m_currentHitPoints ? m_currentHitPoints : hero->GetStartHitPoints());

    OnOwnerSelected();
    ShowRings(true);
    mGesture.SetWiiPad(mPadNumber);
    mGesture.SetGestureCB(GestureCompleteCallBack, hero);
    hero->GetOrientation(mNewDir);
    mDesiredDir = mNewDir;
    hero->SetOnFrameMoveCB(PlayerOnFrameMoveCB, this);
    TellSelection();
    m_waitingForJumpEnd = hero->IsJumping() && !hero->IsSwimming();
    hero->SetDiving(false);
}

void CPlayerController::ClearOwner() {
    if (!m_pOwner || m_pOwner->GetPlayerController() != this) return;
    mCurrentDisableControlsFlags = 0;
    LetGo();
    m_pOwner = nullptr;
    ShowRings(false);
    TellSelection();
}

// Who is left alone neither runs on nor throws.
void CPlayerController::LetGo() {
    m_pOwner->SetProjectileChargeTime(0);
    m_pOwner->SetPlayerController(nullptr);
    m_pOwner->SetMovementSpeed(0);
    m_pOwner->SetOnFrameMoveCB(nullptr, nullptr);
    m_pOwner->ClearAttackProjectile();
}

void CPlayerController::TellSelection() const {
    SPlayerCharacterSelectData selection{m_pOwner, mPadNumber};
    RWS::SendMsg(OnPlayerCharacterSelect, &selection);
}

CCharacterBehaviour* CPlayerController::CycleSwitchTarget() const {
    constexpr uint32_t kLastNumber = 5;
    const uint32_t own = m_pOwner->GetDefaultPlayer();
    uint32_t number = own;
    for (uint32_t step = 0; step <= kLastNumber; ++step) {
        number = number < kLastNumber ? number + 1 : 0;
        if (number == own) break;
        CCharacterBehaviour* hero = AskForHero(number);
        if (!hero || hero->IsDying() || hero->IsDead() || hero->GetAIController()->IsInteracting()) continue;
        if (!hero->GetPlayerController() || !hero->GetPlayerController()->IsActive()) return hero;
    }
    return nullptr;
}

sPlayerInfo CPlayerController::GetOtherPlayer() const {
    for (const uint32_t number : {1u, 2u, 3u, 4u}) {
        CCharacterBehaviour* hero = AskForHero(number);
        if (hero && hero->IsUnderControl() && hero->GetPlayerController() != this) return {hero, number};
    }
    const uint32_t number = mPadNumber == 0 ? 2 : 1;
    return {AskForHero(number), number};
}

void CPlayerController::SwitchOrRespot() {
    if (const CCharacterBehaviour* other = GetOtherPlayer().pPlayer; other && m_pOwner) {
        RwMatrix place = *other->GetMatrix();
        place.pos = NVec3(place.pos) - m_pOwner->GetModelDisplacement().pos;
        m_pOwner->DoTeleport(place, true);
    }
    mNearInteractiveObject = nullptr;
    mInteractTriggered = false;
}

void CPlayerController::UpdateHitPoints(unsigned hitPoints) {
    m_currentHitPoints = static_cast<int>(hitPoints);
    RWS::SendMsg(OnHealthChanged, m_pOwner);
}

void CPlayerController::OnDamageReceived(int) {
    if (mpPlayerRing[ePM_Ring]) mpPlayerRing[ePM_Ring]->OnPlayerHit();
    if (m_pOwner) m_pOwner->SetHitCounter(0);
    m_currentHitPoints = std::max(m_currentHitPoints, 0);
}

void CPlayerController::OnKilled(RWS::CEventHandler* victim) {
    if (AskForCharacter(victim)) ++m_scoreStats.enemiesKilled;
}

void CPlayerController::Debug_PrintStats() const {
    constexpr int kHeartsInARow = 4;
    if (!kDeveloper) return;
    std::string hearts;
    for (int heart = 1; heart <= m_currentHitPoints; ++heart) hearts += heart % kHeartsInARow ? "<3 " : "<3 \n";
    DebugLib::PrintXY(mPadNumber == 0 ? 50 : 370, 50, DebugLib::g_colWhite, "%s", hearts.c_str());
}

}  // namespace Characters
