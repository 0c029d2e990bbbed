// Pieces of painted paper, and the picture of a film that they are laid on. Pixels go right and down.
//
// A film has a thousand pictures, so these are plain bytes: red from the lowest one up, multiplied by the opacity in
// the highest.
#pragma once

#include <cstdint>
#include <vector>

#include "tools/discgen/paint/Canvas.h"

namespace discgen {

// From a piece's own pixels, counted from its pin, to those of what it lies on.
struct Lay {
    RwV2d operator()(RwV2d point) const {
        return {at.x + right.x * point.x + down.x * point.y, at.y + right.y * point.x + down.y * point.y};
    }
    Lay On(const Lay& below) const;

    RwV2d at{0, 0}, right{1, 0}, down{0, 1};
    float opacity = 1;
};

struct Piece {
    Piece(const Canvas& canvas, RwV2d heldAt);

    int width, height;  // with a clear rim of one pixel
    RwV2d pin;
    std::vector<uint32_t> pixels;
};

class Picture {
public:
    static constexpr int kWidth = 640, kHeight = 352;

    void Draw(const Piece& piece, const Lay& lay);
    const std::vector<uint32_t>& GetPixels() const { return m_pixels; }

private:
    void DrawUpright(const Piece& piece, int left, int top, uint32_t opacity);
    void DrawTurned(const Piece& piece, const Lay& lay, uint32_t opacity);

    std::vector<uint32_t> m_pixels = std::vector<uint32_t>(kWidth * kHeight);
};

}  // namespace discgen
