// Movies: one player that all share, and one clip at a time, which fills the picture.
//
// Its owner calls DoNextFrame in each picture that is drawn, and deletes the clip when it has stopped or at any moment
// before. A file that can't be played gives a clip that has stopped. While a clip is open the HOME menu is banned.
// Main thread only.
#pragma once

#include <cstdint>
#include <string>

namespace Movie {

enum Status { eIdle, eBuffering, ePlaying, ePausing, ePaused, eStopping, eStopped, eTerminating, eError };
enum PlaybackMode { ePlaybackAuto, ePlaybackManual };  // the second only draws

class IClip {
public:
    struct ScreenCoord;

    virtual void DoNextFrame() = 0;  // decodes and draws it
    // No clip tells its end this way, loops, or plays in a part of the picture.
    virtual bool IsEOF() { return false; }
    virtual void SetLooping(bool) {}
    virtual void SetVideoRect(float, float, float, float) {}
    virtual void SetVideoRect(const ScreenCoord&, const ScreenCoord&, const ScreenCoord&, const ScreenCoord&) {}
    virtual void GetVideoRect(ScreenCoord&, ScreenCoord&, ScreenCoord&, ScreenCoord&) {}
    virtual void Pause(bool paused) = 0;
    virtual Status GetStatus() = 0;  // idle before its first frame, then playing, paused or not, then stopped
    virtual ~IClip() = default;
};

struct StreamReader {
    void (*callback)();
};

class IPlayer {
public:
    // No movie is read through readers: the file's name is passed in the place of the first.
    IClip* CreateClip(StreamReader* file, StreamReader*, PlaybackMode mode) {
        return CreateClip(reinterpret_cast<const char*>(file), mode);
    }
    virtual IClip* CreateClip(const char* file, PlaybackMode mode) = 0;  // the caller's
    virtual void SetVolume(float) {}                                     // what is heard is the category FMV's
    virtual bool IsPlaying() const { return false; }
    virtual ~IPlayer() = default;
};

IPlayer* CreatePlayer();  // or the one that is there
void DestroyPlayer();
bool GetPlayerActive();
void Pause(bool paused);
inline void SetZPos(float) {}  // movies are drawn without depth

struct sPlayData {
    int TimeGoneMs() const { return m_frameRate ? static_cast<int>(int64_t{m_curFrame} * 1000 / m_frameRate) : 0; }

    Status m_status = eIdle;
    int m_frameRate = 0, m_numFrames = 0, m_curFrame = 0;
};
void GetPlayData(IClip* movie, sPlayData* data);

inline bool g_enableMovies = true;
inline void EnableMovieTriggers(bool enable) { g_enableMovies = enable; }

std::string ProcessMovieName(const char* name);  // "intro.thp" lies on the disc as "/FMV/intro.mo"

}  // namespace Movie
