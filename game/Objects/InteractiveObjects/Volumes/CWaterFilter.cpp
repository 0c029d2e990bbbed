#include "game/Objects/InteractiveObjects/Volumes/CWaterFilter.h"

#include <algorithm>
#include <cmath>

#include "game/Objects/Characters/CharacterEvents.h"
#include "game/Objects/Zone/ZoneMsg.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Core/DebugUtils/DebugLib.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "game/System/Physics/CBulletPhysics.h"
#include "game/System/Physics/CPhysicsObject.h"
#include "game/System/mainloop/MainLoop.h"
#include "libs/VuxAI/NavMesh/NavCellSelection.h"
#include "libs/VuxAI/NavMesh/NavMeshQueries.h"

namespace Interaction {

const RWS::ClassId CWaterFilter::kClassId = RWS::CClassFactory::Registrar<CWaterFilter>("CWaterFilter");

// 2, 9 and 12 are distances of diving in and climbing out, which are the graphs' business.
const RWS::AttributeTable<CWaterFilter> CWaterFilter::kAttributes = {
    {Physics::iMsgPhysicsTick, &CWaterFilter::PhysicsTick},
    {ZoneMsg::ZoneActivate, &CWaterFilter::MarkWaterCells},
    {Characters::MsgCharacterIsDead, &CWaterFilter::OnCharacterIsDead},
    {0, &CWaterFilter::mSensorColliderSize},
    {1, &CWaterFilter::mEnterEdgeDistance},
    {3, &CWaterFilter::mRiseForce},
    {4, &CWaterFilter::mSinkForce},
    {5, &CWaterFilter::mSpringToSurfaceDamping},
    {6, &CWaterFilter::mAtSurfaceTolerance},
    {7, &CWaterFilter::mDesiredHeightBelowSurface},
    {8, &CWaterFilter::mDiveableDepth},
    {10, &CWaterFilter::mExitSpeedTolerance},
    {11, &CWaterFilter::mExitFacingAngle},
    {13, &CWaterFilter::mNonSwimmerDamage},
    {14, &CWaterFilter::mElevationValue},
    {15, &CWaterFilter::mElevateMsg, &CWaterFilter::Elevate},
    {RWS::iMsgRunningTick},  // for the animation
};

CWaterFilter::CWaterFilter(const RWS::CAttributePacket& packet) : Entity(packet) {
    RWS::DebugMenu::CEntry* menu = RWS::DebugMenu::Add("Water");
    RWS::DebugMenu::Add("Show Water Surfaces", gbShowWaterSurfacesDebug, menu);
    RWS::DebugMenu::Add("Show Water Detection", gbShowWaterDetectionDebug, menu);
    RWS::DebugMenu::Add("Show Exit Detection", gbShowWaterExitDetectionDebug, menu);
    mWaterFilters.push_back(this);
}

CWaterFilter::~CWaterFilter() {
    if (AI::g_currentWorld) RemoveHazardAreas();  // or its cells have gone first
    std::erase(mWaterFilters, this);
    if (mWaterFilters.empty()) mWaterFilters.shrink_to_fit();
}

void CWaterFilter::PostCreate(const RWS::CAttributePacket* packet) {
    CInteractiveObject::PostCreate(packet);
    SAnimationStart();
}

void CWaterFilter::CreateDefaultCollider() {
    constexpr float kNearlyNothing = 1e-6f;
    RwV3d min, max;
    GetClumpBounds(&min, &max);
    NVec3 size = NVec3(max) - NVec3(min);
    const float upright = GetMatrix()->up.y;  // with its scale
    mSurfaceHeight = GetNVecPos().y + size.y * upright / 2 - mDesiredHeightBelowSurface;
    if (mSensorColliderSize > kNearlyNothing && upright > kNearlyNothing) size.y += mSensorColliderSize / upright;
    if (GetPhysicsObjectsCount() > 0) return;
    const RwMatrix raised{.pos = {0, mSensorColliderSize, 0}};
    Physics::CPhysicsObject* box = CreateBoxCollider(size, &raised, false, Physics::eCollisionFilterWater);
    if (!box) return;
    const RwV3d extent = box->GetBoundingBoxSize();
    m_transform = box->GetTransform();
    RwMatrixScale(&m_transform, &extent, rwCOMBINEPRECONCAT);
}

void CWaterFilter::Elevate() {
    RwMatrix place = *GetMatrix();
    place.pos.y += mElevationValue;
    Respot(&place);
    mSurfaceHeight += mElevationValue;
    m_transform.pos.y += mElevationValue;
    // Or who stands on what it floods would walk there as on dry land.
    if (mElevationValue > 0 && AI::g_currentWorld) MarkWaterCells();
}

bool CWaterFilter::IsPointInWater(const NVec3& point) {
    return std::ranges::any_of(mWaterFilters,
                               [&](const CWaterFilter* water) { return water->IsPointInThisWater(point); });
}

bool CWaterFilter::IsTriangleInWater(const NVec3& a, const NVec3& b, const NVec3& c) {
    return IsPointInWater(a) || IsPointInWater(b) || IsPointInWater(c);
}

bool CWaterFilter::IsTriangleInThisWater(const NVec3& a, const NVec3& b, const NVec3& c) const {
    return IsPointInThisWater(a) || IsPointInThisWater(b) || IsPointInThisWater(c);
}

bool CWaterFilter::IsPosAtSurface(const NVec3& point) const {
    return std::fabs(mSurfaceHeight - point.y) < mAtSurfaceTolerance;
}

bool CWaterFilter::GetSurfacePoint(float y, float depth) const {
    const float top = mSurfaceHeight + mDesiredHeightBelowSurface;
    return AI::InRange(top, y - mAtSurfaceTolerance, y + depth + mAtSurfaceTolerance);
}

void CWaterFilter::MarkWaterCells() {
    std::vector<AI::NavCellSelection> selections;
    AI::GetCellsInCube(AI::g_currentWorld, m_transform, selections);
    for (const auto& [mesh, cells] : selections) {
        for (AINavCell* cell : cells) {
            const auto& [a, b, c] = cell->vertices;
            if (!IsTriangleInWater(GetWorldPos(mesh, a), GetWorldPos(mesh, b), GetWorldPos(mesh, c))) continue;
            mesh->flags |= AINavMesh::kWater;
            cell->flags |= AINavCell::kWater;
        }
    }
}

void CWaterFilter::AddHazardAreas(const NVec3& centre) {
    constexpr float kEdge = 2;
    RemoveHazardAreas();
    const RwMatrix cube{.right = {kEdge, 0, 0}, .up = {0, kEdge, 0}, .at = {0, 0, kEdge}, .pos = centre};
    std::vector<AI::NavCellSelection> selections;
    AI::GetCellsInCube(AI::g_currentWorld, cube, selections);
    for (const AI::NavCellSelection& selection : selections) {
        mHazardCells.insert(mHazardCells.end(), selection.cells.begin(), selection.cells.end());
    }
    for (AINavCell* cell : mHazardCells) cell->flags |= AINavCell::kHazard;
}

void CWaterFilter::RemoveHazardAreas() {
    for (AINavCell* cell : mHazardCells) cell->flags &= ~AINavCell::kHazard;
    mHazardCells.clear();
}

static CWaterFilter::CellEdges GetLevelEdges(const AINavMesh* mesh, const AINavCell& cell) {
    const auto corner = [&](int i) { return AI::Level(GetWorldPos(mesh, cell.vertices[i])); };
    return {{{corner(0), corner(1)}, {corner(1), corner(2)}, {corner(2), corner(0)}}};
}

void CWaterFilter::CondenseToCellsInRange(AI::NavCellSelection& keep, const AI::NavCellSelection& against,
                                          float range) {
    std::erase_if(keep.cells, [&](const AINavCell* cell) {
        const CellEdges edges = GetLevelEdges(keep.p_mesh, *cell);
        return std::ranges::none_of(against.cells, [&](const AINavCell* other) {
            return CellsInRange2d(edges, GetLevelEdges(against.p_mesh, *other), range);
        });
    });
}

bool CWaterFilter::CellsInRange2d(const CellEdges& a, const CellEdges& b, float range) {
    for (const AI::Segment& one : a) {
        for (const AI::Segment& other : b) {
            if (one.ClosestPass(other) <= range) return true;
        }
    }
    return false;
}

void CWaterFilter::ShowSurfaces() const {
    const auto showLevel = [&](float height, DebugLib::Col colour) {
        const auto corner = [&](float x, float z) {
            return AI::Level(AI::Transformed({x / 2, 0.5f, z / 2}, m_transform)) + GLOBAL_UP_VECTOR * height;
        };
        DebugLib::Triangle(corner(-1, -1), corner(-1, 1), corner(1, 1), colour);
        DebugLib::Triangle(corner(-1, -1), corner(1, 1), corner(1, -1), colour);
    };
    showLevel(mSurfaceHeight + mDesiredHeightBelowSurface, {0, 255, 255, 64});
    showLevel(mSurfaceHeight, {255, 0, 255, 64});
}

}  // namespace Interaction
