// What the chip's state is made of. The functions in gx.h set it.
//
// A stage of the combiner computes, for colour and alpha apart, (d + or - mix(a, b, c) + bias) * scale. a, b and c
// count 0 to 255; d and the four registers are signed and reach from -1024 to 1023 unless the stage clamps to 0 to 255.
#pragma once

#include <cstdint>

namespace gx {
class Texture;
}

struct GXColor {
    uint8_t r = 0, g = 0, b = 0, a = 0;
    bool operator==(const GXColor&) const = default;
};

struct GXColorS10 {
    int16_t r = 0, g = 0, b = 0, a = 0;
};

// Row by row: x' = m[0][0] * x + m[0][1] * y + m[0][2] * z + m[0][3].
struct Mtx {
    float m[3][4] = {{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, 0}};
};

// The combiner.

enum GXTevColorArg : uint8_t {
    GX_CC_CPREV,
    GX_CC_APREV,
    GX_CC_C0,
    GX_CC_A0,
    GX_CC_C1,
    GX_CC_A1,
    GX_CC_C2,
    GX_CC_A2,
    GX_CC_TEXC,
    GX_CC_TEXA,
    GX_CC_RASC,
    GX_CC_RASA,
    GX_CC_ONE,
    GX_CC_HALF,
    GX_CC_KONST,
    GX_CC_ZERO
};
enum GXTevAlphaArg : uint8_t {
    GX_CA_APREV,
    GX_CA_A0,
    GX_CA_A1,
    GX_CA_A2,
    GX_CA_TEXA,
    GX_CA_RASA,
    GX_CA_KONST,
    GX_CA_ZERO
};
// The comparisons give d + c where they hold and d elsewhere, without bias and scale.
enum GXTevOp : uint8_t {
    GX_TEV_ADD,
    GX_TEV_SUB,
    GX_TEV_COMP_R8_GT,  // for colour: the red of a is above that of b
    GX_TEV_COMP_A8_EQ   // for alpha: a equals b
};
enum GXTevBias : uint8_t { GX_TB_ZERO, GX_TB_ADDHALF, GX_TB_SUBHALF };
enum GXTevScale : uint8_t { GX_CS_SCALE_1, GX_CS_SCALE_2, GX_CS_SCALE_4, GX_CS_DIVIDE_2 };
enum GXTevRegID : uint8_t { GX_TEVPREV, GX_TEVREG0, GX_TEVREG1, GX_TEVREG2 };
enum GXTevMode : uint8_t { GX_MODULATE, GX_REPLACE, GX_PASSCLR };

// The constant that a stage's KONST inputs read: a fraction, one of the four constants (its colour in colour inputs,
// its alpha in alpha inputs), or one component of it.
enum GXTevKSel : uint8_t {
    GX_TEV_K_1,
    GX_TEV_K_7_8,
    GX_TEV_K_3_4,
    GX_TEV_K_5_8,
    GX_TEV_K_1_2,
    GX_TEV_K_3_8,
    GX_TEV_K_1_4,
    GX_TEV_K_1_8,
    GX_TEV_K0,
    GX_TEV_K1,
    GX_TEV_K2,
    GX_TEV_K3,
    GX_TEV_K0_R,
    GX_TEV_K1_R,
    GX_TEV_K2_R,
    GX_TEV_K3_R,
    GX_TEV_K0_G,
    GX_TEV_K1_G,
    GX_TEV_K2_G,
    GX_TEV_K3_G,
    GX_TEV_K0_B,
    GX_TEV_K1_B,
    GX_TEV_K2_B,
    GX_TEV_K3_B,
    GX_TEV_K0_A,
    GX_TEV_K1_A,
    GX_TEV_K2_A,
    GX_TEV_K3_A
};

enum GXTevColorChan : uint8_t { GX_CH_RED, GX_CH_GREEN, GX_CH_BLUE, GX_CH_ALPHA };
enum GXChannelID : uint8_t {
    GX_COLOR0A0,
    GX_COLOR1A1,
    GX_COLOR_NULL,
    GX_COLOR0 = GX_COLOR0A0,
    GX_COLOR1 = GX_COLOR1A1
};

inline constexpr uint8_t GX_TEXCOORD_NULL = 255, GX_TEXMAP_NULL = 255;
inline constexpr int GX_MAX_TEVSTAGE = 16, GX_MAX_TEXCOORD = 8, GX_MAX_TEXMAP = 8, GX_MAX_LIGHT = 8;

// A warp moves the place where a stage reads its map. An indirect stage reads a texel of another map first; its red,
// green and blue, each less 128, go through a matrix, and the result counts texels of the map that the stage reads.
inline constexpr int GX_MAX_INDTEXSTAGE = 2, GX_MAX_INDTEXMTX = 3;
inline constexpr uint8_t GX_INDTEXSTAGE_NULL = 255;

