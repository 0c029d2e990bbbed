// The game's sound: music, effects, and how loud each category is.
//
// The game makes none yet. One that a test makes is silent, and remembers the music and the mixer that were chosen.
#pragma once

#include "game/misc/OptionalText.h"
#include "game/misc/StringHash.h"

namespace Audio {

struct MixerSettings {
    const char* name;
};

class Manager {
public:
    Manager() { s_instance = this; }
    ~Manager() { s_instance = nullptr; }
    static Manager* Instance() { return s_instance; }

    const MixerSettings* GetMixerSettings(const char* name) const {
        for (const MixerSettings& mixer : kMixers) {
            if (UTILS::StringsEqualCI(mixer.name, name)) return &mixer;
        }
        return nullptr;
    }
    void SetMixerSettings(const MixerSettings* mixer, bool /*interpolate*/, bool /*force*/) {
        if (mixer) m_mixer = mixer;
    }
    const MixerSettings* GetCurrentMixer() const { return m_mixer; }
    void DisableSfx() {}
    void PauseGame(int) {}
    void ResumeGame(int) {}
    void InitWiiController(int /*channel*/) {}

    void QueueMusic(const char* name, float /*fadeSeconds*/) { m_music = name; }
    void StopMusic(float /*fadeSeconds*/) { m_music = nullptr; }
    const char* GetCurrentMusicName() const { return m_music.Get(); }  // null: none plays
    bool IsMusicPlaying() const { return GetCurrentMusicName() != nullptr; }

private:
    static constexpr MixerSettings kMixers[] = {{"Default"}, {"FMV"}};
    static inline Manager* s_instance = nullptr;

    const MixerSettings* m_mixer = kMixers;
    OptionalText m_music;
};

}  // namespace Audio
