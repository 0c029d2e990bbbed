// One walker's destination and the path there. Its agent and its filter outlive it.
#pragma once

#include "libs/VuxAI/AIAgents/cAIAgent.h"
#include "libs/VuxAI/Pathfinder/UltraPath.h"

namespace AI {

class cAIUnit {
public:
    cAIUnit(cAIAgent* parent, cCustomNavFilter* filter);

    void SetDest(const NVec3& destination);  // asks for a path once, and keeps the destination whatever the answer
    bool RefreshPath();                      // asks again, and goes on asking until a path is begun
    void Update(float seconds);              // the path has its own

    bool CanPassHazards() const { return m_canPassHazards || m_pParent->IgnoreHazards(); }
    void SetCanPassHazards(bool can) { m_canPassHazards = can; }
    void SetPos(const NVec3& position) { m_pos = position; }
    const NVec3& GetPos() const { return m_pos; }
    const NVec3& GetDestination() const { return m_destination; }
    UltraPath* GetUltraPath() { return &m_ultraPath; }
    const UltraPath* GetUltraPath() const { return &m_ultraPath; }
    cCustomNavFilter* GetNavFilter() const { return mp_customNavFilter; }
    cAIAgent* GetParent() const { return m_pParent; }

private:
    bool RequestPath(const NVec3& to) { return m_ultraPath.RequestPath(mp_customNavFilter, m_pos, to); }

    cAIAgent* m_pParent;
    cCustomNavFilter* mp_customNavFilter;
    NVec3 m_pos, m_destination;
    float m_pathRefreshTimer = 0;  // 0: no request waits
    UltraPath m_ultraPath;
    bool m_canPassHazards = false;
};

}  // namespace AI
