/*
 * Lends out path searches and keeps the returned ones in a list for reuse. A search is owned by
 * its borrower until it is released, then by the engine. Both calls also work while no engine
 * exists: searches are then simply created and deleted.
 */
#include "libs/VuxAI/AIEngine/cAIEngine.h"

#include <utility>

#include "libs/VuxAI/Pathfinder/AStarSearch.h"

namespace AI {

cAIEngine::~cAIEngine() {
    for (NavPathSearch* search : m_spareSearches) delete search;
}

bool cAIEngine::CreateNavPathSearch(NavPathSearch*& search, unsigned maxNodes) {
    RWS_ASSERT(Exists(), "AIEngine not initialised!!!!");
    RWS_ASSERT(!search, "nav path search requires a null pointer");
    if (search) ReleaseNavPathSearch(search);
    if (!Exists() || GetInst()->m_spareSearches.empty()) {
        search = new NavPathSearch(maxNodes);
    } else {
        search = GetInst()->m_spareSearches.back();
        GetInst()->m_spareSearches.pop_back();
    }
    return true;
}

void cAIEngine::ReleaseNavPathSearch(NavPathSearch*& search) {
    RWS_ASSERT(search, "Tried to free null search pointer");
    if (!search) return;
    // Comes before parking, so that an idle search doesn't hold on to its nodes.
    search->Cleanup();
    if (Exists()) {
        GetInst()->m_spareSearches.push_back(search);
    } else {
        delete search;
    }
    search = nullptr;
}

}  // namespace AI
