/*
 * Draws every effect as quads over the finished picture. Render and RenderSoft first fill s_Live,
 * which GatherGlow and CircularBlur read, and then lay the glow left in m_quarter over the whole
 * picture. Small pictures are drawn in a corner of the frame buffer, so BorrowCorner and
 * ReturnCorner come in pairs around such drawing. Gamma and filter share DrawThroughTable, which
 * looks up a table for each pixel. The static operations reach the textures through
 * s_CurrentInstance.
 */
#include "game/System/Graphics/FullScreenEffects/CBloom.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "game/System/DebugMenu/DebugMenu.h"
#include "game/System/Graphics/FullScreenEffects/ScreenPass.h"
#include "game/System/Types/VideoMode.h"
#include "platform/console/os.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/materials/RwRaster.h"

namespace {

constexpr float kFullTurn = 2 * std::numbers::pi_v<float>;
constexpr int kTableSize = 256;

// Serves both the debug menu and Limit. The lower bound of 1 for the samples lets CircularBlur
// divide by them, and the finite bounds of the rotation keep an infinity out of its fmod, which
// would yield NaN.
constexpr struct {
    const char* label;
    float BloomSettings::*value;
    float low, high;
} kBloomRanges[] = {
    {"Threshold", &BloomSettings::Threshold, 0, 1},
    {"Core Intensity", &BloomSettings::CoreIntensity, 0, 2},
    {"Tint R", &BloomSettings::Tint_R, 0, 1},
    {"Tint G", &BloomSettings::Tint_G, 0, 1},
    {"Tint B", &BloomSettings::Tint_B, 0, 1},
    {"Intensity", &BloomSettings::Intensity, 0, 2},
    {"Accumulate Samples", &BloomSettings::Accumulate_Samples, 1, 25},
    {"Accumulate Intensity", &BloomSettings::Accumulate_Intensity, 0, 10},
    {"Accumulate Scale", &BloomSettings::Accumulate_Scale, 0, 5},
    {"Accumulate Rotate", &BloomSettings::Accumulate_Rotate, -FLT_MAX, FLT_MAX},
};

// What is no number becomes the lowest.
void Limit(BloomSettings& settings) {
    for (const auto& range : kBloomRanges) {
        // Given a NaN, fmax returns its other argument, whereas std::clamp would hand the NaN on.
        settings.*range.value = std::fmin(std::fmax(settings.*range.value, range.low), range.high);
    }
}

GXColor Grey(uint8_t level, uint8_t alpha = 255) { return {level, level, level, alpha}; }

// Shifts count whole sixteenths of a texel.
float Sixteenths(float count, int texels) { return std::trunc(count) / static_cast<float>(16 * texels); }

void CopyHalved(const RwCamera& camera, OwnedPtr<gx::Texture>& copy) {
    const RwRaster* raster = RwCameraGetRaster(&camera);
    // Without a raster the former copy stays, or null if there was none.
    if (!raster) return;
    const int width = RwRasterGetWidth(raster), height = RwRasterGetHeight(raster);
    // The texture is kept while the size stays the same: a raster of 640 by 480 goes on using one
    // of 320 by 240.
    if (!copy || copy->width() != width / 2 || copy->height() != height / 2) {
        copy = OwnedPtr(new gx::Texture(GX_TF_RGBA8, width / 2, height / 2));
    }
    gx::copy({0, 0, width, height}, *copy, true);
}

}  // namespace

CBloom::CBloom(int width, int height)
    : m_whole(GX_TF_RGBA8, width, height),
      m_half(GX_TF_RGBA8, width / 2, height / 2),
      m_quarter(GX_TF_RGBA8, width / 4, height / 4),
      m_eighth(GX_TF_RGBA8, width / 8, height / 8),
      m_savedCorner(GX_TF_RGBA8, width / 4, height / 4),
      m_gammaTable(GX_TF_I8, kTableSize, 1),
      m_filterTable(GX_TF_RGBA8, kTableSize, 1) {
    using namespace RWS::DebugMenu;
    s_CurrentInstance = this;
    CEntry* folder = Add("Bloom Default Settings", Add("Effects", Add("Graphics")));
    for (const auto& range : kBloomRanges) Add(range.label, s_Default.*range.value, folder, range.low, range.high);
}

CBloom::~CBloom() { s_CurrentInstance = nullptr; }

// The caller has to keep the returned pass in a local while it draws, because its end restores the
// chip. A pass is about to change the picture, so the refraction copy no longer matches it.
ScreenPass CBloom::StateSetup() {
    m_RefractionDirty = true;
    return ScreenPass(m_whole.width(), m_whole.height());
}

