#include <SDL.h>

#include <algorithm>
#include <memory>

#include "platform/host/Modules.h"
#include "platform/host/WavWriter.h"
#include "platform/host/host.h"

namespace host {
namespace {

constexpr int kRate = 48000, kBlock = 512;
constexpr int64_t kPatience = 3 * kSecond;  // between two looks for a device

using Pull = void (*)(float*, int);
Pull s_pull = nullptr;
SDL_AudioDeviceID s_device = 0;
bool s_deviceIsListed = false;  // a default that no card stands for isn't
int64_t s_nextLook = 0;
int64_t s_pulled = 0;  // frames made by the clock so far
std::unique_ptr<WavWriter> s_wav;

void pull(float* stereo, int frames) {
    s_pull(stereo, frames);
    if (s_wav) s_wav->write(stereo, frames);
}

int64_t framesUntilNow() { return now() / 1000 * kRate / 1'000'000; }

// It is looked for again and again: a sound server may come later, or come back. Where there was none it's only a
// server that is waited for, as looking for cards fills the log.
void openDevice() {
    if (options().virtualTime) return;
    s_nextLook = now() + kPatience;
    SDL_AudioSpec wanted{};
    wanted.freq = kRate;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = kBlock;
    wanted.callback = [](void*, uint8_t* bytes, int size) {
        pull(reinterpret_cast<float*>(bytes), size / int(2 * sizeof(float)));
    };
    const bool begun = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0;
    if (begun) s_device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    SDL_SetHint(SDL_HINT_AUDIODRIVER, s_device ? SDL_GetCurrentAudioDriver() : "pulseaudio");
    s_deviceIsListed = s_device && SDL_GetNumAudioDevices(0) > 0;
    if (s_device) {
        SDL_PauseAudioDevice(s_device, 0);
    } else if (begun) {  // what failed to begin has ended itself; ending it again would end SDL's events
        SDL_QuitSubSystem(SDL_INIT_AUDIO);  // it knows only the sound server that it began with
    }
}

// Some versions of SDL play on when there is nothing left to play on.
bool deviceIsGone() {
    return SDL_GetAudioDeviceStatus(s_device) == SDL_AUDIO_STOPPED ||
           (s_deviceIsListed && SDL_GetNumAudioDevices(0) == 0);
}

void closeDevice() {
    if (s_device) {
        SDL_CloseAudioDevice(s_device);  // waits for the device's thread
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }
    s_device = 0;
    s_pulled = framesUntilNow();
}

}  // namespace

void startSound() {
    soundOutput(nullptr);
    s_wav = options().wav.empty() ? nullptr : std::make_unique<WavWriter>(options().wav);
}

void stopSound() {
    soundOutput(nullptr);
    s_wav = nullptr;
}

void soundOutput(Pull function) {
    closeDevice();
    s_pull = function;
    if (s_pull) openDevice();
}

void advanceSound() {
    // When the card or the sound server is gone the clock takes over until there is one again.
    if (s_device && deviceIsGone()) {
        closeDevice();
        log("The sound device is gone; the game goes on without it");
        s_nextLook = now() + kPatience;
    }
    if (s_pull && !s_device && now() >= s_nextLook) openDevice();
    if (!s_pull || s_device) return;
    float block[2 * kBlock];
    for (int64_t due = framesUntilNow() - s_pulled; due > 0;) {
        const int frames = int(std::min<int64_t>(due, kBlock));
        pull(block, frames);
        due -= frames;
        s_pulled += frames;
    }
}

}  // namespace host
