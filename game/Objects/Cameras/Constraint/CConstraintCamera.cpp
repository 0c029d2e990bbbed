#include "game/Objects/Cameras/Constraint/CConstraintCamera.h"

#include <algorithm>

#include "game/Objects/Cameras/Aiming.h"
#include "game/Objects/Cameras/CCameraDirector.h"
#include "game/Objects/Cameras/CameraTime.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/Controllers/CPlayerController.h"
#include "game/Objects/Characters/Players.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Core/DebugUtils/DebugLib.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/System/toolkits/math/MathUtils.h"

namespace Camera {

const RWS::ClassId CConstraintCamera::kClassId = RWS::CClassFactory::Registrar<CConstraintCamera>("CConstraintCamera");

const RWS::AttributeTable<CConstraintCamera> CConstraintCamera::kAttributes = {
    {0, &CConstraintCamera::m_minSplineOffset},
    {1, &CConstraintCamera::m_maxSplineOffset},
    {2, &CConstraintCamera::m_minTargetDist},
    {3, &CConstraintCamera::m_maxTargetDist},
    {4, RWS::Into<&CConstraintCamera::mSettings, &sConstraintCamSettings::YOffset>},
    {5, &CConstraintCamera::m_CoopDollyMax},
    {RWS::iMsgRunningPostTick, &CConstraintCamera::TeleportPlayersToCursor, RWS::kForDevelopers},
};

template <auto... path>
void CConstraintCamera::SetNumber(CConstraintCamera& self, void* data, const char* name) {
    if (!data) return;
    const float value = *static_cast<const float*>(data);
    RWS_ASSERT(!std::isnan(value), name << " must have a valid floating point value");
    (self.*....*path) = value;
}

// Numbers come as a float*. No spline takes the one that it has away.
const CConstraintCamera::Command CConstraintCamera::kCommands[] = {
    {"CamApplySettings",
     [](auto& self, void* settings, auto) {
         if (settings) self.mSettings = *static_cast<const sConstraintCamSettings*>(settings);
     }},
    {"CamSwitchSpline",
     [](auto& self, void* spline, auto) { self.SwitchCameraSpline(static_cast<RpSpline*>(spline)); }},
    {"CamSwitchLookAtSpline",
     [](auto& self, void* spline, auto) { self.SwitchLookAtSpline(static_cast<RpSpline*>(spline)); }},
    {"CamSetLookAtInfluence", SetNumber<&CConstraintCamera::mCurrentLookAtInfluence>},
    {"CamAddSpline", [](auto&, void*, auto) {}},
    {"CamSetMaxTargetDist", SetNumber<&CConstraintCamera::m_maxTargetDist>},
    {"CamSetMinTargetDist", SetNumber<&CConstraintCamera::m_minTargetDist>},
    {"CamSetMaxSplineOffset", SetNumber<&CConstraintCamera::m_maxSplineOffset>},
    {"CamSetMinSplineOffset", SetNumber<&CConstraintCamera::m_minSplineOffset>},
    {"CamSetYOffset", SetNumber<&CConstraintCamera::mSettings, &sConstraintCamSettings::YOffset>},
    {"CamDoTeleport", [](auto& self, void*, auto) { self.DoTeleport(1); }},
    {"CamSetDollyMax", SetNumber<&CConstraintCamera::m_dollyMax>},
    {"CamSetCoopDollyMax", SetNumber<&CConstraintCamera::m_CoopDollyMax>},
};

CConstraintCamera::CConstraintCamera(const RWS::CAttributePacket& packet) : Entity(packet, true) {
    SwitchCameraSpline(FindResource<RpSpline>(packet, "rwID_SPLINE", 0));
    SwitchLookAtSpline(FindResource<RpSpline>(packet, "rwID_SPLINE", 1));
    for (size_t index = 0; index < kNumCommands; ++index) ReplaceLinkedMsg(m_commandMsgs[index], kCommands[index].name);
    if constexpr (kDeveloper) AddDebugEntries();
}

void CConstraintCamera::PostCreate(const RWS::CAttributePacket* packet) {
    CBaseCamera::PostCreate(packet);
    RwV3d start = GetNVecPos();
    Stand(*Spline1dTo3d(0, &start, m_pCurrentSpline), GetAt());
    if (m_Owner) m_Owner->SetSelectedCamera(this, false, 1);
    DoTeleport(1);
}

void CConstraintCamera::HandleEvents(RWS::CMsg& msg) {
    Entity::HandleEvents(msg);
    for (size_t index = 0; index < kNumCommands; ++index) {
        if (msg == m_commandMsgs[index]) kCommands[index].obey(*this, msg.pData, kCommands[index].name);
    }
}

void CConstraintCamera::SetFOV(float degrees) {
    mSettings.DesiredFOV = degrees;
    CBaseCamera::SetFOV(degrees);
}

void CConstraintCamera::Select() {
    CBaseCamera::Select();
    Characters::ForEveryPlayer(PlayerRespotCoolOffCB, nullptr);
    smSnapCamera = true;
}

// Nobody is fetched back for being out of a picture that has only just begun.
bool CConstraintCamera::PlayerRespotCoolOffCB(Characters::CPlayerController* player, void*) {
    if (player->GetOwner()) player->GetOwner()->PerformRespotCoolOff();
    return true;
}

void CConstraintCamera::ReverseSpline(RpSpline* spline) { std::ranges::reverse(spline->controlPoints); }

RwV3d* CConstraintCamera::Spline1dTo3d(float t, RwV3d* point, const RpSpline* spline, RwV3d* tangent) {
    constexpr float kMargin = 0.0001f;
    if (spline) RpSplineFindPosition(spline, rpSPLINEPATHSMOOTH, std::clamp(t, kMargin, 1 - kMargin), point, tangent);
    return point;
}

float CConstraintCamera::CalculateSplineLength(const RpSpline* spline) const {
    constexpr double kFinest = 0.0001;
    const double step = 2 * std::fmax(mSettings.SplineAccuracy, kFinest) / RpSplineGetNumControlPoints(spline);
    float length = 0;
    RwV3d point;
    Spline1dTo3d(0, &point, spline);
    for (double t = step; t < 1; t += step) {
        const NVec3 before = point;
        Spline1dTo3d(static_cast<float>(t), &point, spline);
        length += (point - before).Length();
    }
    return length;
}

unsigned CConstraintCamera::CalculateNumSplineNodes(float nodesPerUnit, float length) {
    constexpr int kMostNodes = 100'000;  // a point that is damaged in the file must not take all memory
    const int nodes = std::clamp(TruncToInt(nodesPerUnit * length), 0, kMostNodes);
    RWS_ASSERT(nodes > 1, "NOT ENOUGH POINTS");
    return static_cast<unsigned>(nodes);
}

void CConstraintCamera::SwitchCameraSpline(RpSpline* spline) {
    if (!spline) ForgetSpline(m_pCurrentSpline);
    if (!spline || !m_pCurrentSpline) m_pCurrentSpline = spline;
    SwitchSpline(spline, m_pCamSpline);
}

void CConstraintCamera::SwitchSpline(RpSpline* spline, std::optional<Spline>& sampled) {
    constexpr float kNodesPerUnit = 10;
    const RpSpline* before = sampled ? sampled->GetRwSpline() : nullptr;
    if (spline == before) return;
    if (!spline) {
        ForgetSpline(before);
        sampled.reset();
        return;
    }
    auto known = std::ranges::find(mSplines, spline, &sSplineInfo::pSpline);
    if (known == mSplines.end()) known = mSplines.insert(known, {spline, CalculateSplineLength(spline)});
    sampled.emplace().Initialise(spline, CalculateNumSplineNodes(kNodesPerUnit, known->SplineLength));
    if (kDeveloper && g_cameraDebugDisplay) DebugLib::Print(5, DebugLib::g_colRed, "New Spline Added");
}

void CConstraintCamera::ForgetSpline(const RpSpline* spline) {
    std::erase_if(mSplines, [spline](const sSplineInfo& known) { return known.pSpline == spline; });
}

static NVec3 GetAverageTarget(const TrackingList& tracked) {
    NVec3 sum;
    for (const StTrackingDetails& player : tracked) sum += player.pos;
    return sum / static_cast<float>(tracked.size());
}

void CConstraintCamera::UpdatePosAndOri(float dt, const TrackingList& tracked) {
    if (tracked.empty()) smSnapCamera = true;
    if (tracked.empty() || (dt == 0 && !smSnapCamera)) return;
    const NVec3 target = GetAverageTarget(tracked);
    mAverageTargetWorldPos = target + GLOBAL_UP_VECTOR * mSettings.YOffset;
    if (!m_pCamSpline || !m_pTrkSpline) {
        return Stand(GetNVecPos(), InterpolateOrientation(GetDesiredDirection(GetNVecPos()), dt));
    }

    const float along = m_pTrkSpline->GetDistanceAlong(target);
    const float fraction = m_pTrkSpline->GetLength() > 0 ? along / m_pTrkSpline->GetLength() : 0;
    const NVec3 cameraPoint = m_pCamSpline->GetPointAtDistance(fraction * m_pCamSpline->GetLength());
    const NVec3 trackingPoint = m_pTrkSpline->GetPointAtDistance(along);
    mAverageTargetWorldPos += (trackingPoint - mAverageTargetWorldPos) * mCurrentLookAtInfluence;

    const NVec3 way = mAverageTargetWorldPos - cameraPoint, forward = Direction(way);
    NVec3 desired = cameraPoint + forward * GetDolly(way.Length());
    const bool snaps = std::exchange(smSnapCamera, false);
    if (snaps) Stand(desired, forward);  // where it looked before a cut says nothing about who fits in the picture
    if (tracked.size() > 1) desired += forward * GetPullBack(desired, tracked);

    const NVec3 position = snaps ? desired : Glide(GetNVecPos(), desired, mSettings.PositionDamping, dt);
    RWS_ASSERT(!std::isnan(position.Length()), "error: camera pos produced NaNs!");
    const NVec3 look = GetDesiredDirection(position);
    Stand(position, snaps ? look : InterpolateOrientation(look, dt));
    if (kDeveloper && g_cameraDebugDisplay && !g_cameraDebugOnlyCamera) DrawSplines(cameraPoint, trackingPoint);
}

float CConstraintCamera::GetDolly(float distance) const {
    if (m_minTargetDist == m_maxTargetDist) return 0;
    const float dolly =
        RWS::Utils::Clerp(m_minSplineOffset, m_maxSplineOffset, m_minTargetDist, distance, m_maxTargetDist);
    RWS_ASSERT(!std::isnan(dolly), "error: camera offset producing NaNs!");
    return std::fmax(dolly, 0.0f);
}

// Negative: how far it must go back from there, looking as it does now, until all feet are in the picture.
float CConstraintCamera::GetPullBack(const NVec3& position, const TrackingList& tracked) {
    constexpr float fDistFudge = 0.7f;  // leaves a margin
    const float halfWidth = ViewWindow();
    const float halfHeight = halfWidth / (m_Owner && m_Owner->GetWideScreenMode() ? 16 / 9.0f : 4 / 3.0f);
    float pullBack = 0;
    for (const StTrackingDetails& player : tracked) {
        const NVec3 way = player.pos - position;
        const float depthNeeded = std::fmax(std::fabs(way.DotProduct(GetUp())) / halfHeight,
                                            std::fabs(way.DotProduct(GetRight())) / halfWidth);
        pullBack = std::fmin(pullBack, way.DotProduct(GetAt()) * fDistFudge - depthNeeded);
    }
    return std::fmax(pullBack, -std::fabs(m_CoopDollyMax));
}

NVec3 CConstraintCamera::GetDesiredDirection(const NVec3& position) const {
    constexpr float kShortestWay = 0.0001f;
    const NVec3 way = mAverageTargetWorldPos - position;
    return way.Length() >= kShortestWay ? Direction(way) : GetAt();
}

NVec3 CConstraintCamera::InterpolateOrientation(const NVec3& desired, float dt) const {
    NVec3 look = Glide(GetAt(), desired, mSettings.RotationDampingH, dt);
    look.y = Glide(GetAt().y, desired.y, mSettings.RotationDampingV, dt);
    return look;
}

}  // namespace Camera
