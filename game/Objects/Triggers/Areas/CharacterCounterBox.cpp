#include "game/Objects/Triggers/Areas/CharacterCounterBox.h"

#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Core/Build.h"
#include "game/System/Core/DebugUtils/DebugLib.h"
#include "game/System/DebugMenu/DebugMenu.h"

namespace Triggers {

const RWS::ClassId CharacterCounterBox::kClassId =
    RWS::CClassFactory::Registrar<CharacterCounterBox>("CharacterCounterBox");

const RWS::AttributeTable<CharacterCounterBox> CharacterCounterBox::kAttributes = {
    {RWS::iMsgRenderPrepared, &CharacterCounterBox::Render, RWS::kForDevelopers},
    {RWS::iMsgRunningTick, &CharacterCounterBox::Latch},
    {0, &CharacterCounterBox::m_sendMsgEvent, &CharacterCounterBox::Answer},
    {1, &CharacterCounterBox::m_noEnemiesFoundEvent},
    {2, &CharacterCounterBox::m_enemiesFoundEvent},
};

void CharacterCounterBox::AddDebugEntries() {
    RWS::DebugMenu::Add("Show Character Counters", gShowCharacterCounters, RWS::DebugMenu::Add("System"));
}

void CharacterCounterBox::PostCreate(const RWS::CAttributePacket* packet) {
    AreaTriggerBase::PostCreate(packet);
    SetLogic(atlFireContinuouslyOnEntry);
}

void CharacterCounterBox::HandleEvents(RWS::CMsg& msg) {
    AreaTriggerBase::HandleEvents(msg);
    RWS::AnswerMsg(*this, msg, kAttributes);
}

void CharacterCounterBox::Latch(const RWS::MainLoop::sUpdateData& frame) {
    if (std::exchange(m_lastFrameTick, frame.FrameNumber) == frame.FrameNumber) return;
    m_lastNumOccupants = std::exchange(m_numOccupants, 0);
}

void CharacterCounterBox::Render() {
    if (!gShowCharacterCounters) return;
    const RwMatrix& box = *GetMatrix();
    DebugLib::Box(box, {0, 255, 0, 32});
    DebugLib::PrintXYZ(box.pos.x, box.pos.y - box.up.y / 2, box.pos.z, "%s %d", GetDebugName(), m_lastNumOccupants);
}

}  // namespace Triggers
