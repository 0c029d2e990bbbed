// One triangle of a navigation mesh, in the mesh's coordinates, and whoever stands on it.
#pragma once

#include <cstdint>

#include "libs/VuxAI/AICommon/AIMath.h"
#include "libs/VuxAI/NavMesh/NavFlags.h"

namespace AI {
class cAIBlocker;
class cCustomNavFilter;
}  // namespace AI

struct AINavCellBlockerLink {
    AINavCellBlockerLink* p_next;
    AI::cAIBlocker* p_blocker;
};

struct AINavCell {
    using enum AICellFlags::Flag;
    static constexpr uint16_t kBorder = 0xFFFF;

    AINavCell() = default;
    AINavCell(const AINavCell&) = delete;
    AINavCell& operator=(const AINavCell&) = delete;
    ~AINavCell() { RemoveAllBlockers(); }

    AILine GetEdge(unsigned edge) const;
    int GetNumBorderEdges() const { return (links[0] == kBorder) + (links[1] == kBorder) + (links[2] == kBorder); }
    int GetNumBlockedEdges() const { return GetNumBorderEdges(); }
    NVec3 GetSafestPoint() const;  // to land on: away from its borders

    // One may be added several times; removing takes all of it.
    void AddBlocker(AI::cAIBlocker* blocker);
    void RemoveBlocker(AI::cAIBlocker* blocker);
    void RemoveAllBlockers();
    bool IsBlocked(AI::cCustomNavFilter* filter);  // without a filter: by anybody
    // The newest first, until the callback says true; so does this then.
    bool ForEachBlocker(bool (*callback)(AI::cAIBlocker*, void* data), void* data,
                        const AI::cAIBlocker* skip = nullptr) const;

    NVec3 vertices[3];       // the cell lies right of each edge, see IsRight
    NVec3 expandedVerts[3];  // pushed away from the centre: what lies within these counts as on the cell
    NVec3 center;
    uint16_t links[3] = {kBorder, kBorder, kBorder};  // the neighbour across each edge, by its number in the mesh
    uint16_t cost = 0;
    uint32_t flags = 0;
    AINavCellBlockerLink* p_blockers = nullptr;
};
