// How the third-person camera feels for walls and ground, and the little geometry that it needs.
#pragma once

#include "game/System/toolkits/math/NVec3.h"

namespace Camera {

// The part of the way to the first wall or floor. False when it is free, or without a zone.
bool FindCollisionDistance(float& fraction, const NVec3& start, const NVec3& end);

// Turns an offset from the target about the level axis across it: by a positive angle downwards.
NVec3 AddToElevation(const NVec3& offset, float radians);

inline NVec3 Flattened(const NVec3& vector) { return {vector.x, 0, vector.z}; }
// Zero stays zero.
inline NVec3 WithLength(NVec3 vector, float length) {
    vector.Normalize();
    return vector * length;
}

inline bool RwV3dCheckValid(const RwV3d& vector) {
    return std::isfinite(vector.x) && std::isfinite(vector.y) && std::isfinite(vector.z);
}

}  // namespace Camera
