/*
 * Checks engine helpers on inputs small enough to work out by hand: the bounds of a skinned
 * geometry, the search for atomics by tag, distances along a spline, and the meeting of rays,
 * boxes and lines. Nothing is drawn. The tests share no fixture, so each builds its own objects
 * and destroys them at the end.
 */
#include <gtest/gtest.h>

#include "game/QuorveFrameWork/GeometryPlugin/cGeometryData.h"
#include "game/System/Types/AtomicTags.h"
#include "game/System/Types/Spline.h"
#include "game/System/toolkits/math/CD.h"
#include "platform/rw/anim/RpSkin.h"
#include "platform/rw/core/RpUserData.h"
#include "platform/rw/math/RpSpline.h"
#include "platform/rw/world/RpClump.h"
#include "platform/rw/world/RpGeometry.h"

TEST(EngineTypes, MeasureHowFarASkinReachesAroundItsBones) {
    // Plugins are attached before the geometry is created, since RenderWare reserves their data
    // when an object is made.
    RpSkinPluginAttach();
    ASSERT_TRUE(GeometryDataPluginAttach());
    RpGeometry* geometry = RpGeometryCreate(3, 0, 0);
    geometry->mesh.vertices = {{0, 0, 0}, {4, 0, 0}, {4, 3, 0}};
    RpSkin skin;
    skin.skinToBone.resize(3);
    skin.skinToBone[2].pos = {-4, 0, 0};  // the bone stands at x = 4
    // The first vertex hangs on bone 0, the last on bone 2, and the middle one on both by halves.
    skin.boneIndices = {{0}, {0, 2}, {2}};
    skin.boneWeights = {{1}, {0.5f, 0.5f}, {1}};
    ASSERT_TRUE(RpSkinGeometrySetSkin(geometry, skin));

    const cGeometryData* data = RpGeometryGetData(geometry);
    ASSERT_EQ(data->m_BoneData.size(), 2u) << "bone 1 moves nothing";
    EXPECT_EQ(data->m_BoneData[0].BoneID, 0);
    // The vertex at (4, 0, 0) is the farthest that bone 0 moves. The one at (4, 3, 0) would be 5
    // away, but it belongs to bone 2 alone.
    EXPECT_FLOAT_EQ(data->m_BoneData[0].Radius, 4);
    EXPECT_EQ(data->m_BoneData[1].BoneID, 2);
    // Measured from x = 4, the two vertices of bone 2 are 0 and 3 away.
    EXPECT_FLOAT_EQ(data->m_BoneData[1].Radius, 3);
    EXPECT_FLOAT_EQ(data->m_BoundingBox.sup.y, 3);
    // The box is 4 by 3, so its diagonal is 5 and the sphere has half of that as radius.
    EXPECT_FLOAT_EQ(data->m_BoundingSphere.radius, 2.5f);
    // A second request returns the same object, so callers may keep the pointer while the geometry
    // lives.
    EXPECT_EQ(RpGeometryGetData(geometry), data);
    RpGeometryDestroy(geometry);
}

TEST(EngineTypes, FindAtomicsByTheirTag) {
    using namespace AtomicTags;
    RpUserDataPluginAttach();
    // Only the first six characters count, so the suffix "_l" doesn't disturb the match. An
    // unknown word gives E_AtomicTypeCount.
    EXPECT_EQ(ParseAtomicTypeStr("weapon_l", 6), E_Weapon);
    EXPECT_EQ(ParseAtomicTypeStr("sword", 5), E_AtomicTypeCount);
    RpClump* clump = RpClumpCreate();
    for (const int type : {7, 3, 0, 3, -1}) {
        RpGeometry* geometry = RpGeometryCreate(0, 0, 0);
        RpGeometryAddUserDataArray(geometry, "atomicType", rpINTUSERDATA)->ints = {type};
        RpAtomic* atomic = RpAtomicCreate();
        RpAtomicSetGeometry(atomic, geometry);
        // The atomic holds its own reference, so this only gives up the one from creation.
        RpGeometryDestroy(geometry);
        RpClumpAddAtomic(clump, atomic);
    }
    // Type 3 occurs twice and the first atomic wins. The tags 7 and -1 both end up under E_Other.
    EXPECT_EQ(FindAtomicByType(clump, E_Weapon), clump->atomics[1]);
    EXPECT_EQ(FindAllAtomicsByType(clump, E_Other), (std::vector{clump->atomics[0], clump->atomics[4]}));
    EXPECT_FALSE(FindAtomicByType(clump, E_Ropes));
    EXPECT_FALSE(FindAtomicByType(nullptr, E_Face));
    RpClumpDestroy(clump);
}

