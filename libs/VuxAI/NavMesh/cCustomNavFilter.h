// Says which cells are closed to somebody.
#pragma once

#include "libs/VuxAI/NavMesh/cAIBlocker.h"

struct AINavCell;

namespace AI {

class cAIAgent;

class cCustomNavFilter {
public:
    constexpr explicit cCustomNavFilter(cAIAgent* parent = nullptr) : m_pParent(parent) {}
    virtual ~cCustomNavFilter() = default;
    // Asked for the cell itself, with a null blocker, and for each blocker on it.
    virtual bool IsBlocked(AINavCell* cell, cAIBlocker* blocker) = 0;
    cAIAgent* GetParent() const { return m_pParent; }  // whose it is, or null

protected:
    cAIAgent* m_pParent;
};

class CFilterCheckBlocker : public cCustomNavFilter {
public:
    bool IsBlocked(AINavCell*, cAIBlocker* blocker) override { return blocker && !blocker->GetAIUnit(); }
};

class CFilterCheckCharacter : public cCustomNavFilter {
public:
    bool IsBlocked(AINavCell*, cAIBlocker* blocker) override { return blocker && blocker->GetAIUnit(); }
};

inline CFilterCheckBlocker sc_blockerCheck;
inline CFilterCheckCharacter sc_characterCheck;

}  // namespace AI
