// A camera that stands where the level puts it.
#pragma once

#include "game/Objects/Cameras/CBaseCamera.h"

namespace Camera {

class CStaticCamera : public CBaseCamera {};

}  // namespace Camera
