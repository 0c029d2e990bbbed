// Materials that change with time, frames that face the camera, and the bounds of it all.
#include "game/Objects/Animation/CSimpleAnimation.h"
#include "game/System/Graphics/EffectClumps/BravelT1Bounds.h"
#include "game/System/Graphics/EffectClumps/BravelT1Materials.h"
#include "game/System/mainloop/MainLoop.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Animation.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Atomic.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Clump.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Dictionary.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Frame.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1KeyFrame.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Material.h"
#include "libs/Quorve/Graphics/Particles/BravelP1Atomic.h"
#include "platform/rw/anim/RpSkin.h"
#include "platform/rw/anim/RpUVAnim.h"
#include "platform/rw/anim/RtAnimScheme.h"
#include "platform/rw/materials/RpMatFX.h"
#include "platform/rw/world/RpClump.h"
#include "tests/Scene.h"
#include "tests/game/AttachedPlugins.h"

namespace {

// One atomic on the grandchild of the root; its material is animated in both ways.
struct EffectMotion : AttachedPlugins, Scene, testing::Test {
    // Index 0 is the one that Fades files its entry under. The effect has to be set because the
    // tests read its two transforms. The material's own scroll goes 1 in 4 s, which the test of
    // the world's list counts on.
    EffectMotion() {
        BravelT1MaterialSetAnimation(material, 0);
        RpMatFXMaterialSetEffects(material, rpMATFXEFFECTDUALUVTRANSFORM);
        RpMaterialUVAnimSetAnimation(material, 0, Scroll(1, 2));
        RpClumpSetFrame(clump, FrameAt({1, 2, 3}, 70, 20));
        RwFrameAddChild(clump->frame, FrameAt({0, 1, 0}, 10));
        RwFrameAddChild(RwFrameGetFirstChild(clump->frame), leaf);
        RpClumpAddAtomic(clump, Place(MakeGeometry(BoxMesh(1), material), leaf));
    }
    // The clump goes first, as its slots were bound to animations that the dictionaries hold.
    ~EffectMotion() override {
        RpClumpDestroy(clump);
        for (RtDict* dictionary : dictionaries) RtDictDestroy(dictionary);
    }

    // In 4 s the first node goes so far, the second twice as far.
    static RtAnimAnimation* Scroll(float far, int numNodes) {
        // The keys lie in rounds, one for each node at the start and then one for each at the end:
        // with 2 nodes, key 2 follows key 0 and key 3 follows key 1. The first round stays as it
        // was created.
        RtAnimAnimation* animation = RpUVAnimCreate("flow", 2 * numNodes, numNodes, 4);
        for (int node = 0; node < numNodes; ++node) {
            RtAnimKeyFrameAt<RpUVAnimKeyFrame>(*animation, numNodes + node) = {
                0, 4, {{1, 0}, {0, 1}, {far * float(node + 1), 0}}};
            // Has to come after the key is written, since that puts 0 into the link.
            RtAnimAnimationSetPreviousFrame(animation, numNodes + node, node);
        }
        return animation;
    }
    RtDict* Scrolls(float far, int numNodes = 2) {
        RtDictAddEntry(dictionaries.emplace_back(RpUVAnimDictCreate()), Scroll(far, numNodes));
        return dictionaries.back();
    }
    // From black to the colour in 4 s.
    RtDict* Fades(const RwRGBAReal& colour) {
        // Key 0 is left as created, black at 0 s. Red is thus 255 / 4, about 64, after 1 s.
        RtAnimAnimation* animation = RtAnimAnimationCreate(kBravelT1KeyFrameScheme, 2, 1, 0, 4);
        RtAnimKeyFrameAt<BravelT1KeyFrame>(*animation, 1) = {{sizeof(BravelT1KeyFrame), 4}, colour};
        dictionaries.push_back(RtDictSchemaCreateDict(BravelT1DictionaryGetSchema()));
        RtDictAddEntry(dictionaries.back(), BravelT1EntryCreate(0, animation));
        return dictionaries.back();
    }
    // Writes the clump's time into its materials before it reads one back. Where clumps share a
    // material, the last one applied shows, so the order of calls in a test matters. The base
    // transform belongs to the first node, the dual one to the second.
    float Scrolled(RpClump* drawn) {
        BravelT1ClumpApplyAnimations(drawn);
        return RpMatFXMaterialGet(drawn->atomics[0]->geometry->materials[0])->baseTransform->pos.x;
    }
    static float Distance(const RwV3d& a, const RwV3d& b) { return RwV3dLength(a - b); }

