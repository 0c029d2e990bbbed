// Holds the game, its picture and its sound for as long as the backend plays a stream.
#pragma once

#include "game/QuorveFrameWork/Messages/CEventHandler.h"

struct RwCamera;

namespace FMV {

namespace Msg {
extern RWS::CEventId Ended;
}

class CFMVPlayer : public RWS::CEventHandler {
public:
    static CFMVPlayer* GetInstance();  // null, with an assertion, when there is none

    CFMVPlayer();
    ~CFMVPlayer() override;
    void HandleEvents(RWS::CMsg& msg) override;

    bool Play(const char* name, unsigned flags);
    void Stop();
    void SetPaused(bool paused);
    bool IsPlaying() const { return mFMVPlayer != nullptr; }
    void SetOverrideDisableAudio(bool keepSound) { mOverrideDisableAudio = keepSound; }

private:
    static void* OpenStream(const char* name, unsigned flags);
    static void HoldGame(bool hold);
    static bool Render(const RwCamera* camera);
    void AudioSuspend();
    void AudioResume();

    void* mFMVPlayer = nullptr;  // the backend's stream
    bool mAudioSuspended = false, mOverrideDisableAudio = false, mPaused = false;
    bool mClearMode = true;   // the director's, from before the movie
    bool bFPSLocked = false;  // by this player
};

inline CFMVPlayer* sInst = nullptr;

}  // namespace FMV
