/*
 * Checks baked light by asking how bright the ground is at single points. LitGround puts a body on
 * a flat ground, bakes both together under a sun straight overhead, and LightAt looks up the
 * ground triangle at a point and blends the light of its corners. A result of 0 also stands for
 * ground that has been removed, which the tests use to tell a shadow from a hole.
 */
#include "tools/discgen/shapes/LightBaker.h"

#include <gtest/gtest.h>

#include <cmath>

#include "platform/rw/math/RwV3d.h"
#include "tools/discgen/shapes/Solids.h"

using namespace discgen;

namespace {

// The ground is 40 x 40 metres, its top at height 0; something stands in its middle.
struct LitGround {
    Mesh mesh;
    std::vector<RwRGBA> light;

    explicit LitGround(Mesh thing) {
        RwMatrix down;
        // A box stands on height 0, so it is lowered by its own height to bring its top there.
        down.pos.y = -1;
        mesh = MakeBox({40, 1, 40}, 0);
        mesh.Transform(down);
        for (Facet& facet : mesh.facets) facet.texture = "Turf";
        for (Facet& facet : thing.facets) facet.texture = "Wood";
        mesh.Append(thing);
        Lighting overhead;
        overhead.toSun = {0, 1, 0};
        light = BakeLight(mesh, overhead);
    }

    // The light on the ground there; none when there is no ground.
    int LightAt(float x, float z) const {
        for (size_t i = 0; i < mesh.facets.size(); ++i) {
            const Facet& facet = mesh.facets[i];
            if (facet.texture != "Turf" || NormalOf(facet).y < 0.9f) continue;
            float whole = 0, sum = 0;
            bool inside = true;
            for (size_t k = 0; k < 3; ++k) {
                const RwV3d &a = facet.corners[(k + 1) % 3].position, &b = facet.corners[(k + 2) % 3].position;
                // Twice the signed area of the triangle opposite corner k, which is that corner's
                // weight. At a corner its own share is the whole and the others are 0. Points on
                // an edge count as inside, and the first triangle found answers.
                const float share = (a.z - z) * (b.x - x) - (a.x - x) * (b.z - z);
                inside = inside && share >= 0;
                whole += share;
                sum += share * static_cast<float>(light[i * 3 + k].green);
            }
            if (inside) return static_cast<int>(std::lround(sum / whole));
        }
        return 0;
    }
};

Mesh Raised(Mesh mesh, float height) {
    RwMatrix up;
    up.pos.y = height;
    mesh.Transform(up);
    return mesh;
}

}  // namespace

TEST(LightBaker, RoofsThrowShadowsAndHideNothing) {
    const LitGround ground(Raised(MakeBox({12, 0.5f, 12}, 0), 3));
    // The roof reaches 6 metres to each side, so x 15 is in the open and 0.3 beneath it.
    const int open = ground.LightAt(15, 1), shadow = ground.LightAt(0.3f, 0.2f);
    EXPECT_GT(shadow, 0);
    EXPECT_LT(shadow, open / 2);
    EXPECT_NEAR(ground.LightAt(-16, 9), open, 12);
}

TEST(LightBaker, NobodySeesTheGroundInsideAHouse) {
    const LitGround ground(MakeBox({6, 3, 6}, 0));
    EXPECT_EQ(ground.LightAt(0.3f, 0.2f), 0);
    // The wall stands at x 3; the nearest point is only 0.1 outside.
    for (const float x : {3.1f, 4.0f, 15.0f}) EXPECT_GT(ground.LightAt(x, 1), 0) << x;
}

// Triangles of the ground reach from one house into the next.
TEST(LightBaker, AlleysHaveTheirGround) {
    Mesh houses;
    for (int i = -2; i <= 2; ++i) {
        RwMatrix place;
        // Houses 2 wide at steps of 2.3 leave alleys of 0.3. The first to the right runs from 1 to
        // 1.3, with its middle at 1.15.
        place.pos.x = static_cast<float>(i) * 2.3f;
        Mesh house = MakeBox({2, 3, 6}, 0);
        house.Transform(place);
        houses.Append(house);
    }
    const LitGround ground(houses);
    for (const float alley : {-3.45f, -1.15f, 1.15f, 3.45f}) {
        for (float z = -2.9f; z < 3; z += 0.2f) EXPECT_GT(ground.LightAt(alley, z), 0) << alley << " " << z;
    }
}
