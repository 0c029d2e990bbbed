/*
 * Finds the triangles of a world's sectors that a line crosses and hands each to a callback. A
 * line is tried against the sector's box, then against a box for each run of 32 triangles, and
 * only then against the triangles themselves. The small boxes are made at the first search of a
 * sector and kept in it, so they hold only as long as its mesh stays the same. A null from the
 * callback comes back up as false and ends the whole search.
 */
#include "platform/rw/world/RpCollision.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "platform/rw/math/RwBBox.h"
#include "platform/rw/math/RwV3d.h"
#include "platform/rw/world/RpWorld.h"

// False: the line surely misses the box.
static bool MayMeet(const RwLine& line, const RwBBox& box) {
    const RwV3d way = line.end - line.start;
    // The part of the line that is inside the box on the axes tried so far. It starts as the whole
    // line, so a box beyond either end is missed.
    RwReal enter = 0, leave = 1;
    const auto clip = [&](RwReal start, RwReal step, RwReal low, RwReal high) {
        // The line runs along this slab and can't be divided by its step: it is either between the
        // two planes all the way or never.
        if (step == 0) {
            return start >= low && start <= high;
        }
        RwReal first = (low - start) / step, last = (high - start) / step;
        // A line going down meets the high plane first: from 10 with step -10, a box from 2 to 4
        // gives 0.8 and 0.6, which are swapped.
        if (first > last) {
            std::swap(first, last);
        }
        enter = std::max(enter, first);
        leave = std::min(leave, last);
        return enter <= leave + 1e-5f;  // flat boxes are entered and left at once
    };
    return clip(line.start.x, way.x, box.inf.x, box.sup.x) && clip(line.start.y, way.y, box.inf.y, box.sup.y) &&
           clip(line.start.z, way.z, box.inf.z, box.sup.z);
}

// The fraction of the line at which it goes through the triangle; negative when it doesn't.
static RwReal Meet(const RwLine& line, const RwV3d& a, const RwV3d& b, const RwV3d& c) {
    const RwV3d way = line.end - line.start, ab = b - a, ac = c - a;
    const RwV3d across = RwV3dCrossProduct(way, ac);
    const RwReal determinant = RwV3dDotProduct(ab, across);
    // The line lies parallel to the triangle, or the triangle has no area. The sign isn't looked
    // at, so both sides are hit.
    if (determinant == 0) {
        return -1;
    }
    const RwV3d fromA = line.start - a;
    const RwV3d turned = RwV3dCrossProduct(fromA, ab);
    // u and v are the shares of ab and ac at the hit. For corners (0,0,0), (1,0,0), (0,1,0) and a
    // line from (0.25,0.25,1) to (0.25,0.25,-1), the determinant is 2, u and v are 0.25 and t is
    // 0.5.
    const RwReal u = RwV3dDotProduct(fromA, across) / determinant;
    const RwReal v = RwV3dDotProduct(way, turned) / determinant;
    const RwReal t = RwV3dDotProduct(ac, turned) / determinant;
    return u >= 0 && v >= 0 && u + v <= 1 && t >= 0 && t <= 1 ? t : -1;
}

// Triangles that follow each other mostly lie together: a box around each handful spares the line most of them, and
// keeps their order.
static constexpr size_t kTrianglesInBox = 32;

static void FindTriangleBoxes(RpWorldSector& sector) {
    const std::vector<RpTriangle>& triangles = sector.mesh.triangles;
    for (size_t first = 0; first < triangles.size(); first += kTrianglesInBox) {
        const RwV3d& corner = sector.mesh.vertices[triangles[first].vertIndex[0]];
        // Starts at a real corner, so the box doesn't grow to take in the origin.
        RwBBox box{corner, corner};
        // The last box may hold fewer: 70 triangles make boxes of 32, 32 and 6.
        for (size_t i = first; i < std::min(first + kTrianglesInBox, triangles.size()); ++i) {
            for (const RwUInt16 vertex : triangles[i].vertIndex) {
                RwBBoxAddPoint(&box, &sector.mesh.vertices[vertex]);
            }
        }
        sector.triangleBoxes.push_back(box);
    }
}

// False when the callback has ended the search.
static bool TryTriangle(RpWorldSector* sector, size_t index, const RpIntersection* intersection,
                        RpCollisionWorldCallBack callback, void* data) {
    const RwLine& line = intersection->t.line;
    const RpTriangle& triangle = sector->mesh.triangles[index];
    const RwV3d& a = sector->mesh.vertices[triangle.vertIndex[0]];
    const RwV3d& b = sector->mesh.vertices[triangle.vertIndex[1]];
    const RwV3d& c = sector->mesh.vertices[triangle.vertIndex[2]];
    const RwReal distance = Meet(line, a, b, c);
    if (!(distance >= 0)) {
        return true;
    }
    // The hit lives on the stack, so a callback must copy what it wants to keep. Its corners point
    // into the sector's mesh.
    RpCollisionTriangle hit{RwV3dNormalize(RwV3dCrossProduct(b - a, c - a)),
                            line.start + (line.end - line.start) * distance,
                            static_cast<RwInt32>(index),
                            {&a, &b, &c},
                            triangle.matIndex};
    return callback(intersection, sector, &hit, distance, data) != nullptr;
}

static bool SearchSector(RpWorldSector* sector, const RpIntersection* intersection, RpCollisionWorldCallBack callback,
                         void* data) {
    if (sector->triangleBoxes.empty()) {
        FindTriangleBoxes(*sector);
    }
    const size_t count = sector->mesh.triangles.size();
    for (size_t box = 0; box < sector->triangleBoxes.size(); ++box) {
        if (!MayMeet(intersection->t.line, sector->triangleBoxes[box])) {
            continue;
        }
        // Box 2 begins at triangle 64; this has to match the way FindTriangleBoxes counts.
        const size_t first = box * kTrianglesInBox;
        for (size_t i = first; i < std::min(first + kTrianglesInBox, count); ++i) {
            if (!TryTriangle(sector, i, intersection, callback, data)) {
                return false;
            }
        }
    }
    return true;
}

RpWorld* RpCollisionWorldForAllIntersections(RpWorld* world, const RpIntersection* intersection,
                                             RpCollisionWorldCallBack callback, void* data) {
    // The type tells which member of the union is set, so the line may be read only after this.
    if (intersection->type != rpINTERSECTLINE) {
        return nullptr;
    }
    for (const OwnedPtr<RpWorldSector>& sector : world->sectors) {
        if (MayMeet(intersection->t.line, sector->boundingBox) &&
            !SearchSector(sector.get(), intersection, callback, data)) {
            // The world is returned whether or not anything was hit; the caller learns of hits
            // through its callback.
            break;
        }
    }
    return world;
}
