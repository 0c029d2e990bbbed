/*
 * Blends a low and a high child camera into one view. Select fetches the children by message; each
 * update then advances the blend, updates both children, and mixes their lenses and matrices by
 * m_CurrentAlpha. The blend values are static, so all pairs share one blend, and switching pairs
 * doesn't restart it.
 */
#include "game/Objects/Cameras/Small/CameraPair.h"

#include "game/Controllers/PadMsgs.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/toolkits/math/MathUtils.h"

namespace Camera {

using RWS::Utils::Lerp;

const RWS::ClassId CameraPair::kClassId = RWS::CClassFactory::Registrar<CameraPair>("CameraPair");

const RWS::AttributeTable<CameraPair> CameraPair::kAttributes = {
    {0, &CameraPair::m_PairChild_Hi, "PairParentMsg*"},
    {1, &CameraPair::m_PairChild_Lo, "PairParentMsg*"},
    {2, &CameraPair::m_Speed},
    {4, &CameraPair::m_Level},
};

// A pair is nobody's child: in a ring they would update each other for ever.
static CBaseCamera* AskForChild(const RWS::CEventId& question) {
    // Whoever answers writes its pointer here; with no answer it stays null and HasChildren is
    // false.
    CBaseCamera* child = nullptr;
    RWS::SendMsg(question, &child);
    return dynamic_cast<CameraPair*>(child) ? nullptr : child;
}

void CameraPair::Select() {
    CBaseCamera::Select();
    m_Child_Hi = AskForChild(m_PairChild_Hi);
    m_Child_Lo = AskForChild(m_PairChild_Lo);
}

void CameraPair::GetTargetInfo(float& distance, float& height) const {
    if (!HasChildren()) return CBaseCamera::GetTargetInfo(distance, height);
    float highDistance, highHeight;
    // The low child's values go straight into the caller's variables and are then mixed: distances
    // of 4 and 8 at an alpha of 0.25 give 5.
    m_Child_Lo->GetTargetInfo(distance, height);
    m_Child_Hi->GetTargetInfo(highDistance, highHeight);
    distance = Lerp(m_CurrentAlpha, distance, highDistance);
    height = Lerp(m_CurrentAlpha, height, highHeight);
}

void CameraPair::ResetBehindTarget(float dt, const StTrackingDetails* tracked) {
    if (!HasChildren()) return;
    m_Child_Lo->ResetBehindTarget(dt, tracked);
    m_Child_Hi->ResetBehindTarget(dt, tracked);
}

void CameraPair::SetTargetHeightOverride(bool on, float height) {
    // The override isn't remembered: a call that comes before both children are known is lost.
    if (!HasChildren()) return;
    m_Child_Lo->SetTargetHeightOverride(on, height);
    m_Child_Hi->SetTargetHeightOverride(on, height);
}

void CameraPair::UpdatePosAndOri(float dt, const TrackingList& tracked) {
    if (!HasChildren() || tracked.empty()) return;
    AdvanceBlend(dt);
    // Both are updated even when only one is shown, so the other is already in place when a blend
    // begins.
    m_Child_Lo->UpdatePosAndOri(dt, tracked);
    m_Child_Hi->UpdatePosAndOri(dt, tracked);
    SetFOV(Lerp(m_CurrentAlpha, m_Child_Lo->GetFOV(), m_Child_Hi->GetFOV()));
    ViewWindow() = Lerp(m_CurrentAlpha, m_Child_Lo->ViewWindow(), m_Child_Hi->ViewWindow());
    StandBetween(*m_Child_Lo->GetMatrix(), *m_Child_Hi->GetMatrix());

    InputDevices::GetPadButtons pad{0};  // no button has been given to the toggle
    RWS::SendMsg(InputDevices::GetPadButtonsEvent, &pad);
}

void CameraPair::AdvanceBlend(float dt) {
    const float step = 2 * m_Speed * dt;
    m_LinearAlpha = std::fmin(std::fmax(m_LinearAlpha + (m_PosToggle ? step : -step), 0.0f), 1.0f);
    // The flag was set by StandBetween in the previous update. Reading it clears it, so it forces
    // one jump to the end and no more.
    if (std::exchange(m_HardInterp, false)) m_LinearAlpha = m_PosToggle ? 1 : 0;
    // The sine eases both ends: 0.25 becomes about 0.15, 0.5 stays 0.5, and 0 and 1 stay exact,
    // which StandBetween relies on.
    m_CurrentAlpha = (1 + std::sin(std::numbers::pi_v<float> * (m_LinearAlpha - 0.5f))) / 2;
}

void CameraPair::StandBetween(const RwMatrix& low, const RwMatrix& high) {
    constexpr float kTooFarApart = -0.5f;  // 120 degrees: the view would swing through nothing
    // At the ends the child's matrix is taken whole, with its roll, whatever m_Level says.
    if (m_CurrentAlpha == 0 || m_CurrentAlpha == 1) return SetMatrix(m_CurrentAlpha == 0 ? &low : &high);
    const auto between = [](const NVec3& a, const NVec3& b) { return Lerp(m_CurrentAlpha, a, b); };
    // For directions of length 1 this product is the cosine of the angle between them. The current
    // update is still blended; the jump comes with the next AdvanceBlend.
    m_HardInterp = NVec3(low.at).DotProduct(high.at) < kTooFarApart;
    Stand(between(low.pos, high.pos), between(low.at, high.at), m_Level ? GLOBAL_UP_VECTOR : between(low.up, high.up));
}

}  // namespace Camera
