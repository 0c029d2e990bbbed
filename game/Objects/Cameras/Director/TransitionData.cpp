/*
 * Begin freezes a view, and both Blend functions mix it with the goal they are given, by the same
 * share of the inherited clock.
 */
#include "game/Objects/Cameras/Director/TransitionData.h"

#include "game/System/toolkits/math/MatrixInterpolator.h"

namespace Camera {

void TransitionData::Begin(CBaseCamera* previous, const RwMatrix& matrix, float viewWindow, float seconds) {
    if (!m_Transitioning || m_t >= 1) {
        Start(seconds > 0 ? seconds : 1);
        m_Transitioning = true;
        m_PrevSelectedCamera = previous;
    }
    m_PrevCameraMatrix = matrix;
    m_PrevCameraViewWindow = viewWindow;
    // The share counts from here: begun anew at 0.6, it is 0.5 when the clock shows 0.8. A
    // finished clock was restarted above, so 1 - m_startT isn't 0.
    m_startT = m_t;
}

RwMatrix TransitionData::Blend(const RwMatrix& goal) const {
    RwMatrix result = goal;
    if (m_Transitioning) RWS::Utils::InterpolateMatrices(&result, &m_PrevCameraMatrix, &goal, GetShare());
    return result;
}

float TransitionData::Blend(float viewWindow) const {
    constexpr float kNoWindow = 1e-5f;
    // A view window of practically nothing on either side can't be blended, so the goal's is taken
    // at once.
    if (!m_Transitioning || viewWindow <= kNoWindow || m_PrevCameraViewWindow <= kNoWindow) return viewWindow;
    return m_PrevCameraViewWindow + GetShare() * (viewWindow - m_PrevCameraViewWindow);
}

}  // namespace Camera
