// A picture in place of the system's arrow. The system moves it with the mouse at once; what the game draws trails by
// a frame and more.
#pragma once

#include <cstdint>
#include <span>

namespace host {

struct PointerPicture {
    std::span<const uint8_t> pixels;  // r, g, b, a, in rows from the top; the first one is the tip
    int width, height;
    float across, down;  // the parts of the game's picture that it covers
};

// Lasts for this frame and the next. False when it isn't the mouse that moves the first remote's pointer, or the system
// takes no pictures: then the caller draws it.
bool pointWith(const PointerPicture& picture);

}  // namespace host
