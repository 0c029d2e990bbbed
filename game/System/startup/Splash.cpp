#include "game/System/startup/Splash.h"

#include <utility>

#include "game/QuorveFrameWork/Files/FileSystem.h"
#include "game/System/Types/MenuPainter.h"
#include "game/System/mainloop/MainLoop.h"
#include "platform/rw/core/RwStream.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/materials/RwImage.h"
#include "platform/rw/materials/RwRaster.h"

static RwRaster* s_splash = nullptr;

// Behind the format's number lies the engine's image chunk.
static RwImage* ReadImage(RwStream* stream) {
    RwInt32 format;
    RwUInt32 length, version;
    const bool found = RwStreamReadInt32(stream, &format, sizeof format) && format == 0 &&
                       RwStreamFindChunk(stream, kRwImageChunk, &length, &version);
    return found ? RwImageStreamRead(stream) : nullptr;
}

static RwRaster* MakeRaster(const RwImage* image) {
    RwInt32 width, height, depth, flags;
    if (!RwImageFindRasterFormat(image, rwRASTERTYPETEXTURE, &width, &height, &depth, &flags)) return nullptr;
    RwRaster* raster = RwRasterCreate(width, height, depth, flags);
    if (raster) RwRasterSetFromImage(raster, image);
    return raster;
}

void ShowSplash() {
    RwStream* file = RWS::FileSystem::Open("Splash.img");
    if (!file) return;
    if (RwImage* image = ReadImage(file)) {
        s_splash = MakeRaster(image);
        RwImageDestroy(image);
    }
    RWS::FileSystem::Close(file);

    RwCamera* camera = RWS::MainLoop::GetUpdateData()->Camera;
    if (!s_splash || !RwCameraBeginUpdate(camera)) return;
    {
        MenuPainter painter;
        DrawSplash(painter);
    }
    RwCameraEndUpdate(camera);
    RwRasterShowRaster(RwCameraGetRaster(camera));
}

// It was painted for the wide screen; a narrow one shows its middle.
bool DrawSplash(MenuPainter& painter) {
    constexpr float kWidth = MenuPainter::kHeight * 16 / 9;
    if (s_splash) painter.Picture(s_splash, {(MenuPainter::GetWidth() - kWidth) / 2, 0, kWidth, MenuPainter::kHeight});
    return s_splash != nullptr;
}

void DestroySplash() {
    if (s_splash) RwRasterDestroy(std::exchange(s_splash, nullptr));
}
