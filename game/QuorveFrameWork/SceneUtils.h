// Short ways to what the engine's objects hold.
#pragma once

#include "platform/rw/RwTypes.h"

struct RwTexture;

namespace RWS::Utils {

// Where a point of the world is in the current camera's picture, in pixels from the top left. False, and no result,
// when it lies behind the camera or no camera draws.
bool WorldToScreenSpace(const RwV3d& point, RwV2d& screen);

// In the dictionaries that are loaded, the latest first; null when missing. No reference is added.
RwTexture* FindTexture(const char* name);

}  // namespace RWS::Utils
