// One sound file (FLAC, Ogg or WAV) on its way into memory as 16-bit samples.
//
// The main thread reads it on, without the lock, while the mix plays the frames that are there.
#pragma once

#include <atomic>

#include "platform/sound/File.h"

namespace sound {

class Wave {
public:
    struct Entry {
        uint32_t offset, bytes;
        uint32_t loopStart, loopEnd;  // frames; an end of 0 is the wave's
    };

    Wave();
    ~Wave();

    // Opens it and reads its first second. A wave that fails stays empty.
    FMOD_RESULT open(std::shared_ptr<File> file, const Entry& entry);
    // Makes sure of the first seconds behind this frame. Where the file is damaged, silence follows.
    void readAhead(int64_t frame);
    void readOn();  // called in every frame, it stays well ahead of what is heard
    void readAll() { readUpTo(frames); }

    int64_t framesRead() const { return m_framesRead; }
    const int16_t* samples() const { return m_samples; }
    int milliseconds() const { return int(frames * 1000 / rate); }

    int rate = 1, channels = 1;
    int64_t frames = 0, loopStart = 0, loopEnd = 0;

private:
    struct Decoder;

    bool readUpTo(int64_t frame);
    void free();
    int bytes() const { return int(frames * channels * int(sizeof(int16_t))); }

    std::unique_ptr<Decoder> m_decoder;  // and with it the file, until all is read
    int16_t* m_samples = nullptr;
    std::atomic<int64_t> m_framesRead = 0;
};

}  // namespace sound
