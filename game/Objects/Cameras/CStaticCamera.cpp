#include "game/Objects/Cameras/CStaticCamera.h"

#include "game/Objects/Cameras/CameraTime.h"
#include "game/QuorveFrameWork/Entities/AttributeTable.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/toolkits/math/MathUtils.h"
#include "platform/rw/math/RwV3d.h"

namespace Camera {

const RWS::ClassId CStaticCamera::kClassId = RWS::CClassFactory::Registrar<CStaticCamera>("CStaticCamera");

const RWS::Attribute<CStaticCamera> CStaticCamera::kAttributes[] = {
    {0, &CStaticCamera::m_TargetHeight},
    {1, &CStaticCamera::m_LagTarget},
    {2, &CStaticCamera::m_LagTargetDistanceMod},
    {3, &CStaticCamera::m_LookAtMode},
    {4, [](CStaticCamera& self, const auto& command) { self.SetMaximumTilt(command.GetAs_float()); }},
    {5, &CStaticCamera::m_TargetLookAhead},
    {6, &CStaticCamera::m_EnableLookAhead},
    {8, &CStaticCamera::m_PushAwayDistance},
};

CStaticCamera::CStaticCamera(const RWS::CAttributePacket& packet) : CBaseCamera(packet, true) {
    constexpr float kNearlyUpright = 89;
    SetMaximumTilt(kNearlyUpright);
}

void CStaticCamera::HandleAttributes(const RWS::CAttributePacket& packet) {
    CBaseCamera::HandleAttributes(packet);
    RWS::ReadAttributes(*this, packet, kClassId, kAttributes);
    for (RWS::CAttributeCommandIterator command(packet, CSystemCommands::GetClassId()); !command.IsFinished();
         ++command) {
        if (command->GetCommandId() != LoadMatrix) continue;
        GetMatrix(&m_BaseMatrix);
        RwMatrixInvert(&m_IBaseMatrix, &m_BaseMatrix);
        m_FirstRun = true;
    }
}

void CStaticCamera::SetMaximumTilt(float degrees) {
    m_MaximumYTilt = RWS::Utils::DegToRad(degrees);
    m_MaximumYTiltCos = std::cos(m_MaximumYTilt);
}

void CStaticCamera::HandleEvents(RWS::CMsg& msg) {
    CBaseCamera::HandleEvents(msg);
    if (msg == m_Msg_Selected) m_FirstRun = true;
}

void CStaticCamera::GetTargetInfo(float& distance, float& height) const {
    distance = (m_TargetPos - GetNVecPos()).Length();
    height = m_TargetHeight;
}

void CStaticCamera::UpdatePosAndOri(float dt, const TrackingList& tracked) {
    if (tracked.empty() || !(tracked.front().flags & eTracking_Position) || (dt == 0 && !m_FirstRun)) return;
    const StTrackingDetails& first = tracked.front();
    m_TargetPos = FindTarget(first);
    FollowTarget(dt);

    int mode = m_LookAtMode >= kFreeLook && m_LookAtMode <= kPanOnly ? m_LookAtMode : kFixed;
    const float force = first.flags & eTracking_ForceLookAt ? first.force_lookat_amount : 0;
    if (force == 1) mode = kFreeLook;
    if (mode == kFixed) SetMatrix(&m_BaseMatrix);
    if (mode == kFixed && force == 0) return;
    NVec3 look = GetLookDirection(mode);
    if (force != 0) look += (GetLookAtVector() - look) * force;
    const RwV3d at = look;
    SetFacing(GetMatrix(), &at, &m_BaseMatrix.up);
    FrameSyncObjects();
}

NVec3 CStaticCamera::FindTarget(const StTrackingDetails& tracked) const {
    NVec3 target = tracked.pos;
    if (m_EnableLookAhead && (tracked.flags & eTracking_Direction)) target += NVec3(tracked.dir) * m_TargetLookAhead;
    target.y += m_OverrideTargetHeight ? m_OverrideHeightOffset : m_TargetHeight;
    const NVec3 foot(m_BaseMatrix.pos.x, target.y, m_BaseMatrix.pos.z);
    NVec3 away = target - foot;
    if (away.Length() >= m_PushAwayDistance) return target;
    away.Normalize();
    return foot + away * m_PushAwayDistance;
}

void CStaticCamera::FollowTarget(float dt) {
    constexpr float kLagDistanceCap = 0.5f;
    constexpr float kLagPerUpdate = 3 / 60.0f;  // the power of the lag that is left after one
    if (std::exchange(m_FirstRun, false)) m_LaggedObjectPos = m_TargetPos;
    const NVec3 way = m_TargetPos - m_LaggedObjectPos;
    const float distance = m_EnableLookAhead ? std::fmin(way.Length(), kLagDistanceCap) : way.Length();
    const float lag = m_LagTarget / (1 + distance * std::pow(m_LagTargetDistanceMod, 3.0f));
    m_LaggedObjectPos += way * Share(1 - std::pow(std::fmin(std::fmax(lag, 0.0f), 1.0f), kLagPerUpdate), dt);
}

NVec3 CStaticCamera::GetLookDirection(int mode) const {
    if (mode == kFixed) return m_BaseMatrix.at;
    NVec3 direction = GetLocalDirection();
    if (mode == kTiltOnly) direction.x = 0;
    if (mode == kPanOnly) direction.y = 0;
    direction.Normalize();
    return ToWorld(LimitTilt(direction));
}

NVec3 CStaticCamera::GetLocalDirection() const {
    RwV3d direction = m_LaggedObjectPos - NVec3(m_BaseMatrix.pos);
    RwV3dTransformVector(&direction, &direction, &m_IBaseMatrix);
    return RwV3dNormalize(direction);
}

NVec3 CStaticCamera::LimitTilt(NVec3 direction) const {
    NVec3 level(direction.x, 0, direction.z);
    level.Normalize();
    if (level.DotProduct(direction) >= m_MaximumYTiltCos) return direction;
    level.y = direction.y > 0 ? std::tan(m_MaximumYTilt) : -std::tan(m_MaximumYTilt);
    level.Normalize();
    return level;
}

NVec3 CStaticCamera::ToWorld(const NVec3& direction) const {
    RwV3d result = direction;
    RwV3dTransformVector(&result, &result, &m_BaseMatrix);
    return result;
}

}  // namespace Camera
