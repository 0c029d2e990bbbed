// What lines hit in a world's own geometry.
#pragma once

#include "platform/rw/math/RwTypes.h"

struct RpWorld;
struct RpWorldSector;

inline bool RpCollisionPluginAttach() { return true; }  // built in

enum RpIntersectType {
    rpINTERSECTNONE,
    rpINTERSECTLINE,
    rpINTERSECTPOINT,
    rpINTERSECTSPHERE,
    rpINTERSECTBOX,
};

struct RpIntersection {
    union Shape {
        RwLine line;
        RwV3d point;
        RwSphere sphere;
        RwBBox box;
        Shape() : point() {}
    } t;
    RpIntersectType type = rpINTERSECTNONE;
};

struct RpCollisionTriangle {
    RwV3d normal;       // of length 1, towards the side that sees the corners counter-clockwise
    RwV3d point;        // that was hit
    RwInt32 index = 0;  // in the sector
    const RwV3d* vertices[3] = {};
    RwInt32 material = 0;  // in the world
};

// `distance` is the way to the hit as a fraction of the line. Null ends the search.
using RpCollisionWorldCallBack = RpCollisionTriangle* (*)(const RpIntersection* intersection, RpWorldSector* sector,
                                                          RpCollisionTriangle* triangle, RwReal distance, void* data);

// Triangles are hit from both sides, in no order along the line. Only lines are known; null for any other type.
RpWorld* RpCollisionWorldForAllIntersections(RpWorld* world, const RpIntersection* intersection,
                                             RpCollisionWorldCallBack callback, void* data);
