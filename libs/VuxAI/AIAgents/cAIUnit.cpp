/*
 * Asks the unit's path for a way to its destination. A refused refresh starts a timer, and Update
 * then asks again, first after 0.25 seconds and then every 2 seconds, until a request is accepted.
 */
#include "libs/VuxAI/AIAgents/cAIUnit.h"

namespace AI {

cAIUnit::cAIUnit(cAIAgent* parent, cCustomNavFilter* filter) : m_pParent(parent), mp_customNavFilter(filter) {
    m_ultraPath.Init(this);
}

void cAIUnit::SetDest(const NVec3& destination) {
    RequestPath(destination);
    m_destination = destination;
}

bool cAIUnit::RefreshPath() {
    constexpr float kFirstRetrySeconds = 0.25f;
    const bool accepted = RequestPath(m_destination);
    if (!accepted) m_pathRefreshTimer = kFirstRetrySeconds;
    return accepted;
}

void cAIUnit::Update(float seconds) {
    constexpr float kRetrySeconds = 2;
    if (m_pathRefreshTimer == 0) return;
    m_pathRefreshTimer -= seconds;
    if (m_pathRefreshTimer <= 0) m_pathRefreshTimer = RequestPath(m_destination) ? 0 : kRetrySeconds;
}

}  // namespace AI
