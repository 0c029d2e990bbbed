/*
 * Finds the cell under a point, the nearest free cell, and whether a straight way is open. A world
 * query tries mesh after mesh: it moves the point into the mesh's coordinates, holds it against
 * the bounds and tests the candidates from GatherCells. Each mesh offers one cell, which ImproveOn
 * compares with the best so far in world coordinates. Searches for free cells don't use the grid
 * but go through the given spans. LineOfSight locates its target with a world query, then spreads
 * from cell to cell along the segment.
 */
#include "libs/VuxAI/NavMesh/NavMeshQueries.h"

#include <algorithm>
#include <cfloat>
#include <vector>

#include "libs/VuxAI/AICommon/Segment.h"
#include "libs/VuxAI/NavMesh/CellCandidates.h"
#include "libs/VuxAI/NavMesh/cCustomNavFilter.h"

namespace AI {

namespace {

constexpr float kVerticalReach = 12;
// Applied before squaring: 1 m of height adds 16 to the squared distance, as much as 4 m sideways.
constexpr float s_ySeparationPenaltyScale = 4;
// Added to a squared distance: a corner cell 2 m away scores 4 + 1 = 5, so it loses to another
// cell at 2.2 m with 4.84 but beats one at 2.3 m with 5.29.
constexpr float s_doubleEdgePenalty = 1;

// Keeps the first of the best.
struct BestCell {
    void Offer(AINavCell* candidate, float score) {
        if (score < bestScore) *this = {candidate, score};
    }

    AINavCell* cell = nullptr;
    float bestScore = FLT_MAX;
};

struct CheckPointInCell {
    void CheckCell(AINavCell* cell) {
        if (IsPointInCell(mesh, *cell, point, tolerance)) best.Offer(cell, cell->center.SquareDistance(point));
    }

