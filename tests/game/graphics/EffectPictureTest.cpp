// How transparent surfaces meet the picture.
#include "game/System/Graphics/BravelT1Debug.h"
#include "game/System/Graphics/BravelT1Render.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Atomic.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Clump.h"
#include "platform/rw/anim/RpHAnim.h"
#include "platform/rw/anim/RpSkin.h"
#include "platform/rw/draw/RwRenderState.h"
#include "platform/rw/world/RpClump.h"
#include "tests/game/AttachedPlugins.h"
#include "tests/platform/SceneFixture.h"

namespace {

// The base for tests that put atomics into the scene, draw one picture with DrawEffects and
// compare single pixels with colours worked out beforehand.
struct EffectPictureTest : AttachedPlugins, SceneFixture {
    static constexpr RwRGBA kSky{40, 60, 90, 255};
    // No light flag is set here, so the material colour reaches the picture unshaded and expected
    // pixels follow from material, alpha and sky alone.
    static constexpr RwUInt32 kUnlit = rpGEOMETRYMODULATEMATERIALCOLOR;

    RpAtomic* Show(RpMesh mesh, const RwRGBA& color, RwReal z = 10) {
        return Place(MakeGeometry(std::move(mesh), MakeMaterial(color), kUnlit), FrameAt({0, 0, z}));
    }

    void DrawEffects() {
        RwCameraClear(camera, &kSky, rwCAMERACLEARIMAGE | rwCAMERACLEARZ);
        // A failed ASSERT leaves only this helper, not the calling test, whose pixel checks would
        // then run on a picture without atomics.
        ASSERT_TRUE(RwCameraBeginUpdate(camera));
        // The reset has to come before the atomics, because rendering one may only queue it for
        // the alpha pass, which is drawn below while the camera update is still open.
        BravelT1ResetAlphaPass();
        for (RpAtomic* atomic : world->atomics) RpAtomicRender(atomic);
        BravelT1RenderAlphaPass(true);
        RwCameraEndUpdate(camera);
    }

