// Where an element of the HUD lies, and what it shows.
//
// A record is placed on a virtual screen of 640 x 480 that is squeezed into the safe frame, or in per cent of its
// parent's size from the parent's anchor. Sizes are in the units of the windows: 528 make the picture's height, and
// they are square on the player's screen. All answers are pixels of the frame buffer. Records that the table doesn't
// place are hidden.
#pragma once

#include <cstdint>

#include "game/UI/Hud/Layout/eLayoutId.h"
#include "game/UI/Hud/Layout/sHudTexture.h"
#include "game/UI/Hud/Quads.h"
#include "game/UI/Hud/Values/FlagWord.h"

namespace Font {
struct BBox;
}

namespace HUD {

struct sUILayout {
    enum eFlags : uint32_t {
        kFrameOnly = 0x1,  // places others and is never drawn
        kLeft = 0x2,       // which edge the position names; neither or both of a pair: the centre
        kRight = 0x4,
        kTop = 0x8,
        kBottom = 0x10,
        kHidden = 0x40,
        kTurnedLeft = 0x80,  // the texture
        kTurnedHalf = 0x100,
        kTurnedRight = 0x200,
        kRelative = 0x400,
        kSetUp = 0x800,
        kParentIsInstance = 0x1000,
        kRaster = 0x2000,
        kMirrored = 0x10000,
    };
    struct RECT {
        float l = 0, t = 0, r = 0, b = 0;
        float w() const { return r - l; }
        float h() const { return b - t; }
    };
    static constexpr RwV2d ScrSize{640, 480}, ScrCentre{320, 240};
    static constexpr float kLayerDepth = -1;  // as a z: that of the record's layer

    sUILayout() = default;
    sUILayout(eLayoutId id, eHudTexture texture, float x, float y, int16_t w, int16_t h, int16_t u, int16_t v,
              eLayer layer, uint32_t flags, eLayoutId parent = eLayoutId_None);
    sUILayout(const sUILayout&) = default;
    sUILayout& operator=(const sUILayout& other);  // takes its row of the table, and is set up anew

    static sUILayout* Fetch(eLayoutId id);  // never null
    static void Init(bool keepScale);
    void Setup(bool keepScale, bool wide);

    void SetAssociatedLayout(sUILayout* parent);
    void SetRaster(RwRaster* raster, bool resize);  // it stays the caller's
    void CacheUVs();
    void SetScale(float scale) { SetScaleXY(scale, scale); }
    void SetScaleXY(float x, float y) { m_scale_x = x, m_scale_y = y; }
    float GetScaleX() const { return m_scale_x; }
    float GetScaleY() const { return m_scale_y; }
    int GetAlpha() const { return static_cast<int>(m_actualAlpha); }
    void Show(bool show = true) { m_flags = show ? m_flags & ~kHidden : m_flags | kHidden; }
    void Hide() { Show(false); }
    void ResetUpdateData() { m_updateFlags.Clear(); }
    const char* Name() const { return ""; }
    bool IsRaster() const { return m_flags & kRaster; }
    bool IsTexture() const { return !IsRaster(); }
    const sHudTexture* Texture() const { return &hudTexture[m_textureId == eHudTextureNone ? 0 : m_textureId]; }

    // The anchor and the size.
    float x() const;
    float y() const;
    float w() const;
    float h() const;
    float GetRelativeX(float share) const { return x() + share * w(); }
    float GetRelativeY(float share) const { return y() + share * h(); }
    // A fill below 1 shortens the width.
    void GetDeviceRect(RECT* rect, float fill) const;
    void GetDeviceRect(float* l, float* t, float* r, float* b, float fill) const;
    float left() const { return GetRect(1).l; }
    void GetBBox(Font::BBox* box) const;
    bool Contains(float x, float y) const;  // also while it is hidden

    static float DeviceWidth() { return 640; }
    static float DeviceHeight();
    static float DeviceHalfWidth() { return DeviceWidth() / 2; }
    static float DeviceHalfHeight() { return DeviceHeight() / 2; }
    static float DevicePixelAspectRatioAdjust(float x);
    // From units to pixels.
    static float VerticalAdjust(float y) { return y * DeviceHeight() / 528; }
    static float HorizontalAdjust(float x) { return DevicePixelAspectRatioAdjust(VerticalAdjust(x)); }

    void Render(const RwRGBA* colour, float z, float fill) const;
    void Render(const RwRGBA* colour, const RECT* rect, float z, float fill) const;
    void Render(const RwRGBA* colour, float l, float t, float r, float b, float z, float fill) const;
    // Top left, bottom left, top right, bottom right.
    void MakeVerts(rwGameCube2DVertex* vertices, float l, float t, float r, float b, float z, float fill,
                   const RwRGBA* colour) const;

    eLayoutId m_layoutId = eLayoutId_None;
    eHudTexture m_textureId = eHudTextureNone;
    RwRaster* m_raster = nullptr;
    float m_x = 0, m_y = 0;
    int16_t m_w = 0, m_h = 0;  // 0: the texture's or the raster's
    int16_t m_u = 0, m_v = 0;  // where the part of the texture begins that is shown
    eLayer m_layer = eLayer_0;
    uint32_t m_flags = kHidden;
    eLayoutId m_associatedLayout = eLayoutId_None;
    sUILayout* m_associatedInstance = nullptr;
    float m_origX = 0, m_origY = 0;
    float m_scale_x = 1, m_scale_y = 1;
    RwV2d m_virtualPos{};  // -1 to 1 across the virtual screen
    float m_uvL = 0, m_uvT = 0, m_uvR = 1, m_uvB = 1;
    FlagWord m_updateFlags;
    float m_actualAlpha = 0;  // 0 to 255

private:
    const sUILayout& GetParent() const;
    RECT GetRect(float fill) const;

    static sUILayout m_layouts[eLayoutId_NumIds];
};

}  // namespace HUD
