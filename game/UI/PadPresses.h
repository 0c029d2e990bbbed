// Tells the presses of a remote's buttons from what is merely held. What is down at the first reading is no press.
#pragma once

#include <cstdint>
#include <utility>

#include "game/Controllers/PadMsgs.h"
#include "game/QuorveFrameWork/Messages/CEventHandler.h"
#include "game/System/DebugMenu/DebugMenu.h"

namespace UI {

// The query is GetPadButtonsEvent or GetRawPadButtonMask.
inline uint32_t GetHeldButtons(int padId, const RWS::CEventId& query = InputDevices::GetPadButtonsEvent) {
    InputDevices::GetPadButtons pad{static_cast<uint32_t>(padId)};
    RWS::SendMsg(query, &pad);
    return pad.buttons;
}

class PadPresses {
public:
    // Once a tick. While the developers' menu is open the buttons are its own, and nobody is told of a press.
    uint32_t Read(int padId, const RWS::CEventId& query = InputDevices::GetPadButtonsEvent) {
        const uint32_t held = GetHeldButtons(padId, query);
        const uint32_t pressed = held & ~std::exchange(m_held, held);
        return RWS::DebugMenu::IsActive() ? 0 : pressed;
    }

private:
    uint32_t m_held = ~0u;
};

}  // namespace UI
