/*
 * Turns panels, shapes, texts and pictures into lists of 2D triangles. The drawing methods collect
 * vertices in m_vertices, in the painter's own units, and hand them to Draw, which converts them
 * to pixels, applies the opacity, sends them off and empties the list. Panel only works out its
 * outline and leaves the rest to Shape. Later calls paint over earlier ones, as there is no depth
 * buffer in use.
 */
#include "game/System/Types/MenuPainter.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "game/System/Graphics/RenderState.h"
#include "game/System/Types/VideoMode.h"
#include "game/System/mainloop/MainLoop.h"
#include "platform/console/sc.h"
#include "platform/rw/draw/RwRenderState.h"
#include "platform/rw/materials/RwTexture.h"

namespace {

// Rounds each channel to the nearest value: 100 and 201 at t = 0.5 give 150.5, hence 151. Keep t
// within 0 to 1, or a channel can leave the range of a byte.
RwRGBA Mix(const RwRGBA& a, const RwRGBA& b, float t) {
    const auto mix = [t](uint8_t x, uint8_t y) {
        return static_cast<uint8_t>(std::lround(static_cast<float>(x) + t * (static_cast<float>(y) - x)));
    };
    return {mix(a.red, b.red), mix(a.green, b.green), mix(a.blue, b.blue), mix(a.alpha, b.alpha)};
}

RwIm2DVertex Vertex(const RwV2d& at, const RwRGBA& colour) {
    return {at.x, at.y, RwIm2DGetNearScreenZ(), colour.red, colour.green, colour.blue, colour.alpha, 0, 0};
}

}  // namespace

// About 853 units on a wide screen (480 * 16 / 9), 640 on any other.
float MenuPainter::GetWidth() { return kHeight * (SCGetAspectRatio() == 1 ? 16 / 9.0f : 4 / 3.0f); }

MenuPainter::MenuPainter(float opacity)
    : m_opacity(opacity),
      m_scale{static_cast<float>(gREVCurrentEFBWidth) / GetWidth(),
              static_cast<float>(gREVCurrentEFBHeight) / kHeight} {
    RWS::MainLoop::Render::DefaultState();
    RenderState::SetZMode(RenderState::NoZBuffer);
    RwRenderStateSet(rwRENDERSTATETEXTUREADDRESS, rwTEXTUREADDRESSCLAMP);
}

MenuPainter::~MenuPainter() {
    // Draw leaves its last raster set, so it is taken out before the states go back.
    RwRenderStateSet(rwRENDERSTATETEXTURERASTER, nullptr);
    RWS::MainLoop::Render::DefaultState();
}

void MenuPainter::Panel(const Font::BBox& box, float radius, const RwRGBA& top, const RwRGBA& bottom) {
    constexpr int kSteps = 8;  // of a corner
    // Round corners mustn't overlap: a box of 100 by 20 gets a radius of 10 at most.
    radius = std::min({radius, box.w / 2, box.h / 2});
    std::vector<RwV2d> corners;
    // Since y grows downwards, this goes from the lower right corner to the lower left, upper left
    // and upper right, a quarter turn each, so the points follow one another around the outline.
    for (int corner = 0; corner < 4; ++corner) {
        const RwV2d centre{corner == 0 || corner == 3 ? box.x + box.w - radius : box.x + radius,
                           corner < 2 ? box.y + box.h - radius : box.y + radius};
        // Nine points for a round corner, 36 in all; without a radius they would coincide, so one
        // is enough.
        for (int step = 0; step <= (radius > 0 ? kSteps : 0); ++step) {
            const float angle =
                (static_cast<float>(corner) + static_cast<float>(step) / kSteps) * std::numbers::pi_v<float> / 2;
            corners.push_back({centre.x + radius * std::cos(angle), centre.y + radius * std::sin(angle)});
        }
    }
    Shape(corners, top, bottom);
}

