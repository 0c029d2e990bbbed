// Lends out searches of cells. Those that come back are kept for the next: whoever stands idle asks in every tick.
#pragma once

#include <vector>

#include "game/QuorveFrameWork/Containers/Singleton.h"
#include "libs/VuxAI/Pathfinder/NavSearchNode.h"

namespace AI {

class cAIEngine : public Singleton<cAIEngine> {
public:
    ~cAIEngine();

    static bool CreateNavPathSearch(NavPathSearch*& search, unsigned maxNodes);
    static void ReleaseNavPathSearch(NavPathSearch*& search);  // its nodes are freed, and the pointer is cleared

private:
    std::vector<NavPathSearch*> m_spareSearches;  // owned
};

}  // namespace AI
