/*
 * Draws one atomic or one world sector. Each entry point fills an RxGameCubePipeData, creates the
 * vertex buffer if there is none, and has a lighting callback pick the lights. The shared render
 * callback then sets up transform, channels, stages and vertex format, and goes through the
 * meshes, sending each drawn material before its triangles. How much a material sends is chosen
 * once per object, as a function pointer. pipeData carries the state between these steps.
 */
#include "platform/rw/pipe/Draw.h"

#include <vector>

#include "platform/gx/gx.h"
#include "platform/rw/anim/RpHAnim.h"
#include "platform/rw/anim/RpSkin.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/core/RwMetrics.h"
#include "platform/rw/draw/RwPipe.h"
#include "platform/rw/materials/RpMatFX.h"
#include "platform/rw/materials/RpMaterial.h"
#include "platform/rw/materials/RpMultiTexture.h"
#include "platform/rw/pipe/Combiner.h"
#include "platform/rw/pipe/Lighting.h"
#include "platform/rw/pipe/RxAtomicPose.h"
#include "platform/rw/pipe/RxGameCubeVertexBuffer.h"
#include "platform/rw/pipe/RxTexture.h"
#include "platform/rw/pipe/Transform.h"
#include "platform/rw/world/RpAtomic.h"
#include "platform/rw/world/RpGeometry.h"
#include "platform/rw/world/RpLODAtomic.h"
#include "platform/rw/world/RpWorld.h"

RwUInt32 RwBravelWorldRenderFlags = 0;
// A material is drawn if it shares at least one bit with this mask.
RwUInt32 RwBravelMaterialMask = 1;

