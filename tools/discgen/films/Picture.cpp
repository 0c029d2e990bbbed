/*
 * Packs painted canvases into integer pixels and lays them over a picture. Colours leave floating
 * point in the constructor of Piece; from there on blending works in shares of 256. Draw chooses
 * between a copy at whole pixels and a search from the picture back into the piece. What is drawn
 * covers what earlier calls left, so the back has to come first.
 */
#include "tools/discgen/films/Picture.h"

#include <algorithm>
#include <cmath>

#include "platform/rw/math/RwRGBA.h"

namespace discgen {

namespace {

// With 256 as the whole, a shift by 8 divides, and a full share gives a colour back unchanged. The
// mask leaves 8 free bits above each byte, enough for 255 * 256 = 65280.
constexpr uint32_t kWholeShare = 256, kEvenBytes = 0x00FF00FF;

// Two bytes at a time.
uint32_t Blend(uint32_t from, uint32_t to, uint32_t share) {
    const uint32_t rest = kWholeShare - share;
    const uint32_t even = (from & kEvenBytes) * rest + (to & kEvenBytes) * share;
    // These bytes are multiplied 8 bits below their place, so the products need no shift back.
    // Going from 0 to 200 at share 128 gives 25600, whose upper byte is 100.
    const uint32_t odd = (from >> 8 & kEvenBytes) * rest + (to >> 8 & kEvenBytes) * share;
    return (even >> 8 & kEvenBytes) | (odd & ~kEvenBytes);
}

// No byte spills into the next while the colours in `above` don't exceed its opacity. At opacity
// 255 `below` keeps 1 part of 256, which rounds down to nothing.
uint32_t Cover(uint32_t below, uint32_t above) { return above + Blend(below, 0, above >> 24); }

}  // namespace

Lay Lay::On(const Lay& below) const {
    // Directions must not be shifted, so `turn` is `below` without its place.
    const Lay turn{{0, 0}, below.right, below.down};
    return {below(at), turn(right), turn(down), opacity * below.opacity};
}

Piece::Piece(const Canvas& canvas, RwV2d heldAt)
    : width(canvas.GetWidth() + 2),
      height(canvas.GetHeight() + 2),
      pin{heldAt.x + 1, heldAt.y + 1},
      pixels(static_cast<size_t>(width) * height) {
    for (int y = 0; y < canvas.GetHeight(); ++y) {
        for (int x = 0; x < canvas.GetWidth(); ++x) {
            const RwRGBA colour = RwRGBAFromRwRGBAReal(canvas.At(x, y));
            const auto covered = [&](uint32_t value) { return value * colour.alpha / 255; };
            // Rounding down keeps the colours within the opacity, as Cover needs: red 200 at
            // opacity 128 becomes 100.
            pixels[static_cast<size_t>(y + 1) * width + x + 1] =
                covered(colour.red) | covered(colour.green) << 8 | covered(colour.blue) << 16 | covered(255) << 24;
        }
    }
}

// Scenery is large and only slides: it goes by whole pixels, which costs a fifth.
void Picture::Draw(const Piece& piece, const Lay& lay) {
    const auto opacity = static_cast<uint32_t>(std::clamp(lay.opacity, 0.0f, 1.0f) * kWholeShare);
    if (opacity == 0) return;
    if (lay.right.x != 1 || lay.right.y != 0 || lay.down.x != 0 || lay.down.y != 1)
        return DrawTurned(piece, lay, opacity);
    DrawUpright(piece, static_cast<int>(std::lround(lay.at.x - piece.pin.x)),
                static_cast<int>(std::lround(lay.at.y - piece.pin.y)), opacity);
}

void Picture::DrawUpright(const Piece& piece, int left, int top, uint32_t opacity) {
    const int first = std::max(left, 0), count = std::min(left + piece.width, kWidth) - first;
    for (int y = std::max(top, 0); count > 0 && y < std::min(top + piece.height, kHeight); ++y) {
        // A piece 20 wide at left -5 has first 0 and count 15, and is read from its column 5.
        const uint32_t* __restrict from = &piece.pixels[static_cast<size_t>(y - top) * piece.width + first - left];
        uint32_t* __restrict to = &m_pixels[y * kWidth + first];
        if (opacity == kWholeShare) {
            for (int x = 0; x < count; ++x) to[x] = Cover(to[x], from[x]);
        } else {
            for (int x = 0; x < count; ++x) to[x] = Cover(to[x], Blend(0, from[x], opacity));
        }
    }
}

void Picture::DrawTurned(const Piece& piece, const Lay& lay, uint32_t opacity) {
    // Negative for a mirrored piece, which the inverse below handles too; near 0 it can't be
    // divided by.
    const float area = lay.right.x * lay.down.y - lay.right.y * lay.down.x;
    if (std::abs(area) < 1e-4f) return;  // seen from its edge
    const auto width = static_cast<float>(piece.width), height = static_cast<float>(piece.height);
    RwV2d low{kWidth, kHeight}, high{0, 0};
    for (const RwV2d corner : {RwV2d{0, 0}, {width, 0}, {0, height}, {width, height}}) {
        const RwV2d point = lay({corner.x - piece.pin.x, corner.y - piece.pin.y});
        low = {std::clamp(point.x, 0.0f, low.x), std::clamp(point.y, 0.0f, low.y)};
        high = {std::clamp<float>(point.x + 1, high.x, kWidth), std::clamp<float>(point.y + 1, high.y, kHeight)};
    }
    // The inverse of `lay`, whose place is subtracted before the call. The half pixel puts whole
    // numbers on the centres of the piece's pixels.
    const Lay back{{piece.pin.x - 0.5f, piece.pin.y - 0.5f},
                   {lay.down.y / area, -lay.right.y / area},
                   {-lay.down.x / area, lay.right.x / area}};
    for (int y = static_cast<int>(low.y); y < static_cast<int>(high.y); ++y) {
        for (int x = static_cast<int>(low.x); x < static_cast<int>(high.x); ++x) {
            const RwV2d from = back({static_cast<float>(x) + 0.5f - lay.at.x, static_cast<float>(y) + 0.5f - lay.at.y});
            if (from.x < 0 || from.y < 0 || from.x >= width - 1 || from.y >= height - 1) continue;
            // Eight bits of fraction: 3.25 becomes 832, which is pixel 3 with a share of 64 for
            // its neighbour.
            const auto u = static_cast<int>(from.x * kWholeShare), v = static_cast<int>(from.y * kWholeShare);
            const uint32_t* above = &piece.pixels[static_cast<size_t>(v >> 8) * piece.width + (u >> 8)];
            const uint32_t* below = above + piece.width;
            if ((above[0] | above[1] | below[0] | below[1]) == 0) continue;
            const uint32_t colour =
                Blend(Blend(above[0], above[1], u & 255), Blend(below[0], below[1], u & 255), v & 255);
            uint32_t& pixel = m_pixels[y * kWidth + x];
            pixel = Cover(pixel, Blend(0, colour, opacity));
        }
    }
}

}  // namespace discgen
