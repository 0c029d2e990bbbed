// The latest cross-sections of a trail, in a ring: a new one takes the place of the oldest. Keys never move.
#pragma once

#include <vector>

#include "platform/rw/math/RwTypes.h"

namespace Effects {

inline constexpr int kMaxTrailLocators = 8;

// Each array has an entry for every locator.
struct TrailKey {
    RwV3d* span = nullptr;
    float intensity = 0;  // 0 to 1
    float time = 0;       // seconds since the trail began
    RwV3d *span_tangent_in = nullptr, *span_tangent_out = nullptr;
};

class TrailStack {
public:
    TrailStack(int numLocators, int stackSize);
    TrailStack(const TrailStack&) = delete;
    TrailStack& operator=(const TrailStack&) = delete;

    TrailKey* Add(const RwV3d* positions, float time, float intensity);
    TrailKey* GetKey(int index);  // 0 is the newest; beyond the oldest it is the oldest
    int GetLength() const { return m_size; }

private:
    const int STACK_SIZE, m_num_locators;
    std::vector<TrailKey> m_Keys;
    std::vector<RwV3d> m_vertex_pool;  // the positions of all keys, then their tangents
    int m_size = 0, m_head = 0;
};

}  // namespace Effects
