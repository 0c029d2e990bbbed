#include <SDL.h>

#include <algorithm>
#include <cstdlib>
#include <cstring>

#include "platform/host/Modules.h"
#include "platform/host/host.h"

namespace host {
namespace {

constexpr int kHeight = 720;  // at the start

Window s_window;
SDL_Window* s_handle = nullptr;

// The display that the environment names, as "NAME=VALUE"; empty without one.
std::string display() {
    for (const char* name : {"WAYLAND_DISPLAY", "DISPLAY"}) {
        const char* value = std::getenv(name);
        if (value && *value) return std::string(name) + "=" + value;
    }
    return "";
}

void create() {
    const std::string display = host::display();
    if (display.empty()) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) fatal(std::string("No window can be opened: ") + SDL_GetError());
    // SDL goes off screen also when it can't reach the display: nobody would see the game.
    if (!onScreen() && !display.empty() && !SDL_GetHint(SDL_HINT_VIDEODRIVER)) {
        fatal("No window can be opened with " + display);
    }
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
    const int width = options().wide ? kHeight * 16 / 9 : kHeight * 4 / 3;
    const uint32_t flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI |
                           (options().fullscreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    s_handle = SDL_CreateWindow("Five Domains", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, kHeight, flags);
    SDL_StopTextInput();  // or input methods would keep keys for themselves
    s_window.gl = s_handle ? SDL_GL_CreateContext(s_handle) : nullptr;
    if (!s_window.gl) fatal(std::string("The graphics driver offers no OpenGL 3.3: ") + SDL_GetError());
}

}  // namespace

void startWindow() {
    if (options().draw && !s_handle) create();
    // Not every driver can wait for the display; the clock paces the frames in any case.
    if (s_handle) SDL_GL_SetSwapInterval(options().virtualTime ? 0 : 1);
    s_window.black = false;
    updateWindow();
}

void updateWindow() {
    if (!s_handle) return;
    SDL_GL_GetDrawableSize(s_handle, &s_window.width, &s_window.height);
    const int across = options().wide ? 16 : 4, down = options().wide ? 9 : 3;
    const int width = std::min(s_window.width, s_window.height * across / down);
    const int height = std::min(s_window.height, s_window.width * down / across);
    s_window.picture = {(s_window.width - width) / 2, (s_window.height - height) / 2, width, height};
}

void toggleFullscreen() {
    const bool full = SDL_GetWindowFlags(s_handle) & SDL_WINDOW_FULLSCREEN_DESKTOP;
    SDL_SetWindowFullscreen(s_handle, full ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP);
}

std::pair<float, float> placeInPicture(int x, int y) {
    int width = 1, height = 1;  // in the system's units, which may be larger than pixels
    SDL_GetWindowSize(s_handle, &width, &height);
    const Rect& picture = s_window.picture;
    return {(float(x * s_window.width) / float(width) - float(picture.x)) / float(picture.width),
            (float(y * s_window.height) / float(height) - float(picture.y)) / float(picture.height)};
}

bool onScreen() {
    const char* driver = SDL_GetCurrentVideoDriver();
    return driver && std::strcmp(driver, "offscreen") != 0;
}

Window& window() { return s_window; }

void Window::show() {
    if (s_handle) SDL_GL_SwapWindow(s_handle);
    updateWindow();
}

}  // namespace host
