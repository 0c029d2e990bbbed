/*
 * Turns the controls held on a channel into the buttons, stick and acceleration of its remote's
 * record. s_states remembers what was set last, and setControls compares with it to find the
 * fields that need writing. While a shake is held, swingRemotes turns the acceleration round at
 * each call.
 */
#include "platform/host/Controls.h"

#include <cstdlib>

#include "platform/host/Modules.h"
#include "platform/host/host.h"

namespace host {
namespace {

// 68 both ways gives a length of about 96, which is kFullStick.
constexpr int kDiagonalStick = 68;  // two keys at once: as long as one alone, for the stick's length is the speed
constexpr int16_t kSwing = 512;     // one g

struct State {
    uint32_t controls = 0;
    int stickX = 0, stickY = 0;
};

Remote s_remotes[kRemotes];
State s_states[kRemotes];
bool s_rumble = true;

// Opposite controls held together cancel out to 0.
int direction(uint32_t controls, uint32_t negative, uint32_t positive) {
    return ((controls & positive) ? 1 : 0) - ((controls & negative) ? 1 : 0);
}

}  // namespace

Remote& remote(int channel) { return s_remotes[channel]; }

bool& rumbleEnabled() { return s_rumble; }

uint32_t controls(int channel) { return s_states[channel].controls; }

void connectRemote(int channel, bool connected) {
    // Forgetting the old controls as well makes those still held count as changed at the next
    // setControls, which writes them into the emptied record.
    s_states[channel] = {};
    s_remotes[channel] = {};
    s_remotes[channel].connected = s_remotes[channel].nunchuk = connected;
}

void setControls(int channel, uint32_t controls, int stickX, int stickY) {
    const int x = direction(controls, control::WalkLeft, control::WalkRight);
    const int y = direction(controls, control::WalkBack, control::WalkForward);
    if (x || y) {
        // Slowly halves the stick: 96 becomes 48, and 68 becomes 34 on a diagonal.
        const int length = (x && y ? kDiagonalStick : kFullStick) / (controls & control::Slowly ? 2 : 1);
        stickX = x * length;
        stickY = y * length;
    }
    Remote& record = s_remotes[channel];
    State& state = s_states[channel];
    const uint32_t changed = controls ^ state.controls;
    if (changed & control::Buttons) record.buttons = uint16_t(controls & control::Buttons);
    // Written only when the shake begins or ends, so the sign that swingRemotes has given it in
    // between stays.
    if (changed & control::Shake) record.acc[0] = controls & control::Shake ? kSwing : 0;
    if (stickX != state.stickX || stickY != state.stickY) {
        record.stickX = int8_t(stickX);
        record.stickY = int8_t(stickY);
    }
    state = {controls, stickX, stickY};
}

void swingRemotes() {
    for (int channel = 0; channel < kRemotes; ++channel) {
        if (controls(channel) & control::Shake) s_remotes[channel].acc[0] *= -1;
    }
}

}  // namespace host
