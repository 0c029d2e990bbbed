/*
 * Draws a transparent atomic with one of several ways of blending, picked from a table by number.
 * Most of them set the blend factors and render once. The fade by a fixed alpha first lays down
 * depth without colour and then draws colour only where it passes that depth, so that the atomic's
 * own far sides and its clump's hidden parts don't shine through.
 */
#include "game/System/Graphics/BravelT1AlphaOp.h"

#include "game/System/Graphics/BravelT1Render.h"
#include "game/System/Graphics/RenderState.h"
#include "game/System/Graphics/cTevCBHandle.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Atomic.h"
#include "platform/gx/gx.h"
#include "platform/rw/draw/RwRenderState.h"
#include "platform/rw/world/RpClump.h"

namespace {

// Must stay the constant that GX_TEV_K3_A selects in the callback below.
constexpr int kFadeConstant = 3;

void SetBlend(RwBlendFunction source, RwBlendFunction destination) {
    RwRenderStateSet(rwRENDERSTATESRCBLEND, source);
    RwRenderStateSet(rwRENDERSTATEDESTBLEND, destination);
}

// With an alpha of 0.25 a quarter of the atomic's colour meets three quarters of the picture.
void BravelT1AtomicSetAlphaOpSTD(RpAtomic* atomic) {
    SetBlend(rwBLENDSRCALPHA, rwBLENDINVSRCALPHA);
    BravelT1AtomicRender(atomic);
}

// The picture keeps its full weight, so this can only brighten it.
void BravelT1AtomicSetAlphaOpADD(RpAtomic* atomic) {
    SetBlend(rwBLENDSRCALPHA, rwBLENDONE);
    BravelT1AtomicRender(atomic);
}

void BravelT1AtomicSetAlphaOpSUB(RpAtomic* atomic) {
    SetBlend(rwBLENDSRCALPHA, rwBLENDONE);
    // Goes straight to GX, past the render states, and therefore after SetBlend. It takes the
    // atomic's colour from the picture.
    GXSetBlendMode(GX_BM_SUBTRACT, GX_BL_ONE, GX_BL_ONE);
    BravelT1AtomicRender(atomic);
    SetBlend(rwBLENDSRCALPHA, rwBLENDONE);
}

void BravelT1AtomicSetAlphaOpNONE(RpAtomic* atomic) {
    RwRenderStateSet(rwRENDERSTATECULLMODE, rwCULLMODECULLBACK);
    SetBlend(rwBLENDONE, rwBLENDZERO);
    BravelT1AtomicRender(atomic);
}

// Sets no blending of its own: what was set before the call counts.
void BravelT1AtomicSetAlphaOpFIXA(RpAtomic* atomic) { BravelT1AtomicRender(atomic); }

// Weighs what the stages before it leave with the fade's alpha.
RwUInt32 AlphaOpFIXB_PostTEV_CB(StTevSetupData* data) {
    // Takes the next free stage and counts it, so that the stage becomes part of the setup.
    const int stage = static_cast<int>(data->Count_Tevs++);
    GXSetTevOrder(stage, GX_TEXCOORD_NULL, GX_TEXMAP_NULL, GX_COLOR0A0);
    GXSetTevSwapMode(stage, 0, 0);
    // Colour passes through unchanged, as only the last input isn't zero.
    GXSetTevColorIn(stage, GX_CC_ZERO, GX_CC_ZERO, GX_CC_ZERO, GX_CC_CPREV);
    GXSetTevColorOp(stage, GX_TEV_ADD, GX_TB_ZERO, GX_CS_SCALE_1, true, GX_TEVPREV);
    GXSetTevKAlphaSel(stage, GX_TEV_K3_A);
    // Multiplies the constant by the alpha so far: a fade of 128 turns 255 into about 128, and 128
    // into about 64.
    GXSetTevAlphaIn(stage, GX_CA_ZERO, GX_CA_KONST, GX_CA_APREV, GX_CA_ZERO);
    GXSetTevAlphaOp(stage, GX_TEV_ADD, GX_TB_ZERO, GX_CS_SCALE_1, true, GX_TEVPREV);
    return 0;
}

// Once for all atomics that fade alike: each of them may hide parts of the others.
void DrawDepth(RpAtomic* atomic, RwInt32 alpha) {
    const RwRenderStateScope solidOnly(rwRENDERSTATEALPHATESTFUNCTIONREF, 250);
    GXSetColorUpdate(false);
    if (const RpClump* clump = RpAtomicGetClump(atomic)) {
        for (RpAtomic* part : clump->atomics) {
            BravelT1Atomic& record = BravelT1AtomicGetRecord(part);
            // Of three parts with alpha 128, the first one's call draws depth for all three and
            // marks them with the pass number; the calls for the other two then skip them. A part
            // with another alpha waits for its own call.
            if (record.alpha != alpha || record.depthDrawn == BravelT1GetAlphaPassNumber()) continue;
            record.depthDrawn = BravelT1GetAlphaPassNumber();
            BravelT1AtomicRender(part);
        }
    } else {
        BravelT1AtomicRender(atomic);
    }
    GXSetColorUpdate(true);
}

void DrawFaded(RpAtomic* atomic, RwInt32 alpha) {
    // Depth is compared but not written, as DrawDepth has already left the nearest surface there.
    RenderState::SetZMode(RenderState::CompareZOnly);
    RenderState::cTevCBHandle handle(0.5f);
    handle.SetCallBacks(nullptr, nullptr, AlphaOpFIXB_PostTEV_CB);
    GXSetTevKColor(kFadeConstant, {255, 255, 255, static_cast<uint8_t>(alpha)});
    BravelT1AtomicRender(atomic);
}

void BravelT1AtomicSetAlphaOpFIXB(RpAtomic* atomic) {
    const RwInt32 alpha = BravelT1AtomicGetRecord(atomic).alpha;
    // An invisible atomic leaves no depth either, so it can't hide what lies behind it.
    if (alpha <= 0) return;
    const RwRenderStateScope zTest(rwRENDERSTATEZTESTENABLE), zWrite(rwRENDERSTATEZWRITEENABLE),
        vertexAlpha(rwRENDERSTATEVERTEXALPHAENABLE), test(rwRENDERSTATEALPHATESTFUNCTION),
        reference(rwRENDERSTATEALPHATESTFUNCTIONREF);
    RenderState::SetBlend(RenderState::Blend);
    RenderState::SetZMode(RenderState::NormalZBuffer);
    if (alpha >= 255) {
        BravelT1AtomicRender(atomic);
    } else {
        DrawDepth(atomic, alpha);
        DrawFaded(atomic, alpha);
    }
    RenderState::SetBlend(RenderState::Unknown);
}

// The operation's number is the index, so the order matters. A new operation needs an entry here,
// or its place holds a null pointer that would be called.
constexpr void (*alphaOpFN[AlphaOpCount])(RpAtomic* atomic) = {
    BravelT1AtomicSetAlphaOpSTD,  BravelT1AtomicSetAlphaOpSTD,  BravelT1AtomicSetAlphaOpADD,
    BravelT1AtomicSetAlphaOpSUB,  BravelT1AtomicSetAlphaOpNONE, BravelT1AtomicSetAlphaOpFIXA,
    BravelT1AtomicSetAlphaOpFIXB,
};

}  // namespace

void BravelT1AtomicDrawWithAlphaOp(RpAtomic* atomic, RwInt32 operation) {
    alphaOpFN[operation >= 0 && operation < AlphaOpCount ? operation : 0](atomic);
}