    // `share` of the first, the rest of the second.
    static Pixel Mix(const RwRGBA& a, const Pixel& b, double share) {
        // Adding 0.5 before the cast rounds to the nearest value: 200 over 40 at a share of
        // 128/255 gives 120.3 and so 120.
        const auto mix = [&](int x, int y) { return static_cast<int>(x * share + y * (1 - share) + 0.5); };
        return {mix(a.red, b.r), mix(a.green, b.g), mix(a.blue, b.b)};
    }
    static constexpr Pixel kSkyPixel{40, 60, 90};
};

TEST_F(EffectPictureTest, EachBlendOperation) {
    const RwRGBA color{200, 100, 20, 128};
    // With alpha 128 about half of the colour counts. ADD puts that half on top of the sky, 40 +
    // 100, 60 + 50 and 90 + 10. SUB takes the full colour away without regard to alpha, so only
    // blue remains, 90 - 20 = 70, and the rest stops at 0. NONE ignores alpha. The last two values
    // are no named operation and must look like STD.
    const struct {
        RwInt32 operation;
        Pixel expected;
    } cases[] = {
        {AlphaOpNUL, Mix(color, kSkyPixel, 128 / 255.0)},
        {AlphaOpSTD, Mix(color, kSkyPixel, 128 / 255.0)},
        {AlphaOpADD, {140, 110, 100}},
        {AlphaOpSUB, {0, 0, 70}},
        {AlphaOpNONE, {200, 100, 20}},
        {0x10003, Mix(color, kSkyPixel, 128 / 255.0)},  // who waits doesn't write depth
        {-1, Mix(color, kSkyPixel, 128 / 255.0)},
    };
    RpAtomic* wall = Show(WallMesh(5), color);
    for (const auto& [operation, expected] : cases) {
        SCOPED_TRACE(operation);
        BravelT1AtomicSetBlendOP(wall, operation);
        DrawEffects();
        expect(320, 240, expected);
        // The corner lies beside the wall, so no operation may change the sky there.
        expect(10, 10, kSkyPixel);
    }
}

TEST_F(EffectPictureTest, TheNearestLiesOnTop) {
    const RwRGBA near{200, 0, 0, 128}, middle{0, 200, 0, 128}, far{0, 0, 200, 128};
    // The walls are added in the order middle, near, far, which is sorted in neither direction, so
    // drawing them as they were added would give a wrong mixture.
    for (const auto& [color, z] : {std::pair{middle, 12.f}, {near, 10.f}, {far, 14.f}}) {
        BravelT1AtomicCheck(Show(WallMesh(5), color, z));
    }
    DrawEffects();
    const double share = 128 / 255.0;
    // Read from the inside out: far covers the sky, middle covers that, near comes last. Blue, for
    // example, goes from 90 to 145, then 72, then 36.
    expect(320, 240, Mix(near, Mix(middle, Mix(far, kSkyPixel, share), share), share));
}

// As in the opaque passes, where alpha doesn't count.
TEST_F(EffectPictureTest, WhatGlowsAtOnceLeavesTheNextOneOpaque) {
    // The glow is added first and therefore rendered before the small wall, which stands nearer
    // and covers only the middle of it.
    RpAtomic* glow = Show(WallMesh(8), {20, 10, 30, 255}, 20);
    BravelT1AtomicSetBlendOP(glow, AlphaOpADD);
    BravelT1AtomicCheck(Show(WallMesh(2), {20, 220, 60, 255}));
    for (const auto& callback : {BravelT1NoSortRenderCB, BravelT1ZWriteRenderCB}) {
        RpAtomicSetRenderCallBack(glow, callback);
        // Blending is switched off before each picture, so if the green wall came out blended, the
        // glow's callback would have left the state on.
        RwRenderStateSet(rwRENDERSTATEVERTEXALPHAENABLE, false);
        DrawEffects();
        // To the right of the small wall the glow adds its whole colour to the sky: 40 + 20, 60 +
        // 10, 90 + 30.
        expect(320 + 100, 240, {60, 70, 120});
        expect(320, 240, {20, 220, 60});
    }
    // Render states outlast the test, so the defaults are put back for whatever draws next.
    RwRenderStateSetDefaults();
}

// A green box with a red one inside.
TEST_F(EffectPictureTest, AFadedModelHidesWhatIsInside) {
    const RwRGBA green{20, 220, 60, 255}, red{230, 30, 10, 255};
    RpAtomic *outside = Show(BoxMesh(3), green), *inside = Show(BoxMesh(1), red);
    RpClump* clump = RpClumpCreate();
    for (RpAtomic* atomic : {outside, inside}) {
        RpClumpAddAtomic(clump, atomic);
        BravelT1AtomicCheck(atomic);
    }
    DrawEffects();
    expect(320, 240, {20, 220, 60});
    // Green may mix with the sky only, without a trace of red from the inner box. At 128 the red
    // channel is 30, and at 0 nothing but sky is left.
    for (const int alpha : {128, 30, 0}) {
        BravelT1ClumpConfigureAlpha(clump, alpha);
        DrawEffects();
        expect(320, 240, Mix(green, kSkyPixel, alpha / 255.0));
    }
    // Going back to 255 must bring back the opaque picture, with nothing kept from the fading.
    BravelT1ClumpConfigureAlpha(clump, 255);
    DrawEffects();
    expect(320, 240, {20, 220, 60});

    // Atomics that are transparent each for itself show the inner one.
    for (RpAtomic* atomic : {outside, inside}) RpAtomicSetAlpha(atomic, 128);
    DrawEffects();
    const Pixel mixed = pixel(320, 240);
    // Green and sky alone give 30 here, and no mixture of them exceeds the sky's 40, so a value
    // above 50 can only come from the red box.
    EXPECT_GT(mixed.r, Mix(green, kSkyPixel, 128 / 255.0).r + 20);
    while (!clump->atomics.empty()) RpClumpRemoveAtomic(clump, clump->atomics.back());
    // The atomics are taken out first because RenderWare destroys a clump together with the
    // atomics in it, and these still stand in the scene's world.
    RpClumpDestroy(clump);
}

// Two bones from left to right, before a wall that hangs on them.
TEST_F(EffectPictureTest, DevelopersSeeBonesAndBounds) {
    RpAtomic* wall = Show(WallMesh(2), {0, 0, 200, 255});
    BravelT1AtomicCheck(wall);
    const RwInt32 flags[] = {0, 0}, ids[] = {0, 1};
    RpHAnimHierarchy* bones = RpHAnimHierarchyCreate(2, flags, ids, 0, sizeof(RpHAnimInterpFrame));
    bones->matrixArray[0].pos = {-1, 0, 9};
    // The slight rise tilts the line between the bones, yet it must still cross the middle column
    // in one pixel.
    bones->matrixArray[1].pos = {1, 0.01f, 9};
    // The four vertices of the wall all hang on bone 0 with full weight.
    ASSERT_TRUE(RpSkinGeometrySetSkin(wall->geometry, {std::vector<RwMatrix>(2), {{}, {}, {}, {}}, {4, {1}}}));
    RpSkinAtomicSetHAnimHierarchy(wall, bones);
    // Counts the exact matches of a colour in the column x = 320, from top to bottom, three bytes
    // to a pixel.
    const auto count = [](const RwRGBA& color) {
        std::vector<uint8_t> column(480 * 3);
        gx::readPixels({320, 0, 1, 480}, column.data());
        int pixels = 0;
        for (size_t i = 0; i < column.size(); i += 3) {
            pixels += column[i] == color.red && column[i + 1] == color.green && column[i + 2] == color.blue;
        }
        return pixels;
    };
    const RwRGBA white{255, 255, 255, 255};
    DrawEffects();
    EXPECT_EQ(count(white), 0);
    RenderHierarchyDebuging = RenderHierarchyDebugingNoMesh = true;
    DrawEffects();
    EXPECT_EQ(count(white), 1);
    // One white pixel and 479 of sky make up the whole column, so the blue wall was left out.
    EXPECT_EQ(count(kSky), 479);
    RenderHierarchyDebuging = RenderHierarchyDebugingNoMesh = false;
    RenderAtomicWorldBoundSpheres = true;
    DrawEffects();
    EXPECT_GT(count({255, 0, 0, 255}), 100);  // a circle from its edge
    RenderAtomicWorldBoundSpheres = false;
    // The wall lives on after the test body, so it must let go of the hierarchy before that is
    // destroyed.
    RpSkinAtomicSetHAnimHierarchy(wall, nullptr);
    RpHAnimHierarchyDestroy(bones);
}

}  // namespace
