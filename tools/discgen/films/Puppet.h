// A piece on the stage, what it does when, and the pieces that are pinned to it.
//
//     put loam at -60 300 size 0.8 {         also: turn DEGREES, wide FACTOR (-1 faces the other way), opacity SHARE
//         move 1 3 at 200 300                from second 1 to 3, with the same words; gently, unless it says "evenly"
//         hop 1 3 14 0.5                     14 pixels high, twice a second
//         sway 3 8 5 2                       5 degrees to each side, there and back in 2 seconds
//         put arm at 20 -40 { … }            counted from its pin, and drawn over it
//     }
//
// Moves stand in the order of their beginnings. The piece "nothing" only holds others together.
#pragma once

#include <array>
#include <map>
#include <optional>

#include "tools/discgen/films/Picture.h"
#include "tools/discgen/source/Words.h"

namespace discgen {

class Puppet {
public:
    Puppet(const Statement& statement, const std::map<std::string, Piece>& pieces);  // which must outlive it

    void Draw(Picture& picture, float seconds, const Lay& below = {}) const;
    bool StandsStill() const;

private:
    enum Trait { kX, kY, kTurn, kSize, kWide, kOpacity, kTraits };
    using Pose = std::array<float, kTraits>;
    struct Span {
        float from, to;
    };
    struct Move {
        Span span;
        std::array<std::optional<float>, kTraits> goal{};
        bool evenly = false;
    };
    struct Rhythm {
        Span span;
        bool hops;
        float reach, period;
    };

    static Span TakeSpan(Words& words);
    static Move TakeMove(Words& words, Span span);
    void Add(const Statement& statement, const std::map<std::string, Piece>& pieces);
    Pose GetPose(float seconds) const;

    const Piece* m_piece = nullptr;
    std::vector<Move> m_moves;  // the first one is how it is put
    std::vector<Rhythm> m_rhythms;
    std::vector<Puppet> m_pinned;
};

}  // namespace discgen
