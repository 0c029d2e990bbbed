// GetCellsInCube for whoever asks in every tick: it keeps its lists, and allocates only while they still grow.
#pragma once

#include <vector>

#include "libs/VuxAI/NavMesh/NavCellSelection.h"

namespace AI {

class CellSelector {
public:
    const std::vector<NavCellSelection>& InCube(AIHeader* world, const RwMatrix& box);  // valid until the next call

private:
    std::vector<NavCellSelection> m_selections, m_spare;
};

}  // namespace AI
