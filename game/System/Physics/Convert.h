// Between the engine's matrices and vectors and Bullet's.
//
// The columns of a Bullet basis are the matrix's right, up and at.
#pragma once

#include "LinearMath/btTransform.h"
#include "platform/rw/math/RwMatrix.h"

namespace Physics {

inline RwV3d GetRWVector(const btVector3& v) { return {v.x(), v.y(), v.z()}; }
inline btVector3 GetBulletVector(const RwV3d& v) { return {v.x, v.y, v.z}; }

inline btMatrix3x3 GetBulletRotation(const RwMatrix& m) {
    return {m.right.x, m.up.x, m.at.x, m.right.y, m.up.y, m.at.y, m.right.z, m.up.z, m.at.z};
}
inline btTransform GetBulletTransform(const RwMatrix& m) {
    return btTransform(GetBulletRotation(m), GetBulletVector(m.pos));
}
inline RwMatrix GetRWTransform(const btTransform& t) {
    RwMatrix m;
    m.right = GetRWVector(t.getBasis().getColumn(0));
    m.up = GetRWVector(t.getBasis().getColumn(1));
    m.at = GetRWVector(t.getBasis().getColumn(2));
    m.pos = GetRWVector(t.getOrigin());
    return m;
}

// False, with a report, for a vector that isn't finite: Bullet would switch the body off for good.
bool CheckNaNs(const btVector3& v);
inline bool CheckNaNs(const RwV3d& v) { return CheckNaNs(GetBulletVector(v)); }
bool CheckNaNs(const RwMatrix& m);

}  // namespace Physics
