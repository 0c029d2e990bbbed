// Writes a zone's navigation data, a resource of the type "rwID_AIWORLD", from triangles.
//
// Cells of a mesh that have two corners in common become neighbours. Centres, expanded corners, bounds and the grid are
// worked out here. What the format has no room for throws std::length_error.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "game/System/toolkits/math/NVec3.h"
#include "platform/rw/math/RwMatrix.h"

namespace assets {

struct NavigationWriter {
    struct Cell {
        std::array<NVec3, 3> corners;  // counter-clockwise seen from above: the normal points up
        uint32_t flags = 0;
        uint16_t cost = 0;
        std::array<bool, 3> closed{};  // edges that are borders, whatever lies beyond
    };
    struct Mesh {
        std::string name;
        std::vector<Cell> cells;
        uint32_t flags = 0;
        RwMatrix matrix{};
        float squareSize = 4;  // of its grid; 0: it has none
    };
    struct Portal {
        size_t mesh = 0;
        NVec3 position;
        std::vector<uint16_t> cells;  // rising
        uint16_t flags = 0;
        uint8_t cost = 0;
        std::string name{};
    };

    std::vector<uint8_t> Write() const;

    std::string name;
    std::vector<Mesh> meshes;  // one at least
    std::vector<std::array<Portal, 2>> portalPairs;
    float expansion = 0.75f;
    uint32_t version = 9;
    uint32_t baseAddress = 0;  // of the header: all others count from it
};

}  // namespace assets
