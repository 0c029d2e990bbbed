// The engine's device that draws with the graphics chip.
#include <algorithm>
#include <optional>
#include <utility>

#include "platform/gx/gx.h"
#include "platform/host/host.h"
#include "platform/rw/core/RwMetrics.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/draw/RwDevice.h"
#include "platform/rw/draw/RwGameCube.h"
#include "platform/rw/draw/RwRenderState.h"
#include "platform/rw/materials/RwRaster.h"
#include "platform/rw/pipe/Draw.h"
#include "platform/rw/pipe/RxTexture.h"
#include "platform/rw/pipe/Transform.h"

void (*RwGameCubeShowCallBack)() = nullptr;

namespace {

// While this is set, Clear touches no pixels and only records what the next copy or show is to
// clear.
bool s_armsClears = false;
// Holds one request: a second clear before the copy replaces the first.
std::optional<gx::Clear> s_armedClear;

// A camera draws into the corner of the frame buffer that is as large as its raster.
gx::Rect RectOf(const RwRaster* raster) {
    const gx::Rect whole{0, 0, gx::kFrameWidth, gx::kFrameHeight};
    // Width and height are capped at those of the frame buffer; a camera without a raster gets the
    // whole frame.
    return raster ? gx::Rect{raster->offsetX, raster->offsetY, std::min(raster->width, whole.width),
                             std::min(raster->height, whole.height)}
                  : whole;
}

// The last two numbers bring depth to -1 at the near plane and 1 at the far one. With near 1 and
// far 101, depth is 0.01 and the parallel pair is -0.02 and -1.02: z = -1 gives -1, z = -101 gives
// 1. The perspective pair is -1.02 and -2.02, and dividing by -z gives the same ends. The planes
// must differ, as their distance is a divisor.
GXProjection ProjectionOf(const RwCamera& camera) {
    const RwReal near = camera.nearPlane, far = camera.farPlane, depth = 1 / (far - near);
    const RwV2d& scale = camera.recipViewWindow;
    if (camera.projection == rwPARALLEL) {
        return {GX_ORTHOGRAPHIC, scale.x, 0, scale.y, 0, -2 * depth, -(far + near) * depth};
    }
    return {GX_PERSPECTIVE, scale.x, 0, scale.y, 0, -(far + near) * depth, -2 * far * near * depth};
}

bool BeginUpdate(RwCamera* camera) {
    const gx::Rect rect = RectOf(camera->raster);
    GXSetViewport(rect);
    GXSetScissor(rect);
    GXSetProjection(ProjectionOf(*camera));
    RxSetView(*camera);
    // The camera sets only the range of the fog; type and colour stay those of the current state.
    const GXFog& fog = gx::state().fog;
    GXSetFog(fog.type, camera->fogPlane, camera->farPlane, fog.color);
    return true;
}

void Clear(RwCamera* camera, const RwRGBA& colour, RwUInt32 planes) {
    const gx::Clear clear{(planes & rwCAMERACLEARIMAGE) != 0,
                          (planes & rwCAMERACLEARZ) != 0,
                          {colour.red, colour.green, colour.blue, colour.alpha}};
    if (s_armsClears) {
        s_armedClear = clear;
    } else {
        gx::clear(RectOf(camera->raster), clear);
    }
}

// For a copy to clear behind itself, once.
std::optional<gx::Clear> TakeArmedClear() { return std::exchange(s_armedClear, std::nullopt); }

// The callback runs before the armed clear is taken. A clear that it arms still goes with this
// show, and a texture copy that it makes uses up the one armed before.
void _rwDlRasterShowRaster(RwRaster*) {
    if (RwGameCubeShowCallBack) {
        RwGameCubeShowCallBack();
    }
    const std::optional<gx::Clear> clear = TakeArmedClear();
    gx::show(clear ? &*clear : nullptr);
    *RwEngineGetMetrics() = {};
}

}  // namespace

void RwStartGraphics() {
    static constexpr RwDevice kDevice{
        BeginUpdate, [](RwCamera*) { gx::cameraEnds(); }, Clear, _rwDlRasterShowRaster, RxDrawAtomic, RxDrawSector};
    // Without a GL context no device is set, and the render states are left alone.
    if (host::window().gl) {
        RwSetDevice(&kDevice);
        RwRenderStateSetDefaults();
    }
}

// Disarming doesn't drop a clear that is already recorded; the next copy or show still takes it.
void RwGameCubeSetCopyClear(bool armed) { s_armsClears = armed; }

void RwGameCubeCameraTextureFlushWithCopyFormat(RwRaster* raster, GXCopyFormat format) {
    // The raster must not be null, since a null one has no texture to refer to.
    gx::Texture& texture = *RxRasterGetTexture(raster);
    // RGBA8 undoes the spreading that an earlier copy may have set on this texture. R8 spreads
    // red, and all other formats spread alpha.
    if (format == GX_CTF_RGBA8) {
        texture.spreadNothing();
    } else {
        texture.spread(format == GX_CTF_R8 ? GX_CH_RED : GX_CH_ALPHA);
    }
    const std::optional<gx::Clear> clear = TakeArmedClear();
    gx::copy(RectOf(raster), texture, false, clear ? &*clear : nullptr);
}
