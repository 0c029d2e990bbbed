#include "tools/discgen/shapes/Simplifier.h"

#include <gtest/gtest.h>

#include <cmath>

#include "platform/rw/math/RwV3d.h"
#include "tools/discgen/shapes/RayCaster.h"
#include "tools/discgen/shapes/Solids.h"

using namespace discgen;

namespace {

// A finely cut table of 6 x 1 x 6 metres, with the light that a function gives each place.
struct LitTable {
    Mesh mesh = Subdivide(MakeBox({6, 1, 6}, 0), [](const Facet&) { return 0.5f; });
    std::vector<RwRGBA> light;

    explicit LitTable(RwUInt8 (*lightAt)(const RwV3d&)) {
        for (const Facet& facet : mesh.facets) {
            for (const Corner& corner : facet.corners) {
                const RwUInt8 level = lightAt(corner.position);
                light.push_back({level, level, level, 255});
            }
        }
    }
};

}  // namespace

TEST(Simplifier, EvenLightNeedsOnlyTheForm) {
    LitTable table([](const RwV3d&) { return RwUInt8{200}; });
    Simplify(table.mesh, table.light);
    EXPECT_EQ(table.mesh.facets.size(), 12u);
    EXPECT_EQ(table.light.size(), 36u);
    LitTable slope([](const RwV3d& place) { return static_cast<RwUInt8>(128 + place.x * 20); });
    Simplify(slope.mesh, slope.light);
    EXPECT_EQ(slope.mesh.facets.size(), 12u);
}

// A shadow with a sharp edge lies on the table: it stays where it was, and the table stays whole.
TEST(Simplifier, ShadowsStay) {
    const auto lightAt = [](const RwV3d& place) { return RwUInt8(std::hypot(place.x, place.z) < 2 ? 60 : 200); };
    LitTable table(lightAt);
    const Mesh fine = table.mesh;
    Simplify(table.mesh, table.light);
    EXPECT_LT(table.mesh.facets.size(), fine.facets.size() / 3);
    const RayCaster form(table.mesh);
    for (const Facet& facet : fine.facets) {
        RwV3d middle;
        for (const Corner& corner : facet.corners) middle = middle + corner.position * (1.0f / 3);
        const RwV3d normal = NormalOf(facet);
        const RayCaster::Hit hit = form.Cast(middle + normal * 0.5f, -normal, 1);
        EXPECT_NEAR(hit.distance, 0.5f, 1e-3f);
    }
    for (size_t i = 0; i < table.light.size(); ++i) {
        EXPECT_EQ(table.light[i].red, lightAt(table.mesh.facets[i / 3].corners[i % 3].position));
    }
}

// Holes whose corners touch: what the outline loses at one side it must not get back at the other.
TEST(Simplifier, HolesStay) {
    LitTable table([](const RwV3d&) { return RwUInt8{200}; });
    const auto isHole = [](const Facet& facet) {
        RwV3d middle;
        for (const Corner& corner : facet.corners) middle = middle + corner.position * (1.0f / 3);
        return facet.corners[0].normal.y > 0.9f &&
               (static_cast<int>(middle.x + 10) + static_cast<int>(middle.z + 10)) % 2 == 0;
    };
    std::erase_if(table.mesh.facets, isHole);
    table.light.resize(table.mesh.facets.size() * 3);
    const Mesh fine = table.mesh;
    Simplify(table.mesh, table.light);
    const RayCaster before(fine), after(table.mesh);
    for (float x = -2.93f; x < 3; x += 0.13f) {
        for (float z = -2.94f; z < 3; z += 0.11f) {
            const RwV3d above{x, 2, z};
            EXPECT_NEAR(after.Cast(above, {0, -1, 0}, 5).distance, before.Cast(above, {0, -1, 0}, 5).distance, 1e-3f);
        }
    }
}
