#include <SDL_events.h>

#include "platform/host/Modules.h"
#include "platform/host/host.h"

namespace host {

void pollDevices() {
    if (displayServerIsGone()) return request(Request::Power);
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        const bool key = event.type == SDL_KEYDOWN && !event.key.repeat;
        if (event.type == SDL_WINDOWEVENT && event.window.event == SDL_WINDOWEVENT_CLOSE) {
            request(Request::Close);
        } else if (event.type == SDL_QUIT) {  // a Wayland desktop has gone
            request(Request::Power);
        } else if (key && event.key.keysym.scancode == SDL_SCANCODE_RETURN && event.key.keysym.mod & KMOD_ALT) {
            toggleFullscreen();
        } else if (!scriptRuns() && !handleTypingEvent(event)) {
            handleDeviceEvent(event);
        }
        if (event.type == SDL_WINDOWEVENT) updateWindow(), followDisplay();
    }
    if (!scriptRuns()) updateDevices();
}

}  // namespace host
