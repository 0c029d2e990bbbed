/*
 * Plays effects from a sound bank through cWiiPad_FX and watches the speaker flag of the remote,
 * the sound that is heard and the voices in use. The bank is written by hand, samples in one file
 * and their table in the other, and host::sleep lets the sound run between checks.
 */
#include <cmath>
#include <numbers>

#include "game/Controllers/Wii/cWiiPad_FX.h"
#include "tests/Hearing.h"
#include "tests/game/ZoneGame.h"

namespace {

constexpr int64_t kMillisecond = 1'000'000;

class RemoteSpeakers : public ZoneGame {};

TEST_F(RemoteSpeakers, AreOnWhileTheirSoundPlays) {
    assets::Bytes samples;
    for (int i = 0; i < 9600; ++i)
        samples.U16(static_cast<int16_t>(12000 * std::sin(i * std::numbers::pi * 1000 / 32000)));
    PutFile("soundbank.spd", samples.Data());
    Open();
    // 9600 frames at 32000 a second last 0.3 s, so the sound is on while listening from 100 to 250
    // ms and over at 350 ms. The other count is far more than the samples there are, and nothing
    // may play.
    for (const uint32_t frames : {9600u, 0x80000000u}) {
        PutFile("soundbank.spt", assets::Bytes().U32(1).U32(0).U32(frames).U32(32000).Data());
        InputDevices::cWiiPad_FX effects;
        effects.TestPlaySfx(0);
        effects.TestPlaySfx(3);  // which isn't there
        host::sleep(100 * kMillisecond);
        Listen();
        host::sleep(150 * kMillisecond);
        const bool fits = frames == 9600;
        EXPECT_EQ(host::remote(0).speaker, fits);
        EXPECT_NEAR(g_heard.Hertz(), fits ? 500 : 0, 15);
        EXPECT_EQ(g_heard.Level(0) > 0.15f && g_heard.Level(0) > 1.2f * g_heard.Level(1), fits) << "on its side";
        host::sleep(100 * kMillisecond);
        EXPECT_FALSE(host::remote(0).speaker || host::remote(3).speaker);
        effects.TestPlaySfx(0);  // it goes before the remote has answered
    }
    host::sleep(100 * kMillisecond);
    EXPECT_FALSE(host::remote(0).speaker);
}

TEST_F(RemoteSpeakers, GoWithNoneButTheirOwnVoices) {
    PutFile("soundbank.spd", std::vector<uint8_t>(64000));
    PutFile("soundbank.spt", assets::Bytes().U32(1).U32(0).U32(32000).U32(32000).Data());
    Open();
    InputDevices::cWiiPad_FX effects;
    for (int i = 0; i <= AX_MAX_VOICES; ++i) effects.PlaySfx(0);
    EXPECT_FALSE(AXAcquireVoice(1, nullptr, 0)) << "all are in use";
    // With its higher priority it takes a voice from the effects. The disconnect must then free
    // the others and leave this one, which has a new owner.
    AXVPB* taken = AXAcquireVoice(31, nullptr, 0);
    ASSERT_TRUE(taken);
    effects.ConnectCallback(0, WPAD_RESULT_NO_CONTROLLER);
    host::sleep(10 * kMillisecond);
    const AXVPB* freed = AXAcquireVoice(1, nullptr, 0);
    EXPECT_TRUE(freed && freed != taken);
}

}  // namespace
