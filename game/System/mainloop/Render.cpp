#include <utility>

#include "game/Objects/Cameras/CCameraDirector.h"
#include "game/Objects/Lights/CDirectionalLight.h"
#include "game/QuorveFrameWork/Messages/CEventHandler.h"
#include "game/System/Graphics/RenderState.h"
#include "game/System/mainloop/LoopState.h"
#include "game/System/mainloop/MainLoop.h"
#include "platform/console/vi.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/draw/RwRenderState.h"
#include "platform/rw/materials/RwRaster.h"

namespace RWS::MainLoop::Render {

static struct {
    bool render = true;
    bool noFlip = false;
    uint32_t frames = 0;
} s_state;

// The picture of the frame before: the loop has had its time for whatever is drawn over it.
static void Flip_Internal(RwCamera* camera) {
    if (std::exchange(s_state.noFlip, false)) return;
    if (Camera::CCameraDirector::GetWaitVBL()) VIWaitForRetrace();
    RwRasterShowRaster(RwCameraGetRaster(camera));
}

void Reset() { s_state = {}; }

void Poll() {
    sUpdateData& record = *GetUpdateData();
    if (record.isRendering) return;  // the loading screen asks for a picture in the midst of one
    Flip_Internal(record.Camera);
    if (!s_state.render) return;
    Camera::CCameraDirector::Instance()->UpdateCurrentCameras();
    CDirectionalLight::Poll(record);
    SendMsg(iMsgDoRender, &record);
    SendMsg(iMsgPreShow, &record);
    ++s_state.frames;
}

void SetNoFlip() { s_state.noFlip = true; }
void SetRenderControl(bool render) { s_state.render = render; }
bool GetRenderControl() { return s_state.render; }
uint32_t GetFrameCount() { return s_state.frames; }

void DefaultState() {
    using namespace RenderState;
    SetBlend(Blend);
    SetFogOff();
    SetZMode(NormalZBuffer);
    g_CurrentCullMode = CullUnknown;  // some set the engine's own state
    SetCullMode(CullBack);
    RwRenderStateSet(rwRENDERSTATESTENCILENABLE, 1);
}

}  // namespace RWS::MainLoop::Render
