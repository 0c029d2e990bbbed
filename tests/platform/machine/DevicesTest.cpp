/*
 * Checks how keyboard, mouse and gamepads end up in the records of the two remotes that the game
 * reads. The tests feed in events, through the helpers or SDL's own queue, let frames pass and
 * compare buttons, stick, pointer, acceleration and connection. Frames matter here: a press is
 * kept until a frame has read it, and shakes and the pointer's movement go on from frame to frame.
 * Which device a player used last decides what happens when a gamepad is lost.
 */
#include <SDL.h>
#include <gtest/gtest.h>

#include "platform/host/Controls.h"
#include "platform/host/Hand.h"
#include "tests/Hands.h"

namespace {

using namespace hands;

constexpr float kEdge = 1 / 1.4f;  // the pointer at the picture's edge

class Devices : public testing::Test {
protected:
    explicit Devices(int pad1Player = 1) {
        host::Options options;
        options.nand = testing::TempDir();
        options.virtualTime = true;
        options.wide = false;
        options.pad1Player = pad1Player;
        host::start(options);
    }
    ~Devices() override { host::stop(); }

    static void frames(int count) {
        for (; count > 0; --count) host::nextFrame(true);
        host::RunCallbacks();
    }
    // Takes window units. The event goes through SDL's queue, so it has no effect before
    // RunCallbacks.
    static void moveMouse(int x, int y) {
        SDL_Event event{};
        event.type = SDL_MOUSEMOTION;
        event.motion.x = x;
        event.motion.y = y;
        SDL_PushEvent(&event);
        host::RunCallbacks();
    }

