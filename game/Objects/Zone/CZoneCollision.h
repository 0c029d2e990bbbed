// The triangles that a zone's floor and walls are made of, and the questions about them.
//
// The entity stands behind the CZone in the zone's stream and gives it the body. Rays ask the physics world, so that
// they meet whatever stands still, doors and pushed blocks too; floors are looked for among the zone's own triangles.
// Main thread only.
#pragma once

#include "game/Objects/Zone/cxIntersection.h"
#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

struct RpWorld;

class CZoneCollision : public CBaseBehaviour {
public:
    explicit CZoneCollision(const RWS::CAttributePacket& packet);
    ~CZoneCollision() override;
    void PostCreate(const RWS::CAttributePacket* packet) override;

    static RpWorld* GetZoneCollider() { return mCollision; }  // null between zones

    // The nearest thing that characters can't pass. Only the hit's position is written, and only when there is one.
    static bool CastRay(const RwV3d& start, const RwV3d& end, cxIntersection& hit);
    // Of all floors on the line, at most 45 degrees steep, the one whose height is nearest to the given one. Returns
    // how many there are.
    static int NearestFloorOnLine(const RwV3d& start, const RwV3d& end, float nearestHeight, cxIntersection* hit);
    // What a ray meets between so far above and so far below the point. When that is no floor of the zone's own, its
    // surface isn't known and it counts as level.
    static bool FindGround(const RwV3d& point, float above, float below, cxIntersection& hit);
    // Any triangle on the line, not the nearest.
    static bool CastRayWithBlockers(const RwV3d& start, const RwV3d& end, cxIntersection* hit);

private:
    static inline RpWorld* mCollision = nullptr;  // a resource of the stream; there is one zone at a time
};

// The ground between so far above and so far below the point, or the point itself.
NVec3 SnapToGround(const NVec3& point, float up, float down);
bool CollisionLineOfSight(const NVec3& from, const NVec3& to);
// Past all that the active zone's world shows, also where nobody is stopped. Invisible walls hide nothing.
bool SceneryLineOfSight(const NVec3& from, const NVec3& to);
