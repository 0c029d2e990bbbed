/*
 * Takes points out of a lit mesh as long as it keeps its form and looks nearly the same. A point
 * goes by drawing its triangles to one of its neighbours: Draw checks the form, TakeLook the look,
 * and only then does Replace change the mesh. Each triangle remembers the corners that have
 * vanished within it, so every later step is measured against the mesh as it came in, and small
 * differences can't add up. Rounds are repeated until one finds nothing more to take out.
 */
#include "tools/discgen/shapes/Simplifier.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <utility>

#include "platform/rw/math/RwV3d.h"

namespace discgen {

namespace {

constexpr float kLongestEdge = 10;  // metres; larger triangles would reach through several sectors
constexpr float kThinnest = 0.01f;  // height of a triangle by its longest edge
constexpr int kUnseenLight = 12;    // of 255

struct LitCorner {
    Corner corner;
    RwRGBA light;
};

// The points, the light and the facet's corners share one order, so an index from Find fits all
// three. Points are numbers for positions: corners with different normals or textures can have the
// same one.
struct Triangle {
    Facet facet;
    std::array<RwRGBA, 3> light;
    std::array<int, 3> points;
    // Set from the first mesh and kept when the triangle is redrawn, so its plane can't drift step
    // by step.
    RwV3d normal;
    std::vector<LitCorner> gone;  // corners that were taken out: the triangle must still look like them there

