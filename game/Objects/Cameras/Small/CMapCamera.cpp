/*
 * Moves the camera between two stored matrices: the overview, and a close view built for the icon
 * in the zoom-in message. A message sets the goal and restarts the clock, and UpdatePosAndOri then
 * blends the matrices until the time is up. Since mZoomState names the goal, a repeated message
 * for the same goal changes nothing.
 */
#include "game/Objects/Cameras/Small/CMapCamera.h"

#include "game/Objects/Cameras/Aiming.h"
#include "game/Objects/Zone/CZone.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/QuorveFrameWork/Messages/Payload.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "game/System/toolkits/math/MathUtils.h"
#include "game/System/toolkits/math/MatrixInterpolator.h"
#include "game/UI/UIGlobalStrings.h"

namespace Camera {

const RWS::ClassId CMapCamera::kClassId = RWS::CClassFactory::Registrar<CMapCamera>("CMapCamera");

const RWS::AttributeTable<CMapCamera> CMapCamera::kAttributes = {
    {0, &CMapCamera::mZoomInMsg, &CMapCamera::TriggerZoomIn, "RwV3d*"},
    {1, &CMapCamera::mZoomOutMsg, &CMapCamera::TriggerZoomOut},
};

CMapCamera::CMapCamera(const RWS::CAttributePacket& packet) : Entity(packet, true) {
    ReplaceLinkedMsg(m_msgIsLeft, "CurrentIconLeftOfCamera", "bool*");
    ReplaceLinkedMsg(m_msgSetZoomedOut, "SetCamZoomedOut");
    RWS::DebugMenu::CEntry* page = RWS::DebugMenu::Add("Map Cam");
    RWS::DebugMenu::Add("Trigger ZOOM IN", sbTriggerZoomInMapCam, page);
    RWS::DebugMenu::Add("Trigger ZOOM OUT", sbTriggerZoomOutMapCam, page);
}

void CMapCamera::PostCreate(const RWS::CAttributePacket* packet) {
    CBaseCamera::PostCreate(packet);
    // Both start at the placed matrix, so until an icon has been zoomed to, the question whether
    // it is left of the camera is answered with false.
    mZoomMatrices[eZoomedIn] = mZoomMatrices[eZoomedOut] = *GetMatrix();
}

void CMapCamera::HandleEvents(RWS::CMsg& msg) {
    Entity::HandleEvents(msg);
    if (msg == m_msgSetZoomedOut) CutToOverview();
    if (msg == m_msgIsLeft && msg.pData) *static_cast<bool*>(msg.pData) = IsLeftOfCentre();
}

void CMapCamera::TriggerZoomIn(RWS::CMsg& msg) {
    const auto* icon = RWS::GetPayload<const RwV3d>(msg, "RwV3d*");
    if (mZoomState != eZoomedOut || !icon) return;
    BuildZoomInMatrix(*icon);
    // The state is eZoomedOut already while a zoom out still runs, so the camera is first put at
    // the overview, where the new blend begins.
    SetMatrix(&mZoomMatrices[eZoomedOut]);
    BeginZoom(eZoomedIn, UIGlobalStrings::sUIMapZoomIn);
}

void CMapCamera::TriggerZoomOut() {
    if (mZoomState == eZoomedIn) BeginZoom(eZoomedOut, UIGlobalStrings::sUIMapZoomOut);
}

void CMapCamera::BeginZoom(eZoomState goal, const char* sound) {
    mZoomState = goal;
    mbZooming = true;
    mCurrentTransitionTime = 0;
    // Without an active zone the zoom runs silently. In both directions the sound comes from the
    // place of the close view.
    if (CZone* zone = CZoneManager::GetInstance()->GetActiveZone()) {
        mSoundHandle = zone->PlaySound(sound, &mZoomMatrices[eZoomedIn].pos, Audio::Channel::Free, false, false);
    }
}

// The icon is seen more from the front than in the overview, and off the middle, which leaves room for its text.
void CMapCamera::BuildZoomInMatrix(const NVec3& icon) {
    constexpr float YShift = -20, DistanceFromTarget = 32, kAsideDegrees = 20;
    const RwMatrix& overview = mZoomMatrices[eZoomedOut];
    // The direction is taken from a point 20 below the overview, which flattens it: with the
    // overview 50 above the icon and 40 aside, the look falls 30 over 40 instead of 50.
    const RwV3d look = Direction(icon - (GLOBAL_UP_VECTOR * YShift + overview.pos));
    RwMatrix& near = mZoomMatrices[eZoomedIn] = overview;
    SetFacing(&near, &look, nullptr);
    near.pos = icon - NVec3(look) * DistanceFromTarget;
    // The turn comes after the position is set and is about the camera's own axis, so the place
    // stays and only the icon leaves the middle. An icon at the same x as the overview gets the
    // positive angle.
    RwMatrixRotate(&near, &sc_YAxis, icon.x < overview.pos.x ? -kAsideDegrees : kAsideDegrees, rwCOMBINEPRECONCAT);
    RwMatrixOrthoNormalize(&near, &near);
}

void CMapCamera::CutToOverview() {
    mZoomState = eZoomedOut;
    // Otherwise the next update would blend again and overwrite the cut.
    mbZooming = false;
    mCurrentTransitionTime = 0;
    SetMatrix(&mZoomMatrices[eZoomedOut]);
}

void CMapCamera::UpdatePosAndOri(float dt, const TrackingList&) {
    constexpr float kTransitionTime = 0.7f;
    if (!mbZooming) return;
    // The clamp makes the last step land exactly on the goal; that update clears mbZooming but
    // still sets the final matrix.
    mCurrentTransitionTime = std::fmin(mCurrentTransitionTime + dt, kTransitionTime);
    mbZooming = mCurrentTransitionTime < kTransitionTime;
    // This falls from 1 to 0 along half a cosine, slow at both ends: about 0.85 after 0.175 s and
    // 0.5 after 0.35 s.
    const float left = (1 + std::cos(std::numbers::pi_v<float> * mCurrentTransitionTime / kTransitionTime)) / 2;
    RwMatrix view = *GetMatrix();
    // The weight is the overview's share: it starts at 1 on the way in and at 0 on the way out.
    RWS::Utils::InterpolateMatrices(&view, &mZoomMatrices[eZoomedIn], &mZoomMatrices[eZoomedOut],
                                    mZoomState == eZoomedIn ? left : 1 - left);
    SetMatrix(&view);
}

}  // namespace Camera
