/*
 * Drives simulated remotes through host::remote and checks what the game makes of them. A test
 * changes the record of a port, runs Frames so that the game reads it, and then asks by message,
 * with Ask for the state of a port and Inquire for what a player's controller answers. The motor
 * goes the other way: a message starts it and Motor reads it back from the record. The sensor bar,
 * RumbleState and CDoubleClickWatcher are also tested directly, with numbers and time steps given
 * by hand.
 */
#include "game/Controllers/CDoubleClickWatcher.h"
#include "game/Controllers/CWiiControlManager.h"
#include "game/Controllers/Gestures/Gesture.h"
#include "game/Controllers/MesquoCodeManager.h"
#include "game/Controllers/Wii/CWiiControlBehaviour.h"
#include "game/Controllers/Wii/RumbleState.h"
#include "game/Controllers/Wii/SensorBar.h"
#include "game/Objects/Characters/PlayerCount.h"
#include "game/Objects/Settings/Options.h"
#include "game/System/HomeMenu/HomeMenu.h"
#include "game/UI/Hud/UI_Manager.h"
#include "game/UI/UICore/MessageBox.h"
#include "tests/game/Game.h"

namespace {

using namespace InputDevices;
namespace Logic = RWS::MainLoop::Logic;

class Remotes : public Game {
protected:
    Remotes() {
        Open();
        Plug(1);
        Frames(2);
    }
    // The number of players and the vibration setting are global and would carry over into the
    // next test.
    ~Remotes() override {
        g_numPlayers = 0;
        Settings::Options::SetVibration(true, false);
    }

