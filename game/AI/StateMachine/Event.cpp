#include "game/AI/StateMachine/Event.h"

#include <cmath>
#include <cstdlib>
#include <utility>

#include "game/AI/Rand.h"
#include "game/AI/StateMachine/CStateMachine.h"
#include "game/AI/StateMachine/Kinds.h"
#include "game/AI/Waypoint.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/CharacterInMsg.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/Objects/InteractiveObjects/Pads/CPressurePad.h"
#include "libs/VuxAI/AIAgents/cAIUnit.h"

namespace AI {

bool GetNumberFromText(const char* text, float& number) {
    if (!text || !*text) return false;
    number = std::strtof(text, nullptr);
    return true;
}

namespace {

using Characters::CAIController;
using Characters::CCharacterBehaviour;

// Once on entering, when no time has passed, or in every tick.
class Arithmetic : public Event {
public:
    explicit Arithmetic(const KeskPropertyGroup& group)
        : m_action{group.GetSafePropertyAsEnum("Action", eVar_None)},
          m_value(group.GetSafePropertyAsFloat("Value", 0)),
          m_everyTick(group.GetSafePropertyAsBool("EveryTick", false)) {}
    void EnterState(CStateMachine& machine) override {
        if (!m_everyTick) Apply(machine, 0);
    }
    void TickState(CStateMachine& machine, float seconds) override {
        if (m_everyTick) Apply(machine, seconds);
    }

protected:
    virtual void Apply(CStateMachine& machine, float seconds) const = 0;