struct GXIndStage {
    uint8_t coord = GX_TEXCOORD_NULL, map = GX_TEXMAP_NULL;
};

struct GXIndMtx {
    float m[2][3] = {};
};

template <class Arg>
struct GXCombine {
    Arg a, b, c, d;
    GXTevOp op = GX_TEV_ADD;
    GXTevBias bias = GX_TB_ZERO;
    GXTevScale scale = GX_CS_SCALE_1;
    bool clamp = true;
    GXTevRegID out = GX_TEVPREV;
};

struct GXTevStage {
    uint8_t coord = GX_TEXCOORD_NULL, map = GX_TEXMAP_NULL;
    GXChannelID channel = GX_COLOR0A0;
    uint8_t rasSwap = 0, texSwap = 0;  // numbers of swap tables
    uint8_t warp = GX_INDTEXSTAGE_NULL, warpMatrix = 0;
    GXTevKSel kColor = GX_TEV_K_1, kAlpha = GX_TEV_K_1;
    GXCombine<GXTevColorArg> color{GX_CC_ZERO, GX_CC_ZERO, GX_CC_ZERO, GX_CC_RASC};
    GXCombine<GXTevAlphaArg> alpha{GX_CA_ZERO, GX_CA_ZERO, GX_CA_ZERO, GX_CA_RASA};
};

struct GXSwapTable {
    GXTevColorChan r = GX_CH_RED, g = GX_CH_GREEN, b = GX_CH_BLUE, a = GX_CH_ALPHA;
};

// Texture coordinates.

enum GXTexGenType : uint8_t { GX_TG_MTX2x4, GX_TG_MTX3x4 };  // the second divides by its third row
enum GXTexGenSrc : uint8_t {
    GX_TG_POS,
    GX_TG_NRM,
    GX_TG_TEX0,
    GX_TG_TEX1,
    GX_TG_TEX2,
    GX_TG_TEX3,
    GX_TG_TEX4,
    GX_TG_TEX5,
    GX_TG_TEX6,
    GX_TG_TEX7
};
enum GXTexMtx : uint8_t {
    GX_TEXMTX0 = 30,
    GX_TEXMTX1 = 33,
    GX_TEXMTX2 = 36,
    GX_TEXMTX3 = 39,
    GX_TEXMTX4 = 42,
    GX_TEXMTX5 = 45,
    GX_TEXMTX6 = 48,
    GX_TEXMTX7 = 51,
    GX_TEXMTX8 = 54,
    GX_TEXMTX9 = 57,
    GX_IDENTITY = 60
};

struct GXTexGen {
    GXTexGenType type = GX_TG_MTX2x4;
    GXTexGenSrc source = GX_TG_TEX0;
    GXTexMtx matrix = GX_IDENTITY;
    bool texels = false;  // counts texels of the map instead of whole maps
};

// Textures.

enum GXTexFmt : uint8_t { GX_TF_I8 = 1, GX_TF_RGBA8 = 6, GX_TF_CMPR = 14 };
enum GXTexWrapMode : uint8_t { GX_CLAMP, GX_REPEAT, GX_MIRROR };
enum GXTexFilter : uint8_t { GX_NEAR, GX_LINEAR, GX_NEAR_MIP_NEAR, GX_LIN_MIP_NEAR, GX_NEAR_MIP_LIN, GX_LIN_MIP_LIN };
enum GXAnisotropy : uint8_t { GX_ANISO_1, GX_ANISO_2, GX_ANISO_4 };

// A texture and how it is looked at; several may show the same one. Without a texture it reads as white.
struct GXTexObj {
    const gx::Texture* texture = nullptr;
    GXTexWrapMode wrapS = GX_REPEAT, wrapT = GX_REPEAT;
    GXTexFilter filter = GX_LINEAR;
    GXAnisotropy anisotropy = GX_ANISO_1;
    float lodBias = 0;
};

// Lighting.

enum GXLightKind : uint8_t { GX_LIGHT_DIRECTIONAL, GX_LIGHT_POINT, GX_LIGHT_SPOT, GX_LIGHT_SOFTSPOT };

// In the space that the position matrix leads to. Light falls off evenly and ends at the radius; a spot's cone has a
// hard edge, a soft spot's light falls off from the axis to the edge.
struct GXLightObj {
    GXLightKind kind = GX_LIGHT_DIRECTIONAL;
    GXColor color;
    float position[3] = {};
    float direction[3] = {0, 0, -1};  // in which the light shines; of length 1
    float radius = 1;
    float cone = 0;  // radians from the axis to the edge
};

