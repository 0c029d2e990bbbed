#include "game/Objects/Lights/LightParts.h"

#include "game/Objects/Zone/CZone.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/math/RwV3d.h"

namespace Lights {

RpLight* CreateLight(RpLightType type) {
    RpLight* light = RpLightCreate(type);
    RpLightSetFrame(light, RwFrameCreate());
    return light;
}

RwCamera* CreateCamera(RwCameraProjection projection) {
    RwCamera* camera = RwCameraCreate();
    RwCameraSetFrame(camera, RwFrameCreate());
    RwCameraSetProjection(camera, projection);
    return camera;
}

void DestroyCamera(RwCamera* camera) {
    RwFrame* frame = RwCameraGetFrame(camera);
    RwCameraDestroy(camera);
    RwFrameDestroy(frame);
}

void AimFrame(RwFrame* frame, RwV3d at, RwV3d up) {
    constexpr float kParallel = 1e-4f;
    RwMatrix& matrix = *RwFrameGetMatrix(frame);
    matrix.at = RwV3dLength(at) > 0 ? RwV3dNormalize(at) : RwV3d{0, 0, 1};
    for (const RwV3d& upwards : {up, RwV3d{0, 1, 0}, RwV3d{0, 0, 1}}) {
        matrix.right = RwV3dCrossProduct(upwards, matrix.at);
        if (RwV3dLength(matrix.right) > kParallel) break;
    }
    matrix.right = RwV3dNormalize(matrix.right);
    matrix.up = RwV3dCrossProduct(matrix.at, matrix.right);
    RwMatrixUpdate(&matrix);
    RwFrameUpdateObjects(frame);
}

static const CZone* FindLitZone() { return CZoneManager::GetInstance()->GetActiveZone(); }

RpWorld* GetActiveWorld() { return FindLitZone() ? FindLitZone()->GetWorld() : nullptr; }
RpWorld* GetActiveLightWorld() { return FindLitZone() ? FindLitZone()->GetLightWorld() : nullptr; }

}  // namespace Lights
