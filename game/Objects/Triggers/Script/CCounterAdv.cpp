/*
 * Extends the counter with messages at chosen counts and with a saved count. The base class does
 * the counting and calls OnCounted after each step, which sends the matching messages and saves; a
 * reset saves too. PostCreate reads the count back, so the data name must be known by then.
 */
#include "game/Objects/Triggers/Script/CCounterAdv.h"

#include "game/PersistantData/SaveDataValue.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"

namespace Triggers {

// Those before are the plain counter's.
static constexpr uint32_t kFirstStepCommand = 5;

const RWS::ClassId CCounterAdv::kClassId = RWS::CClassFactory::Registrar<CCounterAdv>("CCounterAdv");

const RWS::AttributeTable<CCounterAdv> CCounterAdv::kAttributes = {
    {kFirstStepCommand, 16, &CCounterAdv::ReadStep},
    {17, &CCounterAdv::ReadDataName},
};

void CCounterAdv::HandleAttributes(const RWS::CAttributePacket& packet) {
    ReadCounter(packet, kClassId);
    RWS::ReadAttributes(*this, packet, kClassId, kAttributes);
}

// A message and its count, by turns.
void CCounterAdv::ReadStep(const RWS::CAttributeCommand& command) {
    // Command 5 gives 0, the first message; 6 gives 1, its count; 16 gives 11, the count of the
    // sixth.
    const uint32_t number = command.GetCommandId() - kFirstStepCommand;
    if (number % 2 == 0) {
        RWS::ReadValue(m_CountMessages[number / 2], command);
    } else {
        RWS::ReadValue(m_MsgCountTriggers[number / 2], command);
    }
}

void CCounterAdv::ReadDataName(const RWS::CAttributeCommand& command) {
    if (const char* name = command.GetAs_String()) m_pDataName = name;
}

void CCounterAdv::PostCreate(const RWS::CAttributePacket*) {
    Settings::GetSaveDataValue(Settings::sc_containerDataTriggers, m_pDataName, m_NumTriggersSinceReset,
                               PersistantData::ESDG_Full);
}

void CCounterAdv::OnCounted() {
    for (int step = 0; step < kSteps; ++step) {
        // Steps with the same count are all sent, in the order of their slots. A step left at 0
        // stays silent, as the count has been raised before.
        if (m_NumTriggersSinceReset == m_MsgCountTriggers[step]) Send(m_CountMessages[step]);
    }
    Save();
}

void CCounterAdv::Save() const {
    Settings::SetSaveDataValue(Settings::sc_containerDataTriggers, m_pDataName, m_NumTriggersSinceReset,
                               PersistantData::ESDG_Full);
}

}  // namespace Triggers
