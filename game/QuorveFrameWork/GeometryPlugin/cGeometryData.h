// What the game wants to know of a geometry again and again, worked out once: its bounds, and how far its skin reaches
// around each bone.
#pragma once

#include <vector>

#include "platform/rw/math/RwTypes.h"

struct RpGeometry;

struct StBoneData {
    int BoneID;    // of the skin's matrices and the skeleton's nodes
    float Radius;  // of the sphere around the bone that holds all vertices that follow it
};

struct cGeometryData {
    RwBBox m_BoundingBox;  // around the vertices
    RwSphere m_BoundingSphere;
    std::vector<StBoneData> m_BoneData;  // of the bones that move any vertex
};

bool GeometryDataPluginAttach();
// Made when it is first asked for; it goes with the geometry. Null when the plug-in isn't attached.
const cGeometryData* RpGeometryGetData(RpGeometry* geometry);
