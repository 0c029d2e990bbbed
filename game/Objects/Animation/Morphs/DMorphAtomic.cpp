#include "game/Objects/Animation/Morphs/DMorphAtomic.h"

#include <algorithm>
#include <utility>

#include "game/System/Core/Debug.h"
#include "platform/rw/anim/RpDMorph.h"
#include "platform/rw/world/RpGeometry.h"

namespace Animation {

// What the graphics card holds of the geometry can stay: weights never get into it.
void DMorphAtomicFlush(RpAtomic* atomic) {
    rpDMorphAtomicData* data = atomic ? RpDMorphAtomicGetData(atomic) : nullptr;
    if (data) std::ranges::fill(data->values, 0.0f);
}

void DMorphAtomicUpdate(RpAtomic* atomic) {
    const RwReal* weights = atomic ? RpDMorphAtomicGetDMorphValues(atomic) : nullptr;
    if (!weights) return;
    RpGeometry* geometry = RpAtomicGetGeometry(atomic);
    auto& [targets, applied] = *RpDMorphGeometryGetData(geometry);
    for (size_t i = 0; i < targets.size(); ++i) {
        if (weights[i] == applied[i]) continue;
        RpGeometryLock(geometry, targets[i].GetLockFlags());
        RpDMorphTargetApply(targets[i], geometry->mesh, std::exchange(applied[i], weights[i]), weights[i]);
        RpGeometryUnlock(geometry);
    }
}

void RpDMorphAtomicUnInitialize(RpAtomic* atomic) {
    RWS_ASSERT(atomic, "Can't uninitialize a NULL atomic...");
    rpDMorphAtomicData* data = atomic ? RpDMorphAtomicGetData(atomic) : nullptr;
    if (!data) return;
    RWS_ASSERT(data->defRenderCallBack,
               "RpAtomic not being processed by RpDMorph. RpDMorphAtomicUninitialize should be called once only per "
               "atomic, or after calling RpDMorphInitialize");
    data->defRenderCallBack = nullptr;
}

void DMorphAtomicReset(RpAtomic* atomic) {
    if (!atomic) return;
    RpDMorphAtomicSetAnimLoopCallBack(atomic, nullptr, nullptr);
    RpDMorphAtomicSetAnimation(atomic, nullptr);
    RpDMorphAtomicUnInitialize(atomic);
    DMorphAtomicFlush(atomic);
    DMorphAtomicUpdate(atomic);
}

}  // namespace Animation
