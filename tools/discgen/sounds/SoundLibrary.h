// All that the ".sound" files describe, as sound projects. The game calls a sound "group/name".
//
//     maker block { … }                            Instrument.h; makers and phrases stand in "band.sound"
//     phrase question "c5 - g5 -"                  Tunes.h
//     group Stage category Objects within 30 {     lies in memory, in the streams that name one of its sounds
//         sound plate loud 1 { … }                 Noises.h
//         sound high_plate like plate key 7        the same as an earlier one, but for these words
//         tune round once 1 { … }                  Tunes.h
//     }
//     streamed Ambience { … }                      a group that is read from the disc when it is played: a little late
//     music AFX_forest1 speed 120 {                a tune that is streamed by itself; the game calls it
//     "AFX_forest1.snd"
//         layer calm heard 0 1 1 0 { … }           any tune can be made of layers, which run side by side
//         layer fight heard 0 0 1 1 { … }
//     }
#pragma once

#include "tools/assets/sounds/SoundWriter.h"
#include "tools/discgen/sounds/Band.h"
#include "tools/discgen/sounds/Playing.h"
#include "tools/discgen/sounds/Score.h"

namespace discgen {

class Sources;

class SoundLibrary {
public:
    using Files = std::map<std::string, std::vector<uint8_t>>;

    explicit SoundLibrary(Sources& sources);  // which gets the errors
    SoundLibrary(const SoundLibrary&) = delete;

    // Both work on all cores.
    Files WriteProjects() const;  // "GROUP.project" for each, and "index.txt": what MadeSounds.h reads
    Files WriteWaves() const;     // "GROUP/NAME.wav" for each take and layer, to listen to or to look at

private:
    struct Group {
        sound::EventFile events;
        bool streamed;
        size_t firstWave, waveCount = 0;
    };
    struct Wave {
        std::string name;
        Score score;
    };

    void Add(const Statement& statement, Sources& sources);
    void AddGroup(const Statement& statement, Sources& sources);
    void AddEvent(const Statement& statement, const Playing& around);
    sound::EventFile::Layer AddLayer(const std::string& name, const Statement& statement, const Playing& playing);
    std::vector<assets::BankWave> Record(bool packed) const;

    Band m_band;
    std::vector<Group> m_groups;
    std::vector<Wave> m_waves;
};

}  // namespace discgen
