// Anything that can be played. Results are Audio::Error; places and speeds are three floats, times milliseconds.
#pragma once

#include "game/QuorveFrameWork/Messages/WeakPtr.h"
#include "game/System/Audio/Types.h"

namespace Audio {

// Lets callers start, stop, place and query a sound without knowing its kind, with defaults that
// suit a source which is synchronous and has only itself to stop.
class ISource : public RWS::WeakTarget {
public:
    virtual ~ISource() = default;

    virtual int Play(Channel::Type channel, bool paused) = 0;
    virtual int Stop(bool fadeOut) = 0;
    virtual int Pause(bool paused) = 0;
    virtual bool IsPlaying() const = 0;
    virtual bool IsPaused() const = 0;
    virtual int SetPosition(const float* xyz) = 0;
    virtual int SetVelocity(const float* xyz) = 0;
    virtual int GetPosition(float* xyz) = 0;
    virtual int GetVelocity(float* xyz) = 0;
    virtual int GetStats(StatsType type, Stats* stats) = 0;
    virtual SoundType GetSoundType() = 0;
    virtual bool IsAsync() { return false; }
    virtual float GetPlayTime() = 0;
    virtual int SetVolume(float volume) = 0;
    virtual int SetPriority(int priority) = 0;
    virtual float GetVolume() = 0;
    virtual ISource* Clone(bool reuseIfIdle) = 0;
    // A source with more than itself to stop must override this, since the default ends just this
    // one, without a fade.
    virtual int StopAll() { return Stop(false); }
    // A source that can wait between Play and its first sound must override this, or the wait
    // counts as not playing.
    virtual bool IsPlayingOrInPlayingState() const { return IsPlaying(); }
};

}  // namespace Audio
