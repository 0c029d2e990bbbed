// CCharacterBehaviour: dying and coming back.
//
// The dead lie for a while and fade. An enemy then ends; a hero waits unseen, and is back where he was last safe.
#include "game/KeskTransition/CStateMachine.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/Controllers/CPlayerController.h"
#include "game/Objects/Settings/CSettingsManager.h"
#include "game/Objects/Spawning/CPlayerSpawner.h"
#include "game/Objects/Zone/CZone.h"
#include "game/ProgressTracking/CSessionData.h"
#include "game/UI/UIGlobalStrings.h"
#include "game/UI/XamlHud/CUIHud.h"

namespace Characters {

void CCharacterBehaviour::Suicide() {
    if (IsPlayer()) {
        Spawning::CPlayerSpawner::PlayerCharacterSuicide(this);
    } else {
        RegisterForDelete();
    }
}

bool CCharacterBehaviour::UpdateDeathFade(float seconds) {
    if (!m_deathFadeEnabled) return false;
    m_deathFadeTimer += seconds;
    const float fading = m_deathFadeTimer - m_preDeathFadeTime;
    if (fading <= 0 || fading < m_deathFadeDuration) {
        SetAlpha(fading > 0 ? 1 - fading / m_deathFadeDuration : 1);
        return true;
    }
    if (IsPlayer()) {
        StartResetAfterDeath(Settings::CSettingsManager::GetValue(Settings::realResetAfterDeathDuration));
    } else {
        State_Next();
        SetAlpha(0);
    }
    SetSensorOnly(true);
    SpawnItemsWithRegisteredSpawners();
    return false;
}

void CCharacterBehaviour::StartResetAfterDeath(float seconds) {
    if (m_doResetAfterDeath) return;
    m_doResetAfterDeath = true;
    m_resetAfterDeathDuration = seconds;
    m_resetAfterDeathTimer = 0;
    ForceCurrentState(PlayState_Normal);
    Set(mDestroySDO, false);  // or he would die again while he waits
    SetBodiesActive(false);
    if (m_pPlayerController) {
        m_pPlayerController->SetEnabled(false, eDCF_CharacterBehaviour);
        if (auto* hud = UIComponents::CUIHud::GetInstance()) hud->HideCharacter(m_pPlayerController->GetPadNumber());
    }
    ShowRespotEffect(GetNVecPos());
    SetIsVisible(false);
}

// What a death costs the player: some of his shards, a tenth of his score, and his super attacks.
void CCharacterBehaviour::ReturnToPlayer() {
    m_pPlayerController->SetEnabled(true, eDCF_CharacterBehaviour);
    Session::PlayerData* player = GetPlayerData();
    if (!player) return;
    player->characterType = Session::CSessionData::GetPlayerCharacterType(m_characterType);
    if (auto* hud = UIComponents::CUIHud::GetInstance()) {
        hud->ShowCharacter(m_pPlayerController->GetPadNumber(), player->characterType);
    }
    ThrowCollectedObjects(GetNVecPos());
    player->score = static_cast<unsigned>(uint64_t{player->score} * 9 / 10);
    player->superAttacks = 0;
}

void CCharacterBehaviour::UpdateResetAfterDeath(float seconds) {
    m_resetAfterDeathTimer += seconds;
    if (!m_doResetAfterDeath || m_resetAfterDeathTimer < m_resetAfterDeathDuration) return;
    ResetAfterDeath();
    SetAlpha(1);
    m_doResetAfterDeath = false;
    SetBodiesActive(true);
    if (m_pPlayerController) ReturnToPlayer();
    SetIsVisible(true);
}

void CCharacterBehaviour::ResetAfterDeath() {
    if (IsSwimming()) DoSwimming(false, true);  // while the variables still know of it
    mSmartInteractingFlags &= ~kInWater;
    InitialiseStateMachineVariables();
    ResetToLastValidPos(false);
    mStateMachine->JumpToIdle();
    Set(mDestroySDO, false);  // the state that was left may have set it on its way out
    m_deathFadeTimer = 1;
    m_PendingState = PlayState_Normal;
    SetHitPoints(GetStartHitPoints());
    SetHitCounter(0);  // a shot that was still in the air may have filled the player's own
    m_isDying = mIsDead = false;
    if (CZone* zone = GetZone()) {
        zone->PlaySound(UIGlobalStrings::ThrennsRespawning, GetPosition(), Audio::Channel::Free, false, true);
    }
}

}  // namespace Characters
