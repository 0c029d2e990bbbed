// What a remote points at, as a ray into the world through the selected camera.
#pragma once

#include <cstdint>

#include "game/System/toolkits/math/NVec3.h"

namespace Cursor {

// From the camera to the point that the pointer covers at the depth `length`; `up` and `right`, which may be null, get
// the camera's axes. False without a pointer or a zone: the ray then goes straight ahead. Without a selected camera
// nothing is written at all.
bool GetPointerRay(NVec3& screen, NVec3& start, NVec3& end, float length, uint32_t port, NVec3* up = nullptr,
                   NVec3* right = nullptr);

}  // namespace Cursor
