#include "game/Objects/Animation/CBoundsUpdater.h"

#include <algorithm>

#include "game/QuorveFrameWork/GeometryPlugin/cGeometryData.h"
#include "platform/rw/anim/RpHAnim.h"
#include "platform/rw/anim/RpSkin.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/math/RwV3d.h"
#include "platform/rw/world/RpAtomic.h"
#include "platform/rw/world/RpClump.h"

CBoundsUpdater* CBoundsUpdater::CreateFromClump(RpClump* clump) {
    if (!clump) return nullptr;
    CBoundsUpdater updater;
    for (RpAtomic* atomic : clump->atomics) updater.CheckAtomic(atomic);
    return updater.m_AtomicList.empty() ? nullptr : new CBoundsUpdater(std::move(updater));
}

void CBoundsUpdater::CheckAtomic(RpAtomic* atomic) {
    const RpHAnimHierarchy* hierarchy = RpSkinAtomicGetHAnimHierarchy(atomic);
    RpGeometry* geometry = RpAtomicGetGeometry(atomic);
    const bool skinned = hierarchy && geometry && RpSkinGeometryGetSkin(geometry);
    const cGeometryData* data = skinned ? RpGeometryGetData(geometry) : nullptr;
    if (!data) return;
    std::vector<StBoneRef> bones;
    for (const StBoneData& bone : data->m_BoneData) {
        // A skin may have more bones than the skeleton.
        if (bone.BoneID < hierarchy->numNodes) bones.push_back({&hierarchy->matrixArray[bone.BoneID], bone.Radius});
    }
    if (!bones.empty()) m_AtomicList.push_back({atomic, hierarchy, std::move(bones)});
}

void CBoundsUpdater::Update() {
    for (const auto& [atomic, hierarchy, bones] : m_AtomicList) {
        RwV3d low = bones[0].HMatrix->pos, high = low;
        for (const auto& [matrix, radius] : bones) {
            const RwV3d& at = matrix->pos;
            low = {std::min(low.x, at.x - radius), std::min(low.y, at.y - radius), std::min(low.z, at.z - radius)};
            high = {std::max(high.x, at.x + radius), std::max(high.y, at.y + radius), std::max(high.z, at.z + radius)};
        }
        RwSphere& sphere = *RpAtomicGetBoundingSphere(atomic);
        sphere.center = (low + high) * 0.5f;
        sphere.radius = RwV3dLength(high - sphere.center) * m_BoundPad;
        RwFrame* frame = RpAtomicGetFrame(atomic);
        if (frame && !(hierarchy->flags & rpHANIMHIERARCHYLOCALSPACEMATRICES)) {
            RwMatrix toFrame;
            RwMatrixInvert(&toFrame, RwFrameGetLTM(frame));
            RwV3dTransformPoint(&sphere.center, &sphere.center, &toFrame);
        }
    }
}
