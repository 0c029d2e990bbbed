#include "game/Objects/Triggers/Story/CTutorialTrigger.h"

#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/UI/XamlHud/HudMsgs.h"

namespace Triggers {

const RWS::ClassId CTutorialTrigger::kClassId = RWS::CClassFactory::Registrar<CTutorialTrigger>("CTutorialTrigger");

const RWS::AttributeTable<CTutorialTrigger> CTutorialTrigger::kAttributes = {
    {0, &CTutorialTrigger::m_Msg_Trigger, &CTutorialTrigger::Show},
    {1, RWS::TextOrNull<&CTutorialTrigger::mp_bodyText>},
    {2, RWS::Into<&CTutorialTrigger::m_voice>},
};

void CTutorialTrigger::Show() {
    UIComponents::TutorialData hint{mp_bodyText};
    RWS::SendMsg("MsgShowTutorialText", &hint);
    m_voice.Play(GetZone());
}

}  // namespace Triggers