    eVariableAction m_action;
    float m_value;
    bool m_everyTick;
};

class Event_TimerAction final : public Arithmetic {
public:
    Event_TimerAction(const KeskPropertyGroup& group, eTimerVariable timer) : Arithmetic(group), m_timer(timer) {}

private:
    void Apply(CStateMachine& machine, float seconds) const override {
        float time = machine.GetTimer(m_timer);
        CVariableSet::DoVariableAction(m_action, time, m_value, seconds);
        machine.SetTimer(m_timer, time);
    }
    eTimerVariable m_timer;
};

class Event_VariableAction final : public Arithmetic {
public:
    explicit Event_VariableAction(const KeskPropertyGroup& group)
        : Arithmetic(group),
          m_pName(group.GetSafePropertyAsText("Variable", nullptr)),
          m_global(group.GetSafePropertyAsBool("Global", false)) {}

private:
    void Apply(CStateMachine& machine, float seconds) const override {
        machine.GetVariableSet(m_global).Apply(m_pName, m_action, m_value, seconds);
    }
    const char* m_pName;
    bool m_global;
};

// Without properties: the same command in every tick, to the controller or to the character.
template <auto command>
class Command final : public Event {
    void TickState(CStateMachine& machine, float seconds) override { (machine.GetController().*command)(seconds); }
};
template <void (CCharacterBehaviour::*request)()>
class Request final : public Event {
    void TickState(CStateMachine& machine, float) override { (machine.GetOwner()->*request)(); }
};
template <void (*act)(CAIController& self, float seconds)>
class Action final : public Event {
    void TickState(CStateMachine& machine, float seconds) override { act(machine.GetController(), seconds); }
};

constexpr bool kRun = false, kWalk = true;

void MoveToTarget(CAIController& self, float seconds) {
    if (self.GetTarget()) self.DoMoveTo(self.GetTarget()->GetNVecPos(), seconds, kRun);
}
void MoveFromTarget(CAIController& self, float seconds) {
    if (self.GetTarget()) self.DoMoveFrom(self.GetTarget()->GetNVecPos(), seconds);
}
void MoveToCustomTarget(CAIController& self, float seconds) {
    if (self.GetTarget()) self.DoMoveTo(self.GetCustomTargetLocation(), seconds, kRun);
}
void MoveFromCustomTarget(CAIController& self, float seconds) {
    if (self.GetTarget()) self.DoMoveFrom(self.GetCustomTargetLocation(), seconds);
}
void MoveToWaypoint(CAIController& self, float seconds) {
    if (const Waypoint* waypoint = self.GetWaypoint()) self.DoMoveTo(waypoint->GetPos(), seconds, waypoint->WalkTo());
}
void MoveToSpawnpoint(CAIController& self, float seconds) {
    self.DoMoveTo(self.GetOwner()->GetSpawnPos(), seconds, kWalk);
}
void MoveToPressurePad(CAIController& self, float seconds) {
    if (self.GetPressurePad()) self.DoMoveTo(self.GetPressurePad()->GetNVecPos(), seconds, kRun);
}
void ClearWaypoint(CAIController& self, float) { self.SetWaypoint(nullptr); }
void SelectNextWaypoint(CAIController& self, float) {
    if (Waypoint* next = self.FindNextWaypoint(); next != self.GetWaypoint()) self.SetWaypoint(next);
}
void AcquireAttackSlot(CAIController& self, float) {
    if (CAIController* victim = self.GetTargetController()) victim->AcquireAttackSlot(&self);
}
void ReleaseAttackSlot(CAIController& self, float) {
    if (CAIController* victim = self.GetTargetController()) victim->ReleaseAttackSlot(&self);
}
void AttackWhoStands(CAIController& self, float) {
    const CAIController* victim = self.GetTargetController();
    if (victim && !victim->IsHitKnockdown() && !victim->IsDying() && !victim->IsDead()) self.GetOwner()->DoAttack();
}
void RespotToSpawnPoint(CAIController& self, float) {
    const RwMatrix place = self.GetOwner()->GetSpawnMatrix();
    self.GetOwner()->Respot(&place, true);
}
void IgnoreTarget(CAIController& self, float) {
    constexpr float kSeconds = 30;
    self.IgnoreTarget(self.GetTarget(), kSeconds);
}

using Event_Idle = Command<&CAIController::DoIdle>;
using Event_FollowPlayer = Command<&CAIController::DoFollowPlayer>;
using Event_EscapeHazard = Command<&CAIController::DoEscapeHazard>;
using Event_MoveToTarget = Action<MoveToTarget>;
using Event_MoveFromTarget = Action<MoveFromTarget>;
using Event_MoveToCustomTarget = Action<MoveToCustomTarget>;
using Event_MoveFromCustomTarget = Action<MoveFromCustomTarget>;
using Event_MoveToWaypoint = Action<MoveToWaypoint>;
using Event_MoveToSpawnpoint = Action<MoveToSpawnpoint>;
using Event_MoveToPressurePad = Action<MoveToPressurePad>;
using Event_ClearWaypoint = Action<ClearWaypoint>;
using Event_SelectNextWaypoint = Action<SelectNextWaypoint>;
using Event_AcquireAttackSlot = Action<AcquireAttackSlot>;
using Event_ReleaseAttackSlot = Action<ReleaseAttackSlot>;
using Event_DoAttack = Action<AttackWhoStands>;
using Event_RespotToSpawnPoint = Action<RespotToSpawnPoint>;
using Event_IgnoreTarget = Action<IgnoreTarget>;
using Event_DoAttackSuper = Request<&CCharacterBehaviour::DoSuperAttack>;
using Event_DoAttackProjectile = Request<&CCharacterBehaviour::DoAttackProjectile>;
using Event_ClearAttackProjectile = Request<&CCharacterBehaviour::ClearAttackProjectile>;
using Event_DoTaunt = Request<&CCharacterBehaviour::DoTaunt>;

// `wayToLook` is zero when there is nothing to face.
template <NVec3 (*wayToLook)(const CAIController& self)>
class Facing final : public Event {
public:
    explicit Facing(const KeskPropertyGroup& group) : m_snap(group.GetSafePropertyAsBool("Snap", false)) {
        GetNumberFromText(group.GetSafePropertyAsText("TurnRate", nullptr), m_turnRate);
    }
    void TickState(CStateMachine& machine, float seconds) override {
        CAIController& self = machine.GetController();
        if (m_snap) return self.DoSnapToFaceDir(wayToLook(self), seconds);
        self.DoTurnToFaceDir(wayToLook(self), m_turnRate > 0 ? m_turnRate : self.GetTurnRate(), seconds);
    }

private:
    float m_turnRate = 0;
    bool m_snap;
};

NVec3 PadDir(const CAIController& self) { return self.GetPressurePad() ? self.GetPressurePad()->GetAt() : NVec3(); }
NVec3 WaypointDir(const CAIController& self) { return self.GetWaypoint() ? self.GetWaypoint()->GetDir() : NVec3(); }
NVec3 SpawnpointDir(const CAIController& self) { return self.GetOwner()->GetSpawnDir(); }
NVec3 TargetDir(const CAIController& self) {
    return self.GetTarget() ? self.GetTarget()->GetNVecPos() - self.GetPos() : NVec3();
}

using Event_FacePressurePadDir = Facing<PadDir>;
using Event_FaceWaypointDir = Facing<WaypointDir>;
using Event_FaceSpawnpointDir = Facing<SpawnpointDir>;
using Event_FaceTarget = Facing<TargetDir>;

class Event_DoWaypointActions final : public Event {
public:
    void EnterState(CStateMachine& machine) override {
        Waypoint* waypoint = machine.GetController().GetWaypoint();
        if (!waypoint) return;
        m_timer = frand(waypoint->GetMinWait(), waypoint->GetMaxWait());
        const char* animation = waypoint->GetAnimation();
        if (animation) machine.GetOwner()->DoAnimationOverride(animation);
        waypoint->OnArrive(machine.GetOwner());
        if (!animation && m_timer <= 0) Complete(machine.GetController());
    }
    void TickState(CStateMachine& machine, float) override {
        const bool isOver = machine.GetTimeInState() >= m_timer && !machine.GetOwner()->HasAnimationOverride();
        if (isOver) Complete(machine.GetController());
    }

private:
    static void Complete(CAIController& self) {
        if (self.SetWaypointActionsComplete() && self.GetWaypoint()) self.GetWaypoint()->OnComplete(self.GetOwner());
    }
    float m_timer = 0;  // seconds to wait
};

class Event_EnableHazardTraversal final : public Event {
public:
    explicit Event_EnableHazardTraversal(const KeskPropertyGroup& group)
        : m_enable(group.GetSafePropertyAsBool("Enable", false)) {}
    void TickState(CStateMachine& machine, float) override {
        machine.GetController().GetAIUnit()->SetCanPassHazards(m_enable);
    }

private:
    bool m_enable;
};

// Once for each entering.
class Event_SendMessage final : public Event {
public:
    explicit Event_SendMessage(const KeskPropertyGroup& group)
        : m_bOwnerOnly(group.GetSafePropertyAsBool("OwnerOnly", false)) {
        RWS::CEventHandler::RegisterMsg(mMessage, group.GetSafePropertyAsText("MessageId", ""));
    }
    void EnterState(CStateMachine&) override { m_bSentMessage = false; }
    void TickState(CStateMachine& machine, float) override {
        if (std::exchange(m_bSentMessage, true)) return;
        CCharacterBehaviour* owner = machine.GetOwner();
        if (m_bOwnerOnly) return RWS::SendMsgToEventHandler(mMessage, owner, owner);
        Characters::SendMsgAbout(mMessage, owner);
    }

private:
    RWS::CEventId mMessage;
    bool m_bSentMessage = false, m_bOwnerOnly;
};

// All at once, or so much a second in whole points.
class Event_UpdateHealth final : public Event {
public:
    explicit Event_UpdateHealth(const KeskPropertyGroup& group)
        : m_healthChange(group.GetSafePropertyAsFloat("HealthChange", 0)),
          m_instant(group.GetSafePropertyAsBool("Instant", false)) {}
    void EnterState(CStateMachine& machine) override {
        m_healthAccumulator = 0;
        if (m_instant) machine.GetOwner()->AddHealth(m_healthChange);
    }
    void TickState(CStateMachine& machine, float seconds) override {
        if (m_instant) return;
        m_healthAccumulator += seconds * m_healthChange;
        if (!(std::fabs(m_healthAccumulator) > 1)) return;
        const float point = std::copysign(1.0f, m_healthAccumulator);
        m_healthAccumulator -= point;
        machine.GetOwner()->AddHealth(point);
    }

private:
    float m_healthChange, m_healthAccumulator = 0;
    bool m_instant;
};

constexpr Kind<Event> kCustomEvents[] = {
    {"Idle", Make<Event, Event_Idle>},
    {"FollowPlayer", Make<Event, Event_FollowPlayer>},
    {"MoveToTarget", Make<Event, Event_MoveToTarget>},
    {"MoveFromTarget", Make<Event, Event_MoveFromTarget>},
    {"MoveToCustomTarget", Make<Event, Event_MoveToCustomTarget>},
    {"MoveFromCustomTarget", Make<Event, Event_MoveFromCustomTarget>},
    {"MoveToWaypoint", Make<Event, Event_MoveToWaypoint>},
    {"MoveToSpawnpoint", Make<Event, Event_MoveToSpawnpoint>},
    {"MoveToPressurePad", Make<Event, Event_MoveToPressurePad>},
    {"FacePressurePadDir", Make<Event, Event_FacePressurePadDir>},
    {"FaceWaypointDir", Make<Event, Event_FaceWaypointDir>},
    {"FaceSpawnpointDir", Make<Event, Event_FaceSpawnpointDir>},
    {"DoWaypointActions", Make<Event, Event_DoWaypointActions>},
    {"ClearWaypoint", Make<Event, Event_ClearWaypoint>},
    {"SelectNextWaypoint", Make<Event, Event_SelectNextWaypoint>},
    {"FaceTarget", Make<Event, Event_FaceTarget>},
    {"EnableHazardTraversal", Make<Event, Event_EnableHazardTraversal>},
    {"EscapeHazard", Make<Event, Event_EscapeHazard>},
    {"AcquireAttackSlot", Make<Event, Event_AcquireAttackSlot>},
    {"ReleaseAttackSlot", Make<Event, Event_ReleaseAttackSlot>},
    {"DoAttack", Make<Event, Event_DoAttack>},
    {"DoAttackSuper", Make<Event, Event_DoAttackSuper>},
    {"DoAttackProjectile", Make<Event, Event_DoAttackProjectile>},
    {"ClearAttackProjectile", Make<Event, Event_ClearAttackProjectile>},
    {"DoTaunt", Make<Event, Event_DoTaunt>},
    {"RespotToSpawnPoint", Make<Event, Event_RespotToSpawnPoint>},
    {"SendMessage", Make<Event, Event_SendMessage>},
    {"UpdateHealth", Make<Event, Event_UpdateHealth>},
    {"IgnoreTarget", Make<Event, Event_IgnoreTarget>},
};

}  // namespace

Event* CreateCustomEvent(const KeskPropertyGroup& group, CStateMachine&) { return MakeOfKind(kCustomEvents, group); }

Event* CreateEvent(const KeskPropertyGroup& group, CStateMachine& machine) {
    if (group.IsType("VariableAction")) return new Event_VariableAction(group);
    if (!group.IsType("TimerAction")) return CreateCustomEvent(group, machine);
    const eTimerVariable timer{group.GetSafePropertyAsEnum("Timer", eTimer_TimeInState)};
    return CheckTimer(timer) ? new Event_TimerAction(group, timer) : nullptr;
}

}  // namespace AI
