/*
 * Keeps the value last set for each render state in one table and passes on to gx those that the
 * chip needs. RwRenderStateSet stores before it applies, because the Apply functions read the
 * table back through Get, and blending, fog and the alpha test combine several entries. States of
 * textures and the stencil are only stored.
 */
#include "platform/rw/draw/RwRenderState.h"

#include <array>

#include "platform/gx/gx.h"
#include "platform/rw/materials/RwTexture.h"

namespace {

using States = std::array<void*, rwRENDERSTATECOUNT>;

// Get undoes this cast. A fog colour of 0xFF000000 is negative as an RwInt32 and spreads its sign
// over the upper half of a 64-bit pointer; Get cuts that half off, so the colour comes back
// unchanged.
void* Value(RwInt32 value) { return reinterpret_cast<void*>(static_cast<intptr_t>(value)); }

States Defaults() {
    // States that aren't named below stay null, which Get reads as 0: fog is off and the alpha
    // reference is 0.
    States states{};
    const auto set = [&](RwRenderState state, RwInt32 value) { states[state] = Value(value); };
    set(rwRENDERSTATETEXTUREADDRESS, rwTEXTUREADDRESSWRAP);
    set(rwRENDERSTATETEXTUREADDRESSU, rwTEXTUREADDRESSWRAP);
    set(rwRENDERSTATETEXTUREADDRESSV, rwTEXTUREADDRESSWRAP);
    set(rwRENDERSTATETEXTUREFILTER, rwFILTERLINEAR);
    set(rwRENDERSTATEZTESTENABLE, true);
    set(rwRENDERSTATEZWRITEENABLE, true);
    set(rwRENDERSTATESRCBLEND, rwBLENDSRCALPHA);
    set(rwRENDERSTATEDESTBLEND, rwBLENDINVSRCALPHA);
    set(rwRENDERSTATEVERTEXALPHAENABLE, true);
    set(rwRENDERSTATEFOGTYPE, rwFOGTYPELINEAR);
    set(rwRENDERSTATECULLMODE, rwCULLMODECULLBACK);
    set(rwRENDERSTATEALPHATESTFUNCTION, rwALPHATESTFUNCTIONALWAYS);
    return states;
}

// What has been set. The chip holds what is in force: others write there too.
States& Current() {
    static States states = Defaults();
    return states;
}

RwInt32 Get(RwRenderState state) { return static_cast<RwInt32>(reinterpret_cast<intptr_t>(Current()[state])); }

// Without vertex alpha the source's counts as 1 wherever it would weigh something.
GXBlendFactor Factor(RwRenderState state) {
    // Indexed by RwBlendFunction, which begins at 1, so rwBLENDSRCALPHA (5) picks GX_BL_SRCALPHA.
    // Entry 0 only fills the gap.
    static constexpr GXBlendFactor kFactors[] = {GX_BL_ZERO,        GX_BL_ZERO,     GX_BL_ONE,         GX_BL_SRCCLR,
                                                 GX_BL_INVSRCCLR,   GX_BL_SRCALPHA, GX_BL_INVSRCALPHA, GX_BL_DSTALPHA,
                                                 GX_BL_INVDSTALPHA, GX_BL_DSTCLR,   GX_BL_INVDSTCLR};
    const RwInt32 value = Get(state);
    const GXBlendFactor factor = value > 0 && value <= rwBLENDINVDESTCOLOR ? kFactors[value] : GX_BL_ZERO;
    if (Get(rwRENDERSTATEVERTEXALPHAENABLE)) {
        return factor;
    }
    // With the default pair, GX_BL_SRCALPHA becomes GX_BL_ONE and GX_BL_INVSRCALPHA becomes
    // GX_BL_ZERO, so the source simply replaces the picture.
    return factor == GX_BL_SRCALPHA ? GX_BL_ONE : factor == GX_BL_INVSRCALPHA ? GX_BL_ZERO : factor;
}

void ApplyFog() {
    const GXFog& fog = gx::state().fog;  // the camera has set the distances
    const RwUInt32 c = static_cast<RwUInt32>(Get(rwRENDERSTATEFOGCOLOR));
    const bool on = Get(rwRENDERSTATEFOGENABLE) && Get(rwRENDERSTATEFOGTYPE) == rwFOGTYPELINEAR;
    // The distances are handed back unchanged, since this call sets them along with the rest. The
    // colour is taken apart by bytes: 0x80102030 gives red 0x10, green 0x20, blue 0x30 and alpha
    // 0x80.
    GXSetFog(on ? GX_FOG_LIN : GX_FOG_NONE, fog.start, fog.end,
             {uint8_t(c >> 16), uint8_t(c >> 8), uint8_t(c), uint8_t(c >> 24)});
}

void ApplyCull() {
    const RwInt32 mode = Get(rwRENDERSTATECULLMODE);
    GXSetCullMode(mode == rwCULLMODECULLBACK    ? GX_CULL_BACK
                  : mode == rwCULLMODECULLFRONT ? GX_CULL_FRONT
                                                : GX_CULL_NONE);
}

void ApplyAlphaTest() {
    const RwInt32 function = Get(rwRENDERSTATEALPHATESTFUNCTION);
    const bool known = function >= rwALPHATESTFUNCTIONNEVER && function <= rwALPHATESTFUNCTIONALWAYS;
    // RwAlphaTestFunction begins at 1 and GXCompare at 0, in the same order:
    // rwALPHATESTFUNCTIONLESS (2) becomes 1, GX_LESS. An unknown function lets everything pass.
    GXSetAlphaCompare(known ? static_cast<GXCompare>(function - 1) : GX_ALWAYS,
                      static_cast<uint8_t>(Get(rwRENDERSTATEALPHATESTFUNCTIONREF)));
}

void Apply(RwRenderState state) {
    switch (state) {
        case rwRENDERSTATEZTESTENABLE:
            // Test and write go to the chip in one call, so the half that isn't being set is taken
            // from what is in force there, not from the table.
            return GXSetZMode(Get(state), GX_LEQUAL, gx::state().depth.write);
        case rwRENDERSTATEZWRITEENABLE:
            return GXSetZMode(gx::state().depth.test, GX_LEQUAL, Get(state));
        case rwRENDERSTATESRCBLEND:
        case rwRENDERSTATEDESTBLEND:
        case rwRENDERSTATEVERTEXALPHAENABLE:
            return GXSetBlendMode(GX_BM_BLEND, Factor(rwRENDERSTATESRCBLEND), Factor(rwRENDERSTATEDESTBLEND));
        case rwRENDERSTATEFOGENABLE:
        case rwRENDERSTATEFOGCOLOR:
        case rwRENDERSTATEFOGTYPE:
            return ApplyFog();
        case rwRENDERSTATECULLMODE:
            return ApplyCull();
        case rwRENDERSTATEALPHATESTFUNCTION:
        case rwRENDERSTATEALPHATESTFUNCTIONREF:
            return ApplyAlphaTest();
        default:
            return;  // immediate drawing looks at the texture's states; nobody draws with the stencil
    }
}

}  // namespace

bool RwRenderStateSet(RwRenderState state, void* value) {
    // Numbers in the gaps of the enum, such as 5 or 7, pass this check; they are stored and change
    // nothing on the chip.
    if (state <= 0 || state >= rwRENDERSTATECOUNT) {
        return false;
    }
    Current()[state] = value;
    // Setting U or V later changes that entry alone, so the common one may then differ from both.
    if (state == rwRENDERSTATETEXTUREADDRESS) {
        Current()[rwRENDERSTATETEXTUREADDRESSU] = Current()[rwRENDERSTATETEXTUREADDRESSV] = value;
    }
    Apply(state);
    return true;
}

bool RwRenderStateGet(RwRenderState state, void* value) {
    if (state <= 0 || state >= rwRENDERSTATECOUNT) {
        return false;
    }
    *static_cast<void**>(value) = Current()[state];
    return true;
}

void RwRenderStateSetDefaults() {
    // The whole table is replaced before anything is applied, so no blend or fog call mixes old
    // values with new ones.
    Current() = Defaults();
    for (RwInt32 state = 1; state < rwRENDERSTATECOUNT; ++state) {
        Apply(static_cast<RwRenderState>(state));
    }
}
