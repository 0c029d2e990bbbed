#include "game/UI/Hud/Manager.h"

#include "game/System/mainloop/MainLoop.h"
#include "game/UI/Hud/cScreenFader.h"

namespace HUD {

Manager::Manager() {
    LinkMsg(RWS::iMsgRenderPrepared, nullptr, 0);  // over all but the debug menu, which is older
}

void Manager::Destroy() {
    delete std::exchange(s_inst, nullptr);
    gScreenFader = {};
}

void Manager::HandleEvents(RWS::CMsg& msg) {
    const auto& frame = *static_cast<const RWS::MainLoop::sUpdateData*>(msg.pData);
    if (!frame.Camera) return;
    gScreenFader.Update(frame.FrameTick);
    gScreenFader.Render();
}

}  // namespace HUD
