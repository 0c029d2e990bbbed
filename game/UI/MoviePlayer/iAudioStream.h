// A movie's sound: a ring that the main thread fills with 16-bit samples and the sound layer drains.
//
// It plays from its creation, in the category FMV. When the ring runs dry it is silent, and its clock stands.
#pragma once

#include <cstdint>

namespace MobiClipHelper {

class iAudioStream {
public:
    // The caller's. Null: no memory. Without a sound system it has finished from the start.
    static iAudioStream* Create(uint32_t frequency, uint32_t channels, uint64_t samples, uint32_t bufferSize);
    virtual ~iAudioStream() = default;

    virtual uint8_t* GetWriteBuffer(uint32_t bytes) = 0;  // null: no room now
    virtual void ValidateWrite(const uint8_t* written, uint32_t bytes) = 0;
    virtual int64_t GetAudioTimeMS() = 0;
    virtual uint32_t GetAvailableData() = 0;  // bytes that haven't been played
    virtual void Pause(bool paused) = 0;
    virtual bool Isfinished() = 0;      // also before it has played anything
    virtual bool HasClock() const = 0;  // not without a sound system, nor once all sounds were stopped
};

}  // namespace MobiClipHelper
