#include "game/LoadSave/SaveStatus.h"

#include <algorithm>
#include <cmath>

#include "game/LoadSave/LoadSave.h"
#include "game/Objects/Settings/Options.h"
#include "game/misc/ByteOrder.h"

namespace LoadSave {

void SaveStatus::Write(std::span<uint8_t, kSize> out) const {
    std::ranges::fill(out, uint8_t{0});
    PutBE32(&out[0], static_cast<uint32_t>(mVersion));
    PutBE32(&out[4], static_cast<uint32_t>(mLastSlotUsed));
    PutBE64(&out[8], static_cast<uint64_t>(mLastTimeUsed));
    PutBEReal(&out[16], mMusicVolume);
    PutBEReal(&out[20], mSoundsVolume);
    PutBEReal(&out[24], mWiiMoteSoundVolume);
    PutBE32(&out[28], static_cast<uint32_t>(mBrightnessLevel));
    out[32] = mSubtitles;
}

void SaveStatus::Read(std::span<const uint8_t, kSize> in) {
    const auto take = [&](auto& field, auto value, bool sound) {
        if (sound) field = value;
    };
    const auto takeVolume = [&](float& field, int offset) {
        const float value = GetBEReal(&in[offset]);
        take(field, value, std::isfinite(value));
    };
    const uint32_t slot = GetBE32(&in[4]), brightness = GetBE32(&in[28]);
    mVersion = static_cast<int32_t>(GetBE32(&in[0]));
    take(mLastSlotUsed, static_cast<int32_t>(slot), slot < kNumSlots);
    mLastTimeUsed = static_cast<int64_t>(GetBE64(&in[8]));
    takeVolume(mMusicVolume, 16);
    takeVolume(mSoundsVolume, 20);
    takeVolume(mWiiMoteSoundVolume, 24);
    take(mBrightnessLevel, static_cast<int32_t>(brightness), brightness < Settings::Options::kBrightnessLevels);
    take(mSubtitles, in[32] != 0, in[32] < 2);
}

}  // namespace LoadSave
