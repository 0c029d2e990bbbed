// What the console showed its picture from, for those who still read it.
#include <array>
#include <vector>

#include "game/System/Core/Build.h"
#include "libs/Quorve/Graphics/bravelplatform.h"
#include "platform/gx/gx.h"
#include "platform/rw/draw/RwGameCube.h"

namespace {

constexpr int kWidth = 640, kHeight = 480;

using Surface = std::array<uint8_t, kWidth * kHeight * 2>;
Surface& SurfaceAt(int index) {
    static std::vector<Surface> surfaces(2);
    return surfaces[static_cast<size_t>(index)];
}

RwBravelScreenshots s_screenshots;
int s_next = 0;

uint8_t Mix(const uint8_t* rgb, int r, int g, int b, int base) {
    return static_cast<uint8_t>(base + (r * rgb[0] + g * rgb[1] + b * rgb[2] + 128) / 256);
}

// Two pixels share their colour, taken from the first.
void CopyPicture(Surface& surface) {
    std::vector<uint8_t> rgb(kWidth * kHeight * 3);
    gx::readPixels({0, 0, kWidth, kHeight}, rgb.data());
    const uint8_t* pixel = rgb.data();
    for (size_t i = 0; i < surface.size(); i += 4, pixel += 6) {
        surface[i] = Mix(pixel, 66, 129, 25, 16);
        surface[i + 1] = Mix(pixel, -38, -74, 112, 128);
        surface[i + 2] = Mix(pixel + 3, 66, 129, 25, 16);
        surface[i + 3] = Mix(pixel, 112, -94, -18, 128);
    }
}

void ServeScreenshots() {
    static uint8_t workingBuffer[8192];
    Surface& surface = SurfaceAt(s_next);
    s_screenshots.service(surface.data(), workingBuffer, sizeof workingBuffer);
    if (s_screenshots.isConnected()) {
        CopyPicture(surface);
    }
    s_next = 1 - s_next;
}

}  // namespace

void* RwBravelRVLGetXFB(RwInt32 index) {
    return kDebug && (index == 0 || index == 1) ? SurfaceAt(index).data() : nullptr;
}

void RwBravelRVLSetScreenshots(const RwBravelScreenshots& screenshots) {
    s_screenshots = screenshots;
    RwGameCubeShowCallBack = kDebug && screenshots.service ? ServeScreenshots : nullptr;
}
