#include "tools/discgen/shapes/RayCaster.h"

#include <algorithm>
#include <cmath>

#include "platform/rw/RwV3d.h"

namespace discgen {

RwV3d RayCaster::Triangle::Middle() const { return a + (ab + ac) * (1.0f / 3); }

RayCaster::RayCaster(const Mesh& mesh) {
    for (const Facet& facet : mesh.facets) {
        const RwV3d& a = facet.corners[0].position;
        m_triangles.push_back({a, facet.corners[1].position - a, facet.corners[2].position - a});
    }
    m_nodes.reserve(m_triangles.size() + 2);
    m_nodes.push_back({{}, {}, 0, static_cast<int>(m_triangles.size())});
    Split(0);
}

void RayCaster::Bound(Node& node) const {
    node.low = {1e9f, 1e9f, 1e9f};
    node.high = {-1e9f, -1e9f, -1e9f};
    for (int i = node.first; i < node.first + node.count; ++i) {
        const Triangle& t = m_triangles[i];
        for (const RwV3d& p : {t.a, t.a + t.ab, t.a + t.ac}) {
            node.low = {std::min(node.low.x, p.x), std::min(node.low.y, p.y), std::min(node.low.z, p.z)};
            node.high = {std::max(node.high.x, p.x), std::max(node.high.y, p.y), std::max(node.high.z, p.z)};
        }
    }
}

void RayCaster::Split(int index) {
    constexpr int kSmall = 4;
    Bound(m_nodes[index]);
    const Node node = m_nodes[index];
    if (node.count <= kSmall) return;
    const RwV3d size = node.high - node.low;
    const auto longest = size.x > size.y && size.x > size.z ? &RwV3d::x : size.y > size.z ? &RwV3d::y : &RwV3d::z;
    const auto begin = m_triangles.begin() + node.first;
    const int half = node.count / 2;
    std::nth_element(begin, begin + half, begin + node.count,
                     [&](const Triangle& a, const Triangle& b) { return a.Middle().*longest < b.Middle().*longest; });
    const int first = static_cast<int>(m_nodes.size());
    m_nodes.push_back({{}, {}, node.first, half});
    m_nodes.push_back({{}, {}, node.first + half, node.count - half});
    m_nodes[index].first = first;
    m_nodes[index].count = 0;
    Split(first);
    Split(first + 1);
}

RayCaster::Hit RayCaster::Cast(const RwV3d& from, const RwV3d& direction, float reach) const {
    Hit hit{reach};
    if (m_triangles.empty()) return hit;
    const RwV3d inverse{1 / direction.x, 1 / direction.y, 1 / direction.z};
    const auto meets = [&](const Node& node) {
        float enter = 0, leave = hit.distance;
        const auto clip = [&](float low, float high, float start, float slope) {
            const float a = (low - start) * slope, b = (high - start) * slope;
            enter = std::max(enter, std::min(a, b));
            leave = std::min(leave, std::max(a, b));
        };
        clip(node.low.x, node.high.x, from.x, inverse.x);
        clip(node.low.y, node.high.y, from.y, inverse.y);
        clip(node.low.z, node.high.z, from.z, inverse.z);
        return enter <= leave;
    };
    int open[64], count = 0;
    open[count++] = 0;
    while (count > 0) {
        const Node& node = m_nodes[open[--count]];
        if (!meets(node)) continue;
        if (node.count == 0) {
            open[count++] = node.first;
            open[count++] = node.first + 1;
        }
        for (int i = node.first; i < node.first + node.count; ++i) {
            const Triangle& t = m_triangles[i];
            const RwV3d p = RwV3dCrossProduct(direction, t.ac);
            const float facing = RwV3dDotProduct(t.ab, p);
            if (std::fabs(facing) < 1e-9f) continue;
            const RwV3d way = from - t.a, q = RwV3dCrossProduct(way, t.ab);
            const float u = RwV3dDotProduct(way, p) / facing, v = RwV3dDotProduct(direction, q) / facing;
            const float distance = RwV3dDotProduct(t.ac, q) / facing;
            if (u < 0 || v < 0 || u + v > 1 || distance <= 0 || distance >= hit.distance) continue;
            hit = {distance, facing < 0};
        }
    }
    return hit;
}

}  // namespace discgen
