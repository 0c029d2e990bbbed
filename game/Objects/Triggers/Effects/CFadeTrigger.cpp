#include "game/Objects/Triggers/Effects/CFadeTrigger.h"

#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/UI/Hud/cScreenFader.h"

namespace Triggers {

const RWS::ClassId CFadeTrigger::kClassId = RWS::CClassFactory::Registrar<CFadeTrigger>("CFadeTrigger");

const RWS::AttributeTable<CFadeTrigger> CFadeTrigger::kAttributes = {
    {1, &CFadeTrigger::ReadMode},
    {2, RWS::Into<&CFadeTrigger::mFadeInfo, &CZoneManager::sTransitionData::mTime>},
    {3, &CFadeTrigger::mMsgTrigger, &CFadeTrigger::Start},
    {4, &CFadeTrigger::mMsgOnFinished},
    {RWS::iMsgRunningTick, &CFadeTrigger::Tick, RWS::kAtTimes},
    {RWS::iMsgPausedTick, &CFadeTrigger::Tick, RWS::kAtTimes},
};

void CFadeTrigger::ReadMode(const RWS::CAttributeCommand& command) {
    mFadeInfo.mMode = command.GetAs_bool() ? CZoneManager::TransistionMode_In : CZoneManager::TransistionMode_Out;
}

void CFadeTrigger::HandleEvents(RWS::CMsg& msg) { RWS::AnswerMsgAll(*this, msg, kAttributes); }

// Links are counted: every start gets its own report.
void CFadeTrigger::Start() {
    LinkMsg(RWS::iMsgRunningTick);
    LinkMsg(RWS::iMsgPausedTick);
    if (mFadeInfo.mMode == CZoneManager::TransistionMode_Out) {
        HUD::gScreenFader.FadeOut(HUD::eFC_FadeTrigger, mFadeInfo.mTime);
    } else {
        HUD::gScreenFader.FadeIn(HUD::eFC_FadeTrigger, mFadeInfo.mTime);
    }
}

void CFadeTrigger::Tick() {
    if (HUD::gScreenFader.IsFading()) return;
    UnLinkMsg(RWS::iMsgRunningTick);
    UnLinkMsg(RWS::iMsgPausedTick);
    RWS::SendMsg(mMsgOnFinished);
}

}  // namespace Triggers
