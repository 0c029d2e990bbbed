/*
 * Runs the drawing calls with the host's drawing switched off and checks that they still return
 * what callers expect, while no geometry instance and no texture is made. The order is that of a
 * real frame: start the host and the graphics, build a scene, clear, begin, draw, end, copy and
 * show.
 */
#include <gtest/gtest.h>

#include "platform/host/host.h"
#include "platform/rw/draw/RwDevice.h"
#include "platform/rw/draw/RwGameCube.h"
#include "platform/rw/draw/RwIm2D.h"
#include "platform/rw/draw/RwIm3D.h"
#include "platform/rw/draw/RwRenderState.h"
#include "tests/Scene.h"

namespace {

// Without a picture the game goes its usual way: cameras begin, callbacks run, everything says that it was drawn.
TEST(SceneNoDrawTest, EverythingWorksAndNothingIsMade) {
    host::Options options;
    options.draw = false;
    options.virtualTime = true;
    options.nand = testing::TempDir();
    host::start(options);
    // The window belongs to the whole process, so once another test has opened it this case cannot
    // be tried.
    if (host::window().gl) GTEST_SKIP() << "an earlier test has opened the window";
    RwStartGraphics();
    Scene scene;
    RpAtomic* box =
        scene.Place(Scene::MakeGeometry(Scene::BoxMesh(1), Scene::MakeMaterial({})), Scene::FrameAt({0, 0, 5}));
    const RwRGBA black{};
    RwCameraClear(scene.camera, &black, rwCAMERACLEARIMAGE);
    ASSERT_TRUE(RwCameraBeginUpdate(scene.camera));
    EXPECT_EQ(RpAtomicRender(box), box);
    EXPECT_TRUE(RpWorldSectorRender(scene.world->sectors[0].get()));
    // The render calls above reported success, yet nothing was prepared for the chip.
    EXPECT_FALSE(box->geometry->instance);
    RwRenderStateSet(rwRENDERSTATETEXTURERASTER, scene.raster);
    const RwIm2DVertex corners[3];
    EXPECT_TRUE(RwIm2DRenderPrimitive(rwPRIMTYPETRILIST, corners, 3));
    EXPECT_FALSE(scene.raster->texture);
    const RwIm3DVertex places[3];
    // Unlike the 2D call this one says no, so a caller that checks the result leaves out the
    // primitives that would follow.
    EXPECT_FALSE(RwIm3DTransform(places, 3, nullptr, rwIM3D_VERTEXXYZ));
    RwCameraEndUpdate(scene.camera);
    RwRaster* copy = RwRasterCreate(8, 8, 32, rwRASTERTYPECAMERATEXTURE);
    RwGameCubeCameraTextureFlushWithCopyFormat(copy, GX_CTF_RGBA8);
    RwRasterDestroy(copy);
    RwRasterShowRaster(scene.raster);
    RwSetDevice(nullptr);
}

}  // namespace
