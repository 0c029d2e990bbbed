/*
 * Samples a trail's animation at a time held between 0 and its duration, and keeps the values
 * found there for the getters. The constructor seeks to the start, so they can be read before any
 * AddTime.
 */
#include "game/Objects/Effects/Trails/TrailAnimInterpolator.h"

#include <algorithm>

#include "game/System/Core/Debug.h"

namespace Effects {

TrailAnimInterpolator::TrailAnimInterpolator(RtAnimAnimation* animation)
    : m_Interpolator(RtAnimInterpolatorCreate(1, sizeof(BravelTrailInterpFrame))) {
    const bool isTrail = animation && animation->interpInfo->typeID == kBravelTrailKeyFrameScheme;
    RWS_ASSERT(isTrail, "Can only create a trail anim interpolator from a trail animation!");
    if (!isTrail) return;
    const bool isSet = RtAnimInterpolatorSetCurrentAnim(m_Interpolator, animation);
    RWS_ASSERT(isSet, "Failed to set trail anim to trail anim interpolator");
    SetTime(0);
}

void TrailAnimInterpolator::SetTime(float seconds) {
    // True when the constructor turned the animation away; m_Data then stays as it was.
    if (!m_Interpolator->currentAnim) return;
    m_CurrentTime = std::clamp(seconds, 0.0f, m_Interpolator->currentAnim->duration);
    RtAnimInterpolatorSetCurrentTime(m_Interpolator, m_CurrentTime);
    RtAnimKeyFrameApply(m_Interpolator, &m_Data, 0);
}

}  // namespace Effects
