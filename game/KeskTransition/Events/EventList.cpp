#include "game/KeskTransition/Events/EventList.h"

#include <cstring>

#include "game/KeskTransition/Events/AttackEvents.h"
#include "game/KeskTransition/Events/BodyEvents.h"
#include "game/KeskTransition/Events/CEvent_CreateSFX.h"
#include "game/KeskTransition/Events/CEvent_PlaySound.h"
#include "game/KeskTransition/Events/CEvent_SpawnEntity.h"
#include "game/KeskTransition/Events/MessageEvents.h"
#include "game/KeskTransition/Events/VariableEvents.h"
#include "game/KeskTransition/Workspace/KeskPropertyGroup.h"
#include "game/System/Core/Debug.h"

namespace StateTransition {

namespace {

template <class Event>
CSMEvent* MakeEvent() {
    return new Event;
}

constexpr unsigned kOnClips = kOnClip | kOnSubClip, kOnStates = kOnState | kOnSubState;

// A group's type contains the name. No name is part of another.
constexpr struct {
    const char* name;
    unsigned places;
    CSMEvent* (*make)();
} kEventKinds[] = {
    {"Play Sound", kOnClips | kOnStates, MakeEvent<CEvent_PlaySound>},
    {"Variable Action", kOnClips | kOnStates, MakeEvent<CEvent_VariableAction>},
    {"Set Atomic Visible", kOnClips | kOnStates, MakeEvent<CEvent_SetAtomicVisible>},
    {"Set Attack Type", kOnClips | kOnStates, MakeEvent<CEvent_SetAttackType>},
    {"Bone Orientation Override", kOnClip | kOnState, MakeEvent<CEvent_LimbOrientationOverride>},

    {"Send Message Event", kOnClips, MakeEvent<CEvent_Message>},
    {"Toggle Attack", kOnClips, MakeEvent<CEvent_ToggleAttack>},
    {"Set Attack Window", kOnClips, MakeEvent<CEvent_SetAttackWindow>},
    {"Create Damage Area", kOnClips, MakeEvent<CEvent_CreateDamageArea>},
    {"Create SFX", kOnClips, MakeEvent<CEvent_CreateSFX>},
    {"Toggle Laser", kOnClips, MakeEvent<CEvent_ToggleLaser>},
    {"Throw Projectile Event", kOnClips, MakeEvent<CEvent_ThrowProjectile>},
    {"Raining Attack Event", kOnClips, MakeEvent<CEvent_RainingAttack>},
    {"Teleport Character", kOnClips, MakeEvent<CEvent_TeleportCharacter>},
    {"Damage Recieved Modifier", kOnClip, MakeEvent<CEvent_SetDamageRecievedModifier>},
    {"Spawn Entity", kOnClip, MakeEvent<CEvent_SpawnEntity>},

    {"Extra Velocity", kOnStates, MakeEvent<CEvent_AddVelocity>},
    {"Set NavMesh Clamping", kOnStates, MakeEvent<CEvent_EnableNavMeshClamping>},
    {"Set Enemy Tracking", kOnStates, MakeEvent<CEvent_SetEnemyTracking>},
    {"Clear Hit Counter", kOnState, MakeEvent<CEvent_ClearHitCounter>},
    {"Set Collidable", kOnState, MakeEvent<CEvent_SetCollidable>},
    {"Special Attack Action", kOnState, MakeEvent<CEvent_SpecialAttackAction>},
};

CSMEvent* MakeEventOfType(const char* type, EventPlace place) {
    for (const auto& kind : kEventKinds) {
        if ((kind.places & place) && std::strstr(type, kind.name)) return kind.make();
    }
    return nullptr;
}

}  // namespace

void EventList::Add(const KeskPropertyGroup& group, EventPlace place, CStateMachine& machine,
                    const RWS::CAttributePacket* packet) {
    CSMEvent* event = MakeEventOfType(group.GetType(), place);
    RWS_ASSERT(event, "Invalid event");
    if (!event) return;
    m_events.emplace_back(event);
    if (packet) {
        event->Read(group, &machine, *packet);
    } else {
        event->Read(group, &machine);
    }
}

template <class Due>
bool EventList::FireThose(Due isDue) {
    const unsigned resets = m_resets;
    for (const auto& event : m_events) {
        if (isDue(*event)) event->Fire();
        if (m_resets != resets) return false;
    }
    return true;
}

bool EventList::Evaluate(eStateTime when, float time) {
    return FireThose([=](const CSMEvent& event) { return event.CanFire(when, time); });
}

bool EventList::EvaluateBetween(float after, float until) {
    return FireThose(
        [=](const CSMEvent& event) { return event.CanFire(eSpecified, until) && !event.CanFire(eSpecified, after); });
}

void EventList::Reset() {
    ++m_resets;
    for (const auto& event : m_events) event->Reset();
}

}  // namespace StateTransition
