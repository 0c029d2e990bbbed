/*
 * Loads fonts from "FONT" resources, keeps a list of the living ones, and breaks texts into lines
 * for measuring. LoadFont hands the chunk to CFont::Read, which checks it all before a font is
 * made; the constructor and destructor enter it in the list and remove it, and FindFont searches
 * there. NextLine makes the decisions about wrapping, and CalcExtents and CountLines just follow
 * its next index until the terminating zero. The text transform and the pixel shape are shared by
 * all fonts.
 */
#include "game/QuorveFrameWork/Font/CFont.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <optional>

#include "game/QuorveFrameWork/Files/CChunkReader.h"
#include "game/QuorveFrameWork/Files/CStreamPart.h"
#include "game/QuorveFrameWork/Resources/CResourceManager.h"
#include "game/System/Core/Debug.h"
#include "game/misc/StringHash.h"
#include "platform/rw/materials/RwTexDictionary.h"

namespace Font {

namespace {

// In the file: one code and nine floats of 4 bytes each.
constexpr uint32_t kGlyphSize = 40;

std::optional<RwMatrix> s_textTransform;
float s_pixelShape = 1;

// In the order of loading.
std::vector<CFont*>& GetFonts() {
    // Never destroyed, so that a font that dies late in the program's exit can still take itself
    // off the list.
    static auto& fonts = *new std::vector<CFont*>;
    return fonts;
}

bool ReadGlyph(RWS::CChunkReader& reader, Glyph& glyph) {
    const uint32_t code = reader.U32();
    glyph.code = static_cast<char16_t>(code);
    bool finite = true;
    for (float* value : {&glyph.u0, &glyph.v0, &glyph.u1, &glyph.v1, &glyph.xOffset, &glyph.yOffset, &glyph.width,
                         &glyph.height, &glyph.advance}) {
        *value = std::bit_cast<float>(reader.U32());
        finite = finite && std::isfinite(*value);
    }
    // The code must survive the cut to 16 bits: 0x10041 would become 0x41 and is refused. A
    // negative advance would let a line's width shrink as it grows longer.
    return finite && code == glyph.code && glyph.advance >= 0;
}

class CFontResource : public RWS::CResource {
public:
    // The base is initialised before the member, so font.get() is read while the parameter still
    // owns the font.
    CFontResource(OwnedPtr<CFont> font, uint32_t size) : CResource(font.get(), size), m_font(std::move(font)) {}

private:
    OwnedPtr<CFont> m_font;
};

RWS::CResource* LoadFont(const RWS::ResourceSource& source) {
    constexpr uint32_t kUnused = 8;  // bytes behind the chunk's header
    const RWS::CStreamPart part(source.stream, source.size);
    OwnedPtr<CFont> font;
    const char* fault = "it is too short";
    if (part.GetBytes().size() >= kUnused) font = CFont::Read(part.GetBytes().subspan(kUnused), fault);
    if (!font) {
        RWS_WARNING("Font " << source.name << " is damaged: " << fault);
        return nullptr;
    }
    return new CFontResource(std::move(font), source.size);
}

// Initialising this constant is what registers the loader; the comma only supplies a value.
[[maybe_unused]] const bool registered = (RWS::CResourceManager::RegisterLoader("FONT", LoadFont), true);

}  // namespace

CFont::CFont(const char* name, float baseSize, std::vector<Glyph> glyphs, RwTexture* texture)
    : m_name(name), m_baseSize(baseSize), m_glyphs(std::move(glyphs)), m_texture(texture) {
    GetFonts().push_back(this);
}

CFont::~CFont() {
    std::erase(GetFonts(), this);
    if (m_texture) RwTextureDestroy(m_texture);
}

OwnedPtr<CFont> CFont::Read(std::span<const uint8_t> bytes, const char*& fault) {
    RWS::CChunkReader reader(bytes);
    // Both names point into the chunk's bytes, which outlive this call; the font copies its own
    // name.
    const char* name = reader.Text();
    const char* textureName = reader.Text();
    const float baseSize = std::bit_cast<float>(reader.U32());
    const uint32_t count = reader.U32();
    // Each reason is set before its checks, so an early return leaves the right one behind. After
    // success it means nothing.
    fault = "its names or its size";
    if (!reader.IsGood() || !std::isfinite(baseSize) || baseSize <= 0) return nullptr;
    fault = "it ends within its glyphs";
    // Dividing avoids the overflow of count * 40, and refuses a huge count before memory is taken
    // for it: 100 bytes left hold 2 glyphs, so 3 fail. After this the glyph reads can't run out of
    // bytes.
    if (count > reader.GetLeft().size() / kGlyphSize) return nullptr;

    fault = "a glyph's numbers or the glyphs' order";
    std::vector<Glyph> glyphs(count);
    for (Glyph& glyph : glyphs) {
        if (!ReadGlyph(reader, glyph)) return nullptr;
        // Codes must rise strictly, which also refuses duplicates; FindGlyph's binary search
        // relies on it.
        if (&glyph != glyphs.data() && glyph.code <= (&glyph)[-1].code) return nullptr;
    }
    RwTexture* texture = RwFindTexture(textureName);
    if (!texture) RWS_WARNING("Font " << name << " lacks its texture " << textureName);
    // The destructor destroys one reference, so the font gets one of its own. A font without its
    // texture is still made.
    return OwnedPtr(new CFont(name, baseSize, std::move(glyphs), texture ? RwTextureAddRef(texture) : nullptr));
}

const Glyph* CFont::FindGlyph(char16_t code) const {
    for (const char16_t wanted : {code, u'?'}) {
        const auto glyph = std::ranges::lower_bound(m_glyphs, wanted, {}, &Glyph::code);
        if (glyph != m_glyphs.end() && glyph->code == wanted) return &*glyph;
    }
    return nullptr;
}

RwV2d CFont::GetScale(float size) const {
    const float scale = size / m_baseSize;
    // At base size 16, size 32 gives a scale of 2; a pixel shape of 0.75 narrows that to 1.5
    // across, but only without a transform.
    return {s_textTransform ? scale : scale * s_pixelShape, scale};
}

// Every measure and every drawing goes line by line through here.
CFont::Line CFont::NextLine(const Text& text, size_t begin, float size, float wrapWidth) const {
    Line line{begin, begin, begin, 0, 0, false};  // up to the last gap between words
    float width = 0;
    int spaces = 0;
    for (size_t i = begin;; ++i) {
        const char16_t c = text[i];
        const bool ends = !c || c == u'\n';
        // A word has just ended, so this is the latest place where the line may break. Width and
        // spaces are noted before the gap is added, which keeps trailing spaces out of both.
        if ((ends || c == u' ') && i > begin && text[i - 1] != u' ') {
            line.end = i;
            line.width = width;
            line.spaces = spaces;
        }
        if (ends) {
            // A "\n" is stepped over, but the terminating zero is not, so that the callers' loops
            // see it and stop.
            line.next = c ? i + 1 : i;
            line.endsParagraph = true;
            return line;
        }
        const float advance = GetAdvance(c, size);
        // A space never forces a break, however wide the line gets. Other characters do so only
        // behind the line's first one, so each line takes at least one character and the callers
        // always move on.
        if (c == u' ') {
            ++spaces;
        } else if (wrapWidth > 0 && width + advance > wrapWidth + kTolerance && i > begin) {
            if (text[i - 1] == u' ' && line.end == begin) {
                line.next = i;  // nothing but spaces before a word that doesn't fit behind them
            } else if (line.end == begin) {
                // No word has ended yet, so this one is split: with advances of 10 and a wrap
                // width of 25, "abcd" gives "ab", width 20, and goes on at index 2.
                line = {begin, i, i, width, spaces, false};
            } else {
                // With advances of 10 and a wrap width of 35, "ab cd" breaks at "c": the line ends
                // at 2 with width 20, and the next begins at 3, behind the space.
                for (line.next = line.end; text[line.next] == u' ';) ++line.next;
            }
            return line;
        }
        width += advance;
    }
}

void CFont::CalcExtents(Text text, float size, float* width, float* height, float wrapWidth) const {
    float widest = 0;
    int count = 0;
    // A "\n" at the very end adds no line: "a\n" counts 1, "a\n\nb" counts 3, and an empty text 0.
    for (size_t next = 0; text[next]; ++count) {
        const Line line = NextLine(text, next, size, wrapWidth);
        widest = std::max(widest, line.width);
        next = line.next;
    }
    if (width) *width = widest;
    if (height) *height = static_cast<float>(count) * size * GetGapScalar();
}

int CFont::CountLines(const Text& text, float size, float wrapWidth) const {
    int count = 0;
    for (size_t next = 0; text[next]; ++count) next = NextLine(text, next, size, wrapWidth).next;
    return count;
}

float CFont::GetStringWidth(Text text, float size, float extraSpacing) const {
    float width = 0;
    // Line ends aren't treated specially here. The spacing also follows the last character: three
    // advances of 10 with a spacing of 2 make 36.
    for (size_t i = 0; text[i]; ++i) width += GetAdvance(text[i], size) + extraSpacing;
    return width;
}

void SetTransform(const RwMatrix* matrix) { s_textTransform = matrix ? std::optional(*matrix) : std::nullopt; }
const RwMatrix* GetTransform() { return s_textTransform ? &*s_textTransform : nullptr; }
void SetPixelShape(float heightOverWidth) { s_pixelShape = heightOverWidth; }

CFont* FindFont(const char* name) {
    const auto& fonts = GetFonts();
    // The front is the oldest font still alive, so this answer changes when that font is unloaded.
    if (!name || UTILS::StringsEqualCI(name, "SmallFont")) return fonts.empty() ? nullptr : fonts.front();
    const auto font =
        std::ranges::find_if(fonts, [&](const CFont* font) { return UTILS::StringsEqualCI(font->GetName(), name); });
    return font != fonts.end() ? *font : nullptr;
}

}  // namespace Font
