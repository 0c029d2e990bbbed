#include <algorithm>

#include "game/AI/Debug/CAiDebug.h"
#include "game/AI/Debug/Screen.h"
#include "game/Objects/Zone/CZoneCollision.h"
#include "libs/VuxAI/Pathfinder/UltraPath.h"

namespace AI {

namespace {

constexpr float kPathMarkRadius = 0.1f;

// Paths know no heights. The point is in the mesh, and needn't lie within the cell.
NVec3 LiftOntoCell(const AINavCell& cell, NVec3 point) {
    const auto& [a, b, c] = cell.vertices;
    const NVec3 normal = (b - a).CrossProduct(c - a);
    const auto [lowest, highest] = std::minmax({a.y, b.y, c.y});
    const float rise = normal.y == 0 ? 0 : Level(a - point).DotProduct(normal) / normal.y;
    point.y = std::clamp(a.y + rise, lowest, highest);
    return point;
}

void MarkOnGround(const NVec3& point, DebugLib::Col colour) {
    constexpr float kReach = 100;
    DebugLib::Sphere(SnapToGround(point, kReach, kReach), kPathMarkRadius, colour);
}

}  // namespace

void CAiDebug::RenderNavCell(const AINavMesh& mesh, const AINavCell& cell, float scale, Col fill, Col edges,
                             float height) {
    const NVec3 centre = (cell.vertices[0] + cell.vertices[1] + cell.vertices[2]) / 3;
    NVec3 corners[3];
    for (int i = 0; i < 3; ++i) {
        corners[i] = GetWorldPos(&mesh, centre + (cell.vertices[i] - centre) * scale + NVec3(0, height, 0));
    }
    for (int i = 0; i < 3 && edges.alpha != 0; ++i) DebugLib::Line(corners[i], corners[(i + 1) % 3], edges);
    if (fill.alpha != 0) DebugLib::Triangle(corners[0], corners[1], corners[2], fill);
}

void CAiDebug::RenderPath(const UltraPath& path, Col fill, Col edges, Col lines, Col ends) {
    constexpr const char* kStatusNames[] = {"sInvalid", "sPathing", "sPathOk", "sPathFail", "sPathPartial"};
    constexpr float kCellHeight = 0.1f;
    for (const CellLink* link = path.GetCellLinks().Front(); link; link = link->NextLink()) {
        RenderNavCell(*link->GetMesh(), *link->GetCell(), 1, fill, edges, kCellHeight);
        const auto lift = [&](const NVec3& point) {
            const NVec3 above(0, kCellHeight + kAboveGround, 0);
            return GetWorldPos(link->GetMesh(),
                               LiftOntoCell(*link->GetCell(), link->GetMesh()->FromWorld(point)) + above);
        };
        const NVec3 beg = lift(link->GetSegment(false).Beg()), end = lift(link->GetSegment(false).End());
        DebugLib::Line(beg, end, lines);
        DebugLib::Sphere(beg, kPathMarkRadius, ends);
        DebugLib::Sphere(end, kPathMarkRadius, ends);
    }
    DebugLib::Print("Path Status = %s", kStatusNames[path.GetStatus()]);
    DebugLib::Print("Num Cell Links = %d", static_cast<int>(path.GetCellLinks().Size()));
    DebugLib::Print("Num Portal Links = %d", static_cast<int>(path.GetPortalLinks().Size()));
}

// The path itself is drawn under the same switch, also while nobody follows it.
void CAiDebug::RenderPathFollowing(const PathFollowing& following) {
    using DebugLib::Print;
    constexpr Col kCellsAhead{0, 255, 0, 48};
    if (following.stage == PathFollowing::kNothing) return Print("Failed to map location to path");
    for (const CellLink* link = following.link; link != following.limit->NextLink(); link = link->NextLink()) {
        RenderNavCell(*link->GetMesh(), *link->GetCell(), 1, kCellsAhead, DebugLib::g_colNull);
    }
    MarkOnGround(following.nearestPoint, DebugLib::g_colRed);
    Print("Mapped path distance = %.2f", following.distance);
    if (following.stage == PathFollowing::kNearest) return Print("Failed to map look ahead point to path");
    MarkOnGround(following.lookPoint, DebugLib::g_colYellow);
    MarkOnGround(following.seekPoint, DebugLib::g_colGreen);
    Print("Look ahead distance = %.2f", UltraPath::sc_lookAhead);
    Print("Seek ahead distance = %.2f (%.2f%% of max)", following.seekAhead,
          100 * following.seekAhead / UltraPath::sc_maxSeekAhead);
}

void CAiDebug::SetAStarEnds(const AILocation& start, const AILocation& goal) {
    m_aStarBeg = start;
    m_aStarEnd = goal;
}

AStarEntry* CAiDebug::FindAStarEntry(const AINavCell* cell) {
    const auto entry = std::ranges::find(m_aStarEntries, cell, &AStarEntry::pCell);
    return entry == m_aStarEntries.end() ? nullptr : &*entry;
}

void CAiDebug::AddAStarEntry(const AStarEntry& met) {
    AStarEntry* known = FindAStarEntry(met.pCell);
    if (!known) return m_aStarEntries.push_back(met);
    known->duration = met.duration;
    known->successor &= met.successor;
}

void CAiDebug::RenderAStar(float seconds) {
    constexpr float kFadeSeconds = 0.25f, kCellScale = 0.9f, kEndScale = 0.75f;
    constexpr Col kSuccessor{0, 128, 0, 255}, kExpanded{128, 255, 128, 255}, kCosts{128, 64, 64, 255};
    constexpr Col kStart{0, 0, 128, 128}, kGoal{0, 0, 255, 128};
    for (AStarEntry& entry : m_aStarEntries) entry.duration -= seconds;
    std::erase_if(m_aStarEntries, [](const AStarEntry& entry) { return entry.duration <= 0; });
    for (const AStarEntry& entry : m_aStarEntries) {
        const Col colour =
            Faded(entry.successor ? kSuccessor : kExpanded, std::min(entry.duration / kFadeSeconds, 1.0f));
        RenderNavCell(*entry.pMesh, *entry.pCell, kCellScale, colour, colour);
    }
    AILocation pointed;
    const AStarEntry* entry = GetPointerAiLocation(pointed) ? FindAStarEntry(pointed.p_navCell) : nullptr;
    if (RwV2d place; entry && ProjectToScreen(pointed.GetCenter(), place)) {
        DebugLib::PrintXY(place.x, place.y, kCosts, "f=%.2f; g=%.2f; h=%.2f", entry->f, entry->g, entry->h);
    }
    Debug::RenderCell(m_aStarBeg, kEndScale, kStart, kStart);
    Debug::RenderCell(m_aStarEnd, kEndScale, kGoal, kGoal);
}

}  // namespace AI
