// What the game wants to know of a geometry again and again, worked out once.
#pragma once

#include "platform/rw/RwTypes.h"

struct RpGeometry;

struct cGeometryData {
    RwBBox m_BoundingBox;  // around the vertices
};

bool GeometryDataPluginAttach();
// Made when it is first asked for; it goes with the geometry. Null when the plug-in isn't attached.
const cGeometryData* RpGeometryGetData(RpGeometry* geometry);
