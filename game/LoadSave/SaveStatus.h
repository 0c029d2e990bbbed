// The status file: the options, and which profile was used last.
#pragma once

#include <cstdint>
#include <span>

namespace LoadSave {

struct SaveStatus {
    static constexpr int kSize = 64;  // in the file

    int32_t mVersion = 3;
    int32_t mLastSlotUsed = 0;  // 0 to 2: the slot that requests without one mean
    int64_t mLastTimeUsed = 0;  // seconds since the console's epoch
    float mMusicVolume = 1, mSoundsVolume = 1, mWiiMoteSoundVolume = 1;
    int32_t mBrightnessLevel = 11;  // 0 to 29
    bool mSubtitles = true;

    bool operator==(const SaveStatus&) const = default;
    void Write(std::span<uint8_t, kSize> out) const;
    // Takes each field that makes sense; the others stay as they are.
    void Read(std::span<const uint8_t, kSize> in);
};

}  // namespace LoadSave
