#include "game/Objects/Cameras/Halvi/HalviProbes.h"

#include "game/Objects/Zone/CZone.h"
#include "game/Objects/Zone/CZoneManager.h"

namespace Camera {

bool FindCollisionDistance(float& fraction, const NVec3& start, const NVec3& end) {
    const CZone* zone = CZoneManager::GetInstance()->GetActiveZone();
    return zone && RwV3dCheckValid(end - start) && start != end && zone->FindCollisionDistance(fraction, start, end);
}

NVec3 AddToElevation(const NVec3& offset, float radians) {
    if (offset.x == 0 && offset.z == 0) return offset;
    const NVec3 axis = WithLength(GLOBAL_UP_VECTOR.CrossProduct(offset), 1);
    return offset * std::cos(radians) + axis.CrossProduct(offset) * std::sin(radians);
}

}  // namespace Camera
