// The blend from a view that stands still to a camera that goes on moving.
#pragma once

#include "game/Objects/Cameras/Director/SmoothTimer.h"
#include "platform/rw/math/RwMatrix.h"

namespace Camera {

class CBaseCamera;

struct TransitionData : SmoothTimer {
    void InitializeTransitionData() { *this = {}; }
    // From this view. One that runs keeps its clock, so that it arrives however often the goal changes.
    void Begin(CBaseCamera* previous, const RwMatrix& matrix, float viewWindow, float seconds);

    RwMatrix Blend(const RwMatrix& goal) const;
    float Blend(float viewWindow) const;

    bool m_Transitioning = false;
    CBaseCamera* m_PrevSelectedCamera = nullptr;

private:
    float GetShare() const { return (m_t - m_startT) / (1 - m_startT); }

    RwMatrix m_PrevCameraMatrix;
    float m_PrevCameraViewWindow = 0;
    float m_startT = 0;  // where the clock stood when the goal last changed
};

}  // namespace Camera
