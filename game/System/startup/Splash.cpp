#include "game/System/startup/Splash.h"

#include <memory>
#include <utility>

#include "game/QuorveFrameWork/Files/FileSystem.h"
#include "game/System/Types/MenuPainter.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/UI/Hud/Loading/PictureFile.h"
#include "platform/host/host.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/materials/RwRaster.h"

static RwRaster* s_splash = nullptr;

static RwRaster* ReadPicture(const char* name) {
    uint32_t size = 0;
    const std::unique_ptr<char[]> file(RWS::FileSystem::LoadFile(name, &size));
    return file ? HUD::ReadPictureFile({reinterpret_cast<const uint8_t*>(file.get()), size}) : nullptr;
}

static void ShowIcon() {
    RwRaster* icon = ReadPicture("Icon.img");
    if (!icon) return;
    const std::vector<RwRGBA> pixels = RwRasterGetPixels(icon, 0);
    host::window().setIcon(&pixels[0].red, RwRasterGetWidth(icon), RwRasterGetHeight(icon));
    RwRasterDestroy(icon);
}

void ShowSplash() {
    ShowIcon();
    s_splash = ReadPicture("Splash.img");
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
