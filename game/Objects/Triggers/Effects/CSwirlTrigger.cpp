#include "game/Objects/Triggers/Effects/CSwirlTrigger.h"

#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Graphics/FadeFX/CFadeManager.h"
#include "game/System/mainloop/MainLoop.h"

namespace Triggers {

const RWS::ClassId CSwirlTrigger::kClassId = RWS::CClassFactory::Registrar<CSwirlTrigger>("CSwirlTrigger");

const RWS::AttributeTable<CSwirlTrigger> CSwirlTrigger::kAttributes = {
    {0, &CSwirlTrigger::m_Msg_Trigger, &CSwirlTrigger::Start},
    {1, &CSwirlTrigger::m_Msg_OnFinished},
    {RWS::iMsgRunningTick, &CSwirlTrigger::Tick, RWS::kAtTimes},
    {RWS::iMsgPausedTick, &CSwirlTrigger::Tick, RWS::kAtTimes},
};

void CSwirlTrigger::Start() {
    UnLinkMsg(m_Msg_Trigger);
    SetLinked(RWS::iMsgRunningTick, true);  // the pause menu lets the game go on
    SetLinked(RWS::iMsgPausedTick, true);
    RWS::MainLoop::Logic::Paused();
    RWS::SendMsg("AudioStopAllSFX");
    CFadeManager::GetInstance()->StartFadeOut(CFadeManager::eFadeMode_Normal, 1, true, true, false);
}

void CSwirlTrigger::Tick() {
    if (CFadeManager::IsFading()) return;
    SetLinked(RWS::iMsgRunningTick, false);
    SetLinked(RWS::iMsgPausedTick, false);
    RWS::SendMsg(m_Msg_OnFinished);
}

}  // namespace Triggers
