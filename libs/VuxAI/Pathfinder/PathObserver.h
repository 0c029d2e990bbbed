// Through this the developers' overlay sees how ways are searched and followed.
#pragma once

#include "libs/VuxAI/AICommon/PathLinks.h"

namespace AI {

class cCustomNavFilter;
class UltraPath;

// How far ProcessPathFollow has come. Distances are measured along the path, from the beginning of `link`.
struct PathFollowing {
    enum Stage { kNothing, kNearest, kLookedAhead } stage = kNothing;
    const CellLink *link = nullptr, *limit = nullptr;
    NVec3 nearestPoint, lookPoint, seekPoint;
    float distance = 0, seekAhead = 0;
};

struct PathObserver {
    // The filter, which may be null, tells whose search it is.
    void (*setStartAndGoal)(cCustomNavFilter* filter, AINavMesh* mesh, AINavCell* start, AINavCell* goal) = nullptr;
    void (*addCell)(cCustomNavFilter* filter, AINavMesh* mesh, AINavCell* cell, bool successor) = nullptr;
    void (*setFGH)(cCustomNavFilter* filter, AINavCell* cell, float f, float g, float h) = nullptr;
    void (*follow)(const UltraPath& path, const PathFollowing& following) = nullptr;
};
inline PathObserver g_pathObserver;
inline void SetPathObserver(const PathObserver& observer) { g_pathObserver = observer; }

// What the overlay keeps of a cell that a search has met.
struct AStarEntry {
    bool operator==(const AStarEntry& other) const { return pCell == other.pCell; }

    AINavMesh* pMesh = nullptr;
    AINavCell* pCell = nullptr;
    bool successor = false;
    float duration = 1, f = 0, g = 0, h = 0;
};

// A cell that it lights up for a while.
struct NavTri {
    bool operator==(const AINavCell* cell) const { return pCell == cell; }

    AINavCell* pCell = nullptr;
    float lifeTime = 0;
};

}  // namespace AI
