#include "game/Objects/Zone/CZoneCollision.h"

#include <cmath>

#include "game/Objects/Effects/SurfaceTags.h"
#include "game/Objects/Zone/CZone.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/QuorveFrameWork/Resources/AssetTracker.h"
#include "game/System/Core/Debug.h"
#include "game/System/Physics/CBulletPhysics.h"
#include "game/System/Physics/CPhysicsRigidBody.h"
#include "game/System/Physics/SRayCastResult.h"
#include "platform/rw/materials/RpMaterial.h"
#include "platform/rw/math/RwV3d.h"
#include "platform/rw/world/RpCollision.h"
#include "platform/rw/world/RpWorld.h"

static const RWS::ClassId s_classId = RWS::CClassFactory::Registrar<CZoneCollision>("CZoneCollision");

CZoneCollision::CZoneCollision(const RWS::CAttributePacket& packet) {
    const int worlds = GetResourceCountOfType(packet, "rwID_WORLD");
    RWS_ASSERT(worlds <= 1, "Too many BSPs for world collision - we should only be using one now!");
    mCollision = FindResource<RpWorld>(packet, "rwID_WORLD", worlds - 1);
    RWS_ASSERT(mCollision, "Zone has no collision mesh.");
    RWS_ASSERT(!mCollision || RpWorldGetNumMaterials(mCollision) > 0,
               "Zone collision mesh has no materials - this is gonna hurt");
}

CZoneCollision::~CZoneCollision() { mCollision = nullptr; }

void CZoneCollision::PostCreate(const RWS::CAttributePacket* packet) {
    CBaseBehaviour::PostCreate(packet);
    RWS_ASSERT(GetAssetList(), "No asset list");
    if (!GetAssetList()) return;
    // When the zone stands behind this entity, it doesn't own the list yet.
    CZone* zone = GetAssetList()->GetOwner();
    if (!zone) zone = CZoneManager::GetInstance()->GetActiveZone();
    if (zone) zone->SetCollision(mCollision);
}

bool CZoneCollision::CastRay(const RwV3d& start, const RwV3d& end, cxIntersection& hit) {
    Physics::SRayCastResult result;
    if (!Physics::CBulletPhysics::GetInstance()->RayCast(start, end, result, Physics::eCollisionFilterCharacter,
                                                         Physics::eCollisionFilterStatic, true)) {
        return false;
    }
    hit.Position = result.m_hitPosition;
    return true;
}

static cxIntersection Describe(const RpCollisionTriangle& triangle, float distance) {
    cxIntersection hit;
    hit.Normal = triangle.normal;
    hit.Position = triangle.point;
    hit.FaceID = triangle.index;
    for (int i = 0; i < 3; ++i) hit.verts[i] = *triangle.vertices[i];
    hit.distance = distance;
    hit.matIndex = static_cast<RwUInt16>(triangle.material);
    // The red of a material is its surface.
    const RpMaterial* material = RpWorldGetMaterial(CZoneCollision::GetZoneCollider(), hit.matIndex);
    if (material && material->color.red < SurfaceTags::E_NumTypes) hit.surfType = material->color.red;
    return hit;
}

template <class Search>
static void ForAllTriangles(RpWorld* world, const RwV3d& start, const RwV3d& end, Search& search) {
    RpIntersection line;
    line.type = rpINTERSECTLINE;
    line.t.line = {start, end};
    const auto callback = [](const RpIntersection*, RpWorldSector*, RpCollisionTriangle* triangle, RwReal distance,
                             void* data) {
        return (*static_cast<Search*>(data))(*triangle, distance) ? triangle : nullptr;
    };
    if (world) RpCollisionWorldForAllIntersections(world, &line, callback, &search);
}

