// Bitmap fonts: measuring texts, and drawing them in pixels of the frame buffer or, with a transform, in any units.
//
// A font is loaded with the stream that carries it and found by name while it lives. Texts are wrapped at spaces, end a
// line at "\n", and a word that is too long for a line is split. The size is the height of a line; all functions wrap
// alike, so what is counted or measured is what is drawn. Characters that the font lacks are shown as "?".
//
// Signs of buttons, from "Ⓐ" on, may be shown as the keys that do the same: each word of their names on a cap of its
// own. This is decided whenever a text is measured or drawn, so it may change while the text stays on the screen.
#pragma once

#include <cstddef>
#include <span>
#include <string>
#include <vector>

#include "platform/rw/core/OwnedPtr.h"
#include "platform/rw/math/RwMatrix.h"

struct RwTexture;
struct rwGameCube2DVertex;

namespace Font {

struct BBox {
    float x = 0, y = 0, w = 0, h = 0;
};

enum eJustify { eJustifyLeft, eJustifyCentre, eJustifyRight, eJustifyExpand };
enum eJustifyVertical { eJustifyVtTop, eJustifyVtExpand, eJustifyVtCenter, eJustifyVtBottom };

// A text of 8-bit or 16-bit characters.
class Text {
public:
    Text(const char* text) : m_narrow(text ? text : "") {}
    Text(const char16_t* text) : m_wide(text ? text : u"") {}
    char16_t operator[](size_t i) const { return m_wide ? m_wide[i] : static_cast<uint8_t>(m_narrow[i]); }

private:
    const char* m_narrow = nullptr;
    const char16_t* m_wide = nullptr;
};

// What a sign becomes. Without keys it stays itself; where both are read, it stands behind them.
struct KeyNames {
    std::u16string keys;
    bool andSign = false;
};
using KeyFinder = KeyNames (*)(char16_t sign);
void SetKeyFinder(KeyFinder finder);

struct Glyph {
    char16_t code;
    float u0, v0, u1, v1;                            // in the texture
    float xOffset, yOffset, width, height, advance;  // in pixels at the font's base size
};

class CFont {
public:
    // The glyphs are sorted by code. Takes over the reference to the texture.
    CFont(const char* name, float baseSize, std::vector<Glyph> glyphs, RwTexture* texture);
    ~CFont();
    CFont(const CFont&) = delete;
    CFont& operator=(const CFont&) = delete;

    // Reads what lies behind the resource's header:
    //     text name | text textureName | f32 baseSize | u32 glyphCount
    //     glyphCount x { u32 code | f32 u0, v0, u1, v1, xOffset, yOffset, width, height, advance }
    // Null when it is damaged; `fault` then says what is wrong.
    static OwnedPtr<CFont> Read(std::span<const uint8_t> bytes, const char*& fault);

    const char* GetName() const { return m_name.c_str(); }
    float GetBaseSize() const { return m_baseSize; }
    RwTexture* GetTexture() const { return m_texture; }

    // Returns where the text goes on when the box was full (at least one line is always drawn), or null.
    //
    // With a scroll offset all lines move by it, what leaves the box is cut off, and null is returned; scrollFinished
    // is set once the last line is inside the box. A text that moves sideways stays in one line.
    template <class C>
    const C* Print(const C* text, const BBox* box, float size, const RwRGBA* colour, eJustify horizontal = eJustifyLeft,
                   eJustifyVertical vertical = eJustifyVtTop, bool* scrollFinished = nullptr,
                   const RwV2d* scrollOffset = nullptr) const {
        const size_t next = PrintBox(text, *box, size, *colour, {horizontal, vertical}, scrollFinished, scrollOffset);
        return next == kAll ? nullptr : text + next;
    }
    // Without a box: only "\n" ends a line.
    void Print(Text text, const RwV2d* position, float size, const RwRGBA* colour) const;

    // No wrapping when the width is 0.
    void CalcExtents(Text text, float size, float* width, float* height, float wrapWidth = 0) const;
    int CountLines(Text text, const BBox* box, float size) const { return CountLines(text, size, box->w); }
    float GetStringWidth(Text text, float size, float extraSpacing = 0) const;  // in one line
    RwV2d CalcLineBounds(Text text, float size) const { return {GetStringWidth(text, size), size}; }
    bool CacheCheck(Text) const { return true; }  // all glyphs are there

    // The triangles that Print draws, added to the vertices; returns the index at which the text goes on, or kAll.
    static constexpr size_t kAll = ~size_t{0};
    struct Justification {
        eJustify horizontal = eJustifyLeft;
        eJustifyVertical vertical = eJustifyVtTop;
    };
    size_t Place(const Text& text, const BBox& box, float size, const RwRGBA& colour, Justification justification,
                 bool* scrollFinished, const RwV2d* scrollOffset, std::vector<rwGameCube2DVertex>& vertices) const;
    // Places and draws them.
    size_t PrintBox(const Text& text, const BBox& box, float size, const RwRGBA& colour, Justification justification,
                    bool* scrollFinished, const RwV2d* scrollOffset) const;

private:
    // In pixels: a box that was computed from a measure holds what was measured.
    static constexpr float kTolerance = 0.01f;

    struct Line {
        size_t begin, end;  // without the spaces at its end
        size_t next;
        float width;
        int spaces;
        bool endsParagraph;
    };

    struct Pen;

    const Glyph* FindGlyph(char16_t code) const;
    RwV2d GetScale(float size) const;  // of its glyphs
    void Write(char16_t code, Pen& pen) const;
    void WriteKeys(std::u16string_view names, Pen& pen) const;
    void WriteKey(std::u16string_view name, Pen& pen) const;
    float GetAdvance(char16_t code, float size) const;
    Line NextLine(const Text& text, size_t begin, float size, float wrapWidth) const;
    int CountLines(const Text& text, float size, float wrapWidth) const;

    std::string m_name;
    float m_baseSize;
    std::vector<Glyph> m_glyphs;
    RwTexture* m_texture;
};

// The first font that was loaded for null and "SmallFont"; else the one of that name, ignoring case, or null.
CFont* FindFont(const char* name);

inline float GetGapScalar() { return 1; }  // from one line to the next, in sizes
inline float GetLineHeight(const CFont* font) { return font->GetBaseSize(); }

// With a transform, texts are measured and placed in square units and then go through it; it is copied. Without one
// they count pixels, and letters are as much narrower as a pixel is wider than high.
void SetTransform(const RwMatrix* matrix);
const RwMatrix* GetTransform();
void SetPixelShape(float heightOverWidth);

class TransformScope {
public:
    explicit TransformScope(const RwMatrix& matrix = {}) { SetTransform(&matrix); }
    ~TransformScope() { SetTransform(nullptr); }
    TransformScope(const TransformScope&) = delete;
    TransformScope& operator=(const TransformScope&) = delete;
};

}  // namespace Font
