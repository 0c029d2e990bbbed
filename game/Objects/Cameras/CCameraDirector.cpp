// Which cameras there are, which of them is selected, and whom they follow.
#include "game/Objects/Cameras/CCameraDirector.h"

#include <algorithm>

#include "game/Objects/Cameras/Halvi/CHalviCamSettings.h"
#include "game/Objects/Zone/ZoneMsg.h"
#include "game/System/Core/Debug.h"
#include "game/System/Core/DebugChannels.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "game/System/mainloop/MainLoop.h"
#include "platform/console/sc.h"

namespace Camera {

RWS::CEventId CamMsgReceiveTrackingDetails, CamMsgAddToTrackingDetails, CamMsgRemoveFromTrackingDetails, CamMsgGetFrame,
    CamMsgShakeCamera, CamMsgStartTargetZoom, CamMsgEndTargetZoom;

// Unpacks the message data for the member named in the template argument, so one handler serves
// three messages. Null data changes nothing.
template <void (CCameraDirector::*change)(const StTrackingDetails&)>
void CCameraDirector::Track(RWS::CMsg& msg) {
    if (msg.pData) (this->*change)(*static_cast<const StTrackingDetails*>(msg.pData));
}

// Unlike Track, this passes null data on, so the start function can receive a null pointer. It
// acts on mSelectedCamera even while a stacking camera gives the view.
template <void (TargetZoomData::*start)(CBaseCamera&, const TargetZoomParameters*)>
void CCameraDirector::Zoom(RWS::CMsg& msg) {
    if (mSelectedCamera) (mTargetZoomData.*start)(*mSelectedCamera, static_cast<TargetZoomParameters*>(msg.pData));
}

const RWS::AttributeTable<CCameraDirector> CCameraDirector::kAttributes = {
    {CamMsgAddToTrackingDetails, "CamMsgAddToTrackingDetails", &CCameraDirector::Track<&CCameraDirector::AddToTracking>,
     "StTrackingDetails*"},
    {CamMsgRemoveFromTrackingDetails, "CamMsgRemoveFromTrackingDetails",
     &CCameraDirector::Track<&CCameraDirector::RemoveFromTracking>, "StTrackingDetails*"},
    {CamMsgReceiveTrackingDetails, "CamMsgReceiveTrackingDetails",
     &CCameraDirector::Track<&CCameraDirector::ReplaceTracking>, "StTrackingDetails*"},
    {CamMsgGetFrame, "CamMsgGetFrame", &CCameraDirector::TellFrame, "return RwFrame*"},
    {CamMsgShakeCamera, "CamMsgShakeCamera", &CCameraDirector::StartShake, "CameraShakeParameters*"},
    {CamMsgStartTargetZoom, "CamMsgStartTargetZoom", &CCameraDirector::Zoom<&TargetZoomData::ZoomIn>,
     "TargetZoomParameters*"},
    {CamMsgEndTargetZoom, "CamMsgEndTargetZoom", &CCameraDirector::Zoom<&TargetZoomData::ZoomBack>,
     "TargetZoomParameters*"},
    {ZoneMsg::ZoneActivate, &CCameraDirector::OnZoneActivate},
    {RWS::iMsgDoRender, &CCameraDirector::Render},
};

void CCameraDirector::Create() {
    RWS_ASSERT(!s_instance, "ERROR: Camera Director already exists");
    if (!s_instance) s_instance = new (std::nothrow) CCameraDirector;
    RWS_ASSERT(s_instance, "ERROR: Could not create Camera Director");
}

// s_instance is already null when the destructor runs, so code that it reaches gets null from
// Instance() and not a half-destroyed director.
void CCameraDirector::Release() { delete std::exchange(s_instance, nullptr); }

CCameraDirector::CCameraDirector() {
    SetWideScreenMode(SCGetAspectRatio() == 1);
    if constexpr (kDeveloper) AddDebugEntries();
}

CCameraDirector::~CCameraDirector() {
    SetWideScreenMode(false);
    RWS::DebugMenu::RemoveBoundTo(this, sizeof *this);
}

void CCameraDirector::OnZoneActivate() {
    mTransitionData.InitializeTransitionData();
    m_flyCam.SwitchOff();
    mMapMakingMode = false;
}

void CCameraDirector::InsertCamera(CBaseCamera* camera) {
    RWS_ASSERT(camera, "CCameraDirector::InsertCamera: cam is NULL");
    RWS_ASSERT(mCamera.size() < kMaxCameras, "CCameraDirector::InsertCamera: Exceeded max number of allowed cameras");
    if (!camera || mCamera.size() == kMaxCameras) return;
    mCamera.push_back(camera);
    if (!mSelectedCamera) SelectFirstCamera();
}

void CCameraDirector::RemoveCamera(CBaseCamera* camera) {
    std::erase(mCamStack, camera);  // from its destructor it can't say any more that it stacks
    const auto slot = std::ranges::find(mCamera, camera);
    if (slot == mCamera.end()) return;
    *slot = mCamera.back();
    // The last camera fills the gap, which saves shifting but changes the order: A, B, C, D
    // without A becomes D, B, C, so SelectFirstCamera would now take D.
    mCamera.pop_back();
    // The blend keeps a pointer to the camera that it came from, so it must end when either of its
    // two cameras goes.
    if (camera == mSelectedCamera || camera == mTransitionData.m_PrevSelectedCamera) {
        mTransitionData.InitializeTransitionData();
    }
    if (camera != mSelectedCamera) return;
    EndShakeAndZoom();
    // Shake and zoom had to end first, since EndShakeAndZoom works through mSelectedCamera. The
    // pointer is null before DeSelect runs, so nothing called from there finds the leaving camera
    // as the selected one.
    std::exchange(mSelectedCamera, nullptr)->DeSelect();
}

void CCameraDirector::SelectFirstCamera() {
    RWS_ASSERT(!mCamera.empty(),
               "Current camera, and 1st camera are both NULL...You need cameras to see stuff dude!!!");
    if (mCamera.empty()) return;
    mSelectedCamera = mCamera.front();
    mSelectedCamera->Select();
}

void CCameraDirector::SetSelectedCamera(CBaseCamera* camera, bool smooth, float seconds) {
    const auto entries = std::ranges::count(mCamera, camera);
    RWS_ASSERT(entries < 2, "CCameraDirector::SetSelectedCamera: Can't have the same camera twice!!!");
    RWS_ASSERT(entries > 0, "CCameraDirector::SetSelectedCamera: Where did this camera come from?");
    if (entries == 0) return;
    if (mSelectedCamera) {
        RWS_ASSERT(mSelectedCamera->IsSelected(), "Trying to de-select non selected camera!");
        // mSelectedCamera keeps pointing to the old camera after this, because
        // StartCameraTransition still needs it as the start of a blend. If the same camera is
        // chosen again, it is deselected here and selected again there.
        mSelectedCamera->DeSelect();
    }
    StartCameraTransition(camera, smooth, seconds);
}

void CCameraDirector::StartCameraTransition(CBaseCamera* camera, bool smooth, float seconds) {
    if (smooth && mSelectedCamera) {
        const auto slotOf = [&](CBaseCamera* one) {
            return static_cast<int>(std::ranges::find(mCamera, one) - mCamera.begin());
        };
        if (!IsTransitioning()) {
            DBG_SECTION(DCS_CAMERA, "Starting smooth transition from %d to %d", slotOf(mSelectedCamera),
                        slotOf(camera));
        }
        // Both arguments go through Blend before Begin sets up the new blend, so a change in the
        // middle of a running one starts from the view reached so far instead of jumping to the
        // selected camera's own place.
        mTransitionData.Begin(mSelectedCamera, mTransitionData.Blend(*mSelectedCamera->GetMatrix()),
                              mTransitionData.Blend(mSelectedCamera->ViewWindow()), seconds);
    } else {
        mTransitionData.InitializeTransitionData();
    }
    // Runs while mSelectedCamera is still the old camera, because that is the one whose zoom and
    // shake must end, and after the blend has read its start values from it.
    EndShakeAndZoom();
    mSelectedCamera = camera;
    camera->Select();
}

void CCameraDirector::EndShakeAndZoom() {
    if (!mSelectedCamera) return;
    mTargetZoomData.Cancel(*mSelectedCamera);
    mCameraShakeData.End(*mSelectedCamera);
}

void CCameraDirector::SelectStackingCamera(CBaseCamera* camera) {
    const bool stacks = camera && camera->IsStackingCamera();
    RWS_ASSERT(stacks, "Don't call SelectStackingCamera unless you have a stacking camera");
    if (!stacks) return;
    // Erasing first keeps a camera from standing on the stack twice: pushing A onto A, B gives B,
    // A. mSelectedCamera isn't touched and stays selected underneath.
    std::erase(mCamStack, camera);
    mCamStack.push_back(camera);
    camera->Select();
}

void CCameraDirector::DeSelectStackingCamera(CBaseCamera* camera) {
    const bool stacks = camera && camera->IsStackingCamera();
    RWS_ASSERT(stacks, "Don't call DeSelectStackingCamera unless you have a stacking camera");
    if (!stacks) return;
    // The camera may leave from any depth; the answer of GetSelectedCamera changes only if it was
    // the topmost.
    std::erase(mCamStack, camera);
    camera->DeSelect();
}

bool CCameraDirector::IsPlayerControlEnabled() const {
    if (IsFlyCamEnabled()) return m_flyCam.mFlyCamPlayerControl;
    return GetSelectedCamera() && GetSelectedCamera()->IsPlayerControlEnabled();
}

void CCameraDirector::TellFrame(RWS::CMsg& msg) {
    // The question itself may select a camera: after the selected one was removed, the first of
    // the rest is taken here, provided that nothing is stacked. The answer is null only without
    // any camera.
    if (!GetSelectedCamera() && !mCamera.empty()) SelectFirstCamera();
    msg.pData = GetSelectedCamera() ? GetSelectedCamera()->GetFrame() : nullptr;
}

void CCameraDirector::StartShake(RWS::CMsg& msg) {
    if (msg.pData && mSelectedCamera) mCameraShakeData.Start(*static_cast<const CameraShakeParameters*>(msg.pData));
}

void CCameraDirector::AddToTracking(const StTrackingDetails& details) {
    // A known trackee is updated in its place, so a fresh report in every tick doesn't reshuffle
    // the list. A new one goes to the front: C added to A, B gives C, A, B.
    const auto known = std::ranges::find(m_LastTrackingDetails, details.pTrackee, &StTrackingDetails::pTrackee);
    if (known != m_LastTrackingDetails.end()) {
        *known = details;
    } else {
        m_LastTrackingDetails.insert(m_LastTrackingDetails.begin(), details);
    }
}

void CCameraDirector::RemoveFromTracking(const StTrackingDetails& details) {
    std::erase_if(m_LastTrackingDetails, [&](const auto& known) { return known.pTrackee == details.pTrackee; });
}

void CCameraDirector::Register(CHalviCamSettings* settings) {
    auto& all = m_halviCamSettingsArray;
    RWS_ASSERT(std::ranges::count(all, settings) == 0, "Settings registered twice with camera director.");
    // upper_bound puts new settings behind those of equal rank, so the older ones stay active:
    // with priorities 5 and 3, another 5 lands between them.
    all.insert(std::ranges::upper_bound(all, settings, CompareHalviCamSettings), settings);
    const auto number = [](const void* object) { return static_cast<unsigned>(reinterpret_cast<uintptr_t>(object)); };
    DBG_SECTION(DCS_CAMERA, "Registering HalviCamSettings %x", number(settings));
    for (const CHalviCamSettings* one : all) DBG_SECTION(DCS_CAMERA, "%x : %s", number(one), one->GetName());
}

void CCameraDirector::Unregister(CHalviCamSettings* settings) {
    const bool found = std::erase(m_halviCamSettingsArray, settings) > 0;
    RWS_ASSERT(found, "Failed to unregister halvi cam settings");
}

CHalviCamSettings* CCameraDirector::GetActiveHalviCamSettings() const {
    return m_halviCamSettingsArray.empty() ? nullptr : m_halviCamSettingsArray.front();
}

}  // namespace Camera
