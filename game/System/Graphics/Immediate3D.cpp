/*
 * Sends one batch of vertices through RenderWare's immediate mode, in their own order when there
 * are no indices.
 */
#include "game/System/Graphics/Immediate3D.h"

void Immediate3D::Draw(RwPrimitiveType type, std::span<const RwIm3DVertex> vertices, const RwMatrix* matrix,
                       std::span<const RwImVertexIndex> indices) {
    constexpr RwUInt32 kFlags = rwIM3D_VERTEXXYZ | rwIM3D_VERTEXRGBA | rwIM3D_VERTEXUV;
    // RwIm3DEnd belongs to a successful transform only, so a failure returns before it.
    if (vertices.empty() || !RwIm3DTransform(vertices.data(), static_cast<RwUInt32>(vertices.size()), matrix, kFlags)) {
        return;
    }
    if (indices.empty()) {
        RwIm3DRenderPrimitive(type);
    } else {
        RwIm3DRenderIndexedPrimitive(type, indices.data(), static_cast<RwInt32>(indices.size()));
    }
    RwIm3DEnd();
}
