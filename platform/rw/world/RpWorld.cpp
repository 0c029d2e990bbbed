/*
 * Keeps the lists of what is in a world in step with each object's pointer back to it. Adding goes
 * through Enter and removing through Leave, and a clump takes its atomics, lights and cameras
 * along. Adding only marks an object as moved; the next walk over the sectors links it to those it
 * reaches, while removing undoes these links at once. Reading and writing a world share one
 * description of its layout.
 */
#include "platform/rw/world/RpWorld.h"

#include <algorithm>

#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/draw/RwDevice.h"
#include "platform/rw/materials/RpMaterial.h"
#include "platform/rw/math/RwBBox.h"
#include "platform/rw/world/ObjectIo.h"
#include "platform/rw/world/RpClump.h"
#include "platform/rw/world/RpLight.h"
#include "platform/rw/world/RpPVS.h"

RpWorld* RpWorldCreate(const RwBBox* boundingBox) {
    RpWorld* world = new RpWorld;
    world->boundingBox = *boundingBox;
    RpWorldAddSector(world, RpMesh{});
    // Replaces the box that RpWorldAddSector has just calculated from no vertices at all.
    world->sectors[0]->boundingBox = *boundingBox;
    return world;
}

void RpWorldDestroy(RpWorld* world) {
    if (!world) {
        return;
    }
    // Clumps go first and take their members with them; the later loops remove what is left. Each
    // loop ends because a removal shrinks its list, which relies on every listed object naming
    // this world.
    while (!world->clumps.empty()) {
        RpWorldRemoveClump(world, world->clumps.back());
    }
    while (!world->atomics.empty()) {
        RpWorldRemoveAtomic(world, world->atomics.back());
    }
    while (!world->lights.empty()) {
        RpWorldRemoveLight(world, world->lights.back());
    }
    while (!world->cameras.empty()) {
        RpWorldRemoveCamera(world, world->cameras.back());
    }
    for (RpMaterial* material : world->materials) {
        RpMaterialDestroy(material);
    }
    delete world;
}

RpWorldSector* RpWorldAddSector(RpWorld* world, RpMesh mesh) {
    // After RpWorldCreate there is one sector without vertices, so the first call fills that one
    // and the second makes another. The reused sector keeps its address.
    const bool replaces = world->sectors.size() == 1 && world->sectors[0]->mesh.vertices.empty();
    if (!replaces) {
        world->sectors.emplace_back(new RpWorldSector);
    }
    RpWorldSector* sector = world->sectors.back().get();
    sector->world = world;
    sector->mesh = std::move(mesh);
    sector->boundingBox = RpMeshGetBBox(sector->mesh);
    // Everything looks for its sectors anew.
    world->reachIsStale = true;
    // The flag alone wouldn't do: an object that isn't marked keeps its old links, even if the new
    // sector is nearer or within its reach.
    for (RpAtomic* atomic : world->atomics) {
        atomic->moved = true;
    }
    for (RpLight* light : world->lights) {
        light->moved = true;
    }
    return sector;
}

// Doesn't look for duplicates: a material added twice gets two places and two references. The
// first one added to an empty list gets index 0.
RwInt32 RpWorldAddMaterial(RpWorld* world, RpMaterial* material) {
    world->materials.push_back(RpMaterialAddRef(material));
    return RpWorldGetNumMaterials(world) - 1;
}

// The object's own list tells which sectors name it, so no others need searching. Both sides must
// be cleared together, or a sector would keep a pointer to an object that has left.
template <class Object>
static void LeaveSectors(Object* object, std::vector<Object*> RpWorldSector::*list) {
    for (RpWorldSector* sector : object->sectors) {
        std::erase(sector->*list, object);
    }
    object->sectors.clear();
}

// False when the object is in the world already.
template <class Object>
static bool Enter(RpWorld* world, Object* object, std::vector<Object*>& list, RpWorld* (*leave)(RpWorld*, Object*)) {
    // Adding twice neither lists the object twice nor disturbs its links.
    if (object->world == world) {
        return false;
    }
    // An object is in one world at a time. It leaves the old one completely before its pointer
    // changes, since Leave refuses an object that names another world.
    if (object->world) {
        leave(object->world, object);
    }
    list.push_back(object);
    object->world = world;
    object->moved = true;
    return true;
}

// False when the object isn't in this world. Nothing is changed then, and callers skip the rest of
// their removal.
template <class Object>
static bool Leave(RpWorld* world, Object* object, std::vector<Object*>& list) {
    if (object->world != world) {
        return false;
    }
    std::erase(list, object);
    object->world = nullptr;
    return true;
}

RpWorld* RpWorldAddAtomic(RpWorld* world, RpAtomic* atomic) {
    Enter(world, atomic, world->atomics, RpWorldRemoveAtomic);
    return world;
}

