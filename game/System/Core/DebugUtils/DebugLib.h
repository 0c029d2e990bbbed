// Lines, boxes and texts that developers put into the picture. There are none yet.
#pragma once

#include <cstdint>

#include "game/System/toolkits/math/NVec3.h"

namespace DebugLib {

struct Col {
    uint8_t red, green, blue, alpha;
};

// Each is shown in the next picture.
inline void Line(const NVec3&, const NVec3&, Col) {}
inline void Triangle(const NVec3&, const NVec3&, const NVec3&, Col) {}
inline void Sphere(const NVec3&, float, Col) {}
inline void Box2d(float, float, float, float, Col) {}
inline void Line2d(float, float, float, float, Col) {}
inline void Print(const char*, ...) {}
inline void PrintXY(float, float, Col, unsigned, const char*, ...) {}

inline void RenderPrimitivesOnly() {}
inline void RenderTextOnly() {}

}  // namespace DebugLib