// Where a colour comes from: the channel's register, the vertex, or their product. A vertex without colour is white.
enum GXColorSrc : uint8_t { GX_SRC_REG, GX_SRC_VTX, GX_SRC_REG_VTX };

// The colour that a vertex hands to the combiner: material * (ambient + what the lights give), or, unlit, the material
// alone. Its alpha is the material's.
struct GXChannel {
    bool lit = false;
    bool prelit = false;  // of a lit channel: the vertex colour is added at the end, and its alpha multiplied in
    GXColorSrc material = GX_SRC_VTX;
    uint8_t lights = 0;  // a bit for each
    GXColor ambientColor{0, 0, 0, 255}, materialColor{255, 255, 255, 255};
};

// Projection. Eye space has x to the right, y up and looks along -z. Perspective: x' = p1 * x + p2 * z, y' = p3 * y +
// p4 * z, z' = p5 * z + p6, w' = -z; orthographic: x' = p1 * x + p2, and so on, w' = 1. -w' is left, bottom and near,
// w' the opposite.
enum GXProjectionType : uint8_t { GX_PERSPECTIVE, GX_ORTHOGRAPHIC };
struct GXProjection {
    GXProjectionType type = GX_ORTHOGRAPHIC;
    float p1 = 1, p2 = 0, p3 = 1, p4 = 0, p5 = -1, p6 = 0;
};

// Pixels.

enum GXCompare : uint8_t { GX_NEVER, GX_LESS, GX_EQUAL, GX_LEQUAL, GX_GREATER, GX_NEQUAL, GX_GEQUAL, GX_ALWAYS };
enum GXBlendMode : uint8_t { GX_BM_NONE, GX_BM_BLEND, GX_BM_SUBTRACT };  // subtract: the picture minus the source
enum GXBlendFactor : uint8_t {
    GX_BL_ZERO,
    GX_BL_ONE,
    GX_BL_SRCCLR,
    GX_BL_INVSRCCLR,
    GX_BL_SRCALPHA,
    GX_BL_INVSRCALPHA,
    GX_BL_DSTALPHA,
    GX_BL_INVDSTALPHA,
    GX_BL_DSTCLR,
    GX_BL_INVDSTCLR
};
// Front faces run counter-clockwise in the picture; through a mirroring position matrix they still count as front.
enum GXCullMode : uint8_t { GX_CULL_NONE, GX_CULL_FRONT, GX_CULL_BACK, GX_CULL_ALL };
enum GXFogType : uint8_t { GX_FOG_NONE, GX_FOG_LIN };

struct GXBlend {
    GXBlendMode mode = GX_BM_NONE;
    GXBlendFactor source = GX_BL_ONE, destination = GX_BL_ZERO;
    bool operator==(const GXBlend&) const = default;
};
struct GXDepth {
    bool test = true, write = true;  // writing needs no test
    GXCompare function = GX_LEQUAL;
    bool operator==(const GXDepth&) const = default;
};
struct GXAlphaTest {
    GXCompare function = GX_ALWAYS;
    uint8_t reference = 0;
};
struct GXFog {
    GXFogType type = GX_FOG_NONE;
    float start = 0, end = 1;  // distances along the view
    GXColor color;
};

enum GXPrimitive : uint8_t {
    GX_POINTS,
    GX_LINES,
    GX_LINESTRIP,
    GX_TRIANGLES,
    GX_TRIANGLESTRIP,
    GX_TRIANGLEFAN,
    GX_QUADS
};

namespace gx {

inline constexpr int kFrameWidth = 640, kFrameHeight = 528;  // of the frame buffer

struct Rect {
    int x = 0, y = 0, width = 0, height = 0;
    bool operator==(const Rect&) const = default;
};

struct State {
    GXTevStage stage[GX_MAX_TEVSTAGE];
    GXTexGen gen[GX_MAX_TEXCOORD];
    GXChannel channel[2];
    GXIndStage indirect[GX_MAX_INDTEXSTAGE];
    uint8_t stages = 1, gens = 0, channels = 1, indirects = 0;
    GXIndMtx warp[GX_MAX_INDTEXMTX];
    GXSwapTable swap[4];
    GXColorS10 reg[4];
    GXColor k[4];
    Mtx tex[10], position, normal;
    GXProjection projection;
    GXTexObj map[GX_MAX_TEXMAP];
    GXLightObj light[GX_MAX_LIGHT];
    GXBlend blend;
    GXDepth depth;
    GXAlphaTest alphaTest;
    GXFog fog;
    GXCullMode cull = GX_CULL_NONE;
    bool colorUpdate = true, alphaUpdate = true;
    Rect viewport{0, 0, kFrameWidth, kFrameHeight}, scissor{0, 0, kFrameWidth, kFrameHeight};
};

}  // namespace gx
