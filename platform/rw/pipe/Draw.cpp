#include "platform/rw/pipe/Draw.h"

#include <algorithm>

#include "platform/gx/gx.h"
#include "platform/rw/RpAtomic.h"
#include "platform/rw/RpGeometry.h"
#include "platform/rw/RpLODAtomic.h"
#include "platform/rw/RpMaterial.h"
#include "platform/rw/RpWorld.h"
#include "platform/rw/RwFrame.h"
#include "platform/rw/RwPipe.h"
#include "platform/rw/RxDeformation.h"
#include "platform/rw/pipe/Combiner.h"
#include "platform/rw/pipe/Lighting.h"
#include "platform/rw/pipe/RxGameCubeVertexBuffer.h"
#include "platform/rw/pipe/RxTexture.h"
#include "platform/rw/pipe/Transform.h"

RwUInt32 RwBravelWorldRenderFlags = 0;
RwUInt32 RwBravelMaterialMask = 1;

namespace {

constexpr RwUInt32 kTexturedFlags = rpGEOMETRYTEXTURED | rpGEOMETRYTEXTURED2;

std::vector<RxDeformer>& Deformers() {
    static std::vector<RxDeformer> deformers;
    return deformers;
}

RxGameCubeVertexBuffer* Instance(const RpMesh& mesh, RwResEntryPtr& entry) {
    if (!entry) {
        entry = std::make_unique<RxGameCubeVertexBuffer>(mesh);
    }
    return static_cast<RxGameCubeVertexBuffer*>(entry.get());
}

void SendNothing(RxGameCubePipeData&, const RpMaterial&) {}

void SendColor(RxGameCubePipeData& pipeData, const RpMaterial& material) {
    _rxGCChannelMaterialSetup(pipeData, material);
}

void SendColorAndTexture(RxGameCubePipeData& pipeData, const RpMaterial& material) {
    _rxGCChannelMaterialSetup(pipeData, material);
    RxLoadTexture(material.texture, 0);
}

// What remains to be done for each material.
using PerMaterial = void (*)(RxGameCubePipeData& pipeData, const RpMaterial& material);

PerMaterial _rwDlObjectRenderSetup(RxGameCubePipeData& pipeData) {
    _rxGCChannelLightingSetup(pipeData);
    const bool textured = pipeData.geometryFlags & kTexturedFlags && !(RwBravelWorldRenderFlags & rwBRAVELSHADOWCASTER);
    _rxGCTevDefaultSetup(pipeData, textured);
    if (RwBravelWorldRenderFlags & rwBRAVELGEOMETRYONLY) {
        return SendNothing;
    }
    return textured ? SendColorAndTexture : SendColor;
}

void _rxGCDefaultRenderCallback(RxGameCubePipeData& pipeData, const std::vector<RpMaterial*>& materials,
                                PerMaterial perMaterial) {
    const RxGameCubeVertexBuffer& buffer = *pipeData.vertexBuffer;
    for (const RxGameCubeVertexBuffer::Mesh& mesh : buffer.meshes) {
        const RpMaterial& material = *materials[mesh.material];
        if (material.brMatFlags & RwBravelMaterialMask) {
            perMaterial(pipeData, material);
            gx::draw(GX_TRIANGLES, *buffer.buffer, mesh.firstIndex, mesh.numIndices);
        }
    }
}

// Without a deformation the object has its own shape.
void Draw(RxGameCubePipeData& pipeData, const std::vector<RpMaterial*>& materials, const RwMatrix* matrix,
          const RxDeformation* deformation) {
    _rwDlTransformSetup(matrix, pipeData.geometryFlags & rpGEOMETRYLIGHT);
    const PerMaterial perMaterial = _rwDlObjectRenderSetup(pipeData);
    pipeData.vertexBuffer->_rwDlVtxFmtSetup(deformation);
    _rxGCDefaultRenderCallback(pipeData, materials, perMaterial);
}

RwUInt32 FlagsOf(const RpMesh& mesh) {
    RwUInt32 flags = rpGEOMETRYMODULATEMATERIALCOLOR;
    flags |= mesh.texCoords.empty() ? 0u : rpGEOMETRYTEXTURED;
    flags |= mesh.prelights.empty() ? 0u : rpGEOMETRYPRELIT;
    flags |= mesh.normals.empty() ? 0u : rpGEOMETRYNORMALS | rpGEOMETRYLIGHT;
    return flags;
}

}  // namespace

void RxAddDeformer(RxDeformer deformer) {
    std::vector<RxDeformer>& deformers = Deformers();
    if (std::find(deformers.begin(), deformers.end(), deformer) == deformers.end()) {
        deformers.push_back(deformer);
    }
}

bool RxDrawAtomic(RpAtomic* atomic) {
    RpGeometry* geometry = RpLODAtomicGetCurrentGeometry(atomic);
    if (!geometry || geometry->mesh.triangles.empty() || !atomic->frame) {
        return false;
    }
    if (geometry->changed) {
        geometry->instance.reset();
        geometry->changed = 0;
    }
    RxGameCubePipeData pipeData;
    pipeData.atomic = atomic;
    pipeData.geometryFlags = geometry->flags;
    pipeData.vertexBuffer = Instance(geometry->mesh, geometry->instance);
    _rxGCAtomicDefaultLightingCallback(*atomic, pipeData);

    const RxDeformation own{geometry->mesh.vertices.data(), RpGeometryGetNormals(geometry),
                            RwFrameGetLTM(atomic->frame)};
    RxDeformation deformation = own;
    for (RxDeformer deformer : Deformers()) {
        deformer(atomic, geometry, &deformation);
    }
    const bool bent = deformation.vertices != own.vertices || deformation.normals != own.normals;
    Draw(pipeData, geometry->materials, deformation.matrix, bent ? &deformation : nullptr);
    return true;
}

bool RxDrawSector(RpWorldSector* sector) {
    if (sector->mesh.triangles.empty()) {
        return true;
    }
    RxGameCubePipeData pipeData;
    pipeData.geometryFlags = FlagsOf(sector->mesh);
    pipeData.vertexBuffer = Instance(sector->mesh, sector->instance);
    _rxGCSectorDefaultLightingCallback(*sector, pipeData);
    Draw(pipeData, sector->world->materials, nullptr, nullptr);
    return true;
}
