// The beam of a boss. It never shines yet.
#pragma once

#include <cstdint>

#include "game/Objects/Combat/DamageStruct.h"

namespace RWS {
class CAttributePacket;
}

class Laser {
public:
    void FindResource(const RWS::CAttributePacket&, uint32_t /*index*/) {}
    void Activate(Characters::CCharacterBehaviour* /*owner*/, float /*sweepSpeed*/, int /*damage*/,
                  uint32_t /*boneTag*/, Characters::eFlinchType, float /*knockdownChance*/) {}
    void DeActivate() {}
    NVec3 GetTarget() const { return {}; }
    void Update(float /*seconds*/) {}
    bool IsActive() const { return false; }
    void UpdateOwnerBoneRotation(float /*seconds*/, uint32_t /*boneTag*/, const RwV3d& /*axis*/) {}
};
