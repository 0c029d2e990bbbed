// The head of a save slot's file: whose profile it is.
#pragma once

#include <cstdint>

namespace LoadSave {

struct SlotInfo {
    static constexpr int kSize = 160;  // in the file
    static constexpr int32_t kVersion = 8;

    char16_t profileName[64] = {};
    float playTime = 0;    // seconds
    int64_t saveTime = 0;  // the console's ticks
    int32_t mVersion = 0;
    bool inUse = false;  // holds a profile
    bool valid = false;  // the game has written it

    static SlotInfo Deleted(int64_t now);

    void Write(uint8_t* out) const;
    // Odd values are put right; the version is for the caller to look at.
    static SlotInfo Read(const uint8_t* in);
};

}  // namespace LoadSave
