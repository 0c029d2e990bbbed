// Which sectors a camera sees, and what belongs to each of them.
#include <algorithm>

#include "platform/rw/core/RwFrame.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/math/RwBBox.h"
#include "platform/rw/math/RwV3d.h"
#include "platform/rw/world/RpAtomic.h"
#include "platform/rw/world/RpClump.h"
#include "platform/rw/world/RpLight.h"
#include "platform/rw/world/RpWorld.h"

namespace {

// What the atomic or light reaches; false when it reaches no place in particular.
bool ReachOf(RpAtomic* atomic, RwSphere& reach) {
    const RwSphere* sphere = RpAtomicGetWorldBoundingSphere(atomic);
    if (sphere) {
        reach = *sphere;
    }
    return sphere != nullptr;
}

bool ReachOf(RpLight* light, RwSphere& reach) {
    if (light->lightType < rpLIGHTPOINT || !light->frame) {
        return false;
    }
    reach = {RwFrameGetLTM(light->frame)->pos, light->radius};
    return true;
}

// The sectors that the sphere meets, or else the nearest, so that nothing gets lost between sectors.
void FindSectors(const RpWorld& world, const RwSphere& sphere, std::vector<RpWorldSector*>& found) {
    RpWorldSector* nearest = nullptr;
    RwReal smallest = 0;
    for (const OwnedPtr<RpWorldSector>& sector : world.sectors) {
        const RwReal distance = RwBBoxSquaredDistance(&sector->boundingBox, &sphere.center);
        if (distance <= sphere.radius * sphere.radius) {
            found.push_back(sector.get());
        }
        if (!nearest || distance < smallest) {
            nearest = sector.get();
            smallest = distance;
        }
    }
    if (found.empty() && nearest) {
        found.push_back(nearest);
    }
}

// True when one has moved.
template <class Object>
bool UpdateLinks(const RpWorld& world, const std::vector<Object*>& objects, std::vector<Object*> RpWorldSector::*list) {
    bool anyMoved = false;
    for (Object* object : objects) {
        if (!object->moved) {
            continue;
        }
        anyMoved = true;
        for (RpWorldSector* sector : object->sectors) {
            std::erase(sector->*list, object);
        }
        object->sectors.clear();
        RwSphere reach;
        if (ReachOf(object, reach)) {
            FindSectors(world, reach, object->sectors);
            for (RpWorldSector* sector : object->sectors) {
                (sector->*list).push_back(object);
            }
        }
        object->moved = false;
    }
    return anyMoved;
}

// An atomic may stick out of its sectors. It must be found wherever a part of it is seen.
void UpdateReach(RpWorldSector& sector) {
    sector.reach = sector.boundingBox;
    for (const RpAtomic* atomic : sector.atomics) {
        const RwSphere& sphere = atomic->worldBoundingSphere;
        const RwV3d extent{sphere.radius, sphere.radius, sphere.radius};
        const RwV3d lowest = sphere.center - extent, highest = sphere.center + extent;
        RwBBoxAddPoint(&sector.reach, &lowest);
        RwBBoxAddPoint(&sector.reach, &highest);
    }
}

void UpdateSectors(RpWorld& world) {
    const bool atomicsMoved = UpdateLinks(world, world.atomics, &RpWorldSector::atomics);
    UpdateLinks(world, world.lights, &RpWorldSector::lights);
    if (atomicsMoved || world.reachIsStale) {
        for (const OwnedPtr<RpWorldSector>& sector : world.sectors) {
            UpdateReach(*sector);
        }
        world.reachIsStale = false;
    }
}

void SortByDistance(std::vector<RpWorldSector*>& sectors, const RwV3d& eye, bool nearestFirst) {
    for (RpWorldSector* sector : sectors) {
        const RwReal distance = RwBBoxSquaredDistance(&sector->boundingBox, &eye);
        sector->sortKey = distance >= 0 ? (nearestFirst ? distance : -distance) : 0;
    }
    // Equals keep their order; std::stable_sort would allocate in every picture.
    const auto comesFirst = [](const RpWorldSector* a, const RpWorldSector* b) { return a->sortKey < b->sortKey; };
    for (auto next = sectors.begin(); next != sectors.end(); ++next) {
        std::rotate(std::upper_bound(sectors.begin(), next, *next, comesFirst), next, next + 1);
    }
}

}  // namespace

RpWorld* RpWorldForAllWorldSectors(RpWorld* world, RpWorldSectorCallBack callback, void* data) {
    UpdateSectors(*world);
    for (const OwnedPtr<RpWorldSector>& sector : world->sectors) {
        if (!callback(sector.get(), data)) {
            break;
        }
    }
    return world;
}

RpWorld* RpWorldForAllWorldSectorsInFrustum(RpWorld* world, RwCamera* camera, RpWorldSectorCallBack callback,
                                            void* data) {
    UpdateSectors(*world);
    // Taken out of the world, so that a walk inside this one gets room of its own.
    std::vector<RpWorldSector*> visible = std::move(world->visible);
    visible.clear();
    for (const OwnedPtr<RpWorldSector>& sector : world->sectors) {
        if (RwCameraFrustumTestBBox(camera, &sector->reach)) {
            visible.push_back(sector.get());
        }
    }
    if (world->renderOrder != rpWORLDRENDERNONE && camera->frame) {
        SortByDistance(visible, RwFrameGetLTM(camera->frame)->pos, world->renderOrder == rpWORLDRENDERFRONT2BACK);
    }
    for (RpWorldSector* sector : visible) {
        if (!callback(sector, data)) {
            break;
        }
    }
    world->visible = std::move(visible);
    return world;
}
