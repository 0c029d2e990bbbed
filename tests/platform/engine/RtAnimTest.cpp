// Animations and the skeletons and skins that they move.
#include "platform/rw/anim/RtAnim.h"

#include <gtest/gtest.h>

#include "platform/rw/anim/RpHAnim.h"
#include "platform/rw/anim/RpSkin.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/world/RpAtomic.h"
#include "platform/rw/world/RpClump.h"
#include "platform/rw/world/RpGeometry.h"

namespace {

// One key of a node: previous is the index of the key before it for the same node, or -1 for the
// node's first, and x is the only part of the position that the tests use.
struct Key {
    RwInt32 previous;
    RwReal time, x;
};

// Builds an animation with the standard key frames. The first numNodes keys should be the starts
// of the nodes, in node order. Links are set one by one, and a link to a later moment is still
// taken here; it is the sorting that turns it down.
RtAnimAnimation* Animate(RwInt32 numNodes, RwReal duration, const std::vector<Key>& keys) {
    RtAnimAnimation* animation =
        RtAnimAnimationCreate(kRpHAnimStandardScheme, static_cast<RwInt32>(keys.size()), numNodes, 0, duration);
    for (size_t i = 0; i < keys.size(); ++i) {
        const RwInt32 frame = static_cast<RwInt32>(i);
        *static_cast<RpHAnimKeyFrame*>(RtAnimAnimationGetKeyFrame(animation, frame)) = {
            0, keys[i].time, {}, {keys[i].x, 0, 0}};
        EXPECT_TRUE(RtAnimAnimationSetPreviousFrame(animation, frame, keys[i].previous));
    }
    return animation;
}

// Reads the interpolated position of a node, so it shows the result of the last time change, copy
// or blend.
RwReal X(const RtAnimInterpolator* interpolator, RwInt32 node) {
    return static_cast<const RpHAnimInterpFrame*>(RtAnimInterpolatorGetFrame(interpolator, node))->t.x;
}

struct RtAnimPlayed : testing::Test {
    // The second node jumps from 10 to 20 in the middle, and has no key at the end.
    RtAnimAnimation* animation =
        Animate(2, 4, {{-1, 0, 0}, {-1, 0, 10}, {1, 2, 10}, {2, 2, 20}, {0, 4, 8}, {3, 3, 30}});
    // The 48 is the room in bytes for one interpolated frame. The tests below show that 36 is
    // enough for the standard scheme and 32 is not.
    RtAnimInterpolator* pose = RtAnimInterpolatorCreate(2, 48);

    void SetUp() override { ASSERT_TRUE(RtAnimInterpolatorSetCurrentAnim(pose, animation)); }
    void TearDown() override {
        // The interpolator goes first, as it still points at the animation.
        RtAnimInterpolatorDestroy(pose);
        RtAnimAnimationDestroy(animation);
    }
};

}  // namespace

TEST_F(RtAnimPlayed, LiesBetweenTheKeysOfEachNode) {
    // At 2.5 the first node is at 8 * 2.5 / 4 = 5 and the second halfway from 20 to 30. At exactly
    // 2 the later of the two keys counts, and after 3 the second node rests on its last one. The
    // step from 4 back to 1.5 checks that time may also run backwards.
    const struct {
        RwReal time, first, second;
    } poses[] = {{0, 0, 10}, {1, 2, 10}, {2, 4, 20}, {2.5f, 5, 25}, {3.5f, 7, 30}, {4, 8, 30}, {1.5f, 3, 10}};
    for (const auto& expected : poses) {
        ASSERT_TRUE(RtAnimInterpolatorSetCurrentTime(pose, expected.time));
        EXPECT_NEAR(X(pose, 0), expected.first, 1e-5f) << expected.time;
        EXPECT_NEAR(X(pose, 1), expected.second, 1e-5f) << expected.time;
    }
}

