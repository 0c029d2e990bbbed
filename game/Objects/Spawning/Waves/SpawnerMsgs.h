// How a controller and its wave spawners talk. Each of these is sent to one handler, and is valid while a controller or
// a wave spawner exists.
#pragma once

#include "game/QuorveFrameWork/Messages/CEventId.h"

namespace Effects {
struct SFX_type;
}
namespace RWS {
class CEventHandler;
}

namespace Spawning {

inline RWS::CEventId SpawnEntity;  // CSpawnerControllerParams*
struct CSpawnerControllerParams {
    RWS::CEventHandler* mpControllerEventHandler = nullptr;
    const char* mpClassName = nullptr;
    Effects::SFX_type* mSFXTypeHandleSpawn = nullptr;  // shown where it appears; may be null
};

inline RWS::CEventId GetSpawnEntityPriorityGroup;              // int*
inline RWS::CEventId DestroySpawnedEntity;                     // the controller's RWS::CEventHandler*
inline RWS::CEventId SpawnerEntitySpawned, SpawnerEntityDead;  // the spawner's

}  // namespace Spawning