// Both copies must be made before anything is drawn in the corner: one saves its pixels at full
// size, the other takes the whole picture at half size as the source for the small drawing.
void CBloom::BorrowCorner(const ScreenPass& pass) {
    gx::copy(ScreenPass::Corner(m_savedCorner), m_savedCorner);
    gx::copy(pass.Whole(), m_half, true);
}

// What was drawn there is in m_quarter from now on.
void CBloom::ReturnCorner(const ScreenPass& pass) {
    const gx::Rect corner = ScreenPass::Corner(m_savedCorner);
    // The result has to be fetched first, since the next draw covers it with the saved pixels.
    gx::copy(corner, m_quarter);
    pass.Draw(corner, &m_savedCorner, ScreenPass::kWhite, ScreenPass::kReplace);
}

void CBloom::Render(RwCamera* camera, float step) {
    // The defaults can be changed from the debug menu, and the hook may write anything into
    // s_Live, so both are limited. Starting from s_Default each time keeps the hook's changes from
    // adding up over the pictures.
    Limit(s_Default);
    s_Live = s_Default;
    if (s_liveHook) s_liveHook(*RwFrameGetLTM(RwCameraGetFrame(camera)), step);
    Limit(s_Live);

    const ScreenPass pass = StateSetup();
    GatherGlow(pass);
    const auto tint = [](float part) { return OSf32tou8(255 * part * s_Live.Intensity); };
    pass.Draw(pass.Whole(), &m_quarter, {tint(s_Live.Tint_R), tint(s_Live.Tint_G), tint(s_Live.Tint_B), 255},
              ScreenPass::kAdd);
}

void CBloom::RenderSoft(RwCamera*, float) {
    constexpr uint8_t kQuarter = 64;
    // Replaces all of s_Live, so neither the defaults nor the hook count here. With a threshold of
    // 0 even dark parts glow.
    s_Live = {.Threshold = 0,
              .CoreIntensity = 0.3f,
              .Accumulate_Intensity = s_PseudoHDR ? 1.4f : 0.7f,
              .Accumulate_Scale = 1.7f};
    const ScreenPass pass = StateSetup();
    GatherGlow(pass);
    pass.Draw(pass.Whole(), &m_quarter, Grey(255, kQuarter), ScreenPass::kBlend);
}

// Leaves it in m_quarter.
void CBloom::GatherGlow(const ScreenPass& pass) {
    const bool doubled = s_PseudoHDR;
    const uint8_t threshold = OSf32tou8(255 * s_Live.Threshold);
    const gx::Rect corner = ScreenPass::Corner(m_quarter);
    BorrowCorner(pass);
    GXSetTevColor(GX_TEVREG0, Grey(OSf32tou8(255 * s_Live.CoreIntensity), doubled ? threshold / 2 : threshold));
    SetColourStage(0, 0, 0, GX_CC_A0, GX_CC_ZERO, GX_CC_ZERO, GX_CC_TEXC);
    // Texture minus threshold; the clamp turns what lies below it into black.
    GXSetTevColorOp(0, GX_TEV_SUB, GX_TB_ZERO, GX_CS_SCALE_1, true, GX_TEVPREV);
    SetColourStage(1, GX_TEXCOORD_NULL, GX_TEXMAP_NULL, GX_CC_ZERO, GX_CC_CPREV, GX_CC_C0, GX_CC_ZERO);
    GXSetTevColorOp(1, GX_TEV_ADD, GX_TB_ZERO, doubled ? GX_CS_SCALE_2 : GX_CS_SCALE_1, true, GX_TEVPREV);
    GXSetNumTevStages(2);
    pass.DrawStages(corner, &m_half, ScreenPass::kReplace);
    // This smaller copy is the source of the blur, while the bright picture stays in the corner as
    // its base.
    gx::copy(corner, m_eighth, true);
    CircularBlur(pass);
    ReturnCorner(pass);
    // Comes after the corner is back, so that its pixels are doubled too, and before the caller
    // adds the glow, which already has its full brightness.
    if (doubled) RenderHDRBasic();
}

