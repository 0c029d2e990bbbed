/*
 * Keeps one flag per geometry that tells whether animated material colours meet vertex colours.
 * The flag is a stored result: BravelT1GeometryCheck works it out from the materials, and the
 * query only reads it back. It goes stale when materials or vertex colours change, until the next
 * check or write.
 */
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Geometry.h"

#include <algorithm>

#include "libs/Quorve/Graphics/EffectClumps/BravelT1Material.h"
#include "libs/Quorve/Graphics/EffectClumps/EffectRecord.h"
#include "platform/rw/world/RpGeometry.h"

namespace {

constexpr RwUInt32 kGeometryChunk = 0xA03;

struct BravelT1Geometry {
    RwInt32 alphaVertex = 0;
};

RwInt32 s_geometryOffset = -1;

void Describe(ChunkIo& io, RpGeometry& geometry) {
    // Writing refreshes the flag first; reading takes the file's word for it.
    if (!io.IsReading()) BravelT1GeometryCheck(&geometry);
    io.Value(RwPluginRecord<BravelT1Geometry>(&geometry, s_geometryOffset)->alphaVertex);
}

}  // namespace

bool BravelT1GeometryPluginAttach() {
    return AttachEffectRecord<BravelT1Geometry, RpGeometry>(s_geometryOffset, kGeometryChunk, RpGeometryGetPluginOffset,
                                                            RpGeometryRegisterPlugin) &&
           AttachEffectStream<RpGeometry, 4, Describe>(s_geometryOffset, kGeometryChunk,
                                                       RpGeometryRegisterPluginStream);
}

void BravelT1GeometryCheck(RpGeometry* geometry) {
    const bool isAnimated = std::any_of(geometry->materials.begin(), geometry->materials.end(), RpMaterialCMAnimExists);
    // Both conditions count: a geometry with an animated material but no vertex colours gets 0, so
    // BravelT1GeometryHasAnimatedMaterials answers false for it.
    BravelT1GeometrySetAlphaVertex(geometry, isAnimated && RpGeometryGetPreLightColors(geometry));
}

bool BravelT1GeometryHasAnimatedMaterials(const RpGeometry* geometry) {
    return RwPluginRecord<BravelT1Geometry>(geometry, s_geometryOffset)->alphaVertex != 0;
}

void BravelT1GeometrySetAlphaVertex(RpGeometry* geometry, bool alphaVertex) {
    RwPluginRecord<BravelT1Geometry>(geometry, s_geometryOffset)->alphaVertex = alphaVertex;
}
