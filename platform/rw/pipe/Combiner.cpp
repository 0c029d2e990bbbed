/*
 * Programs texture coordinates and combiner stages, either for plain materials and their effects
 * or for multitextures. Both ways go through Setup, where the pre hook, the engine's program and
 * the post hook append in turn behind counters they share in StTevSetupData. AddCoord and AddStage
 * hand out the next free index, and the other helpers build on them. The totals go to GX at the
 * end.
 */
#include "platform/rw/pipe/Combiner.h"

#include <cmath>

#include "platform/gx/gx.h"
#include "platform/rw/materials/RpMatFX.h"
#include "platform/rw/materials/RpMultiTexture.h"
#include "platform/rw/pipe/RxTexture.h"
#include "platform/rw/pipe/Transform.h"
#include "platform/rw/world/RpGeometry.h"

RwBravelRvlTevCB _Current_RwBravelRvlPreTevCB = nullptr;
RwBravelRvlTevCB _Current_RwBravelRvlPostTevCB = nullptr;
// _rpGameCubeMTEffectSend sets it to the number of stages already taken by the pre hook; after two
// of them the textured stage is number 2.
RwUInt32 s_TevBaseOffset = 0;

namespace {

// `program` puts its stages and coordinates behind those counted in the data, and counts them.
template <class Program>
void Setup(StTevSetupData data, const Program& program) {
    // Runs on Setup's own copy of the data. The counts it leaves decide where the engine's stages
    // begin.
    if (_Current_RwBravelRvlPreTevCB) {
        _Current_RwBravelRvlPreTevCB(&data);
    }
    program(data);
    if (_Current_RwBravelRvlPostTevCB) {
        _Current_RwBravelRvlPostTevCB(&data);
    }
    // The counts are final only after the post hook; sent earlier, they would leave its stages
    // out.
    GXSetNumTevStages(static_cast<int>(data.Count_Tevs));
    GXSetNumTexGens(static_cast<int>(data.Count_TexGens));
    GXSetNumIndStages(static_cast<int>(data.Count_IndTevs));
}

uint8_t AddCoord(StTevSetupData& data, GXTexGenSrc source, GXTexMtx matrix, GXTexGenType type = GX_TG_MTX2x4) {
    const int coord = static_cast<int>(data.Count_TexGens++);
    GXSetTexCoordGen(coord, type, source, matrix);
    // GX keeps its state between draws, so a manual scale set earlier for this coordinate would
    // otherwise stay in force.
    GXSetTexCoordScaleManually(coord, false);
    return static_cast<uint8_t>(coord);
}

// Passes on what the stage before it left, or, as the first one, the channel's colour.
int AddStage(StTevSetupData& data, uint8_t coord, uint8_t map, GXChannelID channel) {
    const int stage = static_cast<int>(data.Count_Tevs++);
    GXSetTevOrder(stage, coord, map, channel);
    GXSetTevSwapMode(stage, 0, 0);
    // Sets inputs and operations for colour and alpha at once, so callers must make their own
    // settings afterwards. What they don't set keeps passing through.
    GXSetTevOp(stage, GX_PASSCLR);
    return stage;
}

void AddPlainStage(StTevSetupData& data) {
    const int stage = AddStage(data, GX_TEXCOORD_NULL, GX_TEXMAP_NULL, GX_COLOR0A0);
    // A stage computes d + a * (1 - c) + b * c; with the first three zero, the light passes
    // unchanged.
    GXSetTevColorIn(stage, GX_CC_ZERO, GX_CC_ZERO, GX_CC_ZERO, data.LightingSrc);
    GXSetTevAlphaIn(stage, GX_CA_ZERO, GX_CA_ZERO, GX_CA_ZERO, GX_CA_RASA);
}

void AddTexturedStage(StTevSetupData& data, GXTexMtx matrix = GX_IDENTITY) {
    const int stage = AddStage(data, AddCoord(data, GX_TG_TEX0, matrix), 0, GX_COLOR0A0);
    // With a and d zero, b * c remains: texture times light, and likewise for alpha.
    GXSetTevColorIn(stage, GX_CC_ZERO, GX_CC_TEXC, data.LightingSrc, GX_CC_ZERO);
    GXSetTevAlphaIn(stage, GX_CA_ZERO, GX_CA_TEXA, GX_CA_RASA, GX_CA_ZERO);
}

// The eye's right and up become the texture's.
void LoadMirrorMatrix() {
    Mtx matrix;
    for (int row = 0; row < 2; ++row) {
        // Reads the position matrix back from the GX state, so the object's matrix must have been
        // loaded before.
        const float* axis = gx::state().position.m[row];
        const float length = std::hypot(axis[0], axis[1], axis[2]);
        // Takes scaling out of the axis and maps -1 to 1 onto 0 to 1: a normal along the eye's
        // right gets 0.5 + 0.5 = 1. The second row is negated, so a normal along the eye's up gets
        // 0. The lower limit avoids dividing by zero.
        const float scale = (row ? -0.5f : 0.5f) / std::fmax(length, 1e-6f);
        for (int column = 0; column < 3; ++column) {
            matrix.m[row][column] = axis[column] * scale;
        }
        matrix.m[row][3] = 0.5f;
    }
    GXLoadTexMtxImm(matrix, GX_TEXMTX2);
}

void AddMirror(StTevSetupData& data, const RpMatFX& effect) {
    LoadMirrorMatrix();
    RxLoadTexture(effect.texture, 1);
    // Clamped to 0 to 1 before rounding; 0.5 gives 128.
    const uint8_t strength = static_cast<uint8_t>(std::fmin(std::fmax(effect.coefficient, 0), 1) * 255 + 0.5f);
    GXSetTevKColor(0, {strength, strength, strength, 255});
    const int mirrored = AddStage(data, AddCoord(data, GX_TG_NRM, GX_TEXMTX2), 1, GX_COLOR_NULL);
    GXSetTevKColorSel(mirrored, GX_TEV_K0);
    GXSetTevColorIn(mirrored, GX_CC_ZERO, GX_CC_TEXC, GX_CC_KONST, GX_CC_ZERO);
    // The reflection goes to a register of its own, as the previous colour must survive for the
    // sum.
    GXSetTevColorOp(mirrored, GX_TEV_ADD, GX_TB_ZERO, GX_CS_SCALE_1, true, GX_TEVREG0);
    const int sum = AddStage(data, GX_TEXCOORD_NULL, GX_TEXMAP_NULL, GX_COLOR_NULL);
    // Previous colour plus reflection, the latter weighted by the previous alpha if
    // frameBufferAlpha is set.
    GXSetTevColorIn(sum, GX_CC_ZERO, GX_CC_C0, effect.frameBufferAlpha ? GX_CC_APREV : GX_CC_ONE, GX_CC_CPREV);
}

void AddSecondTexture(StTevSetupData& data, const RpMatFX& effect, GXTexMtx matrix) {
    RxLoadTexture(effect.texture, 1);
    // Falls back to the first set of coordinates when the geometry has no second one.
    const GXTexGenSrc source = data.SourceParm & rpGEOMETRYTEXTURED2 ? GX_TG_TEX1 : GX_TG_TEX0;
    const int stage = AddStage(data, AddCoord(data, source, matrix), 1, GX_COLOR_NULL);
    // Blends by the second texture's alpha: at 0.25, three quarters of the previous colour remain.
    GXSetTevColorIn(stage, GX_CC_CPREV, GX_CC_TEXC, GX_CC_TEXA, GX_CC_ZERO);
}

GXTexMtx LoadTransform(const RwMatrix* transform, GXTexMtx id) {
    if (!transform) {
        // Nothing is loaded then; the coordinates pass through the built-in identity.
        return GX_IDENTITY;
    }
    Mtx matrix = RxToMtx(*transform);
    for (auto& row : matrix.m) {
        row[2] = 0;  // coordinates have no third part
    }
    GXLoadTexMtxImm(matrix, id);
    return id;
}

}  // namespace

