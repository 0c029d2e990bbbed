// A box that is asked whether anybody is in it, and answers with one of two messages, as of the last running tick.
#pragma once

#include "game/Objects/Triggers/Areas/AreaTriggerBoxLogic.h"
#include "game/System/mainloop/MainLoop.h"

inline bool gShowCharacterCounters = false;  // for developers

namespace Triggers {

class CharacterCounterBox : public RWS::Entity<CharacterCounterBox, AreaTriggerBoxLogic> {
public:
    static void AddDebugEntries();

    void PostCreate(const RWS::CAttributePacket* packet) override;
    void HandleEvents(RWS::CMsg& msg) override;
    void EnterEvent(RWS::CEventHandler*) override { ++m_numOccupants; }

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CharacterCounterBox> kAttributes;
    void Latch(const RWS::MainLoop::sUpdateData& frame);
    void Answer() { RWS::SendMsg(m_lastNumOccupants ? m_enemiesFoundEvent : m_noEnemiesFoundEvent); }
    void Render();

    RWS::CEventId m_sendMsgEvent, m_noEnemiesFoundEvent, m_enemiesFoundEvent;
    unsigned m_numOccupants = 0, m_lastNumOccupants = 0;
    uint32_t m_lastFrameTick = 0;  // the number of the frame that the last count is of
};

}  // namespace Triggers
