/*
 * Checks the geometry of the solid builders by properties that hold for whatever shape they make,
 * not by stored meshes. Surfaces must face away from a point inside, also after mirroring, the
 * triangles of an outline must add up to its area, and cutting must leave a closed surface. The
 * corners of a facet are in a fixed turning order, on which its normal and the signs in these sums
 * depend.
 */
#include "tools/discgen/shapes/Solids.h"

#include <gtest/gtest.h>

#include <array>
#include <cmath>
#include <map>

#include "platform/rw/math/RwV3d.h"

using namespace discgen;

// Whatever is built is seen from outside, and lit as it is turned.
TEST(Solids, FaceOutwards) {
    const Outline leaf{{0, 0}, {3, 0}, {4, 2}, {2, 4}, {0, 2}};
    const std::vector<RwV2d> vase{{0, 0}, {1, 0}, {1.5f, 1}, {1, 2}, {0, 2}};
    RwMatrix mirror;
    // A negative scale turns the corners of a triangle the other way round, so Transform has to
    // make up for that or the mesh would face inwards.
    mirror.right.x = -2;
    // The centre is a point that each facet must face away from. Ribbon and field are open
    // surfaces seen from above, so theirs lies far below.
    const struct {
        const char* name;
        Mesh mesh;
        RwV3d centre;
    } cases[] = {
        {"box", MakeBox({2, 3, 4}, 0), {0, 1.5f, 0}},
        {"rounded box", MakeBox({2, 3, 4}, 0.2f), {0, 1.5f, 0}},
        {"wedge", MakeWedge({2, 1, 4}), {0, 0.4f, 1}},
        {"stairs", MakeStairs({2, 2, 2}, 1), {0, 1, 0}},
        {"vase", MakeLathe(vase, 12), {0, 1, 0}},
        {"capsule", MakeLathe(CapsuleProfile(1, 2, 12), 12), {0, 2, 0}},
        {"plate", MakePlate(leaf, 1, 0, true), {2, 0.5f, 2}},
        {"rounded plate", MakePlate(Smoothed(leaf, 2), 1, 0.2f, true), {2, 0.5f, 2}},
        {"plate the other way round", MakePlate({leaf.rbegin(), leaf.rend()}, 1, 0.2f, true), {2, 0.5f, 2}},
        {"tube", MakeTube(1, {{0, 0, 0}, {0, 0, 1}, {0, 0, 2}}, 8), {0, 0, 1}},
        {"upright tube", MakeTube(1, {{0, 0, 0}, {0, 2, 0}}, 8), {0, 1, 0}},
        {"ribbon", MakeRibbon(1, {{0, 0, 0}, {0, 0, 1}, {1, 0, 3}}), {0, -9, 0}},
        {"field", MakeField({10, 1, 10}, 1, 3, 1), {0, -50, 0}},
    };
    for (const auto& [name, mesh, centre] : cases) {
        for (const bool mirrored : {false, true}) {
            Mesh turned = mesh;
            if (mirrored) turned.Transform(mirror);
            ASSERT_FALSE(turned.facets.empty()) << name;
            for (const Facet& facet : turned.facets) {
                const RwV3d normal = NormalOf(facet);
                const RwV3d middle{mirrored ? centre.x * -2 : centre.x, centre.y, centre.z};
                EXPECT_GT(RwV3dDotProduct(normal, facet.corners[0].position - middle), 0) << name;
                for (const Corner& corner : facet.corners) {
                    // Rounded edges may tilt the normal of a corner away from that of its facet,
                    // here by up to about 72 degrees.
                    EXPECT_GT(RwV3dDotProduct(normal, corner.normal), 0.3f) << name;
                    EXPECT_NEAR(RwV3dLength(corner.normal), 1, 1e-4f) << name;
                }
            }
        }
    }
}

TEST(Solids, PlatesKeepTheirArea) {
    const Outline hook{{0, 0}, {4, 0}, {4, 4}, {3, 4}, {3, 1}, {0, 1}};
    float area = 0;
    const std::vector<int> triangles = Triangulate(Oriented(hook));
    const Outline outline = Oriented(hook);
    for (size_t i = 0; i < triangles.size(); i += 3) {
        const RwV2d &a = outline[triangles[i]], &b = outline[triangles[i + 1]], &c = outline[triangles[i + 2]];
        // The area has a sign, so a triangle turned the wrong way lowers the sum. The hook is a
        // bar of 4 x 1 with a post of 1 x 3, together 7; triangles across the notch would change
        // that.
        area += ((b.y - a.y) * (c.x - a.x) - (b.x - a.x) * (c.y - a.y)) / 2;
    }
    EXPECT_FLOAT_EQ(area, 7);
}

// A crack would let light through: each edge within the surface has two triangles.
TEST(Solids, CuttingLeavesNoCracks) {
    const Mesh mesh = Subdivide(MakeBox({7, 2, 5}, 0.25f), [](const Facet&) { return 0.8f; });
    std::map<std::array<int, 6>, int> edges;
    for (const Facet& facet : mesh.facets) {
        for (int i = 0; i < 3; ++i) {
            const RwV3d &a = facet.corners[i].position, &b = facet.corners[(i + 1) % 3].position;
            EXPECT_LE(RwV3dLength(a - b), 0.8f);
            // Whole millimetres make corners equal that differ only by rounding, so they can serve
            // as keys.
            const auto grid = [](float value) { return static_cast<int>(std::lround(value * 1000)); };
            const std::array<int, 6> there{grid(a.x), grid(a.y), grid(a.z), grid(b.x), grid(b.y), grid(b.z)};
            const std::array<int, 6> back{there[3], there[4], there[5], there[0], there[1], there[2]};
            // Neighbours run along their common edge in opposite directions: one adds 1 and the
            // other takes it away, which leaves 0. An edge with a single triangle leaves 1, and -1
            // for its reverse.
            ++edges[there];
            --edges[back];
        }
    }
    for (const auto& [edge, balance] : edges) EXPECT_EQ(balance, 0);
}
