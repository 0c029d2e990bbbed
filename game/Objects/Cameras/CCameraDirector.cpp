#include "game/Objects/Cameras/CCameraDirector.h"

#include "game/Objects/Cameras/CBaseCamera.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "game/System/FileSystem/GCNDVD.h"
#include "game/System/HomeMenu/HomeMenu.h"
#include "game/System/Types/VideoMode.h"
#include "game/System/mainloop/MainLoop.h"
#include "platform/console/sc.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/draw/RwCamera.h"

namespace Camera {

static CCameraDirector* s_instance = nullptr;

void CCameraDirector::Create() { s_instance = new CCameraDirector; }

void CCameraDirector::Release() {
    delete s_instance;
    s_instance = nullptr;
}

CCameraDirector* CCameraDirector::Instance() { return s_instance; }

CCameraDirector::CCameraDirector() : mWideScreenMode(SCGetAspectRatio() == 1) {
    LinkMsg(RWS::iMsgDoRender);
    RWS::DebugMenu::CEntry* system = RWS::DebugMenu::Add("System");
    RWS::DebugMenu::Add("Lock sector PVS", mLockSectorPVS, system);
    RWS::DebugMenu::Add("Collision / Raycast Test", mCollRayTest, system);
}

CCameraDirector::~CCameraDirector() { RWS::DebugMenu::RemoveBoundTo(this, sizeof *this); }

void CCameraDirector::HandleEvents(RWS::CMsg& msg) {
    if (msg == RWS::iMsgDoRender) Render(*static_cast<RWS::MainLoop::sUpdateData*>(msg.pData));
}

void CCameraDirector::UpdateCurrentCameras() {
    constexpr float kNarrow = 0.5f;  // without a camera there is little to see
    RwCamera* main = RWS::MainLoop::GetUpdateData()->Camera;
    if (!main) return;
    CBaseCamera* selected = GetSelectedCamera();
    if (selected) RwFrameTransform(RwCameraGetFrame(main), selected->GetMatrix(), rwCOMBINEREPLACE);
    const float window = selected ? selected->GetViewWindow() : 0;
    SetFieldOfView(window > 0 ? window : kNarrow, mWideScreenMode, 0, main);
}

void CCameraDirector::Render(RWS::MainLoop::sUpdateData& frame) {
    if (!frame.Camera) return;
    RwUInt32 planes = rwCAMERACLEARZ | rwCAMERACLEARSTENCIL;
    if (mClearFlag) planes |= rwCAMERACLEARIMAGE;
    RwCameraClear(frame.Camera, &mClearColor, planes);
    RWS::SendMsg(RWS::iMsgRenderScene, &frame);
    frame.isRendering = 1;
    if (RwCameraBeginUpdate(frame.Camera)) {
        RWS::SendMsg(RWS::iMsgRenderPrepared, &frame);
        if (!IsHomeMenuOpen()) UpdateHomeMenu();
        RwCameraEndUpdate(frame.Camera);
    }
    frame.isRendering = 0;
    GCNDVDCheckDriveErrors();
}

float CCameraDirector::GetPixelAspectRatio() const {
    const float aspect = mWideScreenMode ? 16 / 9.0f : 4 / 3.0f;
    return static_cast<float>(gREVCurrentEFBWidth) / static_cast<float>(gREVCurrentEFBHeight) / aspect;
}

bool CCameraDirector::GetWaitVBL() { return !s_instance || s_instance->mWaitVBL; }
bool CCameraDirector::GetPseudoHDR() { return s_instance && s_instance->mPseudoHDR; }

}  // namespace Camera
