/*
 * Turns the lines of a settings file into presets and hands each to the system, which deletes them
 * at its end.
 */
#include "game/System/Audio/Core/ReverbPreset.h"

#include <algorithm>

#include "game/System/Audio/Core/System.h"
#include "game/System/Audio/Files/SettingsFile.h"

namespace Audio {

ReverbPreset* CreateReverbPreset(const CSV::CReader& line) {
    constexpr int kLargest = 1'000'000;  // far beyond any use, and safe to interpolate
    auto* preset = new ReverbPreset;
    int column = 0;
    for (std::string* name : {&preset->name, &preset->ps2PresetName, &preset->pspPresetName}) {
        const char* text = nullptr;
        line.Get(column++, text);
        *name = text;
    }
    // The three names took columns 0 to 2, so the values start at 3 and follow the order of the
    // visits.
    ForEachReverbValue([&]<class Number>(const char*, Number ReverbPreset::*member, auto) {
        line.Get(column++, preset->*member);
        // A value of 2,000,000 is kept as 1,000,000.
        preset->*member = std::clamp<Number>(preset->*member, -kLargest, kLargest);
    });
    return preset;
}

int LoadReverbPresets(const char* fileName) {
    int count = 0;
    for (SettingsFile file(fileName); file.ReadLine() >= 0; ++count)
        System::GetInstance()->AddReverbPreset(CreateReverbPreset(file));
    return count;
}

}  // namespace Audio
