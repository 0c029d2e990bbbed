// What is seen in a zone: models, lights and cameras in its world.
#include "game/Objects/Zone/CZone.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/QuorveFrameWork/Resources/CResourceHandler.h"
#include "game/System/Core/Debug.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/world/RpClump.h"
#include "platform/rw/world/RpLight.h"
#include "platform/rw/world/RpWorld.h"

// Null, with a report, when there is no zone.
RpWorld* CZoneManager::FindWorld(CZone* zone, const char* what) const {
    if (!zone) zone = mZoneHint ? mZoneHint : mActiveZone;
    RWS_ASSERT(zone, "Cannot add a " << what << " as there is no active zone.");
    return zone ? zone->GetWorld() : nullptr;
}

void CZoneManager::Add(RpAtomic* atomic, CZone* zone) {
    if (RpWorld* world = FindWorld(zone, "atomic")) RpWorldAddAtomic(world, atomic);
}
void CZoneManager::Add(RpClump* clump, CZone* zone) {
    if (RpWorld* world = FindWorld(zone, "clump")) RpWorldAddClump(world, clump);
}
void CZoneManager::Add(RpLight* light, CZone* zone) {
    if (RpWorld* world = FindWorld(zone, "Light")) RpWorldAddLight(world, light);
}
void CZoneManager::Add(RwCamera* camera, CZone* zone) {
    if (RpWorld* world = FindWorld(zone, "Camera")) RpWorldAddCamera(world, camera);
}

void CZoneManager::Remove(RpAtomic* atomic) {
    if (RpWorld* world = RpAtomicGetWorld(atomic)) RpWorldRemoveAtomic(world, atomic);
}
void CZoneManager::Remove(RpClump* clump) {
    if (RpWorld* world = RpClumpGetWorld(clump)) RpWorldRemoveClump(world, clump);
}
void CZoneManager::Remove(RpLight* light) {
    if (RpWorld* world = RpLightGetWorld(light)) RpWorldRemoveLight(world, light);
}
void CZoneManager::Remove(RwCamera* camera) {
    if (camera->world) RpWorldRemoveCamera(camera->world, camera);
}

RpAtomic* CZoneManager::CreateAtomicInWorldFromResource(const RWS::CAttributePacket& packet,
                                                        RWS::CEventHandler* handler) {
    RpAtomic* atomic = RWS::CResourceHandler::CreateAtomicFromResource(packet, handler);
    if (atomic) Add(atomic);
    return atomic;
}

RpClump* CZoneManager::CreateClumpInWorldFromResource(const RWS::CAttributePacket& packet,
                                                      RWS::CEventHandler* handler) {
    RpClump* clump = RWS::CResourceHandler::CreateClumpFromResource(packet, handler);
    if (clump) Add(clump);
    return clump;
}
