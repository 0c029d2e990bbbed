#include "game/Objects/Triggers/Effects/CPadRumbleTrigger.h"

#include <algorithm>
#include <utility>

#include "game/Objects/Characters/CharacterInMsg.h"
#include "game/Objects/Characters/Controllers/CPlayerController.h"
#include "game/Objects/Triggers/Effects/PlayerBehindMsg.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"

namespace Triggers {

using InputDevices::RumbleStartData, InputDevices::RumbleStopData;

const RWS::ClassId CPadRumbleTrigger::kClassId = RWS::CClassFactory::Registrar<CPadRumbleTrigger>("CPadRumbleTrigger");

const RWS::AttributeTable<CPadRumbleTrigger> CPadRumbleTrigger::kAttributes = {
    {0, &CPadRumbleTrigger::m_Msg_Trigger, &CPadRumbleTrigger::Start, Characters::kCharacterFormat},
    {1, &CPadRumbleTrigger::m_bSmallRumble},
    {2, RWS::Into<&CPadRumbleTrigger::m_StartData, &RumbleStartData::m_value>},
    {3, RWS::Into<&CPadRumbleTrigger::m_StartData, &RumbleStartData::m_duration>},
    {4, RWS::Into<&CPadRumbleTrigger::m_StartData, &RumbleStartData::m_rampTime>},
    {5, RWS::Into<&CPadRumbleTrigger::m_StopData, &RumbleStopData::m_rampTime>},
    {RWS::iMsgRunningTick, &CPadRumbleTrigger::Tick, RWS::kAtTimes},
};

void CPadRumbleTrigger::HandleEvents(RWS::CMsg& msg) { RWS::AnswerMsgAll(*this, msg, kAttributes); }

void CPadRumbleTrigger::Start(RWS::CMsg& msg) {
    const Characters::CPlayerController* player;
    if (!FindPlayerBehindMsg(msg, player)) return;
    if (player) m_StartData.m_pad = static_cast<uint32_t>(player->GetPadNumber());
    m_StartData.m_bigMotor = !m_bSmallRumble;
    RWS::SendMsg(InputDevices::MsgPlayRumble, &m_StartData);
    if (!std::ranges::count(m_rumblingPads, m_StartData.m_pad)) m_rumblingPads.push_back(m_StartData.m_pad);
    m_Duration = m_StartData.m_duration;
    SetLinked(RWS::iMsgRunningTick, true);
}

void CPadRumbleTrigger::Tick(const RWS::MainLoop::sUpdateData& frame) {
    m_Duration -= frame.FrameTick;
    if (m_Duration > 0) return;
    SetLinked(RWS::iMsgRunningTick, false);
    Stop();
}

void CPadRumbleTrigger::Stop() {
    for (const uint32_t pad : std::exchange(m_rumblingPads, {})) {
        m_StopData.m_pad = pad;
        RWS::SendMsg(m_bSmallRumble ? InputDevices::MsgStopSmallRumble : InputDevices::MsgStopBigRumble, &m_StopData);
    }
}

}  // namespace Triggers
