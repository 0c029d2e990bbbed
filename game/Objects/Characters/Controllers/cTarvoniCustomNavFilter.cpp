/*
 * Tells a path search which cells are closed. Hazards are tested first, so one can close even the
 * source or target cell.
 */
#include "game/Objects/Characters/Controllers/cTarvoniCustomNavFilter.h"

#include "libs/VuxAI/AIAgents/cAIUnit.h"
#include "libs/VuxAI/NavMesh/AINavCell.h"

namespace AI {

bool cTarvoniCustomNavFilter::IsBlocked(AINavCell* cell, cAIBlocker* blocker) {
    if (cell->flags & AINavCell::kHazard && mp_aiUnit && !mp_aiUnit->CanPassHazards()) return true;
    return cell != mp_sourceCell && cell != mp_targetCell && blocker && !blocker->GetAIUnit();
}

}  // namespace AI
