#include "game/Objects/Triggers/Areas/AreaTriggerBox.h"

#include "game/Objects/Characters/CharacterInMsg.h"
#include "game/PersistantData/Expressions.h"
#include "game/QuorveFrameWork/DesignerDebug/DesignerDebug.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"

namespace Triggers {

const RWS::ClassId AreaTriggerBox::kClassId = RWS::CClassFactory::Registrar<AreaTriggerBox>("AreaTriggerBox");

const RWS::AttributeTable<AreaTriggerBox> AreaTriggerBox::kAttributes = {
    {0, &AreaTriggerBox::m_EnterEvent, Characters::kHandlerFormat},
    {1, &AreaTriggerBox::m_ExitEvent, Characters::kHandlerFormat},
    {2, RWS::TextOrNull<&AreaTriggerBox::mDataName>},
    {3, RWS::TextOrNull<&AreaTriggerBox::mDataExpression>},
};

bool AreaTriggerBox::CanTrigger() const {
    return PersistantData::EvaluateCondition(mDataName, mDataExpression, Settings::sc_containerDataTriggers);
}

// The condition is asked again: an earlier event of this tick may have changed it.
void AreaTriggerBox::EnterEvent(RWS::CEventHandler* activator) {
    if (CanTrigger()) DoAction(activator);
}

void AreaTriggerBox::DoAction(RWS::CEventHandler* activator) {
    DesignerDebug::Output(DesignerDebug::Blue, "AreaTriggerBox[%s] Sends %s (Enter Event)", GetDebugName(),
                          m_EnterEvent.GetName());
    Characters::SendMsgAbout(m_EnterEvent, activator);
}

void AreaTriggerBox::ExitEvent(RWS::CEventHandler* activator) {
    if (!CanTrigger()) return;
    DesignerDebug::Output(DesignerDebug::Blue, "AreaTriggerBox[%s] Sends %s (Exit Event)", GetDebugName(),
                          m_ExitEvent.GetName());
    Characters::SendMsgAbout(m_ExitEvent, activator);
}

}  // namespace Triggers
