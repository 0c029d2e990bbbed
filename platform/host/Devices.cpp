/*
 * Turns SDL's events from keyboard, mouse and gamepads into the controls, stick and pointer of two
 * players' remotes. Events only note in s_players what is held or tapped and move the mouse's
 * pointer; updateDevices then reads the pads' sticks, puts everything together and hands it to
 * setControls. Keyboard and mouse belong to player 0, while a pad can go to either player. A
 * remote whose pad was pulled out is disconnected until its player uses something again or gets a
 * new pad.
 */
#include <SDL.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>
#include <vector>

#include "platform/host/Controls.h"
#include "platform/host/Hand.h"
#include "platform/host/Modules.h"
#include "platform/host/host.h"

namespace host {
namespace {

enum class Kind { Key, Mouse, Wheel, Button, Trigger };

// One input and the control bits it sets. The code is a scancode, a mouse button, a pad button or
// a pad axis, depending on the kind, so only both together identify an input.
struct Binding {
    Kind kind;
    int code;
    uint32_t control;
};

// Keys are meant by their place on the keyboard, so that W A S D lie together on every one. Texts name the first of a
// control's keys.
constexpr Binding kBindings[] = {
    {Kind::Key, SDL_SCANCODE_SPACE, control::A},
    {Kind::Key, SDL_SCANCODE_RETURN, control::A},
    {Kind::Mouse, SDL_BUTTON_LEFT, control::A},
    {Kind::Button, SDL_CONTROLLER_BUTTON_A, control::A},
    {Kind::Key, SDL_SCANCODE_F, control::B},
    {Kind::Key, SDL_SCANCODE_BACKSPACE, control::B},
    {Kind::Mouse, SDL_BUTTON_RIGHT, control::B},
    {Kind::Button, SDL_CONTROLLER_BUTTON_X, control::B},
    {Kind::Button, SDL_CONTROLLER_BUTTON_B, control::B},
    {Kind::Key, SDL_SCANCODE_LSHIFT, control::Z},
    {Kind::Mouse, SDL_BUTTON_MIDDLE, control::Z},
    {Kind::Trigger, SDL_CONTROLLER_AXIS_TRIGGERRIGHT, control::Z},
    {Kind::Key, SDL_SCANCODE_Q, control::C},
    {Kind::Button, SDL_CONTROLLER_BUTTON_Y, control::C},
    {Kind::Key, SDL_SCANCODE_E, control::Shake},
    {Kind::Wheel, 0, control::Shake},
    {Kind::Trigger, SDL_CONTROLLER_AXIS_TRIGGERLEFT, control::Shake},
    {Kind::Key, SDL_SCANCODE_ESCAPE, control::Plus | control::Escape},
    {Kind::Key, SDL_SCANCODE_P, control::Plus},
    {Kind::Button, SDL_CONTROLLER_BUTTON_START, control::Plus},
    {Kind::Key, SDL_SCANCODE_M, control::Minus},
    {Kind::Button, SDL_CONTROLLER_BUTTON_BACK, control::Minus},
    {Kind::Key, SDL_SCANCODE_1, control::One},
    {Kind::Button, SDL_CONTROLLER_BUTTON_LEFTSHOULDER, control::One},
    {Kind::Key, SDL_SCANCODE_2, control::Two},
    {Kind::Button, SDL_CONTROLLER_BUTTON_RIGHTSHOULDER, control::Two},
    {Kind::Key, SDL_SCANCODE_F1, control::Home},
    {Kind::Key, SDL_SCANCODE_HOME, control::Home},
    {Kind::Button, SDL_CONTROLLER_BUTTON_GUIDE, control::Home},
    {Kind::Key, SDL_SCANCODE_LEFT, control::Left},
    {Kind::Button, SDL_CONTROLLER_BUTTON_DPAD_LEFT, control::Left},
    {Kind::Key, SDL_SCANCODE_RIGHT, control::Right},
    {Kind::Button, SDL_CONTROLLER_BUTTON_DPAD_RIGHT, control::Right},
    {Kind::Key, SDL_SCANCODE_UP, control::Up},
    {Kind::Button, SDL_CONTROLLER_BUTTON_DPAD_UP, control::Up},
    {Kind::Key, SDL_SCANCODE_DOWN, control::Down},
    {Kind::Button, SDL_CONTROLLER_BUTTON_DPAD_DOWN, control::Down},
    {Kind::Key, SDL_SCANCODE_A, control::WalkLeft},
    {Kind::Key, SDL_SCANCODE_D, control::WalkRight},
    {Kind::Key, SDL_SCANCODE_S, control::WalkBack},
    {Kind::Key, SDL_SCANCODE_W, control::WalkForward},
    {Kind::Key, SDL_SCANCODE_LCTRL, control::Slowly},
};

constexpr int kPlayers = 2;
// A tap lasts until the game has read it, a shake until the gesture is complete.
constexpr int kTapFrames = 2, kShakeFrames = 11;
constexpr int kTriggerPressed = 16384, kStickUsed = 8000;  // of 32767
// Pointer coordinates run from about -0.714 to 0.714 across the picture, and likewise down it.
constexpr float kVisible = 1 / 1.4f;                       // the pointer's range that covers the picture
constexpr double kPointerSpeed = 2 * kVisible / 0.8;       // across the picture in 0.8 s
constexpr float kFullPush = 0.4f;                          // of the pointer's range, from where the hand took hold
constexpr uint32_t kRumbleMilliseconds = 200;

// The held pointers lead into kBindings, so two keys for the same control are held separately and
// letting go of one doesn't release the other. A lost player is one whose remote was disconnected
// along with its pad.
struct Player {
    std::vector<const Binding*> held;
    std::array<int, kControls> tappedUntil{};  // frame
    SDL_GameController* pad = nullptr;
    bool lost = false;
    int64_t rumbleRenewal = 0;
};

Player s_players[kPlayers];
int64_t s_polled = 0;
bool s_mouseMovedLast = false;
bool s_hadFocus = false, s_hasFocus = false;
bool s_mousePushes = false;
float s_holdX = 0, s_holdY = 0;  // where the mouse took hold

void bringBack(int player) {
    // The flag is cleared in the same step, so the remote is reset once and not again with every
    // further input.
    if (std::exchange(s_players[player].lost, false)) connectRemote(player, true);
}

void use(int player, bool pad) {
    takeUp(player, pad);
    bringBack(player);
}

// Notes that an input went down or up. One that is held joins the player's list; a fresh press
// also sets tappedUntil, so that a press and release between two updates still gets through.
void press(int player, Kind kind, int code, bool down) {
    const auto binding = std::find_if(std::begin(kBindings), std::end(kBindings),
                                      [&](const Binding& b) { return b.kind == kind && b.code == code; });
    const bool pad = kind == Kind::Button || kind == Kind::Trigger;
    if (down) {
        // This comes before the test for a binding, so a key without one also changes the player's
        // device and brings back a lost remote.
        use(player, pad);
        remote(player).clicked = kind == Kind::Mouse;
    }
    if (binding == std::end(kBindings)) return;
    Player& state = s_players[player];
    // Erasing before adding keeps a binding from being in the list twice, and tells whether it was
    // down already.
    const bool wasDown = std::erase(state.held, &*binding) > 0;
    if (!down) return;
    // The wheel sends no release, so it would be held for good; its shake lasts by tappedUntil
    // alone.
    if (kind != Kind::Wheel) state.held.push_back(&*binding);
    // A trigger reports every movement while it is pressed, and these reports must not prolong the
    // tap.
    if (wasDown) return;
    for (int bit = 0; bit < kControls; ++bit) {
        if (binding->control >> bit & 1) {
            // A key tapped in frame 100 gets 102 here and counts as held in frames 100 and 101; a
            // shake gets 111 and lasts to frame 110. The Escape key sets two bits, and both get
            // their time.
            state.tappedUntil[bit] = frame() + (binding->control == control::Shake ? kShakeFrames : kTapFrames);
        }
    }
}

// Lets go of either the pad's inputs or those of keyboard and mouse. Taps that have begun still
// run out.
void releaseAll(int player, bool pad) {
    std::erase_if(s_players[player].held, [&](const Binding* binding) {
        return (binding->kind == Kind::Button || binding->kind == Kind::Trigger) == pad;
    });
}

int playerOf(SDL_JoystickID id) {
    SDL_GameController* pad = SDL_GameControllerFromInstanceID(id);
    for (int player = 0; player < kPlayers; ++player) {
        // Without the test for null, an unknown pad would match the first player who has none.
        if (pad && s_players[player].pad == pad) return player;
    }
    return -1;
}

// It goes to a player who is waiting for one before it goes to one who plays without.
void addPad(int device) {
    int first = options().pad1Player - 1;
    // Player 1 - first is the other of the two, which works only while kPlayers is 2.
    if (s_players[1 - first].lost && !s_players[first].lost) first = 1 - first;
    for (const int player : {first, 1 - first}) {
        if (s_players[player].pad) continue;
        s_players[player].pad = SDL_GameControllerOpen(device);
        if (!s_players[player].pad) return;
        // Calling an unconnected player lost makes bringBack connect the remote. One that is
        // connected already keeps its record as it is.
        s_players[player].lost = !remote(player).connected;
        bringBack(player);
        return;
    }
}

void removePad(int player) {
    Player& state = s_players[player];
    SDL_GameControllerClose(state.pad);
    state.pad = nullptr;
    releaseAll(player, true);
    // The pad's inputs are released in either case, but a player who has since turned to the
    // keyboard keeps the remote.
    if (!holdsPad(player)) return;  // keyboard and mouse are still there
    connectRemote(player, false);
    state.lost = true;
}

void point(int x, int y) {
    const auto [across, down] = placeInPicture(x, y);
    Remote& record = remote(0);
    s_mouseMovedLast = true;
    record.pointing = across >= 0 && across <= 1 && down >= 0 && down <= 1;
    // Beside the picture the pointer keeps its last place.
    if (!record.pointing) return;
    // Three quarters across, 0.75 becomes 0.5 and then about 0.357; the middle of the picture is
    // 0.
    record.x = (2 * across - 1) * kVisible;
    record.y = (2 * down - 1) * kVisible;
}

float axis(SDL_GameController* pad, SDL_GameControllerAxis which) {
    return float(SDL_GameControllerGetAxis(pad, which)) / 32767;
}

// The right stick moves the pointer over the picture, in both directions equally fast; pixel by pixel when it is
// hardly pushed.
void movePointer(int player, double seconds) {
    SDL_GameController* pad = s_players[player].pad;
    const float x = axis(pad, SDL_CONTROLLER_AXIS_RIGHTX), y = axis(pad, SDL_CONTROLLER_AXIS_RIGHTY);
    constexpr float kDeadZone = kStickUsed / 32767.0f;
    // The dead zone is taken off and the rest stretched to 0 to 1, so the speed starts from
    // nothing at its edge. The length is capped because a stick can go beyond 1 in the corners.
    const float length = std::hypot(x, y), pushed = (std::min(length, 1.0f) - kDeadZone) / (1 - kDeadZone);
    // This also keeps a length of 0 from reaching the division below.
    if (pushed <= 0) return;
    if (player == 0) s_mouseMovedLast = false;
    Remote& record = remote(player);
    // A pointer that was off the picture starts in the middle.
    if (!std::exchange(record.pointing, true)) record.x = record.y = 0;
    // Squaring makes small pushes finer: half of the way beyond the dead zone gives a quarter of
    // the speed. Dividing by the length leaves only the direction of x and y.
    const float way = float(kPointerSpeed * seconds) * pushed * pushed / length;
    const float aspect = options().wide ? 16 / 9.0f : 4 / 3.0f;
    record.x = std::clamp(record.x + x * way, -kVisible, kVisible);
    // Both coordinates have the same range although the picture is wider than high, so the same
    // speed on screen needs a larger step down than across.
    record.y = std::clamp(record.y + y * way * aspect, -kVisible, kVisible);
}

bool holdsWithMouse() {
    return std::ranges::any_of(s_players[0].held, [](const Binding* binding) {
        return binding->kind == Kind::Mouse && binding->code == SDL_BUTTON_LEFT;
    });
}

// The stick follows the distance from where the button went down: 0.2 to the right is half of
// kFullPush and gives 48. Each direction is capped on its own.
void pushWithMouse(int& stickX, int& stickY) {
    const auto push = [](float way) { return int(std::lround(kFullStick * std::clamp(way / kFullPush, -1.0f, 1.0f))); };
    stickX = push(remote(0).x - s_holdX);
    stickY = -push(remote(0).y - s_holdY);
}

void rumble(int player) {
    Player& state = s_players[player];
    const bool on = remote(player).motor && rumbleEnabled();
    if (on && now() >= state.rumbleRenewal) {
        SDL_GameControllerRumble(state.pad, 0xFFFF, 0xFFFF, kRumbleMilliseconds);
        // Renewed after 100 ms, half the length of a rumble, so that there is no gap between two.
        // A renewal time other than 0 also means that the motor was started, so it is stopped once
        // and not at every update.
        state.rumbleRenewal = now() + kRumbleMilliseconds * kSecond / 1000 / 2;
    } else if (!on && state.rumbleRenewal) {
        SDL_GameControllerRumble(state.pad, 0, 0, 0);
        state.rumbleRenewal = 0;
    }
}

void updatePlayer(int player, double seconds) {
    Player& state = s_players[player];
    uint32_t controls = 0;
    for (const Binding* binding : state.held) controls |= binding->control;
    for (int bit = 0; bit < kControls; ++bit) {
        // Added to what is held, so an input released early stays on until its frames are over.
        if (frame() < state.tappedUntil[bit]) controls |= 1u << bit;
    }
    int stickX = 0, stickY = 0;
    if (state.pad) {
        // Its length is the hero's speed, which must not be greater in the corners.
        const float x = axis(state.pad, SDL_CONTROLLER_AXIS_LEFTX), y = axis(state.pad, SDL_CONTROLLER_AXIS_LEFTY);
        // Pushed fully into a corner, x and y of 1 have a length of 1.41 and give 68 each; within
        // the circle the scale is simply 96.
        const float scale = kFullStick / std::max(std::hypot(x, y), 1.0f);
        stickX = int(std::lround(x * scale));
        // SDL counts downwards, whereas forward is positive on the remote's stick.
        stickY = -int(std::lround(y * scale));
        movePointer(player, seconds);
        rumble(player);
    }
    // Comes after the pad, so a push with the mouse replaces its stick. Walking keys in turn
    // replace both in setControls.
    if (player == 0 && s_mousePushes && holdsWithMouse()) pushWithMouse(stickX, stickY);
    if (remote(player).connected) setControls(player, controls, stickX, stickY);
}

void reportUnknownPad(int device) {
    // SDL announces every joystick this way; those whose buttons it knows get a controller event
    // as well, which leads to addPad.
    if (SDL_IsGameController(device)) return;
    char guid[33];
    SDL_JoystickGetGUIDString(SDL_JoystickGetDeviceGUID(device), guid, sizeof guid);
    const char* name = SDL_JoystickNameForIndex(device);
    log(std::string("The buttons of \"") + (name ? name : "a controller") +
        "\" are unknown. SDL_GAMECONTROLLERCONFIG can name them: " + guid + ",...");
}

void handlePadEvent(const SDL_Event& event) {
    if (event.type == SDL_JOYDEVICEADDED) return reportUnknownPad(event.jdevice.which);
    if (event.type == SDL_CONTROLLERDEVICEADDED) return addPad(event.cdevice.which);
    // An added device comes with its index, which addPad needs for opening it; later events carry
    // the instance id, by which playerOf finds the pad.
    const int player = playerOf(event.type == SDL_CONTROLLERAXISMOTION ? event.caxis.which : event.cbutton.which);
    if (player < 0) return;
    switch (event.type) {
        case SDL_CONTROLLERDEVICEREMOVED:
            removePad(player);
            break;
        case SDL_CONTROLLERBUTTONDOWN:
        case SDL_CONTROLLERBUTTONUP:
            if (event.cbutton.button == SDL_CONTROLLER_BUTTON_RIGHTSTICK) remote(player).x = remote(player).y = 0;
            press(player, Kind::Button, event.cbutton.button, event.type == SDL_CONTROLLERBUTTONDOWN);
            break;
        case SDL_CONTROLLERAXISMOTION:
            // SDL numbers the two triggers after the four axes of the sticks.
            if (event.caxis.axis >= SDL_CONTROLLER_AXIS_TRIGGERLEFT) {
                press(player, Kind::Trigger, event.caxis.axis, event.caxis.value > kTriggerPressed);
            } else if (std::abs(event.caxis.value) > kStickUsed) {
                use(player, true);
            }
            break;
    }
}

// The system's own pointer is only seen beside the picture.
void showSystemPointer() { SDL_ShowCursor(keepPointerPicture() || !remote(0).pointing ? SDL_ENABLE : SDL_DISABLE); }

void handleWindowEvent(uint8_t event) {
    if (event == SDL_WINDOWEVENT_LEAVE) remote(0).pointing = false;
    if (event == SDL_WINDOWEVENT_FOCUS_GAINED) s_hadFocus = s_hasFocus = true;
    if (event == SDL_WINDOWEVENT_FOCUS_LOST) {
        s_hasFocus = false;
        // A key let go while another window has the focus would otherwise stay held. Pad inputs
        // are left alone.
        releaseAll(0, false);
    }
}

}  // namespace

// Stopping first closes pads from an earlier start before the players that hold them are emptied.
// Only the first remote is connected; another one follows when its player gets a pad.
void startDevices() {
    stopDevices();
    for (Player& player : s_players) player = {};
    takeUp(0, false);
    for (int channel = 0; channel < kRemotes; ++channel) connectRemote(channel, channel == 0);
    rumbleEnabled() = true;
    s_polled = 0;
    s_hadFocus = s_hasFocus = false;
    setTyping(false);
    setMousePushing(false);
    // Off screen no window ever has the focus.
    if (!onScreen()) SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1");
    // Without it the game is played with keyboard and mouse.
    if (SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER) != 0) log(std::string("No gamepads: ") + SDL_GetError());
}

