// The cells that a character's paths avoid: hazards, and those that a thing stands on. Other characters will move.
#pragma once

#include "libs/VuxAI/NavMesh/cCustomNavFilter.h"

namespace AI {

class cTarvoniCustomNavFilter final : public cCustomNavFilter {
public:
    using cCustomNavFilter::cCustomNavFilter;
    bool IsBlocked(AINavCell* cell, cAIBlocker* blocker) override;

    void SetAIUnit(cAIUnit* unit) { mp_aiUnit = unit; }
    AINavCell*& GetTargetCellPtrRef() { return mp_targetCell; }

private:
    cAIUnit* mp_aiUnit = nullptr;
    AINavCell *mp_sourceCell = nullptr, *mp_targetCell = nullptr;  // no thing closes these
};

}  // namespace AI
