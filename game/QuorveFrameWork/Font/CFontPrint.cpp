/*
 * Lays a text out in a box, turns its glyphs into triangles and draws them in one call. PrintBox
 * has Place break the text into lines, set the rows and run a pen over each character; the pen
 * appends six vertices for each visible glyph to a list shared by all fonts. GetAdvance sends a
 * pen without vertices the same way, so key caps measure exactly as wide as they are drawn. Place
 * returns where the next box goes on, or kAll when nothing is left.
 */
#include <algorithm>
#include <utility>

#include "game/QuorveFrameWork/Font/CFont.h"
#include "game/System/toolkits/math/MathUtils.h"
#include "platform/rw/draw/RwIm2D.h"
#include "platform/rw/draw/RwRenderState.h"
#include "platform/rw/materials/RwTexture.h"

namespace Font {

namespace {

// What a text wants while it is drawn; then all is as it was before.
class TextStates {
public:
    // The indices 0 to 6 fill m_before, and the destructor restores all seven, so each must be set
    // here.
    explicit TextStates(const RwTexture* texture) {
        Set(0, rwRENDERSTATETEXTURERASTER, texture ? RwTextureGetRaster(texture) : nullptr);
        Set(1, rwRENDERSTATEVERTEXALPHAENABLE, Number(1));
        Set(2, rwRENDERSTATESRCBLEND, Number(rwBLENDSRCALPHA));
        Set(3, rwRENDERSTATEDESTBLEND, Number(rwBLENDINVSRCALPHA));
        Set(4, rwRENDERSTATEZTESTENABLE, Number(0));
        Set(5, rwRENDERSTATEZWRITEENABLE, Number(0));
        Set(6, rwRENDERSTATETEXTUREFILTER, Number(texture ? RwTextureGetFilterMode(texture) : rwFILTERLINEAR));
    }
    ~TextStates() {
        for (const auto& [state, value] : m_before) RwRenderStateSet(state, value);
    }

private:
    // Render states travel as void pointers, so plain numbers are packed into one.
    static void* Number(intptr_t value) { return reinterpret_cast<void*>(value); }
    void Set(size_t index, RwRenderState state, void* value) {
        m_before[index].first = state;
        // The old value has to be read before the new one overwrites it.
        RwRenderStateGet(state, &m_before[index].second);
        RwRenderStateSet(state, value);
    }
    std::pair<RwRenderState, void*> m_before[7];
};

// One edge of a glyph and its place in the texture.
struct Edge {
    float position, texture;
};

// Cuts what lies outside low and high; false when nothing is left.
bool Clip(Edge& from, Edge& to, float low, float high) {
    if (to.position <= low || from.position >= high) return false;
    // Taken before either cut, since cutting moves the positions it is worked out from. The two
    // edges must not coincide; AddGlyph turns away glyphs without width or height.
    const float slope = (to.texture - from.texture) / (to.position - from.position);
    const auto cut = [&](Edge& edge) {
        // The texture moves in proportion: with edges at 10 and 30, texture 0.2 and 0.6 and low at
        // 15, the slope is 0.02, so the first edge goes to 15 and 0.3.
        const float inside = std::clamp(edge.position, low, high);
        edge.texture += (inside - edge.position) * slope;
        edge.position = inside;
    };
    cut(from);
    cut(to);
    return true;
}

void AddGlyph(const Glyph& glyph, RwV2d position, RwV2d scale, const RwRGBA& colour, const BBox* clip,
              std::vector<RwIm2DVertex>& vertices) {
    if (glyph.width <= 0 || glyph.height <= 0) return;
    Edge left{position.x + glyph.xOffset * scale.x, glyph.u0}, right{left.position + glyph.width * scale.x, glyph.u1};
    Edge top{position.y + glyph.yOffset * scale.y, glyph.v0}, bottom{top.position + glyph.height * scale.y, glyph.v1};
    if (clip && !Clip(left, right, clip->x, clip->x + clip->w)) return;
    if (clip && !Clip(top, bottom, clip->y, clip->y + clip->h)) return;
    const auto corner = [&](const Edge& x, const Edge& y) -> RwIm2DVertex {
        return {x.position, y.position, RwIm2DGetNearScreenZ(), colour.red, colour.green, colour.blue, colour.alpha,
                x.texture,  y.texture};
    };
    // A triangle list shares no corners, so the two on the diagonal, bottom left and top right,
    // are given twice.
    vertices.insert(vertices.end(), {corner(left, top), corner(left, bottom), corner(right, top),  //
                                     corner(right, top), corner(left, bottom), corner(right, bottom)});
}

// While this is null, circled letters are written like any other character.
KeyFinder s_keyFinder = nullptr;

// Where the lines of a block begin, and the way from one to the next.
struct Rows {
    float y, step;
};
// For three lines of 20 in a box of 100 the slack is 40: centred rows begin 20 lower, bottom rows
// 40 lower, and expanded rows step by 20 + 40 / 2 = 40. With negative slack, centred and bottom
// rows begin above the box.
Rows PlaceRows(const BBox& box, int shown, float lineHeight, eJustifyVertical vertical) {
    const float slack = box.h - static_cast<float>(shown) * lineHeight;
    if (vertical == eJustifyVtCenter) return {box.y + slack / 2, lineHeight};
    if (vertical == eJustifyVtBottom) return {box.y + slack, lineHeight};
    // One row would divide by zero, and negative slack would push the rows into each other.
    if (vertical == eJustifyVtExpand && shown > 1 && slack > 0) {
        return {box.y, lineHeight + slack / static_cast<float>(shown - 1)};
    }
    return {box.y, lineHeight};
}

}  // namespace

void SetKeyFinder(KeyFinder finder) { s_keyFinder = finder; }

// Writes from left to right; without vertices it only measures.
struct CFont::Pen {
    RwV2d position{}, scale{};
    RwRGBA colour{};
    const BBox* clip = nullptr;
    std::vector<RwIm2DVertex>* vertices = nullptr;

