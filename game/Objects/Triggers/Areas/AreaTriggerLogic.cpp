#include "game/Objects/Triggers/Areas/AreaTriggerLogic.h"

#include <algorithm>

#include "game/Objects/Triggers/Areas/AreaTriggerBase.h"

namespace Triggers {

void AreaTriggerLogic::ProcessLogic(RWS::CEventHandler* activator, bool inside) {
    if (inside) OnEnter(activator);
}

bool AreaTriggerLogic::CanTrigger() const { return m_pBase->IsActive() && m_pBase->CanTrigger(); }

bool AreaTriggerLogic::OnEnter(RWS::CEventHandler* activator) {
    if (!CanTrigger()) return false;
    SendEnterMsg(activator);
    return true;
}

// Exits before entries: a place must be left before the next one can take it.
void AreaTriggerLogic::CommitLogic() {
    Deliver(m_exitMsgs, &AreaTriggerBase::ExitEvent);
    Deliver(m_enterMsgs, &AreaTriggerBase::EnterEvent);
}

void AreaTriggerLogic::Deliver(Activators& waiting, void (AreaTriggerBase::*event)(RWS::CEventHandler*)) {
    Activators due;
    due.swap(waiting);  // an event may lead back to this trigger
    for (const auto& activator : due) {
        if (activator && m_pBase->IsActive()) (m_pBase->*event)(activator.GetNativePointer());
    }
    due.clear();
    if (waiting.empty()) waiting.swap(due);  // keeps its room
}

void AreaTriggerFireOnceOnEntry::ProcessLogic(RWS::CEventHandler* activator, bool inside) {
    const auto isHim = [=](const auto& known) { return known == activator; };
    const bool recorded = std::ranges::any_of(m_IntersectingObjects, isHim);
    if (recorded && !inside) OnExit(activator);
    if (!recorded && inside) OnEnter(activator);
}

bool AreaTriggerFireOnceOnEntry::OnEnter(RWS::CEventHandler* activator) {
    if (!AreaTriggerLogic::OnEnter(activator)) return false;
    std::erase(m_IntersectingObjects, nullptr);  // the dead
    m_IntersectingObjects.push_back(activator);
    return true;
}

void AreaTriggerFireOnceOnEntry::OnExit(RWS::CEventHandler* activator) { std::erase(m_IntersectingObjects, activator); }

void AreaTriggerFireOnceOnEntryAndExit::OnExit(RWS::CEventHandler* activator) {
    AreaTriggerFireOnceOnEntry::OnExit(activator);
    SendExitMsg(activator);
}

bool AreaTriggerFireOnceOnlyOnEntry::OnEnter(RWS::CEventHandler* activator) {
    if (!CanTrigger()) return false;
    const Settings::SavedState& saved = m_pBase->GetSavedFiredOnceOnly();
    saved.Restore(m_Fired);
    if (m_Fired) return true;
    AreaTriggerFireOnceOnEntry::OnEnter(activator);
    m_Fired = 1;
    saved.Write(m_Fired);
    return true;
}

}  // namespace Triggers
