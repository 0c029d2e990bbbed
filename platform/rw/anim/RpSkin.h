// Geometries whose vertices follow the bones of a skeleton.
//
// Bone i of a skin is node i of the hierarchy that its atomic is given. A clone has none until it is given one, and
// an atomic has none any more when its hierarchy has died.
#pragma once

#include <array>
#include <vector>

#include "platform/rw/math/RwMatrix.h"

struct RpAtomic;
struct RpGeometry;
struct RpHAnimHierarchy;
struct RpMesh;

struct RpSkin {
    std::vector<RwMatrix> skinToBone;  // from the geometry's space to that of the bone as it was modelled
    // Of each vertex; the weights' sum is 1.
    std::vector<std::array<RwUInt8, 4>> boneIndices;
    std::vector<std::array<RwReal, 4>> boneWeights;
};

bool RpSkinPluginAttach();

RpSkin* RpSkinGeometryGetSkin(const RpGeometry* geometry);  // null without one
// False when the skin hasn't as many vertices as the geometry, or names bones that it hasn't.
bool RpSkinGeometrySetSkin(RpGeometry* geometry, RpSkin skin);
RwInt32 RpSkinGetNumBones(const RpSkin* skin);
const RwMatrix* RpSkinGetSkinToBoneMatrices(const RpSkin* skin);

RpHAnimHierarchy* RpSkinAtomicGetHAnimHierarchy(const RpAtomic* atomic);
void RpSkinAtomicSetHAnimHierarchy(RpAtomic* atomic, RpHAnimHierarchy* hierarchy);

// The mesh in its pose, in the space that the hierarchy's matrices lead to: the world, or its frame when they are
// local. Room for as many vertices as the mesh has, which may be the mesh's own; normals may be null.
void RpSkinTransform(const RpSkin* skin, const RpMesh* mesh, RpHAnimHierarchy* hierarchy, RwV3d* vertices,
                     RwV3d* normals);
