#include "game/Objects/Triggers/Story/CUITrigger.h"

#include "game/PersistantData/SaveDataValue.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"

namespace Triggers {

const RWS::ClassId CUITrigger::kClassId = RWS::CClassFactory::Registrar<CUITrigger>("CUITrigger");

const RWS::AttributeTable<CUITrigger> CUITrigger::kAttributes = {
    {0, RWS::TextOrNull<&CUITrigger::m_key>},
    {1, &CUITrigger::m_unlockEvent, &CUITrigger::Unlock},
    {2, &CUITrigger::m_lockEvent, &CUITrigger::Lock},
    {3, &CUITrigger::m_tutorialEvent, &CUITrigger::StartTutorial},
    {4, &CUITrigger::m_tutorialEnded},
};

void CUITrigger::HandleEvents(RWS::CMsg& msg) { RWS::AnswerMsgAll(*this, msg, kAttributes); }

void CUITrigger::Unlock() {
    RWS::SendMsg("UnlockVexilorum", const_cast<char*>(m_key));
    SaveLocked(false);
}

void CUITrigger::Lock() {
    if (m_lockEvent == m_unlockEvent) return;
    RWS::SendMsg("LockVexilorum", const_cast<char*>(m_key));
    SaveLocked(true);
}

void CUITrigger::StartTutorial() {
    sTutorialStartData tutorial{m_key, this};
    RWS::SendMsg("StartTutorial", &tutorial);
    SaveLocked(false);
}

void CUITrigger::SaveLocked(bool locked) const {
    Settings::SetSaveDataValue(Settings::sc_containerDataTriggers, m_key, locked, PersistantData::ESDG_Full);
}

}  // namespace Triggers
