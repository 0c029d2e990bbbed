#include "game/Objects/Cameras/Halvi/CHalviCamera.h"

#include "game/Objects/Cameras/CCameraDirector.h"
#include "game/Objects/Cameras/CameraTime.h"
#include "game/Objects/Cameras/Halvi/HalviProbes.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/toolkits/math/MathUtils.h"
#include "game/System/toolkits/math/MatrixUtils.h"

namespace Camera {

using RWS::Utils::kShortestRange;

void HalviCamState::SetPosition(const NVec3& position) {
    mat.pos = camPos = position;
    RegenerateCamLookAndCamToTarget();
}

void HalviCamState::RegenerateCamLookAndCamToTarget() {
    camToTarget = targetPos - camPos;
    distance = camToTarget.Length();
    camLook = WithLength(camToTarget, 1);
    interp = p_halviCam->GetFollowInterp(distance);
    RWS_ASSERT(!std::isnan(interp), "Interp broken");
}

const RWS::ClassId CHalviCamera::kClassId = RWS::CClassFactory::Registrar<CHalviCamera>("CHalviCamera");

const RWS::AttributeTable<CHalviCamera> CHalviCamera::kAttributes = {
    {0, &CHalviCamera::m_snapTransitionTime},
    {1, &CHalviCamera::m_cameraWallClearance},
    {2, &CHalviCamera::m_minCamDistance},
    {3, &CHalviCamera::m_outerAlphaDistance},
    {4, &CHalviCamera::m_innerAlphaDistance},
    {5, &CHalviCamera::m_maxSnapDelta},
    {6, &CHalviCamera::m_minArcDistance},
    {7, &CHalviCamera::m_settingsTimerMax},
    {8, &CHalviCamera::m_collisionDollyRestoreSpeed},
    {12, [](CHalviCamera& self,
            const auto& command) { self.m_cameraPositionSmoother.SetJumpDistance(command.GetAs_float()); }},
    {13, &CHalviCamera::ReadSmoothPoints},
};

CHalviCamera::CHalviCamera(const RWS::CAttributePacket& packet) : Entity(packet, true) {
    RWS_ASSERT(s_numHalviCameras == 0, "More than one halvi camera, probably an error");
    ++s_numHalviCameras;
    UpdateSettings(0);
    if constexpr (kDeveloper) AddDebugEntries();
}

CHalviCamera::~CHalviCamera() {
    CCameraDirector::Instance()->RemoveCamera(this);
    --s_numHalviCameras;
}

void CHalviCamera::ReadSmoothPoints(const RWS::CAttributeCommand& command) {
    constexpr uint32_t kMostPoints = 1024;
    m_cameraPositionSmoother.SetNumPoints(RWS::Utils::Min(command.GetAs_RwUInt32(), kMostPoints));
}

void CHalviCamera::Select() {
    CBaseCamera::Select();
    BeginBehindHero();
}

// No other camera would make a hero whom this one has faded opaque again.
void CHalviCamera::DeSelect() {
    CBaseCamera::DeSelect();
    if (m_currentTargetAlpha >= 0) SendAlphaUpdateMessage(m_lastDistance);
}

void CHalviCamera::UpdateSettings(float dt) {
    CHalviCamSettings* active = m_Owner ? m_Owner->GetActiveHalviCamSettings() : nullptr;
    if (active && mp_desiredSettings != active) {
        mp_desiredSettings = active;
        m_srcSettings = m_curSettings;
        active->GetSettings(m_dstSettings);
        m_targetSettingName = active->GetName();
        m_settingsTimer = 0;
        m_changingSettings = true;
    }
    if (!m_changingSettings) return;
    m_settingsTimer += dt;
    // The first set of all comes at once: a blend from nothing would begin inside the hero's head.
    if (m_settingsTimer >= m_settingsTimerMax || !m_currentSettingName.Get()) {
        m_curSettings = m_dstSettings;
        m_currentSettingName = std::exchange(m_targetSettingName, "");
        m_changingSettings = false;
        return;
    }
    for (size_t param = 0; param < hcpNum; ++param) {
        m_curSettings[param] =
            RWS::Utils::Lerp(m_settingsTimer / m_settingsTimerMax, m_srcSettings[param], m_dstSettings[param]);
    }
}

float CHalviCamera::GetFollowInterp(float distance) const {
    const float halfBand = GetFollowThreshold();
    if (!(halfBand > 0)) return 1;
    return (halfBand + RWS::Clamp(distance - GetFollowDistance(), -halfBand, halfBand)) / (2 * halfBand);
}

float CHalviCamera::CalculateTargetHeightOffset(float interp) const {
    return std::lerp(GetSetting(hcpNearTargetOffsetY), GetSetting(hcpFarTargetOffsetY), interp);
}

float CHalviCamera::CalculateCameraAngleOffset(float interp) const {
    return std::lerp(GetSetting(hcpNearAngle), GetSetting(hcpFarAngle), interp);
}

void CHalviCamera::UpdatePosAndOri(float dt, const TrackingList& tracked) {
    constexpr float kLeastSpeedToSwing = 0.3f;
    if (tracked.empty()) return;
    UpdateSettings(dt);
    RWS_ASSERT(m_currentSettingName.Get(), "No default camera settings found.");
    const StTrackingDetails& hero = tracked.front();
    if (!m_currentSettingName.Get() || !RWS::Utils::CheckAllFlagsSet(hero.flags, eTracking_Character)) return;
    if ((dt == 0 && !m_instantCameraSnap) || !RwV3dCheckValid(hero.pos)) return;

    HalviCamState state = BeginUpdate(hero, dt);
    RWS_ASSERT(state.camLook.Length() != 0, "Zero look direction in halvicam");
    if (state.camLook.Length() < kShortestRange) return;

    const bool pressed = ReadSnapButton(), snapBegins = pressed || m_instantCameraSnap;
    UpdateCameraSnap(state, pressed);
    m_terrain.UpdateTerrainAngle(state.targetPos, state.camPos, dt);
    UpdateCameraFollowTarget(state);
    ApplyCameraTerrainFollowing2(state);
    const bool maySwing =
        !m_snapInfo.active && !m_snapHeld && !snapBegins && state.targetVelocity.Length() > kLeastSpeedToSwing;
    const bool swung = maySwing && ApplyCollisionCameraArc(state);
    ApplyCollisionDolly(state, !swung);
    FinishUpdate(state);
    if constexpr (kDeveloper) DrawOverlay();
}

HalviCamState CHalviCamera::BeginUpdate(const StTrackingDetails& hero, float dt) {
    constexpr float kAside = 0.1f;
    const NVec3 feet = hero.pos;
    HalviCamState state{this, dt, *GetMatrix(), feet + GLOBAL_UP_VECTOR * m_lastTargetHeight, hero.dir, hero.vel};
    NVec3 position = state.mat.pos;
    if (position.x == feet.x && position.z == feet.z) position.z -= kAside;
    // The height that it looks at depends on the distance, and the distance on that height.
    state.SetPosition(position);
    m_lastTargetHeight = CalculateTargetHeightOffset(state.interp);
    state.targetPos = feet + GLOBAL_UP_VECTOR * m_lastTargetHeight;
    state.RegenerateCamLookAndCamToTarget();
    m_lastDistance = state.distance;
    return state;
}

bool CHalviCamera::ReadSnapButton() {
    RWS::CMsg inquiry(m_msgSnapCamera);
    const bool held = RWS::SendMsg(inquiry) && MsgGetReal(inquiry) > 0.5f;
    return !std::exchange(m_snapHeld, held) && held;
}

// It will look where the hero looks, as steeply as it does now.
void CHalviCamera::SnapCamera(const HalviCamState& state, bool instant) {
    constexpr float kSteepest = 0.999f;
    const float pitch = RWS::Clamp(state.mat.at.y, -kSteepest, kSteepest);
    const RwV3d look = WithLength(Flattened(state.targetLook), std::sqrt(1 - pitch * pitch)) + GLOBAL_UP_VECTOR * pitch;
    RwMatrix end = state.mat;
    SetFacing(&end, &look, nullptr);
    RtQuatConvertFromMatrix(&m_snapInfo.startQuat, &state.mat);
    RtQuatConvertFromMatrix(&m_snapInfo.endQuat, &end);
    m_snapInfo.startDistance = state.distance;
    m_snapInfo.endDistance = GetFollowDistance() + GetFollowThreshold();
    m_snapInfo.timer = instant ? m_snapTransitionTime : 0;
    m_snapInfo.active = true;
    if (!instant) return;
    // The walls of another time and place don't count.
    m_backCollisionDolly = kNoDolly;
    m_currentSwingRate = 0;
}

void CHalviCamera::UpdateCameraSnap(HalviCamState& state, bool pressed) {
    const bool instant = std::exchange(m_instantCameraSnap, false);
    if (instant || pressed) SnapCamera(state, instant);
    if (!m_snapInfo.active) return;
    m_snapInfo.timer += state.dt;
    const bool arrived = HasSnapArrived();
    const float share = arrived ? 1 : std::sqrt(m_snapInfo.timer / m_snapTransitionTime);  // quick at first
    if (arrived) m_snapInfo.active = m_snapHeld;

    float distance = std::lerp(m_snapInfo.startDistance, m_snapInfo.endDistance, share);
    if (!instant) {
        const float most = arrived && m_snapHeld ? 0 : std::fabs(m_maxSnapDelta) * state.dt;
        distance = RWS::Clamp(distance, state.distance - most, state.distance + most);
    }
    const RtQuat turn = RtQuatSlerp(m_snapInfo.startQuat, m_snapInfo.endQuat, share);
    RwMatrix turned;
    RtQuatUnitConvertToMatrix(&turn, &turned);
    state.SetOffset(WithLength(turned.at, -distance));
}

void CHalviCamera::OverrideCameraSnapTargetMatrix(const HalviCamState& state) {
    if (HasSnapArrived()) RtQuatConvertFromMatrix(&m_snapInfo.endQuat, &state.mat);
}

void CHalviCamera::UpdateCameraFollowTarget(HalviCamState& state) const {
    const float halfBand = std::fmax(GetFollowThreshold(), 0.0f);
    const float distance = GetFollowDistance() - halfBand + state.interp * 2 * halfBand;
    // Straight above him there is no side that it is on: then it takes the one behind him.
    for (const NVec3& side : {state.GetOffset(), -state.targetLook, NVec3(0, 0, -1)}) {
        if (Flattened(side).Length() > kShortestRange) return state.SetOffset(WithLength(Flattened(side), distance));
    }
}

void CHalviCamera::ApplyCameraTerrainFollowing2(HalviCamState& state) const {
    if (!CZoneManager::GetInstance()->GetActiveZone()) return;
    state.SetOffset(AddToElevation(state.GetOffset(), m_terrain.GetAngle() + CalculateCameraAngleOffset(state.interp)));
}

// A beam of three rays, a little longer than the way.
bool CHalviCamera::DoCollisionTest(float* fraction, const NVec3& from, const NVec3& to) const {
    constexpr float s_beamWidth = 0.5f, s_beamHeight = 1, kNoHit = -1;
    const NVec3 direction = WithLength(to - from, 1), end = to + direction * m_cameraWallClearance;
    const NVec3 side = WithLength(GLOBAL_UP_VECTOR.CrossProduct(direction), s_beamWidth);
    const NVec3 down = -direction.CrossProduct(side) * s_beamHeight;
    float nearest = kNoHit;
    for (const NVec3& shift : {-side, side, down}) {
        float hit;
        if (!FindCollisionDistance(hit, from + shift, end + shift)) continue;
        if (!fraction) return true;
        if (nearest == kNoHit || hit < nearest) nearest = hit;
    }
    if (fraction) *fraction = nearest;
    return nearest != kNoHit;
}

// 1 or -1 when there is a free place on the way round to the hero's back, else 0.
float CHalviCamera::FindSwingDirection(const HalviCamState& state) const {
    constexpr float kWidestSwing = std::numbers::pi_v<float> / 2;
    constexpr int kSwingTests = 8;
    const float direction =
        state.camLook.CrossProduct(GLOBAL_UP_VECTOR).DotProduct(state.targetLook) > 0 ? 1.0f : -1.0f;
    float angle = direction * kWidestSwing;
    for (int test = 0; test < kSwingTests; ++test, angle /= 2) {
        NVec3 offset = state.GetOffset();
        offset.RotateAboutOriginInXZPlane(angle);
        if (!DoCollisionTest(nullptr, state.targetPos, state.targetPos + offset)) return direction;
    }
    return 0;
}

bool CHalviCamera::ApplyCollisionCameraArc(HalviCamState& state) {
    constexpr float kAcceleration = 0.3f, kDeceleration = 0.6f;  // of the rate, in a second
    constexpr float kMostRate = 0.1f;  // who keeps a pillar behind him would have it whirl ever faster
    if (m_lastDistance < m_minArcDistance) return false;
    const bool blocked =
        state.camLook.DotProduct(state.targetLook) > 0 && DoCollisionTest(nullptr, state.targetPos, state.camPos);
    const float direction = blocked ? FindSwingDirection(state) : 0;
    m_currentSwingRate = blocked && direction == 0 ? 0 : m_currentSwingRate + direction * kAcceleration * state.dt;
    m_currentSwingRate = RWS::Clamp(m_currentSwingRate, -kMostRate, kMostRate);
    if (m_currentSwingRate == 0) return false;
    NVec3 offset = state.GetOffset();
    offset.RotateAboutOriginInXZPlane(m_currentSwingRate * Steps(state.dt));
    state.SetOffset(offset);
    if (!blocked) m_currentSwingRate = RWS::Utils::Converge(m_currentSwingRate, 0, kDeceleration * state.dt);
    return true;
}

// A swing looks for no walls, but keeps within what the last one allows: or it would fly out and in beside pillars.
bool CHalviCamera::ApplyCollisionDolly(HalviCamState& state, bool probe) {
    if (m_backCollisionDolly < kNoDolly) m_backCollisionDolly += m_collisionDollyRestoreSpeed * state.dt;
    float wall;
    if (probe && DoCollisionTest(&wall, state.targetPos, state.camPos)) {
        m_backCollisionDolly = std::fmax(std::fmin(state.distance * wall, m_backCollisionDolly), m_minCamDistance);
    } else if (m_backCollisionDolly >= state.distance) {
        return false;
    }
    state.SetOffset(WithLength(state.GetOffset(), m_backCollisionDolly));
    return true;
}

void CHalviCamera::FinishUpdate(HalviCamState& state) {
    constexpr float kMostError = 0.01f;
    RWS_ASSERT(RwV3dCheckValid(state.camPos), "Camera invalid");
    if (!RwV3dCheckValid(state.camPos)) return;
    state.SetPosition(m_cameraPositionSmoother.AddPoint(&state.camPos));
    const RwV3d lookAt = m_targetPositionSmoother.AddPoint(&state.targetPos);
    RWS::Utils::CreateLookAtMatrix(&state.mat, &lookAt);
    const bool sound =
        _rwMatrixNormalError(&state.mat) <= kMostError && _rwMatrixOrthogonalError(&state.mat) <= kMostError;
    RWS_ASSERT(sound, "Matrix is not orthonormal, camera and target are probably in the same place");
    if (sound) SetMatrix(&state.mat);
    FrameSyncObjects();
    SendAlphaUpdateMessage(state.distance);
}

void CHalviCamera::SendAlphaUpdateMessage(float distance) {
    const float alpha = !IsSelected() || distance >= m_outerAlphaDistance
                            ? 1
                            : RWS::Utils::Clerp(0, 1, m_innerAlphaDistance, distance, m_outerAlphaDistance);
    if (std::exchange(m_currentTargetAlpha, alpha) != alpha) RWS::SendMsg(m_msgAlphaUpdate, &m_currentTargetAlpha);
}

}  // namespace Camera
