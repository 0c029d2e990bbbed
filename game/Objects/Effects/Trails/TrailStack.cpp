/*
 * Gives each key fixed slices of one vertex pool and fills the keys as a ring. m_head is the slot
 * to be written next, so the newest key lies just before it.
 */
#include "game/Objects/Effects/Trails/TrailStack.h"

#include <algorithm>

namespace Effects {

TrailStack::TrailStack(int numLocators, int stackSize)
    : STACK_SIZE(stackSize),
      m_num_locators(numLocators),
      m_Keys(stackSize),
      m_vertex_pool(3 * numLocators * stackSize) {
    for (int i = 0; i < STACK_SIZE; ++i) {
        m_Keys[i].span = m_vertex_pool.data() + i * numLocators;
        // With 2 locators and 4 keys the places fill 0 to 7; key 1 has its tangents at 12 and 14.
        m_Keys[i].span_tangent_in = m_vertex_pool.data() + (STACK_SIZE + 2 * i) * numLocators;
        m_Keys[i].span_tangent_out = m_Keys[i].span_tangent_in + numLocators;
    }
}

TrailKey* TrailStack::Add(const RwV3d* positions, float time, float intensity) {
    TrailKey& key = m_Keys[m_head];
    std::copy_n(positions, m_num_locators, key.span);
    key.intensity = std::clamp(intensity, 0.0f, 1.0f);
    key.time = time;
    m_head = (m_head + 1) % STACK_SIZE;
    m_size = std::min(m_size + 1, STACK_SIZE);
    return &key;
}

TrailKey* TrailStack::GetKey(int index) {
    const int age = std::max(0, std::min(index, m_size - 1));
    // Adding STACK_SIZE keeps the remainder from being negative: of 4 slots, head 0 and age 0 give
    // slot 3.
    return &m_Keys[(m_head - 1 - age + STACK_SIZE) % STACK_SIZE];
}

}  // namespace Effects
