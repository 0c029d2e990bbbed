#include "game/System/Physics/Convert.h"

#include <cmath>

#include "game/System/Core/Debug.h"

namespace Physics {

bool CheckNaNs(const btVector3& v) {
    const bool finite = std::isfinite(v.x()) && std::isfinite(v.y()) && std::isfinite(v.z());
    RWS_ASSERT(finite, "NaNs!");
    return finite;
}

bool CheckNaNs(const RwMatrix& m) {
    return CheckNaNs(m.right) && CheckNaNs(m.up) && CheckNaNs(m.at) && CheckNaNs(m.pos);
}

}  // namespace Physics
