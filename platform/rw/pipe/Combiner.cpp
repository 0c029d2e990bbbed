#include "platform/rw/pipe/Combiner.h"

#include "platform/gx/gx.h"

RwBravelRvlTevCB _Current_RwBravelRvlPreTevCB = nullptr;
RwBravelRvlTevCB _Current_RwBravelRvlPostTevCB = nullptr;

// `program` puts its stages and coordinates behind those counted in the data, and counts them.
template <class Program>
static void Setup(StTevSetupData data, const Program& program) {
    if (_Current_RwBravelRvlPreTevCB) {
        _Current_RwBravelRvlPreTevCB(&data);
    }
    program(data);
    if (_Current_RwBravelRvlPostTevCB) {
        _Current_RwBravelRvlPostTevCB(&data);
    }
    GXSetNumTevStages(static_cast<int>(data.Count_Tevs));
    GXSetNumTexGens(static_cast<int>(data.Count_TexGens));
}

void _rxGCTevDefaultSetup(const RxGameCubePipeData& pipeData, bool textured) {
    StTevSetupData data;
    data.SourceParm = pipeData.geometryFlags;
    data.pipeData = &pipeData;
    Setup(data, [textured](StTevSetupData& data) {
        const int stage = static_cast<int>(data.Count_Tevs++);
        GXSetTevSwapMode(stage, 0, 0);
        GXSetTevOp(stage, GX_PASSCLR);
        if (textured) {
            const int coord = static_cast<int>(data.Count_TexGens++);
            GXSetTexCoordGen(coord, GX_TG_MTX2x4, GX_TG_TEX0, GX_IDENTITY);
            GXSetTexCoordScaleManually(coord, false);
            GXSetTevOrder(stage, static_cast<uint8_t>(coord), 0, GX_COLOR0A0);
            GXSetTevColorIn(stage, GX_CC_ZERO, GX_CC_TEXC, data.LightingSrc, GX_CC_ZERO);
            GXSetTevAlphaIn(stage, GX_CA_ZERO, GX_CA_TEXA, GX_CA_RASA, GX_CA_ZERO);
        } else {
            GXSetTevOrder(stage, GX_TEXCOORD_NULL, GX_TEXMAP_NULL, GX_COLOR0A0);
            GXSetTevColorIn(stage, GX_CC_ZERO, GX_CC_ZERO, GX_CC_ZERO, data.LightingSrc);
            GXSetTevAlphaIn(stage, GX_CA_ZERO, GX_CA_ZERO, GX_CA_ZERO, GX_CA_RASA);
        }
    });
}
