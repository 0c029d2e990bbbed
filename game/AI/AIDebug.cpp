/*
 * Draws navigation cells and paths into the world for developers, and notes the state changes of a
 * character. Calls that draw cells narrow down from portals, selections and locations to one mesh
 * and cell, which RenderRaisedCell turns into lines and a triangle. Init hangs a function into
 * g_pathObserver, and through it a path being followed reaches RenderPathFollowing, which draws
 * the path first and its progress over it. Where kDeveloper is false, the entry points leave
 * without drawing or recording.
 */
#include "game/AI/AIDebug.h"

#include "game/AI/StateMachine/CStateMachine.h"
#include "game/AI/StateMachine/State.h"
#include "game/AI/StateMachine/Transition.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/Objects/Zone/CZoneCollision.h"
#include "libs/VuxAI/AIAgents/cAIUnit.h"
#include "libs/VuxAI/NavMesh/NavCellSelection.h"
#include "libs/VuxAI/Pathfinder/PathObserver.h"

namespace AI::Debug {

using DebugLib::Col;

namespace {

// Layers are multiples of this height so that they don't flicker into each other: cells at 0.05,
// the cells of a path at 0.1, its lines and ends at 0.15.
constexpr float kAboveGround = 0.05f, kMarkRadius = 0.1f;

void RenderRaisedCell(const AINavMesh& mesh, const AINavCell& cell, float scale, float height, Col fill, Col edges) {
    // Corners move towards the centre by the scale: at 0.9 each keeps nine tenths of its distance,
    // at 1 it stays. Scaling and raising happen in the mesh's own space, before GetWorldPos brings
    // the corner into the world.
    const NVec3 centre = (cell.vertices[0] + cell.vertices[1] + cell.vertices[2]) / 3;
    NVec3 corners[3];
    for (int i = 0; i < 3; ++i) {
        corners[i] = GetWorldPos(&mesh, centre + (cell.vertices[i] - centre) * scale + NVec3(0, height, 0));
    }
    // The remainder closes the outline: 0 to 1, 1 to 2, 2 to 0.
    for (int i = 0; i < 3 && edges.alpha != 0; ++i) DebugLib::Line(corners[i], corners[(i + 1) % 3], edges);
    if (fill.alpha != 0) DebugLib::Triangle(corners[0], corners[1], corners[2], fill);
}

// Paths know no heights.
void MarkOnGround(const NVec3& point, Col colour) {
    constexpr float kReach = 100;
    DebugLib::Sphere(SnapToGround(point, kReach, kReach), kMarkRadius, colour);
}

}  // namespace

void RegisterStateTransition(const CStateMachine& machine, const Transition& transition, const State& state) {
    if (kDeveloper) machine.GetOwner()->mAiStateHistory.Add({state.GetName(), transition.GetName()});
}

void Init() {
    if constexpr (!kDeveloper) return;
    g_pathObserver.follow = [](const UltraPath& path, const PathFollowing& following) {
        // The general switch is asked first, so that the climb from the path to its controller is
        // spared while nothing is shown. The cast isn't checked at run time: the parent of a
        // path's parent has to be a CAIController.
        if (!GetDebugSwitch(dbgDiagShowPathing)) return;
        const auto* controller = static_cast<const Characters::CAIController*>(path.GetParent()->GetParent());
        if (IsDebugSwitchActive(controller, dbgDiagShowPathing)) RenderPathFollowing(path, following);
    };
}

void RenderCell(const AINavMesh* mesh, const AINavCell* cell, float scale, Col fill, Col edges) {
    if (kDeveloper && mesh && cell) RenderRaisedCell(*mesh, *cell, scale, kAboveGround, fill, edges);
}

void RenderCell(const AILocation& location, float scale, Col fill, Col edges) {
    RenderCell(location.p_navMesh, location.p_navCell, scale, fill, edges);
}

void RenderCells(const AIPortal* portal, float scale, Col fill, Col edges) {
    // The braces make a list of one selection, so a portal takes the same way as any list.
    if (kDeveloper && portal) RenderCells({GetPortalCells(*portal)}, scale, fill, edges);
}

void RenderCells(const std::vector<NavCellSelection>& selections, float scale, Col fill, Col edges) {
    for (const auto& [mesh, cells] : selections) {
        for (const AINavCell* cell : cells) RenderCell(mesh, cell, scale, fill, edges);
    }
}

void RenderPath(const UltraPath& path, Col fill, Col edges, Col lines, Col ends) {
    // Indexed by the status itself, so the order has to be that of the status values, and a new
    // status needs a name here.
    constexpr const char* kStatusNames[] = {"sInvalid", "sPathing", "sPathOk", "sPathFail", "sPathPartial"};
    if constexpr (!kDeveloper) return;
    for (const CellLink* link = path.GetCellLinks().Front(); link; link = link->NextLink()) {
        RenderRaisedCell(*link->GetMesh(), *link->GetCell(), 1, 2 * kAboveGround, fill, edges);
        const Segment stretch = link->GetSegment(false);
        // The ends of the stretch bring no height of their own, so that of the cell is added along
        // with the distance above ground.
        const NVec3 up(0, GetWorldPos(link->GetMesh(), link->GetCell()).y + 3 * kAboveGround, 0);
        DebugLib::Line(stretch.Beg() + up, stretch.End() + up, lines);
        for (const NVec3& end : {stretch.Beg(), stretch.End()}) DebugLib::Sphere(end + up, kMarkRadius, ends);
    }
    DebugLib::Print("Path Status = %s", kStatusNames[path.GetStatus()]);
    DebugLib::Print("Num Cell Links = %d", static_cast<int>(path.GetCellLinks().Size()));
    DebugLib::Print("Num Portal Links = %d", static_cast<int>(path.GetPortalLinks().Size()));
}

void RenderPathFollowing(const UltraPath& path, const PathFollowing& following) {
    using namespace DebugLib;
    constexpr Col kPathCells{0, 0, 255, 48}, kCellsAhead{0, 255, 0, 48};
    RenderPath(path, kPathCells, g_colBlue, g_colWhite, g_colWhite);
    // The stages build on each other, and each return keeps the lines below from reading what this
    // stage hasn't filled in.
    if (following.stage == PathFollowing::kNothing) return Print("Failed to map location to path");
    // The loop stops one link after the limit, so the limit's own cell is drawn too. The limit
    // must not be null and must come at or after the first link.
    for (const CellLink* link = following.link; link != following.limit->NextLink(); link = link->NextLink()) {
        // No edges here, since RenderPath has already drawn them for the whole path.
        RenderCell(link->GetMesh(), link->GetCell(), 1, kCellsAhead, g_colNull);
    }
    MarkOnGround(following.nearestPoint, g_colRed);
    Print("Mapped path distance = %.2f", following.distance);
    if (following.stage == PathFollowing::kNearest) return Print("Failed to map look ahead point to path");
    MarkOnGround(following.lookPoint, g_colYellow);
    MarkOnGround(following.seekPoint, g_colGreen);
    Print("Look ahead distance = %.2f", UltraPath::sc_lookAhead);
    Print("Seek ahead distance = %.2f (%.2f%% of max)", following.seekAhead,
          100 * following.seekAhead / UltraPath::sc_maxSeekAhead);
}

}  // namespace AI::Debug
