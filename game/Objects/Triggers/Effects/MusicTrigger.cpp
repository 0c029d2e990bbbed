#include "game/Objects/Triggers/Effects/MusicTrigger.h"

#include "game/QuorveFrameWork/DesignerDebug/DesignerDebug.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Audio/Manager.h"
#include "game/misc/StringHash.h"

namespace Triggers {

const RWS::ClassId MusicTrigger::kClassId = RWS::CClassFactory::Registrar<MusicTrigger>("MusicTrigger");

const RWS::AttributeTable<MusicTrigger> MusicTrigger::kAttributes = {
    {0, RWS::TextOrNull<&MusicTrigger::mName>}, {1, &MusicTrigger::mTriggerEvent, &MusicTrigger::Play},
    {2, &MusicTrigger::mFadeoutTime},           {3, &MusicTrigger::mStopEvent, &MusicTrigger::Stop},
    {4, &MusicTrigger::mStopFadeoutTime},
};

void MusicTrigger::HandleEvents(RWS::CMsg& msg) { RWS::AnswerMsgAll(*this, msg, kAttributes); }

void MusicTrigger::Play() {
    DesignerDebug::Output(DesignerDebug::Green, "MusicTrigger[%s]: Recieve %s", GetDebugName(),
                          mTriggerEvent.GetName());
    DesignerDebug::Output(DesignerDebug::Red, "MusicTrigger[%s]: Play %s", GetDebugName(), mName ? mName : "");
    Audio::Manager::Instance()->QueueMusic(mName, mFadeoutTime);
}

void MusicTrigger::Stop() {
    DesignerDebug::Output(DesignerDebug::Green, "MusicTrigger[%s]: Recieve %s", GetDebugName(), mStopEvent.GetName());
    DesignerDebug::Output(DesignerDebug::Red, "MusicTrigger[%s]: Stop %f", GetDebugName(), mStopFadeoutTime);
    Audio::Manager& audio = *Audio::Manager::Instance();
    if (mName && UTILS::StringsEqual(mName, audio.GetCurrentMusicName())) audio.StopMusic(mStopFadeoutTime);
}

}  // namespace Triggers
