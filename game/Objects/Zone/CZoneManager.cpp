#include "game/Objects/Zone/CZoneManager.h"

#include "game/Objects/Zone/CZone.h"
#include "game/QuorveFrameWork/AssetTracker.h"
#include "game/System/Core/Debug.h"
#include "platform/rw/RpClump.h"
#include "platform/rw/RpWorld.h"

CZoneManager* CZoneManager::sZoneManager = nullptr;

void CZoneManager::Init() {
    static CZoneManager manager;
    sZoneManager = &manager;
    RWS::AssetTracker::SetZoneHook([] { return sZoneManager->mActiveZone; });
}

void CZoneManager::Add(RpClump* clump, CZone* zone) {
    if (!zone) zone = mZoneHint;
    RWS_ASSERT(zone, "Cannot add a clump as there is no active zone.");
    if (zone && zone->GetWorld()) RpWorldAddClump(zone->GetWorld(), clump);
}

void CZoneManager::Remove(RpClump* clump) {
    if (RpWorld* world = RpClumpGetWorld(clump)) RpWorldRemoveClump(world, clump);
}
