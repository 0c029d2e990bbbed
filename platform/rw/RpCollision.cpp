/*
 * Finds the triangles of a world that a line goes through and reports each one to a callback.
 * Sectors whose box the line misses are left out; the others are searched triangle by triangle.
 * Hits come in the order of storage, not of distance, so a caller who wants the nearest must
 * compare them.
 */
#include "platform/rw/RpCollision.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "platform/rw/RpWorld.h"
#include "platform/rw/RwV3d.h"

// False: the line surely misses the box.
static bool MayMeet(const RwLine& line, const RwBBox& box) {
    const RwV3d way = line.end - line.start;
    // The part of the line that is still inside, as fractions. Each axis narrows it, and once it
    // is empty the line misses. For x from 0 to 10 and a box from 2 to 4 it becomes 0.2 to 0.4.
    RwReal enter = 0, leave = 1;
    const auto clip = [&](RwReal start, RwReal step, RwReal low, RwReal high) {
        // The line doesn't move along this axis, so it can't be divided by the step: it is between
        // the two sides throughout or not at all.
        if (step == 0) {
            return start >= low && start <= high;
        }
        RwReal first = (low - start) / step, last = (high - start) / step;
        // A line that runs downwards meets the high side first.
        if (first > last) {
            std::swap(first, last);
        }
        enter = std::max(enter, first);
        leave = std::min(leave, last);
        return enter <= leave;
    };
    return clip(line.start.x, way.x, box.inf.x, box.sup.x) && clip(line.start.y, way.y, box.inf.y, box.sup.y) &&
           clip(line.start.z, way.z, box.inf.z, box.sup.z);
}

// The fraction of the line at which it goes through the triangle; negative when it doesn't.
static RwReal Meet(const RwLine& line, const RwV3d& a, const RwV3d& b, const RwV3d& c) {
    // Solves start + t * way = a + u * ab + v * ac for t, u and v, by Cramer's rule.
    const RwV3d way = line.end - line.start, ab = b - a, ac = c - a;
    const RwV3d across = RwV3dCrossProduct(way, ac);
    const RwReal determinant = RwV3dDotProduct(ab, across);
    // The line is parallel to the triangle's plane, or the triangle has no area. Either sign
    // passes, so both faces are hit.
    if (determinant == 0) {
        return -1;
    }
    const RwV3d fromA = line.start - a;
    const RwV3d turned = RwV3dCrossProduct(fromA, ab);
    const RwReal u = RwV3dDotProduct(fromA, across) / determinant;
    const RwReal v = RwV3dDotProduct(way, turned) / determinant;
    const RwReal t = RwV3dDotProduct(ac, turned) / determinant;
    return u >= 0 && v >= 0 && u + v <= 1 && t >= 0 && t <= 1 ? t : -1;
}

// False when the callback has ended the search.
static bool SearchSector(RpWorldSector* sector, const RpIntersection* intersection, RpCollisionWorldCallBack callback,
                         void* data) {
    const RwLine& line = intersection->t.line;
    const RwV3d* vertices = sector->mesh.vertices.data();
    for (size_t i = 0; i < sector->mesh.triangles.size(); ++i) {
        const RpTriangle& triangle = sector->mesh.triangles[i];
        const RwV3d& a = vertices[triangle.vertIndex[0]];
        const RwV3d& b = vertices[triangle.vertIndex[1]];
        const RwV3d& c = vertices[triangle.vertIndex[2]];
        const RwReal distance = Meet(line, a, b, c);
        if (!(distance >= 0)) {
            continue;
        }
        // The normal follows the order of the vertices, whichever side the line comes from. The
        // hit is a local that points into the mesh, so a callback must copy what it wants to keep.
        RpCollisionTriangle hit{RwV3dNormalize(RwV3dCrossProduct(b - a, c - a)),
                                line.start + (line.end - line.start) * distance,
                                static_cast<RwInt32>(i),
                                {&a, &b, &c},
                                triangle.matIndex};
        if (!callback(intersection, sector, &hit, distance, data)) {
            return false;
        }
    }
    return true;
}

RpWorld* RpCollisionWorldForAllIntersections(RpWorld* world, const RpIntersection* intersection,
                                             RpCollisionWorldCallBack callback, void* data) {
    // Other kinds of intersection aren't searched, and the callback isn't called.
    if (intersection->type != rpINTERSECTLINE) {
        return nullptr;
    }
    for (const std::unique_ptr<RpWorldSector>& sector : world->sectors) {
        if (MayMeet(intersection->t.line, sector->boundingBox) &&
            !SearchSector(sector.get(), intersection, callback, data)) {
            // Ending early still returns the world, as a full search does.
            break;
        }
    }
    return world;
}
