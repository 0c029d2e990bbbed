// The camera that rides on a spline. No zone can have one yet.
#pragma once

#include <algorithm>

#include "game/Objects/Cameras/CBaseCamera.h"
#include "platform/rw/math/RpSpline.h"

namespace Camera {

class CConstraintCamera : public CBaseCamera {
public:
    CConstraintCamera* GetConstraintCamera() override { return this; }
    static void ReverseSpline(RpSpline* spline) { std::ranges::reverse(spline->controlPoints); }
    void DoTeleport(int /*frames*/) {}
};

}  // namespace Camera
