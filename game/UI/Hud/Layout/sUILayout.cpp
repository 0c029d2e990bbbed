/*
 * Turns layout records into pixel rectangles and textured quads. Setup derives the virtual
 * position and the texture coordinates from a record's raw fields; x, y, w and h then compute
 * pixels afresh at each call, so a moved parent or a changed safe frame takes effect at once.
 * GetRect joins anchor and size for the box, the hit test and the shortest Render. After a change
 * of m_x or m_y call Setup again, since m_virtualPos places a record that isn't relative.
 */
#include "game/UI/Hud/Layout/sUILayout.h"

#include <array>

#include "game/QuorveFrameWork/Font/CFont.h"
#include "game/System/Core/Debug.h"
#include "game/System/Types/VideoMode.h"
#include "game/UI/Hud/UI_Manager.h"
#include "game/UI/Hud/Values/Numbers.h"
#include "platform/rw/draw/RwIm2D.h"
#include "platform/rw/materials/RwRaster.h"

namespace HUD {

sUILayout::sUILayout(eLayoutId id, eHudTexture texture, float x, float y, int16_t w, int16_t h, int16_t u, int16_t v,
                     eLayer layer, uint32_t flags, eLayoutId parent)
    : m_layoutId(id),
      m_textureId(texture),
      m_x(x),
      m_y(y),
      m_w(w),
      m_h(h),
      m_u(u),
      m_v(v),
      m_layer(layer),
      m_flags(flags),
      m_associatedLayout(parent) {}

// The flags bring kSetUp along, so Setup keeps the copied raster only if the source had been set
// up. The scale isn't copied; Setup puts it back to 1.
sUILayout& sUILayout::operator=(const sUILayout& other) {
    m_layoutId = other.m_layoutId;
    m_textureId = other.m_textureId, m_raster = other.m_raster;
    m_x = other.m_x, m_y = other.m_y;
    m_w = other.m_w, m_h = other.m_h;
    m_u = other.m_u, m_v = other.m_v;
    m_layer = other.m_layer;
    m_flags = other.m_flags;
    m_associatedLayout = other.m_associatedLayout, m_associatedInstance = other.m_associatedInstance;
    Setup(false, false);
    return *this;
}

void sUILayout::Setup(bool keepScale, bool wide) {
    // An m_x of 480 gives (480 - 320) / 320 = 0.5, halfway from the centre to the right edge of
    // the safe frame.
    m_virtualPos = {(m_x - ScrCentre.x) / ScrCentre.x, (m_y - ScrCentre.y) / ScrCentre.y};
    if (!(m_flags & kSetUp)) {
        m_flags |= kSetUp;
        m_origX = m_x, m_origY = m_y;
        m_raster = nullptr;
    }
    if (!keepScale) {
        SetScaleXY(wide ? 4 / 3.0f : 1, 1);
        m_uvL = m_uvT = 0;
        m_uvR = m_uvB = 1;
    }
    if (IsRaster()) return;
    // A size of 0 means the whole texture, so the offset goes too. The size found stays in the
    // record, and later calls no longer see 0.
    if (m_w == 0) m_w = static_cast<int16_t>(Texture()->w), m_u = 0;
    if (m_h == 0) m_h = static_cast<int16_t>(Texture()->h), m_v = 0;
    CacheUVs();
}

void sUILayout::SetAssociatedLayout(sUILayout* parent) {
    m_associatedInstance = parent;
    m_flags |= kParentIsInstance;
}

void sUILayout::SetRaster(RwRaster* raster, bool resize) {
    RWS_ASSERT(IsRaster(), "Raster not valid");
    m_raster = raster;
    if (!raster) return;
    if (m_w == 0 || resize) m_w = static_cast<int16_t>(RwRasterGetWidth(raster));
    if (m_h == 0 || resize) m_h = static_cast<int16_t>(RwRasterGetHeight(raster));
    CacheUVs();
}

void sUILayout::CacheUVs() {
    if (IsRaster() ? !m_raster : m_textureId == eHudTextureNone) return;
    const auto width = static_cast<float>(IsRaster() ? RwRasterGetWidth(m_raster) : Texture()->w);
    const auto height = static_cast<float>(IsRaster() ? RwRasterGetHeight(m_raster) : Texture()->h);
    if (width == 0 || height == 0) return;
    // With m_u 64 and m_w 64 in a texture 256 wide this gives 0.25 to 0.5. Just the far edges are
    // clamped.
    m_uvL = m_u / width;
    m_uvT = m_v / height;
    m_uvR = Clamp(static_cast<float>(m_u + m_w) / width, 0.0f, 1.0f);
    m_uvB = Clamp(static_cast<float>(m_v + m_h) / height, 0.0f, 1.0f);
}

const sUILayout& sUILayout::GetParent() const {
    return m_flags & kParentIsInstance ? *m_associatedInstance : *Fetch(m_associatedLayout);
}

float sUILayout::x() const {
    // An m_x of 50 lands half the parent's width past the parent's anchor, which is its left edge
    // only under kLeft alone. Parents may be relative too, so a chain must end in a record that
    // isn't.
    if (m_flags & kRelative) return GetParent().GetRelativeX(0.01f * m_x);
    return DeviceHalfWidth() + UI_Manager::safeFrame.x / 2 * m_virtualPos.x;
}

float sUILayout::y() const {
    if (m_flags & kRelative) return GetParent().GetRelativeY(0.01f * m_y);
    return DeviceHalfHeight() + UI_Manager::safeFrame.y / 2 * m_virtualPos.y;
}

float sUILayout::w() const {
    // A raster record of width 0 takes the raster's width, or fills the screen while it has no
    // raster.
    if (IsTexture() || m_w != 0) return HorizontalAdjust(m_scale_x * m_w);
    return m_raster ? HorizontalAdjust(m_scale_x * static_cast<float>(RwRasterGetWidth(m_raster))) : DeviceWidth();
}

float sUILayout::h() const {
    if (IsTexture() || m_h != 0) return VerticalAdjust(m_scale_y * m_h);
    return m_raster ? VerticalAdjust(m_scale_y * static_cast<float>(RwRasterGetHeight(m_raster))) : DeviceHeight();
}

sUILayout::RECT sUILayout::GetRect(float fill) const {
    const auto shareBeforeAnchor = [this](uint32_t near, uint32_t far) {
        const uint32_t edges = m_flags & (near | far);
        return edges == near ? 0 : edges == far ? 1 : 0.5f;
    };
    // Shortening comes before anchoring, so the anchored edge stays put. At x 100 and width 80, a
    // fill of 0.5 leaves 40 pixels: from 100 with kLeft, from 60 with kRight, from 80 when
    // centred.
    const float width = fill * w(), height = h();
    const float l = x() - shareBeforeAnchor(kLeft, kRight) * width, t = y() - shareBeforeAnchor(kTop, kBottom) * height;
    return {l, t, l + width, t + height};
}

void sUILayout::GetDeviceRect(RECT* rect, float fill) const { *rect = GetRect(fill); }

void sUILayout::GetDeviceRect(float* l, float* t, float* r, float* b, float fill) const {
    const RECT rect = GetRect(fill);
    *l = rect.l, *t = rect.t, *r = rect.r, *b = rect.b;
}

void sUILayout::GetBBox(Font::BBox* box) const {
    const RECT rect = GetRect(1);
    *box = {rect.l, rect.t, rect.w(), rect.h()};
}

bool sUILayout::Contains(float x, float y) const {
    const RECT rect = GetRect(1);
    return rect.l <= x && x <= rect.r && rect.t <= y && y <= rect.b;
}

float sUILayout::DeviceHeight() { return static_cast<float>(gREVCurrentEFBHeight); }

float sUILayout::DevicePixelAspectRatioAdjust(float x) {
    MakeSquarePixels(&x, nullptr);
    return x;
}

// The fill is used twice: GetRect shortens the rectangle and MakeVerts cuts the texture to match,
// so the picture is cropped, not squeezed. The other overloads expect a rectangle that is already
// shortened.
void sUILayout::Render(const RwRGBA* colour, float z, float fill) const {
    const RECT rect = GetRect(fill);
    Render(colour, &rect, z, fill);
}

void sUILayout::Render(const RwRGBA* colour, const RECT* rect, float z, float fill) const {
    Render(colour, rect->l, rect->t, rect->r, rect->b, z, fill);
}

void sUILayout::Render(const RwRGBA* colour, float l, float t, float r, float b, float z, float fill) const {
    if (m_flags & (kFrameOnly | kHidden)) return;
    rwGameCube2DVertex corners[4];
    MakeVerts(corners, l, t, r, b, z == kLayerDepth ? GetZ(0, m_layer) : z, fill, colour);
    if (IsTexture() || m_raster) SetQuadRaster(IsTexture() ? Texture()->GetRaster() : m_raster);
    RenderCorners(corners);
}

void sUILayout::MakeVerts(rwGameCube2DVertex* vertices, float l, float t, float r, float b, float z, float fill,
                          const RwRGBA* colour) const {
    const float left = m_uvL, top = m_uvT, right = m_uvR, bottom = m_uvB;
    // After a quarter turn the texture's v runs across the screen, so the fill cuts v there and u
    // in the other cases. Two of these flags together match no case and draw unturned.
    const float filledU = left + fill * (right - left), filledV = top + fill * (bottom - top);
    std::array<RwV2d, 4> uv;
    switch (m_flags & (kTurnedLeft | kTurnedHalf | kTurnedRight | kMirrored)) {
        case kTurnedLeft:
            uv = {{{right, top}, {left, top}, {right, filledV}, {left, filledV}}};
            break;
        case kTurnedHalf:
            uv = {{{filledU, bottom}, {filledU, top}, {left, bottom}, {left, top}}};
            break;
        case kTurnedRight:
            uv = {{{left, filledV}, {right, filledV}, {left, top}, {right, top}}};
            break;
        case kMirrored:
            uv = {{{filledU, top}, {filledU, bottom}, {left, top}, {left, bottom}}};
            break;
        default:
            uv = {{{left, top}, {left, bottom}, {filledU, top}, {filledU, bottom}}};
    }
    for (int corner = 0; corner < 4; ++corner) {
        MakeVert(&vertices[corner], corner < 2 ? l : r, corner % 2 ? b : t, z, uv[corner].x, uv[corner].y, colour);
    }
}

}  // namespace HUD