// Pads are closed before their subsystem ends. Cleared pointers and the test with SDL_WasInit
// allow a second call.
void stopDevices() {
    dropPointerPicture();
    s_mouseMovedLast = false;
    for (Player& player : s_players) {
        if (player.pad) SDL_GameControllerClose(player.pad);
        player.pad = nullptr;
    }
    if (SDL_WasInit(SDL_INIT_GAMECONTROLLER)) SDL_QuitSubSystem(SDL_INIT_GAMECONTROLLER);
}

void handleDeviceEvent(const SDL_Event& event) {
    switch (event.type) {
        case SDL_KEYDOWN:
        case SDL_KEYUP:
            if (!event.key.repeat) press(0, Kind::Key, event.key.keysym.scancode, event.type == SDL_KEYDOWN);
            break;
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            // The pointer is moved first, so that the hold below begins where the button went
            // down.
            point(event.button.x, event.button.y);
            if (event.type == SDL_MOUSEBUTTONDOWN) s_holdX = remote(0).x, s_holdY = remote(0).y;
            press(0, Kind::Mouse, event.button.button, event.type == SDL_MOUSEBUTTONDOWN);
            break;
        case SDL_MOUSEWHEEL:
            // Both directions of the wheel shake alike.
            press(0, Kind::Wheel, 0, true);
            break;
        case SDL_MOUSEMOTION:
            point(event.motion.x, event.motion.y);
            break;
        case SDL_WINDOWEVENT:
            handleWindowEvent(event.window.event);
            break;
        default:
            handlePadEvent(event);
            break;
    }
}

// The control must have a key in kBindings, as each one has now, since the result isn't compared
// with the end. The order of the table decides: Plus gives Escape, which stands before P.
int keyFor(uint32_t control) {
    const auto binding =
        std::ranges::find_if(kBindings, [&](const Binding& b) { return b.kind == Kind::Key && b.control & control; });
    return binding->code;
}

void updateDevices() {
    const int64_t time = now();
    // The time since the last update makes the pointer's speed independent of how often this is
    // called.
    const double seconds = double(time - std::exchange(s_polled, time)) / kSecond;
    for (int player = 0; player < kPlayers; ++player) updatePlayer(player, seconds);
    showSystemPointer();
}

bool mousePoints() { return s_mouseMovedLast && remote(0).pointing && !scriptRuns(); }

void setMousePushing(bool pushing) { s_mousePushes = pushing; }

// A window that never had the focus since the start doesn't count as forsaken.
bool isForsaken() { return s_hadFocus && !s_hasFocus; }

}  // namespace host
