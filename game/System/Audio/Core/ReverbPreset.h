// How a room sounds: one line of the reverb settings.
#pragma once

#include <string>

#include "platform/sound/types.h"

namespace CSV {
class CReader;
}

namespace Audio {

// Whole numbers are hundredths of a decibel, times seconds, references hertz.
struct ReverbPreset {
    std::string name, ps2PresetName, pspPresetName;
    int room = 0, roomHF = 0, reflections = 0, reverb = 0, roomLF = 0;
    float roomRollOff = 0, decayTime = 0, decayHFRatio = 0, reflectDelay = 0, reverbDelay = 0, diffusion = 0,
          density = 0, hfReference = 0, lfReference = 0;
};

// Calls visit(label, member of the preset, property that it feeds), in the order of the file's columns.
template <class Visit>
void ForEachReverbValue(Visit visit) {
    using Properties = FMOD_REVERB_PROPERTIES;
    visit("Room", &ReverbPreset::room, &Properties::Room);
    visit("RoomHF", &ReverbPreset::roomHF, &Properties::RoomHF);
    visit("Room Roll Off", &ReverbPreset::roomRollOff, &Properties::RoomRolloffFactor);
    visit("Decay Time", &ReverbPreset::decayTime, &Properties::DecayTime);
    visit("Decay HF Ratio", &ReverbPreset::decayHFRatio, &Properties::DecayHFRatio);
    visit("Reflections", &ReverbPreset::reflections, &Properties::Reflections);
    visit("Reflect Delay", &ReverbPreset::reflectDelay, &Properties::ReflectionsDelay);
    visit("Reverb", &ReverbPreset::reverb, &Properties::Reverb);
    visit("Reverb Delay", &ReverbPreset::reverbDelay, &Properties::ReverbDelay);
    visit("Diffusion", &ReverbPreset::diffusion, &Properties::Diffusion);
    visit("Density", &ReverbPreset::density, &Properties::Density);
    visit("HF Reference", &ReverbPreset::hfReference, &Properties::HFReference);
    visit("Room LF", &ReverbPreset::roomLF, &Properties::RoomLF);
    visit("LF Reference", &ReverbPreset::lfReference, &Properties::LFReference);
}

int LoadReverbPresets(const char* fileName);  // adds them to the system; how many
ReverbPreset* CreateReverbPreset(const CSV::CReader& line);

inline float ReverbInterpolate(float a, float b, float t) { return a * (1 - t) + b * t; }
inline int ReverbInterpolate(int a, int b, float t) {
    return static_cast<int>(ReverbInterpolate(static_cast<float>(a), static_cast<float>(b), t));
}

}  // namespace Audio
