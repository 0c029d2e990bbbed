#include "game/AI/StateMachine/Condition.h"

#include <cmath>

#include "game/AI/Manager.h"
#include "game/AI/StateMachine/CStateMachine.h"
#include "game/AI/StateMachine/Kinds.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/System/Core/Debug.h"
#include "libs/VuxAI/AICommon/AIMath.h"

namespace AI {

Characters::CAIController* GetSourceController(const CStateMachine& machine, eSource source) {
    const Characters::CCharacterBehaviour* character = nullptr;
    if (source == eSource_Us) character = machine.GetOwner();
    if (source == eSource_Target) character = machine.GetController().GetTarget();
    if (source == eSource_Attacker) character = machine.GetController().GetAttacker();
    if (source == eSource_Player) character = Characters::GetPlayerPointer();
    return character ? character->GetAIController() : nullptr;
}

float GetCharacterRange(const Characters::CCharacterBehaviour* character, eRangeType type) {
    const Characters::CAIController* controller = character ? character->GetAIController() : nullptr;
    RWS_ASSERT(controller, "AI::GetCharacterRange - Invalid character.");
    if (!controller || !InRange(type, eRange_Targeting, eRange_GuardMax)) return 0;
    const float ranges[] = {controller->GetRangeTargeting(), controller->GetRangeMelee(), controller->GetRangeShoot(),
                            controller->GetRangeGuardMin(), controller->GetRangeGuardMax()};
    return ranges[type];
}

bool InRange2D(const NVec3& a, const NVec3& b, float range) { return InRange2d(a, b, range); }

bool InRange2D(const Characters::CCharacterBehaviour* a, const Characters::CCharacterBehaviour* b, float range) {
    return a && b && InRange2D(a->GetNVecPos(), b->GetNVecPos(), range);
}

bool IsFacingDir2D(const NVec3& facing, const NVec3& direction, float leastCosine) {
    RWS_ASSERT(facing.y == 0, "AI::IsFacingDir2D - Called with non-planar source dir.");
    RWS_ASSERT(direction.y == 0, "AI::IsFacingDir2D - Called with non-planar target dir.");
    return facing.DotProduct(direction) >= leastCosine;
}

namespace {

float GetWholeProperty(const KeskPropertyGroup& group, const char* name) {
    return std::trunc(group.GetSafePropertyAsFloat(name, 0));
}

class Comparing : public Condition {
protected:
    explicit Comparing(const KeskPropertyGroup& group) : m_compare{group.GetSafePropertyAsEnum("Comparison", 0)} {}
    template <class Number>
    bool Compare(Number measured, Number reference) const {
        return CVariableSet::VariableComparision(m_compare, measured, reference);
    }

private:
    eComparisonType m_compare;
};

class Condition_Timer final : public Comparing {
public:
    Condition_Timer(const KeskPropertyGroup& group, eTimerVariable timer)
        : Comparing(group), m_timer(timer), m_value(group.GetSafePropertyAsFloat("Value", 0)) {}
    bool EvaluateCondition(CStateMachine& machine) override { return Compare(machine.GetTimer(m_timer), m_value); }

private:
    eTimerVariable m_timer;
    float m_value;
};

class Condition_Variable final : public Comparing {
public:
    explicit Condition_Variable(const KeskPropertyGroup& group)
        : Comparing(group),
          m_pName(group.GetSafePropertyAsText("Variable", nullptr)),
          m_value(group.GetSafePropertyAsFloat("Value", 0)),
          m_global(group.GetSafePropertyAsBool("Global", false)),
          m_absolute(group.GetSafePropertyAsBool("Absolute", false)) {}
    bool EvaluateCondition(CStateMachine& machine) override {
        float variable = 0;
        machine.GetVariableSet(m_global).GetValue(m_pName, variable);
        return Compare(m_absolute ? std::fabs(variable) : variable, m_value);
    }

private:
    const char* m_pName;
    float m_value;
    bool m_global, m_absolute;
};

// The range is the owner's, from whomever it is measured.
template <bool kWithin>
class TargetRange final : public Condition {
public:
    explicit TargetRange(const KeskPropertyGroup& group)
        : m_rangeType{group.GetSafePropertyAsEnum("TargetRange", eRange_Targeting)},
          m_range(group.GetSafePropertyAsFloat("Range", 0)),
          m_source{group.GetSafePropertyAsEnum("Source", eSource_None)} {}
    bool EvaluateCondition(CStateMachine& machine) override {
        const Characters::CCharacterBehaviour* target = machine.GetController().GetTarget();
        const Characters::CAIController* source = target ? GetSourceController(machine, m_source) : nullptr;
        if (!source) return false;
        const float range =
            m_rangeType == eRange_Specified ? m_range : GetCharacterRange(machine.GetOwner(), m_rangeType);
        return InRange2D(target, source->GetOwner(), range + target->GetCollisionRadius()) == kWithin;
    }

private:
    eRangeType m_rangeType;
    float m_range;
    eSource m_source;
};
using Condition_TargetInRange = TargetRange<true>;
using Condition_TargetNotInRange = TargetRange<false>;

class Condition_IsBlocked final : public Condition {
public:
    explicit Condition_IsBlocked(const KeskPropertyGroup& group)
        : m_negate(group.GetSafePropertyAsBool("Negate", false)) {}
    bool EvaluateCondition(CStateMachine& machine) override {
        return machine.GetController().GetMovementBlocked() != m_negate;
    }

private:
    bool m_negate;
};

class Condition_StateTime final : public Condition {
public:
    explicit Condition_StateTime(const KeskPropertyGroup& group) : m_minTime(GetWholeProperty(group, "MinTime")) {}
    bool EvaluateCondition(CStateMachine& machine) override { return machine.GetTimeInState() > m_minTime; }

private:
    float m_minTime;
};

class Condition_IsFacingTarget final : public Condition {
public:
    explicit Condition_IsFacingTarget(const KeskPropertyGroup& group)
        : m_tolerance(std::cos(RWS::Utils::DegToRad(GetWholeProperty(group, "Tolerance")))) {}
    bool EvaluateCondition(CStateMachine& machine) override {
        const Characters::CAIController& self = machine.GetController();
        return self.GetTarget() && self.IsFacingTargetPoint(self.GetTarget()->GetNVecPos(), m_tolerance);
    }

private:
    float m_tolerance;  // a cosine
};

class Condition_CheckStatus final : public Comparing {
public:
    explicit Condition_CheckStatus(const KeskPropertyGroup& group)
        : Comparing(group),
          m_source{group.GetSafePropertyAsEnum("Source", eSource_None)},
          m_statusType{group.GetSafePropertyAsEnum("Status", 0)},
          m_value(group.GetSafePropertyAsInt("Value", 0)),
          m_modifier(group.GetSafePropertyAsFloat("Modifier", 0)) {}
    bool EvaluateCondition(CStateMachine& machine) override {
        Characters::CAIController* subject = GetSourceController(machine, m_source);
        return subject && Compare<int>(HasStatus(*subject, m_statusType, m_modifier), m_value != 0);
    }

private:
    eSource m_source;
    eStatusType m_statusType;
    int m_value;
    float m_modifier;
};

class Condition_CheckSituation final : public Comparing {
public:
    explicit Condition_CheckSituation(const KeskPropertyGroup& group)
        : Comparing(group),
          m_situationType{group.GetSafePropertyAsEnum("Situation", eSituation_NumEnemies)},
          m_value(group.GetSafePropertyAsInt("Value", 0)) {}
    bool EvaluateCondition(CStateMachine&) override {
        if (m_situationType != eSituation_NumEnemies) return Compare(0, m_value);
        return Compare<int>(Manager::Instance()->GetNumCharactersPerType(Characters::E_CharacterFilter_Enemies),
                            m_value);
    }

private:
    eSituationType m_situationType;
    int m_value;
};

constexpr Kind<Condition> kCustomConditions[] = {
    {"TargetInRange", Make<Condition, Condition_TargetInRange>},
    {"TargetNotInRange", Make<Condition, Condition_TargetNotInRange>},
    {"IsBlocked", Make<Condition, Condition_IsBlocked>},
    {"StateTime", Make<Condition, Condition_StateTime>},
    {"IsFacingTarget", Make<Condition, Condition_IsFacingTarget>},
    {"CheckStatus", Make<Condition, Condition_CheckStatus>},
    {"CheckSituation", Make<Condition, Condition_CheckSituation>},
};

}  // namespace

Condition* CreateCustomCondition(const KeskPropertyGroup& group, CStateMachine&) {
    return MakeOfKind(kCustomConditions, group);
}

Condition* CreateCondition(const KeskPropertyGroup& group, CStateMachine& machine) {
    if (group.IsType("VariableCondition")) return new Condition_Variable(group);
    if (!group.IsType("TimerCondition")) return CreateCustomCondition(group, machine);
    const eTimerVariable timer{group.GetSafePropertyAsEnum("Timer", eTimer_TimeInState)};
    return CheckTimer(timer) ? new Condition_Timer(group, timer) : nullptr;
}

}  // namespace AI