    static void Plug(uint32_t port, uint16_t buttons = 0, int8_t stickX = 0, int8_t stickY = 0) {
        host::remote(static_cast<int>(port)) = {
            .connected = true, .nunchuk = true, .buttons = buttons, .stickX = stickX, .stickY = stickY};
    }
    // The message carries a pointer to the query, and the listener writes its answer there before
    // SendMsg returns.
    template <class Query>
    static Query Ask(const RWS::CEventId& id, uint32_t port) {
        Query query{port};
        RWS::SendMsg(id, &query);
        return query;
    }
    static uint32_t Buttons(uint32_t port) { return Ask<GetPadButtons>(GetRawPadButtonMask, port).buttons; }
    // Of one remote, as a player's controller asks.
    static float Inquire(const char* name, uint32_t port) {
        // Takes two steps: the port's controller is looked up first, then the message goes to that
        // handler alone and brings the answer back in itself. For INQ_ACTN_JUMP that is 1 while A
        // counts as held and -1 otherwise.
        RWS::CEventId id;
        RWS::CEventHandler::RegisterMsg(id, name);
        RWS::CMsg msg(id);
        RWS::SendMsgToEventHandler(msg, Ask<GetWiiController>(GetWiiControllerEvent, port).p_controller);
        return MsgGetReal(msg);
    }
    // One letter for each frame.
    static std::string Motor(int frames) {
        std::string motor;
        for (; frames > 0; --frames) {
            Frames();
            motor += host::remote(1).motor ? '#' : '.';
        }
        return motor;
    }
    static void Rumble(float strength, float seconds) {
        RumbleStartData start{1, strength, seconds};
        RWS::SendMsg(MsgPlayRumble, &start);
    }
};

TEST_F(Remotes, APressIsHeardInItsOwnFrame) {
    struct Controller : RWS::CEventHandler {
        void HandleEvents(RWS::CMsg&) override {
            // Asked from inside the tick, so the remotes must have been read before the tick is
            // sent. If they were read after it, the answer would lag one frame behind the button.
            jumps = Inquire("INQ_ACTN_JUMP", 0) > 0 && Buttons(0) == WPAD_BUTTON_A;
        }
        bool jumps = false;
    } controller;
    controller.LinkMsg(RWS::iMsgRunningTick);
    controller.LinkMsg(RWS::iMsgPausedTick);
    for (const auto mode : {Logic::Running, Logic::Paused}) {
        mode();
        for (const bool held : {true, false}) {
            host::remote(0).buttons = held ? WPAD_BUTTON_A : 0;
            Frames();
            EXPECT_EQ(controller.jumps, held);
        }
    }
}

TEST_F(Remotes, APressBelongsToOne) {
    const auto hold = [](uint16_t buttons) {
        host::remote(0).buttons = buttons;
        Frames(2);
        return std::to_string(Buttons(0)) + (Inquire("INQ_ACTN_JUMP", 0) > 0 ? " jumps" : "") +
               (Inquire("MSG_STICK_Y", 0) > 0 ? " walks" : "");
    };
    // The stick stays pushed throughout. "walks" in every result shows that just the button is
    // withheld, not the whole remote.
    host::remote(0).stickY = 96;
    const std::string pressed = std::to_string(+WPAD_BUTTON_A) + " jumps walks", nothing = "0 walks";
    const std::pair<const char*, std::function<void(bool)>> owners[] = {
        {"the system menu", [](bool open) { open ? ShowHomeMenu() : EndHomeMenu(); }},
        {"a pause", [](bool begins) { begins ? Logic::Paused() : Logic::Running(); }},
        {"a text", [](bool open) { open ? (new MessageBox::CMsgBox)->Init() : MessageBox::DeleteAll(); }},
    };
    for (const auto& [name, own] : owners) {
        SCOPED_TRACE(name);
        EXPECT_EQ(hold(WPAD_BUTTON_A), pressed);
        hold(0);
        own(true);
        Frames();
        // Pressed while the owner has the input and held beyond its end. The press must not turn
        // into a jump afterwards; it counts for nothing until the button is let go, and the first
        // press of the next round is heard again.
        host::remote(0).buttons = WPAD_BUTTON_A;
        Frames();
        own(false);
        EXPECT_EQ(hold(WPAD_BUTTON_A), nothing) << "held since";
        EXPECT_EQ(hold(0), nothing);
    }
}

TEST_F(Remotes, EachAnswersForItsOwnPort) {
    host::Remote& second = host::remote(1);
    second.buttons = WPAD_BUTTON_A | WPAD_BUTTON_LEFT | WPAD_BUTTON_PLUS | WPAD_BUTTON_MINUS;
    second.stickX = 127, second.stickY = 48;
    second.acc[0] = 512, second.acc[1] = 256, second.nunAcc[2] = 512;
    second.battery = 2;
    Frames(50);
    EXPECT_EQ(Ask<GetPadButtons>(GetPadButtonsEvent, 1).buttons, EButton_Accept | EButton_DPad_Left | EButton_Face_Top);
    // A stick value of 96 is full: 127 is cut to 1 and 48 gives 0.5. The pad's answer has both
    // axes reversed, while the controller turns y back, hence -0.5 here and 0.5 there.
    const RwV2d stick = Ask<GetPadStick>(GetPadStickEvent, 1).StickMag;
    EXPECT_TRUE(stick.x == -1 && stick.y == -0.5f && Inquire("MSG_STICK_X", 1) == -1 &&
                Inquire("MSG_STICK_Y", 1) == 0.5f);
    // 512 units are a force of 1. The first axis comes out as -x, the second as -z and the third
    // as y, so 512 and 256 on the remote give (-1, 0, -0.5), and 512 on the nunchuk's third gives
    // (0, 1, 0).
    EXPECT_TRUE(Ask<GetAccelerometerValues>(GetAccelerometerValuesEvent, 1).force == NVec3(-1, 0, -0.5f));
    EXPECT_TRUE(Ask<GetAccelerometerValues>(GetNunchuckAccelerometerValuesEvent, 1).force == NVec3(0, 1, 0));
    EXPECT_EQ(Ask<GetControllerPower>(GetControllerPowerEvent, 1).power, 2u);
    EXPECT_TRUE(Buttons(0) == 0 && Inquire("INQ_ACTN_JUMP", 0) == -1 && Inquire("INQ_ACTN_JUMP", 1) == 1);

    second.nunchuk = false;
    Frames(2);
    // The record still says 127 for the stick, but without a nunchuk it has to read as centred.
    // The buttons aren't affected.
    EXPECT_TRUE(Buttons(1) == second.buttons && Inquire("MSG_STICK_X", 1) == 0);
    CWiiControlManager::StopController(1);
    second.buttons = WPAD_BUTTON_HOME | WPAD_BUTTON_B;
    Frames();
    // Of two buttons pressed together after StopController, HOME gets through and B is held back.
    EXPECT_EQ(Buttons(1), WPAD_BUTTON_HOME);
}

TEST_F(Remotes, EitherIsLostWithAButtonHeldAndFoundAgain) {
    g_numPlayers = 2;
    for (const uint32_t lost : {0u, 1u}) {
        const uint32_t other = 1 - lost;
        for (const uint32_t port : {0u, 1u}) Plug(port, WPAD_BUTTON_A, 96, 0);
        Frames();
        host::remote(static_cast<int>(lost)).connected = false;  // its record keeps the button
        Frames(2);
        EXPECT_TRUE(Buttons(lost) == 0 && Ask<GetPadButtons>(GetPadButtonsEvent, lost).buttons == 0);
        EXPECT_TRUE(Inquire("INQ_ACTN_JUMP", lost) == -1 && Inquire("MSG_STICK_X", lost) == 0);
        // Each port has two bits, the lower ones for port 0. Losing port 0 leaves 0xC, losing port
        // 1 leaves 0x3, and 0xF means that both are there.
        EXPECT_EQ(HUD::UI_Manager::padConnectFlags, lost == 0 ? 0xCu : 0x3u);
        // Comes back with another button and another stick direction, so that values left from
        // before the loss would be noticed.
        Plug(lost, WPAD_BUTTON_Z, 0, 96);
        for (int frame = 0; frame < 2; ++frame) {
            Frames();
            EXPECT_TRUE(Buttons(other) == WPAD_BUTTON_A && Inquire("MSG_STICK_X", other) == -1);
        }
        EXPECT_TRUE(Buttons(lost) == WPAD_BUTTON_Z && Inquire("MSG_STICK_Y", lost) == 1);
        EXPECT_EQ(HUD::UI_Manager::padConnectFlags, 0xFu);
    }
    g_numPlayers = 1;
    host::remote(1).connected = false;
    Plug(2);
    Frames(2);
    EXPECT_EQ(HUD::UI_Manager::padConnectFlags, 0xFu) << "the second player isn't in the game";
    EXPECT_FALSE(host::remote(2).connected) << "two play, no more";
}

TEST_F(Remotes, ThePointerBearsOneBadReading) {
    const auto pointer = [] { return NVec3(Ask<GetPointerPosition>(GetPointerPositionEvent, 1).pos); };
    host::remote(1).pointing = true;
    host::remote(1).x = 1;
    SetPointerRayScreenOffset(1, -10, 5);
    Frames();
    // An x of 1 lies at 640 and the untouched y at 240; the offsets of -10 and 5 make 630 and 245.
    EXPECT_TRUE(pointer() == NVec3(630, 245, 1));
    SetPointerRayScreenOffset(1, 0, 0);
    EnablePointerParams off{1, false};
    RWS::SendMsg(MsgEnablePointer, &off);
    Frames();
    // The first frame without a pointer still answers with the last place, and the second gives it
    // up with a third value of -1.
    EXPECT_TRUE(pointer() == NVec3(640, 240, 1));
    Frames();
    EXPECT_TRUE(pointer() == NVec3(0, 0, -1));
}

TEST(SensorBar, TwoDotsSayWhereARemotePointsAndHowFarItIs) {
    // Dots 200 apart give a distance of 1.334, and half of that gives twice as much. In the second
    // case the middle lies at 640, 128 right of the centre at 512, which moves x by 0.3125 to
    // 0.1875. The rolled bar moves y by the same amount instead. With one dot of size 0 a place is
    // still found, but no distance; with an id of 2 nothing is.
    const struct {
        WPADDot first, second;
        NVec3 pointer;
    } kCases[] = {
        {{412, 384, 1, 0}, {612, 384, 1, 1}, {0.5f, 0.5f, 1.334f}},
        {{540, 384, 1, 0}, {740, 384, 1, 1}, {0.1875f, 0.5f, 1.334f}},
        {{640, 334, 1, 0}, {640, 434, 1, 1}, {0.5f, 0.8125f, 2.668f}},  // rolled by a quarter turn
        {{540, 384, 0, 0}, {740, 384, 1, 1}, {0.375f, 0.5f, -1}},
        {{540, 384, 1, 0}, {740, 384, 1, 2}, {0, 0, -1}},
    };
    for (const auto& [first, second, pointer] : kCases) {
        WPADFSStatus status{};
        status.obj[0] = first, status.obj[1] = second;
        EXPECT_LT((pointer - NVec3(GetCoordinatesFromStatusObject(status))).Length(), 0.001f)
            << pointer.x << ' ' << pointer.y;
    }
}

TEST_F(Remotes, TheSecondOpensTheHomeMenuToo) {
    host::remote(1).buttons = WPAD_BUTTON_HOME | WPAD_BUTTON_B;
    Frames();
    EXPECT_FALSE(IsHomeMenuOpen());
    // HOME stays down from the frame before, so letting go of B is enough to open the menu.
    host::remote(1).buttons = WPAD_BUTTON_HOME;
    Frames();
    EXPECT_TRUE(IsHomeMenuOpen());
    EndHomeMenu();
}

TEST_F(Remotes, RumbleEndsAndLeavesNothingBehind) {
    Rumble(1, 0.15f);
    Rumble(1, 0.05f);
    // The counts fit 30 frames a second: 0.15 s are 4.5 frames, of which four show the motor on.
    EXPECT_EQ(Motor(6), "####..") << "a second request doesn't shorten the first";
    Rumble(0.05f, 0.35f);
    // A weak rumble is made by pulses, here one frame in three, as the motor itself is just on or
    // off.
    EXPECT_EQ(Motor(12), "..#..#..#...");

    for (const RWS::CEventId* stop : {&MsgStopSmallRumble, &MsgStopBigRumble}) {
        // A negative time means no end: it runs until one of the two stop messages arrives. The
        // bump of 0.1 s would be over after three frames.
        Rumble(1, -1);
        Rumble(1, 0.1f);
        EXPECT_EQ(Motor(40), std::string(40, '#')) << "a bump doesn't end it";
        RumbleStopData pad{1};
        RWS::SendMsg(*stop, &pad);
        EXPECT_EQ(Motor(2), "..");
    }

    Rumble(1, 10);
    Logic::Paused();
    EXPECT_EQ(Motor(2), "..");
    Logic::Running();
    EXPECT_EQ(Motor(2), "..") << "it doesn't come back";
    // If the 10 s from before the pause were still counting, this would run on past its two
    // frames.
    Rumble(1, 0.09f);
    EXPECT_EQ(Motor(4), "##..") << "nor does its time";

    Settings::Options::SetVibration(false, false);
    Rumble(1, 1);
    EXPECT_TRUE(Motor(2) == ".." && !host::remote(0).motor);
}

TEST_F(Remotes, ARampedMotorStopsAtItsTargetAndEndsInTime) {
    RumbleState motor;
    motor.SetTargetValue(1.5f, 2, 1);
    // After 0.75 s the value has risen to 0.75. At 1.5 s the same rise would give 1.5, but it
    // stands at 1, and at 2.25 s it is over.
    for (const float value : {0.75f, 1.0f, 0.0f}) {
        motor.Update(0.75f);
        EXPECT_EQ(motor.m_activeValue, value);
    }
}

TEST_F(Remotes, AShakeIsSwingsFromSideToSide) {
    // Returns the swing at which the shake is recognised, or 0 if 19 don't do. Time counts rather
    // than swings: 2 at a thirtieth of a second and 4 at a sixtieth are both 1/15 s. With no time
    // passing, or along the second axis, it never comes.
    const auto swingsNeeded = [](int axis, float dt) {
        Gesture gesture;
        gesture.SetWiiPad(1);
        for (int swing = 1; swing < 20; ++swing) {
            host::remote(1).acc[axis] = swing % 2 ? 512 : -512;
            Frames();
            if (gesture.Update(dt)) return swing;
        }
        return 0;
    };
    EXPECT_EQ(swingsNeeded(0, 1 / 30.0f), 2);
    EXPECT_EQ(swingsNeeded(0, 1 / 60.0f), 4);
    EXPECT_EQ(swingsNeeded(0, 0), 0);
    EXPECT_EQ(swingsNeeded(1, 1 / 30.0f), 0);

    Gesture gesture;
    int shakes = 0;
    for (int frame = 0; frame < 50; ++frame) {
        host::remote(0).acc[0] = frame % 2 ? 512 : -512;
        Frames();
        shakes += gesture.Update(1 / 30.0f);
    }
    // 50 frames are 1.67 s. One shake comes at the start and one after the rest; a third would
    // need a second rest, which no longer fits.
    EXPECT_EQ(shakes, 2) << "a second of rest between them";
}

TEST_F(Remotes, TheSecretSequenceCountsOnlyWhileItIsWatchedFor) {
    MesquoCodeManager watcher;
    for (const bool active : {false, true}) {
        watcher.SetActive(active);
        Press(WPAD_BUTTON_DOWN);
        for (const uint32_t buttons : sCorrectCode) {
            // Also checked before the first button of the second round, which proves that the
            // complete sequence entered while inactive left nothing behind.
            EXPECT_FALSE(watcher.GetCheatEntered());
            host::remote(0).buttons = static_cast<uint16_t>(buttons);
            Frames(3);
            Press(0);
        }
    }
    EXPECT_TRUE(watcher.GetCheatEntered());
}

// Each character is an update of 0.07 s: '#' down, '.' up, 'o' down while paused, 'x' down and cleared.
TEST(DoubleClicks, TellWhatWasDoneWithAButton) {
    // Indexed by the value of the message, so the letters have to keep the order of the
    // enumeration.
    constexpr char kLetters[] = " tpRsdhr";  // tapped pressed Repeat single double held released
    const struct {
        float window;
        std::string_view button, messages;
    } kCases[] = {
        {0.2f, "#...", "p|tr|s||"},
        {0.2f, "#.#...", "p|tr|pd|r|||"},
        {0.2f, "######.", "p||Rsh|||R|r|"},
        {0.0001f, "#.", "pRsh|r|"},
        {0, "##.", "pR|R|r|"},
        {0.2f, "oooo.", "p||||tr|"},
        {0.2f, "x#.#", "||r|p|"},
    };
    // With a window of 0.2 s the third update, at 0.21 s, is the first beyond it. A button
    // released by then gives "s" there, one still down gives "Rsh", and "R" again after three
    // more. Paused updates add no time, so four of them still end in a tap. Clear drops the
    // messages and the tap, but the release is still told.
    for (const auto& [window, button, messages] : kCases) {
        CDoubleClickWatcher watcher(window);
        std::string heard;
        for (const char state : button) {
            watcher.Update(state == 'o' ? 0 : 0.07f, state != '.');
            if (state == 'x') watcher.Clear();
            while (!watcher.IsEmpty()) heard += kLetters[watcher.PopMessage()];
            heard += '|';
        }
        EXPECT_EQ(heard, messages) << button << " with a window of " << window;
    }
}

TEST(DoubleClicks, AFullQueueKeepsTheOldest) {
    CDoubleClickWatcher watcher(1);
    for (int message = 0; message < 8; ++message) watcher.PushMessage(message < 7 ? bmTapped : bmHeld);
    // Seven messages fit. The eighth, the only bmHeld, is dropped, and the eighth pop finds the
    // queue empty.
    for (int message = 0; message < 8; ++message) EXPECT_EQ(watcher.PopMessage(), message < 7 ? bmTapped : bmNoMessage);
}

}  // namespace
