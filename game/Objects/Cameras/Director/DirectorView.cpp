// The camera director's part of every frame: from the cameras to the picture.
#include <algorithm>

#include "game/Objects/Cameras/CCameraDirector.h"
#include "game/Objects/Characters/Players.h"
#include "game/Objects/Effects/Screen/CMotionBlurCfg.h"
#include "game/Objects/Zone/CZone.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/System/Core/Build.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "game/System/FileSystem/GCNDVD.h"
#include "game/System/Graphics/BravelT1Debug.h"
#include "game/System/Graphics/BravelT1Render.h"
#include "game/System/Graphics/FullScreenEffects/CBloom.h"
#include "game/System/Graphics/FullScreenEffects/FullScreenEffects.h"
#include "game/System/HomeMenu/HomeMenu.h"
#include "game/System/Types/VideoMode.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/UI/UICore/MessageBox.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/world/RpPVS.h"

namespace Camera {

static const CZone* FindViewedZone() { return CZoneManager::GetInstance()->GetActiveZone(); }

void CCameraDirector::UpdateCurrentCameras() {
    const RWS::MainLoop::sUpdateData& frame = *RWS::MainLoop::GetUpdateData();
    const float dt = RWS::MainLoop::Logic::IsRunning() ? frame.FrameTick : 0;
    // Also without a camera, or the last blur would stay for good.
    FullScreenEffects::SetMotionBlurCoef(CMotionBlurCfg::GetTotalBlur(dt));
    if (IsHomeMenuOpen() || !mSelectedCamera) return;
    PutFirstPlayerFirst();

    // A camera's update may send messages, and these select and remove cameras.
    PreUpdateShakeCamera();
    UpdateCamera(mSelectedCamera, dt);
    PostUpdateShakeCamera(dt);
    UpdateCameraTransition(dt);
    UpdateTargetZoom(dt);
    for (size_t level = mCamStack.size(); level-- > 0;) {
        if (level < mCamStack.size()) UpdateCamera(mCamStack[level], dt);
    }
    if (!mSelectedCamera) SelectFirstCamera();
    if (mSelectedCamera && frame.Camera) MoveMainCamera(frame);
}

// Most cameras follow one hero only, and must not leave him when a second player joins.
void CCameraDirector::PutFirstPlayerFirst() {
    const CBaseBehaviour* hero = Characters::GetFirstPlayer();
    const auto record = std::ranges::find(m_LastTrackingDetails, hero, &StTrackingDetails::pTrackee);
    if (hero && record != m_LastTrackingDetails.end()) std::rotate(m_LastTrackingDetails.begin(), record, record + 1);
}

void CCameraDirector::UpdateCamera(CBaseCamera* camera, float dt) {
    if (camera) camera->UpdatePosAndOri(dt, m_LastTrackingDetails);
}

void CCameraDirector::PreUpdateShakeCamera() {
    if (RWS::MainLoop::Logic::IsRunning()) mCameraShakeData.PutBack(*mSelectedCamera);
}

void CCameraDirector::PostUpdateShakeCamera(float dt) {
    if (RWS::MainLoop::Logic::IsRunning() && mSelectedCamera) mCameraShakeData.Displace(*mSelectedCamera, dt);
}

void CCameraDirector::UpdateCameraTransition(float dt) {
    if (mTransitionData.m_Delta == 1) mTransitionData.InitializeTransitionData();
    if (!IsTransitioning()) return;
    mTransitionData.UpdateTime(dt);
    if (mTransitionData.m_PrevSelectedCamera != mSelectedCamera) UpdateCamera(mTransitionData.m_PrevSelectedCamera, dt);
}

void CCameraDirector::UpdateTargetZoom(float dt) {
    if (mSelectedCamera) mTargetZoomData.Update(*mSelectedCamera, dt);
}

void CCameraDirector::GetCurrentMatrix(RwMatrix* matrix) const {
    const CBaseCamera* camera = GetSelectedCamera();
    if (camera) *matrix = mCamStack.empty() ? mTransitionData.Blend(*camera->GetMatrix()) : *camera->GetMatrix();
}

float CCameraDirector::GetCurrentViewWindow() const {
    CBaseCamera* camera = GetSelectedCamera();
    if (!camera) return 0;
    return mCamStack.empty() ? mTransitionData.Blend(camera->ViewWindow()) : camera->ViewWindow();
}

bool CCameraDirector::BuildViewMatrix(RwMatrix& view, const RwMatrix& place, float correction) {
    const CZone* zone = FindViewedZone();
    if (!zone) return false;
    view =
        m_projector.GetViewMatrix(place, {GetCurrentViewWindow(), correction, zone->GetNearClipPlane(), gWideScreen});
    return true;
}

void CCameraDirector::MoveMainCamera(const RWS::MainLoop::sUpdateData& frame) {
    constexpr float kFlyingNearPlane = 0.1f, kMostError = 0.01f;
    // Asked in every frame: a cutscene looks in its answer whether it is to be skipped.
    RWS::CMsg cutscene(m_cutsceneQuery);
    RWS::SendMsg(cutscene);

    RwMatrix view;
    GetCurrentMatrix(&view);
    if (kDeveloper && IsFlyCamEnabled()) {
        RwCameraSetNearClipPlane(frame.Camera, kFlyingNearPlane);
        m_flyCam.Fly(frame.UnmolestedFrameTick);
        view = m_flyCam.mFlyCamMatrix;
    } else {
        RwCameraSetProjection(frame.Camera, rwPERSPECTIVE);
        if (!m_flyCam.mFlyCamLocked) m_flyCam.mFlyCamMatrix = view;
        const CZone* zone = FindViewedZone();
        if (zone && !cutscene.pData) RwCameraSetNearClipPlane(frame.Camera, zone->GetNearClipPlane());
    }
    if (_rwMatrixNormalError(&view) > kMostError || _rwMatrixOrthogonalError(&view) > kMostError) {
        RwMatrixOrthoNormalize(&view, &view);
    }
    RwMatrixOptimize(&view);
    RwFrameTransform(RwCameraGetFrame(frame.Camera), &view, rwCOMBINEREPLACE);
}

void CCameraDirector::Render(RWS::CMsg& msg) {
    auto* frame = static_cast<RWS::MainLoop::sUpdateData*>(msg.pData);
    if (!frame || !frame->Camera) return;
    PrepareMainCamera(frame->Camera);
    if (kDeveloper && mSelectedCamera) m_rayTest.Draw(GetSelectedCamera()->GetNVecPos(), frame->UnmolestedFrameTick);
    RWS::SendMsg(RWS::iMsgRenderScene, frame);
    frame->isRendering = 1;
    if (RwCameraBeginUpdate(frame->Camera)) {
        RWS::SendMsg(RWS::iMsgRenderPrepared, frame);
        MessageBox::Render(frame->Camera);
        FullScreenEffects::Render_PostUI(*frame);
        if (!IsHomeMenuOpen()) UpdateHomeMenu();
        RwCameraEndUpdate(frame->Camera);
    }
    frame->isRendering = 0;
    GCNDVDCheckDriveErrors();
}

void CCameraDirector::PrepareMainCamera(RwCamera* camera) const {
    constexpr float kWindowWithoutCamera = 0.5f;
    RwRGBA colour{0, 0, 0, 0};
    if (mCamera.empty()) {
        colour = {mClearColor.red, mClearColor.green, mClearColor.blue, 0};
        RwFrameSetIdentity(RwCameraGetFrame(camera));
        SetFieldOfView(kWindowWithoutCamera, gWideScreen, 0, camera);
    } else if (mSelectedCamera && !mMapMakingMode) {
        SetFieldOfView(GetCurrentViewWindow(), gWideScreen, GetSelectedCamera()->GetWideScreenCorrection(), camera);
    }
    RwUInt32 planes = rwCAMERACLEARZ | rwCAMERACLEARSTENCIL;
    if (mClearFlag) planes |= rwCAMERACLEARIMAGE;
    RwCameraClear(camera, &colour, planes);
}

bool CCameraDirector::GetWideScreenMode() const { return gWideScreen; }
void CCameraDirector::SetWideScreenMode(bool wide) { gWideScreen = wide; }
float CCameraDirector::GetPixelAspectRatio() const { return ::GetPixelAspectRatio(); }
bool CCameraDirector::GetPseudoHDR() { return CBloom::s_PseudoHDR; }

void CCameraDirector::SetPVSEnabled(bool enabled) {
    const CZone* zone = FindViewedZone();
    if (std::exchange(mPVSEnabled, enabled) == enabled || !zone || !zone->GetWorld()) return;
    (enabled ? RpPVSHook : RpPVSUnhook)(zone->GetWorld());
}

void CCameraDirector::AddDebugEntries() {
    using namespace RWS::DebugMenu;
    Add("Enable Shake", g_enableCameraShake, Add("Cameras"));
    CEntry* system = Add("System");
    Add("Highlight Missing Polys", mHighlightMissingPolys, system);
    Add("Alphasort Atomics", BravelT1EnableAlphaSort, system);
    Add("Alphasort Biasing", BravelT1EnableAlphaSortBias, system);
    CEntry* hierarchy = Add("Hierarchy Debuging", system);
    Add("Enable", RenderHierarchyDebuging, hierarchy);
    Add("No Skin", RenderHierarchyDebugingNoMesh, hierarchy);
    Add("Full Bones", RenderHierarchyDebugingBones, hierarchy);
    Add("Show Atomic Bound Local Spheres", RenderAtomicLocalBoundSpheres, hierarchy);
    Add("Show Atomic World Bound Spheres", RenderAtomicWorldBoundSpheres, hierarchy);
    Add("Hierarchy Debugging - NoMesh", RenderHierarchyDebugingNoMesh, system);
    Add("Wait VBL", mWaitVBL, system);
    Add("PseudoHDR", CBloom::s_PseudoHDR, system);
    Add("Widescreen Mode", gWideScreen, system);
    Add("Lock sector PVS", mLockSectorPVS, system);
    Add("Collision / Raycast Test", mCollRayTest, system);
    m_flyCam.AddDebugEntries();
    m_rayTest.AddDebugEntries();
}

}  // namespace Camera
