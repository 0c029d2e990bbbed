#include "game/Objects/Triggers/Areas/AreaTriggerBase.h"

#include <algorithm>

#include "game/Objects/Triggers/Activator.h"
#include "game/Objects/Zone/ZoneMsg.h"
#include "game/QuorveFrameWork/DesignerDebug/DesignerDebug.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/System/mainloop/MainLoop.h"

namespace Triggers {

const RWS::ClassId AreaTriggerBase::kClassId = RegisterClassName("AreaTriggerBase");

const RWS::AttributeTable<AreaTriggerBase> AreaTriggerBase::kAttributes = {
    {RWS::iMsgRunningPreTick, &AreaTriggerBase::Commit, 0},  // behind all activators
    {0, &AreaTriggerBase::mActive},
    {1, &AreaTriggerBase::mEnableEvent, &AreaTriggerBase::Enable},
    {2, &AreaTriggerBase::mDisableEvent, &AreaTriggerBase::Disable},
    {3, &AreaTriggerBase::ReadLogic},
    {5, &AreaTriggerBase::ReadTypeFilter},
    {6, RWS::TextOrNull<&AreaTriggerBase::m_activeFilter>},
    {7, RWS::Into<&AreaTriggerBase::m_savedActive>},
    {8, RWS::Into<&AreaTriggerBase::m_savedFiredOnceOnly>},
    {ZoneMsg::ZoneActivate, &AreaTriggerBase::ZoneActivated},
    {ZoneMsg::ZoneDeactivate, &AreaTriggerBase::ZoneDeactivated},
};

void AreaTriggerBase::ReadLogic(const RWS::CAttributeCommand& command) {
    SetLogic(static_cast<AreaTriggerLogicType>(command.GetAs_RwUInt32()));
}

void AreaTriggerBase::SetLogic(AreaTriggerLogicType type) {
    m_pLogic.reset();
    if (type == atlFireContinuouslyOnEntry) m_pLogic = OwnedPtr(new AreaTriggerLogic(this));
    if (type == atlFireOnceOnEntry) m_pLogic = OwnedPtr(new AreaTriggerFireOnceOnEntry(this));
    if (type == atlFireOnceOnlyOnEntry) m_pLogic = OwnedPtr(new AreaTriggerFireOnceOnlyOnEntry(this));
    if (type == atlFireOnceOnEntryAndExit) m_pLogic = OwnedPtr(new AreaTriggerFireOnceOnEntryAndExit(this));
}

// Each such command adds to those before.
void AreaTriggerBase::ReadTypeFilter(const RWS::CAttributeCommand& command) {
    using namespace ActivatorMessages;
    static constexpr const RWS::CEventId* kChoices[][3] = {
        {&player_trigger},
        {&enemy_trigger},
        {&boss_trigger},
        {&ally_trigger},
        {&player_trigger, &ally_trigger},
        {&TOE_trigger},
        {&TOA_trigger},
        {&TOF_trigger},
        {&TOS_trigger},
        {&player_trigger, &enemy_trigger, &ally_trigger},
    };
    const uint32_t choice = command.GetAs_RwUInt32();
    if (choice >= std::size(kChoices)) return;
    for (const RWS::CEventId* query : kChoices[choice]) {
        if (!query || std::ranges::count(m_queryTriggers, query)) continue;
        m_queryTriggers.push_back(query);
        LinkMsg(*query);
    }
}

void AreaTriggerBase::PostCreate(const RWS::CAttributePacket*) {
    if (m_activeFilter) {
        Settings::GetSaveDataValue(Settings::sc_containerDataTriggers, m_activeFilter, mActive,
                                   PersistantData::ESDG_Full);
    } else {
        m_savedActive.Restore(mActive);
    }
    if (mActive) OnEnabled();
}

void AreaTriggerBase::HandleEvents(RWS::CMsg& msg) {
    if (m_pLogic && msg.pData && TestTypeFilter(msg)) {
        const auto& query = *static_cast<const AreaTriggerCollisionQuery*>(msg.pData);
        m_pLogic->ProcessLogic(query.pEventHandler, IsInside(query));
        // Every volume hears every character in every tick: spare it the table.
        if (!(msg == mEnableEvent) && !(msg == mDisableEvent)) return;
    }
    RWS::AnswerMsgAll(*this, msg, kAttributes);
}

bool AreaTriggerBase::TestTypeFilter(const RWS::CMsg& msg) const {
    for (const RWS::CEventId* query : m_queryTriggers) {
        if (msg == *query) return true;
    }
    return false;
}

bool AreaTriggerBase::IsInside(const AreaTriggerCollisionQuery& query) const {
    if (query.lost) return false;
    if (query.Data.type == rpINTERSECTPOINT) return PointInsideGeometry(&query.Data.t.point);
    return query.Data.type == rpINTERSECTLINE && LineIntersectGeometry(&query.Data.t.line);
}

void AreaTriggerBase::Commit() {
    if (m_pLogic) m_pLogic->CommitLogic();
}

void AreaTriggerBase::Enable() {
    DesignerDebug::Message("Trigger[%s]: Enabled", GetDebugName());
    mActive = true;
    m_savedActive.Write(mActive);
    OnEnabled();
}

void AreaTriggerBase::Disable() {
    DesignerDebug::Message("Trigger[%s]: Disabled", GetDebugName());
    mActive = false;
    m_savedActive.Write(mActive);
    OnDisabled();
}

}  // namespace Triggers