    int Find(int point) const {
        const auto found = std::ranges::find(points, point);
        return found == points.end() ? -1 : static_cast<int>(found - points.begin());
    }
    LitCorner GetCorner(int i) const { return {facet.corners[i], light[i]}; }
};

// Twice the area, along the normal.
RwV3d AreaOf(const Facet& facet) {
    const RwV3d& a = facet.corners[0].position;
    return RwV3dCrossProduct(facet.corners[1].position - a, facet.corners[2].position - a);
}

bool IsWellFormed(const Triangle& triangle) {
    float longest = 0;
    for (int i = 0; i < 3; ++i) {
        const RwV3d& next = triangle.facet.corners[(i + 1) % 3].position;
        longest = std::max(longest, RwV3dLength(next - triangle.facet.corners[i].position));
    }
    // Along the old normal, so a triangle that was flipped over counts as negative and fails.
    const float area = RwV3dDotProduct(AreaOf(triangle.facet), triangle.normal);
    // Twice the area is the longest edge times the height on it, so this asks for a height of at
    // least a hundredth of that edge: 5 cm for 5 m. "coarse 2" allows edges of up to 20 m.
    return longest <= kLongestEdge * triangle.facet.coarse && area >= longest * longest * kThinnest;
}

// Compares light, texture place and normal, limits included. The position and the light's alpha
// are left out.
bool LookAlike(const LitCorner& a, const LitCorner& b) {
    constexpr float kUnseenShift = 0.004f, kUnseenTurn = 0.05f;
    const auto near = [](int x, int y) { return std::abs(x - y) <= kUnseenLight; };
    return near(a.light.red, b.light.red) && near(a.light.green, b.light.green) && near(a.light.blue, b.light.blue) &&
           std::fabs(a.corner.uv.u - b.corner.uv.u) <= kUnseenShift &&
           std::fabs(a.corner.uv.v - b.corner.uv.v) <= kUnseenShift &&
           RwV3dLength(a.corner.normal - b.corner.normal) <= kUnseenTurn;
}

// Compares directions only, to about a quarter of a degree, and needs normals of length 1.
// Parallel planes pass, so Covers also measures the distance.
bool IsSamePlane(const RwV3d& normal, const RwV3d& other) { return RwV3dDotProduct(normal, other) > 0.99999f; }

// Whether the corner lies in the triangle; then `shown` is what is seen there now.
bool Covers(const Triangle& triangle, const LitCorner& gone, LitCorner& shown) {
    constexpr float kRounding = 1e-3f;
    const Facet& facet = triangle.facet;
    const RwV3d& p = gone.corner.position;
    const RwV3d area = AreaOf(facet);
    // Not zero for drawn triangles, since IsWellFormed has refused those without area.
    const float whole = RwV3dDotProduct(area, triangle.normal);
    std::array<float, 3> shares;
    for (int i = 0; i < 3; ++i) {
        const RwV3d &b = facet.corners[(i + 1) % 3].position, &c = facet.corners[(i + 2) % 3].position;
        // The share of a corner is the area between the place and the opposite edge: 1 at the
        // corner itself, 0 on that edge and negative beyond it.
        shares[i] = RwV3dDotProduct(RwV3dCrossProduct(b - p, c - p), triangle.normal) / whole;
        if (shares[i] < -kRounding) return false;
    }
    // Rules out a place above or below the triangle, such as one on a parallel floor.
    if (std::fabs(RwV3dDotProduct(p - facet.corners[0].position, triangle.normal)) > kRounding) return false;
    const auto mix = [&](const auto& part) { return part(0) * shares[0] + part(1) * shares[1] + part(2) * shares[2]; };
    shown.corner.normal = mix([&](int i) { return facet.corners[i].normal; });
    shown.corner.uv = {mix([&](int i) { return facet.corners[i].uv.u; }),
                       mix([&](int i) { return facet.corners[i].uv.v; })};
    const auto level = [&](RwUInt8 RwRGBA::*part) {
        return static_cast<RwUInt8>(
            std::clamp(mix([&](int i) { return static_cast<float>(triangle.light[i].*part); }) + 0.5f, 0.0f, 255.0f));
    };
    shown.light = {level(&RwRGBA::red), level(&RwRGBA::green), level(&RwRGBA::blue), 255};
    return true;
}

// A point on an open edge may only go along it. Where more than two such edges meet, what one loses another could gain.
bool KeepsOpenEdges(const std::vector<Triangle>& fan, int point, int target) {
    std::map<int, int> triangles;  // at the edge from the point to each of its neighbours
    for (const Triangle& triangle : fan) {
        // The point itself gets an entry that stays 0 and so never counts as open. An edge inside
        // the surface has two triangles, one on its border has 1.
        for (const int other : triangle.points) triangles[other] += other != point;
    }
    const auto isOpen = [](const auto& edge) { return edge.second == 1; };
    const auto openEdges = std::ranges::count_if(triangles, isOpen);
    // In the middle of a floor no edge is open and every target will do. On its border two are,
    // and the target must be the other end of one of them; otherwise the outline would be cut.
    return openEdges == 0 || (openEdges == 2 && triangles.at(target) == 1);
}

// The fan's triangles, drawn from the point to the target; none when the form changes.
std::vector<Triangle> Draw(const std::vector<Triangle>& fan, int point, int target) {
    if (!KeepsOpenEdges(fan, point, target)) return {};
    std::vector<Triangle> drawn;
    float before = 0, after = 0;
    for (const Triangle& triangle : fan) {
        before += RwV3dLength(AreaOf(triangle.facet));
        // A triangle that already has the target would shrink to a line, so it disappears.
        if (triangle.Find(target) >= 0) continue;
        const int corner = triangle.Find(point);
        // What the target looks like on this surface is known where they meet.
        const auto neighbour = std::ranges::find_if(fan, [&](const Triangle& other) {
            return other.Find(target) >= 0 && other.facet.texture == triangle.facet.texture &&
                   LookAlike(other.GetCorner(other.Find(point)), triangle.GetCorner(corner));
        });
        if (neighbour == fan.end()) return {};
        Triangle& next = drawn.emplace_back(triangle);
        // TakeLook deals the vanished corners out anew, as they may now lie in another triangle.
        next.gone.clear();
        next.points[corner] = target;
        next.facet.corners[corner] = neighbour->facet.corners[neighbour->Find(target)];
        next.light[corner] = neighbour->light[neighbour->Find(target)];
        if (!IsWellFormed(next) || !IsSamePlane(NormalOf(next.facet), triangle.normal)) return {};
        after += RwV3dLength(AreaOf(next.facet));
    }
    // The areas before and after must agree to one part in 10000. A fan with a dent would gain or
    // lose area although each triangle is fine by itself. When all triangles had the target, the
    // result is empty too.
    const bool sameOutline = std::fabs(after - before) <= 1e-4f * before;
    return sameOutline ? drawn : std::vector<Triangle>{};
}

// Hands over what the fan must look like. False when the new triangles don't.
bool TakeLook(const std::vector<Triangle>& fan, int point, std::vector<Triangle>& drawn) {
    for (const Triangle& before : fan) {
        std::vector<LitCorner> gone = before.gone;
        // Each triangle adds its own corner at the point, so where surfaces meet at an edge, each
        // must still look right there.
        gone.push_back(before.GetCorner(before.Find(point)));
        for (const LitCorner& corner : gone) {
            LitCorner shown;
            const auto now = std::ranges::find_if(drawn, [&](const Triangle& triangle) {
                return IsSamePlane(triangle.normal, before.normal) && Covers(triangle, corner, shown);
            });
            if (now == drawn.end() || !LookAlike(shown, corner)) return false;
            // Kept for the next time this triangle is redrawn. After a false the list is only
            // partly dealt out, so the caller must throw the new triangles away.
            now->gone.push_back(corner);
        }
    }
    return true;
}

class Simplifier {
public:
    Simplifier(const Mesh& mesh, const std::vector<RwRGBA>& light);

    bool TakeOutSome();
    void Get(Mesh& mesh, std::vector<RwRGBA>& light) const;

private:
    bool TakeOut(int point);
    void Replace(int point, std::vector<Triangle> fan);

