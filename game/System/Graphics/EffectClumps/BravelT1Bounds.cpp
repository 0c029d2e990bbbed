/*
 * Merges spheres into one axis-aligned box in world space. A mesh gives the sphere of its geometry
 * data, a skin one sphere for each entry of its bone data instead; atomics without geometry, frame
 * or data are passed over.
 */
#include "game/System/Graphics/EffectClumps/BravelT1Bounds.h"

#include <optional>

#include "game/QuorveFrameWork/GeometryPlugin/cGeometryData.h"
#include "libs/Quorve/Graphics/Particles/BravelP1Atomic.h"
#include "platform/rw/anim/RpSkin.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/math/RwBBox.h"
#include "platform/rw/math/RwV3d.h"
#include "platform/rw/world/RpClump.h"

static void GrowBySphere(std::optional<RwBBox>& box, const RwSphere& sphere, const RwMatrix* toWorld) {
    RwV3d center;
    RwV3dTransformPoint(&center, &sphere.center, toWorld);
    // The box starts as a point at the first centre, so that the origin doesn't get in. Centre x
    // 10 and radius 2 then stretch it from 8 to 12.
    if (!box) box = RwBBox{center, center};
    const RwV3d reach{sphere.radius, sphere.radius, sphere.radius};
    for (const RwV3d& corner : {center - reach, center + reach}) RwBBoxAddPoint(&*box, &corner);
}

void BravelT1ClumpGetWorldSpaceBounds(const RpClump* clump, RwV3d* min, RwV3d* max) {
    std::optional<RwBBox> box;
    for (RpAtomic* atomic : clump->atomics) {
        if (BravelP1AtomicGetIndex(atomic) >= 0 || !atomic->geometry || !atomic->frame) continue;
        const cGeometryData* data = RpGeometryGetData(atomic->geometry);
        if (!data) continue;
        const RwMatrix* toWorld = RwFrameGetLTM(atomic->frame);
        const RpSkin* skin = RpSkinGeometryGetSkin(atomic->geometry);
        if (!skin) GrowBySphere(box, data->m_BoundingSphere, toWorld);
        for (size_t i = 0; skin && i < data->m_BoneData.size(); ++i) {
            const StBoneData& bone = data->m_BoneData[i];
            RwMatrix boneToSkin;
            // The matrix takes the joint to the bone's origin, so the position of its inverse is
            // the joint in skin space.
            RwMatrixInvert(&boneToSkin, &RpSkinGetSkinToBoneMatrices(skin)[bone.BoneID]);
            GrowBySphere(box, {boneToSkin.pos, bone.Radius}, toWorld);
        }
    }
    if (!box) return;
    *min = box->inf;
    *max = box->sup;
}
