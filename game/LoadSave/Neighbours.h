// What saves, options and scores ask of the parts of the game that are built upon them.
//
// Each owner puts its functions in when it comes up. Until then volumes are only remembered, no character is known and
// the rest does nothing.
#pragma once

#include <cstdint>

class CZone;
namespace Characters {
class CCharacterBehaviour;
}

struct Neighbours {
    // Sound and picture.
    enum eVolume { Music, Sounds, WiiMote };
    float (*GetVolumeMul)(eVolume category) = [](eVolume category) { return s_volumes[category]; };
    void (*SetVolumeMul)(eVolume category, float value) = [](eVolume category, float value) {
        s_volumes[category] = value;
    };
    void (*SetGammaValue)(int level) = [](int) {};

    // Menus and displays.
    const char16_t* (*GetProfileName)(unsigned slot) = [](unsigned) { return u""; };
    void (*ShowSaveNotice)(bool full) = [](bool) {};
    void (*ResetHud)() = [] {};
    void (*SetNextScoreUpdateType)(unsigned player, int characterType) = [](unsigned, int) {};

    // Zones and characters.
    const char* (*GetActiveLevelName)() = [] { return ""; };
    const char* (*GetZoneName)(const CZone* zone) = [](const CZone*) { return ""; };
    uint32_t (*GetCharacterType)(const Characters::CCharacterBehaviour*) = [](const auto*) { return 0u; };
    float (*GetCurrentHealth)(const Characters::CCharacterBehaviour*) = [](const auto*) { return 0.f; };
    struct ZoneInfo {
        const char *name, *filter;
    };
    ZoneInfo (*GetZoneInfo)(const Characters::CCharacterBehaviour*) = [](const auto*) {  // that the character is in
        return ZoneInfo{nullptr, nullptr};
    };
    void (*SetHitPoints)(Characters::CCharacterBehaviour*, int points) = [](auto*, int) {};
    void (*SetHitCounter)(Characters::CCharacterBehaviour*, float value) = [](auto*, float) {};

private:
    static inline float s_volumes[3] = {1, 1, 1};
};

inline Neighbours gNeighbours;
