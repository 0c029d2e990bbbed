/*
 * Follows a tracked object with a camera that is held to a plane, a polygon or a spline. Each
 * update finds the target and then takes the position through three stages: the literal one, one
 * limited in speed, and the one that is shown. A lock may hold the camera at its initial place
 * until the target is far enough away. m_FirstRun makes the stages jump instead of glide, and Show
 * clears it at the end of the update. The order in Follow matters, since each step reads what the
 * one before has written.
 */
#include "game/Objects/Cameras/GRConstraint/CGRConstraintCamera.h"

#include <algorithm>

#include "game/Objects/Cameras/Aiming.h"
#include "game/Objects/Cameras/CameraTime.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/QuorveFrameWork/Resources/CResourceManager.h"
#include "game/System/Core/DebugChannels.h"
#include "game/System/Types/PolygonArea.h"
#include "game/System/toolkits/math/MathUtils.h"

namespace Camera {

// One reader for each field named as the template argument. The level gives degrees and the fields
// hold radians: 15 becomes about 0.262.
template <float CGRConstraintCamera::*radians>
void CGRConstraintCamera::ReadDegrees(const RWS::CAttributeCommand& command) {
    this->*radians = RWS::Utils::DegToRad(command.GetAs_float());
}

const RWS::ClassId CGRConstraintCamera::kClassId =
    RWS::CClassFactory::Registrar<CGRConstraintCamera>("CGRConstraintCamera");

const RWS::AttributeTable<CGRConstraintCamera> CGRConstraintCamera::kAttributes = {
    {0, &CGRConstraintCamera::m_DistanceMax},
    {1, &CGRConstraintCamera::m_TargetHeight},
    {2, &CGRConstraintCamera::m_MaxMovement},
    {5, &CGRConstraintCamera::m_ReInitOnEnable},
    {6, &CGRConstraintCamera::m_LockAtInitial},
    {7, &CGRConstraintCamera::m_ResetWhenLockedAndTargetIsFacing},
    {8, &CGRConstraintCamera::ReadLockThreshold},
    {9, &CGRConstraintCamera::ReadDegrees<&CGRConstraintCamera::m_LockMaximumYTilt>},
    {10, &CGRConstraintCamera::m_LagCamera},
    {11, &CGRConstraintCamera::m_LagTarget},
    {12, &CGRConstraintCamera::m_LagTargetDistanceMod},
    {13, &CGRConstraintCamera::m_HeightTarget},
    {14, &CGRConstraintCamera::m_HeightMax},
    {15, &CGRConstraintCamera::m_MaxCompression},
    {16, &CGRConstraintCamera::m_SplineNoPushForward},
    {17, &CGRConstraintCamera::m_LookAtMode},
    {18, &CGRConstraintCamera::ReadDegrees<&CGRConstraintCamera::m_BasicMaximumYTilt>},
    {19, &CGRConstraintCamera::m_Debug_ShowConstraint},
    {20, &CGRConstraintCamera::m_Debug_ShowCamera},
    {21, &CGRConstraintCamera::m_FakeHeight},
    {22, &CGRConstraintCamera::m_Catchup_TargetSpeed_Min},
    {23, &CGRConstraintCamera::m_Catchup_TargetSpeed_Max},
    {24, &CGRConstraintCamera::m_Catchup_Speed},
    {25, &CGRConstraintCamera::m_TargetLookAhead},
    {26, &CGRConstraintCamera::m_EnableLookAhead},
    {27, &CGRConstraintCamera::m_LagDistanceCap},
    {28, &CGRConstraintCamera::m_PushAwayDistance},
    {29, &CGRConstraintCamera::m_EnableResetBehind},
    {30, &CGRConstraintCamera::m_LoopedSpline},
    {31, &CGRConstraintCamera::m_ResetDistance},
    {32, &CGRConstraintCamera::m_LockEnableLeapForward},
    {33, &CGRConstraintCamera::m_LockMaxDistToPlayer},
    {34, &CGRConstraintCamera::m_LockLeapForward},
};

CGRConstraintCamera::CGRConstraintCamera(const RWS::CAttributePacket& packet) : CBaseCamera(packet, true) {
    // Indexed by m_ConstraintType, so the order must match that of its values.
    constexpr const char* kShapeNames[] = {"plane", "Polygon", "Spline"};
    const RWSGUID* id = FindFirstResource(packet);
    const RWS::CResource* shape = id ? RWS::CResourceManager::FindById(*id) : nullptr;
    // With no resource, or one of another type, m_ConstraintType keeps its initial value.
    if (shape && std::strcmp(shape->GetType(), "rwID_POLYAREA") == 0) {
        PolygonArea::PolygonAreaHandler area;
        area.LoadResource(packet);
        m_ConstraintType = CS_Poly;
        m_PolyArea.Proc_Poly(area.GetData()->vertexlist);
    } else if (shape && std::strcmp(shape->GetType(), "rwID_SPLINE") == 0) {
        m_ConstraintType = CS_Spline;
        m_Spline = FindResource<RpSpline>(packet, "rwID_SPLINE");
    }
    DBG_SECTION(DCS_CAMERA, "ConstraintCamera: Constrained to %s", kShapeNames[m_ConstraintType]);
}

void CGRConstraintCamera::HandleAttributes(const RWS::CAttributePacket& packet) {
    CBaseCamera::HandleAttributes(packet);
    // The base class has read the packet by now, so the matrix is the new place. It becomes the
    // one that Restart returns to.
    if (PacketPlaces(packet)) {
        GetMatrix(&m_BaseMatrix);
        Restart();
    }
    RWS::ReadAttributes(*this, packet, kClassId, kAttributes);
    // The level's value is kept apart from the working one, which a lock replaces and
    // UpdateTiltLimit brings back.
    m_MaximumYTilt = m_BasicMaximumYTilt;
    m_MaxCompression_Internal = m_MaxCompression;
}

void CGRConstraintCamera::ReadLockThreshold(const RWS::CAttributeCommand& command) {
    // A percentage in the level: 80 becomes 0.8, and 150 is held to 1.
    m_LockCompressionThreshold = std::clamp(command.GetAs_float() / 100, 0.0f, 1.0f);
}

void CGRConstraintCamera::PostCreate(const RWS::CAttributePacket* packet) {
    CBaseCamera::PostCreate(packet);
    // Cleared here and not in Select, so a lock that has been lifted doesn't return when the
    // camera is selected again.
    m_FreedFromInitial = false;
    SetUpInitialLock();
}

void CGRConstraintCamera::Select() {
    CBaseCamera::Select();
    // Before the lock is set up, because the lock notes the camera's position as its initial
    // place.
    if (m_ReInitOnEnable) Restart();
    SetUpInitialLock();
}

void CGRConstraintCamera::Restart() {
    SetMatrix(&m_BaseMatrix);
    JumpTo(m_BaseMatrix.pos);
    // The next update takes its positions whole, with no glide from where the camera was before.
    m_FirstRun = true;
}

void CGRConstraintCamera::SetUpInitialLock() {
    if (!m_LockAtInitial || m_FreedFromInitial) return;
    m_CamPos_Initial = m_CamPos_Render;
    m_LockedAtInitial = true;
}

void CGRConstraintCamera::GetTargetInfo(float& distance, float& height) const {
    distance = (m_TargetPos - GetNVecPos()).Length();
    // The natural height, even while an override is active. A zoom that starts during another
    // therefore doesn't lower an already lowered aim.
    height = m_TargetHeight + m_FakeHeight;
}

int CGRConstraintCamera::GetCameraDataSize() const {
    // Only a spline needs its parameter saved. The differing sizes also keep data of the one kind
    // from being loaded into the other.
    return m_ConstraintType == CS_Spline ? sizeof(SavedPlace) : sizeof(SavedPlace::position);
}

const void* CGRConstraintCamera::GetCameraData() {
    // Held in a member because the caller gets a pointer to it; the next call overwrites it.
    m_LoadSaveData = {m_CamPos_Render, m_SplinePos};
    return &m_LoadSaveData;
}

void CGRConstraintCamera::SetCameraData(const void* data, int size) {
    SavedPlace saved{};
    const bool fits = data && size == GetCameraDataSize();
    if (fits) std::memcpy(&saved, data, static_cast<size_t>(size));
    // The short form leaves splinePos at 0, so one test serves both. A single value that is
    // infinite or not a number spoils the whole sum.
    const bool valid = fits && std::isfinite(NVec3(saved.position).Length() + saved.splinePos);
    RWS_ASSERT(valid, "Invalid data passed to Spline Constraint cam. (Load/Save)");
    if (!valid) return;
    JumpTo(saved.position);
    if (m_ConstraintType == CS_Spline) Setm_SplinePos(saved.splinePos);
}

void CGRConstraintCamera::UpdatePosAndOri(float dt, const TrackingList& tracked) {
    // Only the first tracked object counts. While time stands still nothing moves, except on a
    // first run, which jumps and needs no time.
    if (!tracked.empty() && (tracked.front().flags & eTracking_Position) && (dt > 0 || m_FirstRun)) {
        Follow(dt, tracked.front());
    }
    if constexpr (kDeveloper) DebugToolsRender();
}

void CGRConstraintCamera::Follow(float dt, const StTrackingDetails& tracked) {
    const NVec3 target = FindTarget(tracked, m_TargetHeight + m_FakeHeight);
    // Measured against the target of the last update, so it must come before m_TargetPos is
    // written below.
    const float targetSpeed = dt > 0 ? (target - m_TargetPos).Length() / dt : 0;
    // A fast target raises the limit. With target speeds from 4 to 8 and a catch-up speed of 6, a
    // target at 6 adds 3.
    const float speedLimit = m_MaxMovement + RWS::Utils::Clerp(0, m_Catchup_Speed, m_Catchup_TargetSpeed_Min,
                                                               targetSpeed, m_Catchup_TargetSpeed_Max);
    m_LocalDT = dt;
    m_CornerEscapeCoolDown = std::fmax(m_CornerEscapeCoolDown - dt, 0.0f);
    m_TargetPos = PushAway(target, m_CamPos_Literal, m_PushAwayDistance);
    UpdateTiltLimit();
    UpdateLaggedTarget();
    Constrain(speedLimit);
    LimitSpeed(speedLimit, tracked);
    SmoothPosition();
    // After the smoothing, because the lock overwrites what the two later stages have worked out.
    if (m_LockedAtInitial) UpdateLock(tracked);
    Show(tracked);
}

NVec3 CGRConstraintCamera::FindTarget(const StTrackingDetails& tracked, float height) const {
    NVec3 target = tracked.pos;
    if (m_EnableLookAhead && (tracked.flags & eTracking_Direction)) target += NVec3(tracked.dir) * m_TargetLookAhead;
    // The override replaces m_TargetHeight and m_FakeHeight together.
    target.y += m_OverrideTargetHeight ? m_OverrideHeightOffset : height;
    return target;
}

void CGRConstraintCamera::UpdateTiltLimit() {
    constexpr float kMaxYTiltChange = RWS::Utils::DegToRad(15);  // in a second
    // A tenth of a second allows 1.5 degrees.
    const float most = kMaxYTiltChange * m_LocalDT;
    m_MaximumYTilt += std::clamp(m_BasicMaximumYTilt - m_MaximumYTilt, -most, most);
    // The lock's limit holds at once. After the release the steps above lead back from it, so the
    // view doesn't jerk: from 45 to 30 degrees takes a second.
    if (m_LockedAtInitial) m_MaximumYTilt = m_LockMaximumYTilt;
}

void CGRConstraintCamera::UpdateLaggedTarget() {
    // Leaves way at zero, so the first update has no lag.
    if (m_FirstRun) m_LaggedObjectPos = m_TargetPos;
    const NVec3 way = m_TargetPos - m_LaggedObjectPos;
    // The cap limits only the distance that the share is worked out from; way keeps its full
    // length.
    const float distance = m_EnableLookAhead ? std::fmin(way.Length(), m_LagDistanceCap) : way.Length();
    m_LaggedObjectPos += way * LagShare(m_LagTarget, m_LagTargetDistanceMod, distance, m_LocalDT);
}

void CGRConstraintCamera::LimitSpeed(float speedLimit, const StTrackingDetails& tracked) {
    constexpr float kLongestGlide = 100;
    // Over more than 100 metres it jumps. The flag stays set for SmoothPosition too, so the shown
    // position jumps in the same update.
    if ((m_CamPos_Literal - m_CamPos_SpeedLimited).Length() > kLongestGlide) m_FirstRun = true;
    if (m_ConstraintType == CS_Spline && m_LoopedSpline &&
        m_LaggedObjectPos.SquareDistance(m_CamPos_Literal) > m_ResetDistance * m_ResetDistance) {
        ResetBehindTarget(m_LocalDT, &tracked);
    }
    // Measured only now, since the reset above may have moved the literal position.
    const NVec3 way = m_CamPos_Literal - m_CamPos_SpeedLimited;
    const float most = speedLimit * m_LocalDT;
    // With a limit of 6 and a tenth of a second it covers at most 0.6 metres: a way of 2 is cut to
    // that, one of 0.5 is done whole.
    m_CamPos_SpeedLimited += m_FirstRun || way.Length() <= most ? way : Direction(way) * most;
}

// It comes to rest instead of creeping through the last centimetres.
void CGRConstraintCamera::SmoothPosition() {
    constexpr float kNearlyThere = 0.05f, kUpdatesToRest = 5, kRounding = 0.01f;
    const NVec3 way = m_CamPos_SpeedLimited - m_CamPos_Render;
    // Counts by time and not by calls, so the frame rate doesn't decide when it rests. A way of 5
    // centimetres or more sets it back to 0 and the camera moves again.
    m_IdleFrames = !m_FirstRun && way.Length() < kNearlyThere ? m_IdleFrames + Steps(m_LocalDT) : 0;
    // The small allowance lets a sum of fractions that falls just short of 5 still count.
    if (m_IdleFrames + kRounding >= kUpdatesToRest) return;
    m_CamPos_Render += m_FirstRun ? way : way * LagShare(m_LagCamera, m_LocalDT);
}

void CGRConstraintCamera::UpdateLock(const StTrackingDetails& tracked) {
    constexpr float kFacing = -0.2f;
    // Only a polygon's walls keep the literal position from having its full distance at once.
    const bool inPolygon = m_ConstraintType == CS_Poly;
    const float distance = (m_TargetPos - (inPolygon ? m_CamPos_Literal : m_CamPos_Initial)).Length();
    // With a distance of 10 and a threshold of 0.8 it lets go from 8 on. In a polygon the literal
    // position must also lie inside the walls.
    if (distance >= m_DistanceMax * m_LockCompressionThreshold &&
        (!inPolygon || m_PolyArea.IsPointInPoly(m_CamPos_Literal))) {
        DBG_SECTION(DCS_CAMERA, "Unlocking camera");
        m_LockedAtInitial = false;
        // Keeps SetUpInitialLock from locking it again.
        m_FreedFromInitial = true;
    } else {
        const NVec3 ahead = m_BaseMatrix.at;
        // For unit vectors, below -0.2 means that the target's direction is more than about 101
        // degrees off the camera's placed one.
        if (m_ResetWhenLockedAndTargetIsFacing && ahead.DotProduct(tracked.dir) < kFacing) {
            ResetBehindTarget(m_LocalDT, &tracked);
        }
        if (m_LockEnableLeapForward && (m_TargetPos - m_CamPos_Initial).Length() > m_LockMaxDistToPlayer) {
            // Moves only the literal position; the shown one stays at the initial place until the
            // lock is lifted.
            m_CamPos_Literal = m_CamPos_Initial + ahead * m_LockLeapForward;
        }
    }
    // Also in the update that lifts the lock, so the glide begins at the locked place and not with
    // a jump.
    m_CamPos_SpeedLimited = m_CamPos_Render = m_CamPos_Initial;
}

NVec3 CGRConstraintCamera::GetLookDirection(int mode) const {
    const NVec3 way = m_LaggedObjectPos - m_CamPos_Render, up = m_BaseMatrix.up;
    switch (mode) {
        case kFreeLook:
            return LimitTilt(way, up, m_MaximumYTilt);
        case kTiltOnly:
            return LimitTilt(DirectionAcross(way, m_BaseMatrix.right), up, m_MaximumYTilt);
        case kAlongSpline:
            // The tangent has a fixed sense along the spline, so it is turned round when the
            // target lies behind it.
            return way.DotProduct(m_SplineTangent) < 0 ? -m_SplineTangent : m_SplineTangent;
        case kTiltAlongSpline:
            // The axis across both up and the spline takes the place of the camera's right, so it
            // tilts towards the target but doesn't turn off the spline's line.
            return LimitTilt(DirectionAcross(way, up.CrossProduct(m_SplineTangent)), up, m_MaximumYTilt);
        default:
            return m_BaseMatrix.at;
    }
}

void CGRConstraintCamera::Show(const StTrackingDetails& tracked) {
    const float force = GetForcedLook(tracked);
    NVec3 look = GetLookDirection(m_LookAtMode);
    // A force of 0 leaves the mode's own look, 1 gives the free look, and 0.5 the middle of the
    // two.
    if (force != 0) look += (GetLookDirection(kFreeLook) - look) * force;
    Stand(m_CamPos_Render, look, m_BaseMatrix.up);

    // Stand has kept the last good matrix then, and the next update begins anew from it.
    m_FirstRun = !std::isfinite(m_CamPos_Render.Length() + m_CamPos_Literal.Length() + look.Length());
    RWS_ASSERT(!m_FirstRun, "CConstraintCamera:: Camera fails orthonormal test");
    // Puts a finite place back into the positions, or the bad values would carry over into the
    // next update.
    if (m_FirstRun) JumpTo(GetNVecPos());
}

}  // namespace Camera
