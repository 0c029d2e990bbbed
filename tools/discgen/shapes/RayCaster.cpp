/*
 * Sorts triangles into a tree of boxes once, then answers rays by walking it. The constructor
 * copies the triangles and halves them again and again; each node owns a run of neighbours in the
 * one triangle list, so splitting only reorders that run. A cast keeps the nearest hit so far and
 * drops every box that begins behind it. Casting changes no member, and its stack is local.
 */
#include "tools/discgen/shapes/RayCaster.h"

#include <algorithm>
#include <cmath>

#include "platform/rw/math/RwV3d.h"

namespace discgen {

RwV3d RayCaster::Triangle::Middle() const { return a + (ab + ac) * (1.0f / 3); }

RayCaster::RayCaster(const Mesh& mesh) {
    for (const Facet& facet : mesh.facets) {
        const RwV3d& a = facet.corners[0].position;
        m_triangles.push_back({a, facet.corners[1].position - a, facet.corners[2].position - a});
    }
    m_nodes.reserve(m_triangles.size() + 2);
    // The root covers everything and stays at index 0, where Cast begins.
    m_nodes.push_back({{}, {}, 0, static_cast<int>(m_triangles.size())});
    Split(0);
}

static void Grow(RwV3d& low, RwV3d& high, const RwV3d& p) {
    low = {std::min(low.x, p.x), std::min(low.y, p.y), std::min(low.z, p.z)};
    high = {std::max(high.x, p.x), std::max(high.y, p.y), std::max(high.z, p.z)};
}

void RayCaster::Bound(Node& node) const {
    // An inside-out box, which the first point replaces on all sides.
    node.low = {1e9f, 1e9f, 1e9f};
    node.high = {-1e9f, -1e9f, -1e9f};
    for (int i = node.first; i < node.first + node.count; ++i) {
        const Triangle& t = m_triangles[i];
        for (const RwV3d& p : {t.a, t.a + t.ab, t.a + t.ac}) Grow(node.low, node.high, p);
    }
}

void RayCaster::Split(int index) {
    constexpr int kSmall = 4;
    Bound(m_nodes[index]);
    // A copy, not a reference: adding the children below can move the whole node list. That is
    // also why the node is written through its index afterwards.
    const Node node = m_nodes[index];
    if (node.count <= kSmall) return;
    RwV3d low{1e9f, 1e9f, 1e9f}, high{-1e9f, -1e9f, -1e9f};
    // Bounds of the middles, not of the triangles, since the middles decide who goes where.
    // Middles at x = 0, 1, 2, 3 and 10 are split at 5, into four and one.
    for (int i = node.first; i < node.first + node.count; ++i) Grow(low, high, m_triangles[i].Middle());
    const RwV3d size = high - low;
    const auto longest = size.x > size.y && size.x > size.z ? &RwV3d::x : size.y > size.z ? &RwV3d::y : &RwV3d::z;
    const float middle = (low.*longest + high.*longest) / 2;
    const auto begin = m_triangles.begin() + node.first;
    const auto rest =
        std::partition(begin, begin + node.count, [&](const Triangle& t) { return t.Middle().*longest < middle; });
    int half = static_cast<int>(rest - begin);
    // Halving by count makes both parts smaller even then, so the recursion ends.
    if (half == 0 || half == node.count) half = node.count / 2;  // all in one place
    const int first = static_cast<int>(m_nodes.size());
    // Both children are added before either is split, because Cast expects the second right behind
    // the first.
    m_nodes.push_back({{}, {}, node.first, half});
    m_nodes.push_back({{}, {}, node.first + half, node.count - half});
    m_nodes[index].first = first;
    // Zero marks a node with children; `first` now points to nodes and no longer to triangles.
    m_nodes[index].count = 0;
    Split(first);
    Split(first + 1);
}

// How far along the ray the box begins; not below `far` when it is missed.
float RayCaster::Enter(const Node& node, const RwV3d& from, const RwV3d& inverse, float far) {
    // Starting at 0 cuts off what lies behind the start, and a ray that starts in the box enters
    // at 0. Each axis then narrows the stretch; if nothing is left, the ray misses.
    float enter = 0, leave = far;
    const auto clip = [&](float low, float high, float start, float slope) {
        const float a = (low - start) * slope, b = (high - start) * slope;
        enter = std::max(enter, std::min(a, b));
        leave = std::min(leave, std::max(a, b));
    };
    clip(node.low.x, node.high.x, from.x, inverse.x);
    clip(node.low.y, node.high.y, from.y, inverse.y);
    clip(node.low.z, node.high.z, from.z, inverse.z);
    return enter <= leave ? enter : far;
}

void RayCaster::Try(const Triangle& t, const RwV3d& from, const RwV3d& direction, Hit& hit) {
    const RwV3d p = RwV3dCrossProduct(direction, t.ac);
    const float facing = RwV3dDotProduct(t.ab, p);
    // The ray runs almost along the plane, or the triangle has hardly any area; the division below
    // would give nothing useful.
    if (std::fabs(facing) < 1e-9f) return;
    const float scale = 1 / facing;
    const RwV3d way = from - t.a;
    const float u = RwV3dDotProduct(way, p) * scale;
    if (u < 0 || u > 1) return;
    const RwV3d q = RwV3dCrossProduct(way, t.ab);
    const float v = RwV3dDotProduct(direction, q) * scale, distance = RwV3dDotProduct(t.ac, q) * scale;
    // Both sides are hit. The sign of `facing` tells them apart: it is negative when the ray runs
    // with the normal of the corners' turn, that is, out from behind. Of two hits at the same
    // distance the first stays.
    if (v >= 0 && u + v <= 1 && distance > 0 && distance < hit.distance) hit = {distance, facing < 0};
}

RayCaster::Hit RayCaster::Cast(const RwV3d& from, const RwV3d& direction, float reach) const {
    Hit hit{reach};
    if (m_triangles.empty()) return hit;
    const RwV3d inverse{1 / direction.x, 1 / direction.y, 1 / direction.z};
    // Each level takes one node off and puts two on, so one more waits per level: 128 places are
    // enough for 127 levels below the root.
    struct {
        int node;
        float enter;
    } open[128];
    int count = 0;
    open[count++] = {0, Enter(m_nodes[0], from, inverse, reach)};
    while (count > 0) {
        const auto [index, enter] = open[--count];
        // Also drops missed boxes: Enter gave them the hit distance of that moment, and it can
        // only have shrunk since.
        if (enter >= hit.distance) continue;
        const Node& node = m_nodes[index];
        for (int i = node.first; i < node.first + node.count; ++i) Try(m_triangles[i], from, direction, hit);
        if (node.count > 0) continue;
        // The nearer half comes first: what it has in the way often hides the other.
        const float first = Enter(m_nodes[node.first], from, inverse, hit.distance);
        const float second = Enter(m_nodes[node.first + 1], from, inverse, hit.distance);
        const int near = first <= second ? 0 : 1;
        // The farther half goes in first, as the last one in is the first one out.
        open[count++] = {node.first + 1 - near, std::max(first, second)};
        open[count++] = {node.first + near, std::min(first, second)};
    }
    return hit;
}

}  // namespace discgen
