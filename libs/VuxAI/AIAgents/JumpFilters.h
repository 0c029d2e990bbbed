// Where a unit may leave a mesh, and where it may land.
#pragma once

#include "libs/VuxAI/AIAgents/cAIUnit.h"
#include "libs/VuxAI/NavMesh/cCustomNavFilter.h"

namespace AI {

class cJumpNavFilter : public cCustomNavFilter {
public:
    cJumpNavFilter(cAIAgent* parent, cAIUnit* unit) : cCustomNavFilter(parent), mp_aiUnit(unit) {}

protected:
    bool Harms(const AINavCell* cell) const { return cell->flags & AINavCell::kHazard && !mp_aiUnit->CanPassHazards(); }

    cAIUnit* mp_aiUnit;
};

// Other characters are in nobody's way here.
class cJumpSourceNavFilter : public cJumpNavFilter {
public:
    using cJumpNavFilter::cJumpNavFilter;
    bool IsBlocked(AINavCell* cell, cAIBlocker* blocker) override {
        return Harms(cell) || (blocker && !blocker->GetAIUnit());
    }
};

class cJumpTargetNavFilter : public cJumpNavFilter {
public:
    using cJumpNavFilter::cJumpNavFilter;
    bool IsBlocked(AINavCell* cell, cAIBlocker* blocker) override {
        return Harms(cell) || (blocker && blocker->GetAIUnit() != mp_aiUnit);
    }
};

enum BlockerType : uint32_t { kBlockerEnemy = 1, kBlockerPlayer = 2, kBlockerObject = 4 };

// For ForEachBlocker: gathers the types of all of them in the uint32_t at `types`.
inline bool BlockerCallbackFn_CheckTypes(cAIBlocker* blocker, void* types) {
    const cAIUnit* unit = blocker->GetAIUnit();
    *static_cast<uint32_t*>(types) |= !unit                           ? kBlockerObject
                                      : unit->GetParent()->IsPlayer() ? kBlockerPlayer
                                                                      : kBlockerEnemy;
    return false;
}

}  // namespace AI
