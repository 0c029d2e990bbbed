// What those who show movies know of their player. There is none yet.
#pragma once

#include <cstdint>
#include <string>

namespace Movie {

enum Status { eIdle, eBuffering, ePlaying, ePausing, ePaused, eStopping, eStopped, eTerminating, eError };
enum PlaybackMode { ePlaybackAuto, ePlaybackManual };

// Destroying a clip stops it.
class IClip {
public:
    struct ScreenCoord;

    virtual void DoNextFrame() = 0;  // decodes and draws it
    virtual bool IsEOF() = 0;
    virtual void SetLooping(bool looping) = 0;
    virtual void SetVideoRect(float, float, float, float) {}
    virtual void SetVideoRect(const ScreenCoord&, const ScreenCoord&, const ScreenCoord&, const ScreenCoord&) {}
    virtual void GetVideoRect(ScreenCoord&, ScreenCoord&, ScreenCoord&, ScreenCoord&) {}
    virtual void Pause(bool paused) = 0;
    virtual Status GetStatus() = 0;
    virtual ~IClip() = default;
};

class IPlayer {
public:
    virtual IClip* CreateClip(const char* file, PlaybackMode mode) = 0;  // the caller's; null when it can't be opened
    virtual void SetVolume(float) {}
    virtual bool IsPlaying() { return false; }
    virtual ~IPlayer() = default;
};

inline IPlayer* CreatePlayer() { return nullptr; }  // the one that all share
inline void Pause(bool) {}
inline void SetZPos(float) {}

struct sPlayData {
    Status m_status = eIdle;
    uint32_t m_frameRate = 0, m_numFrames = 0, m_curFrame = 0;

    uint32_t TimeGoneMs() const { return m_frameRate ? m_curFrame * 1000 / m_frameRate : 0; }
};
inline void GetPlayData(IClip* clip, sPlayData* data) { data->m_status = clip->GetStatus(); }

inline bool g_enableMovies = true;
inline void EnableMovieTriggers(bool enable) { g_enableMovies = enable; }

// "intro.thp" lies on the disc as "/FMV/intro.mo".
inline std::string ProcessMovieName(const char* name) {
    const std::string path = std::string("/FMV/") + name;
    return path.substr(0, path.rfind('.')) + ".mo";
}

}  // namespace Movie