TEST_F(RtAnimPlayed, WrapsAtTheEndAndTellsItsOwner) {
    // Static, because a lambda that serves as a plain function pointer can't capture.
    static int loops = 0;
    RtAnimInterpolatorSetAnimLoopCallBack(
        pose,
        [](RtAnimInterpolator* interpolator, void* data) {
            ++loops;
            // Time has wrapped before the callback is called: 4 + 1 = 5 and the later 9 both leave
            // 1 of a duration of 4.
            EXPECT_FLOAT_EQ(interpolator->currentTime, 1);
            if (data) {  // plays once: rests on the last frame
                RtAnimInterpolatorSetCurrentTime(interpolator, interpolator->currentAnim->duration);
            }
            return interpolator;
        },
        nullptr);
    // Landing exactly on the end is not yet a loop.
    RtAnimInterpolatorAddAnimTime(pose, 4);
    EXPECT_EQ(loops, 0);
    RtAnimInterpolatorAddAnimTime(pose, 1);
    EXPECT_EQ(loops, 1);
    EXPECT_EQ(X(pose, 0), 2);
    // The same callback, now with data that isn't null, takes the branch that moves to the end.
    RtAnimInterpolatorSetAnimLoopCallBack(pose, pose->animLoopCallBack, this);
    RtAnimInterpolatorSetCurrentTime(pose, 9);
    EXPECT_EQ(loops, 2);
    // The time set inside the callback wins: x is 8, as at time 4, and not 2 as at time 1.
    EXPECT_EQ(X(pose, 0), 8);
    // 4 - 5 = -1 wraps to 3.
    RtAnimInterpolatorSubAnimTime(pose, 5);
    EXPECT_FLOAT_EQ(pose->currentTime, 3);
}

TEST_F(RtAnimPlayed, PosesAreCopiedAndBlended) {
    RtAnimInterpolator *other = RtAnimInterpolatorCreate(2, 36), *small = RtAnimInterpolatorCreate(2, 32);
    RtAnimInterpolatorSetCurrentTime(pose, 4);
    ASSERT_TRUE(RtAnimInterpolatorCopy(other, pose));
    EXPECT_EQ(other->currentAnim, animation);
    EXPECT_EQ(X(other, 1), 30);
    RtAnimInterpolatorSetCurrentTime(pose, 0);
    // The result is also the second source, so each node has to be read before it is overwritten.
    // From 0 to 8 at 0.75 is 6, and from 10 to 30 is 25.
    ASSERT_TRUE(RtAnimInterpolatorBlend(other, pose, other, 0.75f));  // into one of the two
    EXPECT_EQ(X(other, 0), 6);
    EXPECT_EQ(X(other, 1), 25);
    EXPECT_FALSE(RtAnimInterpolatorSetCurrentAnim(small, animation));
    EXPECT_FALSE(RtAnimInterpolatorCopy(small, pose));
    RtAnimInterpolatorDestroy(other);
    RtAnimInterpolatorDestroy(small);
}

TEST_F(RtAnimPlayed, ANewInterpolatorTakesTheSchemeOfWhatIsBlendedIntoIt) {
    RtAnimInterpolator* result = RtAnimInterpolatorCreate(2, 48);
    ASSERT_TRUE(RtAnimInterpolatorSetCurrentAnimAtTime(pose, animation, 1));
    // The result has no animation, so the functions that apply its frames have to come from the
    // sources. Without them the call below could not build a matrix.
    ASSERT_TRUE(RtAnimInterpolatorBlend(result, pose, pose, 0.5f));
    RwMatrix matrix;
    RtAnimKeyFrameApply(result, &matrix, 0);
    EXPECT_EQ(matrix.pos.x, 2);
    RtAnimInterpolatorDestroy(result);
}

TEST_F(RtAnimPlayed, APartPlaysItsNodesOfTheWhole) {
    RtAnimInterpolator* part = RtAnimInterpolatorCreate(1, 36);
    // Both fields are set before the animation, so that frame 0 of the part is filled from node 1
    // of the whole, which starts at 10.
    part->isSubInterpolator = true;
    part->offsetInParent = 1;
    ASSERT_TRUE(RtAnimInterpolatorSetCurrentAnim(part, animation));
    EXPECT_EQ(X(part, 0), 10);
    RtAnimInterpolatorDestroy(part);
}

