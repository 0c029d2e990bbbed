/*
 * Runs one movie at a time while the game is held. Play silences the game, opens the stream and
 * holds the rest; from then on each render message drives the backend, and once that reports
 * anything but kGoesOn, Stop puts everything back and sends Ended. The flags record what this
 * player itself changed, so that only that is undone.
 */
#include "game/FMV/CFMVPlayer.h"

#include <string>
#include <utility>

#include "game/FMV/FMV.h"
#include "game/FMV/MpegPlayer.h"
#include "game/Objects/Cameras/CCameraDirector.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/PauseManager/PauseManager.h"
#include "game/QuorveFrameWork/Files/FileSystem.h"
#include "game/System/Core/Debug.h"
#include "game/System/Locale/Locale.h"
#include "game/System/mainloop/MainLoop.h"

namespace FMV {

RWS::CEventId Msg::Ended;

CFMVPlayer* CFMVPlayer::GetInstance() {
    RWS_ASSERT(sInst, "FMVPlayer being used before initialisation.");
    return sInst;
}

CFMVPlayer::CFMVPlayer() {
    RegisterMsg(Msg::Ended, "Ended");
    LinkMsg(RWS::iMsgSystemStandby);
    LinkMsg(RWS::iMsgRenderScene);
}

CFMVPlayer::~CFMVPlayer() { UnRegisterMsg(Msg::Ended); }

void CFMVPlayer::HandleEvents(RWS::CMsg& msg) {
    if (msg == RWS::iMsgSystemStandby) {
        RegisterRestart();
    } else if (IsPlaying() && !Render(RWS::MainLoop::GetUpdateData()->Camera)) {
        Stop();
    }
}

bool CFMVPlayer::Render(const RwCamera* camera) {
    RWS_ASSERT(camera, "camera");
    return MpegPlayer::Update(false) == MpegPlayer::kGoesOn;
}

// The picture's shape is part of the name before the locale is applied: "Intro" on a wide screen
// is looked up as "IntroW". A failed lookup gives null just like a failed open, so Play has one
// case to handle.
void* CFMVPlayer::OpenStream(const char* name, unsigned flags) {
    const char* suffix = Camera::CCameraDirector::Instance()->GetWideScreenMode() ? "W" : "N";
    const std::string path = std::string(RWS::FileSystem::GetDir(0)) + name + suffix;
    char localised[256];
    if (!Locale::GetLocalisedFilename(path.c_str(), localised, "pss", sizeof localised)) return nullptr;
    return MpegPlayer::Open((std::string("host0:") + localised).c_str(), flags);
}

void CFMVPlayer::HoldGame(bool hold) {
    if (hold) {
        ::Pause::gPauseManager.SetPaused(::Pause::ePC_Default);
    } else {
        ::Pause::gPauseManager.SetUnPaused(::Pause::ePC_Default);
    }
    CZoneManager::GetInstance()->SetRenderZone(!hold);
    RWS::MainLoop::System::SetSystemState(RWS::MainLoop::System::Fmv, hold);
}

// The sound is suspended before the open, so a failed open has to resume it. The game is held and
// the clear mode saved only after success, which leaves nothing else to undo.
bool CFMVPlayer::Play(const char* name, unsigned flags) {
    mPaused = false;
    AudioSuspend();
    mFMVPlayer = OpenStream(name, flags);
    if (!mFMVPlayer) {
        AudioResume();
        return false;
    }
    HoldGame(true);
    mClearMode = Camera::CCameraDirector::Instance()->GetClearMode();
    Camera::CCameraDirector::Instance()->SetClearMode(false);
    return true;
}

void CFMVPlayer::Stop() {
    if (!mFMVPlayer) return;
    if (mPaused) SetPaused(false);
    Camera::CCameraDirector::Instance()->SetClearMode(mClearMode);
    RWS::MainLoop::Render::SetNoFlip();
    // The member is null before Ended goes out, so a listener finds IsPlaying false. A second Stop
    // returns at once and sends nothing.
    MpegPlayer::Close(std::exchange(mFMVPlayer, nullptr));
    AudioResume();
    HoldGame(false);
    RWS::SendMsg(Msg::Ended);
}

void CFMVPlayer::SetPaused(bool paused) {
    mPaused = paused;
    MpegPlayer::Suspend(paused);
}

// With the override set the sound goes on, but the frame rate is still locked. A lock that was
// there before isn't noted in bFPSLocked, so AudioResume leaves it alone.
void CFMVPlayer::AudioSuspend() {
    if (!mOverrideDisableAudio && !std::exchange(mAudioSuspended, true)) {
        RWS::SendMsg("AudioPauseMusic");
        RWS::SendMsg("AudioPauseSFX");
    }
    if (RWS::MainLoop::IsFPSLocked()) return;
    RWS::MainLoop::LockFPS(true);
    bFPSLocked = true;
}

void CFMVPlayer::AudioResume() {
    if (std::exchange(mAudioSuspended, false)) {
        RWS::SendMsg("AudioUnpauseMusic");
        RWS::SendMsg("AudioUnpauseSFX");
    }
    if (std::exchange(bFPSLocked, false)) RWS::MainLoop::LockFPS(false);
}

}  // namespace FMV
