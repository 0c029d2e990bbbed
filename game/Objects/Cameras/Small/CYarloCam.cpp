/*
 * Fixes its directions once in PostCreate, from the placed matrix and the angle; after that the
 * updates only glide the position to a point set back along the placed axis from the first tracked
 * thing.
 */
#include "game/Objects/Cameras/Small/CYarloCam.h"

#include "game/Objects/Cameras/CameraTime.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/toolkits/math/MathUtils.h"

namespace Camera {

const RWS::ClassId CYarloCam::kClassId = RWS::CClassFactory::Registrar<CYarloCam>("CYarloCam");

const RWS::AttributeTable<CYarloCam> CYarloCam::kAttributes = {
    {0, &CYarloCam::m_FollowDistance},
    {1, &CYarloCam::m_FollowHeight},
    {3, &CYarloCam::m_lookaheadAngle},
    {4, &CYarloCam::m_SmoothFactor},
};

// It never shows a model.
void CYarloCam::PostCreate(const RWS::CAttributePacket* packet) {
    CBaseBehaviour::PostCreate(packet);
    const float angle = RWS::Utils::DegToRad(m_lookaheadAngle);
    m_ViewAxis = GetAt();
    // The placed y is dropped and z is tilted by the angle: an axis of (0, 0, 1) at 30 degrees
    // becomes about (0, 0.5, 0.87).
    m_WantedViewAxis = {m_ViewAxis.x, m_ViewAxis.z * std::sin(angle), m_ViewAxis.z * std::cos(angle)};
}

void CYarloCam::UpdatePosAndOri(float dt, const TrackingList& tracked) {
    if (tracked.empty() || !(tracked.front().flags & (eTracking_Position | eTracking_Direction))) return;
    // For an exactly vertical view the world's up lies along the axis, where height would only
    // change the distance. Looking straight down, (0, -1, 0), the height goes along (0, 0, 1)
    // instead.
    const NVec3 up = std::fabs(m_ViewAxis.y) == 1 ? NVec3(0, 0, -m_ViewAxis.y) : GLOBAL_UP_VECTOR;
    const NVec3 desired = NVec3(tracked.front().pos) + up * m_FollowHeight - m_ViewAxis * m_FollowDistance;
    Stand(Glide(GetNVecPos(), desired, m_SmoothFactor, dt), m_WantedViewAxis);
}

}  // namespace Camera
