// What saves, options and scores ask of the parts of the game that are built upon them.
//
// Each owner puts its functions in when it comes up. Until then volumes are only remembered and the rest does nothing.
#pragma once

class CZone;

struct Neighbours {
    // Sound.
    enum eVolume { Music, Sounds, WiiMote };
    float (*GetVolumeMul)(eVolume category) = [](eVolume category) { return s_volumes[category]; };
    void (*SetVolumeMul)(eVolume category, float value) = [](eVolume category, float value) {
        s_volumes[category] = value;
    };

    // Menus and displays.
    const char16_t* (*GetProfileName)(unsigned slot) = [](unsigned) { return u""; };

    // Zones.
    const char* (*GetActiveLevelName)() = [] { return ""; };
    const char* (*GetZoneName)(const CZone* zone) = [](const CZone*) { return ""; };

private:
    static inline float s_volumes[3] = {1, 1, 1};
};

inline Neighbours gNeighbours;
