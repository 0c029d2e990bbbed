// The game's sound: music, effects, and how loud each category is. Silent so far.
#pragma once

namespace Audio {

struct MixerSettings;

class Manager {
public:
    static Manager* Instance() { return nullptr; }

    const MixerSettings* GetMixerSettings(const char*) const { return nullptr; }
    void SetMixerSettings(const MixerSettings*, bool, bool) {}
    void DisableSfx() {}
    void InitWiiController(int) {}
};

}  // namespace Audio