TEST(EngineTypes, MeasureTheWayAlongASpline) {
    const RwV3d points[] = {{0, 0, 0}, {10, 0, 0}, {20, 0, 0}};
    RpSpline* source = RpSplineCreate(3, rpSPLINETYPEOPENLOOPBSPLINE, points);
    Spline spline;
    // A spline that was never initialised answers 0 instead of searching.
    EXPECT_EQ(spline.GetDistanceAlong({1, 0, 0}), 0);
    spline.Initialise(source, 101);
    EXPECT_NEAR(spline.GetLength(), 20, 1e-3f);
    // The second argument is the piece where the search starts. Piece 90 lies far beyond distance
    // 7, so the search must also find its way back.
    EXPECT_NEAR(spline.GetPointAtDistance(7, 90).x, 7, 1e-3f);
    EXPECT_NEAR(spline.GetPointAtDistance(99).x, 20, 1e-3f);
    EXPECT_NEAR(spline.GetPointAtDistance(-1).x, 0, 1e-3f);
    // The points lie 5 beside the line and are measured at their nearest place on it. Those before
    // the start or past the end are held to 0 and 20.
    for (const auto& [x, distance] : {std::pair{-3.0f, 0.0f}, {0.01f, 0.01f}, {13.37f, 13.37f}, {25.0f, 20.0f}}) {
        unsigned piece = 0;
        EXPECT_NEAR(spline.GetDistanceAlong({x, 5, 0}, &piece), distance, 1e-3f);
        EXPECT_NEAR(spline.GetPointAtDistance(distance, piece).x, distance, 1e-3f);
    }
    // With a count of 1 there is no piece to measure: the length is 0 and a distance of 5 still
    // yields the start.
    spline.Initialise(source, 1);
    EXPECT_EQ(spline.GetLength(), 0);
    EXPECT_EQ(spline.GetPointAtDistance(5).x, 0);
    RpSplineDestroy(source);
}

TEST(EngineTypes, MeetBoxesAndEachOther) {
    using namespace UTILS::CD;
    const RwV3d low{0, 0, 0}, high{2, 2, 2};
    RwV3d hit;
    // The second argument is the end of the ray, not its direction: it runs from x = -2 to 4 and
    // enters the box at x = 0.
    EXPECT_TRUE(RayAABBIsec({-2, 1, 1}, {4, 1, 1}, low, high, hit));
    EXPECT_FLOAT_EQ(hit.x, 0);
    EXPECT_TRUE(RayAABBIsec({1, 1, 1}, {9, 1, 1}, low, high, hit));
    EXPECT_FLOAT_EQ(hit.x, 1) << "from inside";
    EXPECT_FALSE(RayAABBIsec({-2, 1, 1}, {-1, 1, 1}, low, high, hit)) << "too short";
    EXPECT_FALSE(RayAABBIsec({-2, 3, 1}, {4, 3, 1}, low, high, hit)) << "beside it";

    const Line a{{0, 0}, {4, 4}};
    EXPECT_TRUE(LinesIntersect(a, {{0, 4}, {4, 0}}));
    // Touching at a shared end point counts as meeting, while the parallel line below never does.
    EXPECT_TRUE(LinesIntersect(a, {{4, 4}, {9, 0}}));
    EXPECT_FALSE(LinesIntersect(a, {{0, 1}, {3, 4}}));
    EXPECT_FALSE(LinesIntersect(a, {{5, 5}, {7, 7}})) << "in one line, but further on";
}
