// Vector arithmetic. All of it takes its arguments by value or reference and returns the result.
#pragma once

#include <cmath>

#include "platform/rw/math/RwTypes.h"

inline RwV3d operator+(const RwV3d& a, const RwV3d& b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
inline RwV3d operator-(const RwV3d& a, const RwV3d& b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
inline RwV3d operator-(const RwV3d& a) { return {-a.x, -a.y, -a.z}; }
inline RwV3d operator*(const RwV3d& a, RwReal s) { return {a.x * s, a.y * s, a.z * s}; }

inline RwReal RwV3dDotProduct(const RwV3d& a, const RwV3d& b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
inline RwV3d RwV3dCrossProduct(const RwV3d& a, const RwV3d& b) {
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
inline RwReal RwV3dLength(const RwV3d& a) { return std::sqrt(RwV3dDotProduct(a, a)); }
// A vector of length zero stays as it is.
inline RwV3d RwV3dNormalize(const RwV3d& a) {
    const RwReal length = RwV3dLength(a);
    return length > 0 ? a * (1 / length) : a;
}
// out = a + b * scale
inline void RwV3dIncrementScaled(RwV3d* out, const RwV3d* b, RwReal scale) { *out = *out + *b * scale; }
