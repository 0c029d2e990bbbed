// A picture on the chip, for the combiner to read or for a piece of the frame buffer to be copied into.
#pragma once

#include <array>

#include "platform/gx/GXState.h"

namespace gx {

class Texture {
public:
    // Levels of detail halve their size down to 1. The texels are undefined until they are loaded or copied into.
    Texture(GXTexFmt format, int width, int height, int levels = 1);
    ~Texture();
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;

    // All texels of one level, rows from the top. GX_TF_RGBA8: 4 bytes each; GX_TF_I8: 1, read as all four components;
    // GX_TF_CMPR: blocks as decodeBlocks takes them.
    void load(int level, const uint8_t* texels);
    // From now on all four components of an rgba8 texture read as this one, or as themselves again.
    void spread(GXTevColorChan component);
    void spreadNothing();

    // For copies: each texel is scale x scale to OpenGL, until the next load. A change leaves all of them undefined.
    void setScale(int scale);

    int width() const { return m_width; }
    int height() const { return m_height; }
    unsigned name() const { return m_name; }  // OpenGL's; 0 without a picture

private:
    void swizzle(const std::array<int, 4>& components);

    GXTexFmt m_format;
    int m_width, m_height, m_levels;
    int m_scale = 0;
    unsigned m_name = 0;
};

// Blocks of 4 x 4 texels, row by row, to 4 bytes a texel. A block holds two 16-bit colours (5, 6 and 5 bits,
// little-endian) and 2 bits a texel, the first texel in the lowest: one of the colours or of two between them; when the
// first colour isn't the larger number, half way between them or transparent.
void decodeBlocks(const uint8_t* blocks, int width, int height, uint8_t* rgba);

}  // namespace gx
