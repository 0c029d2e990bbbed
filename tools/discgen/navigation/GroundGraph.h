// Which triangles of the ground hang together. A gap that nobody fits through parts them like a wall.
#pragma once

#include <functional>

#include "tools/discgen/navigation/WalkableGround.h"

namespace discgen {

class GroundGraph {
public:
    static constexpr int kNone = -1;

    explicit GroundGraph(std::vector<GroundTriangle> triangles);

    int GetCount() const { return static_cast<int>(m_triangles.size()); }
    const GroundTriangle& operator[](int triangle) const { return m_triangles[triangle]; }
    int GetNeighbour(int triangle, int edge) const { return m_neighbours[triangle][edge]; }  // or kNone
    int FindUnder(const NVec3& place) const;  // the one that somebody there stands on, or kNone

    // A number for each triangle, the same for those that are joined through edges that `joins` allows.
    std::vector<int> FindParts(const std::function<bool(int triangle, int neighbour)>& joins) const;

private:
    void FindNeighbours();
    void CloseNarrows();

    std::vector<GroundTriangle> m_triangles;
    std::vector<std::array<int, 3>> m_neighbours;
};

}  // namespace discgen
