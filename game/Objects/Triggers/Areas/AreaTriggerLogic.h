// How often an area trigger acts for somebody who is inside it.
//
// Announcements only make events due; CommitLogic delivers them, exits before entries, and drops those that find the
// trigger disabled. A disabled trigger takes nobody down, so enabling it fires for all who stand in it. Who dies inside
// is forgotten without an event.
#pragma once

#include <vector>

#include "game/QuorveFrameWork/Messages/WeakPtr.h"
#include "platform/rw/core/OwnedPtr.h"

namespace Triggers {

class AreaTriggerBase;

// An entry in every tick, and never an exit.
class AreaTriggerLogic {
public:
    explicit AreaTriggerLogic(AreaTriggerBase* base) : m_pBase(base) {}
    virtual ~AreaTriggerLogic() = default;

    virtual void ProcessLogic(RWS::CEventHandler* activator, bool inside);
    void CommitLogic();

protected:
    using Activators = std::vector<RWS::WeakPtr<RWS::CEventHandler>>;

    virtual bool OnEnter(RWS::CEventHandler* activator);  // false when the trigger can't act now
    virtual void OnExit(RWS::CEventHandler* activator) { SendExitMsg(activator); }
    bool CanTrigger() const;
    void SendEnterMsg(RWS::CEventHandler* activator) { m_enterMsgs.push_back(activator); }
    void SendExitMsg(RWS::CEventHandler* activator) { m_exitMsgs.push_back(activator); }

    AreaTriggerBase* m_pBase;

private:
    void Deliver(Activators& waiting, void (AreaTriggerBase::*event)(RWS::CEventHandler*));

    Activators m_enterMsgs, m_exitMsgs;
};

// An entry each time that somebody comes in.
class AreaTriggerFireOnceOnEntry : public AreaTriggerLogic {
public:
    using AreaTriggerLogic::AreaTriggerLogic;
    void ProcessLogic(RWS::CEventHandler* activator, bool inside) override;

protected:
    bool OnEnter(RWS::CEventHandler* activator) override;
    void OnExit(RWS::CEventHandler* activator) override;

private:
    Activators m_IntersectingObjects;
};

// The same, and an exit when he leaves.
class AreaTriggerFireOnceOnEntryAndExit : public AreaTriggerFireOnceOnEntry {
public:
    using AreaTriggerFireOnceOnEntry::AreaTriggerFireOnceOnEntry;

private:
    void OnExit(RWS::CEventHandler* activator) override;
};

// One entry, for the first who comes; when the data wants it, one for as long as the level is played.
class AreaTriggerFireOnceOnlyOnEntry : public AreaTriggerFireOnceOnEntry {
public:
    using AreaTriggerFireOnceOnEntry::AreaTriggerFireOnceOnEntry;

private:
    bool OnEnter(RWS::CEventHandler* activator) override;
    void OnExit(RWS::CEventHandler*) override {}

    int m_Fired = 0;
};

}  // namespace Triggers
