/*
 * Decides from saved flags whether a spawner may spawn, and runs one queue of requests that all
 * spawners share. QueueSpawn adds a request with its own copy of the packet, and QueuePoll later
 * hands it to the active zone. A spawner that dies removes the requests that carry its packet or
 * its address, so that no callback gets a dead spawner.
 */
#include "game/Objects/Spawning/CBaseSpawner.h"

#include <list>
#include <optional>
#include <string>

#include "game/Objects/Zone/CZone.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/PersistantData/SaveDataValue.h"

namespace Spawning {

namespace {

struct StSpawnQueueItem {
    std::string className;
    const RWS::CAttributePacket* attr;  // only a key: it may be gone
    std::optional<RWS::CAttributePacket> packet;
    CBaseSpawner::Callback Callback, postCreateCallback;
    void* pData;
    std::vector<char> dataCopy;
};

std::list<StSpawnQueueItem> s_SpawnQueue;

bool ReadSpawnFlag(const char* name, bool& value) {
    return Settings::GetSaveDataValue(Settings::sc_containerDataTriggers, name, value, PersistantData::ESDG_Full);
}

}  // namespace

CBaseSpawner::~CBaseSpawner() {
    QueueFlushPacket(mAttr);
    QueueFlushData(this);
}

void CBaseSpawner::PostCreate(const RWS::CAttributePacket*) {
    // The flag is written only when the save has none yet, so a stored false stays false.
    if (bool known; !m_pDataName || !*m_pDataName || ReadSpawnFlag(m_pDataName, known)) return;
    Settings::SetSaveDataValue(Settings::sc_containerDataTriggers, m_pDataName, true, PersistantData::ESDG_Full);
}

void CBaseSpawner::UpdateDataCanSpawn() {
    mDoSpawn = true;
    if (m_pDataName && *m_pDataName && !ReadSpawnFlag(m_pDataName, mDoSpawn)) mDoSpawn = false;
    // The second flag counts only when the first allows spawning; if it can't be read, nothing
    // changes. A stored false with m_oldSpawnIfDataTriggerTrue also false is a match, and it
    // spawns.
    if (bool second; mDoSpawn && *m_oldSpawnDataTriggerName && ReadSpawnFlag(m_oldSpawnDataTriggerName, second)) {
        mDoSpawn = second == m_oldSpawnIfDataTriggerTrue;
    }
}

void CBaseSpawner::QueueSpawn(const char* className, const RWS::CAttributePacket* packet, Callback created, void* data,
                              int dataSize, Callback postCreated) {
    s_SpawnQueue.push_back({className ? className : "", packet, {}, created, postCreated, data, {}});
    StSpawnQueueItem& request = s_SpawnQueue.back();
    if (packet) request.packet = *packet;
    if (!data || dataSize < 1) return;
    request.dataCopy.assign(static_cast<char*>(data), static_cast<char*>(data) + dataSize);
    // From here QueueFlushData no longer finds the request by the caller's address. Without a size
    // the caller's pointer stays, and must be flushed before its data goes.
    request.pData = request.dataCopy.data();
}

void CBaseSpawner::QueuePoll(float seconds) {
    constexpr float kInterval = 0.01f;
    static float TimeTotal = 0;
    TimeTotal += seconds;
    if (!(TimeTotal > kInterval)) return;
    // One interval comes off per call: of 0.016 seconds, 0.006 stay for the next.
    TimeTotal -= kInterval;
    while (!s_SpawnQueue.empty()) {
        const StSpawnQueueItem request = std::move(s_SpawnQueue.front());
        // Removed before Spawn runs, so its callbacks may queue or flush; what they queue
        // meanwhile is handled in this same loop.
        s_SpawnQueue.pop_front();
        CZone* zone = CZoneManager::GetInstance()->GetActiveZone();
        if (!zone) continue;
        zone->Spawn(request.className.c_str(), request.packet ? &*request.packet : nullptr, request.Callback,
                    request.pData, request.postCreateCallback, request.pData);
    }
}

bool CBaseSpawner::QueueStatus() { return s_SpawnQueue.empty(); }

void CBaseSpawner::QueueFlushPacket(const RWS::CAttributePacket* packet) {
    s_SpawnQueue.remove_if([packet](const StSpawnQueueItem& request) { return request.attr == packet; });
}

void CBaseSpawner::QueueFlushData(const void* data) {
    s_SpawnQueue.remove_if([data](const StSpawnQueueItem& request) { return request.pData == data; });
}

void CBaseSpawner::QueueFlush() { s_SpawnQueue.clear(); }

}  // namespace Spawning
