/*
 * Shows a keeper's panel and plays his voice when the trigger message arrives. The attributes fill
 * m_panel and m_voice beforehand, and Show hands them on.
 */
#include "game/Objects/Triggers/Story/CKeeperTrigger.h"

#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"

namespace Triggers {

using UIComponents::KeeperData;

const RWS::ClassId CKeeperTrigger::kClassId = RWS::CClassFactory::Registrar<CKeeperTrigger>("CKeeperTrigger");

const RWS::AttributeTable<CKeeperTrigger> CKeeperTrigger::kAttributes = {
    {0, &CKeeperTrigger::m_Msg_Trigger, &CKeeperTrigger::Show},
    {1, RWS::Choice<ktNum, &CKeeperTrigger::m_keeperType>},
    {2, RWS::TextOrNull<&CKeeperTrigger::m_panel, &KeeperData::pTitleID>},
    {3, RWS::TextOrNull<&CKeeperTrigger::m_panel, &KeeperData::pBodyID>},
    {4, RWS::Into<&CKeeperTrigger::m_voice>},
    {5, RWS::Into<&CKeeperTrigger::m_panel, &KeeperData::ScrollSpeed>},
};

void CKeeperTrigger::Show() {
    // The receiver gets a pointer to a copy, so changes to it don't reach m_panel, which serves
    // the next trigger too. The copy ends with this call.
    KeeperData panel = m_panel;
    RWS::SendMsg("MsgShowKeeper", &panel);
    m_voice.Play(GetZone());
}

}  // namespace Triggers
