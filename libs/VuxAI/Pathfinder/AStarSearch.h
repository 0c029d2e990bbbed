// An A* search that goes one step at a time.
//
// The State is a place: it knows its successors, their costs, and the pool that all searches of its kind take their
// nodes from. So one large search can make another run out of memory. Equal ways are decided by the heap's order.
#pragma once

#include <algorithm>
#include <utility>
#include <vector>

#include "game/System/Core/Debug.h"
#include "game/System/Core/DebugUtils/DebugLib.h"
#include "libs/VuxAI/AICommon/DebugAddress.h"
#include "libs/VuxAI/Pathfinder/AStarNode.h"

namespace AI {

// Call SetStartAndGoalStates, then SearchStep until it returns something other than
// SEARCH_STATE_SEARCHING. After a success, GetSolutionStart and GetSolutionNext walk the way until
// they return null. While searching, a node waits on the open list, is being expanded as m_Active,
// or is done and on the closed list; parent pointers lead back to the start. After a success only
// the solution is left, chained from m_Start by child pointers. The returned states live in the
// nodes, so they are gone after Cleanup or a new start.
template <class State, class UserData, class Filter>
class AStarSearch final {
public:
    using Node = AStarNode<State>;

    // The pool bounds the nodes; the number only says how much room the lists get at once.
    explicit AStarSearch(unsigned maxNodes) {
        m_OpenList.reserve(maxNodes);
        m_ClosedList.reserve(maxNodes);
    }
    // A copy would hold the same nodes and free them a second time.
    AStarSearch(const AStarSearch&) = delete;
    AStarSearch& operator=(const AStarSearch&) = delete;
    ~AStarSearch() {
        Cleanup();
        RWS_ASSERT(m_AllocateNodeCount == 0, "Nodes not freed!");
    }

    bool SetStartAndGoalStates(const State& start, const State& goal, UserData* userData, Filter* filter);
    SearchState SearchStep();
    bool AddSuccessor(const State& state);  // for State::GetSuccessors; false when the pool is empty

    // Null at the end.
    State* GetSolutionStart() { return MoveCursor(m_Start); }
    State* GetSolutionNext() { return MoveCursor(m_CurrentSolutionNode ? m_CurrentSolutionNode->child : nullptr); }
    void Cleanup();  // frees all nodes, also the solution

    UserData* GetUserData() const { return mp_userData; }
    Filter* GetCustomFilter() const { return mp_customFilter; }
    void AStarDebugDump() const;

private:
    using Nodes = std::vector<Node*>;
    // Larger than the pools of both the cell search (2048) and the portal search (256), so a way
    // with more links than this must run in a circle.
    static constexpr int kLongestSolution = 10000;
    // The standard heap functions put the greatest element first. With the comparison turned
    // round, that is the node with the lowest f.
    static constexpr auto IsWorse = [](const Node* a, const Node* b) { return a->f > b->f; };

    static typename Nodes::iterator Find(Nodes& nodes, const State& state) {
        return std::ranges::find_if(nodes, [&](const Node* node) { return node->m_UserState.IsSameState(state); });
    }
    State* MoveCursor(Node* node) {
        m_CurrentSolutionNode = node;
        return node ? &node->m_UserState : nullptr;
    }
    Node* AllocNode(const State& state);
    void FreeNode(Node* node);
    void FreeUnusedNodes();
    void Open(Node* node, Node* parent, float cost);
    void Consider(Node* successor);
    void Replace(Nodes& nodes, typename Nodes::iterator old, Node* cheaper);
    SearchState LinkSolution();
    SearchState GiveUp(SearchState reason) {
        Cleanup();
        return m_State = reason;
    }

