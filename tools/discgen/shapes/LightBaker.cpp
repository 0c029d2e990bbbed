#include "tools/discgen/shapes/LightBaker.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <thread>
#include <tuple>

#include "platform/rw/math/RwRGBA.h"
#include "platform/rw/math/RwV3d.h"
#include "tools/discgen/shapes/RayCaster.h"
#include "tools/discgen/shapes/Simplifier.h"

namespace discgen {

namespace {

constexpr int kSkyRays = 40, kSunRays = 6;
constexpr float kGoldenAngle = 2.3999632f;
constexpr float kOff = 0.04f;  // rays begin that far above the surface
constexpr float kReach = 7;    // metres in which things take the sky from each other
// Shares of rays that meet a surface from behind, where a corner lies in something, and where nobody can ever see it
constexpr float kBuried = 0.3f, kHidden = 0.95f;

struct Spot {
    RwV3d position, normal;
    RwRGBAReal light;
    bool isGround = false;  // where light and shadow are seen best
    float inside = 0;       // share of rays that meet a surface from behind

    bool IsBuried() const { return inside > kBuried; }
};

// Spread evenly over half a ball, denser around the normal.
RwV3d SkyRay(int i, const RwV3d& normal) {
    const float share = (static_cast<float>(i) + 0.5f) / kSkyRays, radius = std::sqrt(share);
    const float angle = static_cast<float>(i) * kGoldenAngle;
    const RwV3d helper = std::fabs(normal.y) > 0.9f ? RwV3d{1, 0, 0} : RwV3d{0, 1, 0};
    const RwV3d side = RwV3dNormalize(RwV3dCrossProduct(helper, normal)), other = RwV3dCrossProduct(normal, side);
    return side * (radius * std::cos(angle)) + other * (radius * std::sin(angle)) + normal * std::sqrt(1 - share);
}

// The sun is a disc, so shadows have soft edges.
RwV3d SunRay(int i, const RwV3d& toSun) {
    const float radius = 0.05f * std::sqrt((static_cast<float>(i) + 0.5f) / kSunRays);
    const float angle = static_cast<float>(i) * kGoldenAngle;
    return RwV3dNormalize(toSun + RwV3d{radius * std::cos(angle), 0, radius * std::sin(angle)});
}

// How much of the sun's disc is seen. When three points of its edge agree, the others do too.
float SunShare(const RwV3d& from, const RayCaster& scene, const RwV3d& toSun) {
    constexpr float kFar = 60;
    int seen = 0;
    for (int i = 0; i < kSunRays; ++i) {
        if (i == kSunRays / 2 && (seen == 0 || seen == i)) return seen > 0 ? 1.0f : 0.0f;
        seen += scene.Cast(from, SunRay(kSunRays - 1 - i, toSun), kFar).distance >= kFar;
    }
    return static_cast<float>(seen) / kSunRays;
}

void Add(RwRGBAReal& sum, const RwRGBAReal& light, float strength) {
    sum = {sum.red + light.red * strength, sum.green + light.green * strength, sum.blue + light.blue * strength, 1};
}

void Light(Spot& spot, const RayCaster& scene, const Lighting& lighting) {
    const RwV3d from = spot.position + spot.normal * kOff;
    // Every fourth ray first: where they all are free, the others will be too, and for small things they are enough.
    int blocked = 0;
    for (int i = 0; i < kSkyRays; ++i) {
        const int ray = i * 4 % kSkyRays + i * 4 / kSkyRays;
        const bool isFirst = i < kSkyRays / 4;
        if (!isFirst && !spot.isGround) break;
        const RwV3d direction = SkyRay(ray, spot.normal);
        RayCaster::Hit hit{kReach};
        if (isFirst || blocked > 0) hit = scene.Cast(from, direction, kReach);
        blocked += hit.distance < kReach;
        const float open = hit.distance / kReach, up = direction.y * 0.5f + 0.5f;
        const float share = (spot.isGround ? 1.0f : 4.0f) / kSkyRays;
        if (hit.inside) spot.inside += share;
        Add(spot.light, lighting.sky, up * open * share);
        Add(spot.light, lighting.ground, (1 - up * open) * share);
    }
    const float facing = RwV3dDotProduct(spot.normal, lighting.toSun);
    if (facing > 0) Add(spot.light, lighting.sun, facing * SunShare(from, scene, lighting.toSun));
}

// The other things are painted out of charts.
bool IsGround(const Facet& facet) { return facet.texture != "Wood" && facet.texture != "Paper"; }

class Baker {
public:
    Baker(const Mesh& scene, const Lighting& lighting) : m_scene(scene), m_lighting(lighting) {}

    // Leaves out what lies inside something else.
    std::vector<RwRGBA> GetColours(Mesh& mesh);

private:
    bool IsHidden(const Facet& facet);
    size_t SpotOf(const Corner& corner, const Facet& facet);
    void LightAll();
    void Uncover(const std::vector<size_t>& corners);

