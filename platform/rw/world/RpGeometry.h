// The shape of atomics: a mesh, its materials and how it is lit. Atomics and their clones share it; references count.
//
// Who changes the mesh locks what it changes and unlocks it afterwards: the next draw takes the new numbers.
#pragma once

#include "platform/rw/core/RwPlugin.h"
#include "platform/rw/core/RwResources.h"
#include "platform/rw/world/RpMesh.h"

struct RwStream;
struct RpAtomic;
struct RpMaterial;
struct RpGeometry;
RW_PLUGIN_FUNCTIONS(RpGeometry)

enum RpGeometryFlag : RwUInt32 {
    rpGEOMETRYTEXTURED = 0x04,
    rpGEOMETRYPRELIT = 0x08,
    rpGEOMETRYNORMALS = 0x10,
    rpGEOMETRYLIGHT = 0x20,
    rpGEOMETRYMODULATEMATERIALCOLOR = 0x40,
    rpGEOMETRYTEXTURED2 = 0x80,
};

enum RpGeometryLockMode : RwInt32 {
    rpGEOMETRYLOCKPOLYGONS = 0x01,
    rpGEOMETRYLOCKVERTICES = 0x02,
    rpGEOMETRYLOCKNORMALS = 0x04,
    rpGEOMETRYLOCKPRELIGHT = 0x08,
    rpGEOMETRYLOCKTEXCOORDS = 0x10,
    rpGEOMETRYLOCKALL = 0x1F,
};

struct RpGeometry {
    RwUInt32 flags = 0;
    RpMesh mesh;
    std::vector<RpMaterial*> materials;  // a reference to each; triangles name them by their place
    RwSphere boundingSphere;
    RpAtomic* atomics = nullptr;  // the first of those that have it
    RwInt32 refCount = 1;
    RwInt32 locked = 0;      // modes since the last unlock
    RwInt32 changed = 0;     // modes that the drawing side hasn't taken over yet; it clears them
    RwResEntryPtr instance;  // the drawing side's
};

// Empty arrays of the wanted sizes; normals, prelights and texture coordinates by the flags.
RpGeometry* RpGeometryCreate(RwInt32 numVertices, RwInt32 numTriangles, RwUInt32 flags);
// With a mesh of its own and what the plug-ins keep; the materials are shared until RpGeometrySetMaterial.
RpGeometry* RpGeometryClone(const RpGeometry* geometry);
void RpGeometryDestroy(RpGeometry* geometry);  // drops one reference
RpGeometry* RpGeometryAddRef(RpGeometry* geometry);

RpGeometry* RpGeometryLock(RpGeometry* geometry, RwInt32 lockMode);
// The bounding sphere follows changed vertices, and so do those of its atomics that haven't been given their own.
RpGeometry* RpGeometryUnlock(RpGeometry* geometry);

RwUInt32 RpGeometryGetFlags(const RpGeometry* geometry);
void RpGeometrySetFlags(RpGeometry* geometry, RwUInt32 flags);
RwInt32 RpGeometryGetNumVertices(const RpGeometry* geometry);
RwV3d* RpGeometryGetVertices(RpGeometry* geometry);
RwRGBA* RpGeometryGetPreLightColors(RpGeometry* geometry);  // null without any
RpTriangle* RpGeometryGetTriangles(RpGeometry* geometry);

RwInt32 RpGeometryGetNumMaterials(const RpGeometry* geometry);
RpMaterial* RpGeometryGetMaterial(const RpGeometry* geometry, RwInt32 index);  // null outside
RwInt32 RpGeometryAddMaterial(RpGeometry* geometry, RpMaterial* material);     // adds a reference; its index
void RpGeometrySetMaterial(RpGeometry* geometry, RwInt32 index, RpMaterial* material);
// A callback that returns null ends the walk.
void RpGeometryForAllMaterials(RpGeometry* geometry, RpMaterial* (*callback)(RpMaterial* material, void* data),
                               void* data);