    RpMaterial* material = MakeMaterial({255, 255, 255, 255});
    RpClump* clump = RpClumpCreate();
    RwFrame* leaf = RwFrameCreate();
    std::vector<RtDict*> dictionaries;
};

TEST_F(EffectMotion, ClonesShareTheirMaterialsButNotTheirTime) {
    const RtDict *colours = Fades({1, 0, 0, 1}), *coordinates = Scrolls(4);
    BravelT1ClumpBindAnimations(clump, 0, colours, coordinates);
    RpClump* clone = RpClumpClone(clump);
    // The tracks aren't cloned, so the clone needs a binding of its own before its time can be
    // set.
    EXPECT_FALSE(BravelT1AtomicGetAnimation(clone->atomics[0]));
    BravelT1ClumpBindAnimations(clone, 0, colours, coordinates);
    BravelT1ClumpAnimationsSetTime(clump, 1);
    BravelT1ClumpAnimationsAddTime(clone, 3);      // 2 at most
    BravelT1ClumpAnimationsAddTime(clone, -0.5f);  // and never back
    // The scroll goes 1 a second, so 2.02 is the 2 s that the step of 3 was held to, and 0.02 s in
    // place of the step back.
    EXPECT_FLOAT_EQ(Scrolled(clone), 2.02f);
    // The first call has the clump's own time to write over what the clone left in the shared
    // material; the second finds nothing to change.
    EXPECT_TRUE(BravelT1AtomicApplyAnimations(clump->atomics[0]));
    EXPECT_FALSE(BravelT1AtomicApplyAnimations(clump->atomics[0]));
    EXPECT_EQ(Scrolled(clump), 1);
    EXPECT_EQ(RpMatFXMaterialGet(material)->dualTransform->pos.x, 2);
    EXPECT_NEAR(material->color.red, 64, 1);

    // With a geometry and a material of its own it plays on, and leaves the others alone.
    RpGeometry* own = RpGeometryClone(clump->atomics[0]->geometry);
    // Setting a material or a geometry takes a reference of its own, so the ones from cloning are
    // given up right after. The clone's atomic then holds the geometry alone, and the geometry its
    // material.
    RpGeometrySetMaterial(own, 0, RpMaterialClone(material));
    RpMaterialDestroy(own->materials[0]);
    RpAtomicSetGeometry(clone->atomics[0], own);
    RpGeometryDestroy(own);
    EXPECT_FLOAT_EQ(Scrolled(clone), 2.02f);
    // At 2.02 s the clone's red is about 129, so 64 shows that it no longer writes to the shared
    // material.
    EXPECT_NEAR(material->color.red, 64, 1);
    RpClumpDestroy(clone);
}

TEST_F(EffectMotion, SlotsAreBlendedWhereTheyAreAlike) {
    BravelT1ClumpBindAnimations(clump, 0, Fades({1, 0, 0, 1}), Scrolls(4));
    BravelT1ClumpBindAnimations(clump, 1, Fades({0, 1, 0, 1}), Scrolls(8));
    // The time goes to the slots that are current, so each is picked in turn. Slot 0 comes last
    // and stays current.
    for (const int slot : {1, 0}) {
        BravelT1ClumpSetCurrentCMAnimation(clump, slot);
        BravelT1ClumpSetCurrentUVAnimation(clump, slot);
        BravelT1ClumpAnimationsSetTime(clump, 4);
    }
    BravelT1ClumpSetBlendCMAnimation(clump, 1);
    BravelT1ClumpSetBlendUVAnimation(clump, 1);
    BravelT1ClumpSetBlendMode(clump, true);
    BravelT1ClumpSetBlendFlag(clump, true);
    EXPECT_EQ(Scrolled(clump), 4) << "before the first blend";
    // A quarter of the way from slot 0 to slot 1: 4 + 0.25 * (8 - 4) = 5, and green is 0.25 * 255.
    BravelT1ClumpBlendAnimations(clump, 0.25f);
    EXPECT_EQ(Scrolled(clump), 5);
    EXPECT_NEAR(material->color.green, 64, 1);

    BravelT1ClumpBindAnimations(clump, 1, nullptr, Scrolls(8, 1));
    // A scroll of one node isn't like one of two. Blended with a factor of 1 it would give 8, but
    // the 5 from before stays.
    BravelT1ClumpBlendAnimations(clump, 1);
    EXPECT_EQ(Scrolled(clump), 5);
    BravelT1ClumpSetBlendMode(clump, true);
    const BravelT1Animation& animation = *BravelT1AtomicGetAnimation(clump->atomics[0]);
    EXPECT_FALSE(animation.cm.tracks[0].slots[1] || animation.cm.tracks[0].result || animation.uv.tracks[0].result);
}

TEST_F(EffectMotion, EachKindMovesByItselfWhileItPlaysOrIsIdle) {
    CSimpleAnimation player;
    player.AddState(clump, nullptr, nullptr, Scrolls(4), Fades({1, 0, 0, 1}), nullptr, "Only");
    player.SetClumpState("Only");
    player.SetTimeModifier(2);
    player.AlwaysForceUpdate(true);
    RWS::MainLoop::sUpdateData frame;
    frame.FrameTick = 0.25f;
    // The time modifier doubles the steps: 0.5 s moves the coordinates by 1 s, and 0.25 s the
    // colours by 0.5 s. They differ so that a step that reaches the wrong kind shows. By tick, the
    // kind that is idle gets 0.25 * 2 = 0.5 s.
    const struct {
        bool plays, idleUV, idleCM, byTick;
        float uvSeconds, cmSeconds;
    } cases[] = {{false, false, false, false, 0, 0},  {true, false, false, false, 1, 0.5f},
                 {false, true, false, false, 1, 0},   {false, false, true, false, 0, 0.5f},
                 {false, true, false, true, 0.5f, 0}, {false, false, true, true, 0, 0.5f}};
    for (const auto& row : cases) {
        BravelT1ClumpAnimationsSetTime(clump, 0);
        player.SetSAnimationState(row.plays ? SIMPLE_ANIMATION_STATE_PLAYING : SIMPLE_ANIMATION_STATE_STOPPED);
        player.SetIdleUVA(row.idleUV);
        player.SetIdleCMA(row.idleCM);
        if (row.byTick) {
            player.SAnimationUpdate(frame);
        } else {
            player.SAnimationUpdateUVA(0.5f);
            player.SAnimationUpdateCMA(0.25f);
        }
        // At 1 a second the scroll can be read as seconds, while red gains about 64 in each.
        EXPECT_EQ(Scrolled(clump), row.uvSeconds) << &row - cases;
        EXPECT_NEAR(material->color.red, row.cmSeconds * 64, 1) << &row - cases;
    }
}

TEST_F(EffectMotion, AWorldListsEachAnimatedMaterialOnce) {
    // The sector takes over a reference, hence the extra one. The material is then met twice, in
    // the sector and in the clump, and the plain one beside it mustn't be listed.
    AddSector(BoxMesh(1), RpMaterialAddRef(material));
    AddSector(BoxMesh(1), MakeMaterial({}));
    RpWorldAddClump(world, clump);
    const BravelT1MaterialList list = BravelT1EffectBuildUVAnimMaterialsList4W(world);
    EXPECT_EQ(list, std::vector{material});
    EXPECT_EQ(BravelT1EffectBuildCMAnimMaterialsList4C(clump), list);
    EXPECT_EQ(BravelT1EffectMaxUVAnimTime(list), 4);
    BravelT1EffectAddUVAnimTime(list, 1);
    BravelT1EffectUVAnimUpdate(list);
    // Nothing was bound to the clump, so this is the material's own scroll: 1 s of 4 s, over a
    // distance of 1.
    EXPECT_EQ(Scrolled(clump), 0.25f);
}

TEST_F(EffectMotion, FramesFaceTheCameraUnderATurnedAndScaledParent) {
    const RwV3d stretch{2, 3, 4}, pos{0.5f, 0, 0}, eye{9, 20, -4};
    RwFrameScale(clump->frame, &stretch, rwCOMBINEPRECONCAT);
    // Replacing drops the rest of the camera's matrix, so it isn't turned and looks along z, which
    // the screen-aligned case expects.
    RwFrameTranslate(camera->frame, &eye, rwCOMBINEREPLACE);
    BravelT1FrameSetPos(leaf, &pos);
    BravelT1FrameScale(clump->frame, 2);
    RwV3d pivot;
    // The place still comes from the parent, stretch included; the modes change the axes alone.
    RwV3dTransformPoint(&pivot, &pos, RwFrameGetLTM(RwFrameGetParent(leaf)));
    const RwV3d way = eye - pivot;
    // The length of 2 is that of BravelT1FrameScale, without the uneven stretch. The
    // screen-aligned frame doesn't take even that, and the upright one follows just the horizontal
    // part of the way.
    const std::pair<RwInt32, RwV3d> cases[] = {{BravelT1FrameFacing, RwV3dNormalize(way) * 2},
                                               {BravelT1FrameScreenAligned, {0, 0, 1}},
                                               {BravelT1FrameFacingUpright, RwV3dNormalize({way.x, 0, way.z}) * 2}};
    for (const auto& [mode, at] : cases) {
        BravelT1FrameSetMode(leaf, mode);
        BravelT1FrameUpdate(clump->frame, camera->frame);
        BravelT1ClumpForcedFrameSync(clump);
        const RwMatrix& ltm = *RwFrameGetLTM(leaf);
        EXPECT_LT(Distance(ltm.at, at) + Distance(ltm.pos, pivot) + std::abs(ltm.right.y), 1e-4f) << mode;
    }

    // Seen from straight above, and under a parent without size, it stays as it is.
    const RwV3d above{pivot.x, 50, pivot.z}, nothing;
    RwFrameTranslate(camera->frame, &above, rwCOMBINEREPLACE);
    BravelT1FrameUpdate(clump->frame, camera->frame);
    EXPECT_LT(Distance(RwFrameGetLTM(leaf)->at, cases[2].second), 1e-4f);
    // Under a parent scaled to 0 the world matrix collapses and there is no inverse to work with,
    // so the local matrix is compared.
    const RwV3d local = RwFrameGetMatrix(leaf)->at;
    RwFrameScale(clump->frame, &nothing, rwCOMBINEPRECONCAT);
    BravelT1FrameUpdate(clump->frame, camera->frame);
    EXPECT_EQ(Distance(RwFrameGetMatrix(leaf)->at, local), 0);
}

TEST_F(EffectMotion, BoundsLieAroundTheBonesOfASkinAndLeaveParticlesOut) {
    RwFrameSetIdentity(clump->frame);
    RpGeometry* geometry = clump->atomics[0]->geometry;
    for (RwV3d& vertex : geometry->mesh.vertices) vertex.y += 10;
    const size_t count = geometry->mesh.vertices.size();
    RpSkin skin{{RwMatrix{}}, {count, {0, 0, 0, 0}}, {count, {1, 0, 0, 0}}};
    // Takes the raised vertices back to the bone, which thus sits at y = 10 in the model. The
    // child frame adds 1, and the corners of the box are sqrt(3) away from the bone, hence 11 -
    // 1.73 and 11 + 1.73.
    skin.skinToBone[0].pos.y = -10;
    ASSERT_TRUE(RpSkinGeometrySetSkin(geometry, skin));
    RwV3d min, max;
    BravelT1ClumpGetWorldSpaceBounds(clump, &min, &max);
    EXPECT_FLOAT_EQ(min.y, 11 - std::sqrt(3.0f));
    EXPECT_FLOAT_EQ(max.y, 11 + std::sqrt(3.0f));
    // With this index the atomic counts as particles. Nothing else is in the clump, so the bounds
    // aren't written and the 77 survives.
    BravelP1AtomicGetRecord(clump->atomics[0]).index = 0;
    max.y = 77;
    BravelT1ClumpGetWorldSpaceBounds(clump, &min, &max);
    EXPECT_EQ(max.y, 77);
}

}  // namespace
