// What developers switch and look at in one character.
#pragma once

#include <cstdint>

namespace Characters {

// Both texts are the graph's.
struct StateEntry {
    const char* state = "";
    const char* transition = "";  // that led there
};

// The last states of a graph, the oldest first.
class StateHistory {
public:
    static constexpr uint32_t kKept = 16;

    void Add(const StateEntry& entry) { m_entries[m_added++ % kKept] = entry; }
    uint32_t size() const { return m_added < kKept ? m_added : kKept; }
    const StateEntry& operator[](uint32_t index) const { return m_entries[(m_added - size() + index) % kKept]; }

private:
    StateEntry m_entries[kKept];
    uint32_t m_added = 0;
};

struct CharacterDebugging {
    static inline bool msbShowHitCounts = false, ms_showDistanceFromCharacter = false;

    bool mDisplayMyKeskDebug = false;
    bool mForceLastInterpUpdate = false;  // the pose stays
    bool mJumpToIdle = false;
    bool mDebugWasActive = false;  // it is counted among those that update
    StateHistory mStateHistory, mAiStateHistory;
};

inline uint32_t g_totalCharacterCount = 0;   // ever made
inline uint32_t g_activeCharacterCount = 0;  // not parked

}  // namespace Characters