// The copies are added onto the bright picture that stands in the corner already.
void CBloom::CircularBlur(const ScreenPass& pass) {
    constexpr float kFirstAngle = 0.1f, kHalfTexel = 8, kBias = 4;  // the last two in sixteenths
    constexpr float kNarrow = 4 / 3.0f;
    const float samples = s_Live.Accumulate_Samples, scale = s_Live.Accumulate_Scale;
    // The weight falls as the samples rise, which keeps the sum of the copies alike. At scale 1.5
    // and intensity 1, 25 samples weigh 96 each; 6 would get 400 and are held at 255.
    const GXColor weight = Grey(OSf32tou8(255 * s_Live.Accumulate_Intensity * scale * kFullTurn / samples));
    const int width = m_eighth.width(), height = m_eighth.height();
    const float radiusX = gWideScreen ? scale / kNarrow : scale;
    // Keeps the circle round on the screen. A picture of 640 by 480 has an eighth of 80 by 60, so
    // the factor is 4/3 x 60/80 = 1; on a wide screen the pixels are broader and radiusX shrinks
    // instead.
    const float radiusY = scale * kNarrow * static_cast<float>(height) / static_cast<float>(width);
    const float insetX = Sixteenths(kHalfTexel, width), insetY = Sixteenths(kHalfTexel, height);

    // Only the fraction of a turn counts, so a rotation that keeps growing does no harm: 2.25
    // turns act as 0.25.
    float angle = kFirstAngle + kFullTurn * std::fmod(s_Live.Accumulate_Rotate, 1.0f);
    for (long left = std::lround(samples); left > 0; --left, angle += kFullTurn / samples) {
        // At scale 1.5 on a narrow screen the first angle gives 24 x sin(0.1) = 2.4, cut to 2
        // sixteenths; with the bias the shift is 6/16 of a texel.
        const float x = Sixteenths(16 * radiusX * std::sin(angle), width) + Sixteenths(kBias, width);
        const float y = Sixteenths(16 * radiusY * std::cos(angle), height) + Sixteenths(kBias, height);
        pass.Draw(ScreenPass::Corner(m_quarter), &m_eighth, weight, ScreenPass::kAdd,
                  {x + insetX, y + insetY, x + 1 - insetX, y + 1 - insetY});
    }
}

// Averages six shifted readings of the half-size picture in a single draw, one stage for each,
// then blends the result over the sharp picture.
void CBloom::RenderBlur(RwCamera*, float level) {
    constexpr int kTaps = 6;
    // Rounded up: six times 43 is 258, so white stays white, while six times 42 would darken it to
    // 252.
    constexpr uint8_t kSixth = 43;
    constexpr float kFirstAngle = 0.3333f, kReach = 40;  // sixteenths of a texel at level 1
    const float aspect = GetPixelAspectRatio();
    const ScreenPass pass = StateSetup();
    BorrowCorner(pass);
    GXSetTevColor(GX_TEVREG1, Grey(kSixth));
    for (uint8_t tap = 0; tap < kTaps; ++tap) {
        const float angle = kFirstAngle + tap * kFullTurn / kTaps;
        // Matrix names are spaced by the rows a matrix takes up, so the step is the distance
        // between two of them and not 1.
        const auto matrix = static_cast<GXTexMtx>(GX_TEXMTX0 + tap * (GX_TEXMTX1 - GX_TEXMTX0));
        Mtx shift;
        shift.m[0][3] = Sixteenths(kReach * level * std::sin(angle) * aspect, m_half.width());
        shift.m[1][3] = Sixteenths(kReach * level * std::cos(angle), m_half.height());
        GXLoadTexMtxImm(shift, matrix);
        GXSetTexCoordGen(tap, GX_TG_MTX2x4, GX_TG_TEX0, matrix);
        // The first stage adds to zero, because no stage before it has left a colour.
        SetColourStage(tap, tap, 0, GX_CC_ZERO, GX_CC_TEXC, GX_CC_C1, tap ? GX_CC_CPREV : GX_CC_ZERO);
    }
    GXSetNumTexGens(kTaps);
    GXSetNumTevStages(kTaps);
    pass.DrawStages(ScreenPass::Corner(m_quarter), &m_half, ScreenPass::kReplace);
    ReturnCorner(pass);
    // The root makes weak blur show early: level 0.125 already covers half, and level 0.5 gives
    // 255.
    pass.Draw(pass.Whole(), &m_quarter, Grey(255, OSf32tou8(255 * std::sqrt(2 * level))), ScreenPass::kBlend);
}

