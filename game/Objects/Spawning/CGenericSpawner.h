// Spawns its class once for each message. What it spawns reads this spawner's packet behind its own.
#pragma once

#include "game/Objects/Spawning/CBaseSpawner.h"
#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace Spawning {

class CGenericSpawner : public CBaseSpawner, public RWS::Entity<CGenericSpawner, CBaseBehaviour> {
public:
    explicit CGenericSpawner(const RWS::CAttributePacket& packet);

    using Entity::HandleAttributes;
    void HandleEvents(RWS::CMsg& msg) override;

protected:
    const char* mClassName = nullptr;

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CGenericSpawner> kAttributes;
    void DoSpawn();

    RWS::CEventId m_SpawnTriggerEvent;
};

}  // namespace Spawning