    // Leaves the position alone, so WriteKey can draw all slices of a cap from one place.
    void Draw(const Glyph& glyph) const {
        if (vertices) AddGlyph(glyph, position, scale, colour, clip, *vertices);
    }
    void Write(const Glyph& glyph) {
        Draw(glyph);
        position.x += glyph.advance * scale.x;
    }
};

float CFont::GetAdvance(char16_t code, float size) const {
    Pen pen{.scale = GetScale(size)};
    Write(code, pen);
    return pen.position.x;
}

void CFont::Write(char16_t code, Pen& pen) const {
    // A circled letter with key names becomes their caps. With andSign a slash and the letter's
    // own glyph follow; without names only the glyph is written.
    if (s_keyFinder && code >= u'Ⓐ' && code <= u'Ⓩ') {
        const KeyNames names = s_keyFinder(code);
        WriteKeys(names.keys, pen);
        if (!names.keys.empty() && !names.andSign) return;
        if (!names.keys.empty()) Write(u'/', pen);
    }
    if (const Glyph* glyph = FindGlyph(code)) pen.Write(*glyph);
}

void CFont::WriteKeys(std::u16string_view names, Pen& pen) const {
    while (!names.empty()) {
        // Without a space find gives npos, which becomes the rest of the names.
        const size_t end = std::min(names.find(u' '), names.size());
        WriteKey(names.substr(0, end), pen);
        // Skips the space too; after the last name there is none, and going past the end isn't
        // allowed.
        names.remove_prefix(std::min(end + 1, names.size()));
    }
}

// Small letters in the middle of a cap, which is at least as wide as it is painted; its middle is stretched.
void CFont::WriteKey(std::u16string_view name, Pen& pen) const {
    constexpr float kLetterSize = 0.85f, kMargin = 4, kGap = 1.5f;
    // The glyphs below are used without a null check and rely on this line.
    if (!FindGlyph(u'?')) return;  // then there is a picture for all that is missing
    const Glyph *cap = FindGlyph(u'▢'), *capital = FindGlyph(u'H');
    float width = 2 * kMargin;
    for (const char16_t letter : name) width += FindGlyph(letter)->advance * kLetterSize;
    // In font units: two letters of advance 10 need 8 + 17 = 25, so a cap 20 wide is stretched by
    // 5. A shorter name leaves it as it is.
    const float stretch = std::max(width - cap->width, 0.0f);

    // A copy, so that moving and shrinking for the letters doesn't touch the caller's pen; both
    // append to the same vertices.
    Pen part = pen;
    Glyph left = *cap, middle = *cap, right = *cap;
    left.width = right.width = cap->width / 2;
    // The middle slice begins and ends at the same texture column and so repeats it over its whole
    // width. Without stretch it has no width and AddGlyph drops it.
    left.u1 = middle.u0 = middle.u1 = right.u0 = (cap->u0 + cap->u1) / 2;
    middle.xOffset += left.width;
    middle.width = stretch;
    right.xOffset += left.width + stretch;
    for (const Glyph& slice : {left, middle, right}) part.Draw(slice);

    const auto middleOf = [](const Glyph& glyph) { return glyph.yOffset + glyph.height / 2; };
    const float room = cap->width + stretch - (width - 2 * kMargin);
    part.position.x += (cap->xOffset + room / 2) * pen.scale.x;
    // Centres the height of an H on the cap, whatever the letters are, so that all names stand on
    // the same line.
    part.position.y += (middleOf(*cap) - middleOf(*capital) * kLetterSize) * pen.scale.y;
    part.scale = {pen.scale.x * kLetterSize, pen.scale.y * kLetterSize};
    for (const char16_t letter : name) part.Write(*FindGlyph(letter));
    pen.position.x += (cap->advance + stretch + kGap) * pen.scale.x;
}

size_t CFont::Place(const Text& text, const BBox& box, float size, const RwRGBA& colour, Justification justification,
                    bool* scrollFinished, const RwV2d* scrollOffset, std::vector<RwIm2DVertex>& vertices) const {
    // Written this way round, the test also turns away a size that is not a number.
    if (!(size > 0) || !text[0]) return kAll;
    const RwV2d offset = scrollOffset ? *scrollOffset : RwV2d{};
    const bool moved = offset.x != 0 || offset.y != 0;
    const float wrapWidth = offset.x != 0 ? 0 : box.w;
    const float lineHeight = size * GetGapScalar();

    const int count = CountLines(text, size, wrapWidth);
    // Even a box lower than one line shows one.
    const int room = std::max(1, TruncToInt((box.h + kTolerance) / lineHeight));
    // A moved text lays out all its lines and leaves it to the clipping to cut them at the box.
    const int shown = moved ? count : std::min(count, room);
    auto [y, step] = PlaceRows(box, shown, lineHeight, justification.vertical);
    y += offset.y;
    // Counts all lines, not just those shown, so a text cut short doesn't pass for finished. Ten
    // lines of 20 from the top of a box of 100 are finished at an offset of -100. The flag is only
    // ever set, so the caller has to clear it.
    const float bottom = y + static_cast<float>(count - 1) * step + lineHeight;
    if (scrollFinished && bottom <= box.y + box.h + kTolerance) *scrollFinished = true;

    const RwV2d scale = GetScale(size);
    size_t next = 0;
    for (int row = 0; row < shown; ++row, y += step) {
        const Line line = NextLine(text, next, size, wrapWidth);
        next = line.next;
        const float slack = box.w - line.width;
        float x = box.x + offset.x, extraSpace = 0;
        if (justification.horizontal == eJustifyCentre) x += slack / 2;
        if (justification.horizontal == eJustifyRight) x += slack;
        // The last line of a paragraph stays at the left. Otherwise a slack of 30 over three
        // spaces adds 10 to each.
        if (justification.horizontal == eJustifyExpand && line.spaces && !line.endsParagraph) {
            extraSpace = slack / static_cast<float>(line.spaces);
        }
        Pen pen{{x, y}, scale, colour, moved ? &box : nullptr, &vertices};
        for (size_t i = line.begin; i < line.end; ++i) {
            Write(text[i], pen);
            if (text[i] == u' ') pen.position.x += extraSpace;
        }
    }
    // With a scroll offset, even one of zero, the text never goes on in another box.
    return scrollOffset || !text[next] ? kAll : next;
}

size_t CFont::PrintBox(const Text& text, const BBox& box, float size, const RwRGBA& colour, Justification justification,
                       bool* scrollFinished, const RwV2d* scrollOffset) const {
    static std::vector<RwIm2DVertex> vertices;  // keeps its room from one text to the next
    vertices.clear();
    const size_t next = Place(text, box, size, colour, justification, scrollFinished, scrollOffset, vertices);
    if (vertices.empty()) return next;
    // Comes after the clipping, so the box in which the text is cut turns and moves with it.
    if (const RwMatrix* matrix = GetTransform()) {
        for (RwIm2DVertex& vertex : vertices) {
            // Both are copied first, because the new y still needs the old x.
            const float x = vertex.x, y = vertex.y;
            vertex.x = x * matrix->right.x + y * matrix->up.x + matrix->pos.x;
            vertex.y = x * matrix->right.y + y * matrix->up.y + matrix->pos.y;
        }
    }
    const TextStates states(m_texture);
    RwIm2DRenderPrimitive(rwPRIMTYPETRILIST, vertices.data(), static_cast<RwInt32>(vertices.size()));
    return next;
}

void CFont::Print(Text text, const RwV2d* position, float size, const RwRGBA* colour) const {
    constexpr float kEndless = 1e6f;
    // A box of no width at the position, so high that the rows aren't cut at usual sizes. Position
    // and colour must not be null.
    PrintBox(text, {position->x, position->y, 0, kEndless}, size, *colour, {}, nullptr, nullptr);
}

}  // namespace Font
