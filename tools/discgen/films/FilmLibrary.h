// All that the ".film" files describe: plays of cut paper on a stage of 640 by 352 pixels, 30 pictures a second.
//
//     piece moon 80 80 pin 40 40 { ellipse 40 40 30 30 cream }    painted as a texture is (paint/Painter.h)
//     drawing night { put sky; put moon at $x 60 }                "draw night x=100" stands for it, wherever it is
//
//     film Fmv02 16 {                      seconds; the game calls it "FMV/Fmv02.mo"
//         put sky                          from the back to the front: Puppet.h
//         tune 0 speed 120 once 1 { … }    from this second on: sounds/Tunes.h
//         sound 3.5 loud -4 { … }          sounds/Noises.h
//     }
//
// Pieces and drawings stand above their users, or in "cast.film", which is read first. The band is that of the sounds.
#pragma once

#include "tools/discgen/films/Puppet.h"
#include "tools/discgen/sounds/Band.h"
#include "tools/discgen/sounds/Score.h"

namespace discgen {

class Painter;
class Sources;

class FilmLibrary {
public:
    explicit FilmLibrary(Sources& sources);  // which gets the errors
    FilmLibrary(const FilmLibrary&) = delete;

    std::map<std::string, std::vector<uint8_t>> Write() const;  // "NAME.mo" for each; on all cores

private:
    struct Cue {
        float seconds;
        Score score;
    };
    struct Film {
        size_t pictures;
        std::vector<Puppet> puppets{};
        std::vector<Cue> cues{};
    };

    void Add(Statement statement, const Painter& painter);
    Film ReadFilm(const Statement& statement) const;
    static std::vector<std::vector<uint8_t>> Shoot(const Film& film);
    static std::vector<int16_t> Record(const Film& film);

    Band m_band;
    std::map<std::string, Statement> m_drawings;
    std::map<std::string, Piece> m_pieces;
    std::map<std::string, Film> m_films;
};

}  // namespace discgen