    const AINavMesh* mesh;
    NVec3 point;
    float tolerance;
    BestCell best{};
};

// `local` is the point in the mesh's coordinates.
bool ImproveOn(float& best, const AINavMesh& mesh, AINavCell** cell, const NVec3& point, const NVec3& local,
               float tolerance) {
    // Within a mesh the plain distance has chosen the cell; the extra weight of height counts only
    // against other meshes. Neither `best` nor the cell changes unless this one is strictly
    // nearer.
    AINavCell* found = GetNavCellForPoint(&mesh, local, tolerance);
    if (!found) return false;
    NVec3 apart = point - mesh.ToWorld(found->center);
    apart.y *= s_ySeparationPenaltyScale;
    if (!(apart.SquaredLength() < best)) return false;
    best = apart.SquaredLength();
    if (cell) *cell = found;
    return true;
}

template <class Improves>
bool FindBestMesh(AIHeader* world, AINavMesh** result, Improves improves) {
    float best = FLT_MAX;
    bool found = false;
    for (AINavMesh* mesh = world ? world->p_navMeshHead : nullptr; mesh; mesh = mesh->p_nextMesh) {
        // A call that succeeds has lowered `best` and stored its cell, so the mesh must be stored
        // in the same turn to match it.
        if (!improves(mesh, best)) continue;
        found = true;
        if (result) *result = mesh;
    }
    return found;
}

AINavCell* FindFreeCell(const NVec3& point, const AINavMesh& mesh, std::span<const AICellSpan> spans,
                        cCustomNavFilter* filter, float cornerPenalty = 0) {
    BestCell best;
    for (const AICellSpan span : spans) {
        for (AINavCell& cell : mesh.GetCells().subspan(span.begin, span.end - span.begin)) {
            if (filter && cell.IsBlocked(filter)) continue;
            // Two border edges make a corner, which is handicapped but not excluded: it still wins
            // when nothing else is free.
            const float penalty = cell.GetNumBorderEdges() >= 2 ? cornerPenalty : 0;
            best.Offer(&cell, GetWorldPos(&mesh, &cell).SquareDistance(point) + penalty);
        }
    }
    return best.cell;
}

unsigned GetSightFlags(AINavCell& cell) {
    unsigned flags = 0;
    if (cell.IsBlocked(&sc_blockerCheck)) flags |= kSightObject;
    if (cell.IsBlocked(&sc_characterCheck)) flags |= kSightCharacter;
    if (cell.flags & AINavCell::kHazard) flags |= kSightHazard;
    return flags;
}

}  // namespace

bool IsPointInCell(const AINavMesh*, const AINavCell& cell, const NVec3& point, float tolerance) {
    // The tolerance takes no part in the test below, because expandedVerts already contain it;
    // another value would change nothing in the result.
    RWS_ASSERT(tolerance == kDefaultTolerance, "Only default tolerance supported atm");
    const auto& [a, b, c] = cell.expandedVerts;
    return InRange(point.x, std::min({a.x, b.x, c.x}), std::max({a.x, b.x, c.x})) &&
           InRange(point.z, std::min({a.z, b.z, c.z}), std::max({a.z, b.z, c.z})) && IsRight(a, b, point) &&
           IsRight(b, c, point) && IsRight(c, a, point) && point.y > cell.center.y - kVerticalReach &&
           point.y < cell.center.y + kVerticalReach;
}

AINavCell* GetNavCellForPoint(const AINavMesh* mesh, const NVec3& point, float tolerance) {
    CheckPointInCell check{mesh, point, tolerance};
    if (mesh) ForEachGridCellAtPoint(check, mesh, point, tolerance);
    return check.best.cell;
}

bool GetPositionOnNavMesh(AINavMesh* mesh, AINavCell** cell, const NVec3& point, float& best, float tolerance) {
    if (!mesh) return false;
    const NVec3 local = mesh->FromWorld(point);
    const auto& [sup, inf] = mesh->bbox;
    // Turns most distant points away before any cell is tested. The bounds are widened, since a
    // cell at the border also accepts points somewhat outside, above or below them.
    return InRange(local.x, inf.x - tolerance, sup.x + tolerance) &&
           InRange(local.z, inf.z - tolerance, sup.z + tolerance) &&
           InRange(local.y, inf.y - kVerticalReach, sup.y + kVerticalReach) &&
           ImproveOn(best, *mesh, cell, point, local, tolerance);
}

bool GetPositionOnNavMeshByType2d(AINavMesh* mesh, AINavCell** cell, const NVec3& point, float& best, uint32_t typeMask,
                                  float tolerance) {
    if (!mesh || !(mesh->flags & typeMask)) return false;
    const NVec3 local = mesh->FromWorld(point);
    const auto& [sup, inf] = mesh->bbox;
    // Height is left out of the bounds only: IsPointInCell still wants the point within 12 m of
    // the cell's centre.
    return local.x > inf.x - tolerance && local.x < sup.x + tolerance && local.z > inf.z - tolerance &&
           local.z < sup.z + tolerance && ImproveOn(best, *mesh, cell, point, local, tolerance);
}

bool GetPositionOnNavMesh(AIHeader* world, AINavMesh** mesh, AINavCell** cell, const NVec3& point, float tolerance) {
    return FindBestMesh(world, mesh, [&](AINavMesh* tried, float& best) {
        return GetPositionOnNavMesh(tried, cell, point, best, tolerance);
    });
}

bool GetPositionOnNavMeshByType2d(AIHeader* world, AINavMesh** mesh, AINavCell** cell, const NVec3& point,
                                  uint32_t typeMask, float tolerance) {
    return FindBestMesh(world, mesh, [&](AINavMesh* tried, float& best) {
        return GetPositionOnNavMeshByType2d(tried, cell, point, best, typeMask, tolerance);
    });
}

bool GetPositionOnNavMesh(AILocation* location, const NVec3& point, float) {
    AILocation unwanted;
    // With no location given, the results go into a local one, so the references have something to
    // bind to.
    auto& [mesh, cell] = location ? *location : unwanted;
    return GetPositionOnNavMesh(g_currentWorld, &mesh, &cell, point, kDefaultTolerance);
}

bool GetPositionOnNavMeshByType2d(AILocation* location, const NVec3& point, uint32_t typeMask, float) {
    AILocation unwanted;
    auto& [mesh, cell] = location ? *location : unwanted;
    return GetPositionOnNavMeshByType2d(g_currentWorld, &mesh, &cell, point, typeMask, kDefaultTolerance);
}

AINavCell* GetClosestFreeCell(const NVec3& point, AINavMesh* mesh, cCustomNavFilter* filter) {
    if (!mesh) return nullptr;
    const AICellSpan all[] = {{0, mesh->navCellCount}};
    return FindFreeCell(point, *mesh, all, filter);
}

AINavCell* GetClosestFreePortalCell(const NVec3& point, AIPortal* portal, cCustomNavFilter* filter) {
    return portal ? FindFreeCell(point, *portal->p_parent, portal->GetSpans(), filter) : nullptr;
}

AINavCell* GetBestJumpTargetCell(const NVec3& point, AIPortal* portal, cCustomNavFilter* filter) {
    return portal ? FindFreeCell(point, *portal->p_parent, portal->GetSpans(), filter, s_doubleEdgePenalty) : nullptr;
}

bool LineOfSight(AINavMesh* mesh, AINavCell* startCell, const NVec3& from, const NVec3& to, float radius,
                 unsigned& flags) {
    constexpr float kCrossing = 0.05f;  // as near as this to an edge, the way leads over it
    flags = 0;
    AILocation end;
    // The target is looked up in g_currentWorld, not just in this mesh: if a cell of another mesh
    // is the better match for it, there is no line of sight.
    if (!mesh || !startCell || !GetPositionOnNavMesh(&end, to, kDefaultTolerance) || end.p_navMesh != mesh)
        return false;

    static std::vector<AINavCell*> s_cellsToCheck;
    // The list is both the queue and the record of cells seen, so each cell is handled once and
    // the loop ends. It grows during the loop, hence the index instead of an iterator.
    s_cellsToCheck.assign(1, startCell);
    for (size_t i = 0; i < s_cellsToCheck.size(); ++i) {
        AINavCell& cell = *s_cellsToCheck[i];
        // Objects, characters and hazards are only reported; the answer can still be true, and the
        // caller decides what they mean.
        flags |= GetSightFlags(cell);
        for (int side = 0; side < 3; ++side) {
            const AILine edge = cell.GetEdge(side);
            AINavCell* neighbour = mesh->GetNeighbour(cell, side);
            // With a radius of 0.5, a border 0.3 m from the way stops it, while an inner edge at
            // that distance isn't crossed and its neighbour is left out.
            if (!IntersectionSegmentCapsule(from, to, edge.start, edge.end, neighbour ? kCrossing : radius, true))
                continue;
            if (!neighbour) {
                flags |= kSightBorder;
                // Cells still waiting are not looked at, so after a border the other flags cover
                // only what was met until then.
                return false;
            }
            if (std::ranges::find(s_cellsToCheck, neighbour) == s_cellsToCheck.end())
                s_cellsToCheck.push_back(neighbour);
        }
    }
    return true;
}

}  // namespace AI