    // Never shrinks: triangles that are gone keep their slot, but no fan lists them any more.
    std::vector<Triangle> m_triangles;
    std::vector<std::vector<int>> m_fans;  // the triangles around each point
};

Simplifier::Simplifier(const Mesh& mesh, const std::vector<RwRGBA>& light) {
    std::map<std::array<long, 3>, int> points;
    for (size_t i = 0; i < mesh.facets.size(); ++i) {
        Triangle triangle{mesh.facets[i], {}, {}, NormalOf(mesh.facets[i]), {}};
        for (size_t k = 0; k < 3; ++k) {
            // Positions are joined by the millimetre: 0.9996 and 1.0004 both become 1000 and are
            // one point.
            const auto grid = [](float value) { return std::lround(value * 1000); };
            const RwV3d& p = triangle.facet.corners[k].position;
            // The size is read before the insertion, so a new point gets the next free number; a
            // known one keeps its own.
            const auto known = points.try_emplace({grid(p.x), grid(p.y), grid(p.z)}, static_cast<int>(points.size()));
            triangle.points[k] = known.first->second;
            // The light comes as three values for each facet, in the order of its corners.
            triangle.light[k] = light[i * 3 + k];
        }
        const auto& [a, b, c] = triangle.points;
        // Triangles that have two corners in one point have no area and no usable normal, so they
        // are dropped here.
        if (a != b && b != c && c != a) m_triangles.push_back(std::move(triangle));
    }
    m_fans.resize(points.size());
    for (size_t i = 0; i < m_triangles.size(); ++i) {
        for (const int point : m_triangles[i].points) m_fans[point].push_back(static_cast<int>(i));
    }
}

// Tries the neighbours in turn and takes the first that works, not the best. The mesh is untouched
// until one has passed both checks.
bool Simplifier::TakeOut(int point) {
    std::vector<Triangle> fan;
    std::vector<int> targets;
    for (const int i : m_fans[point]) {
        fan.push_back(m_triangles[i]);
        for (const int other : m_triangles[i].points) {
            if (other != point && std::ranges::find(targets, other) == targets.end()) targets.push_back(other);
        }
    }
    for (const int target : targets) {
        std::vector<Triangle> drawn = Draw(fan, point, target);
        if (drawn.empty() || !TakeLook(fan, point, drawn)) continue;
        Replace(point, std::move(drawn));
        return true;
    }
    return false;
}

void Simplifier::Replace(int point, std::vector<Triangle> fan) {
    // Taken out of the table first, because the loop below erases from the fans of all corners,
    // this point's included, and would otherwise change the list it walks through.
    const std::vector<int> places = std::exchange(m_fans[point], {});
    for (const int i : places) {
        for (const int other : m_triangles[i].points) std::erase(m_fans[other], i);
    }
    // The new triangles move into the slots of the old. There are fewer of them, as those with the
    // target are gone, so the slots suffice.
    for (size_t k = 0; k < fan.size(); ++k) {
        // Must come before the next line, which moves the points away.
        for (const int other : fan[k].points) m_fans[other].push_back(places[k]);
        m_triangles[places[k]] = std::move(fan[k]);
    }
}

// Never two neighbours, so that triangles grow alike everywhere.
bool Simplifier::TakeOutSome() {
    std::vector<bool> stays(m_fans.size());
    bool some = false;
    for (size_t point = 0; point < m_fans.size(); ++point) {
        if (stays[point] || m_fans[point].empty()) continue;
        // A copy, since a success empties the fan of the point.
        const std::vector<int> around = m_fans[point];
        if (!TakeOut(static_cast<int>(point))) continue;
        some = true;
        for (const int i : around) {
            // The slots now hold redrawn triangles or old ones left behind; their corners stay for
            // the rest of this round. The next round starts with a clean list.
            for (const int neighbour : m_triangles[i].points) stays[neighbour] = true;
        }
    }
    return some;
}

void Simplifier::Get(Mesh& mesh, std::vector<RwRGBA>& light) const {
    mesh.facets.clear();
    light.clear();
    for (size_t i = 0; i < m_triangles.size(); ++i) {
        const Triangle& triangle = m_triangles[i];
        // A slot is alive only when the fan of its first point still lists it.
        if (std::ranges::find(m_fans[triangle.points[0]], i) == m_fans[triangle.points[0]].end()) continue;
        mesh.facets.push_back(triangle.facet);
        light.insert(light.end(), triangle.light.begin(), triangle.light.end());
    }
}

}  // namespace

void Simplify(Mesh& mesh, std::vector<RwRGBA>& light) {
    Simplifier simplifier(mesh, light);
    // Each round that returns true has removed at least one point, so this comes to an end.
    while (simplifier.TakeOutSome()) {
    }
    simplifier.Get(mesh, light);
}

}  // namespace discgen