namespace {

RxGameCubeVertexBuffer* Instance(const RpMesh& mesh, RwResEntryPtr& entry) {
    // The entry owns the buffer and keeps it for later pictures; resetting the entry is what
    // forces a rebuild.
    if (!entry) {
        entry = OwnedPtr(new RxGameCubeVertexBuffer(mesh));
        ++RwEngineGetMetrics()->numResourceAllocs;
    }
    return static_cast<RxGameCubeVertexBuffer*>(entry.get());
}

// Lets the mesh loop call through the pointer without testing for this case.
void SendNothing(RxGameCubePipeData&, RpMaterial&) {}

void SendColor(RxGameCubePipeData& pipeData, RpMaterial& material) { _rxGCChannelMaterialSetup(pipeData, material); }

void SendAll(RxGameCubePipeData& pipeData, RpMaterial& material) {
    _rxGCChannelMaterialSetup(pipeData, material);
    RxLoadTexture(material.texture, 0);
    const RpMatFX* effect = RpMatFXMaterialGet(&material);
    // A multitexture takes precedence: the material's effect is then ignored.
    if (RpMultiTexture* multiTexture = RpMaterialGetMultiTexture(&material)) {
        _rpGameCubeMTEffectSend(pipeData, material, *multiTexture);
        // The plain stages are overwritten, so the next plain material has to set them up again.
        pipeData.hasPlainStages = false;
    } else if (effect || !pipeData.hasPlainStages) {
        // Skipped while the plain stages are still loaded. For materials plain, effect, plain it
        // runs for the second and the third.
        _rxGCTevDefaultSetup(pipeData, true, effect);
        pipeData.hasPlainStages = !effect;
    }
}

// What remains to be done for each material.
using PerMaterial = void (*)(RxGameCubePipeData& pipeData, RpMaterial& material);

PerMaterial _rwDlObjectRenderSetup(RxGameCubePipeData& pipeData) {
    _rxGCChannelLightingSetup(pipeData);
    // Shadow casters are drawn untextured even if they have coordinates.
    const bool textured = pipeData.geometryFlags & (rpGEOMETRYTEXTURED | rpGEOMETRYTEXTURED2) &&
                          !(RwBravelWorldRenderFlags & rwBRAVELSHADOWCASTER);
    // Needed whatever function is returned: SendNothing and SendColor never touch the stages, and
    // SendAll relies on hasPlainStages being true.
    _rxGCTevDefaultSetup(pipeData, textured, nullptr);
    pipeData.hasPlainStages = true;
    if (RwBravelWorldRenderFlags & rwBRAVELGEOMETRYONLY) {
        return SendNothing;
    }
    return textured ? SendAll : SendColor;
}

// `pose` replaces the object's own shape unless it is null.
void _rxGCDefaultRenderCallback(RxGameCubePipeData& pipeData, const std::vector<RpMaterial*>& materials,
                                const RpMesh* pose) {
    _rwDlTransformSetup(pipeData.matrix, pipeData.geometryFlags & rpGEOMETRYLIGHT);
    const PerMaterial send = _rwDlObjectRenderSetup(pipeData);
    RxGameCubeVertexBuffer& buffer = *pipeData.vertexBuffer;
    buffer._rwDlVtxFmtSetup(pose);
    RwMetrics& metrics = *RwEngineGetMetrics();
    // Size over stride: 320 at a stride of 32 are 10 vertices.
    metrics.numVertices += static_cast<RwUInt32>(buffer.vertices.size() / buffer.format.stride);
    for (const RxGameCubeVertexBuffer::Mesh& mesh : buffer.meshes) {
        // Counts masked-out meshes too, while numProcTriangles below counts just the drawn ones.
        metrics.numTriangles += mesh.numIndices / 3;
        RpMaterial& material = *materials[mesh.material];
        if (material.brMatFlags & RwBravelMaterialMask) {
            send(pipeData, material);
            gx::draw(GX_TRIANGLES, *buffer.buffer, mesh.firstIndex, mesh.numIndices);
            metrics.numProcTriangles += mesh.numIndices / 3;
        }
    }
}

// From the space of its shape to the world; null when it is in the world already.
const RwMatrix* MatrixOf(const RpAtomic* atomic, const RpGeometry* geometry) {
    // The hierarchy matters only for geometry with a skin; without either, the atomic's own frame
    // places it.
    const RpHAnimHierarchy* hierarchy =
        RpSkinGeometryGetSkin(geometry) ? RpSkinAtomicGetHAnimHierarchy(atomic) : nullptr;
    if (!hierarchy) {
        return RwFrameGetLTM(atomic->frame);
    }
    // Local matrices pose the shape relative to the hierarchy's parent frame, whose matrix is
    // still to be applied. Otherwise the pose already ends in the world.
    const bool isLocal = RpHAnimHierarchyGetFlags(hierarchy) & rpHANIMHIERARCHYLOCALSPACEMATRICES;
    return isLocal ? RwFrameGetLTM(hierarchy->parentFrame) : nullptr;
}

RwUInt32 FlagsOf(const RpMesh& mesh) {
    // Sectors get their flags from the vertex data present. Coordinates and normals without
    // prelights give textured, lit and modulated, but not prelit.
    RwUInt32 flags = rpGEOMETRYMODULATEMATERIALCOLOR;
    flags |= mesh.texCoords.empty() ? 0u : rpGEOMETRYTEXTURED;
    flags |= mesh.prelights.empty() ? 0u : rpGEOMETRYPRELIT;
    flags |= mesh.normals.empty() ? 0u : rpGEOMETRYNORMALS | rpGEOMETRYLIGHT;
    return flags;
}

}  // namespace

bool RxDrawAtomic(RpAtomic* atomic) {
    RpGeometry* geometry = RpLODAtomicGetCurrentGeometry(atomic);
    if (!geometry || geometry->mesh.triangles.empty() || !atomic->frame) {
        return false;
    }
    // Must come before Instance, which would otherwise return the buffer of the old shape.
    if (geometry->changed) {
        geometry->instance.reset();
        geometry->changed = 0;
    }
    RxGameCubePipeData pipeData;
    pipeData.atomic = atomic;
    pipeData.geometryFlags = geometry->flags;
    pipeData.matrix = RwFrameGetLTM(atomic->frame);
    pipeData.vertexBuffer = Instance(geometry->mesh, geometry->instance);
    _rxGCAtomicDefaultLightingCallback(*atomic, pipeData);
    // Replaces the frame's matrix, because a skinned shape may start from another space.
    pipeData.matrix = MatrixOf(atomic, geometry);
    // Comes after Instance, as it needs the buffer's version.
    const RpMesh* pose = RxAtomicGetPose(atomic, geometry, pipeData.vertexBuffer->version);
    _rxGCDefaultRenderCallback(pipeData, geometry->materials, pose);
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
    // A mesh's material number indexes the world's list here, but the geometry's list for an
    // atomic.
    _rxGCDefaultRenderCallback(pipeData, sector->world->materials, nullptr);
    return true;
}
