// A zoom onto the selected camera's target, and back. It narrows that camera's own view and lowers its aim.
#pragma once

#include "game/Objects/Cameras/Director/SmoothTimer.h"

namespace Camera {

class CBaseCamera;
struct TargetZoomParameters;

class TargetZoomData : SmoothTimer {
public:
    // Null parameters: the defaults.
    void ZoomIn(CBaseCamera& camera, const TargetZoomParameters* parameters);
    void ZoomBack(CBaseCamera& camera, const TargetZoomParameters* parameters);
    void Update(CBaseCamera& camera, float dt);
    void Cancel(CBaseCamera& camera);  // leaves it as it was before

private:
    bool m_Zooming = false;
    float m_TargetFOV = 0, m_SourceFOV = 0, m_DefaultFOV = 0;  // degrees
    float m_TargetHeight = 0;
};

}  // namespace Camera
