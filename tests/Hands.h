// A player's hands on keyboard, mouse and gamepad: what they do arrives as the system's own events.
#pragma once

#include <SDL.h>

#include <utility>

#include "platform/host/host.h"

namespace hands {

// Puts input events into SDL's queue and at once lets the host take them, so that a caller sees
// the effect as soon as the call returns. Keys, motion and clicks are events filled in by hand.
// The gamepad is a virtual SDL joystick whose state is set, and SDL makes the events while the
// host runs.
inline void key(SDL_Scancode code, bool down, uint16_t modifiers = 0) {
    SDL_Event event{};
    event.type = down ? SDL_KEYDOWN : SDL_KEYUP;
    event.key.keysym.scancode = code;
    event.key.keysym.mod = modifiers;
    SDL_PushEvent(&event);
    host::RunCallbacks();
}
// Places are those of the system's window.
inline void move(SDL_Point to) {
    SDL_Event event{};
    event.type = SDL_MOUSEMOTION;
    event.motion.x = to.x;
    event.motion.y = to.y;
    SDL_PushEvent(&event);
    host::RunCallbacks();
}
inline void click(uint8_t button, bool down, SDL_Point at = {}) {
    SDL_Event event{};
    event.type = down ? SDL_MOUSEBUTTONDOWN : SDL_MOUSEBUTTONUP;
    event.button.button = button;
    event.button.x = at.x;
    event.button.y = at.y;
    SDL_PushEvent(&event);
    host::RunCallbacks();
}

class Pad {
public:
    Pad() {
        SDL_VirtualJoystickDesc description{};
        description.version = SDL_VIRTUAL_JOYSTICK_DESC_VERSION;
        description.type = SDL_JOYSTICK_TYPE_GAMECONTROLLER;
        description.naxes = SDL_CONTROLLER_AXIS_MAX;
        description.nbuttons = SDL_CONTROLLER_BUTTON_MAX;
        // Rumble comes back through this pointer, so a plugged pad must stay at its address.
        description.userdata = this;
        // SDL hands over the low and the high motor's strength; only the low one is kept.
        description.Rumble = [](void* self, uint16_t strength, uint16_t) {
            static_cast<Pad*>(self)->rumble = strength;
            SDL_version version;
            SDL_GetVersion(&version);
            return version.patch >= 50 ? 1 : 0;  // where SDL 2 lies on SDL 3, that one's "done"
        };
        // This is a device index, which shifts when an earlier joystick goes; of several pads,
        // unplug the last first.
        m_device = SDL_JoystickAttachVirtualEx(&description);
        m_joystick = SDL_JoystickOpen(m_device);
        set(SDL_CONTROLLER_AXIS_TRIGGERLEFT, -32768);
        set(SDL_CONTROLLER_AXIS_TRIGGERRIGHT, -32768);
    }
    ~Pad() { unplug(); }
    void unplug() {
        // The exchange below leaves null, so the destructor does nothing after an explicit unplug.
        if (!m_joystick) return;
        SDL_JoystickDetachVirtual(m_device);
        SDL_JoystickClose(std::exchange(m_joystick, nullptr));
        host::RunCallbacks();
    }
    void set(SDL_GameControllerAxis axis, int value) {
        SDL_JoystickSetVirtualAxis(m_joystick, axis, int16_t(value));
        host::RunCallbacks();
    }
    void press(SDL_GameControllerButton button, bool down) {
        SDL_JoystickSetVirtualButton(m_joystick, button, down);
        host::RunCallbacks();
    }

    int rumble = 0;

private:
    int m_device = -1;
    SDL_Joystick* m_joystick = nullptr;
};

}  // namespace hands