    Nodes m_OpenList;  // a heap
    Nodes m_ClosedList, m_Successors;
    SearchState m_State = SEARCH_STATE_NOT_INITIALISED;
    int m_Steps = 0;
    // During the search m_Goal is on no list and only serves for comparing and estimating.
    // LinkSolution makes it the last node of the way.
    Node *m_Start = nullptr, *m_Goal = nullptr;
    Node* m_Active = nullptr;  // being expanded, and on neither list
    Node* m_CurrentSolutionNode = nullptr;
    int m_AllocateNodeCount = 0;
    UserData* mp_userData = nullptr;
    Filter* mp_customFilter = nullptr;
};

template <class State, class UserData, class Filter>
bool AStarSearch<State, UserData, Filter>::SetStartAndGoalStates(const State& start, const State& goal,
                                                                 UserData* userData, Filter* filter) {
    // Returns the nodes of an earlier search to the pool, so one object can search again and
    // again.
    Cleanup();
    mp_userData = userData;
    mp_customFilter = filter;
    m_Steps = 0;
    m_Start = AllocNode(start);
    m_Goal = AllocNode(goal);
    // One of the two may have been allocated; GiveUp frees it.
    if (!m_Start || !m_Goal) {
        GiveUp(SEARCH_STATE_OUT_OF_MEMORY);
        return false;
    }
    m_State = SEARCH_STATE_SEARCHING;
    Open(m_Start, nullptr, 0);
    return true;
}

template <class State, class UserData, class Filter>
SearchState AStarSearch<State, UserData, Filter>::SearchStep() {
    RWS_ASSERT(m_State > SEARCH_STATE_NOT_INITIALISED && m_State < SEARCH_STATE_INVALID,
               "(m_State > SEARCH_STATE_NOT_INITIALISED) && (m_State < SEARCH_STATE_INVALID)");
    // A search that has ended just repeats its result, so further calls do no harm to the
    // solution.
    if (m_State != SEARCH_STATE_SEARCHING) return m_State;
    if (m_OpenList.empty()) return GiveUp(SEARCH_STATE_FAILED);

    ++m_Steps;
    std::pop_heap(m_OpenList.begin(), m_OpenList.end(), IsWorse);
    m_Active = m_OpenList.back();
    m_OpenList.pop_back();
    // Tested when the node is taken out, not when it is found, so a cheaper way to the goal that
    // turns up while it waits on the open list still counts.
    if (m_Active->m_UserState.IsGoal(m_Goal->m_UserState)) return m_State = LinkSolution();

    m_Successors.clear();
    // The state calls AddSuccessor for each place it can reach, and gets its parent's state so
    // that it can leave out the way back. False means that the pool ran dry. The successors made
    // so far are on neither list, where Cleanup wouldn't find them, so they are freed here first.
    if (!m_Active->m_UserState.GetSuccessors(this, m_Active->parent ? &m_Active->parent->m_UserState : nullptr)) {
        for (Node* successor : m_Successors) FreeNode(successor);
        m_Successors.clear();
        return GiveUp(SEARCH_STATE_OUT_OF_MEMORY);
    }
    for (Node* successor : m_Successors) Consider(successor);
    m_ClosedList.push_back(m_Active);
    m_Active = nullptr;
    return m_State;
}

template <class State, class UserData, class Filter>
bool AStarSearch<State, UserData, Filter>::AddSuccessor(const State& state) {
    Node* node = AllocNode(state);
    if (node) m_Successors.push_back(node);
    return node != nullptr;
}

template <class State, class UserData, class Filter>
void AStarSearch<State, UserData, Filter>::Open(Node* node, Node* parent, float cost) {
    node->parent = parent;
    node->g = cost;
    node->h = node->m_UserState.GoalDistanceEstimate(m_Goal->m_UserState);
    node->f = node->g + node->h;
    // push_heap needs all but the last element to be a heap already.
    m_OpenList.push_back(node);
    std::push_heap(m_OpenList.begin(), m_OpenList.end(), IsWorse);
}

// Keeps it when it is the cheapest way to its place so far.
template <class State, class UserData, class Filter>
void AStarSearch<State, UserData, Filter>::Consider(Node* successor) {
    State& state = successor->m_UserState;
    const float cost = m_Active->g + m_Active->m_UserState.GetCost(state);
    const auto open = Find(m_OpenList, state);
    // On a tie the older node stays: a second way of cost 7 to a place with g = 7 is dropped, one
    // of cost 6 replaces it. As costs aren't negative, nothing undercuts the start, whose g is 0.
    if (open != m_OpenList.end() && !(cost < (*open)->g)) return FreeNode(successor);
    const auto closed = Find(m_ClosedList, state);
    if (closed != m_ClosedList.end() && !(cost < (*closed)->g)) return FreeNode(successor);

    // Even a closed place can be reached more cheaply later, because the estimate may be too high.
    // Its node is then replaced and the place opened again. This erases only from the closed list,
    // so the iterator into the open list stays valid.
    if (closed != m_ClosedList.end()) Replace(m_ClosedList, closed, successor);
    if (open != m_OpenList.end()) {
        Replace(m_OpenList, open, successor);
        // Erasing from the middle breaks the heap's order, which Open relies on next.
        std::make_heap(m_OpenList.begin(), m_OpenList.end(), IsWorse);
    }
    Open(successor, m_Active, cost);
    state.SetFGH(this, successor->f, successor->g, successor->h);
}

// What was reached from the old node is now reached from the new one: a way mustn't leave out a place. An open node has
// such heirs, too, when it has replaced a closed one.
template <class State, class UserData, class Filter>
void AStarSearch<State, UserData, Filter>::Replace(Nodes& nodes, typename Nodes::iterator old, Node* cheaper) {
    for (Nodes* list : {&m_OpenList, &m_ClosedList}) {
        for (Node* node : *list) {
            // Only the parent changes. The heirs keep their g and f until their place is reached
            // again at a lower cost.
            if (node->parent == *old) node->parent = cheaper;
        }
    }
    // The node must be freed before the erase, which invalidates the iterator that leads to it.
    FreeNode(*old);
    nodes.erase(old);
}

// The goal's node takes the place of the active one.
template <class State, class UserData, class Filter>
SearchState AStarSearch<State, UserData, Filter>::LinkSolution() {
    // The way thus ends with the goal state as it was given, even where IsGoal accepts a different
    // state. If the start already satisfies IsGoal, its parent is null, no link is made, and the
    // solution is the start alone.
    m_Goal->parent = m_Active->parent;
    if (m_Active != m_Start) FreeNode(m_Active);
    int links = 0;
    for (Node* node = m_Goal; node != m_Start && node->parent; node = node->parent) {
        // The nodes stay allocated after a loop, so that AStarDebugDump can still show them; the
        // next Cleanup frees them.
        if (++links > kLongestSolution) return SEARCH_STATE_LOOP;
        node->parent->child = node;
    }
    // By now the nodes on the way have a child, which spares them. The goal has none, but is on no
    // list.
    FreeUnusedNodes();
    return SEARCH_STATE_SUCCEEDED;
}

template <class State, class UserData, class Filter>
AStarNode<State>* AStarSearch<State, UserData, Filter>::AllocNode(const State& state) {
    Node* node = State::GetFreeList().Alloc();
    if (!node) return nullptr;
    *node = {.m_UserState = state};
    ++m_AllocateNodeCount;
    return node;
}

template <class State, class UserData, class Filter>
void AStarSearch<State, UserData, Filter>::FreeNode(Node* node) {
    // Clearing these pointers keeps Cleanup from freeing a node twice when it is, for example,
    // both on a list and the start.
    for (Node** known : {&m_Start, &m_Goal, &m_Active}) {
        if (*known == node) *known = nullptr;
    }
    State::GetFreeList().Free(node);
    --m_AllocateNodeCount;
}

template <class State, class UserData, class Filter>
void AStarSearch<State, UserData, Filter>::FreeUnusedNodes() {
    for (Nodes* list : {&m_OpenList, &m_ClosedList}) {
        for (Node* node : *list) {
            if (!node->child) FreeNode(node);
        }
        list->clear();
    }
}

template <class State, class UserData, class Filter>
void AStarSearch<State, UserData, Filter>::Cleanup() {
    // Nodes that are still listed belong to no solution, also those of a loop.
    for (Nodes* list : {&m_OpenList, &m_ClosedList}) {
        for (Node* node : *list) node->child = nullptr;
    }
    FreeUnusedNodes();
    // The exchange steps on to the child before the node is freed. After a success this chain ends
    // with the goal, and FreeNode clears m_Goal, so the next line doesn't free it again.
    for (Node* node = m_Start; node;) FreeNode(std::exchange(node, node->child));
    if (m_Goal) FreeNode(m_Goal);
    if (m_Active) FreeNode(m_Active);
    m_CurrentSolutionNode = nullptr;
}

template <class State, class UserData, class Filter>
void AStarSearch<State, UserData, Filter>::AStarDebugDump() const {
    using DebugLib::LogTTY;
    const auto dumpNode = [](const Node* node) {
        if (!node) return;
        LogTTY("Node (0x%X): Parent=0x%X; Child=0x%X; g=%f, h=%f, f=%f\n", DebugAddress(node),
               DebugAddress(node->parent), DebugAddress(node->child), node->g, node->h, node->f);
        node->m_UserState.DebugDump();
    };
    const auto dumpList = [&](const char* name, const Nodes& nodes) {
        LogTTY("\n%s List: (%d elements)\n", name, static_cast<int>(nodes.size()));
        std::ranges::for_each(nodes, dumpNode);
    };
    LogTTY("\nA* Debug Dump: Current Steps=%d, Allocated Nodes=%d\n", m_Steps, m_AllocateNodeCount);
    LogTTY("User State:\n");
    if (mp_userData) State::DebugDump(*mp_userData);
    LogTTY("Start:\n");
    dumpNode(m_Start);
    LogTTY("Goal:\n");
    dumpNode(m_Goal);
    dumpList("Open", m_OpenList);
    dumpList("Closed", m_ClosedList);
    dumpList("Successors", m_Successors);
    LogTTY("%s", m_State == SEARCH_STATE_LOOP ? "\nLoop Detected:\n" : "\nSolution:\n");
    const Node* node = m_Goal;
    // Walks backwards from the goal. The count of allocated nodes bounds it, so it ends in a loop,
    // too.
    for (int left = m_AllocateNodeCount; node && left > 0; --left, node = node->parent) dumpNode(node);
}

}  // namespace AI
