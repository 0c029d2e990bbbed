/*
 * Links the triangles of the ground that share an edge, and then answers which one lies under a
 * place and which hang together. The constructor finds the neighbours first and then cuts the
 * links through narrow gaps, which it can tell only by the borders found before. All queries use
 * the table of neighbours that results, so a closed gap parts the ground like a border.
 */
#include "tools/discgen/navigation/GroundGraph.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <set>
#include <utility>

namespace discgen {

using CornerKey = std::array<float, 3>;

static CornerKey KeyOfCorner(const GroundTriangle& triangle, int corner) {
    const NVec3& place = triangle.corners[corner % 3];
    return {place.x, place.y, place.z};
}

GroundGraph::GroundGraph(std::vector<GroundTriangle> triangles) : m_triangles(std::move(triangles)) {
    FindNeighbours();
    CloseNarrows();
}

void GroundGraph::FindNeighbours() {
    // Edges still waiting for their other side, by exact coordinates. Triangles of like winding
    // run along a shared edge in opposite directions, hence the swapped key in the search.
    std::map<std::pair<CornerKey, CornerKey>, std::pair<int, int>> openEdges;
    m_neighbours.assign(m_triangles.size(), {kNone, kNone, kNone});
    for (int index = 0; index < GetCount(); ++index) {
        for (int edge = 0; edge < 3; ++edge) {
            const CornerKey from = KeyOfCorner(m_triangles[index], edge),
                            to = KeyOfCorner(m_triangles[index], edge + 1);
            // Taking the twin out means that an edge joins two triangles at most; a third one on
            // it can't disturb the pair.
            if (const auto twin = openEdges.extract({to, from})) {
                const auto [other, otherEdge] = twin.mapped();
                m_neighbours[index][edge] = other;
                m_neighbours[other][otherEdge] = index;
            } else {
                openEdges[{from, to}] = {index, edge};
            }
        }
    }
}

// Characters keep half a metre from each border.
void GroundGraph::CloseNarrows() {
    constexpr float kNarrowest = 1;
    std::set<CornerKey> onBorder;
    for (int index = 0; index < GetCount(); ++index) {
        for (int edge = 0; edge < 3; ++edge) {
            // The corner where the edge begins is enough: borders are closed lines, so its other
            // corner begins the next border edge.
            if (m_neighbours[index][edge] == kNone) onBorder.insert(KeyOfCorner(m_triangles[index], edge));
        }
    }
    // A second pass, so that edges closed here don't make their corners count as border for
    // others.
    for (int index = 0; index < GetCount(); ++index) {
        const GroundTriangle& triangle = m_triangles[index];
        for (int edge = 0; edge < 3; ++edge) {
            if (onBorder.contains(KeyOfCorner(triangle, edge)) && onBorder.contains(KeyOfCorner(triangle, edge + 1)) &&
                (triangle.corners[edge] - triangle.corners[(edge + 1) % 3]).Length() < kNarrowest) {
                // The triangle beyond has the same two corners and closes its own side when its
                // turn comes.
                m_neighbours[index][edge] = kNone;
            }
        }
    }
}

int GroundGraph::FindUnder(const NVec3& place) const {
    // Triangles two metres or more above or below the place don't count, and of several floors the
    // nearest in height wins.
    float nearest = 2;  // in height
    int found = kNone;
    for (int index = 0; index < GetCount(); ++index) {
        const auto& [a, b, c] = m_triangles[index].corners;
        // Twice the area, seen from above, of the triangle between the place and one side. It is
        // the weight of the corner across from that side, and negative when the place lies outside
        // it.
        const auto share = [&](const NVec3& from, const NVec3& to) { return (to - from).CrossProduct(place - from).y; };
        const float ofA = share(b, c), ofB = share(c, a), ofC = share(a, b), whole = ofA + ofB + ofC;
        constexpr float kRounding = -1e-4f;
        // The small tolerance keeps a place on a shared edge from falling between both triangles.
        // A whole of 0 or less means a triangle that is upright or faces down, and would spoil the
        // division.
        if (std::min({ofA, ofB, ofC}) < kRounding || whole <= 0) continue;
        // Corners at heights 0, 0 and 3 with weights 1, 1 and 2 give a ground height of 6 / 4 =
        // 1.5.
        const float apart = std::fabs((a.y * ofA + b.y * ofB + c.y * ofC) / whole - place.y);
        if (apart < nearest) {
            nearest = apart;
            found = index;
        }
    }
    return found;
}

std::vector<int> GroundGraph::FindParts(const std::function<bool(int, int)>& joins) const {
    std::vector<int> parts(m_triangles.size(), kNone);
    for (int first = 0; first < GetCount(); ++first) {
        if (parts[first] != kNone) continue;
        // A part is numbered by the triangle it is first entered at, so the numbers have gaps: two
        // pairs give 0, 0, 2, 2.
        parts[first] = first;
        for (std::vector<int> front{first}; !front.empty();) {
            const int triangle = front.back();
            front.pop_back();
            for (const int next : m_neighbours[triangle]) {
                if (next == kNone || parts[next] != kNone || !joins(triangle, next)) continue;
                // Marked before it is put on the front, so that no triangle gets there twice.
                parts[next] = first;
                front.push_back(next);
            }
        }
    }
    return parts;
}

}  // namespace discgen
