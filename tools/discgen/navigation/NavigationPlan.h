// What a scene says about its navigation data, "NAME.nav". The cells themselves come from what can be touched.
//
//     way 3 X Z X Z …                    only ground that is joined to a way, a jump or a carry gets cells
//     room X Z X Z X Z …                 the ground in this outline is a mesh of its own; "room water …": to swim in
//     spot X Z X Z X Z …                 it has cells of its own, which a CellBlocker closes without those around
//     hazard X Z X Z X Z …               nobody who is driven by the AI steps here
//     jump X Y Z X Y Z                   heroes jump between these two places; only down, where up is too high
//     carry NAME NAME X Y Z X Y Z        a smart object that knows these two names takes heroes across
//
// An outline reaches from the depths to the sky, unless it ends with "between Y Y". Of two rooms the later counts.
// Ground that doesn't hang together is parted into meshes by itself.
#pragma once

#include <array>
#include <cfloat>
#include <cstdint>
#include <string>
#include <vector>

#include "platform/rw/math/RwTypes.h"
#include "tools/discgen/source/Statement.h"

namespace discgen {

struct NavigationPlan {
    struct Outline {
        bool Holds(const RwV3d& place) const;

        std::vector<RwV3d> corners;
        float low = -FLT_MAX, high = FLT_MAX;
        bool water = false;
    };
    struct Crossing {
        Statement source;
        bool isJump = true;
        std::array<std::string, 2> names{};
        std::array<RwV3d, 2> ends{};
    };
    // What a spot of ground is. No cell lies on two kinds.
    struct Kind {
        auto operator<=>(const Kind&) const = default;

        int room = -1;
        bool hazard = false;
        bool atCrossing = false;  // so that its cells are small: a jump begins where its cell does
        bool onSpot = false;
    };
    static constexpr float kCrossingReach = 0.9f;  // half the side of the square around an end

    bool Take(const Statement& statement);  // false when it is none of these lines
    Kind GetKind(const RwV3d& place) const;
    static bool IsAtEnd(const RwV3d& end, const RwV3d& place);

    std::vector<Statement> ways;
    std::vector<Outline> rooms, hazards, spots;
    std::vector<Crossing> crossings;
};

}  // namespace discgen
