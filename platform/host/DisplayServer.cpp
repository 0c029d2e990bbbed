#include <SDL.h>
#include <poll.h>
#include <signal.h>
#include <unistd.h>

#include <atomic>
#include <cstdlib>
#include <cstring>

#include "platform/host/Modules.h"
#include "platform/host/host.h"

// Xlib ends the program on the spot when the X server goes, as it does when somebody logs out. Here the game ends in
// order instead, and saves what was reached. Xlib is asked for by name: not every SDL comes with it.
//
// The connection is looked at before the server is asked for anything, and to lose it in the midst of a swap, which
// takes long, does no harm. Elsewhere Xlib has its way: a driver that was asking for the window's size would go on with
// a wrong one, and fill the memory.
namespace host {
namespace {

using Display = void;
using ErrorHandler = int (*)(Display*, void* error);

constexpr int kLongestEnd = 30;  // in seconds: a driver may go on waiting for the server

pollfd s_connection{-1, POLLRDHUP, 0};
bool s_isSwapping = false;
std::atomic<bool> s_isGone = false;
void (*s_setErrorHandler)(ErrorHandler) = nullptr;

void endInOrder() {
    if (s_isGone.exchange(true)) return;
    log("The X server is gone; the game ends");
    s_setErrorHandler([](Display*, void*) { return 0; });  // what is being drawn fails, too
    request(Request::Power);
    alarm(kLongestEnd);
}

void connectionBroke(Display*, void*) {
    if (!s_isGone && !s_isSwapping) std::exit(EXIT_FAILURE);
    endInOrder();
}

template <typename Function>
bool find(void* library, const char* name, Function*& function) {
    function = reinterpret_cast<Function*>(SDL_LoadFunction(library, name));
    return function;
}

}  // namespace

void outliveDisplayServer() {
    if (std::strcmp(SDL_GetCurrentVideoDriver(), "x11") != 0) return;
    void* xlib = SDL_LoadObject("libX11.so.6");
    const auto display = reinterpret_cast<Display* (*)()>(SDL_GL_GetProcAddress("glXGetCurrentDisplay"));
    int (*connectionOf)(Display*);
    void (*setLossHandler)(int (*)(Display*));  // the default one ends the program before the next is asked
    void (*setExitHandler)(Display*, void (*)(Display*, void*), void*);
    if (!xlib || !display || !display() || !find(xlib, "XConnectionNumber", connectionOf) ||
        !find(xlib, "XSetErrorHandler", s_setErrorHandler) || !find(xlib, "XSetIOErrorHandler", setLossHandler) ||
        !find(xlib, "XSetIOErrorExitHandler", setExitHandler)) {
        return;
    }
    signal(SIGPIPE, SIG_IGN);  // what writing to a lost server sends
    s_connection.fd = connectionOf(display());
    setLossHandler([](Display*) { return 0; });
    setExitHandler(display(), connectionBroke, nullptr);
}

bool displayServerIsGone() {
    if (!s_isGone && s_connection.fd >= 0 && poll(&s_connection, 1, 0) > 0) endInOrder();
    return s_isGone;
}

void swapWindow(SDL_Window* window) {
    s_isSwapping = true;
    SDL_GL_SwapWindow(window);
    s_isSwapping = false;
}

}  // namespace host
