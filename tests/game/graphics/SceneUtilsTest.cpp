/*
 * Tests scene helpers on small RenderWare objects built by hand. One test projects world points to
 * pixels through the camera that is being updated; the other finds the bone hierarchy below a
 * clump's frame, looks up bones by tag and hands the hierarchy to the clump's atomics.
 */
#include "game/QuorveFrameWork/SceneUtils.h"

#include <gtest/gtest.h>

#include "platform/rw/anim/RpHAnim.h"
#include "platform/rw/anim/RpSkin.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/materials/RwRaster.h"
#include "platform/rw/world/RpAtomic.h"
#include "platform/rw/world/RpClump.h"
#include "platform/rw/world/RpGeometry.h"

using namespace RWS::Utils;

TEST(SceneUtils, WorldToScreenSpace) {
    RwRaster* raster = RwRasterCreate(640, 480, 32, rwRASTERTYPECAMERA);
    RwCamera* camera = RwCameraCreate();
    RwFrame* frame = RwFrameCreate();
    RwCameraSetFrame(camera, frame);
    RwCameraSetRaster(camera, raster);
    RwV2d screen{-1, -1};
    EXPECT_FALSE(WorldToScreenSpace({0, 0, 5}, screen));  // nobody draws

    // The projection needs a current camera, which exists only between this call and
    // RwCameraEndUpdate.
    ASSERT_TRUE(RwCameraBeginUpdate(camera));
    EXPECT_TRUE(WorldToScreenSpace({0, 0, 5}, screen));
    EXPECT_NEAR(screen.x, 320, 1e-3f);
    EXPECT_NEAR(screen.y, 240, 1e-3f);
    // 2.5 / 5 is half the way from the centre to the edge, so x is 320 - 160 and y is 240 - 120.
    EXPECT_TRUE(WorldToScreenSpace({2.5f, 2.5f, 5}, screen));  // to the left and up
    EXPECT_NEAR(screen.x, 160, 1e-3f);
    EXPECT_NEAR(screen.y, 120, 1e-3f);
    // A point behind the camera has no place on the screen.
    EXPECT_FALSE(WorldToScreenSpace({0, 0, -5}, screen));
    RwCameraEndUpdate(camera);

    RwCameraDestroy(camera);
    RwFrameDestroy(frame);
    RwRasterDestroy(raster);
}

TEST(SceneUtils, Skeletons) {
    RpHAnimPluginAttach();
    RpSkinPluginAttach();
    RpClump* clump = RpClumpCreate();
    RwFrame *root = RwFrameCreate(), *bones = RwFrameCreate();
    RwFrameAddChild(root, RwFrameCreate());
    // The hierarchy will sit on this child, so the search has to go below the clump's root frame.
    RwFrameAddChild(root, bones);
    RpClumpSetFrame(clump, root);
    EXPECT_EQ(GetClumpHierarchy(clump), nullptr);

    // The tags differ from the indices: 30 has to be found at index 1.
    const RwInt32 flags[] = {0, rpHANIMPOPPARENTMATRIX}, ids[] = {7, 30};
    RpHAnimHierarchy* hierarchy = RpHAnimHierarchyCreate(2, flags, ids, 0);
    RpHAnimFrameSetHierarchy(bones, hierarchy);
    EXPECT_EQ(GetClumpHierarchy(clump), hierarchy);
    EXPECT_EQ(FindHierarchyNodeFromTag(hierarchy, 30), &hierarchy->nodeInfo[1]);
    EXPECT_EQ(FindHierarchyNodeFromTag(hierarchy, 8), nullptr);
    EXPECT_EQ(FindHierarchyNodeFromTag(nullptr, 7), nullptr);

    RpAtomic* atomics[2];
    for (RpAtomic*& atomic : atomics) {
        RpGeometry* geometry = RpGeometryCreate(1, 0, 0);
        const bool skinned = &atomic == &atomics[1];
        // One vertex, bound to bone 0 with its full weight.
        if (skinned) RpSkinGeometrySetSkin(geometry, {{RwMatrix()}, {{0, 0, 0, 0}}, {{1, 0, 0, 0}}});
        atomic = RpAtomicCreate();
        RpAtomicSetFrame(atomic, root);
        RpAtomicSetGeometry(atomic, geometry);
        // The atomic holds its own reference, so this gives up only the creator's.
        RpGeometryDestroy(geometry);
        RpClumpAddAtomic(clump, atomic);
    }
    // Only the atomic whose geometry has a skin takes the hierarchy.
    SetClumpHierarchy(clump, hierarchy);
    EXPECT_EQ(RpSkinAtomicGetHAnimHierarchy(atomics[0]), nullptr);
    EXPECT_EQ(RpSkinAtomicGetHAnimHierarchy(atomics[1]), hierarchy);
    RpClumpDestroy(clump);
}
