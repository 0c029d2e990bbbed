#include "game/QuorveFrameWork/SceneUtils.h"

#include "platform/rw/RwCamera.h"
#include "platform/rw/RwRaster.h"
#include "platform/rw/RwTexDictionary.h"

namespace RWS::Utils {

bool WorldToScreenSpace(const RwV3d& point, RwV2d& screen) {
    RwCamera* camera = RwCameraGetCurrentCamera();
    const RwRaster* raster = camera ? RwCameraGetRaster(camera) : nullptr;
    if (!raster) return false;
    RwV3d seen;
    RwV3dTransformPoint(&seen, &point, RwCameraGetViewMatrix(camera));
    if (!(seen.z > 0)) return false;
    const RwReal depth = RwCameraGetProjection(camera) == rwPERSPECTIVE ? seen.z : 1;
    screen = {seen.x / depth * static_cast<RwReal>(raster->width),
              seen.y / depth * static_cast<RwReal>(raster->height)};
    return true;
}

RwTexture* FindTexture(const char* name) { return name ? RwFindTexture(name) : nullptr; }

}  // namespace RWS::Utils
