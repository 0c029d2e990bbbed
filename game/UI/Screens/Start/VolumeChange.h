// A setting between 0 and 1 as a row of bars: the images PREFIX0, PREFIX1 and so on. The first one is always lit.
#pragma once

#include <string>

struct RwTexture;
namespace Plova {
class UIManager;
}

class VolumeChange {
public:
    void Initialize(const char* prefix, int numBars, RwTexture* lit, RwTexture* unlit, float value);
    void Initialize(float value);

    void UpdateState(float delta);
    void Normalize();        // to the middle of the last lit bar, from where a step of one bar can't miss
    float GetState() const;  // in whole bars

    void UpdateNeeded() { m_update_needed = true; }
    void UpdateBarsVisibility(Plova::UIManager* windows, const char* window);  // when something has changed

private:
    RwTexture *m_buttonOnTexture = nullptr, *m_buttonOffTexture = nullptr;
    std::string m_volBarsString;
    int m_maxNoOfBars = 1;
    float m_state = 0;
    int m_noOfLastBarVisible = 0;
    bool m_update_needed = false;
};
