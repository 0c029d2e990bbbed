// For tests without the main loop: the AI's manager exists as long as one of these does.
#pragma once

#include "game/AI/Manager.h"

class WithAIManager {
public:
    WithAIManager() : m_shares(s_users > 0 || !AI::Manager::Exists()) {
        if (m_shares && s_users++ == 0) AI::Manager::Create();
    }
    WithAIManager(const WithAIManager&) = delete;
    ~WithAIManager() {
        if (m_shares && --s_users == 0) AI::Manager::Destroy();
    }

private:
    static inline int s_users = 0;
    bool m_shares;  // else the manager is the main loop's
};
