// Writes the resource of a bitmap font (type "FONT"). Its texture lies in a dictionary of the same or an earlier
// stream.
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace assets {

class FontWriter {
public:
    // In the texture from 0 to 1; everything else in pixels at the font's base size.
    struct Glyph {
        float u0, v0, u1, v1;
        float xOffset, yOffset, width, height, advance;
    };

    FontWriter(std::string name, std::string textureName, float baseSize)
        : m_name(std::move(name)), m_textureName(std::move(textureName)), m_baseSize(baseSize) {}
    FontWriter& Add(char16_t code, const Glyph& glyph);
    std::vector<uint8_t> Write() const;

private:
    std::string m_name, m_textureName;
    float m_baseSize;
    std::map<char16_t, Glyph> m_glyphs;
};

}  // namespace assets
