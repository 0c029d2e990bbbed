#include "game/Objects/Spawning/Waves/SpawnerMsgs.h"

#include "game/QuorveFrameWork/Messages/CEventHandler.h"

namespace Spawning {

static constexpr struct {
    RWS::CEventId& id;
    const char* name;
} kSpawnerMessages[] = {
    {SpawnEntity, "Spawning::SpawnEntity"},
    {GetSpawnEntityPriorityGroup, "Spawning::GetSpawnEntityPriorityGroup"},
    {DestroySpawnedEntity, "Spawning::DestroySpawnedEntity"},
    {SpawnerEntitySpawned, "Spawning::SpawnerEntitySpawned"},
    {SpawnerEntityDead, "Spawning::SpawnerEntityDead"},
};

void RegisterSpawnerMsgs() {
    for (const auto& [id, name] : kSpawnerMessages) RWS::CEventHandler::RegisterMsg(id, name);
}

void UnRegisterSpawnerMsgs() {
    for (const auto& message : kSpawnerMessages) RWS::CEventHandler::UnRegisterMsg(message.id);
}

}  // namespace Spawning
