// Tells the presses of a remote's buttons from what is merely held. What is down at the first reading is no press.
#pragma once

#include <cstdint>
#include <utility>

#include "game/Controllers/PadMsgs.h"
#include "game/QuorveFrameWork/Messages/CEventHandler.h"

namespace UI {

// The query is GetPadButtonsEvent or GetRawPadButtonMask.
inline uint32_t GetHeldButtons(int padId, const RWS::CEventId& query = InputDevices::GetPadButtonsEvent) {
    InputDevices::GetPadButtons pad{static_cast<uint32_t>(padId)};
    RWS::SendMsg(query, &pad);
    return pad.buttons;
}

class PadPresses {
public:
    // Once a tick.
    uint32_t Read(int padId, const RWS::CEventId& query = InputDevices::GetPadButtonsEvent) {
        const uint32_t held = GetHeldButtons(padId, query);
        return held & ~std::exchange(m_held, held);
    }

private:
    uint32_t m_held = ~0u;
};

}  // namespace UI
