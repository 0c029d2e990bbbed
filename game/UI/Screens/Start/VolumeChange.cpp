/*
 * Keeps a value as a fraction and derives from it the index of the last lit bar. Each change goes
 * through UpdateState, which marks the textures as outdated only when that index moves;
 * UpdateBarsVisibility then sets them all once.
 */
#include "game/UI/Screens/Start/VolumeChange.h"

#include <algorithm>
#include <utility>

#include "game/System/Core/Debug.h"
#include "game/UI/Plova/UIManager.h"

void VolumeChange::Initialize(const char* prefix, int numBars, RwTexture* lit, RwTexture* unlit, float value) {
    RWS_ASSERT(lit && unlit, "Textures for volume bars do not exist");
    m_volBarsString = prefix;
    m_maxNoOfBars = numBars;
    m_buttonOnTexture = lit;
    m_buttonOffTexture = unlit;
    Initialize(value);
}

void VolumeChange::Initialize(float value) {
    m_state = value;
    UpdateState(0);
}

void VolumeChange::UpdateState(float delta) {
    constexpr float kFull = 0.99f;
    // A full value stays just below 1, so the index stays in the row: ten bars give 9.9, thus bar
    // 9, where 1 would give bar 10.
    m_state = m_state + delta >= 1 ? kFull : std::max(0.0f, m_state + delta);
    const auto last = static_cast<int>(static_cast<float>(m_maxNoOfBars) * m_state);
    if (std::exchange(m_noOfLastBarVisible, last) != last) UpdateNeeded();
}

// With ten bars and bar 3 the last one lit, the state becomes 0.35; a step of 0.1 then lands at
// 0.45, well inside bar 4.
void VolumeChange::Normalize() { m_state = GetState() + 0.5f / static_cast<float>(m_maxNoOfBars); }

float VolumeChange::GetState() const {
    return static_cast<float>(m_noOfLastBarVisible) / static_cast<float>(m_maxNoOfBars);
}

void VolumeChange::UpdateBarsVisibility(Plova::UIManager* windows, const char* window) {
    if (!std::exchange(m_update_needed, false)) return;
    for (int bar = 0; bar < m_maxNoOfBars; ++bar) {
        windows->SetTexture(window, (m_volBarsString + std::to_string(bar)).c_str(),
                            bar > m_noOfLastBarVisible ? m_buttonOffTexture : m_buttonOnTexture);
    }
}
