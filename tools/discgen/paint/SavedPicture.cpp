/*
 * Packs a canvas into 16-bit pixels, big end first, square after square from the top left, so both
 * sides must be multiples of 4.
 */
#include "tools/discgen/paint/SavedPicture.h"

#include "tools/assets/Bytes.h"

namespace discgen {

std::vector<uint8_t> MakeSavedPicture(const Canvas& canvas) {
    constexpr int kSquare = 4;
    constexpr uint16_t kOpaque = 0x8000;
    const std::vector<RwRGBA> pixels = canvas.GetBytes();
    assets::Bytes bytes;
    for (int top = 0; top < canvas.GetHeight(); top += kSquare) {
        for (int left = 0; left < canvas.GetWidth(); left += kSquare) {
            for (int i = 0; i < kSquare * kSquare; ++i) {
                const int x = left + i % kSquare, y = top + i / kSquare;
                const RwRGBA& c = pixels[static_cast<size_t>(y) * canvas.GetWidth() + x];
                // Five bits of each colour stay and the top bit is set: red 255, green 0, blue 8
                // become 0xFC01.
                bytes.U16BE(static_cast<uint16_t>(kOpaque | c.red >> 3 << 10 | c.green >> 3 << 5 | c.blue >> 3));
            }
        }
    }
    return bytes.Take();
}

}  // namespace discgen