// Fills the outline as a fan around the average of its corners, then adds a rim that fades out.
// The corners must come in order around the shape, and there must be at least one.
void MenuPainter::Shape(std::span<const RwV2d> corners, const RwRGBA& top, const RwRGBA& bottom) {
    constexpr float kSoftEdge = 0.8f;
    const auto [highest, lowest] = std::ranges::minmax(corners, {}, &RwV2d::y);
    RwV2d centre;
    for (const RwV2d& corner : corners) centre = {centre.x + corner.x, centre.y + corner.y};
    const auto count = static_cast<float>(corners.size());
    centre = {centre.x / count, centre.y / count};

    const auto colour = [&](const RwV2d& at) {
        // The lower bound keeps a shape without height from dividing by zero.
        return Mix(top, bottom, (at.y - highest.y) / std::max(lowest.y - highest.y, 1e-3f));
    };
    // The corner moved 0.8 units away from the centre, in the same colour but with no alpha, so
    // that the edge blends into what is behind it.
    const auto outside = [&](const RwV2d& at) {
        const RwV2d away{at.x - centre.x, at.y - centre.y};
        const float length = std::max(std::hypot(away.x, away.y), 1e-3f);
        RwRGBA clear = colour(at);
        clear.alpha = 0;
        return Vertex({at.x + away.x / length * kSoftEdge, at.y + away.y / length * kSoftEdge}, clear);
    };
    // Nine vertices for each side: one triangle of the fan and two of the rim. The remainder joins
    // the last corner to the first.
    for (size_t i = 0; i < corners.size(); ++i) {
        const RwV2d &a = corners[i], &b = corners[(i + 1) % corners.size()];
        const RwIm2DVertex from = Vertex(a, colour(a)), to = Vertex(b, colour(b));
        m_vertices.insert(m_vertices.end(), {Vertex(centre, colour(centre)), from, to});
        m_vertices.insert(m_vertices.end(), {from, outside(a), to, to, outside(a), outside(b)});
    }
    Draw(nullptr, rwFILTERLINEAR);
}

void MenuPainter::Text(Font::Text text, const Font::BBox& box, float size, const RwRGBA& colour,
                       Font::eJustify justify) {
    const Font::CFont* font = Font::FindFont("fontHUD");
    if (!font) font = Font::FindFont(nullptr);
    if (!font) return;
    constexpr float kSnug = 0.82f;  // these menus' sizes include some air above and below
    size *= kSnug;
    const Font::TransformScope inSquareUnits;
    Font::BBox line = box;
    // A text wider than its box gets a wider line. If centred, the line also moves left by half
    // the excess: 120 units of text in a box of 100 start 10 units before it.
    line.w = std::max(box.w, font->GetStringWidth(text, size));
    if (justify == Font::eJustifyCentre) line.x -= (line.w - box.w) / 2;
    font->Place(text, line, size, colour, {justify, Font::eJustifyVtCenter}, nullptr, nullptr, m_vertices);
    if (const RwTexture* sheet = font->GetTexture()) Draw(RwTextureGetRaster(sheet), RwTextureGetFilterMode(sheet));
}

void MenuPainter::Picture(RwRaster* raster, const Font::BBox& box) {
    // u and v are both the place within the box and the place in the texture, so the whole raster
    // fills the box.
    const auto corner = [&](float u, float v) {
        RwIm2DVertex vertex = Vertex({box.x + u * box.w, box.y + v * box.h}, {255, 255, 255, 255});
        vertex.u = u;
        vertex.v = v;
        return vertex;
    };
    m_vertices = {corner(0, 0), corner(0, 1), corner(1, 0), corner(1, 0), corner(0, 1), corner(1, 1)};
    Draw(raster, rwFILTERLINEAR);
}

void MenuPainter::Draw(RwRaster* raster, int filter) {
    // The vertices are changed in place, which is why the list has to be emptied below: any that
    // stayed would be scaled and faded again by the next call.
    for (RwIm2DVertex& vertex : m_vertices) {
        vertex.x *= m_scale.x;
        vertex.y *= m_scale.y;
        vertex.a = static_cast<RwUInt8>(static_cast<float>(vertex.a) * m_opacity);
    }
    RwRenderStateSet(rwRENDERSTATETEXTURERASTER, raster);
    RwRenderStateSet(rwRENDERSTATETEXTUREFILTER, filter);
    if (!m_vertices.empty()) {
        RwIm2DRenderPrimitive(rwPRIMTYPETRILIST, m_vertices.data(), static_cast<RwInt32>(m_vertices.size()));
    }
    m_vertices.clear();
}
