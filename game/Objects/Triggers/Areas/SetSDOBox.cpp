#include "game/Objects/Triggers/Areas/SetSDOBox.h"

#include "game/Objects/Characters/CharacterEvents.h"
#include "game/Objects/Triggers/Activator.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"

namespace Triggers {

const RWS::ClassId SetSDOBox::kClassId = RWS::CClassFactory::Registrar<SetSDOBox>("SetSDOBox");

const RWS::AttributeTable<SetSDOBox> SetSDOBox::kAttributes = {
    {0, RWS::TextOrNull<&SetSDOBox::m_SDOName>},
    {1, &SetSDOBox::m_SDOEnterValue},
    {2, &SetSDOBox::m_SDOOnExit},
    {3, &SetSDOBox::m_SDOExitValue},
};

void SetSDOBox::ExitEvent(RWS::CEventHandler* activator) {
    if (m_SDOOnExit) SetVariable(activator, m_SDOExitValue);
}

void SetSDOBox::SetVariable(RWS::CEventHandler* activator, float value) const {
    SDOData variable{value, m_SDOName};
    RWS::SendMsgToEventHandler(Characters::SetSDOEvent, &variable,
                               static_cast<Activator*>(activator)->GetBaseBehaviour());
}

}  // namespace Triggers
