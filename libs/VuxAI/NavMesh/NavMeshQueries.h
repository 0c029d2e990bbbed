// Which cell lies under a point, which is nearest, and whether a straight way is free.
//
// A cell reaches 12 m up and down from its centre. Points are in the world unless said otherwise. A query that finds
// nothing, or is given null to search, says false or null and leaves its results alone; these may be null, too.
#pragma once

#include "libs/VuxAI/NavMesh/AILocation.h"
#include "libs/VuxAI/NavMesh/AINavMesh.h"

namespace AI {

inline constexpr float kDefaultTolerance = 0.75f;  // the only one that cells are made for
inline AIHeader* g_currentWorld = nullptr;         // the zone's, for the queries that are given none

// The point is in the mesh's coordinates. Of several cells the one with the nearest centre counts, then the first.
bool IsPointInCell(const AINavMesh* mesh, const AINavCell& cell, const NVec3& point, float tolerance);
AINavCell* GetNavCellForPoint(const AINavMesh* mesh, const NVec3& point, float tolerance);

// Between meshes, height counts four times. `best` is the squared distance to beat, and is lowered.
bool GetPositionOnNavMesh(AINavMesh* mesh, AINavCell** cell, const NVec3& point, float& best, float tolerance);
bool GetPositionOnNavMesh(AIHeader* world, AINavMesh** mesh, AINavCell** cell, const NVec3& point, float tolerance);
bool GetPositionOnNavMesh(AILocation* location, const NVec3& point, float tolerance);  // takes the default for it
inline bool GetPositionOnNavMesh(AINavMesh** mesh, AINavCell** cell, const NVec3& point, float) {
    return GetPositionOnNavMesh(g_currentWorld, mesh, cell, point, kDefaultTolerance);
}

// The same among meshes that have one of the flags, however high their bounds lie.
bool GetPositionOnNavMeshByType2d(AINavMesh* mesh, AINavCell** cell, const NVec3& point, float& best, uint32_t typeMask,
                                  float tolerance);
bool GetPositionOnNavMeshByType2d(AIHeader* world, AINavMesh** mesh, AINavCell** cell, const NVec3& point,
                                  uint32_t typeMask, float tolerance);
bool GetPositionOnNavMeshByType2d(AILocation* location, const NVec3& point, uint32_t typeMask, float tolerance);
inline bool GetPositionOnNavMeshByType2d(AINavMesh** mesh, AINavCell** cell, const NVec3& point, uint32_t typeMask,
                                         float) {
    return GetPositionOnNavMeshByType2d(g_currentWorld, mesh, cell, point, typeMask, kDefaultTolerance);
}

// By their centres. Without a filter all cells are free.
AINavCell* GetClosestFreeCell(const NVec3& point, AINavMesh* mesh, cCustomNavFilter* filter);
AINavCell* GetClosestFreePortalCell(const NVec3& point, AIPortal* portal, cCustomNavFilter* filter);
AINavCell* GetBestJumpTargetCell(const NVec3& point, AIPortal* portal, cCustomNavFilter* filter);  // shuns corners

enum SightFlag : unsigned { kSightBorder = 4, kSightObject = 8, kSightCharacter = 16, kSightHazard = 32 };
// Whether `to` lies on the same mesh, and the way there keeps the radius from its borders. The flags say what was met.
bool LineOfSight(AINavMesh* mesh, AINavCell* startCell, const NVec3& from, const NVec3& to, float radius,
                 unsigned& flags);

}  // namespace AI
