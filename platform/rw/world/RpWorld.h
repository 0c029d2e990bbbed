// What a zone is made of: the sectors with its own geometry, and the clumps, atomics, lights and cameras in it.
//
// Sectors know the atomics and the local lights whose bounds meet them; one that meets none belongs to the nearest. The
// world owns its sectors and materials, not what was added to it. Sectors never move in memory.
#pragma once

#include <vector>

#include "platform/rw/core/OwnedPtr.h"
#include "platform/rw/core/RwObject.h"
#include "platform/rw/core/RwResources.h"
#include "platform/rw/world/RpMesh.h"

struct RpAtomic;
struct RpClump;
struct RpLight;
struct RpMaterial;
struct RwCamera;
struct RwStream;
struct RxPipeline;
struct RpWorld;

inline constexpr RwUInt32 kRpWorldChunk = 0xF05;

enum RpWorldRenderOrder { rpWORLDRENDERNONE, rpWORLDRENDERFRONT2BACK, rpWORLDRENDERBACK2FRONT };

struct RpWorldSector {
    RpWorld* world = nullptr;
    RpMesh mesh;  // triangles name the world's materials
    RwBBox boundingBox;
    std::vector<RpAtomic*> atomics;
    std::vector<RpLight*> lights;
    RwBBox reach;  // the box with all that belongs to the sector
    RwReal sortKey = 0;
    RwResEntryPtr instance;             // the drawing side's
    std::vector<RwBBox> triangleBoxes;  // around so many triangles each, since the first search for hits
};
using RpWorldSectorCallBack = RpWorldSector* (*)(RpWorldSector* sector, void* data);

struct RpWorld : RwObject {
    RpWorld() : RwObject{rpWORLD} {}

    RwBBox boundingBox;
    std::vector<OwnedPtr<RpWorldSector>> sectors;
    std::vector<RpMaterial*> materials;
    std::vector<RpClump*> clumps;
    std::vector<RpAtomic*> atomics;  // those of the clumps too
    std::vector<RpLight*> lights;
    std::vector<RwCamera*> cameras;
    RpWorldRenderOrder renderOrder = rpWORLDRENDERNONE;
    RxPipeline* sectorPipeline = nullptr;  // null: the default
    RwV3d viewPosition;
    std::vector<RpWorldSector*> visible;  // room for the walk through the frustum
    bool reachIsStale = true;
};

inline bool RpWorldPluginAttach() { return true; }  // built in

RpWorld* RpWorldCreate(const RwBBox* boundingBox);  // with one sector without geometry
void RpWorldDestroy(RpWorld* world);                // what was added to it belongs to no world afterwards

// The first sector with geometry takes the place of the empty one.
RpWorldSector* RpWorldAddSector(RpWorld* world, RpMesh mesh);
RwInt32 RpWorldAddMaterial(RpWorld* world, RpMaterial* material);  // adds a reference; its index

RpWorld* RpWorldAddClump(RpWorld* world, RpClump* clump);  // with all that is in it
RpWorld* RpWorldRemoveClump(RpWorld* world, RpClump* clump);
RpWorld* RpWorldAddAtomic(RpWorld* world, RpAtomic* atomic);
RpWorld* RpWorldRemoveAtomic(RpWorld* world, RpAtomic* atomic);
RpWorld* RpWorldAddLight(RpWorld* world, RpLight* light);
RpWorld* RpWorldRemoveLight(RpWorld* world, RpLight* light);
RpWorld* RpWorldAddCamera(RpWorld* world, RwCamera* camera);
RpWorld* RpWorldRemoveCamera(RpWorld* world, RwCamera* camera);

const RwBBox* RpWorldGetBBox(const RpWorld* world);
RwInt32 RpWorldGetNumMaterials(const RpWorld* world);
RpMaterial* RpWorldGetMaterial(const RpWorld* world, RwInt32 index);  // null outside
void RpWorldSetRenderOrder(RpWorld* world, RpWorldRenderOrder order);
void RpWorldSetSectorPipeline(RpWorld* world, RxPipeline* pipeline);
const RwBBox* RpWorldSectorGetTightBBox(const RpWorldSector* sector);

// In all walks a callback that returns null ends the walk.
RpWorld* RpWorldForAllWorldSectors(RpWorld* world, RpWorldSectorCallBack callback, void* data);
// The sectors that the camera sees, in the world's render order; their atomics and lights are up to date.
RpWorld* RpWorldForAllWorldSectorsInFrustum(RpWorld* world, RwCamera* camera, RpWorldSectorCallBack callback,
                                            void* data);

bool RpWorldSectorRender(RpWorldSector* sector);  // draws the sector's own geometry

// Both begin behind the chunk's header. Null when the chunk is damaged.
RpWorld* RpWorldStreamRead(RwStream* stream);
bool RpWorldStreamWrite(const RpWorld* world, RwStream* stream);  // writes the header too