    // The references are bound before the constructor's body starts the host, so the records must
    // exist independently of it.
    host::Remote& m_first = host::remote(0);
    host::Remote& m_second = host::remote(1);
};

TEST_F(Devices, KeysAndMouseButtonsReachTheRecord) {
    const std::pair<SDL_Scancode, int> keys[] = {
        {SDL_SCANCODE_SPACE, 0x800},     {SDL_SCANCODE_RETURN, 0x800},  {SDL_SCANCODE_F, 0x400},
        {SDL_SCANCODE_BACKSPACE, 0x400}, {SDL_SCANCODE_LSHIFT, 0x2000}, {SDL_SCANCODE_Q, 0x4000},
        {SDL_SCANCODE_ESCAPE, 0x30},     {SDL_SCANCODE_P, 0x10},        {SDL_SCANCODE_M, 0x1000},
        {SDL_SCANCODE_1, 0x200},         {SDL_SCANCODE_2, 0x100},       {SDL_SCANCODE_HOME, 0x8000},
        {SDL_SCANCODE_F1, 0x8000},       {SDL_SCANCODE_LEFT, 0x1},      {SDL_SCANCODE_RIGHT, 0x2},
        {SDL_SCANCODE_DOWN, 0x4},        {SDL_SCANCODE_UP, 0x8},
    };
    for (const auto& [code, button] : keys) {
        key(code, true);
        EXPECT_EQ(m_first.buttons, button) << SDL_GetScancodeName(code);
        // Shows that a held key stays down. It also lets the game read the press; otherwise the
        // release below would not clear the button at once.
        frames(5);
        EXPECT_EQ(m_first.buttons, button) << SDL_GetScancodeName(code);
        key(code, false);
        EXPECT_EQ(m_first.buttons, 0) << SDL_GetScancodeName(code);
    }
    click(SDL_BUTTON_LEFT, true);
    click(SDL_BUTTON_RIGHT, true);
    // 0x800 and 0x400 together, the same bits that Space and F set.
    EXPECT_EQ(m_first.buttons, 0xC00) << "both skip a movie";
}

TEST_F(Devices, ATapLastsUntilTheGameHasReadIt) {
    key(SDL_SCANCODE_SPACE, true);
    // Pressed and released before any frame has passed: the button stays for one frame and is gone
    // after the next.
    key(SDL_SCANCODE_SPACE, false);
    frames(1);
    EXPECT_EQ(m_first.buttons, 0x800);
    frames(1);
    EXPECT_EQ(m_first.buttons, 0);
}

TEST_F(Devices, WalkingKeysAreAStickOfOneLength) {
    key(SDL_SCANCODE_W, true);
    EXPECT_EQ(m_first.stickY, 96);
    key(SDL_SCANCODE_A, true);
    // Two directions at once share the length of 96: divided by the root of 2 it gives 68 for
    // each. The control key halves that to 34.
    EXPECT_EQ(m_first.stickX, -68);
    EXPECT_EQ(m_first.stickY, 68);
    key(SDL_SCANCODE_LCTRL, true);
    EXPECT_EQ(m_first.stickX, -34);
    // Lets the frames read the keys, so that letting go counts at once.
    frames(3);
    for (const auto code : {SDL_SCANCODE_W, SDL_SCANCODE_A, SDL_SCANCODE_LCTRL}) key(code, false);
    EXPECT_TRUE(m_first.stickX == 0 && m_first.stickY == 0);
}

TEST_F(Devices, OneShakeSwingsLongEnoughForTheGesture) {
    key(SDL_SCANCODE_E, true);
    key(SDL_SCANCODE_E, false);
    // The press has already set the acceleration to one side. From there its sign changes with
    // each of ten frames, and two more bring it to rest.
    for (int read = 0; read < 10; ++read) {
        const int before = m_first.acc[0];
        frames(1);
        EXPECT_EQ(std::abs(m_first.acc[0]), 512);
        EXPECT_EQ(m_first.acc[0], -before);
    }
    frames(2);
    EXPECT_EQ(m_first.acc[0], 0);
}

TEST_F(Devices, TheMousePointsWhereItIsOverThePicture) {
    // A picture of 4:3 in the middle of a window that is 200 units wider.
    SDL_SetWindowSize(SDL_GL_GetCurrentWindow(), 1160, 720);
    // The picture is laid out anew for the changed window: 720 high at 4:3 is 960 wide, which
    // leaves 100 units on either side.
    host::window().show();
    EXPECT_EQ(host::window().picture.x, 100);
    EXPECT_EQ(host::window().picture.width, 960);
    moveMouse(580, 360);
    EXPECT_TRUE(m_first.pointing && m_first.x == 0 && m_first.y == 0);
    // The lower left corner still belongs to the picture, whose y grows downwards; one unit
    // further left, below, does not.
    moveMouse(100, 720);
    EXPECT_FLOAT_EQ(m_first.x, -kEdge);
    EXPECT_FLOAT_EQ(m_first.y, kEdge);
    moveMouse(99, 360);
    EXPECT_FALSE(m_first.pointing);
    // Gives the tests that follow the usual window again.
    SDL_SetWindowSize(SDL_GL_GetCurrentWindow(), 960, 720);
}

// Passing frames must not write the record anew while no device does anything, or tests could not
// set it by hand.
TEST_F(Devices, WhatATestWritesStaysUntilADeviceChangesIt) {
    m_first.buttons = 0x2000;
    m_first.acc[0] = 77;
    frames(3);
    EXPECT_TRUE(m_first.buttons == 0x2000 && m_first.acc[0] == 77);
}

TEST_F(Devices, TheFirstGamepadIsThePlayersToo) {
    Pad pad;
    pad.press(SDL_CONTROLLER_BUTTON_A, true);
    pad.press(SDL_CONTROLLER_BUTTON_X, true);
    pad.set(SDL_CONTROLLER_AXIS_TRIGGERRIGHT, 32767);
    key(SDL_SCANCODE_1, true);
    // Keyboard and gamepad add up: 0x200 comes from the key 1 and the rest from the pad.
    EXPECT_EQ(m_first.buttons, 0x2E00);

    pad.set(SDL_CONTROLLER_AXIS_LEFTX, 32767);
    pad.set(SDL_CONTROLLER_AXIS_LEFTY, -32767);
    EXPECT_TRUE(m_first.stickX == 68 && m_first.stickY == 68) << "right and up are positive; no longer than straight";

    // Little more than a third of the full deflection moves the pointer by less than about a pixel
    // a frame. Full deflection, below, covers 320 pixels in 12 frames, some 27 each, so speed
    // grows much faster than the stick moves.
    pad.set(SDL_CONTROLLER_AXIS_RIGHTX, 12000);
    const float before = m_first.x;
    frames(1);
    EXPECT_NEAR((m_first.x - before) / kEdge * 320, 0.7, 0.3) << "pixels";
    // Pressing the stick puts the pointer back in the middle, where the next measurement has to
    // start.
    pad.press(SDL_CONTROLLER_BUTTON_RIGHTSTICK, true);
    pad.press(SDL_CONTROLLER_BUTTON_RIGHTSTICK, false);

    pad.set(SDL_CONTROLLER_AXIS_RIGHTX, -32767);
    frames(12);
    EXPECT_TRUE(m_first.pointing);
    EXPECT_NEAR(m_first.x, -kEdge, 0.01) << "half the picture in 0.4 s";
    pad.press(SDL_CONTROLLER_BUTTON_RIGHTSTICK, true);
    EXPECT_NEAR(m_first.x, 0, 0.01);

    m_first.motor = true;
    // Long enough to see that the rumble lasts as long as the motor is on.
    frames(20);
    EXPECT_EQ(pad.rumble, 0xFFFF);
    m_first.motor = false;
    frames(1);
    EXPECT_EQ(pad.rumble, 0);
}

TEST_F(Devices, TextsCanSpeakOfWhatIsInTheHand) {
    EXPECT_TRUE(!host::holdsPad(0) && host::holdsPad(1)) << "only the first player has a keyboard";
    EXPECT_STREQ(host::keyName(host::control::A), "Space");
    EXPECT_STREQ(host::keyName(host::control::WalkForward), "W");
    Pad pad;
    EXPECT_FALSE(host::holdsPad(0)) << "it only lies there";
    pad.press(SDL_CONTROLLER_BUTTON_A, true);
    EXPECT_TRUE(host::holdsPad(0));
    // One use of the mouse is enough to switch the first player's texts back to the keyboard.
    click(SDL_BUTTON_LEFT, true);
    EXPECT_FALSE(host::holdsPad(0));
}

TEST_F(Devices, LosingThePadInUseDisconnectsUntilThatPlayerHasADevice) {
    Pad first, second;
    EXPECT_TRUE(m_first.connected && m_second.connected && m_second.nunchuk);
    // The first pad went to the first player, so this one is the second's and must not show in the
    // other record.
    second.press(SDL_CONTROLLER_BUTTON_Y, true);
    EXPECT_EQ(m_second.buttons, 0x4000);
    EXPECT_EQ(m_first.buttons, 0);

    second.unplug();
    EXPECT_TRUE(m_first.connected && !m_second.connected && m_second.buttons == 0);
    {
        // Lives only in this block, and its end unplugs it again.
        Pad again;
        EXPECT_TRUE(m_second.connected);
    }
    EXPECT_FALSE(m_second.connected);
    key(SDL_SCANCODE_SPACE, true);
    EXPECT_FALSE(m_second.connected) << "the keyboard is the first player's";

    first.unplug();
    // Space, pressed above, made the keyboard the first player's device in use, so losing the pad
    // does not matter.
    EXPECT_TRUE(m_first.connected) << "the keyboard was used last";
    Pad found;
    EXPECT_TRUE(m_second.connected) << "who waits for a pad gets it first";
    Pad third;
    third.press(SDL_CONTROLLER_BUTTON_A, true);
    found.press(SDL_CONTROLLER_BUTTON_X, true);
    // The presses are read before the pad goes, so a button that stayed on would be a leftover,
    // not a tap still waiting.
    frames(3);
    third.unplug();
    // Space is still held down here, yet the disconnected record shows no button.
    EXPECT_TRUE(!m_first.connected && m_first.buttons == 0 && m_second.buttons == 0x400);
    key(SDL_SCANCODE_SPACE, false);
    // Using the keyboard brings the first player back, without touching what the second one holds.
    key(SDL_SCANCODE_W, true);
    EXPECT_TRUE(m_first.connected && m_second.buttons == 0x400);
}

// Starts the host with the first gamepad given to player 2, who is disconnected until there is
// one.
class DevicesOfTwo : public Devices {
protected:
    DevicesOfTwo() : Devices(2) {}
};

TEST_F(DevicesOfTwo, TheFirstGamepadMayBelongToTheSecondPlayer) {
    EXPECT_FALSE(m_second.connected);
    Pad pad;
    pad.press(SDL_CONTROLLER_BUTTON_B, true);
    EXPECT_TRUE(m_second.connected && m_second.buttons == 0x400 && m_first.buttons == 0);
}

}  // namespace
