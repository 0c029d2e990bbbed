#include "game/UI/Hud/Values/cSimpleButtons.h"

#include "game/Controllers/PadMsgs.h"
#include "game/QuorveFrameWork/Messages/CEventHandler.h"
#include "game/UI/Hud/UI_Manager.h"

namespace HUD {

void cSimpleButtons::Update() {
    if (UI_Manager::IsFrozen()) return padBits.Reset(0);
    InputDevices::GetPadButtons remote{0};
    RWS::SendMsg(InputDevices::GetRawPadButtonMask, &remote);
    padBits.Update(remote.buttons);
}

void cSimpleButtons::UpdateStick(float x, float y) {
    if (UI_Manager::IsFrozen()) return stickBits.Reset(0);
    constexpr float kThreshold = 80;
    const auto direction = [](float value, unsigned low, unsigned high) {
        return value < -kThreshold ? low : value > kThreshold ? high : 0;
    };
    stickBits.Update(direction(x, kStickLeft, kStickRight) | direction(y, kStickDown, kStickUp));
}

}  // namespace HUD