void _rxGCTevDefaultSetup(const RxGameCubePipeData& pipeData, bool textured, const RpMatFX* effect) {
    StTevSetupData data;
    // Holds geometry flags here, which AddSecondTexture tests, but the configuration in
    // _rpGameCubeMTEffectSend.
    data.SourceParm = pipeData.geometryFlags;
    data.pipeData = &pipeData;
    Setup(data, [&](StTevSetupData& data) {
        if (!textured) {
            return AddPlainStage(data);
        }
        if (!effect) {
            return AddTexturedStage(data);
        }
        AddTexturedStage(data, LoadTransform(effect->baseTransform, GX_TEXMTX0));
        // An effect without a texture adds no stage, whatever its kind, but its base transform
        // still applies.
        if (effect->texture && effect->effect == rpMATFXEFFECTENVMAP) {
            AddMirror(data, *effect);
        } else if (effect->texture) {
            AddSecondTexture(data, *effect, LoadTransform(effect->dualTransform, GX_TEXMTX1));
        }
    });
}

void _rpGameCubeMTEffectSend(const RxGameCubePipeData& pipeData, RpMaterial& material, RpMultiTexture& multiTexture) {
    StTevSetupData data;
    data.Source = rwTEVSETUPMULTITEXTURE;
    data.SourceParm = multiTexture.config;
    data.pipeData = &pipeData;
    Setup(data, [&](StTevSetupData& data) {
        s_TevBaseOffset = data.Count_Tevs;
        AddTexturedStage(data);
        if (multiTexture.IsRefraction()) {
            // What lies behind shows through where the texture is transparent.
            const uint8_t coord = AddCoord(data, GX_TG_POS, GX_TEXMTX6, GX_TG_MTX3x4);
            const int stage = AddStage(data, coord, 3, GX_COLOR_NULL);
            // Texture 3 * (1 - alpha) + previous colour * alpha.
            GXSetTevColorIn(stage, GX_CC_TEXC, GX_CC_CPREV, GX_CC_APREV, GX_CC_ZERO);
            // Alpha becomes 1 because the background is already mixed in; blending by the old
            // alpha would apply it twice.
            GXSetTevKAlphaSel(stage, GX_TEV_K_1);
            GXSetTevAlphaIn(stage, GX_CA_ZERO, GX_CA_ZERO, GX_CA_ZERO, GX_CA_KONST);
        }
        if (multiTexture.preCallBack) {
            // It doesn't get the counts: the chip tells it how many indirect stages there are, and us how many it
            // added.
            GXSetNumIndStages(static_cast<int>(data.Count_IndTevs));
            multiTexture.preCallBack(&material, &multiTexture, pipeData.matrix, &pipeData,
                                     multiTexture.preCallBackData);
            // Read back so that the post hook and the final GXSetNumIndStages see the callback's
            // additions.
            data.Count_IndTevs = gx::state().indirects;
            // It may have loaded matrices that a transform hook keeps for its stages.
            _rwDlTransformSetup(pipeData.matrix, pipeData.geometryFlags & rpGEOMETRYLIGHT);
        }
    });
}
