// A scene with its picture.
#pragma once

#include "platform/rw/draw/RwDevice.h"
#include "tests/Scene.h"
#include "tests/platform/GraphicsFixture.h"

// Draws a Scene into the fixture's frame buffer. GraphicsFixture stands first among the bases, so
// the host runs before the scene is built and the device is started; the destructor takes the
// device away while both still exist.
class SceneFixture : public GraphicsFixture, protected Scene {
protected:
    SceneFixture() { RwStartGraphics(); }
    ~SceneFixture() override { RwSetDevice(nullptr); }

    // Everything in the world, through the callbacks.
    void Draw() {
        const RwRGBA sky{40, 60, 90, 255};
        RwCameraClear(camera, &sky, rwCAMERACLEARIMAGE | rwCAMERACLEARZ);
        ASSERT_TRUE(RwCameraBeginUpdate(camera));
        // Returning the sector keeps the walk going; a null would end it.
        const auto draw = [](RpWorldSector* sector, void*) {
            EXPECT_TRUE(RpWorldSectorRender(sector));
            return sector;
        };
        RpWorldForAllWorldSectorsInFrustum(world, camera, draw, nullptr);
        for (RpAtomic* atomic : world->atomics) RpAtomicRender(atomic);
        RwCameraEndUpdate(camera);
    }
};
