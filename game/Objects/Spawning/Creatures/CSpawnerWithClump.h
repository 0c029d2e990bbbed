// A spawner that is seen and can be touched.
#pragma once

#include "game/Objects/Clumps/CClumpWithCollision.h"
#include "game/Objects/Spawning/CBaseSpawner.h"

namespace Spawning {

class CSpawnerWithClump : public CBaseSpawner, public ClumpBehaviour::CClumpWithCollision {
public:
    explicit CSpawnerWithClump(const RWS::CAttributePacket& packet)
        : CBaseSpawner(packet), CClumpWithCollision(packet, true) {}

    void PostCreate(const RWS::CAttributePacket* packet) override {
        CBaseSpawner::PostCreate(packet);
        CClumpWithCollision::PostCreate(packet);
    }
    void HandleAttributes(const RWS::CAttributePacket& packet) override {
        CBaseSpawner::HandleAttributes(packet);
        CClumpWithCollision::HandleAttributes(packet);
    }
    void HandleEvents(RWS::CMsg& msg) override {
        CBaseSpawner::HandleEvents(msg);
        CClumpWithCollision::HandleEvents(msg);
    }

private:
    static inline const RWS::ClassId kClassId = RWS::CAttributeHandler::RegisterClassName("CSpawnerWithClump");
};

}  // namespace Spawning
