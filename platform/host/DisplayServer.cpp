#include <SDL.h>
#include <signal.h>

#include <cstdio>
#include <cstdlib>
#include <cstring>

#include "platform/host/Modules.h"
#include "platform/host/host.h"

namespace host {
namespace {

void (*s_handler)() = nullptr;
bool s_isGone = false;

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

}  // namespace

void onSuddenEnd(void (*handler)()) { s_handler = handler; }

// Xlib is asked for by name: not every SDL comes with it.
void watchDisplayServer() {
    if (std::strcmp(SDL_GetCurrentVideoDriver(), "x11") != 0) return;
    void* xlib = SDL_LoadObject("libX11.so.6");
    void* setHandler = xlib ? SDL_LoadFunction(xlib, "XSetIOErrorHandler") : nullptr;
    if (!setHandler) return;
    reinterpret_cast<void (*)(int (*)(void*))>(setHandler)(connectionBroke);
    signal(SIGPIPE, SIG_IGN);  // or writing to the lost server would end the program first
}

bool displayServerIsGone() { return s_isGone; }

}  // namespace host
