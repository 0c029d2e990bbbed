#include "game/Objects/Characters/CellEdges.h"

#include <algorithm>
#include <span>

#include "game/System/toolkits/math/CD.h"
#include "libs/VuxAI/AICommon/Segment.h"
#include "libs/VuxAI/NavMesh/RunTimeRecords.h"

namespace Characters {

void ScaleLine(AILine& line, float factor) {
    const NVec3 way = (line.end - line.start) * factor;
    line = {line.end - way, line.start + way};
}

// A wall counts for a move that begins on its inner side, leads towards it, and ends beside it.
static bool Deflect(AILine& move, AILine wall) {
    constexpr float kOverlap = 1.2f, kDistance = 0.5f, kJustInside = 0.01f;
    wall = {AI::Level(wall.start), AI::Level(wall.end)};
    ScaleLine(wall, kOverlap);
    const NVec3 along = wall.end - wall.start, inwards = GLOBAL_UP_VECTOR.CrossProduct(along);
    if (!AI::IsPointRightOf2DLine(move.start, wall) || !((move.end - move.start).DotProduct(inwards) < 0)) return false;
    if (!AI::InRange((move.end - wall.start).DotProduct(along), 0.0f, along.SquaredLength())) return false;
    if (!AI::IsPointRightOf2DLine(move.end, wall)) {  // or it would be pushed away on the outside
        move.end = AI::GetClosestPoint(move.end, wall) + inwards * (kJustInside / along.Length());
    }
    return AI::EdgeDeflect(move, AILine(move), wall, kDistance);
}

// Where two rooms meet the ground goes on. As a wall it would catch all who miss the one cell that their path names.
static AILocation FindBeyondSeam(const AINavMesh& mesh, const AINavCell& cell, int edge) {
    for (const AIPortal* portal = mesh.p_firstPortal; portal; portal = portal->p_nextPortal) {
        if (!portal->Admits(AIPortal::kWalkOff) || !portal->HasCell(&cell)) continue;
        const AIPortal& beyond = *portal->p_otherPortal;
        for (const AICellSpan& span : beyond.GetSpans()) {
            for (AINavCell& other : beyond.p_parent->GetCells().subspan(span.begin, span.end - span.begin)) {
                for (int side = 0; side < 3; ++side) {
                    if (AI::CompareNavCellEdge(cell.GetEdge(edge), other.GetEdge(side)))
                        return {beyond.p_parent, &other};
                }
            }
        }
    }
    return {};
}

static bool IsSeam(const AINavMesh& mesh, const AINavCell& cell, int edge) {
    return FindBeyondSeam(mesh, cell, edge).p_navCell != nullptr;
}

bool HasSeam(const AINavMesh& mesh, const AINavCell& cell) {
    for (int edge = 0; edge < 3; ++edge) {
        if (cell.links[edge] == AINavCell::kBorder && IsSeam(mesh, cell, edge)) return true;
    }
    return false;
}

bool ConstrainToCellEdges(NVec3& result, const NVec3& from, NVec3 to, const AINavMesh& mesh, const AINavCell& cell) {
    result = to;
    if (cell.GetNumBorderEdges() == 0) return false;
    const NVec3 end = mesh.FromWorld(to);
    AILine move{AI::Level(mesh.FromWorld(from)), AI::Level(end)};
    bool changed = false;
    for (int edge = 0; edge < 3; ++edge) {
        AILine deflected = move;
        if (cell.links[edge] != AINavCell::kBorder || !Deflect(deflected, cell.GetEdge(edge))) continue;
        if (IsSeam(mesh, cell, edge)) continue;
        move = deflected;
        changed = true;
    }
    if (changed) result = mesh.ToWorld({move.end.x, end.y, move.end.z});
    return changed;
}

bool RecurseConstrainToCellEdges(NVec3& result, const NVec3& from, NVec3 to, const AINavMesh& mesh,
                                 const AINavCell& cell, int depth) {
    bool changed = ConstrainToCellEdges(result, from, to, mesh, cell);
    for (int edge = 0; depth > 0 && edge < 3; ++edge) {
        const AINavCell* neighbour = mesh.GetNeighbour(cell, edge);
        if (neighbour) changed |= RecurseConstrainToCellEdges(result, from, result, mesh, *neighbour, depth - 1);
    }
    return changed;
}

// The cell that holds the point, or the last before a border. Who is off his feet may have come far from his last one.
static AILocation WalkToCellUnder(const NVec3& point, AILocation start) {
    constexpr int kMostSteps = 8;
    auto [mesh, cell] = start;
    const NVec3 local = mesh->FromWorld(point);
    for (int step = 0; step < kMostSteps; ++step) {
        AINavCell* next = nullptr;
        for (int edge = 0; edge < 3 && !next; ++edge) {
            if (!AI::IsPointRightOf2DLine(local, cell->GetEdge(edge))) next = mesh->GetNeighbour(*cell, edge);
        }
        if (!next) break;
        cell = next;
    }
    return {mesh, cell};
}

// The cells that come near the move, beginning with the first of them, which is given; also those beyond seams.
static std::span<AILocation> GatherCellsNear(const NVec3& from, const NVec3& to, std::span<AILocation> room) {
    constexpr float kReach = 1;  // a character may be this far outside the cell that it is counted to
    size_t count = 1;
    for (size_t i = 0; i < count; ++i) {
        const auto [mesh, cell] = room[i];
        const NVec3 a = mesh->FromWorld(from), b = mesh->FromWorld(to);
        for (int edge = 0; edge < 3 && count < room.size(); ++edge) {
            const auto [start, end] = cell->GetEdge(edge);
            if (!AI::IntersectionSegmentCapsule(a, b, start, end, kReach, true)) continue;
            AILocation next{mesh, mesh->GetNeighbour(*cell, edge)};
            if (!next.p_navCell) next = FindBeyondSeam(*mesh, *cell, edge);
            if (next.p_navCell && !std::ranges::count(room.first(count), next)) room[count++] = next;
        }
    }
    return room.first(count);
}

static bool LeavesOverWall(const NVec3& from, const NVec3& to, const AINavMesh& mesh, const AINavCell& cell) {
    const AILine move{mesh.FromWorld(from), mesh.FromWorld(to)};
    for (int edge = 0; edge < 3; ++edge) {
        if (cell.links[edge] != AINavCell::kBorder) continue;
        const AILine wall = cell.GetEdge(edge);
        const bool leaves = AI::IsPointRightOf2DLine(move.start, wall) && AI::LineIntersect(move, wall);
        if (leaves && !IsSeam(mesh, cell, edge)) return true;
    }
    return false;
}

bool ConstrainToNearbyEdges(const NVec3& from, NVec3& to, const AILocation& place) {
    constexpr size_t kMostCells = 32;
    AILocation room[kMostCells] = {WalkToCellUnder(from, place)};
    const std::span<AILocation> nearby = GatherCellsNear(from, to, room);
    bool changed = false;
    for (const auto& [mesh, cell] : nearby) changed |= ConstrainToCellEdges(to, from, to, *mesh, *cell);
    // In a sharp corner one wall pushes it over the other, and outside no wall would hold it again.
    for (const auto& [mesh, cell] : nearby) {
        if (!LeavesOverWall(from, to, *mesh, *cell)) continue;
        to = {from.x, to.y, from.z};
        return true;
    }
    return changed;
}

bool LineIntersectsNavCellFlatY(const AINavCell* cell, const NVec3& a, const NVec3& b) {
    for (int edge = 0; cell && edge < 3; ++edge) {
        if (cell->links[edge] != AINavCell::kBorder) continue;
        const auto [start, end] = cell->GetEdge(edge);
        if (UTILS::CD::LinesIntersect({{a.x, a.z}, {b.x, b.z}}, {{start.x, start.z}, {end.x, end.z}})) return true;
    }
    return false;
}

}  // namespace Characters