TEST(RtAnimAnimation, RefusesLinksAndTimesThatMakeNoSense) {
    // In the first list a second key starts a node although there is just one node; in the second
    // a key at 1 follows one at 2.
    for (const std::vector<Key>& keys : {std::vector<Key>{{-1, 0, 0}, {-1, 1, 0}}, {{-1, 2, 0}, {0, 1, 0}}}) {
        RtAnimAnimation* animation = Animate(1, 1, keys);
        EXPECT_FALSE(RtAnimAnimationSortFrames(animation));
        // A key can't come before itself.
        EXPECT_FALSE(RtAnimAnimationSetPreviousFrame(animation, 1, 1));
        RtAnimAnimationDestroy(animation);
    }
    EXPECT_EQ(RtAnimAnimationCreate(0x7777, 1, 1, 0, 1), nullptr);
    EXPECT_FALSE(RtAnimRegisterInterpolationScheme(&kRpHAnimScheme));
}

// A trunk with an arm of two bones and a leg, each one step along x from the one above.
struct RpHAnimSkeleton : testing::Test {
    // The plugins are attached before the fixture creates its clump and frames, since plugin data
    // has to be registered before the objects that carry it.
    static void SetUpTestSuite() { ASSERT_TRUE(RpHAnimPluginAttach() && RpSkinPluginAttach()); }

    RpClump* clump = RpClumpCreate();
    RpHAnimHierarchy* hierarchy = nullptr;
    RtAnimAnimation* animation = Animate(4, 1, {{-1, 0, 1}, {-1, 0, 1}, {-1, 0, 1}, {-1, 0, 1}});

    void SetUp() override {
        RwFrame* root = RwFrameCreate();
        const RwV3d place{0, 0, 5};
        RwFrameTranslate(root, &place, rwCOMBINEREPLACE);
        RpClumpSetFrame(clump, root);
        RwFrame* above = root;
        // Only three of the four nodes get a frame; 13 stays without one.
        for (const RwInt32 id : {10, 11, 12}) {
            RwFrame* bone = RwFrameCreate();
            RpHAnimFrameSetID(bone, id);
            RwFrameAddChild(above, bone);
            above = bone;
        }
        // Node 1 pushes the matrix of node 0 and node 2 pops it when done, so node 3 hangs on node
        // 0 again. The last pop just ends the branch.
        const RwInt32 flags[] = {0, rpHANIMPUSHPARENTMATRIX, rpHANIMPOPPARENTMATRIX, rpHANIMPOPPARENTMATRIX};
        const RwInt32 ids[] = {10, 11, 12, 13};
        hierarchy = RpHAnimHierarchyCreate(4, flags, ids, rpHANIMHIERARCHYUPDATEMODELLINGMATRICES);
        ASSERT_TRUE(hierarchy);
        RpHAnimFrameSetHierarchy(root, hierarchy);
        // Looks for the frames by their ids, so the ids, the tree and the root's hierarchy have to
        // be there first.
        RpHAnimHierarchyAttach(hierarchy);
        ASSERT_TRUE(RpHAnimHierarchySetCurrentAnim(hierarchy, animation));
    }
    void TearDown() override {
        RpClumpDestroy(clump);
        // Last, as the hierarchy on the root frame still plays it.
        RtAnimAnimationDestroy(animation);
    }
};

TEST_F(RpHAnimSkeleton, NodesFollowTheirBranch) {
    RpHAnimHierarchyUpdateMatrices(hierarchy);
    // Sums along the branches: the arm reaches 1 + 1 + 1 = 3, while the leg starts again from node
    // 0 and gets 1 + 1 = 2.
    const RwReal expected[] = {1, 2, 3, 2};
    for (int i = 0; i < 4; ++i) {
        EXPECT_EQ(hierarchy->matrixArray[i].pos.x, expected[i]) << i;
        EXPECT_EQ(hierarchy->matrixArray[i].pos.z, 5);
    }
    EXPECT_EQ(RwFrameGetLTM(hierarchy->nodeInfo[2].frame)->pos.x, 3);
    EXPECT_EQ(hierarchy->nodeInfo[3].frame, nullptr);
    // These flags replace the earlier ones. In local space the root's place is left out, so z
    // falls from 5 to 0.
    RpHAnimHierarchySetFlags(hierarchy, rpHANIMHIERARCHYLOCALSPACEMATRICES);
    RpHAnimHierarchyUpdateMatrices(hierarchy);
    EXPECT_EQ(hierarchy->matrixArray[2].pos.z, 0);
}

