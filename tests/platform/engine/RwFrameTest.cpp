/*
 * Checks a tree of frames in which a frame's place in the world comes from its own matrix and
 * those of the frames above it. The tests start from a chain of root, arm and hand, moved by 1
 * along x, 2 along y and 3 along z, so hand begins at (1, 2, 3) and a coordinate tells which frame
 * it came from. They change the tree or a matrix, then read places back through RwFrameGetLTM.
 */
#include "platform/rw/core/RwFrame.h"

#include <gtest/gtest.h>

static void MoveTo(RwFrame* frame, RwV3d position) { RwFrameTranslate(frame, &position, rwCOMBINEREPLACE); }

static RwV3d PlaceOf(RwFrame* frame) { return RwFrameGetLTM(frame)->pos; }

struct RwFrameTree : testing::Test {
    RwFrame *root = RwFrameCreate(), *arm = RwFrameCreate(), *hand = RwFrameCreate();

    void SetUp() override {
        RwFrameAddChild(root, arm);
        RwFrameAddChild(arm, hand);
        MoveTo(root, {1, 0, 0});
        MoveTo(arm, {0, 2, 0});
        MoveTo(hand, {0, 0, 3});
    }
    void TearDown() override { RwFrameDestroyHierarchy(root); }
};

TEST_F(RwFrameTree, AChangeAboveMovesEverythingBelow) {
    EXPECT_EQ(PlaceOf(hand).x, 1);
    const RwV3d y{0, 1, 0};
    // The turn goes in front of root's own move, so root stays at x = 1 while hand's offset (0, 2,
    // 3) turns to (3, 2, 0), which puts hand at (4, 2, 0).
    RwFrameRotate(root, &y, 90, rwCOMBINEPRECONCAT);  // z becomes x
    EXPECT_NEAR(PlaceOf(hand).x, 4, 1e-5f);
    EXPECT_NEAR(PlaceOf(hand).y, 2, 1e-5f);
    EXPECT_NEAR(PlaceOf(hand).z, 0, 1e-5f);

    // A write through the pointer tells the frame nothing, so RwFrameUpdateObjects has to follow.
    RwFrameGetMatrix(arm)->pos.y = 7;  // in place
    RwFrameUpdateObjects(arm);
    EXPECT_NEAR(PlaceOf(hand).y, 7, 1e-5f);
}

TEST_F(RwFrameTree, AFrameHasOneParentAndNeverItself) {
    EXPECT_EQ(PlaceOf(hand).y, 2);
    RwFrameAddChild(root, hand);
    EXPECT_EQ(RwFrameGetFirstChild(arm), nullptr);
    EXPECT_EQ(RwFrameGetNextSibling(arm), hand);  // in the order of adding
    EXPECT_EQ(PlaceOf(hand).y, 0);
    // root is above hand, so this would close a loop; the tree must stay as it was.
    RwFrameAddChild(hand, root);
    EXPECT_EQ(RwFrameGetParent(root), nullptr);
    RwFrameRemoveChild(hand);
    EXPECT_EQ(PlaceOf(hand).x, 0);
    // TearDown reaches only what still hangs below root.
    RwFrameDestroy(hand);
}

TEST_F(RwFrameTree, ClonesStandAlone) {
    RwFrame* clone = RwFrameCloneHierarchy(root);
    EXPECT_EQ(RwFrameCount(clone), 3);
    MoveTo(root, {9, 9, 9});
    EXPECT_EQ(PlaceOf(RwFrameGetFirstChild(RwFrameGetFirstChild(clone))).z, 3);
    EXPECT_EQ(PlaceOf(clone).x, 1);
    RwFrameDestroyHierarchy(clone);
}

TEST_F(RwFrameTree, ObjectsHearOfEveryMoveAndOfTheEnd) {
    RwObjectHasFrame camera{{rwCAMERA}}, light{{rpLIGHT}};
    RwObjectSetFrame(&camera, hand);
    RwObjectSetFrame(&light, hand);
    PlaceOf(hand);
    // Cleared so that the move of root, two levels up, has to set them.
    camera.moved = light.moved = false;
    MoveTo(root, {5, 0, 0});
    EXPECT_TRUE(camera.moved && light.moved);
    RwObjectSetFrame(&light, root);
    RwFrameDestroy(hand);
    EXPECT_EQ(camera.frame, nullptr);
    EXPECT_EQ(light.frame, root);
    // light ends with this function, before TearDown destroys root, so root must let go of it
    // first.
    RwObjectSetFrame(&light, nullptr);
}
