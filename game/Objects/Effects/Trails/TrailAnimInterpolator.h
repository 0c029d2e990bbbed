// Plays a trail's own animation, once: it stands still at either end. The animation stays the caller's.
#pragma once

#include "libs/Quorve/Graphics/EffectClumps/BravelTrailKeyFrame.h"

namespace Effects {

class TrailAnimInterpolator {
public:
    explicit TrailAnimInterpolator(RtAnimAnimation* animation);
    ~TrailAnimInterpolator() { RtAnimInterpolatorDestroy(m_Interpolator); }
    TrailAnimInterpolator(const TrailAnimInterpolator&) = delete;
    TrailAnimInterpolator& operator=(const TrailAnimInterpolator&) = delete;

    void AddTime(float seconds) { SetTime(m_CurrentTime + seconds); }
    void SubTime(float seconds) { SetTime(m_CurrentTime - seconds); }
    void SetTime(float seconds);
    float GetIntensityValue() const { return m_Data.intensity; }
    float GetLengthValue() const { return m_Data.length; }

private:
    float m_CurrentTime = 0;
    RtAnimInterpolator* m_Interpolator;
    BravelTrailValues m_Data;
};

}  // namespace Effects
