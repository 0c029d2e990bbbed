/*
 * Gives the shape to draw an atomic with when its geometry morphs or follows bones. The current
 * bone matrices and morph weights are compared with those remembered in the atomic's instance,
 * along with the geometry's version. If one of the three differs, the morph fills the kept shape
 * first; skinning then reads that result, or the geometry's own mesh when nothing morphs, and
 * writes the shape's vertices and normals.
 */
#include "platform/rw/pipe/RxAtomicPose.h"

#include <algorithm>
#include <cstring>
#include <span>

#include "platform/rw/anim/RpDMorph.h"
#include "platform/rw/anim/RpHAnim.h"
#include "platform/rw/anim/RpSkin.h"
#include "platform/rw/world/RpGeometry.h"

namespace {

struct KeptPose : RwResEntry {
    RpMesh shape;
    RwUInt32 meshVersion = 0;
    std::vector<RwMatrix> bones;
    std::vector<RwReal> weights;
};

// True when it was different.
template <class T>
bool Remember(std::vector<T>& kept, std::span<const T> now) {
    // The sizes are compared first, so that memcmp stays inside both arrays, and two empty arrays
    // count as equal without calling it.
    if (kept.size() == now.size() && (now.empty() || std::memcmp(kept.data(), now.data(), now.size_bytes()) == 0)) {
        return false;
    }
    kept.assign(now.begin(), now.end());
    return true;
}

// Empty when the atomic doesn't morph.
std::span<const RwReal> MorphWeightsOf(RpAtomic* atomic, const RpGeometry* geometry) {
    const size_t targets = RpDMorphGeometryGetNumDMorphTargets(geometry);
    const rpDMorphAtomicData* data = targets ? RpDMorphAtomicGetData(atomic) : nullptr;
    if (!data || !data->defRenderCallBack) {
        return {};
    }
    return {data->values.data(), std::min(targets, data->values.size())};
}

// Starts from copies of the geometry's arrays, which stand at currValues, so only targets whose
// weight differs are applied. With currValues 0 and 0.5 and weights 0 and 1, the second target
// alone is applied, from 0.5 to 1.
void Morph(RpMesh& shape, RpGeometry* geometry, std::span<const RwReal> weights) {
    const RpMesh& mesh = geometry->mesh;
    shape.vertices = mesh.vertices;
    shape.normals = mesh.normals;
    shape.prelights = mesh.prelights;
    shape.texCoords = mesh.texCoords;
    const rpDMorphGeometryData& data = *RpDMorphGeometryGetData(geometry);
    for (size_t i = 0; i < weights.size(); ++i) {
        if (weights[i] != data.currValues[i]) {
            RpDMorphTargetApply(data.dMorphTargets[i], shape, data.currValues[i], weights[i]);
        }
    }
}

}  // namespace

const RpMesh* RxAtomicGetPose(RpAtomic* atomic, RpGeometry* geometry, RwUInt32 meshVersion) {
    const RpSkin* skin = RpSkinGeometryGetSkin(geometry);
    RpHAnimHierarchy* hierarchy = skin ? RpSkinAtomicGetHAnimHierarchy(atomic) : nullptr;
    const std::span<const RwReal> weights = MorphWeightsOf(atomic, geometry);
    if (!hierarchy && weights.empty()) {
        return nullptr;
    }
    if (!atomic->instance) {
        atomic->instance = OwnedPtr(new KeptPose);
    }
    // The cast isn't checked: nothing but a KeptPose may be stored in an atomic's instance.
    auto& kept = static_cast<KeptPose&>(*atomic->instance);
    std::span<const RwMatrix> bones;
    if (hierarchy) {
        bones = {hierarchy->matrixArray, static_cast<size_t>(hierarchy->numNodes)};
    }
    // Both are called before either result is tested. Joined by ||, a moved bone would keep the
    // new weights from being remembered.
    const bool moved = Remember(kept.bones, bones), morphed = Remember(kept.weights, weights);
    RpMesh& shape = kept.shape;
    // The exchange stands first so that the new version is stored even when a bone or weight has
    // changed too.
    if (std::exchange(kept.meshVersion, meshVersion) == meshVersion && !moved && !morphed) {
        return &shape;
    }

    // Skinning alone writes vertices and normals, so these only need their size. The other arrays
    // are cleared, or those of an earlier morph would still replace the mesh's own.
    if (weights.empty()) {
        shape.vertices.resize(geometry->mesh.vertices.size());
        shape.normals.resize(geometry->mesh.normals.size());
        shape.prelights.clear();
        shape.texCoords.clear();
    } else {
        Morph(shape, geometry, weights);
    }
    if (hierarchy) {
        // After a morph, source and destination are the same arrays, so the transform has to work
        // in place.
        RpSkinTransform(skin, weights.empty() ? &geometry->mesh : &shape, hierarchy, shape.vertices.data(),
                        shape.normals.empty() ? nullptr : shape.normals.data());
    }
    return &shape;
}
