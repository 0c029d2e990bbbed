/*
 * Collects glyphs by their character code and writes them as one resource, behind the font's names
 * and base size.
 */
#include "tools/assets/pictures/FontWriter.h"

#include "tools/assets/StreamWriter.h"

namespace assets {

FontWriter& FontWriter::Add(char16_t code, const Glyph& glyph) {
    // A second glyph for a code replaces the first. The map puts the codes in ascending order,
    // however they were added.
    m_glyphs[code] = glyph;
    return *this;
}

std::vector<uint8_t> FontWriter::Write() const {
    Bytes bytes;
    bytes.Text(m_name).Text(m_textureName).Real(m_baseSize).U32(static_cast<uint32_t>(m_glyphs.size()));
    for (const auto& [code, glyph] : m_glyphs) {
        bytes.U32(code);
        for (const float value : {glyph.u0, glyph.v0, glyph.u1, glyph.v1, glyph.xOffset, glyph.yOffset, glyph.width,
                                  glyph.height, glyph.advance}) {
            bytes.Real(value);
        }
    }
    return WrapResource(bytes);
}

}  // namespace assets
