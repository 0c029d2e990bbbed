// Mixing 64 placed voices, all resampled, with reverb may take at most 3 percent of the time that they play.
#include <cstdio>

#include "bench/Timing.h"
#include "platform/host/Options.h"
#include "platform/host/host.h"
#include "tests/SoundFiles.h"

int main() {
    // A run mixes 2,400 frames, 50 ms at 48,000 a second. A hundred runs come to five seconds, and
    // the tone has to outlast them if all voices are to be heard in the last run, too.
    constexpr int kVoices = 64, kFrames = 2400, kRuns = 100;
    host::Options options;
    options.virtualTime = true;
    options.draw = false;
    host::start(options);
    FMOD::EventSystem* events = nullptr;
    FMOD::System* system = nullptr;
    FMOD::EventSystem_Create(&events);
    events->init(kVoices, 0, nullptr, 0);
    events->getSystemObject(&system);
    SoundFiles::Serve(*system);
    const FMOD_REVERB_PROPERTIES room = MakeRoom(2);
    system->setReverbProperties(&room);
    // Has to be there before createSound asks for it by name. Its rate of 44,100 differs from the
    // mixer's 48,000, so every voice needs resampling.
    SoundFiles::s_files["tone"] = SoundFiles::Tone(440, 6, 44100);
    for (int i = 0; i < kVoices; ++i) {
        FMOD::Sound* sound = nullptr;
        FMOD::Channel* channel = nullptr;
        // Puts the voices in a row from x = -32 to 31, so each has a place of its own.
        const FMOD_VECTOR place{float(i - kVoices / 2), 0, 5};
        system->createSound("tone", FMOD_3D, nullptr, &sound);
        system->playSound(FMOD_CHANNEL_FREE, sound, false, &channel);
        channel->set3DAttributes(&place, nullptr);
    }
    // Two samples a frame, left and right. Being static, it can be used by the lambda below
    // without a capture.
    static float stereo[2 * kFrames];
    const double mixing = BestNanoseconds(kRuns, [] { sound::mix(stereo, kFrames); });
    // 2,400 / 48000e-9 is the playing time in nanoseconds, 50,000,000; mixing in 1,500,000 would
    // be 3 percent.
    std::printf("%d voices with reverb: %.2f %% of a core (at most 3)\n", kVoices, 100 * mixing / (kFrames / 48000e-9));
    events->release();
    host::stop();
}
