// A camera that keeps to constraints. None is made yet.
#pragma once

#include "game/Objects/Cameras/CBaseCamera.h"

namespace Camera {

class CConstraintCamera : public CBaseCamera {
public:
    void DoTeleport(int /*frames*/) {}
};

}  // namespace Camera