int CZoneCollision::NearestFloorOnLine(const RwV3d& start, const RwV3d& end, float nearestHeight, cxIntersection* hit) {
    constexpr float kSteepest = 0.70710677f;  // the cosine of 45 degrees
    int count = 0;
    cxIntersection nearest;
    const auto farness = [&](const RwV3d& point) { return std::fabs(point.y - nearestHeight); };
    auto look = [&](const RpCollisionTriangle& triangle, float distance) {
        if (triangle.normal.y < kSteepest) return true;
        if (count++ == 0 || farness(triangle.point) < farness(nearest.Position)) nearest = Describe(triangle, distance);
        return true;
    };
    ForAllTriangles(mCollision, start, end, look);
    if (hit && count) *hit = nearest;
    return count;
}

bool CZoneCollision::FindGround(const RwV3d& point, float above, float below, cxIntersection& hit) {
    constexpr RwV3d kUp{0, 1, 0}, kTolerance{0, 0.05f, 0};
    hit.Clear();
    if (!CastRay(point + kUp * above, point - kUp * below, hit)) return false;
    hit.Normal = kUp;
    NearestFloorOnLine(hit.Position + kTolerance, hit.Position - kTolerance, hit.Position.y, &hit);
    return true;
}

bool CZoneCollision::CastRayWithBlockers(const RwV3d& start, const RwV3d& end, cxIntersection* hit) {
    bool found = false;
    auto look = [&](const RpCollisionTriangle& triangle, float distance) {
        found = true;
        if (hit) *hit = Describe(triangle, distance);
        return false;
    };
    ForAllTriangles(mCollision, start, end, look);
    return found;
}

NVec3 SnapToGround(const NVec3& point, float up, float down) {
    cxIntersection hit;
    const RwV3d start{point.x, point.y + up, point.z}, end{point.x, point.y - down, point.z};
    return CZoneCollision::CastRay(start, end, hit) ? NVec3(hit.Position) : point;
}

bool CollisionLineOfSight(const NVec3& from, const NVec3& to) {
    cxIntersection hit;
    return !CZoneCollision::CastRay(from, to, hit);
}

bool SceneryLineOfSight(const NVec3& from, const NVec3& to) {
    const CZone* zone = CZoneManager::GetInstance()->GetActiveZone();
    bool isFree = true;
    auto look = [&](const RpCollisionTriangle&, float) { return isFree = false; };
    if (zone) ForAllTriangles(zone->GetWorld(), from, to, look);
    return isFree;
}

void CZone::SetCollision(RpWorld* collision) {
    Physics::CBulletPhysics* physics = Physics::CBulletPhysics::GetInstance();
    if (mZoneCollision) {
        RemovePhysicsObject(mZoneCollision);
        physics->ReleaseObject(mZoneCollision);
        mZoneCollision = nullptr;
    }
    if (!collision) return;
    constexpr int16_t kMask =
        Physics::eCollisionFilterDefault | Physics::eCollisionFilterCharacter | Physics::eCollisionFilterProjectile;
    mZoneCollision = physics->CreateRigidBodyWorld({}, collision, 0, 0.5f, Physics::eCollisionFilterStatic, kMask);
    if (!mZoneCollision) return;
    static int s_made = 0;
    mZoneCollision->SetDebugName((std::string(GetDebugName()) + " - " + std::to_string(s_made++)).c_str());
    mZoneCollision->SetStatic(true);
    AddPhysicsObject(mZoneCollision, nullptr);
}

bool CZone::CheckForCollision(const RwV3d& from, const RwV3d& to, cxIntersection& hit) const {
    return CZoneCollision::CastRay(from, to, hit);
}

float CZone::FindCollisionDistance(const RwV3d& from, const RwV3d& direction, float distance) const {
    cxIntersection hit;
    if (!CZoneCollision::CastRay(from, from + direction * distance, hit)) return distance;
    const float length = RwV3dLength(hit.Position - from);
    return length > 0 ? length : distance;
}

bool CZone::FindCollisionDistance(float& part, const RwV3d& from, const RwV3d& to) const {
    part = -1;
    cxIntersection hit;
    if (!CZoneCollision::CastRay(from, to, hit)) return false;
    const RwV3d line = to - from, way = hit.Position - from;
    part = RwV3dDotProduct(line, way) / RwV3dDotProduct(line, line);
    return part >= 0 && part <= 1;
}
