/*
 * Goes over a mesh in rounds and, where two facets share an edge, replaces that edge by the other
 * diagonal of their quadrilateral if the angles across from it are too wide. Corners are neither
 * moved nor added, and the number of facets stays the same. Rounds follow each other until one
 * changes nothing.
 */
#include "tools/discgen/navigation/EvenTriangles.h"

#include <array>
#include <cmath>
#include <map>
#include <numbers>

#include "game/System/toolkits/math/NVec3.h"

namespace discgen {

namespace {

// Wraps around, so callers may ask for edge + 1 and edge + 2 without a check.
NVec3 CornerOf(const Facet& facet, int corner) { return facet.corners[corner % 3].position; }

// At the corner across from the edge.
float GetFacingAngle(const Facet& facet, int edge) {
    const NVec3 a = CornerOf(facet, edge) - CornerOf(facet, edge + 2),
                b = CornerOf(facet, edge + 1) - CornerOf(facet, edge + 2);
    // The y of the cross product and the x and z of the dot product leave the heights out: this is
    // the angle as seen from above.
    return std::atan2(std::fabs(a.CrossProduct(b).y), a.x * b.x + a.z * b.z);
}

// Two facets that look at their edge under more than a half circle form a convex quadrilateral.
bool TurnEdge(Facet& first, int firstEdge, Facet& second, int secondEdge) {
    // The four angles of both diagonals sum to a full circle, so an edge turned above a half
    // circle isn't turned back. The margin keeps rounding from flipping squares, where both sums
    // are equal, to and fro.
    constexpr float kClearlyBetter = 0.01f;
    const float angles = GetFacingAngle(first, firstEdge) + GetFacingAngle(second, secondEdge);
    if (first.surface != second.surface || angles < std::numbers::pi_v<float> + kClearlyBetter) return false;
    // With the facets a b c and b a d around the edge a b, the first becomes a d c and the second
    // b c d. Both keep their winding.
    first.corners[(firstEdge + 1) % 3] = second.corners[(secondEdge + 2) % 3];
    second.corners[(secondEdge + 1) % 3] = first.corners[(firstEdge + 2) % 3];
    return true;
}

// Each facet is changed once at most.
bool TurnEdges(std::vector<Facet>& facets) {
    const auto keyOf = [](const NVec3& from, const NVec3& to) {
        return std::array{from.x, from.y, from.z, to.x, to.y, to.z};
    };
    std::map<std::array<float, 6>, std::pair<size_t, int>> edges;
    std::vector<bool> changed(facets.size());
    bool any = false;
    for (size_t index = 0; index < facets.size(); ++index) {
        for (int edge = 0; edge < 3 && !changed[index]; ++edge) {
            const NVec3 from = CornerOf(facets[index], edge), to = CornerOf(facets[index], edge + 1);
            // Facets of like winding run along a shared edge in opposite directions, so the twin
            // is found under the swapped key. The coordinates must match exactly.
            edges[keyOf(from, to)] = {index, edge};
            const auto twin = edges.find(keyOf(to, from));
            if (twin == edges.end()) continue;
            const auto [other, otherEdge] = twin->second;
            // The edges noted for a changed facet no longer fit its corners, so it rests until the
            // next round notes them anew.
            if (other != index && !changed[other] && TurnEdge(facets[index], edge, facets[other], otherEdge)) {
                any = changed[index] = changed[other] = true;
            }
        }
    }
    return any;
}

}  // namespace

void EvenTriangles(Mesh& mesh) {
    constexpr int kMostRounds = 100;
    for (int round = 0; round < kMostRounds && TurnEdges(mesh.facets); ++round) {
    }
}

}  // namespace discgen