TEST_F(RpHAnimSkeleton, KeptAddressesSeeTheMoveWhenAskedFor) {
    // The pointer is taken before the update and read after it with no second call, so the update
    // itself must write the new matrix there.
    const RwMatrix* hand = RwFrameGetLTM(hierarchy->nodeInfo[2].frame);
    RpHAnimHierarchySetFlags(hierarchy, rpHANIMHIERARCHYUPDATELTMS);
    RpHAnimHierarchyUpdateMatrices(hierarchy);
    EXPECT_EQ(hand->pos.x, 3);
}

TEST_F(RpHAnimSkeleton, OneThatNeverPlayedStandsAsItsFramesDoAndBlendsWithAClip) {
    const RwV3d up{0, 1, 0}, axis{0, 0, 1};
    // A quarter turn about z takes y to -x. Node 1 stands one step up from node 0, so it and node
    // 2 end at x = -1. Node 3 has no frame and takes over the turn alone, which shows in its up
    // vector.
    RwFrameRotate(hierarchy->nodeInfo[0].frame, &axis, 90, rwCOMBINEREPLACE);
    RwFrameTranslate(hierarchy->nodeInfo[1].frame, &up, rwCOMBINEREPLACE);
    RpClump* clone = RpClumpClone(clump);
    RpHAnimHierarchy* fresh = RpHAnimFrameGetHierarchy(clone->frame);
    RpHAnimHierarchyUpdateMatrices(fresh);
    EXPECT_NEAR(fresh->matrixArray[2].pos.x, -1, 1e-5f);
    EXPECT_NEAR(fresh->matrixArray[3].up.x, -1, 1e-5f);
    RpHAnimHierarchy* arm = RpHAnimHierarchyCreateSubHierarchy(fresh, 1, 0);
    // The part must have the frame size of one that has played, although its parent never did.
    EXPECT_EQ(arm->currentAnim->currentInterpKeyFrameSize, hierarchy->currentAnim->currentInterpKeyFrameSize);
    RpHAnimHierarchyDestroy(arm);
    ASSERT_TRUE(RtAnimInterpolatorBlend(fresh->currentAnim, fresh->currentAnim, hierarchy->currentAnim, 0.5f));
    // Halfway from 0, where the node stands without a frame, to 1 in the clip.
    EXPECT_EQ(X(fresh->currentAnim, 3), 0.5f);
    RpClumpDestroy(clone);
}

TEST_F(RpHAnimSkeleton, AnAtomicForgetsASkeletonThatDies) {
    RpAtomic *shadow = RpAtomicCreate(), *early = RpAtomicCreate();
    for (RpAtomic* atomic : {shadow, early}) RpSkinAtomicSetHAnimHierarchy(atomic, hierarchy);
    // One atomic dies before the skeleton, which must then not reach for it when it goes itself.
    RpAtomicDestroy(early);
    RpHAnimHierarchyDestroy(hierarchy);
    EXPECT_EQ(RpSkinAtomicGetHAnimHierarchy(shadow), nullptr);
    RpAtomicDestroy(shadow);
}

TEST_F(RpHAnimSkeleton, APartStartsWhereTheWholeHasIt) {
    RpHAnimHierarchyUpdateMatrices(hierarchy);
    RpHAnimHierarchy* arm = RpHAnimHierarchyCreateSubHierarchy(hierarchy, 1, 0);
    ASSERT_TRUE(arm);
    // The part runs from node 1 to the pop that closes its branch, so it has nodes 1 and 2 and
    // hangs on node 0.
    EXPECT_EQ(arm->numNodes, 2);
    EXPECT_EQ(arm->rootParentOffset, 0);
    RtAnimAnimation* stretched = Animate(2, 1, {{-1, 0, 7}, {-1, 0, 7}});
    ASSERT_TRUE(RpHAnimHierarchySetCurrentAnim(arm, stretched));
    RpHAnimHierarchyUpdateMatrices(arm);
    // The part writes into the matrices of the whole: 1 + 7 + 7 = 15 for the hand, while the leg
    // keeps its 2.
    EXPECT_EQ(hierarchy->matrixArray[2].pos.x, 15);
    EXPECT_EQ(hierarchy->matrixArray[3].pos.x, 2);
    RpHAnimHierarchyDestroy(arm);
    RtAnimAnimationDestroy(stretched);

    // With 0 as the last argument the part gets no interpolator of its own.
    RpHAnimHierarchy* leg = RpHAnimHierarchyCreateSubHierarchy(hierarchy, 3, 0, 0);
    EXPECT_EQ(leg->numNodes, 1);
    EXPECT_EQ(leg->rootParentOffset, 0);
    EXPECT_EQ(leg->currentAnim, nullptr);
    RpHAnimHierarchyDestroy(leg);
    EXPECT_EQ(RpHAnimHierarchyCreateSubHierarchy(hierarchy, 4, 0), nullptr);
    // The first node pops although nothing was pushed.
    const RwInt32 flags[] = {rpHANIMPOPPARENTMATRIX, 0}, ids[] = {1, 2};
    EXPECT_EQ(RpHAnimHierarchyCreate(2, flags, ids, 0), nullptr);
}

