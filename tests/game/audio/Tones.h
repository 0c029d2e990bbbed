// What a test's disc needs to have mixers and music.
#pragma once

#include <string>

#include "tests/SoundFiles.h"
#include "tools/assets/StreamWriter.h"

// Makes the sound data that tests put on their disc: a mixer table as CSV text, and a sound
// project of one event with its tone, serialised, wrapped as a resource and returned as bytes in a
// string.
inline constexpr char kTestMixers[] =
    "Name,Seconds,Music,AudioFX,UI,FMV,Objects,Fanfare,WiiMote\n"
    "Default,0.2,1,1,1,1,1,1,1\n"
    "FMV,0,0,0,0,1,0,0,0\n"
    "HomeMenu,0,0,0,0,0,0,0,0\n"
    "Cave,1,0.5,0.2,1,1,1,1,1\n";

inline std::string SoundProjectFile(const sound::EventFile& events, const std::vector<assets::BankWave>& waves) {
    const std::vector<uint8_t> bytes = assets::WrapResource(assets::WriteSoundProject(events, waves));
    return {bytes.begin(), bytes.end()};
}

// "name.snd": one note without an end.
inline std::string MusicFile(const std::string& name, double hertz = 500, double seconds = 0.1) {
    sound::EventFile events = assets::MakeEventFile(name);
    events.events.push_back(assets::MakeEvent(name, 0, "Music"));
    // Relies on MakeEvent giving the event a layer; the loop keeps a tone of 0.1 s sounding.
    events.events[0].layers[0].loops = true;
    return SoundProjectFile(events, {{SoundFiles::Tone(hertz, seconds, 8000, assets::WaveFormat::kWav)}});
}
