/*
 * Turns named depth, blend, cull and fog modes into engine render states and remembers the last of
 * them. A blend mode is a row of a table; the two subtracting ones also go straight to GX, so
 * SetBlend first undoes what the mode before it left there. The blend mode also decides which fog
 * colour fits, and while fog is on SetBlend has ResetFogBlendColor send it.
 */
#include "game/System/Graphics/RenderState.h"

#include "platform/gx/gx.h"
#include "platform/rw/draw/RwRenderState.h"

namespace RenderState {

E_ZBuffer g_CurrentZMode = E_ZBuffer_Max;
E_Blend g_CurrentBlendState = E_Blend_Max;
// Equal to no mode that sets a state, so the first real SetCullMode isn't mistaken for a repeat.
E_CullMode g_CurrentCullMode = CullUnknown;
int32_t g_CurrentCullInvert = 0;
bool g_CurrentFogMode = false;
uint32_t g_CurrentFogColour = 0;
int32_t g_CurrentFogBlendMode = 0;

namespace {

constexpr int kSame = -1;  // the state stays as it is

struct BlendMode {
    int source, destination;
    int vertexAlpha;
    int test, reference;
    int fogBlendMode;
};

constexpr int kAlways = rwALPHATESTFUNCTIONALWAYS, kGreater = rwALPHATESTFUNCTIONGREATER;
// Indexed by E_Blend, so the rows must keep the order of the enum. OneBit passes alpha 129 and
// above, as the test is "greater than 128".
constexpr BlendMode kBlendModes[] = {
    {kSame, kSame, kSame, kSame, kSame, 0},                         // Unknown
    {rwBLENDONE, rwBLENDZERO, 0, kAlways, kSame, 0},                // NoBlend
    {rwBLENDSRCALPHA, rwBLENDINVSRCALPHA, 1, kGreater, 0, 0},       // Blend
    {rwBLENDSRCALPHA, rwBLENDINVSRCALPHA, 0, kGreater, 128, 0},     // OneBit
    {rwBLENDONE, rwBLENDINVSRCALPHA, 1, kGreater, 0, 1},            // HalfBlend
    {rwBLENDONE, rwBLENDONE, kSame, kAlways, kSame, 1},             // Add
    {rwBLENDSRCALPHA, rwBLENDONE, kSame, kGreater, 0, 1},           // AddModSrcAlpha
    {rwBLENDDESTALPHA, rwBLENDONE, kSame, kAlways, kSame, 1},       // AddModDestAlpha
    {rwBLENDONE, rwBLENDONE, kSame, kAlways, kSame, kSame},         // Sub
    {rwBLENDSRCALPHA, rwBLENDONE, kSame, kGreater, 0, 1},           // SubModSrcAlpha
    {rwBLENDDESTCOLOR, rwBLENDZERO, kSame, kAlways, kSame, 2},      // Multiply
    {rwBLENDDESTCOLOR, rwBLENDSRCCOLOR, kSame, kAlways, kSame, 3},  // MultiplyX2
};

void Set(RwRenderState state, int value) {
    if (value != kSame) {
        RwRenderStateSet(state, value);
    }
}

// The chip subtracts behind the engine's back, so it must be told to stop.
void EndSubtraction() {
    // Unknown counts too, since nothing is known then about what the chip was told last.
    if (g_CurrentBlendState == Unknown || g_CurrentBlendState == Sub || g_CurrentBlendState == SubModSrcAlpha) {
        Set(rwRENDERSTATESRCBLEND, rwBLENDONE);
        Set(rwRENDERSTATEDESTBLEND, rwBLENDONE);
        GXSetBlendMode(GX_BM_BLEND, GX_BL_ONE, GX_BL_ONE);
    }
}

}  // namespace

void SetZMode(E_ZBuffer mode) {
    // Relies on the order of the enum: the two values behind WriteZOnly are only remembered.
    if (mode <= WriteZOnly) {
        Set(rwRENDERSTATEZTESTENABLE, mode == NormalZBuffer || mode == CompareZOnly);
        Set(rwRENDERSTATEZWRITEENABLE, mode == NormalZBuffer || mode == WriteZOnly);
    }
    g_CurrentZMode = mode;
}

E_ZBuffer GetZMode() { return g_CurrentZMode; }

void SetBlend(E_Blend mode) {
    // Must come before the new mode is stored, because it looks at the old one.
    EndSubtraction();
    g_CurrentBlendState = mode;
    if (mode < E_Blend_Max) {
        const BlendMode& states = kBlendModes[mode];
        Set(rwRENDERSTATESRCBLEND, states.source);
        Set(rwRENDERSTATEDESTBLEND, states.destination);
        Set(rwRENDERSTATEVERTEXALPHAENABLE, states.vertexAlpha);
        Set(rwRENDERSTATEALPHATESTFUNCTION, states.test);
        Set(rwRENDERSTATEALPHATESTFUNCTIONREF, states.reference);
        // Sub has no choice of its own and keeps that of the mode before it.
        if (states.fogBlendMode != kSame) {
            g_CurrentFogBlendMode = states.fogBlendMode;
        }
    }
    // Has to follow the table's states, which describe an addition for these two modes.
    if (mode == Sub || mode == SubModSrcAlpha) {
        GXSetBlendMode(GX_BM_SUBTRACT, mode == Sub ? GX_BL_ONE : GX_BL_SRCALPHA, GX_BL_ONE);
    }
    if (mode != Unknown && g_CurrentFogMode) {
        ResetFogBlendColor();
    }
}

E_Blend GetBlend() { return g_CurrentBlendState; }

void SetCullMode(E_CullMode mode) {
    // A change of g_CurrentCullInvert alone doesn't get past this. CullUnknown sets no state but
    // is remembered, so passing it first lets the same mode through again.
    if (mode == g_CurrentCullMode) {
        return;
    }
    if (mode == CullNone) {
        Set(rwRENDERSTATECULLMODE, rwCULLMODECULLNONE);
    } else if (mode == CullBack || mode == CullFront) {
        // With bit 0 set, CullBack gives 1 != 1, so the front is culled, and CullFront gives 0 !=
        // 1, so the back is.
        const bool back = (mode == CullBack) != (g_CurrentCullInvert & 1);
        Set(rwRENDERSTATECULLMODE, back ? rwCULLMODECULLBACK : rwCULLMODECULLFRONT);
    }
    g_CurrentCullMode = mode;
}

void ResetFogBlendColor() {
    // Each is what the blend mode leaves the picture alone with: the scene's colour, black, white, and half of it.
    const uint32_t colours[] = {g_CurrentFogColour, 0x00000000, 0xFFFFFFFF, 0x80808080};
    if (g_CurrentFogBlendMode >= 0 && g_CurrentFogBlendMode < 4) {
        RwRenderStateSet(rwRENDERSTATEFOGCOLOR, static_cast<RwInt32>(colours[g_CurrentFogBlendMode]));
    }
}

void SetFogOff() {
    // Keeps SetBlend from sending fog colours; the colour and its blend mode stay stored.
    g_CurrentFogMode = false;
    Set(rwRENDERSTATEFOGENABLE, 0);
}

}  // namespace RenderState
