/*
 * Projects world points into a camera's picture and finds textures, skeletons and bones. The
 * skeleton search goes down the clump's frames from the root and stops at the first hierarchy. The
 * results point to the engine's own objects, so they last no longer than those do.
 */
#include "game/QuorveFrameWork/SceneUtils.h"

#include "platform/rw/anim/RpHAnim.h"
#include "platform/rw/anim/RpSkin.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/materials/RwRaster.h"
#include "platform/rw/materials/RwTexDictionary.h"
#include "platform/rw/world/RpAtomic.h"
#include "platform/rw/world/RpClump.h"

namespace RWS::Utils {

bool WorldToScreenSpace(const RwV3d& point, RwV2d& screen) {
    return WorldToScreenSpace(RwCameraGetCurrentCamera(), point, screen);
}

bool WorldToScreenSpace(RwCamera* camera, const RwV3d& point, RwV2d& screen) {
    const RwRaster* raster = camera ? RwCameraGetRaster(camera) : nullptr;
    if (!raster) return false;
    RwV3d seen;
    RwV3dTransformPoint(&seen, &point, RwCameraGetViewMatrix(camera));
    // Written this way round so that a NaN fails too, and so that the division below never meets a
    // zero.
    if (!(seen.z > 0)) return false;
    const RwReal depth = RwCameraGetProjection(camera) == rwPERSPECTIVE ? seen.z : 1;
    // The view matrix brings the picture to 0..1 once divided by depth. A point seen at (1, 0.5,
    // 2) in a 640 by 480 raster lands at (320, 120). Points beside the picture give values outside
    // it and still true.
    screen = {seen.x / depth * static_cast<RwReal>(raster->width),
              seen.y / depth * static_cast<RwReal>(raster->height)};
    return true;
}

RwTexture* FindTexture(const char* name) { return name ? RwFindTexture(name) : nullptr; }

static RwFrame* FindHierarchy(RwFrame* frame, void* found) {
    auto& hierarchy = *static_cast<RpHAnimHierarchy**>(found);
    hierarchy = RpHAnimFrameGetHierarchy(frame);
    if (!hierarchy) RwFrameForAllChildren(frame, FindHierarchy, found);
    // Null ends RwFrameForAllChildren, so a find deep down stops the loops on all levels above and
    // isn't overwritten by a later sibling.
    return hierarchy ? nullptr : frame;
}

RpHAnimHierarchy* GetClumpHierarchy(const RpClump* clump) {
    RpHAnimHierarchy* hierarchy = nullptr;
    if (clump && RpClumpGetFrame(clump)) FindHierarchy(RpClumpGetFrame(clump), &hierarchy);
    return hierarchy;
}

void SetClumpHierarchy(RpClump* clump, RpHAnimHierarchy* hierarchy) {
    for (RpAtomic* atomic : clump->atomics) {
        const RpGeometry* geometry = RpAtomicGetGeometry(atomic);
        // Atomics without geometry or skin are left alone. The clump itself must not be null.
        if (geometry && RpSkinGeometryGetSkin(geometry)) RpSkinAtomicSetHAnimHierarchy(atomic, hierarchy);
    }
}

RpHAnimNodeInfo* FindHierarchyNodeFromTag(const RpHAnimHierarchy* hierarchy, int tag) {
    const RwInt32 index = hierarchy ? RpHAnimIDGetIndex(hierarchy, tag) : -1;
    return index >= 0 ? &hierarchy->nodeInfo[index] : nullptr;
}

}  // namespace RWS::Utils
