#include "platform/host/SystemPointer.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <vector>

#include "platform/host/Modules.h"
#include "platform/host/host.h"

namespace host {
namespace {

struct {
    SDL_Cursor* cursor = nullptr;  // null also when the system has refused what follows
    std::vector<uint8_t> pixels;
    int width = 0, height = 0;  // in the system's units
    int64_t lastFrame = 0;
} s_pointerPicture;

SDL_Cursor* makeCursor(const PointerPicture& picture, int width, int height) {
    SDL_Surface* source =
        SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint8_t*>(picture.pixels.data()), picture.width, picture.height,
                                           32, 4 * picture.width, SDL_PIXELFORMAT_RGBA32);
    SDL_Surface* scaled = SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGBA32);
    const bool made = source && scaled && SDL_SoftStretchLinear(source, nullptr, scaled, nullptr) == 0;
    SDL_Cursor* cursor = made ? SDL_CreateColorCursor(scaled, 0, 0) : nullptr;
    SDL_FreeSurface(source);
    SDL_FreeSurface(scaled);
    return cursor;
}

}  // namespace

bool pointWith(const PointerPicture& picture) {
    if (!mousePoints()) return false;
    const auto origin = placeInPicture(0, 0), unit = placeInPicture(1, 1);
    const int width = int(std::lround(picture.across / (unit.first - origin.first)));
    const int height = int(std::lround(picture.down / (unit.second - origin.second)));
    auto& shown = s_pointerPicture;
    if (width != shown.width || height != shown.height || !std::ranges::equal(picture.pixels, shown.pixels)) {
        dropPointerPicture();
        shown = {makeCursor(picture, width, height), {picture.pixels.begin(), picture.pixels.end()}, width, height};
        if (shown.cursor) SDL_SetCursor(shown.cursor);
    }
    shown.lastFrame = frame() + 1;
    return shown.cursor != nullptr;
}

bool keepPointerPicture() {
    if (frame() > s_pointerPicture.lastFrame) dropPointerPicture();
    return s_pointerPicture.cursor != nullptr;
}

// The arrow comes back by itself.
void dropPointerPicture() {
    if (s_pointerPicture.cursor) SDL_FreeCursor(s_pointerPicture.cursor);
    s_pointerPicture = {};
}

}  // namespace host
