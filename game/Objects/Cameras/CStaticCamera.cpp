/*
 * Turns a camera that keeps its place after the first tracked thing. Each update derives a target
 * from the tracked position, lets a lagged point run after it, and takes the look direction from
 * that point, as the mode and the forced look demand. Directions and tilt are measured from
 * m_BaseMatrix. Being placed or selected sets m_FirstRun, which makes the next update start
 * without lag.
 */
#include "game/Objects/Cameras/CStaticCamera.h"

#include "game/Objects/Cameras/Aiming.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/toolkits/math/MathUtils.h"

namespace Camera {

const RWS::ClassId CStaticCamera::kClassId = RWS::CClassFactory::Registrar<CStaticCamera>("CStaticCamera");

const RWS::AttributeTable<CStaticCamera> CStaticCamera::kAttributes = {
    {0, &CStaticCamera::m_TargetHeight},
    {1, &CStaticCamera::m_LagTarget},
    {2, &CStaticCamera::m_LagTargetDistanceMod},
    {3, &CStaticCamera::m_LookAtMode},
    {4, [](CStaticCamera& self, const auto& command) { self.SetMaximumTilt(command.GetAs_float()); }},
    {5, &CStaticCamera::m_TargetLookAhead},
    {6, &CStaticCamera::m_EnableLookAhead},
    {8, &CStaticCamera::m_PushAwayDistance},
};

CStaticCamera::CStaticCamera(const RWS::CAttributePacket& packet) : Entity(packet, true) {
    constexpr float kNearlyUpright = 89;
    SetMaximumTilt(kNearlyUpright);
}

void CStaticCamera::HandleAttributes(const RWS::CAttributePacket& packet) {
    Entity::HandleAttributes(packet);
    // Without this check a packet that doesn't place the camera would make its present matrix,
    // perhaps turned after a target, the new base.
    if (!PacketPlaces(packet)) return;
    GetMatrix(&m_BaseMatrix);
    m_FirstRun = true;
}

void CStaticCamera::SetMaximumTilt(float degrees) { m_MaximumYTilt = RWS::Utils::DegToRad(degrees); }

void CStaticCamera::HandleEvents(RWS::CMsg& msg) {
    CBaseCamera::HandleEvents(msg);
    if (msg == m_Msg_Selected) m_FirstRun = true;
}

void CStaticCamera::GetTargetInfo(float& distance, float& height) const {
    distance = (m_TargetPos - GetNVecPos()).Length();
    height = m_TargetHeight;
}

void CStaticCamera::UpdatePosAndOri(float dt, const TrackingList& tracked) {
    // A step of 0 gets through only while m_FirstRun is set, which FollowTarget clears: a newly
    // selected camera is placed once, and then a paused game leaves it alone.
    if (tracked.empty() || !(tracked.front().flags & eTracking_Position) || (dt == 0 && !m_FirstRun)) return;
    const StTrackingDetails& first = tracked.front();
    m_TargetPos = FindTarget(first);
    FollowTarget(dt);

    int mode = m_LookAtMode >= kFreeLook && m_LookAtMode <= kPanOnly ? m_LookAtMode : kFixed;
    const float force = GetForcedLook(first);
    if (force == 1) mode = kFreeLook;
    // Put back in each fixed update, since an earlier forced look may have left the camera turned.
    if (mode == kFixed) SetMatrix(&m_BaseMatrix);
    if (mode == kFixed && force == 0) return;
    NVec3 look = GetLookDirection(mode);
    // A force of 0.25 goes a quarter of the way from the mode's direction to the free look. At 1
    // the mode is already kFreeLook, and this adds nothing.
    if (force != 0) look += (GetLookDirection(kFreeLook) - look) * force;
    Stand(GetNVecPos(), look, m_BaseMatrix.up);
}

NVec3 CStaticCamera::FindTarget(const StTrackingDetails& tracked) const {
    NVec3 target = tracked.pos;
    if (m_EnableLookAhead && (tracked.flags & eTracking_Direction)) target += NVec3(tracked.dir) * m_TargetLookAhead;
    target.y += m_OverrideTargetHeight ? m_OverrideHeightOffset : m_TargetHeight;
    return PushAway(target, m_BaseMatrix.pos, m_PushAwayDistance);
}

void CStaticCamera::FollowTarget(float dt) {
    constexpr float kLagDistanceCap = 0.5f;
    constexpr float kPace = 0.5f;  // its lag is tuned for a clock that runs half as fast
    if (std::exchange(m_FirstRun, false)) m_LaggedObjectPos = m_TargetPos;
    const NVec3 way = m_TargetPos - m_LaggedObjectPos;
    // With look-ahead on, a target 3 away counts as 0.5 when the lag is worked out, while the way
    // itself stays uncapped.
    const float distance = m_EnableLookAhead ? std::fmin(way.Length(), kLagDistanceCap) : way.Length();
    m_LaggedObjectPos += way * LagShare(m_LagTarget, m_LagTargetDistanceMod, distance, kPace * dt);
}

NVec3 CStaticCamera::GetLookDirection(int mode) const {
    if (mode == kFixed) return m_BaseMatrix.at;
    const NVec3 way = m_LaggedObjectPos - m_BaseMatrix.pos;
    if (mode == kPanOnly) return DirectionAcross(way, m_BaseMatrix.up);
    return LimitTilt(mode == kTiltOnly ? DirectionAcross(way, m_BaseMatrix.right) : way, m_BaseMatrix.up,
                     m_MaximumYTilt);
}

}  // namespace Camera
