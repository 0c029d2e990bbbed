/*
 * Answers questions about one triangle of a mesh and keeps the chain of those who stand on it.
 * Chain links wander between the cells and one spare list shared by all cells; they are allocated
 * only when that list is empty, and are not deleted here.
 */
#include "libs/VuxAI/NavMesh/AINavCell.h"

#include "game/System/Core/Debug.h"
#include "libs/VuxAI/NavMesh/cCustomNavFilter.h"

// Characters change their cells all the time: links that come free are kept for the next.
static AINavCellBlockerLink* s_spareLinks = nullptr;

// `from` may be a chain's head or the p_next of a link within it, so this unhooks from anywhere.
// It must not be null, and has to be advanced before p_next is overwritten.
static void MoveFirstLink(AINavCellBlockerLink*& from, AINavCellBlockerLink*& to) {
    AINavCellBlockerLink* link = from;
    from = link->p_next;
    link->p_next = to;
    to = link;
}

AILine AINavCell::GetEdge(unsigned edge) const {
    RWS_ASSERT(edge < 3, "Invalid index for get edge!");
    return {vertices[edge % 3], vertices[(edge + 1) % 3]};
}

NVec3 AINavCell::GetSafestPoint() const {
    const int borders = GetNumBlockedEdges();
    for (unsigned edge = 0; edge < 3; ++edge) {
        // Edge n joins vertices n and n + 1, so the vertex opposite is n + 2: for edge 2 that is
        // vertex 1.
        if (borders == 1 && links[edge] == kBorder) return vertices[(edge + 2) % 3];
        // With two borders the middle of the only open edge is taken. No border, or three, leaves
        // the centre.
        if (borders == 2 && links[edge] != kBorder) return GetEdge(edge).MidPoint();
    }
    return center;
}

void AINavCell::RemoveAllBlockers() {
    while (p_blockers) MoveFirstLink(p_blockers, s_spareLinks);
}

void AINavCell::AddBlocker(AI::cAIBlocker* blocker) {
    if (!s_spareLinks) s_spareLinks = new AINavCellBlockerLink{};
    MoveFirstLink(s_spareLinks, p_blockers);
    p_blockers->p_blocker = blocker;
}

void AINavCell::RemoveBlocker(AI::cAIBlocker* blocker) {
    for (AINavCellBlockerLink** link = &p_blockers; *link;) {
        if ((*link)->p_blocker == blocker) {
            // *link already holds the following link after this, so stepping on as well would skip
            // one.
            MoveFirstLink(*link, s_spareLinks);
        } else {
            link = &(*link)->p_next;
        }
    }
}

bool AINavCell::IsBlocked(AI::cCustomNavFilter* filter) {
    // The null blocker asks about the cell itself, before anybody who stands on it.
    if (filter && filter->IsBlocked(this, nullptr)) return true;
    for (const AINavCellBlockerLink* link = p_blockers; link; link = link->p_next) {
        if (!filter || filter->IsBlocked(this, link->p_blocker)) return true;
    }
    return false;
}

bool AINavCell::ForEachBlocker(bool (*callback)(AI::cAIBlocker*, void*), void* data, const AI::cAIBlocker* skip) const {
    // The callback must not remove the blocker it is given from this cell: its link would move to
    // the spare list, and the walk would go on there.
    for (const AINavCellBlockerLink* link = p_blockers; link; link = link->p_next) {
        if (link->p_blocker != skip && callback(link->p_blocker, data)) return true;
    }
    return false;
}
