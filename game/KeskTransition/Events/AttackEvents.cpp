/*
 * Lets a graph steer the fighting: an event takes its settings from a property group and, when it
 * fires, hands them to the character, to the state machine or to both. ReadSettings fills members
 * that Fire uses on every firing, while what changes with the moment, such as a position, is
 * worked out in Fire. Without an owner the steps that need a character are left out, but the
 * machine's variables and weapon mask are still written.
 */
#include "game/KeskTransition/Events/AttackEvents.h"

#include "game/KeskTransition/Workspace/PropertyTable.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Combat/CCharacterCombatContext.h"
#include "game/Objects/Weapons/CRangeDamageManager.h"
#include "game/QuorveFrameWork/DesignerDebug/DesignerDebug.h"
#include "game/System/Core/Debug.h"
#include "game/System/toolkits/math/MathUtils.h"

namespace StateTransition {

bool CEvent_SetAttackType::ReadSettings(const KeskPropertyGroup& group) {
    return ReadProperties(group, {{"Attack", m_attackType}, {"Damage", m_damage}});
}

// The damage goes to the owner and is dropped without one. The type goes to the AttackType
// variable, which Startup sets to 0 before it enters the first states.
void CEvent_SetAttackType::Fire() {
    CSMEvent::Fire();
    m_pStateMachine->SetCombatDamage(m_damage);
    m_pStateMachine->SetData(m_pStateMachine->mAttackTypeSDO, m_attackType);
}

bool CEvent_ToggleAttack::ReadSettings(const KeskPropertyGroup& group) {
    // From the lowest bit of the mask upwards.
    constexpr const char* kWeapons[] = {
        "Chain Weapon Active", "Weapon1 Active",      "Weapon2 Active",
        "Head Weapon Active",  "LFist Weapon Active", "RFist Weapon Active",
        "LFoot Weapon Active", "RFoot Weapon Active", "Tail Weapon Active",
    };
    // The place in the list is the bit: "Weapon1 Active" adds 2 and "Tail Weapon Active" adds 256,
    // so both together add 258. A name put in the middle would shift the bits of those after it.
    for (unsigned bit = 0; bit < std::size(kWeapons); ++bit) {
        if (group.GetSafePropertyAsBool(kWeapons[bit], false)) mWeaponMask |= 1u << bit;
    }
    return ReadProperties(group, {
                                     {"Attack Class", mAttackClassName},
                                     {"Flinch Type", mFlinchType},
                                     {"Shove Speed", mShoveSpeed},
                                     {"Hit Effect", mHitEffectOverride},
                                 });
}

void CEvent_ToggleAttack::Fire() {
    CSMEvent::Fire();
    // Replaces the whole mask instead of adding to it, so an event whose mask is 0 ends the
    // attack: IsAttackActive turns false and GetCurrentAttackClassName gives null. The machine
    // keeps only a pointer to the class name, so the text must outlive the attack.
    m_pStateMachine->mWeaponMask = mWeaponMask;
    m_pStateMachine->mCurrentAttackClassName = mAttackClassName;
    if (!GetOwner()) return;
    Combat::CCharacterCombatContext& attack = *GetOwner()->GetCombatContext();
    attack.SetDamageFlinchType(mFlinchType);
    attack.SetShoveSpeed(mShoveSpeed);
    attack.SetHitEffectOverride(mHitEffectOverride);
    attack.ClearHitList();
}

bool CEvent_SetAttackWindow::ReadSettings(const KeskPropertyGroup& group) {
    return ReadProperties(group, {{"Open", m_setOpen}});
}

void CEvent_SetAttackWindow::Fire() { m_pStateMachine->SetData(m_pStateMachine->mAttackWindowSDO, m_setOpen); }

void CEvent_ClearHitCounter::Fire() {
    if (GetOwner()) GetOwner()->SetHitCounter(0);
}

bool CEvent_SetDamageRecievedModifier::ReadSettings(const KeskPropertyGroup& group) {
    float percentage = 100;
    // The receiver is given a factor, not a percentage: 150 becomes 1.5, and the 100 set here
    // stands for 1.
    const bool complete = ReadProperties(group, {{"Percentage", percentage, kRequired}});
    RWS_ASSERT(percentage >= 0 && percentage <= 9000, "Unexpected Damage Recieved Modifier value");
    m_Value = percentage * 0.01f;
    return complete;
}

void CEvent_SetDamageRecievedModifier::Fire() {
    DesignerDebug::Output(DesignerDebug::Blue, "CEvent_SetDamageRecievedModifier: %f", m_Value * 100);
    if (GetOwner()) GetOwner()->GetDamageReceiver()->SetDamageModifier(m_Value);
}

bool CEvent_CreateDamageArea::ReadSettings(const KeskPropertyGroup& group) {
    using namespace Weapons;
    sRangeDamageArea_Info& area = m_areaInfo;
    bool hitsEnemies = false, hitsPlayers = false;
    Characters::eFlinchType flinch = Characters::eFlinch_None;
    // Zeroed so that a MaxRadius that isn't read fails the first check of ReportMistakes.
    area.m_fMaxRadius = 0;
    ReadProperties(group, {
                              {"Radius", area.m_fRadius},
                              {"MaxRadius", area.m_fMaxRadius},
                              {"ExpandRate", area.m_fExpPerSec},
                              {"LifeTime", area.m_LifeTime},
                              {"Damage", area.m_DamageAmount},
                              {"HitEnemies", hitsEnemies},
                              {"HitPlayers", hitsPlayers},
                              {"Flinch Type", flinch},
                              {"OffsetX", m_offset.x},
                              {"OffsetY", m_offset.y},
                              {"OffsetZ", m_offset.z},
                              {"SlowDown", area.m_slowDown},
                          });
    area.m_ZoneType = area.m_fExpPerSec > 0 ? RangeDamage_DynamicSphere : RangeDamage_StaticSphere;
    // Enemies alone give RangeTarget_Enemy, enemies and players RangeTarget_All. With HitEnemies
    // off, m_Target keeps the value it had.
    if (hitsEnemies) area.m_Target = hitsPlayers ? RangeTarget_All : RangeTarget_Enemy;
    area.SetFlinchType(flinch);
    area.m_attacker = GetOwner();
    // Mistakes are reported but not refused: the result is true either way.
    ReportMistakes(group, hitsEnemies || hitsPlayers);
    return true;
}

void CEvent_CreateDamageArea::ReportMistakes(const KeskPropertyGroup& group, bool hitsAnybody) const {
    const std::pair<bool, const char*> checks[] = {
        {m_areaInfo.m_fMaxRadius >= 1, "see MaxRadius in: "},
        {m_areaInfo.m_fMaxRadius >= m_areaInfo.m_fRadius, "ensure Radius < MaxRadius in: "},
        {m_areaInfo.m_LifeTime > 0.1f, "see LifeTime in: "},
        {m_areaInfo.m_DamageAmount > 0, "see Damage in: "},
        {hitsAnybody, "doesn't hit Players or Enemies: "},
    };
    // Each row holds what should be true, and each one that fails gives its own report, for
    // developers only. A Radius of 2 with a MaxRadius of 1.5 fails the second row, while equal
    // radii pass; a LifeTime of exactly 0.1 fails the third.
    for (const auto& [holds, advice] : checks) {
        if (holds || !kDeveloper) continue;
        RWS::DebugText report;
        report << group.GetName() << " misconfigured, " << advice << (GetOwner() ? GetOwner()->GetDebugName() : "");
        RWS::DoOnscreenAssert(__FILE__, __LINE__, report.GetText());
    }
}

void CEvent_CreateDamageArea::Fire() {
    CSMEvent::Fire();
    Characters::CCharacterBehaviour* owner = GetOwner();
    if (!owner) return;
    // The offset runs along the owner's own axes at the moment of firing: (0, 1, 2) is one length
    // of the up axis and two of the forward one, whichever way the character faces.
    m_areaInfo.m_Pos = owner->GetNVecPos() + owner->GetRight() * m_offset.x + owner->GetUp() * m_offset.y +
                       owner->GetAt() * m_offset.z;
    m_areaInfo.m_HitCounterModifier = owner->GetHitCounterModifier();
    // With no free slot the result is -1: no area is made, and beyond the assertion nothing is
    // done about it.
    const int slot = Weapons::CRangeDamageManager::CreateDamageArea(m_areaInfo, owner);
    RWS_ASSERT(slot != -1, "Could not Create Damage Area (no free slots)");
}

bool CEvent_ToggleLaser::ReadSettings(const KeskPropertyGroup& group) {
    return ReadProperties(group, {
                                     {"On", mOn},
                                     {"Spline Speed", mSplineSpeed},
                                     {"Damage", mDamage},
                                     {"Bone Tag", mBoneTag},
                                     {"Knockdown Chance", mKnockDownChance},
                                     {"Flinch Type", mFlinchType},
                                 });
}

// Switching off takes the same path, with mOn false and the other settings passed along. The
// damage loses its fraction, so 12.9 arrives as 12.
void CEvent_ToggleLaser::Fire() {
    CSMEvent::Fire();
    if (!GetOwner()) return;
    GetOwner()->ActivateLaser(mOn, mFlinchType, mKnockDownChance, mSplineSpeed, TruncToInt(mDamage), mBoneTag);
}

}  // namespace StateTransition
