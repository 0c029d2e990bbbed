// The beam of a boss. It never shines yet.
#pragma once

#include <cstdint>

#include "game/System/toolkits/math/NVec3.h"

namespace RWS {
class CAttributePacket;
}

class Laser {
public:
    void FindResource(const RWS::CAttributePacket&, uint32_t /*index*/) {}
    void Update(float /*seconds*/) {}
    bool IsActive() const { return false; }
    void UpdateOwnerBoneRotation(float /*seconds*/, uint32_t /*boneTag*/, const RwV3d& /*axis*/) {}
};
