#include "game/Objects/Triggers/Places/MessageBoxTrigger.h"

#include "game/Objects/Triggers/InputInMsg.h"
#include "game/QuorveFrameWork/DesignerDebug/DesignerDebug.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"

namespace Triggers {

const RWS::ClassId MessageBoxTrigger::kClassId = RWS::CClassFactory::Registrar<MessageBoxTrigger>("MessageBoxTrigger");

const RWS::AttributeTable<MessageBoxTrigger> MessageBoxTrigger::kAttributes = {
    {7, &MessageBoxTrigger::mEnableEvent, &MessageBoxTrigger::Enable},
    {8, &MessageBoxTrigger::mDisableEvent, &MessageBoxTrigger::Disable},
    {0, &MessageBoxTrigger::m_TestEvent, &MessageBoxTrigger::Test},
    {1, &MessageBoxTrigger::m_Event},
    {2, &MessageBoxTrigger::m_IsButton},
    {3, &MessageBoxTrigger::m_DisableButton},
    {5, RWS::Into<&MessageBoxTrigger::m_QueryTrigger>},
    {6, &MessageBoxTrigger::mActive},
};

void MessageBoxTrigger::HandleAttributes(const RWS::CAttributePacket& packet) {
    Entity::HandleAttributes(packet);
    RWS::CAttributeCommandIterator command(packet, CSystemCommands::GetClassId());
    while (!command.IsFinished() && command->GetCommandId() != LoadMatrix) ++command;
    if (const RwMatrix* first = command.IsFinished() ? nullptr : command->GetAs_RwMatrix()) m_box.SetMatrix(*first);
}

void MessageBoxTrigger::HandleEvents(RWS::CMsg& msg) {
    if (const auto* announcement = m_QueryTrigger.GetAnnouncement(msg)) m_WorldPoint = announcement->Data.t.point;
    RWS::AnswerMsgAll(*this, msg, kAttributes);
}

void MessageBoxTrigger::Enable() {
    DesignerDebug::Message("MessageBoxTrigger[%s]: Enable", GetDebugName());
    mActive = true;
}

void MessageBoxTrigger::Disable() {
    DesignerDebug::Message("MessageBoxTrigger[%s]: Disable", GetDebugName());
    mActive = false;
}

void MessageBoxTrigger::Test(RWS::CMsg& input) {
    if (!mActive) return;
    DesignerDebug::Output(DesignerDebug::Green, "MessageBoxTrigger[%s]: Recieve %s", GetDebugName(),
                          m_TestEvent.GetName());
    if (m_IsButton && !IsPressed(input)) return;
    if (!m_WorldPoint || !m_box.Contains(*m_WorldPoint)) return;
    RWS::CMsg msg(m_Event);
    FillInMessage(msg);
    RWS::SendMsg(msg);
    DesignerDebug::Output(DesignerDebug::Blue, "MessageBoxTrigger[%s]: Sends %s", GetDebugName(), m_Event.GetName());
    if (m_IsButton && m_DisableButton) RWS::MsgSetReal(input, 0);
}

}  // namespace Triggers
