// A movie that plays. Its sound is the clock: a picture waits until it is nearly due, and one that is late is dropped.
#pragma once

#include "game/UI/MoviePlayer/MobiClipHelper.h"
#include "game/UI/MoviePlayer/Movie.h"
#include "game/UI/MoviePlayer/iAudioStream.h"
#include "platform/rw/core/OwnedPtr.h"

namespace Movie {

class Clip final : public IClip {
public:
    Clip(const char* file, PlaybackMode mode);
    ~Clip() override;
    Clip(const Clip&) = delete;
    Clip& operator=(const Clip&) = delete;

    void DoNextFrame() override;
    void Pause(bool paused) override;
    Status GetStatus() override;
    sPlayData GetProgress() const;  // all but the status

private:
    static constexpr int kFrameBuffers = 4;
    struct Picture {
        MobiClipHelper::Memory y, u, v;
    };

    bool Open(const char* file);
    void AllocatePictures();
    void Advance();
    void FillQueue();
    void DecodeAudioPacket();
    uint32_t CountPicturesTaken() const;
    int64_t GetPictureTimeMS(uint32_t picture) const;  // at which it begins
    bool CatchUpWithSound();
    void FetchPicture();
    void Draw() const;

    PlaybackMode m_mode;
    bool m_Pause = false;
    MOInstance m_MobiInstance = nullptr;  // null: the file didn't open
    uint32_t m_VideoWidth = 0, m_VideoHeight = 0, m_TotalFrames = 0, m_Fps256 = 0;
    uint32_t m_DecodedFrame = MO_NO_FRAME;  // how many were taken before this frame
    Picture m_pictures[kFrameBuffers];
    int m_CurrentBuffer = 0;  // to fill next
    const Picture* m_lastDecoded = nullptr;
    OwnedPtr<MobiClipHelper::iAudioStream> m_AudioStream;
};

inline Clip* sCurrentClip = nullptr;  // the one that is open

}  // namespace Movie