TEST_F(RpHAnimSkeleton, AClonedClumpHasASkeletonOfItsOwn) {
    RpClump* clone = RpClumpClone(clump);
    RpHAnimHierarchy* copy = RpHAnimFrameGetHierarchy(clone->frame);
    ASSERT_TRUE(copy && copy != hierarchy);
    // The copy is bound to the frames of its own clump without a call to attach it.
    EXPECT_EQ(RwFrameGetRoot(copy->nodeInfo[2].frame), clone->frame);
    RpHAnimHierarchyDestroy(copy);
    EXPECT_EQ(RpHAnimFrameGetHierarchy(clone->frame), nullptr);
    RpClumpDestroy(clone);
}

TEST_F(RpHAnimSkeleton, SkinsFollowTheirBones) {
    RpGeometry* geometry = RpGeometryCreate(2, 0, rpGEOMETRYNORMALS);
    geometry->mesh.vertices = {{0, 1, 0}, {0, 2, 0}};
    geometry->mesh.normals = {{0, 1, 0}, {1, 0, 0}};
    RpSkin skin{std::vector<RwMatrix>(4), {{0, 0, 0, 0}, {1, 2, 0, 0}}, {{1, 0, 0, 0}, {0.5f, 0.5f, 0, 0}}};
    // Takes away the 1 that bone 0 adds, so vertex 0 stays at x = 0 and only the root's z of 5
    // moves it.
    skin.skinToBone[0].pos.x = -1;
    ASSERT_TRUE(RpSkinGeometrySetSkin(geometry, skin));
    RpHAnimHierarchyUpdateMatrices(hierarchy);
    RwV3d vertices[2], normals[2];
    RpSkinTransform(RpSkinGeometryGetSkin(geometry), &geometry->mesh, hierarchy, vertices, normals);
    EXPECT_EQ(vertices[0].x, 0);
    EXPECT_EQ(vertices[0].z, 5);
    // Half of bone 1 at 2 and half of bone 2 at 3.
    EXPECT_EQ(vertices[1].x, 2.5f);
    EXPECT_EQ(normals[1].x, 1);

    RpAtomic* atomic = RpAtomicCreate();
    RpSkinAtomicSetHAnimHierarchy(atomic, hierarchy);
    RpAtomic* clone = RpAtomicClone(atomic);
    EXPECT_EQ(RpSkinAtomicGetHAnimHierarchy(atomic), hierarchy);
    // The link to a skeleton is not cloned, as the clone may belong to another one. The skin does
    // go along with a cloned geometry below.
    EXPECT_EQ(RpSkinAtomicGetHAnimHierarchy(clone), nullptr);
    RpAtomicDestroy(clone);
    RpAtomicDestroy(atomic);

    RpGeometry* copy = RpGeometryClone(geometry);
    EXPECT_TRUE(RpSkinGeometryGetSkin(copy));
    EXPECT_EQ(copy->mesh.vertices[1].y, 2);
    RpGeometryDestroy(copy);

    // There are four bones, so 4 is one too many. It is refused even though its weight is 0.
    skin.boneIndices[0][3] = 4;
    EXPECT_FALSE(RpSkinGeometrySetSkin(geometry, skin));
    RpGeometryDestroy(geometry);
}
