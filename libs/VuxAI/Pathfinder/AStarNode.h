// One place that a search has come to, and how a search stands.
#pragma once

#include <cstdint>

namespace AI {

enum SearchState : uint32_t {
    SEARCH_STATE_NOT_INITIALISED,
    SEARCH_STATE_SEARCHING,
    SEARCH_STATE_SUCCEEDED,
    SEARCH_STATE_FAILED,
    SEARCH_STATE_OUT_OF_MEMORY,
    SEARCH_STATE_INVALID,  // never set
    SEARCH_STATE_LOOP,     // the way back from the goal doesn't end
};

template <class State>
struct AStarNode {
    AStarNode *parent = nullptr, *child = nullptr;  // only the solution has children
    float g = 0, h = 0, f = 0;                      // the cost so far, the estimate of the rest, and their sum
    State m_UserState;
};

template <class State, class UserData, class Filter>
class AStarSearch;

}  // namespace AI
