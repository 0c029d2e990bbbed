#include "game/Objects/Triggers/Places/PlaneTrigger.h"

#include <algorithm>

#include "game/QuorveFrameWork/DesignerDebug/DesignerDebug.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"

namespace Triggers {

const RWS::ClassId PlaneTrigger::kClassId = RWS::CClassFactory::Registrar<PlaneTrigger>("PlaneTrigger");

const RWS::AttributeTable<PlaneTrigger> PlaneTrigger::kAttributes = {
    {0, &PlaneTrigger::mActive},
    {1, &PlaneTrigger::mEnableEvent, &PlaneTrigger::Enable},
    {2, &PlaneTrigger::mDisableEvent, &PlaneTrigger::Disable},
    {3, &PlaneTrigger::m_Event1},
    {4, &PlaneTrigger::m_Event2},
    {6, RWS::Into<&PlaneTrigger::m_QueryTrigger>},
};

void PlaneTrigger::HandleAttributes(const RWS::CAttributePacket& packet) {
    Entity::HandleAttributes(packet);
    const NVec3 half = GetRight() * -0.5f;
    m_plane1pos = GetNVecPos() + half;
    m_plane2pos = GetNVecPos() - half;
    m_plane1nml = half;
    m_upplanenml = GetUp();
    m_atplanenml = GetAt();
    m_uplen = m_upplanenml.Length() / 2;
    m_atlen = m_atplanenml.Length() / 2;
    for (NVec3* axis : {&m_plane1nml, &m_upplanenml, &m_atplanenml}) axis->Normalize();
}

void PlaneTrigger::HandleEvents(RWS::CMsg& msg) {
    if (const auto* announcement = m_QueryTrigger.GetAnnouncement(msg)) {
        const Event event = Follow(*announcement);
        // Who comes back may have been anywhere meanwhile.
        const RWS::CEventHandler* lost = announcement->lost ? announcement->pEventHandler : nullptr;
        std::erase_if(m_passers, [=](const Passer& passer) { return !passer.activator || passer.activator == lost; });
        if (event != kNoEvent) Send(event);
    }
    RWS::AnswerMsgAll(*this, msg, kAttributes);
}

PlaneTrigger::Event PlaneTrigger::Follow(const AreaTriggerCollisionQuery& announcement) {
    const NVec3 point = announcement.Data.t.point;
    const bool beyond1 = (point - m_plane1pos).DotProduct(m_plane1nml) >= 0;
    const bool beyond2 = (point - m_plane2pos).DotProduct(-m_plane1nml) >= 0;
    const auto passer = std::ranges::find_if(
        m_passers, [&](const Passer& known) { return known.activator == announcement.pEventHandler; });
    if (passer == m_passers.end()) {
        m_passers.push_back({announcement.pEventHandler, beyond1, beyond2});
        return kNoEvent;
    }
    const bool wasBeyond1 = std::exchange(passer->beyondFace1, beyond1);
    const bool wasBeyond2 = std::exchange(passer->beyondFace2, beyond2);
    if (!mActive || !IsBeforeFaces(point)) return kNoEvent;

    // A fast one comes in and leaves in the same tick.
    if (wasBeyond1 && !beyond1) passer->armed = kEvent2;
    if (wasBeyond2 && !beyond2) passer->armed = kEvent1;
    const bool isThrough = passer->armed == kEvent1 ? !wasBeyond1 && beyond1 : !wasBeyond2 && beyond2;
    return isThrough ? std::exchange(passer->armed, kNoEvent) : kNoEvent;
}

bool PlaneTrigger::IsBeforeFaces(const NVec3& point) const {
    const NVec3 offset = point - GetNVecPos();
    return std::abs(offset.DotProduct(m_upplanenml)) < m_uplen && std::abs(offset.DotProduct(m_atplanenml)) < m_atlen;
}

void PlaneTrigger::Send(Event event) {
    const RWS::CEventId& message = event == kEvent1 ? m_Event1 : m_Event2;
    RWS::CMsg msg(message);
    FillInMessage(msg);
    DesignerDebug::Output(DesignerDebug::Blue, "PlaneTrigger[%s] Sends %s (Event%d)", GetDebugName(), message.GetName(),
                          event);
    RWS::SendMsg(msg);
}

}  // namespace Triggers
