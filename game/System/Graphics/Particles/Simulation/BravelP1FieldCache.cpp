/*
 * Fetches the world matrices of an item's container and force fields and inverts them, for
 * emission and motion to use in the same update. Binding builds the list of fields; updating then
 * refreshes it in place.
 */
#include "game/System/Graphics/Particles/Simulation/BravelP1FieldCache.h"

#include "game/System/Graphics/Particles/Definitions/BravelP1ChainTemplate.h"
#include "game/System/Graphics/Particles/Definitions/ParticleXObject.h"
#include "game/System/Graphics/Particles/Simulation/BravelP1ChainItem.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/world/RpAtomic.h"

void BravelP1FieldBindAtomics(BravelP1ChainItem& item, RpAtomic* const* atomics) {
    std::vector<BravelP1FieldCacheItem>& fields = item.FieldCacheGet().field;
    fields.clear();
    for (const auto& [index, field] : item.GetTemplate()->Fields) fields.push_back({field, atomics[index], {}, {}});
}

bool BravelP1FieldCacheUpdate(BravelP1ChainItem& item) {
    const RwMatrix* containerMatrix = item.GetPxContainerMatrix();
    if (!item.entry || !containerMatrix) return false;
    BravelP1FieldCache& cache = item.FieldCacheGet();
    for (BravelP1FieldCacheItem& field : cache.field) {
        // Such a field keeps its last matrices and its flag; if it was never placed, it exerts no
        // force.
        if (!field.pFieldAtomic || !field.pFieldAtomic->frame) continue;
        field.FieldMatrix = *RwFrameGetLTM(field.pFieldAtomic->frame);
        field.placed = RwMatrixInvert(&field.FieldIMatrix, &field.FieldMatrix);
    }
    cache.ctransform = item.GetPxContainer()->EmitterInheritContainerTransform;
    if (!cache.ctransform) return true;
    cache.ContainerMatrix = *containerMatrix;
    cache.ImatrixUpdate = RwMatrixInvert(&cache.ContainerIMatrix, containerMatrix);
    // A matrix that cannot be inverted, as with a scale of zero, makes the set skip its whole
    // update.
    return cache.ImatrixUpdate;
}
