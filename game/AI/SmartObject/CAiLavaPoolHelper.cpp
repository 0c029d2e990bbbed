/*
 * Steers a held companion across the pool by choosing a landing, jumping, and choosing again.
 * OnTick and OnRequest both lead to Take, which moves m_status from sInactive to sSearching; from
 * then on the controller's calls to UpdateController do the work. Each call picks the target
 * portal afresh, then either floats towards it or switches between sSearching and sJumping. Reset
 * gives the controller back and makes the object ready for the next one.
 */
#include "game/AI/SmartObject/CAiLavaPoolHelper.h"

#include <algorithm>
#include <utility>

#include "game/AI/AIDebug.h"
#include "game/AI/AIEvents.h"
#include "game/AI/Manager.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/Objects/InteractiveObjects/Moving/CMovingPlatform.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Core/DebugUtils/DebugLib.h"
#include "game/System/mainloop/MainLoop.h"
#include "libs/VuxAI/AIAgents/cAIUnit.h"
#include "libs/VuxAI/GeometryTests/AIGeometryTests.h"
#include "libs/VuxAI/NavMesh/NavMeshQueries.h"
#include "platform/rw/math/RwBBox.h"

namespace AI {

using Characters::CAIController;

// Both the search and its debug drawing compare squares with a strict bound, so a landing exactly
// 12 away (144) is already out of reach.
static constexpr float kLongestLeap = 12;

const RWS::ClassId CAiLavaPoolHelper::kClassId = RWS::CClassFactory::Registrar<CAiLavaPoolHelper>("CAiLavaPoolHelper");

const RWS::AttributeTable<CAiLavaPoolHelper> CAiLavaPoolHelper::kAttributes = {
    {0, &CAiLavaPoolHelper::m_canFloat},
    {RWS::iMsgRunningTick, &CAiLavaPoolHelper::OnTick},
    {ActivateSmartObject, &CAiLavaPoolHelper::OnRequest},
};

// The base class goes first. The box is worked out once, here, so it doesn't follow the object if
// that moves later.
void CAiLavaPoolHelper::PostCreate(const RWS::CAttributePacket* packet) {
    CAiSmartObject::PostCreate(packet);
    RwV3d corners[std::size(c_unitCubeVerts)];
    std::ranges::transform(c_unitCubeVerts, corners,
                           [&](const NVec3& corner) { return Transformed(corner, *GetMatrix()); });
    // The box is aligned to the world axes and encloses the turned corners, so a rotated pool gets
    // a larger one: a square of side 10 turned by 45 degrees about the vertical needs about 14.1
    // each way.
    RwBBoxCalculate(&m_bbox, corners, std::size(corners));
    // Either pointer may stay null if the name isn't found; FindTargetPortal tests both before it
    // uses them.
    m_pPortalA = Manager::Instance()->FindPortalByName(GetPortalAName(), nullptr, nullptr);
    m_pPortalB = Manager::Instance()->FindPortalByName(GetPortalBName(), nullptr, nullptr);
    RWS_ASSERT(m_pPortalA, "CAiLavaPoolHelper - Failed to find Portal A: " << GetPortalAName());
    RWS_ASSERT(m_pPortalB, "CAiLavaPoolHelper - Failed to find Portal B: " << GetPortalBName());
}

// The distance is zero inside the box and on its surface, so the edge counts as within.
bool CAiLavaPoolHelper::Holds(const NVec3& point) const {
    const RwV3d place = point;
    return RwBBoxSquaredDistance(&m_bbox, &place) == 0;
}

// ShouldClampToNavMesh asks this too, so whoever is steered by UpdateFloatAcross is also freed
// from the nav mesh.
bool CAiLavaPoolHelper::Floats(const CAIController& controller) const {
    return m_canFloat && controller.GetOwner()->GetCharacterType() == Characters::E_CharacterFilter_ThrennOfAir;
}

// Who stands in the pool, on the way to his leader, needs help whatever his path says.
void CAiLavaPoolHelper::OnTick() {
    // There is room for one controller only; while he is held, others have to wait for Reset.
    if (m_status != sInactive) return;
    for (CAIController* controller : Manager::Instance()->GetAIControllers()) {
        if (!IsFreeCompanion(controller) || !Holds(controller->GetPos())) continue;
        const AIPortal* target = FindTargetPortal(*controller);
        // Whoever already stands on the target's mesh has nothing left to cross. Taking him would
        // only lead to a Reset in the next update.
        if (!target || target->p_parent == controller->GetCurrentAILocation().p_navMesh) continue;
        // Take comes first, so that the object's state is complete by the time the controller
        // knows of it.
        Take(controller);
        return controller->BeginSmartObject(this);
    }
}

// Who stands elsewhere means another pool.
void CAiLavaPoolHelper::OnRequest(RWS::CMsg& request) {
    CAIController* controller = m_status == sInactive ? GetApplicant(request) : nullptr;
    if (!controller || !Holds(controller->GetPos())) return;
    // Unlike OnTick, this doesn't call BeginSmartObject: the accepted request tells the sender to
    // hand him over. No target is checked here either, as UpdateController resets when there is
    // none.
    Accept(request);
    Take(controller);
}

void CAiLavaPoolHelper::Take(CAIController* controller) {
    m_status = sSearching;
    m_pAiController = controller;
    m_targetLocation = {};
    m_searchSelections.clear();
}

// The argument is ignored, since m_pAiController says who is held; the destructor can therefore
// pass null. The member is cleared before EndSmartObject runs, so a nested or repeated Reset ends
// nothing twice.
void CAiLavaPoolHelper::Reset(CAIController*) {
    m_status = sInactive;
    if (m_pAiController) std::exchange(m_pAiController, nullptr)->EndSmartObject(this);
}

AIPortal* CAiLavaPoolHelper::FindTargetPortal(CAIController& controller) const {
    if (!controller.GetFollowing() || !m_pPortalA || !m_pPortalB) return nullptr;
    const uint32_t kinds = controller.GetAIUnit()->GetUltraPath()->GetPortalFlags();
    // A portal must carry each of the path's flags, not just one. With kinds 0b110, flags 0b111
    // pass, but 0b101 leave 0b100 and fail.
    const bool mayA = (m_pPortalA->flags & kinds) == kinds, mayB = (m_pPortalB->flags & kinds) == kinds;
    // If just one portal is open to him it is the target, wherever the leader is. If neither is,
    // null makes UpdateController let him go.
    if (!mayA || !mayB) return mayA ? m_pPortalA : mayB ? m_pPortalB : nullptr;
    const NVec3 leader = controller.GetFollowing()->GetNVecPos();
    // When both are open, the one nearer to the leader wins; a tie goes to B.
    return leader.SquareDistance(m_pPortalA->mat.pos) < leader.SquareDistance(m_pPortalB->mat.pos) ? m_pPortalA
                                                                                                   : m_pPortalB;
}

void CAiLavaPoolHelper::UpdateController(CAIController* controller, float) {
    // Asked anew in each update, so he turns round when the leader goes back to the other side.
    AIPortal* target = FindTargetPortal(*controller);
    if (!target) return Reset(controller);
    if (Floats(*controller)) return UpdateFloatAcross(*controller, *target);
    UpdateJumpAcross(*controller, target == m_pPortalA ? *m_pPortalB : *m_pPortalA, *target);
}

void CAiLavaPoolHelper::UpdateFloatAcross(CAIController& controller, AIPortal& target) {
    const AINavCell* goal = GetClosestFreePortalCell(controller.GetPos(), &target, nullptr);
    // He has arrived once he is on the target's mesh; with no free cell to head for, he is let go
    // as well.
    if (!goal || controller.GetCurrentAILocation().p_navMesh == target.p_parent) return Reset(&controller);
    controller.GetOwner()->SetMovementSpeed(1);
    controller.GetOwner()->SetTargettingTurn(Vec2dToPoint(controller.GetPos(), GetWorldPos(target.p_parent, goal)));
}

void CAiLavaPoolHelper::UpdateJumpAcross(CAIController& controller, const AIPortal& start, const AIPortal& target) {
    constexpr float kLongestHop = 3;
    controller.GetOwner()->SetMovementSpeed(0);
    if (m_status == sJumping) {
        // Pending counts as jumping, or a second jump could be ordered before the first has left
        // the ground. The next search waits for the following update.
        if (!controller.IsJumpPending() && !controller.IsJumping()) m_status = sSearching;
    } else if (!Holds(controller.GetPos()) || controller.GetCurrentAILocation().p_navMesh == target.p_parent) {
        return Reset(&controller);
    } else if (SearchFindTargetLocation(controller, start, target)) {
        // Beyond 3 units DoJump is asked for the far kind: a landing 4 away gives 16 > 9, while
        // exactly 3 gives 9 > 9, which is false.
        const bool isFar = controller.GetPos().SquareDistance(m_targetLocation.GetCenter()) > kLongestHop * kLongestHop;
        // If the jump is refused, the status stays sSearching and the next update tries again.
        if (controller.DoJump(m_targetLocation, isFar)) m_status = sJumping;
    }
    if (Debug::GetDebugSwitch(Debug::dbgShowSmartObjects)) DrawSearch(controller);
}

// Of the platform on which he last stood; zero on firm ground.
static NVec3 GetGroundVelocity(const CAIController& controller) {
    AINavMesh* mesh = controller.GetLastValidAILocation().p_navMesh;
    const Interaction::CMovingPlatform* platform = mesh ? Manager::Instance()->FindMovingPlatform(mesh) : nullptr;
    return platform ? platform->GetVel() : NVec3();
}

// On a platform that carries him off he looks back to where it came from.
RwMatrix CAiLavaPoolHelper::GetSearchMatrix(const CAIController& controller) {
    constexpr float kWidth = 15, kHeight = 10, kLookBack = 0.4f * kWidth;
    NVec3 drift = GetGroundVelocity(controller);
    drift.Normalize();
    RwMatrix box{.right = {kWidth, 0, 0}, .up = {0, kHeight, 0}, .at = {0, 0, kWidth}};
    // The box's centre lies 0.4 * 15 = 6 units against the drift, whatever the platform's speed,
    // because drift has been normalized.
    box.pos = controller.GetPos() - drift * kLookBack;
    // The axes and position were written straight into the struct, so RenderWare has to bring the
    // matrix's own flags up to date.
    RwMatrixUpdate(&box);
    return box;
}

// The nearest place on the far side, or else the one that brings him farthest.
bool CAiLavaPoolHelper::SearchFindTargetLocation(const CAIController& controller, const AIPortal& start,
                                                 const AIPortal& target) {
    constexpr float kLeastProgress = 0.25f;
    const AILocation& here = controller.GetCurrentAILocation();
    // Cleared before the early return, so that a failed search can't leave an old landing behind.
    m_targetLocation = {};
    if (!here.p_navMesh) return false;
    m_searchSelections.clear();
    GetCellsInCube(Manager::Instance()->GetAIData(), GetSearchMatrix(controller), m_searchSelections);

    const NVec3 origin = start.mat.pos, drift = GetGroundVelocity(controller);
    // On a hazardous mesh that moves, getting away from where it drifts matters more than the far
    // side. With drift (2, 0, 0) onwards is (-1, 0, 0): from x = 5 past the origin to a stone at x
    // = 3, progress rises from -5 to -3.
    const bool flees = here.p_navMesh->flags & AINavMesh::kHazard && drift != NVec3();
    NVec3 onwards = flees ? -drift : target.mat.pos - origin;
    onwards.Normalize();
    // Progress is the distance from the start portal along onwards, and his own place sets the
    // mark to beat.
    float progress = onwards.DotProduct(here.GetCenter() - origin), nearestSq = kLongestLeap * kLongestLeap;
    for (const auto& [mesh, cells] : m_searchSelections) {
        const bool isOwn = mesh == here.p_navMesh;
        // His own mesh is exempt, here and for its cells below, so he can still move about on a
        // hazardous platform.
        if (!isOwn && mesh->flags & AINavMesh::kHazard) continue;
        for (AINavCell* cell : cells) {
            if (cell->IsBlocked(nullptr) || (!isOwn && cell->flags & AINavCell::kHazard)) continue;
            const NVec3 landing = GetWorldPos(mesh, cell->GetSafestPoint());
            const float distanceSq = landing.SquareDistance(controller.GetPos());
            if (distanceSq >= nearestSq) continue;
            if (mesh == target.p_parent) {
                // Only cells on the target's mesh tighten the limit, so the nearest of them wins
                // in whatever order the meshes come.
                nearestSq = distanceSq;
            } else {
                const float gained = onwards.DotProduct(landing - origin);
                // One landing on the far side outranks all stepping stones. Among stones, each
                // must beat the best so far by more than 0.25: from 4.0, a cell at 4.2 is passed
                // over, 4.5 is taken, 4.7 is passed over and 4.8 is taken.
                if (m_targetLocation.p_navMesh == target.p_parent || gained <= progress + kLeastProgress) continue;
                progress = gained;
            }
            m_targetLocation = {mesh, cell};
        }
    }
    // False isn't final: he stands still and searches again in the next update, when a platform
    // may have come closer.
    return m_targetLocation.p_navCell != nullptr;
}

void CAiLavaPoolHelper::DrawSearch(const CAIController& controller) const {
    if constexpr (!kDeveloper) return;
    constexpr DebugLib::Col kBox{255, 0, 0, 64}, kFill{0, 160, 0, 128}, kEdge{0, 80, 0, 255};
    constexpr DebugLib::Col kChosenFill{0, 0, 160, 128}, kChosenEdge{0, 0, 80, 255};
    constexpr float kSize = 0.9f, kDimmed = 0.25f;
    DebugLib::Box(GetSearchMatrix(controller), kBox);
    for (const auto& [mesh, cells] : m_searchSelections) {
        for (AINavCell* cell : cells) {
            const float distanceSq = GetWorldPos(mesh, cell->GetSafestPoint()).SquareDistance(controller.GetPos());
            // Dims hazardous cells on his own mesh too, although the search may choose those.
            const bool isFree = !cell->IsBlocked(nullptr) && !(cell->flags & AINavCell::kHazard);
            const float shade = isFree && distanceSq < kLongestLeap * kLongestLeap ? 1 : kDimmed;
            Debug::RenderCell(mesh, cell, kSize, kFill.Scaled(shade), kEdge.Scaled(shade));
        }
    }
    if (m_targetLocation.p_navCell) Debug::RenderCell(m_targetLocation, kSize, kChosenFill, kChosenEdge);
}

}  // namespace AI
