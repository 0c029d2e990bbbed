// Where a world is seen from. Sectors are culled by the camera's frustum alone, so this is only remembered.
#pragma once

#include "platform/rw/math/RwTypes.h"

struct RpWorld;

inline bool RpPVSPluginAttach() { return true; }  // built in

void RpPVSHook(RpWorld* world);
void RpPVSUnhook(RpWorld* world);
void RpPVSSetViewPosition(RpWorld* world, const RwV3d* position);
