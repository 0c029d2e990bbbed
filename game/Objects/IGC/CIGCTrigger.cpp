/*
 * Two flags lead through a cutscene: mReadyToTrigger holds from the trigger message until Start,
 * mCutsceneInProgress from there until End. Trigger opens the stream and begins to fade out, and
 * PreTick asks in each frame whether Start may follow. A skip takes the same two steps:
 * PrepareSkip sets mReadyToSkip and fades out, and PreTick calls Skip when the fader is at rest.
 * End takes back what the others have set, but only for an end message that carries this trigger's
 * own ID.
 */
#include "game/Objects/IGC/CIGCTrigger.h"

#include <utility>

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/IGC/CIGCCamera.h"
#include "game/Objects/IGC/IGCUtils.h"
#include "game/Objects/IGC/cIGCStream.h"
#include "game/Objects/Triggers/Activator.h"
#include "game/Objects/Zone/CZone.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/QuorveFrameWork/DesignerDebug/DesignerDebug.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Audio/Manager.h"
#include "game/System/HomeMenu/HomeMenu.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/UI/Hud/UI_Manager.h"
#include "game/UI/Hud/cScreenFader.h"
#include "game/misc/TextUtils.h"

namespace IGC {

static constexpr float kFadeSeconds = 1, kBailOutSeconds = 3;

const RWS::ClassId CIGCTrigger::kClassId = RWS::CClassFactory::Registrar<CIGCTrigger>("CIGCTrigger");

// Commands 10 to 15 give lengths of fades, and 1002 the number of animations: nothing goes by them.
const RWS::AttributeTable<CIGCTrigger> CIGCTrigger::kAttributes = {
    {RWS::iMsgRunningPreTick, &CIGCTrigger::PreTick, 0xFFFF},  // before all others
    {Msg::IGCActive, &CIGCTrigger::AnswerActive},
    {0, &CIGCTrigger::m_Msg_Trigger, &CIGCTrigger::Trigger},
    {1, &CIGCTrigger::m_Msg_OnFinished},
    {2, RWS::TextOrNull<&CIGCTrigger::mInfo, &IGCInfo::mID>},
    {3, RWS::TextOrNull<&CIGCTrigger::mInfo, &IGCInfo::mSpeechTrack>},
    {5, RWS::Into<&CIGCTrigger::mInfo, &IGCInfo::bAllowHeadTurn>},
    {6, RWS::Into<&CIGCTrigger::mInfo, &IGCInfo::bCamSkipToEnd>},
    {7, RWS::Into<&CIGCTrigger::mInfo, &IGCInfo::bCharSkipToEnd>},
    {8, &CIGCTrigger::mDisableWorldShadows},
    {9, &CIGCTrigger::mStopAllCues},
    {16, &CIGCTrigger::m_msg_StartFadeAtBlack},
    {17, &CIGCTrigger::m_msg_EndFadeAtBlack},
    {18, &CIGCTrigger::mStayBlackAtEnd},
    {1000, RWS::TextOrNull<&CIGCTrigger::mStreamFilename>},
    {1001, &CIGCTrigger::mIGCLength},
    {1003, &CIGCTrigger::m_NumStreamAnimTracks},
    {1004, &CIGCTrigger::m_SizeStreamAnimTracks},
    {Msg::IGCEnding, &CIGCTrigger::FadeOut},
    {Msg::IGCEnd, &CIGCTrigger::End},
    {Msg::IGCSkipRequest, &CIGCTrigger::RequestSkip},
    {Msg::IGCReallyActive, &CIGCTrigger::AnswerReallyActive},
    {Msg::IGCUpdateOldMusic, &CIGCTrigger::RememberMusic},
};

// The trigger may go while its cutscene still waits or plays. The activators are switched off for
// all, and a fade out under eFC_IGCTrigger would stay on the screen, so both are taken back here.
CIGCTrigger::~CIGCTrigger() {
    StopStream();
    Triggers::Activator::SetGlobalEnabled(true);
    if (HUD::gScreenFader.IsFlagSet(HUD::eFC_IGCTrigger)) HUD::gScreenFader.FadeIn(HUD::eFC_IGCTrigger, kFadeSeconds);
}

void CIGCTrigger::Trigger() {
    RWS_ASSERT(mInfo.mID, "Can't trigger IGC without an ID. (Trigger Msg is '" << m_Msg_Trigger.GetName() << "'");
    const Characters::CCharacterBehaviour* player = RWS::MainLoop::GetUpdateData()->Player;
    if (player && player->IsDying()) return;
    Log("Received Trigger: ", m_Msg_Trigger.GetName());
    mReadyToTrigger = true;
    if (mStopAllCues) RWS::SendMsg("AudioStopAllSFX");
    // A second trigger may come before the first cutscene is over, and the old stream must go
    // before its pointer is overwritten.
    StopStream();
    mActiveStream =
        cIGCStream::CreateStream(mStreamFilename, mIGCLength, m_NumStreamAnimTracks, m_SizeStreamAnimTracks);
    // It runs from the trigger on, so the second of fading counts: with 3 seconds, about 2 are
    // left once the screen is black.
    m_bailOutTimer = kBailOutSeconds;
    FadeOut();
}

void CIGCTrigger::PreTick(const RWS::MainLoop::sUpdateData& frame) {
    if (mReadyToTrigger) {
        // Repeated in each frame of the wait, so it holds even if another trigger's End has
        // enabled them in between.
        Triggers::Activator::SetGlobalEnabled(false);
        // Asked before the fader, because IsReady also counts the timer down. The other way round
        // the timer would stand still during the fade.
        if (!IsReady(frame.FrameTick)) {
            Log("Waiting for something (stream startup or music fade):");
        } else if (!HUD::gScreenFader.IsFading()) {
            Start();
        }
    } else if (mReadyToSkip && !HUD::gScreenFader.IsFading()) {
        // The fade that PrepareSkip began is over, so camera and characters jump behind a black
        // screen.
        Skip();
    }
    // This is reached in the very frame of Start too: a camera has to begin while IGCStart is
    // being sent, or the cutscene ends here.
    if (!mCutsceneInProgress || CIGCCamera::IsAnyPlaying()) return;
    RWS_WARNING(GetDebugName() << ": no camera plays this cutscene, so it ends at once");
    // The message comes back to this trigger's own End, which clears mCutsceneInProgress, so the
    // next frame doesn't send it again.
    RWS::SendMsg(Msg::IGCEnd, &mInfo);
    SetIsPlayingIGC(false);
}

bool CIGCTrigger::IsReady(float seconds) {
    // Without a stream the answer is yes at once, and the music isn't waited for either. When the
    // timer has run out, neither stream nor music can hold the start back.
    if (!mActiveStream || m_bailOutTimer <= 0) return true;
    m_bailOutTimer -= seconds;
    return mActiveStream->Ready() && !Audio::Manager::Instance()->IsMusicPlaying();
}

void CIGCTrigger::Start() {
    Log("Starting IGC");
    // mInfo serves each run of this trigger, so the flag is cleared before the receivers of
    // IGCStart read it.
    mInfo.bInLoop = false;
    RWS::SendMsg(Msg::IGCStart, &mInfo);
    mCutsceneInProgress = true;
    mReadyToTrigger = false;
    SetIsPlayingIGC(true);
    DisableWorldShadows(true);
    RWS::SendMsg(m_msg_StartFadeAtBlack);
    HUD::gScreenFader.FadeIn(HUD::eFC_IGCTrigger, kFadeSeconds);
}

void CIGCTrigger::RequestSkip() {
    // Without this a request outside a cutscene would black out the screen and then send IGCSkip
    // for one that isn't running.
    if (!mCutsceneInProgress) return;
    Log("Received Skip Reqeust");
    PrepareSkip();
}

void CIGCTrigger::PrepareSkip() {
    mReadyToSkip = true;
    if (mActiveStream) mActiveStream->WarnSkip();
    FadeOut();
}

void CIGCTrigger::Skip() {
    Log("Sends IGCSkip");
    RWS::SendMsg(Msg::IGCSkip, &mInfo);
    mReadyToSkip = false;
    // Stays set until End. The stream's failure lasts as long as the stream, and AnswerActive
    // would otherwise ask for a skip again and again.
    mSkipping = true;
    LeaveBlack();
}

void CIGCTrigger::End(RWS::CMsg& msg) {
    if (!mCutsceneInProgress) return;
    const auto* ended = static_cast<const IGCInfo*>(msg.pData);
    RWS_ASSERT(ended, "ICG end message has been sent without cutscene ID.");
    if (!ended) return;
    const char *endedId = ended->mID ? ended->mID : "", *ownId = mInfo.mID ? mInfo.mID : "";
    const bool isOwn = UTILS::StringsEqual(endedId, ownId);
    RWS_ASSERT(isOwn, "IGC's out of sync.  Got end msg for " << endedId << " during cutscene " << ownId);
    // An end for another ID changes nothing: this cutscene goes on and still owes its "finished"
    // message.
    if (!isOwn) return;

    Log("IGC End.  Sends: ", m_Msg_OnFinished.GetName());
    LeaveBlack();
    StopStream();
    Triggers::Activator::SetGlobalEnabled(true);
    // A receiver may trigger this same cutscene again from within the message. The old stream is
    // gone by now, and the lines below leave mReadyToTrigger and the new stream alone.
    RWS::SendMsg(m_Msg_OnFinished);
    mCutsceneInProgress = mReadyToSkip = mSkipping = false;
    DisableWorldShadows(false);
    Audio::Manager::Instance()->EnableSfx();
}

// The answer comes back in the message itself. If SendMsg gives false, the button counts as not
// held.
static bool IsHeld(const RWS::CEventId& inquiry) {
    RWS::CMsg msg(inquiry);
    return RWS::SendMsg(msg) && RWS::MsgGetReal(msg) > 0.5f;
}

// The director asks in every frame, so this is where a skip is noticed.
void CIGCTrigger::AnswerActive(RWS::CMsg& msg) {
    // Leaving early keeps the asker's word as it was. So with the home menu open the cutscene
    // doesn't count as active, and no skip is noticed.
    if (!mCutsceneInProgress || IsHomeMenuOpen()) return;
    RWS::MsgSetInt(msg, 1);
    if (!mReadyToSkip && !mSkipping && cIGCStream::StreamFail()) {
        Log("StreamFail Skip Reqeust");
        PrepareSkip();
    }
    if (!HUD::UI_Manager::PadStatus::Disconnected() && IsHeld(m_msg_ButtonA) && IsHeld(m_msg_ButtonB)) PrepareSkip();
}

// Covers the wait between Trigger and Start as well, and pays no heed to the home menu.
void CIGCTrigger::AnswerReallyActive(RWS::CMsg& msg) {
    if (mReadyToTrigger || mCutsceneInProgress) RWS::MsgSetInt(msg, 1);
}

void CIGCTrigger::RememberMusic(RWS::CMsg& msg) {
    if (msg.pData) RWS::Utils::SafeStringCopy(m_oldMusic, static_cast<const char*>(msg.pData), sizeof m_oldMusic);
}

void CIGCTrigger::FadeOut() { HUD::gScreenFader.FadeOut(HUD::eFC_IGCTrigger, kFadeSeconds); }

// With mStayBlackAtEnd only the message goes out. The screen then stays black until someone else
// fades in, or the destructor does.
void CIGCTrigger::LeaveBlack() {
    RWS::SendMsg(m_msg_EndFadeAtBlack);
    if (!mStayBlackAtEnd) HUD::gScreenFader.FadeIn(HUD::eFC_IGCTrigger, kFadeSeconds);
}

// The pointer is cleared before Stop deletes the stream, so a further call, such as the
// destructor's after End, finds null and does nothing.
void CIGCTrigger::StopStream() {
    if (mActiveStream) std::exchange(mActiveStream, nullptr)->Stop();
}

void CIGCTrigger::DisableWorldShadows(bool disable) const {
    CZone* zone = mDisableWorldShadows ? CZoneManager::GetInstance()->GetActiveZone() : nullptr;
    if (zone) zone->WorldShadowDisabe(disable);
}

void CIGCTrigger::Log(const char* what, const char* message) const {
    DesignerDebug::Message("IGCTrigger[%s]: %s%s", GetDebugName(), what, message);
}

}  // namespace IGC
