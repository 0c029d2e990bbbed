/*
 * Drives a camera's field of view and the height of its aim through a zoom. ZoomIn and ZoomBack
 * set a source and a goal and start the inherited clock, and Update applies both values at each
 * step. The way in has no end of its own and holds its view, while the way back finishes through
 * Cancel.
 */
#include "game/Objects/Cameras/Director/TargetZoomData.h"

#include "game/Objects/Cameras/CBaseCamera.h"
#include "game/Objects/Cameras/CameraMsgs.h"
#include "game/System/toolkits/math/MathUtils.h"

namespace Camera {

static TargetZoomParameters OrDefaults(const TargetZoomParameters* parameters) {
    if (parameters) return *parameters;
    RWS_WARNING("No Parameters passed in target zoom message, using defaults");
    return {};
}

void TargetZoomData::ZoomIn(CBaseCamera& camera, const TargetZoomParameters* parameters) {
    constexpr float kFramedSize = 1.25f * 2.6666667f;  // metres: a figure with room around it
    float distance, height;
    camera.GetTargetInfo(distance, height);
    if (distance == 0) return;
    const TargetZoomParameters zoom = OrDefaults(parameters);
    m_SourceFOV = camera.GetFOV();
    // A second zoom may start while the view is already narrowed, and that must not become the
    // view to return to.
    if (!m_Zooming) m_DefaultFOV = m_SourceFOV;
    // The angle whose tangent is size over distance, turned into degrees: a share of 0.5 at 10
    // metres gives atan(0.1667), about 9.5 degrees.
    m_TargetFOV = std::atan(kFramedSize * zoom.PercentageHeight / distance) / RWS::Utils::DegToRad(1);
    m_TargetHeight = zoom.OptionalTargetHeight > 0 ? zoom.OptionalTargetHeight : height;
    m_Zooming = true;
    Start(zoom.ZoomDuration);
}

void TargetZoomData::ZoomBack(CBaseCamera& camera, const TargetZoomParameters* parameters) {
    if (!m_Zooming) return;
    m_SourceFOV = camera.GetFOV();
    m_TargetFOV = m_DefaultFOV;
    Start(OrDefaults(parameters).ZoomDuration);
}

void TargetZoomData::Update(CBaseCamera& camera, float dt) {
    constexpr float kLowered = 0.75f * 0.75f;  // of the height that the camera aims at
    if (!m_Zooming) return;
    const bool returning = m_TargetFOV == m_DefaultFOV;
    UpdateTime(dt);
    if (returning && m_t == 1) return Cancel(camera);
    camera.SetFOV(RWS::Utils::Lerp(m_t, m_SourceFOV, m_TargetFOV));
    // Taken from the even clock, so the aim moves fastest at the start in both directions.
    // Halfway, left is 0.25: the height's factor is about 0.67 on the way in and 0.89 on the way
    // back.
    const float left = (1 - m_Delta) * (1 - m_Delta);
    camera.SetTargetHeightOverride(true,
                                   m_TargetHeight * RWS::Utils::Lerp(returning ? left : 1 - left, 1.0f, kLowered));
}

void TargetZoomData::Cancel(CBaseCamera& camera) {
    if (!std::exchange(m_Zooming, false)) return;
    camera.SetFOV(m_DefaultFOV);
    camera.SetTargetHeightOverride(false, 0);
}

}  // namespace Camera
