/*
 * Creates OpenGL textures, fills their levels and changes how their components are read. Storage
 * is allocated by setScale, which the constructor calls once and load calls again to return to the
 * plain size before it uploads. Compressed blocks are decoded to RGBA8 on the way, so OpenGL sees
 * only one or four bytes a texel. Without a device the name stays 0 and the methods that would
 * touch OpenGL return early.
 */
#include "platform/gx/Texture.h"

#include <algorithm>
#include <vector>

#include "platform/gx/Device.h"
#include "platform/gx/gx.h"

namespace gx {
namespace {

void expand(uint16_t color, uint8_t* rgba) {
    // The upper bits are repeated below, so that the full range is reached: of 5 bits, 31 becomes
    // 255 and 16 becomes 132.
    const int r = color >> 11, g = color >> 5 & 63, b = color & 31;
    rgba[0] = uint8_t(r << 3 | r >> 2);
    rgba[1] = uint8_t(g << 2 | g >> 4);
    rgba[2] = uint8_t(b << 3 | b >> 2);
    rgba[3] = 255;
}

// The four colours that a block's texels choose from.
void makePalette(const uint8_t* block, uint8_t palette[4][4]) {
    const uint16_t first = uint16_t(block[0] | block[1] << 8), second = uint16_t(block[2] | block[3] << 8);
    expand(first, palette[0]);
    expand(second, palette[1]);
    for (int i = 0; i < 4; ++i) {
        const int a = palette[0][i], b = palette[1][i];
        // The packed 16-bit numbers are compared, not the expanded colours. The loop includes
        // alpha, so in the second case the last colour is 0 in all four components.
        palette[2][i] = uint8_t(first > second ? (2 * a + b) / 3 : (a + b) / 2);
        palette[3][i] = uint8_t(first > second ? (a + 2 * b) / 3 : 0);
    }
}

}  // namespace

void decodeBlocks(const uint8_t* block, int width, int height, uint8_t* rgba) {
    uint8_t palette[4][4];
    for (int top = 0; top < height; top += 4) {
        // A block at the edge is whole in the input even if the picture ends inside it: a width of
        // 6 reads two blocks a row and drops the last two columns of the second.
        for (int left = 0; left < width; left += 4, block += 8) {
            makePalette(block, palette);
            for (int y = top; y < std::min(top + 4, height); ++y) {
                for (int x = left; x < std::min(left + 4, width); ++x) {
                    // One byte for each row of the block follows the two colours; the third texel
                    // of a row is in bits 4 and 5.
                    const uint8_t* color = palette[block[4 + y - top] >> 2 * (x - left) & 3];
                    std::copy(color, color + 4, rgba + (size_t(y) * width + x) * 4);
                }
            }
        }
    }
}

Texture::Texture(GXTexFmt format, int width, int height, int levels)
    : m_format(format), m_width(width), m_height(height), m_levels(levels) {
    if (!Device::get()) return;
    glGenTextures(1, &m_name);
    // m_scale begins at 0, so this call does allocate. It also leaves the texture open for the
    // parameter below.
    setScale(1);
    // OpenGL would otherwise expect a full chain of levels and treat the texture as incomplete.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, levels - 1);
    if (format == GX_TF_I8) spread(GX_CH_RED);
}

void Texture::setScale(int scale) {
    if (!m_name || scale == m_scale) return;
    m_scale = scale;
    Device::get()->openTexture(m_name);
    const bool intensity = m_format == GX_TF_I8;
    for (int level = 0; level < m_levels; ++level) {
        glTexImage2D(GL_TEXTURE_2D, level, intensity ? GL_R8 : GL_RGBA8, std::max(m_width * scale >> level, 1),
                     std::max(m_height * scale >> level, 1), 0, intensity ? GL_RED : GL_RGBA, GL_UNSIGNED_BYTE,
                     nullptr);
    }
}

void Texture::spread(GXTevColorChan component) {
    // OpenGL's constants for red, green, blue and alpha follow one another, so the component
    // serves as an offset.
    const GLint all = GL_RED + component;
    swizzle({all, all, all, all});
}

void Texture::spreadNothing() { swizzle({GL_RED, GL_GREEN, GL_BLUE, GL_ALPHA}); }

void Texture::swizzle(const std::array<int, 4>& components) {
    if (!m_name) return;
    Device::get()->openTexture(m_name);
    glTexParameteriv(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_RGBA, components.data());
}

Texture::~Texture() {
    // The loaded objects hold plain pointers to textures. This comes before the check of the name
    // because a texture without one can be loaded too.
    for (GXTexObj& object : state().map) {
        if (object.texture == this) object.texture = nullptr;
    }
    if (!m_name) return;
    // OpenGL may give the freed name to a later texture, so the device must drop it first.
    Device::get()->forgetTexture(m_name);
    glDeleteTextures(1, &m_name);
}

void Texture::load(int level, const uint8_t* texels) {
    if (!m_name) return;
    // A copy may have left larger storage, and the texels would then fill only a corner of it.
    setScale(1);
    Device::get()->openTexture(m_name);
    const int width = std::max(m_width >> level, 1), height = std::max(m_height >> level, 1);
    std::vector<uint8_t> decoded;
    if (m_format == GX_TF_CMPR) {
        decoded.resize(size_t(width) * height * 4);
        decodeBlocks(texels, width, height, decoded.data());
        texels = decoded.data();
    }
    glTexSubImage2D(GL_TEXTURE_2D, level, 0, 0, width, height, m_format == GX_TF_I8 ? GL_RED : GL_RGBA,
                    GL_UNSIGNED_BYTE, texels);
}

}  // namespace gx
