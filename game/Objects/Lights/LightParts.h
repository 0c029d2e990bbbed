// The engine's objects as lights and shadows use them: each on a frame of its own.
#pragma once

#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/world/RpLight.h"

namespace Lights {

RpLight* CreateLight(RpLightType type);  // for a Light::CSmartPtr to own
RwCamera* CreateCamera(RwCameraProjection projection);
void DestroyCamera(RwCamera* camera);

// Turns the frame to look along `at`, as upright by `up` as that allows. It stays where it is.
void AimFrame(RwFrame* frame, RwV3d at, RwV3d up);

// Of the active zone; null when there is none.
RpWorld* GetActiveWorld();
RpWorld* GetActiveLightWorld();

}  // namespace Lights
