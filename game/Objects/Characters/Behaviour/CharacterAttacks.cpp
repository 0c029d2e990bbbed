// CCharacterBehaviour: striking, and what its animations ask for.
#include <algorithm>
#include <cstring>
#include <span>
#include <string_view>

#include "game/KeskTransition/CStateMachine.h"
#include "game/Objects/Cameras/CameraMsgs.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/Controllers/CPlayerController.h"
#include "game/Objects/Clumps/ClumpUtils.h"
#include "game/Objects/Combat/CAttacksTable.h"
#include "game/Objects/Combat/CCharacterCombatContext.h"
#include "game/Objects/Combat/CCombatSkeleton.h"
#include "game/Objects/Settings/CSettingsManager.h"
#include "game/Objects/Weapons/CRangeDamageManager.h"
#include "game/ProgressTracking/CSessionData.h"
#include "game/QuorveFrameWork/Resources/CResource.h"
#include "game/System/Core/DebugChannels.h"
#include "game/System/Types/CombatCollision.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/misc/TextUtils.h"

namespace Characters {

// Blows are asked for by setting variables in the state machine, and their type, window and weapon
// are read back from it, while damage goes through the combat context. A collision resource
// becomes a skeleton of capsules hung on the bones; until AddCombatCollision has built it,
// enabling and updating it quietly do nothing. The hit counter lives in the state machine and, for
// a player, in the session too, so it must be changed through SetHitCounter. Animations reach in
// by event name through HandleAnimEvent, to change time, camera, sound, visibility and whether the
// character can be hit.
void CCharacterBehaviour::DoSuperAttack() {
    Set(mDoAttackSuperSDO, true);
    SetHitCounter(0);
}

void CCharacterBehaviour::DoAttackProjectile() {
    // The request is dropped while an attack is under way; DoSuperAttack makes no such test.
    if (GetAttackType() == eAtk_None) Set(mDoAttackProjectileSDO, true);
}

int CCharacterBehaviour::GetAttackType() const { return mStateMachine->GetData<int>(mStateMachine->mAttackTypeSDO); }
bool CCharacterBehaviour::GetAttackWindowOpen() const { return IsSet(mStateMachine->mAttackWindowSDO); }

uint32_t CCharacterBehaviour::GetActiveWeapon() const { return mStateMachine->GetActiveWeapon(); }
bool CCharacterBehaviour::IsAttackActive() const { return mStateMachine->IsAttackActive(); }
float CCharacterBehaviour::GetCombatDamage() const { return m_combatContext->GetDamage(); }
void CCharacterBehaviour::SetCombatDamage(float damage) { m_combatContext->SetDamage(damage); }

CAttackClass* CCharacterBehaviour::GetCurrentAttackClass() {
    // Looked up on first need and then kept. A null result isn't remembered, so the next call
    // would look again.
    if (!m_currentAttackClass) m_currentAttackClass = CAttacksTable::FindAttackClass(nullptr);
    return m_currentAttackClass;
}

// The first two bones stand in for those that the character lacks, if it has so many.
static void AddCombatCapsule(Combat::CCombatSkeleton& skeleton, const RwCombatCapsule& capsule) {
    // StartCombatSkeleton must have run already, as it is what gives the skeleton its owner.
    const CCharacterBehaviour& owner = *skeleton.GetOwner();
    int first = owner.GetBoneReference(capsule.b1), second = owner.GetBoneReference(capsule.b2);
    RWS_ASSERT(first >= 0, "CCharacterBehaviour::AddCombatCollision - Invalid bone reference b1");
    RWS_ASSERT(second >= 0, "CCharacterBehaviour::AddCombatCollision - Invalid bone reference b2");
    if (first < 0) first = 0;
    if (second < 0) second = 1;
    const RwMatrix *from = owner.GetBoneMatrix(first), *to = owner.GetBoneMatrix(second);
    // A bone without a matrix gets no capsule, so a set can end up with fewer than the size
    // announced for it.
    if (from && to) skeleton.AddCapsule(from, to, capsule.radius, capsule.length_modifier, capsule.offset, first);
}

// Works in two passes, because the skeleton wants the number of sets before the first one, and the
// size of each set before its capsules.
void CCharacterBehaviour::AddCombatCollision(const RWS::CResource* resource, const char*, const char*) {
    std::vector<std::span<const RwCombatCapsule>> sets;  // runs of one weapon
    for (const auto& capsule : static_cast<const RwCombatCollisionDef*>(resource->GetData())->capsule_list) {
        // Only neighbours are grouped: weapons 1, 1, 2, 1 make three sets, of 2, 1 and 1. The
        // spans point into the resource's own list. A new one starts empty and the next line makes
        // it one long, so front() never meets an empty span.
        if (sets.empty() || sets.back().front().weapon_id != capsule.weapon_id) sets.emplace_back(&capsule, 0);
        sets.back() = {sets.back().data(), sets.back().size() + 1};
    }
    // The skeleton is handed this matrix, so the scale goes in first.
    UpdateScaleMatrix();
    mpCombatSkeleton = OwnedPtr(new Combat::CCombatSkeleton);
    mpCombatSkeleton->StartCombatSkeleton(static_cast<uint32_t>(sets.size()), GetMatrix(), this);
    for (const auto& set : sets) {
        mpCombatSkeleton->StartWeaponCapsuleSet(static_cast<uint32_t>(set.size()), set.front().weapon_id);
        for (const RwCombatCapsule& capsule : set) AddCombatCapsule(*mpCombatSkeleton, capsule);
        mpCombatSkeleton->EndWeaponCapsuleSet();
    }
    mpCombatSkeleton->EndCombatSkeleton();
}

void CCharacterBehaviour::EnableCombatSkeleton(bool enable) {
    if (mpCombatSkeleton) mpCombatSkeleton->EnableCombatSkeleton(enable);
}

void CCharacterBehaviour::UpdateCombatSkeleton() {
    if (mpCombatSkeleton) mpCombatSkeleton->UpdateCombatSkeleton();
}

void CCharacterBehaviour::DisposeCombatSkeleton() {
    // Switched off while it still exists; after the reset there would be nothing left to tell.
    EnableCombatSkeleton(false);
    mpCombatSkeleton.reset();
}

void CCharacterBehaviour::SetHitCounter(float count) {
    constexpr float kSecondsUntilItLapses = 12;
    Set(m_hitCounterSDO, count);
    Session::PlayerData* player = GetPlayerData();
    if (!player) return;
    player->hitCountMeter = count;
    // Only a count above zero renews the time: 5 sets the meter to 5 and gives 12 seconds, 0
    // clears the meter and leaves the time as it was.
    if (count > 0) player->hitCountTimeout = kSecondsUntilItLapses;
}

float CCharacterBehaviour::GetHitCounter() const {
    const auto count = mStateMachine->GetData<float>(m_hitCounterSDO);
    // The two copies are compared in developer mode only. The state machine's count is returned
    // even when they differ.
    const Session::PlayerData* player = kDeveloper ? GetPlayerData() : nullptr;
    if (player && player->hitCountMeter != count) RWS_WARNING("GetHitCounter: PlayerData / KESK out of sync.");
    return count;
}

float CCharacterBehaviour::GetHitCounterModifier() const {
    return mStateMachine->GetData<float>(m_hitCountModifierSDO);
}

float CCharacterBehaviour::GetSpecialAttackCounter() const {
    return mStateMachine->GetData<float>(m_specialAttackCounterSDO);
}

bool CCharacterBehaviour::GetSpecialAttackReady() const {
    // Reaching the maximum exactly is enough: with a maximum of 50, 50 is ready and 49.9 is not.
    return GetHitCounter() >= Settings::CSettingsManager::GetValue(Settings::realHitCounterMaximum);
}

void CCharacterBehaviour::OnKilled(RWS::CEventHandler* victim) {
    if (m_pPlayerController) m_pPlayerController->OnKilled(victim);
}

void CCharacterBehaviour::HandleRangeDamageEvent(Weapons::sRangeDamageArea_Info& area) {
    // The position comes in the character's own space and is overwritten with the one in the
    // world, so the same area must not be passed through here twice.
    RwV3dTransformPoint(&area.m_Pos, &area.m_Pos, GetMatrix());
    Weapons::CRangeDamageManager::CreateDamageArea(area, this);
}

static void ZoomCamera(float seconds, float share, float height) {
    Camera::TargetZoomParameters zoom{share, seconds, height};
    // A share of zero or less ends the zoom instead of starting one.
    RWS::SendMsg(share > 0 ? Camera::CamMsgStartTargetZoom : Camera::CamMsgEndTargetZoom, &zoom);
}

// Less than no time is for ever.
static void ShakeCamera(float seconds, float amplitude, float frequency) {
    constexpr float kYear = 3.1536e7f, kUsualFrequency = 0.075f;
    const RWS::MainLoop::sUpdateData* frame = RWS::MainLoop::GetUpdateData();
    // Without a frame or a player the amplitude stays as the animation gave it.
    if (frame && frame->Player) amplitude *= frame->Player->GetCamShakeMultiplier();
    // Zero seconds still counts as ending. A length of -1 is sent as a year, with the flag false;
    // 0.5 is sent as it is, with the flag true.
    const bool ends = !(seconds < 0);
    Camera::CameraShakeParameters shake{amplitude, ends ? seconds : kYear, frequency != 0 ? frequency : kUsualFrequency,
                                        ends};
    RWS::SendMsg(Camera::CamMsgShakeCamera, &shake);
}

// "AtomicOn.Weapon"
static void SwitchAtomics(RpClump* clump, const char* event, std::string_view prefix, bool on) {
    // Only the length of the prefix is compared. "AtomicOn.Weapon" agrees in its first nine
    // characters, which leaves "Weapon" as the type, with a length of 7.
    if (!clump || !UTILS::StringsEqualCI(event, prefix.data(), prefix.size())) return;
    const char* type = event + prefix.size();
    const auto length = static_cast<int>(std::strlen(type)) + 1;  // with its end: the whole name must agree
    ClumpBehaviour::SetAtomicRenderable(clump, AtomicTags::ParseAtomicTypeStr(type, length), on);
}

void CCharacterBehaviour::HandleAnimEvent(const char* name, float p1, float p2, float p3) {
    if (!name) return;
    const std::string_view event = name;
    // Here, as with the zoom, the animation puts the time in p1 and the value in p2, hence the
    // swap. Names are compared exactly, and one that matches nothing has no effect.
    if (event == "SetSlowMo") RWS::MainLoop::Logic::SetTargetTimeModifier(p2, p1);
    if (event == "SetZoom") ZoomCamera(p1, p2, p3);
    if (event == "CameraShake") ShakeCamera(p1, p2, p3);
    if (event == "DisconnectSFX") DisconnectSFXInstances();
    if (event == "KillSfx") KillCurrentSFX();
    if (event == "SetStateMode") mStateMode = p2;
    if (event == "Destroy") Suicide();
    if (event == "SyncVEToEntity") {
        DBG_SECTION(DCS_ANIMATION, "Setting VE sync to entity!");
        SetRemoveEndDisplacement(true);
    }
    if (event == "teleportOUT" || event == "teleportIN") {
        // Going out makes the character untouchable and hides it, coming in undoes both. The flag
        // changes even when there is no clump to hide.
        mCantBeHit = event == "teleportOUT";
        if (GetClump()) SetIsVisible(*GetClump(), !mCantBeHit);
    }
    SwitchAtomics(GetClump(), name, "AtomicOn.", true);
    SwitchAtomics(GetClump(), name, "AtomicOff.", false);
}

}  // namespace Characters
