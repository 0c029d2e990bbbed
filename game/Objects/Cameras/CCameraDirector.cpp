#include "game/Objects/Cameras/CCameraDirector.h"

#include "game/System/FileSystem/GCNDVD.h"
#include "game/System/HomeMenu/HomeMenu.h"
#include "game/System/Types/VideoMode.h"
#include "game/System/mainloop/MainLoop.h"
#include "platform/console/sc.h"
#include "platform/rw/RwCamera.h"

namespace Camera {

static CCameraDirector* s_instance = nullptr;

void CCameraDirector::Create() { s_instance = new CCameraDirector; }

void CCameraDirector::Release() {
    delete s_instance;
    s_instance = nullptr;
}

CCameraDirector* CCameraDirector::Instance() { return s_instance; }

CCameraDirector::CCameraDirector() : mWideScreenMode(SCGetAspectRatio() == 1) { LinkMsg(RWS::iMsgDoRender); }

CCameraDirector::~CCameraDirector() = default;

void CCameraDirector::HandleEvents(RWS::CMsg& msg) {
    if (msg == RWS::iMsgDoRender) Render(*static_cast<RWS::MainLoop::sUpdateData*>(msg.pData));
}

// The one camera stands still.
void CCameraDirector::UpdateCurrentCameras() {
    if (RwCamera* camera = RWS::MainLoop::GetUpdateData()->Camera) SetFieldOfView(0.5f, mWideScreenMode, 0, camera);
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