// Each pixel selects the entry `first` + weights . (red, green, blue). A warp does the looking up: the stage reads one
// place of the table, and the picture moves that place along it.
void CBloom::DrawThroughTable(const ScreenPass& pass, const gx::Texture& table, const RwV3d& weights, float first,
                              const GXBlend& blend) {
    // The warp counts each colour from -128 to 127, so 128 times the weights is added back, and
    // the half aims at the centre of an entry. With weight 1 on green alone the middle is 128.5,
    // and a green of 200 moves it by 72 to 200.5, inside entry 200.
    const float middle = first + 128 * (weights.x + weights.y + weights.z) + 0.5f;
    gx::copy(pass.Whole(), m_whole);
    // GX_NEAR keeps neighbouring entries from being mixed. Map 0 is left for the picture, which
    // DrawStages loads.
    GXLoadTexObj({&table, GX_CLAMP, GX_CLAMP, GX_NEAR}, 1);
    // The zero scales give every vertex the same coordinate, so only the warp moves the reading
    // place.
    GXLoadTexMtxImm({{{0, 0, 0, middle / kTableSize}, {}, {}}}, GX_TEXMTX0);
    GXSetTexCoordGen(1, GX_TG_MTX2x4, GX_TG_TEX0, GX_TEXMTX0);
    GXSetNumTexGens(2);
    GXSetIndTexOrder(0, 0, 0);
    GXSetIndTexMtx(0, {{{weights.x, weights.y, weights.z}, {}}}, 0);
    GXSetNumIndStages(1);
    GXSetTevOrder(0, 1, 1, GX_COLOR_NULL);
    GXSetTevOp(0, GX_REPLACE);
    GXSetTevIndWarp(0, 0, 0);
    pass.DrawStages(pass.Whole(), &m_whole, blend);
}

// The table holds by how much each brightness is multiplied, 128 being once. Brightness counts as on a video signal.
void CBloom::RenderGamma(float gamma) {
    constexpr float kBlack = 16, kRange = 219;
    constexpr RwV3d kLuminance{0.257f, 0.504f, 0.098f};
    // The table is rebuilt only when gamma changes; the initial -1 makes the first real value
    // build it.
    if (std::exchange(m_tableGamma, gamma) != gamma) {
        uint8_t factors[kTableSize];
        for (int i = 0; i < kTableSize; ++i) {
            // The lower limit avoids a division by zero. With gamma 1.25, entry 71 has brightness
            // 0.251 and gets the factor 168, about 1.3 times; the darkest entries would exceed 255
            // and stay there.
            const float brightness = std::clamp((static_cast<float>(i) - kBlack) / kRange, 0.001f, 1.0f);
            factors[i] = OSf32tou8(128 * std::pow(brightness, 1 / gamma) / brightness);
        }
        m_gammaTable.load(0, factors);
    }
    DrawThroughTable(StateSetup(), m_gammaTable, kLuminance, kBlack, ScreenPass::kMultiplyX2);
}

void CBloom::RenderHDRBasic() { RenderBright(1); }

void CBloom::RenderBright(float value) {
    const ScreenPass pass = StateSetup();
    // 0.5 gives 63 + 128 = 191, which the doubling blend turns into about 1.5 times.
    pass.Draw(pass.Whole(), nullptr, Grey(OSf32tou8(std::trunc(127 * value) + 128)), ScreenPass::kMultiplyX2);
}

void CBloom::RenderFilter(RwCamera*, const RwRGBA* table) {
    // Reads 256 entries on every call, so the caller may change the table between pictures. The
    // alpha of an entry decides how far it covers the pixel.
    m_filterTable.load(0, &table->red);
    DrawThroughTable(StateSetup(), m_filterTable, {0, 1, 0}, 0, ScreenPass::kBlend);
}

void CBloom::SetupRefraction(int map, bool force) {
    CBloom* self = s_CurrentInstance;
    if (!self) return;
    // A light's camera draws a shadow map, not the scene.
    const RwCamera* camera = RwCameraGetCurrentCamera();
    if ((self->m_RefractionDirty || force) && camera && RwCameraGetProjection(camera) == rwPERSPECTIVE) {
        CopyHalved(*camera, self->m_refraction);
        self->m_RefractionDirty = false;
    }
    // Loaded on every call, with the former copy when no new one was due and with a null texture
    // before the first.
    GXLoadTexObj({self->m_refraction.get(), GX_CLAMP, GX_CLAMP}, map);
}

void CBloom::SetRefractionDirty() {
    if (s_CurrentInstance) s_CurrentInstance->m_RefractionDirty = true;
}

void CBloom::PrepareReflection() {
    const RwCamera* camera = RwCameraGetCurrentCamera();
    // Unlike the refraction this copies on every call, whatever the projection.
    if (s_CurrentInstance && camera) CopyHalved(*camera, s_CurrentInstance->m_reflection);
}

void CBloom::SetupReflection(int map) {
    if (s_CurrentInstance) GXLoadTexObj({s_CurrentInstance->m_reflection.get(), GX_CLAMP, GX_CLAMP}, map);
}
