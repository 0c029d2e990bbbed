// CAIController: whom it fights, and who fights it. The manager chooses its target anew in each tick.
#include <algorithm>

#include "game/AI/Waypoint.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/System/Core/Debug.h"

namespace Characters {

CAIController* CAIController::GetTargetController() const { return m_pTarget ? m_pTarget->GetAIController() : nullptr; }

void CAIController::SetTarget(CCharacterBehaviour* target) {
    if (m_pTarget == target) return;
    if (CAIController* old = GetTargetController()) {
        old->DecTargetedRef();
        old->ReleaseAttackSlot(this);
    }
    m_pTarget = target;
    if (CAIController* victim = GetTargetController()) victim->IncTargetedRef();
}

void CAIController::DecTargetedRef() {
    RWS_ASSERT(m_targetedRef > 0, "");
    --m_targetedRef;
}

void CAIController::SetAttacker(CCharacterBehaviour* attacker) {
    m_pLastAttacker = attacker;
    StopIgnoring(attacker);
}

bool CAIController::AcquireAttackSlot(const CAIController* attacker) {
    if (m_pAttackSlot) return false;
    m_pAttackSlot = attacker;
    return true;
}

bool CAIController::ReleaseAttackSlot(const CAIController* attacker) {
    if (!HasAttackSlot(attacker)) return false;
    m_pAttackSlot = nullptr;
    return true;
}

void CAIController::IgnoreTarget(CCharacterBehaviour* character, float seconds) {
    if (!character) return;
    const auto known = std::ranges::find(m_ignoredTargets, character, &IgnoreData::pIgnore);
    (known == m_ignoredTargets.end() ? m_ignoredTargets.emplace_back() : *known) = {character, seconds};
    if (m_pTarget == character) SetTarget(nullptr);
}

bool CAIController::IsIgnoring(const CAIController* other) const {
    return std::ranges::count(m_ignoredTargets, other->GetOwner(), &IgnoreData::pIgnore) > 0;
}

void CAIController::StopIgnoring(const CCharacterBehaviour* character) {
    std::erase_if(m_ignoredTargets, [&](const IgnoreData& entry) { return entry.pIgnore == character; });
}

void CAIController::UpdateIgnoredTargets(float seconds) {
    for (IgnoreData& entry : m_ignoredTargets) entry.time -= seconds;
    std::erase_if(m_ignoredTargets, [](const IgnoreData& entry) { return entry.time <= 0; });
}

bool CAIController::ShouldIgnoreCombat() const { return m_pWaypoint && m_pWaypoint->IgnoreCombat(); }

// Nobody is picked off from where he mayn't go.
void CAIController::ClearConstraintOnShot() {
    constexpr float kEverywhere = 1000;
    m_constrained = false;
    m_rangeTargeting = kEverywhere;
}

void CAIController::HandleCharacterDeath(CCharacterBehaviour* dead) {
    if (m_pTarget == dead) SetTarget(nullptr);
    if (m_pLastAttacker == dead) m_pLastAttacker = {};
    if (m_pFollow == dead) m_pFollow = {};
    ReleaseAttackSlot(dead->GetAIController());
    StopIgnoring(dead);
    if (dead == m_pOwner) ResetSmartObject();
}

}  // namespace Characters
