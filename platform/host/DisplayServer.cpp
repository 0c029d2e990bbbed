#include <SDL.h>
#include <poll.h>
#include <signal.h>

#include <cstdio>
#include <cstdlib>
#include <cstring>

#include "platform/host/Modules.h"
#include "platform/host/host.h"

#undef SDL_VIDEO_DRIVER_X11  // its headers have macros called None and Status
#include <SDL_syswm.h>

namespace host {
namespace {

void (*s_handler)() = nullptr;
bool s_isGone = false;  // the X server
int s_connection = -1;  // to a Wayland desktop

// Xlib ends the program when this returns. It may be anywhere in the drawing of a picture, so there is no way back from
// here, and nothing that draws is taken down.
int connectionBroke(void*) {
    log("The X server is gone; the game ends");
    if (!onMainThread() || s_isGone || !s_handler) return 0;
    s_isGone = true;
    s_handler();
    stop();
    std::fflush(nullptr);
    std::_Exit(exitStatus());
}

int waylandConnection() {
#ifdef SDL_VIDEO_DRIVER_WAYLAND
    SDL_SysWMinfo window;
    SDL_VERSION(&window.version);
    void* wayland = SDL_LoadObject("libwayland-client.so.0");
    void* getFile = wayland ? SDL_LoadFunction(wayland, "wl_display_get_fd") : nullptr;
    if (getFile && SDL_GetWindowWMInfo(SDL_GL_GetCurrentWindow(), &window)) {
        return reinterpret_cast<int (*)(wl_display*)>(getFile)(window.info.wl.display);
    }
#endif
    return -1;
}

}  // namespace

void onSuddenEnd(void (*handler)()) { s_handler = handler; }

// Their libraries are asked for by name: not every SDL comes with them.
void watchDisplayServer() {
    if (std::strcmp(SDL_GetCurrentVideoDriver(), "wayland") == 0) s_connection = waylandConnection();
    if (std::strcmp(SDL_GetCurrentVideoDriver(), "x11") != 0) return;
    void* xlib = SDL_LoadObject("libX11.so.6");
    void* setHandler = xlib ? SDL_LoadFunction(xlib, "XSetIOErrorHandler") : nullptr;
    if (!setHandler) return;
    reinterpret_cast<void (*)(int (*)(void*))>(setHandler)(connectionBroke);
    signal(SIGPIPE, SIG_IGN);  // or writing to the lost server would end the program first
}

bool displayServerIsGone() {
    pollfd connection{s_connection, 0, 0};  // which tells without being asked that its other end has closed
    return s_isGone || poll(&connection, 1, 0) > 0;
}

}  // namespace host
