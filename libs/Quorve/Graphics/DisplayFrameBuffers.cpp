// What the console showed its picture from, for those who still read it.
#include <array>
#include <vector>

#include "game/System/Core/Build.h"
#include "libs/Quorve/Graphics/DebugOutput.h"
#include "libs/Quorve/Graphics/bravelplatform.h"
#include "platform/gx/gx.h"
#include "platform/rw/draw/RtCharset.h"
#include "platform/rw/draw/RwGameCube.h"

namespace {

constexpr int kWidth = 640, kHeight = 480;

using Surface = std::array<uint8_t, kWidth * kHeight * 2>;
// Both surfaces come into being, zeroed, at the first call, 614400 bytes each. Callers check
// kDebug first, so other builds never allocate them. The index isn't checked and must be 0 or 1.
Surface& SurfaceAt(int index) {
    static std::vector<Surface> surfaces(2);
    return surfaces[static_cast<size_t>(index)];
}

RwBravelScreenshots s_screenshots;
int s_next = 0;

// The weights are in 256ths, and 128 rounds. White gives (220 * 255 + 128) / 256 = 219, plus 16 is
// 235; black stays at 16. The weights of either difference add up to 0, so any grey gives 128.
uint8_t Mix(const uint8_t* rgb, int r, int g, int b, int base) {
    return static_cast<uint8_t>(base + (r * rgb[0] + g * rgb[1] + b * rgb[2] + 128) / 256);
}

// Two pixels share their colour: the first of them holds one difference, the second the other.
void PutPixel(Surface& surface, size_t index, const uint8_t* rgb) {
    surface[2 * index] = Mix(rgb, 66, 129, 25, 16);
    surface[2 * index + 1] = index % 2 ? Mix(rgb, 112, -94, -18, 128) : Mix(rgb, -38, -74, 112, 128);
}

void CopyPicture(Surface& surface) {
    std::vector<uint8_t> rgb(kWidth * kHeight * 3);
    gx::readPixels({0, 0, kWidth, kHeight}, rgb.data());
    for (size_t i = 0; i < kWidth * kHeight; ++i) PutPixel(surface, i, &rgb[3 * i]);
}

void PutOnBoth(int x, int y, const RwRGBA& colour) {
    // Must come before the index is worked out: x = -1 in row 1 would otherwise land on pixel 639,
    // the end of row 0.
    if (!kDebug || x < 0 || x >= kWidth || y < 0 || y >= kHeight) return;
    const uint8_t rgb[] = {colour.red, colour.green, colour.blue};
    for (int index : {0, 1}) PutPixel(SurfaceAt(index), static_cast<size_t>(y * kWidth + x), rgb);
}

void ServeScreenshots() {
    static uint8_t workingBuffer[8192];
    Surface& surface = SurfaceAt(s_next);
    // Serves what this surface got two calls ago, as the surfaces take turns; the new picture is
    // copied only afterwards, and only for a connected reader.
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

void DebugOutput::Setup(const RwRGBA& colour) {
    for (int i = 0; i < kWidth * kHeight; ++i) PutOnBoth(i % kWidth, i / kWidth, colour);
}

void DebugOutput::Print(const RwRGBA& colour, int x, int y, const char* text) {
    // A line break isn't treated specially: each character moves one cell to the right.
    for (; *text; ++text, x += kRtCharsetWidth) {
        for (int down = 0; down < kRtCharsetHeight; ++down) {
            for (int right = 0; right < kRtCharsetWidth; ++right) {
                if (RtCharsetHasPixel(*text, right, down)) PutOnBoth(x + right, y + down, colour);
            }
        }
    }
}
