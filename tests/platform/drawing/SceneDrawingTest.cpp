/*
 * Draws whole scenes and compares them with named pictures or single pixels: a small lit world,
 * immediate drawing in 2D and 3D, copies of the picture into a texture, and text. Objects come in
 * through Place and Shine and appear with Draw; immediate drawing and text need an update of their
 * own, which the tests open and close around them. Render states outlast the call that sets them,
 * so a test sets those that it relies on and must expect what was drawn before to have changed
 * others.
 */
#include "platform/rw/draw/RtCharset.h"
#include "platform/rw/draw/RwGameCube.h"
#include "platform/rw/draw/RwIm2D.h"
#include "platform/rw/draw/RwIm3D.h"
#include "platform/rw/draw/RwRenderState.h"
#include "tests/platform/Picture.h"
#include "tests/platform/SceneFixture.h"

namespace {

struct SceneDrawingTest : SceneFixture {
    static RwRGBA Checks(int x, int y) { return (x + y) % 2 ? RwRGBA{230, 220, 180, 255} : RwRGBA{120, 80, 50, 255}; }
};

// A checked floor as the world's own geometry, a lit box on it, a half transparent one before that, and one on the
// right that hears another light.
TEST_F(SceneDrawingTest, SmallWorld) {
    RpMesh floor;
    AddSquare(floor, {0, -1, 8}, {6, 0, 0}, {0, 0, -6});
    AddSector(floor, MakeMaterial({255, 255, 255, 255}, MakeTexture(8, Checks)));
    Shine(rpLIGHTAMBIENT, {0.25f, 0.25f, 0.3f, 1});
    Shine(rpLIGHTDIRECTIONAL, {0.8f, 0.75f, 0.6f, 1}, FrameAt({0, 0, 0}, 40, 50));

    RwTexture* stripes = MakeTexture(8, [](int, int y) {
        return y % 4 < 2 ? RwRGBA{255, 80, 60, 255} : RwRGBA{255, 255, 255, 255};
    });
    Place(MakeGeometry(BoxMesh(1), MakeMaterial({255, 255, 255, 255}, stripes)), FrameAt({1, 0, 8}, 30));
    Place(MakeGeometry(BoxMesh(0.6f), MakeMaterial({80, 200, 120, 128})), FrameAt({-0.4f, -0.4f, 5}, 60));
    RpAtomic* other =
        Place(MakeGeometry(BoxMesh(0.7f), MakeMaterial({255, 255, 255, 255})), FrameAt({-3, -0.3f, 8}, 20));
    other->BrFlags = 0x0108;
    // The lamp's flag 0x08 meets the box's 0x0108, while the two lights above kept their flags and
    // do not reach that box.
    RpLightSetFlags(Shine(rpLIGHTPOINT, {1, 0.6f, 0.1f, 1}, FrameAt({-2.5f, 1.5f, 5.5f})), 0x08);
    // The lamp was added last, so it is at the back of the list.
    RpLightSetRadius(world->lights.back(), 5);
    const RwV3d eye{0, 1.5f, 0}, x{1, 0, 0};
    // The turn replaces the whole matrix and the shift is put behind it. In the other order the
    // turn would wipe out the shift.
    RwFrameRotate(camera->frame, &x, 15, rwCOMBINEREPLACE);
    RwFrameTranslate(camera->frame, &eye, rwCOMBINEPOSTCONCAT);
    Draw();
    expectPicture("SmallWorld");
}

TEST_F(SceneDrawingTest, ALampThatLosesItsFrameAfterTheWalkGoesOut) {
    RpAtomic* box = Place(MakeGeometry(BoxMesh(1), MakeMaterial({255, 255, 255, 255})), FrameAt({0, 0, 8}));
    RpLight* lamp = Shine(rpLIGHTPOINT, {1, 1, 1, 1}, FrameAt({0, 0, 0}));
    RpLightSetRadius(lamp, 50);
    Draw();
    // Draw has walked the world while the lamp still had a place. The box is then rendered by
    // itself, without a new walk, so the missing frame has to be noticed while drawing.
    RwFrameDestroy(lamp->frame);
    RwCameraBeginUpdate(camera);
    RpAtomicRender(box);
    RwCameraEndUpdate(camera);
    // Black and not the sky: the box is drawn, but no light is left for it.
    expect(320, 240, {0, 0, 0});
}

// Immediate drawing between objects, which leave their own textures and stages behind.
TEST_F(SceneDrawingTest, ImmediateDrawingBringsItsOwnStates) {
    RwTexture* halves = MakeTexture(2, [](int x, int) { return x ? RwRGBA{0, 200, 0, 255} : RwRGBA{200, 0, 0, 255}; });
    Place(MakeGeometry(WallMesh(100), MakeMaterial({50, 50, 50, 255})), FrameAt({0, 0, 50}));
    // With light and texture left out the wall shows exactly its material colour.
    world->atomics[0]->geometry->flags = rpGEOMETRYMODULATEMATERIALCOLOR;
    Draw();
    RwCameraBeginUpdate(camera);
    expect(320, 240, {50, 50, 50});

    RwRenderStateSet(rwRENDERSTATETEXTURERASTER, halves->raster);
    // Nearest keeps the red and the green half from mixing at their seam.
    RwRenderStateSet(rwRENDERSTATETEXTUREFILTER, rwFILTERNEAREST);
    const RwReal near = RwIm2DGetNearScreenZ();
    const RwIm2DVertex quad[] = {{10, 20, near, 255, 255, 255, 255, 0, 0},
                                 {10, 60, near, 255, 255, 255, 255, 0, 1},
                                 {50, 60, near, 255, 255, 255, 255, 1, 1},
                                 {50, 20, near, 255, 255, 255, 128, 1, 0}};
    EXPECT_TRUE(RwIm2DRenderPrimitive(rwPRIMTYPETRIFAN, quad, 4));
    expect(11, 58, {200, 0, 0});
    expect(47, 58, {0, 200, 0}, 12);
    // These two lie just beyond the left and the lower edge of the quad, where the wall must be
    // untouched.
    expect(9, 30, {50, 50, 50});
    expect(11, 61, {50, 50, 50});

    // Without a raster colours alone count. At depth 25, half as far as the wall, a square of 5 lies 64 pixels around
    // the middle; +x is to the left.
    RwRenderStateSet(rwRENDERSTATETEXTURERASTER, nullptr);
    const auto vertex = [](RwReal x, RwReal y) { return RwIm3DVertex{x, y, 0, 0, 0, 0, 0, 0, 200, 255, 0, 0}; };
    RwIm3DVertex square[] = {vertex(0, 0), vertex(0, 5), vertex(5, 5), vertex(5, 0)};
    RwMatrix place;
    place.pos = {0, 0, 25};
    const RwImVertexIndex indices[] = {0, 1, 2, 0, 2, 3};
    // The square has to show whichever way its triangles turn on the screen.
    RwRenderStateSet(rwRENDERSTATECULLMODE, rwCULLMODECULLNONE);
    ASSERT_TRUE(RwIm3DTransform(square, 4, &place, rwIM3D_VERTEXXYZ | rwIM3D_VERTEXRGBA));
    // The transform has already taken the corners, so moving one afterwards must not show.
    square[2] = vertex(-50, -50);
    EXPECT_TRUE(RwIm3DRenderIndexedPrimitive(rwPRIMTYPETRILIST, indices, 6));
    EXPECT_TRUE(RwIm3DEnd());
    // 320 * 5 / 25 = 64, so the square reaches from 256 to 320 across and from 176 to 240 down.
    // The probes lie about two pixels on either side of its edges.
    expect(318, 238, {0, 0, 200});
    expect(258, 178, {0, 0, 200});
    expect(254, 178, {50, 50, 50});
    expect(322, 238, {50, 50, 50});
    RwCameraEndUpdate(camera);
    RwTextureDestroy(halves);
}

// A clear that waits for a copy leaves the picture whole until then, and is spent afterwards.
TEST_F(SceneDrawingTest, CopiesTakeThePictureAndClearBehindThemselves) {
    RwRaster* copy = RwRasterCreate(64, 64, 8, rwRASTERTYPECAMERATEXTURE | rwRASTERFORMATLUM8);
    RwCameraSetRaster(camera, copy);
    clear({0, 0, 0, 255});
    const RwRGBA orange{200, 100, 0, 50}, green{0, 150, 0, 255};
    RwCameraClear(camera, &orange, rwCAMERACLEARIMAGE);
    RwGameCubeSetCopyClear(true);
    RwCameraClear(camera, &green, rwCAMERACLEARIMAGE);
    expect(63, 63, {200, 100, 0});
    // Column 64 is the first one beyond the camera's raster of 64 by 64; neither the camera's
    // clears nor the copy may touch it.
    expect(64, 63, {0, 0, 0});
    // Only red goes into the copy: the 200 of the orange, which expectCopy later sees as grey. The
    // same call then fills the copied part with the waiting green.
    RwGameCubeCameraTextureFlushWithCopyFormat(copy, GX_CTF_R8);
    expect(63, 63, {0, 150, 0});
    expect(64, 63, {0, 0, 0});

    const auto expectCopy = [&](const Pixel& wanted) {
        RwCameraSetRaster(camera, raster);
        RwCameraBeginUpdate(camera);
        RwRenderStateSet(rwRENDERSTATETEXTURERASTER, copy);
        RwRenderStateSet(rwRENDERSTATEVERTEXALPHAENABLE, 0);
        // The triangle starts at 100, outside the 64 by 64 corner, so that it does not get into
        // the next copy.
        const RwIm2DVertex triangle[] = {{100, 100}, {200, 100}, {100, 200}};
        RwIm2DRenderPrimitive(rwPRIMTYPETRILIST, triangle, 3);
        RwCameraEndUpdate(camera);
        expect(110, 110, wanted);
    };
    expectCopy({200, 200, 200});
    clear({10, 20, 30, 70});
    // This format takes the alpha, 70 in the clear above, and again it comes out as grey.
    RwGameCubeCameraTextureFlushWithCopyFormat(copy, GX_CTF_A8);
    expect(5, 5, {10, 20, 30});  // the armed clear was spent
    expectCopy({70, 70, 70});
    RwGameCubeCameraTextureFlushWithCopyFormat(copy, GX_CTF_RGBA8);
    expectCopy({10, 20, 30});
    RwGameCubeSetCopyClear(false);
    // expectCopy left this raster in the render state. Destroying it must also take it out there,
    // or later drawing would use a raster that is gone.
    RwRasterDestroy(copy);
    void* current;
    RwRenderStateGet(rwRENDERSTATETEXTURERASTER, &current);
    EXPECT_EQ(current, nullptr);
}

TEST_F(SceneDrawingTest, TextOfTheDevelopers) {
    const RwRGBA fore{255, 255, 255, 255}, back{0, 0, 0, 128};
    RtCharset* charset = RtCharsetCreate(&fore, &back);
    Draw();
    RwCameraBeginUpdate(camera);
    for (int line = 0; line < 3; ++line) {
        std::string text;
        // Three lines of 32 letters, from the space on, cover the codes 32 to 127.
        for (int letter = 0; letter < 32; ++letter) text += char(' ' + line * 32 + letter);
        RtCharsetPrint(charset, text.c_str(), 8, 8 + 14 * line);
    }
    RtCharsetPrint(charset, "Frames Per Second 30", 8, 64);
    // The flush has to come before the update ends, so that letters still waiting are drawn with
    // this camera.
    RtCharsetFlush(charset);
    RwCameraEndUpdate(camera);
    expectPicture("Text", 280, 90);
    RtCharsetDestroy(charset);
}

}  // namespace
