#include "game/Objects/Triggers/Effects/CScreenShakeTrigger.h"

#include "game/Objects/Characters/CharacterInMsg.h"
#include "game/Objects/Triggers/Effects/PlayerBehindMsg.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"

namespace Triggers {

using Camera::CameraShakeParameters;

const RWS::ClassId CScreenShakeTrigger::kClassId =
    RWS::CClassFactory::Registrar<CScreenShakeTrigger>("CScreenShakeTrigger");

const RWS::AttributeTable<CScreenShakeTrigger> CScreenShakeTrigger::kAttributes = {
    {"IGCStart", &CScreenShakeTrigger::BeginCutscene, "IGCInfo*"},
    {"IGCEnd", &CScreenShakeTrigger::EndCutscene, "IGCInfo*"},
    {"StartFMAEvent", &CScreenShakeTrigger::SetSequence},
    {0, &CScreenShakeTrigger::m_Msg_Trigger, &CScreenShakeTrigger::Shake, Characters::kCharacterFormat},
    {1, RWS::Into<&CScreenShakeTrigger::m_shake, &CameraShakeParameters::frequency>},
    {2, RWS::Into<&CScreenShakeTrigger::m_shake, &CameraShakeParameters::amplitude>},
    {3, RWS::Into<&CScreenShakeTrigger::m_shake, &CameraShakeParameters::duration>},
    {4, &CScreenShakeTrigger::m_OnceOnly},
    {5, RWS::Into<&CScreenShakeTrigger::m_shake, &CameraShakeParameters::useatten>},
    {6, &CScreenShakeTrigger::m_allowDuringCutscenes},
};

void CScreenShakeTrigger::HandleEvents(RWS::CMsg& msg) { RWS::AnswerMsgAll(*this, msg, kAttributes); }

void CScreenShakeTrigger::Shake(RWS::CMsg& msg) {
    const Characters::CPlayerController* player;
    if (!FindPlayerBehindMsg(msg, player)) return;
    if ((m_bIGCPlaying || m_bFMAPlaying) && !m_allowDuringCutscenes) return;
    RWS::SendMsg(Camera::CamMsgShakeCamera, &m_shake);
    if (m_OnceOnly) ReplaceLinkedMsg(m_Msg_Trigger, "");  // it may be one of those above, which stay linked
}

}  // namespace Triggers