RpWorld* RpWorldRemoveAtomic(RpWorld* world, RpAtomic* atomic) {
    // Only after a real removal; otherwise an atomic that is in another world would lose its links
    // to the sectors there.
    if (Leave(world, atomic, world->atomics)) {
        LeaveSectors(atomic, &RpWorldSector::atomics);
    }
    return world;
}

RpWorld* RpWorldAddLight(RpWorld* world, RpLight* light) {
    Enter(world, light, world->lights, RpWorldRemoveLight);
    return world;
}

RpWorld* RpWorldRemoveLight(RpWorld* world, RpLight* light) {
    if (Leave(world, light, world->lights)) {
        LeaveSectors(light, &RpWorldSector::lights);
    }
    return world;
}

RpWorld* RpWorldAddCamera(RpWorld* world, RwCamera* camera) {
    Enter(world, camera, world->cameras, RpWorldRemoveCamera);
    return world;
}

RpWorld* RpWorldRemoveCamera(RpWorld* world, RwCamera* camera) {
    // Sectors have no list of cameras, so there are no links to undo.
    Leave(world, camera, world->cameras);
    return world;
}

RpWorld* RpWorldAddClump(RpWorld* world, RpClump* clump) {
    // Members follow only when the clump newly enters. Adding it again doesn't bring in what the
    // clump has gained since.
    if (Enter(world, clump, world->clumps, RpWorldRemoveClump)) {
        for (RpAtomic* atomic : clump->atomics) {
            RpWorldAddAtomic(world, atomic);
        }
        for (RpLight* light : clump->lights) {
            RpWorldAddLight(world, light);
        }
        for (RwCamera* camera : clump->cameras) {
            RpWorldAddCamera(world, camera);
        }
    }
    return world;
}

RpWorld* RpWorldRemoveClump(RpWorld* world, RpClump* clump) {
    if (Leave(world, clump, world->clumps)) {
        // A member that has meanwhile gone to another world stays there, because its own Leave
        // refuses.
        for (RpAtomic* atomic : clump->atomics) {
            RpWorldRemoveAtomic(world, atomic);
        }
        for (RpLight* light : clump->lights) {
            RpWorldRemoveLight(world, light);
        }
        for (RwCamera* camera : clump->cameras) {
            RpWorldRemoveCamera(world, camera);
        }
    }
    return world;
}

const RwBBox* RpWorldGetBBox(const RpWorld* world) { return &world->boundingBox; }
RwInt32 RpWorldGetNumMaterials(const RpWorld* world) { return static_cast<RwInt32>(world->materials.size()); }
RpMaterial* RpWorldGetMaterial(const RpWorld* world, RwInt32 index) {
    return index >= 0 && index < RpWorldGetNumMaterials(world) ? world->materials[index] : nullptr;
}
void RpWorldSetRenderOrder(RpWorld* world, RpWorldRenderOrder order) { world->renderOrder = order; }
void RpWorldSetSectorPipeline(RpWorld* world, RxPipeline* pipeline) { world->sectorPipeline = pipeline; }
const RwBBox* RpWorldSectorGetTightBBox(const RpWorldSector* sector) { return &sector->boundingBox; }

bool RpWorldSectorRender(RpWorldSector* sector) { return RwGetDevice().drawSector(sector); }

void RpPVSHook(RpWorld*) {}
void RpPVSUnhook(RpWorld*) {}
void RpPVSSetViewPosition(RpWorld* world, const RwV3d* position) { world->viewPosition = *position; }

// Serves both directions, so the order of the calls is the layout. Materials come before the
// sectors because each mesh is checked against their number.
static void DescribeWorld(ChunkIo& io, RpWorld& world) {
    io.Value(world.boundingBox);
    RpMaterialListIo(io, world.materials);
    io.Count(world.sectors, 44);
    for (OwnedPtr<RpWorldSector>& sector : world.sectors) {
        if (io.IsReading()) {
            sector = OwnedPtr(new RpWorldSector);
            // The pointer back to the world isn't part of the chunk and has to be set here.
            sector->world = &world;
        }
        io.Value(sector->boundingBox);
        RpMeshIo(io, sector->mesh, world.materials.size());
    }
    io.Require(!world.sectors.empty());
}

RpWorld* RpWorldStreamRead(RwStream* stream) {
    RpWorld* world = new RpWorld;
    ChunkIo io(stream, ChunkIo::kRead);
    DescribeWorld(io, *world);
    if (!io.IsGood()) {
        // Not a plain delete: the materials read so far hold references that must be dropped.
        RpWorldDestroy(world);
        return nullptr;
    }
    return world;
}

bool RpWorldStreamWrite(const RpWorld* world, RwStream* stream) {
    // The cast is needed because reading shares the description. When writing, the branch that
    // replaces sectors isn't taken.
    return WriteChunk(stream, kRpWorldChunk, [&](ChunkIo& io) { DescribeWorld(io, const_cast<RpWorld&>(*world)); });
}
