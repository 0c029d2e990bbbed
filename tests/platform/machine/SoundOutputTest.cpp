/*
 * Checks how many frames the host pulls from a sound callback and when it stops. In virtual time
 * the result is a WAV file, which is read back byte by byte; in real time a counter shows that
 * pulling goes on without a usable device.
 */
#include <gtest/gtest.h>

#include <atomic>
#include <cstdlib>
#include <fstream>
#include <iterator>

#include "platform/host/host.h"

namespace {

// Counts its frames in the left channel; the right one is far too loud.
void count(float* stereo, int frames) {
    // Frame n gives n / 32767, which becomes the 16-bit sample n, so a lost or repeated frame
    // shifts the last number.
    static int number = 0;
    for (int i = 0; i < frames; ++i) {
        stereo[2 * i] = float(number++) / 32767;
        stereo[2 * i + 1] = -3;
    }
}

TEST(SoundOutput, InVirtualTimeTheClockPullsExactlyWhatTimeHasPassed) {
    host::Options options;
    options.nand = testing::TempDir();
    options.virtualTime = true;
    options.draw = false;
    options.wav = testing::TempDir() + "sound.wav";
    host::start(options);
    host::sleep(1'000'000'000);
    host::soundOutput(count);
    host::sleep(500'000'000);
    host::soundOutput(nullptr);
    host::sleep(1'000'000'000);
    // The file is read only after the host has stopped and finished it.
    host::stop();

    std::ifstream file(options.wav, std::ios::binary);
    const std::string bytes{std::istreambuf_iterator<char>(file), {}};
    // Reads a little-endian number by starting at its highest byte.
    const auto number = [&](size_t at, int size) {
        uint32_t value = 0;
        for (int i = size; i > 0; --i) value = value << 8 | uint8_t(bytes[at + size_t(i) - 1]);
        return value;
    };
    // Only the 0.5 seconds with a callback count, 24000 frames at 48 kHz; the silent seconds
    // around them leave nothing in the file.
    constexpr uint32_t kFrames = 24000;
    ASSERT_EQ(bytes.size(), 44 + kFrames * 4);
    EXPECT_EQ(number(4, 4), bytes.size() - 8);
    EXPECT_EQ(number(40, 4), kFrames * 4);
    EXPECT_EQ(number(44 + 4 * (kFrames - 1), 2), kFrames - 1);
    // The right channel's -3 is clipped to the lowest level, not wrapped around.
    EXPECT_EQ(int16_t(number(46, 2)), -32767);
}

TEST(SoundOutput, WithoutADeviceSoundGoesOnAllTheSame) {
    // Atomic because the callback may run on another thread, and static because a lambda without
    // captures can't reach a local.
    static std::atomic<int> pulled = 0;
    for (const char* driver : {"none of these", "dummy"}) {
        setenv("SDL_AUDIODRIVER", driver, 1);
        host::Options options;
        options.nand = testing::TempDir();
        options.draw = false;
        host::start(options);
        pulled = 0;
        host::soundOutput([](float*, int frames) { pulled += frames; });
        while (pulled < 4800) host::nextFrame(false);
        host::soundOutput(nullptr);
        const int last = pulled;
        // Once soundOutput(nullptr) has returned, the old callback must not be called again.
        host::sleep(20'000'000);
        EXPECT_EQ(pulled, last) << driver;
        host::stop();
    }
}

}  // namespace
