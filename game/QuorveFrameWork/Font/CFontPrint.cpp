#include <algorithm>
#include <utility>

#include "game/QuorveFrameWork/Font/CFont.h"
#include "platform/rw/RwIm2D.h"
#include "platform/rw/RwRenderState.h"
#include "platform/rw/RwTexture.h"

namespace Font {

namespace {

constexpr float kTolerance = 0.01f;

// What a text wants while it is drawn; then all is as it was before.
class TextStates {
public:
    explicit TextStates(RwRaster* raster) {
        Set(0, rwRENDERSTATETEXTURERASTER, raster);
        Set(1, rwRENDERSTATEVERTEXALPHAENABLE, Number(1));
        Set(2, rwRENDERSTATESRCBLEND, Number(rwBLENDSRCALPHA));
        Set(3, rwRENDERSTATEDESTBLEND, Number(rwBLENDINVSRCALPHA));
        Set(4, rwRENDERSTATEZTESTENABLE, Number(0));
        Set(5, rwRENDERSTATEZWRITEENABLE, Number(0));
    }
    ~TextStates() {
        for (const auto& [state, value] : m_before) RwRenderStateSet(state, value);
    }

private:
    static void* Number(intptr_t value) { return reinterpret_cast<void*>(value); }
    void Set(size_t index, RwRenderState state, void* value) {
        m_before[index].first = state;
        RwRenderStateGet(state, &m_before[index].second);
        RwRenderStateSet(state, value);
    }
    std::pair<RwRenderState, void*> m_before[6];
};

// One edge of a glyph and its place in the texture.
struct Edge {
    float position, texture;
};

// Cuts what lies outside low and high; false when nothing is left.
bool Clip(Edge& from, Edge& to, float low, float high) {
    if (to.position <= low || from.position >= high) return false;
    const float slope = (to.texture - from.texture) / (to.position - from.position);
    const auto cut = [&](Edge& edge) {
        const float inside = std::clamp(edge.position, low, high);
        edge.texture += (inside - edge.position) * slope;
        edge.position = inside;
    };
    cut(from);
    cut(to);
    return true;
}

}  // namespace

// Where the lines of a text go.
struct CFont::Placement {
    const BBox* clip;  // null: nothing is cut off
    RwRGBA colour;
    std::vector<RwIm2DVertex>& vertices;
};

size_t CFont::PrintBox(Text text, const BBox& box, float size, const RwRGBA& colour, Justification justification,
                       bool* scrollFinished, const RwV2d* scrollOffset) const {
    if (!(size > 0) || !text[0]) return kAll;
    const RwV2d offset = scrollOffset ? *scrollOffset : RwV2d{};
    const bool moved = offset.x != 0 || offset.y != 0;
    const float wrapWidth = offset.x != 0 ? 0 : box.w;
    const float lineHeight = size * GetGapScalar();

    int count = 0;
    for (size_t next = 0; text[next]; ++count) next = NextLine(text, next, size, wrapWidth).next;
    const int room = std::max(1, static_cast<int>(std::min((box.h + kTolerance) / lineHeight, 1e6f)));
    const int shown = moved ? count : std::min(count, room);

    const float slack = box.h - static_cast<float>(shown) * lineHeight;
    float y = box.y + offset.y, step = lineHeight;
    if (justification.vertical == eJustifyVtCenter) y += slack / 2;
    if (justification.vertical == eJustifyVtBottom) y += slack;
    if (justification.vertical == eJustifyVtExpand && shown > 1)
        step += std::max(slack, 0.0f) / static_cast<float>(shown - 1);
    const float bottom = y + static_cast<float>(count - 1) * step + lineHeight;
    if (scrollFinished && bottom <= box.y + box.h + kTolerance) *scrollFinished = true;

    static std::vector<RwIm2DVertex> vertices;  // keeps its room from one text to the next
    vertices.clear();
    const Placement placement{moved ? &box : nullptr, colour, vertices};
    size_t next = 0;
    for (int i = 0; i < shown; ++i, y += step) {
        const Line line = NextLine(text, next, size, wrapWidth);
        next = line.next;
        const float space = box.w - line.width;
        float x = box.x + offset.x, extraSpace = 0;
        if (justification.horizontal == eJustifyCentre) x += space / 2;
        if (justification.horizontal == eJustifyRight) x += space;
        if (justification.horizontal == eJustifyExpand && line.spaces && !line.endsParagraph) {
            extraSpace = space / static_cast<float>(line.spaces);
        }
        AddLine(text, line, {x, y}, size, extraSpace, placement);
    }
    if (!vertices.empty()) {
        const TextStates states(m_texture ? RwTextureGetRaster(m_texture) : nullptr);
        RwIm2DRenderPrimitive(rwPRIMTYPETRILIST, vertices.data(), static_cast<RwInt32>(vertices.size()));
    }
    return scrollOffset || !text[next] ? kAll : next;
}

void CFont::Print(Text text, const RwV2d* position, float size, const RwRGBA* colour) const {
    constexpr float kEndless = 1e6f;
    PrintBox(text, {position->x, position->y, 0, kEndless}, size, *colour, {eJustifyLeft, eJustifyVtTop}, nullptr,
             nullptr);
}

void CFont::AddLine(const Text& text, const Line& line, RwV2d position, float size, float extraSpace,
                    const Placement& placement) const {
    const float scale = size / m_baseSize;
    for (size_t i = line.begin; i < line.end; ++i) {
        const Glyph* glyph = FindGlyph(text[i]);
        if (!glyph) continue;
        Edge left{position.x + glyph->xOffset * scale, glyph->u0}, top{position.y + glyph->yOffset * scale, glyph->v0};
        Edge right{left.position + glyph->width * scale, glyph->u1};
        Edge bottom{top.position + glyph->height * scale, glyph->v1};
        position.x += glyph->advance * scale + (text[i] == u' ' ? extraSpace : 0);

        const BBox* clip = placement.clip;
        const bool visible =
            !clip || (Clip(left, right, clip->x, clip->x + clip->w) && Clip(top, bottom, clip->y, clip->y + clip->h));
        if (!visible || glyph->width <= 0) continue;
        const auto corner = [&](const Edge& x, const Edge& y) {
            const RwRGBA& c = placement.colour;
            placement.vertices.push_back({x.position, y.position, RwIm2DGetNearScreenZ(), c.red, c.green, c.blue,
                                          c.alpha, x.texture, y.texture});
        };
        corner(left, top), corner(left, bottom), corner(right, top);
        corner(right, top), corner(left, bottom), corner(right, bottom);
    }
}

}  // namespace Font
