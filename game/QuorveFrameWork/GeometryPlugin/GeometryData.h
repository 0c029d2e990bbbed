// The bounds of a geometry, and how far its skin reaches around each bone. Worked out when somebody first asks.
#pragma once

#include <vector>

#include "platform/rw/RwTypes.h"

struct RpGeometry;

struct StBoneData {
    int BoneID;    // of the skin's matrices and the skeleton's nodes
    float Radius;  // of the sphere around the bone that holds all vertices that follow it
};

struct cGeometryData {
    RwBBox m_BoundingBox;
    RwSphere m_BoundingSphere;
    std::vector<StBoneData> m_BoneData;  // of the bones that move any vertex
};

bool GeometryDataPluginAttach();
const cGeometryData* RpGeometryGetData(RpGeometry* geometry);  // null when the plug-in isn't attached
