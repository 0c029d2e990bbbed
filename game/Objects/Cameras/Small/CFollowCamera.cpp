/*
 * Glides towards a place behind and above the first tracked thing and looks past it. The camera
 * stays as it is when nothing is tracked, or when the first entry has neither a position nor a
 * direction.
 */
#include "game/Objects/Cameras/Small/CFollowCamera.h"

#include "game/Objects/Cameras/CameraTime.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"

namespace Camera {

const RWS::ClassId CFollowCamera::kClassId = RWS::CClassFactory::Registrar<CFollowCamera>("CFollowCamera");

const RWS::AttributeTable<CFollowCamera> CFollowCamera::kAttributes = {
    {0, &CFollowCamera::m_FollowDistance},
    {1, &CFollowCamera::m_FollowHeight},
    {2, &CFollowCamera::m_LookaheadDistance},
    {3, &CFollowCamera::m_SmoothFactor},
};

void CFollowCamera::GetTargetInfo(float& distance, float& height) const {
    distance = m_FollowDistance;
    height = m_FollowHeight;
}

void CFollowCamera::UpdatePosAndOri(float dt, const TrackingList& tracked) {
    if (tracked.empty() || !(tracked.front().flags & (eTracking_Position | eTracking_Direction))) return;
    const NVec3 target = tracked.front().pos, ahead = tracked.front().dir;
    // With the default values, a target at the origin that faces +z gives (0, 2, -5), and the look
    // goes to (0, 0, 2).
    const NVec3 desired = target + GLOBAL_UP_VECTOR * m_FollowHeight - ahead * m_FollowDistance;
    const NVec3 position = Glide(GetNVecPos(), desired, m_SmoothFactor, dt);
    // The look starts from the position just reached, not the desired one, so the aim holds while
    // the camera lags.
    Stand(position, target + ahead * m_LookaheadDistance - position);
}

}  // namespace Camera
