/*
 * Draws an indexed triangle list in immediate mode, with its colour scaled by alpha and added to
 * what is already there. Depth writing and culling are set through scope objects that last until
 * the return; the other render states are set directly and are not put back here.
 */
#include "game/System/Graphics/Shapes/Ribbon.h"

#include "platform/rw/draw/RwRenderState.h"
#include "platform/rw/materials/RwTexture.h"

void DrawGlowingRibbon(std::span<const RwIm3DVertex> vertices, std::span<const RwImVertexIndex> indices,
                       const RwTexture* texture, const RwMatrix* toWorld, RwUInt32 colourFlag) {
    if (indices.empty()) return;
    const RwRenderStateScope zWrite(rwRENDERSTATEZWRITEENABLE, false), cull(rwRENDERSTATECULLMODE, rwCULLMODECULLNONE);
    RwRenderStateSet(rwRENDERSTATETEXTURERASTER, texture ? texture->raster : nullptr);
    RwRenderStateSet(rwRENDERSTATETEXTUREADDRESS, rwTEXTUREADDRESSWRAP);
    RwRenderStateSet(rwRENDERSTATETEXTUREFILTER, rwFILTERLINEAR);
    RwRenderStateSet(rwRENDERSTATEVERTEXALPHAENABLE, true);
    RwRenderStateSet(rwRENDERSTATESRCBLEND, rwBLENDSRCALPHA);
    RwRenderStateSet(rwRENDERSTATEDESTBLEND, rwBLENDONE);
    const RwUInt32 flags = rwIM3D_VERTEXXYZ | rwIM3D_VERTEXUV | colourFlag;
    // RwIm3DEnd belongs to a transform that succeeded, so a failed one leaves before both the
    // drawing and the end.
    if (!RwIm3DTransform(vertices.data(), static_cast<RwUInt32>(vertices.size()), toWorld, flags)) return;
    RwIm3DRenderIndexedPrimitive(rwPRIMTYPETRILIST, indices.data(), static_cast<RwInt32>(indices.size()));
    RwIm3DEnd();
}