    RayCaster m_scene;
    const Lighting& m_lighting;
    std::vector<Spot> m_spots;
    std::map<std::tuple<int, int, int, int, int, int>, size_t> m_known;
};

size_t Baker::SpotOf(const Corner& corner, const Facet& facet) {
    const auto grid = [](float value, float step) { return static_cast<int>(std::lround(value * step)); };
    const RwV3d &p = corner.position, &n = corner.normal;
    const auto key =
        std::tuple(grid(p.x, 200), grid(p.y, 200), grid(p.z, 200), grid(n.x, 20), grid(n.y, 20), grid(n.z, 20));
    const auto [spot, isNew] = m_known.try_emplace(key, m_spots.size());
    if (isNew) m_spots.push_back({p, n, {}, IsGround(facet)});
    return spot->second;
}

void Baker::LightAll() {
    const size_t count = std::max(std::thread::hardware_concurrency(), 1u);
    std::vector<std::thread> threads;
    for (size_t first = 0; first < count; ++first) {
        threads.emplace_back([this, first, count] {
            for (size_t i = first; i < m_spots.size(); i += count) Light(m_spots[i], m_scene, m_lighting);
        });
    }
    for (std::thread& thread : threads) thread.join();
}

// Corners inside something take the light of the triangle's others, or its darkness would leak out.
void Baker::Uncover(const std::vector<size_t>& corners) {
    for (size_t i = 0; i + 2 < corners.size(); i += 3) {
        RwRGBAReal sum;
        float seen = 0;
        for (size_t k = i; k < i + 3; ++k) {
            if (m_spots[corners[k]].IsBuried()) continue;
            Add(sum, m_spots[corners[k]].light, 1);
            ++seen;
        }
        for (size_t k = i; k < i + 3 && seen > 0; ++k) {
            Spot& spot = m_spots[corners[k]];
            if (!spot.IsBuried()) continue;
            spot.light = {};
            Add(spot.light, sum, 1 / seen);
        }
    }
}

// The corners must lie in the same thing: between two of them the ground is seen.
bool Baker::IsHidden(const Facet& facet) {
    if (facet.bright) return false;
    for (const Corner& corner : facet.corners) {
        if (m_spots[SpotOf(corner, facet)].inside < kHidden) return false;
    }
    for (int i = 0; i < 3; ++i) {
        const Corner &from = facet.corners[i], &to = facet.corners[(i + 1) % 3];
        const RwV3d way = to.position - from.position;
        const float length = RwV3dLength(way);
        if (m_scene.Cast(from.position + from.normal * kOff, way * (1 / length), length).distance < length)
            return false;
    }
    return true;
}

std::vector<RwRGBA> Baker::GetColours(Mesh& mesh) {
    for (const Facet& facet : mesh.facets) {
        for (const Corner& corner : facet.corners) SpotOf(corner, facet);
    }
    LightAll();
    std::erase_if(mesh.facets, [this](const Facet& facet) { return IsHidden(facet); });
    std::vector<size_t> corners;
    for (const Facet& facet : mesh.facets) {
        for (const Corner& corner : facet.corners) corners.push_back(SpotOf(corner, facet));
    }
    Uncover(corners);
    std::vector<RwRGBA> colours;
    for (size_t i = 0; i < corners.size(); ++i) {
        const bool bright = mesh.facets[i / 3].bright;
        colours.push_back(bright ? RwRGBA{255, 255, 255, 255} : RwRGBAFromRwRGBAReal(m_spots[corners[i]].light));
    }
    return colours;
}

}  // namespace

std::vector<RwRGBA> BakeLight(Mesh& mesh, const Lighting& lighting) {
    Mesh scene = mesh;
    std::erase_if(scene.facets, [](const Facet& facet) { return facet.bright; });
    mesh = Subdivide(mesh, [](const Facet& facet) {
        constexpr float kGround = 1.2f, kThing = 2.5f;  // metres between lit corners
        return (IsGround(facet) ? kGround : kThing) * facet.coarse;
    });
    std::vector<RwRGBA> light = Baker(scene, lighting).GetColours(mesh);
    Simplify(mesh, light);
    return light;
}

static RwV3d TurnedFromGrazingSun(const RwV3d& normal, const RwV3d& toSun) {
    constexpr float kDarkBelow = 0.3f, kUntouchedAbove = 0.75f;  // cosines
    const float facing = RwV3dDotProduct(normal, toSun);
    if (facing <= 0 || facing >= kUntouchedAbove) return normal;
    const float less = kUntouchedAbove * std::max(facing - kDarkBelow, 0.0f) / (kUntouchedAbove - kDarkBelow);
    return RwV3dNormalize(normal - toSun * facing) * std::sqrt(1 - less * less) + toSun * less;
}

void TurnNormalsForTheSun(Mesh& mesh, const Lighting& lighting) {
    constexpr float kRoundBelow = 0.98f;  // the cosine between a corner's normal and its triangle's
    for (Facet& facet : mesh.facets) {
        const RwV3d plane = NormalOf(facet);
        for (Corner& corner : facet.corners) {
            if (facet.bright) {
                corner.normal = {0, -1, 0};
            } else if (!IsGround(facet) && RwV3dDotProduct(corner.normal, plane) < kRoundBelow) {
                corner.normal = TurnedFromGrazingSun(corner.normal, RwV3dNormalize(lighting.toSun));
            }
        }
    }
}

}  // namespace discgen
