#include <SDL.h>

#include <algorithm>
#include <cstdlib>
#include <cstring>

#include "platform/host/Modules.h"
#include "platform/host/host.h"

namespace host {
namespace {

constexpr char kTitle[] = "Five Domains";
constexpr int kHeight = 720;  // at the start
constexpr int kPicturesPerSecond = 30;

Window s_window;
SDL_Window* s_handle = nullptr;
bool s_even = false;       // the display
bool s_maximised = false;  // before it was in full screen

// The display that the environment names, as "NAME=VALUE"; empty without one.
std::string display() {
    for (const char* name : {"WAYLAND_DISPLAY", "DISPLAY"}) {
        const char* value = std::getenv(name);
        if (value && *value) return std::string(name) + "=" + value;
    }
    return "";
}

// The window with its context; false when the driver has none of the kind.
bool open() {
    const int across = options().wide ? 16 : 4, down = options().wide ? 9 : 3;
    int height = kHeight;
    // Its frame must lie on the desktop, too. Some window managers leave next to nothing of a display, or nothing.
    SDL_Rect desktop{};
    if (SDL_GetDisplayUsableBounds(0, &desktop) == 0)
        height = std::clamp(std::min(desktop.h * 9 / 10, desktop.w * 9 / 10 * down / across), kHeight / 2, kHeight);
    const int width = height * across / down;
    const uint32_t flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI |
                           (options().fullscreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
    s_handle = SDL_CreateWindow(kTitle, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height, flags);
    s_window.gl = s_handle ? SDL_GL_CreateContext(s_handle) : nullptr;
    return s_window.gl;
}

void create() {
    const std::string display = host::display();
    if (display.empty()) {
        // Nobody would see the game, nor end it. In virtual time nobody wants to.
        if (!SDL_GetHint(SDL_HINT_VIDEODRIVER) && !options().virtualTime) {
            refuse("No window can be opened: neither DISPLAY nor WAYLAND_DISPLAY names a desktop");
        }
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    }
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) fatal(std::string("No window can be opened: ") + SDL_GetError());
    // SDL goes off screen also when it can't reach the display: nobody would see the game.
    if (!onScreen() && !display.empty() && !SDL_GetHint(SDL_HINT_VIDEODRIVER)) {
        refuse("No window can be opened with " + display);
    }
    if (!open()) {
        // The card is too old. Mesa's drivers can leave it out; they ask the environment when the display is opened.
        log(std::string("The graphics card offers no OpenGL 3.3; the processor draws instead: ") + SDL_GetError());
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        setenv("LIBGL_ALWAYS_SOFTWARE", "1", 1);
        unsetenv("MESA_GL_VERSION_OVERRIDE");  // it may hold the processor back as well
        if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0 || !open()) {
            fatal(std::string("The graphics driver offers no OpenGL 3.3: ") + SDL_GetError());
        }
    }
    watchDisplayServer();
    SDL_StopTextInput();  // or input methods would keep keys for themselves
}

}  // namespace

void startWindow() {
    if (options().draw && !s_handle) create();
    s_window.black = false;
    updateWindow();
    followDisplay();
}

// Not every driver can wait for the display; the clock paces the frames in any case.
void followDisplay() {
    if (!s_handle) return;
    SDL_DisplayMode mode{};
    SDL_GetCurrentDisplayMode(std::max(SDL_GetWindowDisplayIndex(s_handle), 0), &mode);
    const int refreshes = (mode.refresh_rate + 1) / kPicturesPerSecond;  // 59 may well be 59.94
    const bool whole = refreshes > 0 && std::abs(mode.refresh_rate - refreshes * kPicturesPerSecond) <= 1;
    const int interval = options().virtualTime ? 0 : whole ? refreshes : 1;
    if (SDL_GL_GetSwapInterval() != interval) SDL_GL_SetSwapInterval(interval);
    s_even = whole && SDL_GL_GetSwapInterval() == refreshes;
}

bool displayIsEven() { return s_even; }

void updateWindow() {
    if (!s_handle) return;
    SDL_GL_GetDrawableSize(s_handle, &s_window.width, &s_window.height);
    const int across = options().wide ? 16 : 4, down = options().wide ? 9 : 3;
    const int width = std::min(s_window.width, s_window.height * across / down);
    const int height = std::min(s_window.height, s_window.width * down / across);
    s_window.picture = {(s_window.width - width) / 2, (s_window.height - height) / 2, width, height};
}

// Not every window manager remembers that the window filled the desktop.
void toggleFullscreen() {
    const uint32_t flags = SDL_GetWindowFlags(s_handle);
    const bool full = flags & SDL_WINDOW_FULLSCREEN_DESKTOP;
    if (!full) s_maximised = flags & SDL_WINDOW_MAXIMIZED;
    if (!full && s_maximised) SDL_RestoreWindow(s_handle);
    SDL_SetWindowFullscreen(s_handle, full ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP);
    if (full && s_maximised) SDL_MaximizeWindow(s_handle);
}

void hideWindow() {
    if (s_handle) SDL_HideWindow(s_handle);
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

void Window::setIcon(const uint8_t* rgba, int width, int height) {
    if (!s_handle) return;
    SDL_Surface* icon = SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint8_t*>(rgba), width, height, 32, width * 4,
                                                           SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(s_handle, icon);
    SDL_FreeSurface(icon);
}

void Window::show() {
    if (s_handle && !displayServerIsGone()) SDL_GL_SwapWindow(s_handle);
    updateWindow();
}

}  // namespace host
