/*
 * Drives windows of buttons with a simulated mouse, keyboard, pad and remotes, and compares what
 * the buttons report with an expected string. A test loads its window through Show, sends input
 * through helpers that run frames after a change so the game can take it in, and then reads
 * Heard() and Focused(). Heard() hands out what has gathered since it was last read, so the order
 * of the expectations matters. A click goes to wherever Mouse went last.
 */
#include <array>
#include <functional>
#include <string>

#include "game/Controllers/PadMsgs.h"
#include "game/PauseManager/PauseManager.h"
#include "game/UI/Hud/UI_Manager.h"
#include "platform/console/pad.h"
#include "platform/gx/gx.h"
#include "tests/Hands.h"
#include "tests/game/windows/WindowGame.h"

// A column A, B, C; to the right a popup that has slid in from far away; and three buttons that nobody can see.
class Buttons : public WindowGame {
protected:
    Buttons() : WindowGame(true) {}

    // Popup stands at 0,0 in its own grid and the transform carries it to 400,300, so its middle
    // is at 450,325. Hidden is out of sight by its own visibility, Faded by its opacity, Inside by
    // the grid around it.
    static std::string Menu() {
        return "<Window NavInitialButton='A'><Grid>" + ButtonAt("A", 100, 100, "OnBack='[Game]A'") +
               ButtonAt("Hidden", 100, 150, "Visibility='Hidden'") + ButtonAt("B", 100, 200) +
               ButtonAt("Faded", 100, 250, "Opacity='0'") + ButtonAt("C", 100, 300) + "<Grid Visibility='Hidden'>" +
               ButtonAt("Inside", 250, 300) + "</Grid>" +
               "<Grid><Grid.RenderTransform><TransformGroup><TranslateTransform X='400' Y='300'/></TransformGroup>"
               "</Grid.RenderTransform>" +
               ButtonAt("Popup", 0, 0) + "</Grid></Grid></Window>";
    }
    static void Show(const std::string& xaml) {
        ASSERT_TRUE(Load("w", xaml));
        Frames(2);
    }

    // To a place on the virtual screen.
    void Mouse(float x, float y) {
        const RwV2d screen = Windows().GetScreenDimensions();
        const auto& picture = host::window().picture;
        // The picture's corner is added after scaling: half-way across the virtual screen comes to
        // picture.x plus half of picture.width.
        m_mouse = {picture.x + int(x / screen.x * float(picture.width)),
                   picture.y + int(y / screen.y * float(picture.height))};
        hands::move(m_mouse);
        Frames(12);  // the pointer is smoothed
    }
    void MouseButton(bool down, uint8_t button = SDL_BUTTON_LEFT) {
        hands::click(button, down, m_mouse);
        Frames(2);
    }
    void Click(uint8_t button = SDL_BUTTON_LEFT) {
        for (const bool down : {true, false}) MouseButton(down, button);
    }
    static void Key(SDL_Scancode code) {
        for (const bool down : {true, false}) {
            hands::key(code, down);
            Frames(2);
        }
    }

private:
    SDL_Point m_mouse{};
};

TEST_F(Buttons, AreWorkedByTheMouseAlone) {
    Show(Menu());
    // In order: B, Hidden, Faded, C, Inside, the place Popup would have without its transform, and
    // Popup where it is drawn.
    for (const RwV2d place : {RwV2d{150, 225}, {150, 175}, {150, 275}, {150, 325}, {300, 325}, {50, 25}, {450, 325}}) {
        Mouse(place.x, place.y);
        Click();
    }
    EXPECT_TRUE(Windows().MouseOverAnyButton());
    Mouse(150, 125);
    Click(SDL_BUTTON_RIGHT);
    EXPECT_EQ(Heard(), "B C Popup back:A");
    EXPECT_TRUE(Windows().IsMouseOver("w", "A"));
    Mouse(700, 100);
    Click();
    EXPECT_EQ(Focused() + Heard(), "A") << "it stays lit, but a click beside it presses nothing";
    EXPECT_FALSE(Windows().MouseOverAnyButton());
    EXPECT_FALSE(Windows().IsMouseOver("w", "A"));
    Key(SDL_SCANCODE_RETURN);
    EXPECT_EQ(Heard(), "A");
}

TEST_F(Buttons, AClickMeansWhatLiesUnderIt) {
    Show(Menu());
    Mouse(150, 225);
    // The keys move the focus to C while the mouse rests on B, so Return presses C but the click
    // presses B.
    Key(SDL_SCANCODE_DOWN);
    Key(SDL_SCANCODE_RETURN);
    Click();
    EXPECT_EQ(Heard(), "C B");

    // Whoever moves the mouse while nobody wants it finds the choice where the game has put it.
    const auto switchPointer = [](bool on) {
        InputDevices::EnablePointerParams request{0, on};
        RWS::SendMsg(InputDevices::MsgEnablePointer, &request);
        Frames(5);
    };
    // Switching the pointer on again mustn't count as a movement: A keeps the focus the game gave
    // it, though a click still goes to C, where the mouse was taken meanwhile.
    switchPointer(false);
    Mouse(150, 325);
    Windows().SetFocus("w", "A");
    switchPointer(true);
    EXPECT_EQ(Focused(), "A");
    Click();
    EXPECT_EQ(Heard(), "C");
}

TEST_F(Buttons, AreWorkedByTheKeysAlone) {
    Show(Menu());
    Key(SDL_SCANCODE_BACKSPACE);
    // The second Right finds nothing beyond Popup and leaves the focus there, hence Popup twice.
    // The A key then leads back to C, W up to B and D across to Popup.
    for (const SDL_Scancode way : {SDL_SCANCODE_DOWN, SDL_SCANCODE_S, SDL_SCANCODE_RIGHT, SDL_SCANCODE_RIGHT,
                                   SDL_SCANCODE_A, SDL_SCANCODE_W, SDL_SCANCODE_D}) {
        Key(way);
        Key(SDL_SCANCODE_RETURN);
    }
    EXPECT_EQ(Heard(), "back:A B C Popup Popup C B Popup");
}

TEST_F(Buttons, AreWorkedByAPadAlone) {
    hands::Pad pad;
    Show(Menu());
    const auto press = [&](SDL_GameControllerButton button) {
        for (const bool down : {true, false}) {
            pad.press(button, down);
            Frames(2);
        }
    };
    press(SDL_CONTROLLER_BUTTON_B);
    press(SDL_CONTROLLER_BUTTON_DPAD_DOWN);
    press(SDL_CONTROLLER_BUTTON_A);
    press(SDL_CONTROLLER_BUTTON_DPAD_UP);
    // The stick wavers between full and about three quarters without returning to the middle, so
    // it makes one step, from A to B. If each 32767 counted, the focus would run on to C.
    for (const int push : {32767, 24000, 32767, 24000, 32767, 0}) {  // one push by an unsteady thumb
        pad.set(SDL_CONTROLLER_AXIS_LEFTY, push);
        Frames(2);
    }
    press(SDL_CONTROLLER_BUTTON_A);
    press(SDL_CONTROLLER_BUTTON_DPAD_RIGHT);
    press(SDL_CONTROLLER_BUTTON_A);
    EXPECT_EQ(Heard(), "back:A B B Popup");
}

TEST_F(Buttons, TheFocusFollowsWhoeverSpokeLast) {
    Show(Menu());
    Mouse(150, 225);
    Key(SDL_SCANCODE_DOWN);
    Frames(10);
    EXPECT_EQ(Focused(), "C");
    EXPECT_TRUE(Windows().IsMouseOver("w", "C"));
    Mouse(152, 226);  // a tremble
    EXPECT_EQ(Focused(), "C");
    Mouse(170, 225);
    EXPECT_EQ(Focused(), "B");
    Windows().SetFocus("w", "A");
    Frames(3);
    EXPECT_EQ(Focused(), "A");
    Mouse(700, 100);
    Key(SDL_SCANCODE_DOWN);
    EXPECT_EQ(Focused(), "B");

    Windows().SetFocus("w", "A");
    // Return does nothing while the focus is on a hidden button. The next direction key finds a
    // visible one, even Up to B, which lies lower than A.
    Windows().SetElementVisible("w", "A", false);
    Frames();
    Key(SDL_SCANCODE_RETURN);
    EXPECT_EQ(Heard(), "");
    Key(SDL_SCANCODE_UP);
    EXPECT_EQ(Focused(), "B");
}

TEST_F(Buttons, LinksComeFirstAndEventsGoOutOnce) {
    // Down follows its link to C, past the nearer B. Up from C falls back on B by position,
    // because its link leads to a hidden button. Right links A to itself, so Beside gets no focus,
    // yet the event goes out. Its name is all that follows the first closing bracket, hence
    // 'more]'.
    Show("<Window NavInitialButton='A'><Grid>" +
         ButtonAt("A", 0, 0, "NavDown='C' NavRight='A' OnNavRight='[G]more]' OnNavLeft='[Kesk]x' OnRelease='[game]A'") +
         ButtonAt("B", 0, 100) + ButtonAt("C", 0, 200, "NavUp='Gone'") + ButtonAt("Beside", 200, 0) +
         ButtonAt("Gone", 0, 300, "Visibility='Hidden'") + "</Grid></Window>");
    for (const auto key : {SDL_SCANCODE_LEFT, SDL_SCANCODE_RIGHT, SDL_SCANCODE_RETURN, SDL_SCANCODE_DOWN}) Key(key);
    EXPECT_EQ(Heard(), "nav:more] A release:A release:A");
    EXPECT_EQ(Focused(), "C");
    Key(SDL_SCANCODE_UP);
    EXPECT_EQ(Focused(), "B");
}

TEST_F(Buttons, LeftAndRightStayInTheRowAsLongAsThereIsSomething) {
    // From More, Left goes 400 units to Less in the same row, though Off is nearer, 100 aside and
    // 110 lower. Off has nothing to its right in its own row, so Right leads up to More.
    Show("<Window NavInitialButton='More'><Grid>" + ButtonAt("Less", 100, 0) + ButtonAt("More", 500, 0) +
         ButtonAt("Off", 400, 110) + ButtonAt("Back", 0, 300) + "</Grid></Window>");
    std::string way;
    for (const auto key : {SDL_SCANCODE_LEFT, SDL_SCANCODE_RIGHT, SDL_SCANCODE_DOWN, SDL_SCANCODE_RIGHT,
                           SDL_SCANCODE_LEFT, SDL_SCANCODE_LEFT}) {
        Key(key);
        way += Focused() + " ";
    }
    EXPECT_EQ(way, "Less More Off More Less Back ");

    // At the end of its row it leads to what is rather beside it, and down to nothing that is hardly lower.
    Show("<Window NavInitialButton='On'><Grid>" + ButtonAt("Less", 100, 0) + ButtonAt("On", 150, 110) +
         ButtonAt("Back", 0, 160) + ButtonAt("Beside", 300, 170) + "</Grid></Window>");
    // Left prefers Back, 150 aside and 50 lower, to Less, 50 aside and 110 higher. Down then
    // ignores Beside, which is 10 lower but 300 aside.
    for (const auto key : {SDL_SCANCODE_LEFT, SDL_SCANCODE_DOWN}) Key(key);
    EXPECT_EQ(Focused(), "Back");
}

TEST_F(Buttons, ThePointerMeetsTheTopmostAsItIsDrawn) {
    const std::string turned =
        "<Button.RenderTransform><TransformGroup><ScaleTransform ScaleX='2'/><RotateTransform Angle='90'/>"
        "</TransformGroup></Button.RenderTransform>";
    Show("<Window><Grid>" + ButtonAt("Top", 50, 0, "Panel.ZIndex='1'") + ButtonAt("Below", 0, 0) +
         ButtonAt("Turned", 400, 200, "", turned) + "</Grid></Window>");
    // The first place lies in both Top and Below, and ZIndex decides. Turned is 100 wide; doubled
    // and set upright about its middle, it reaches down to 310 but no longer out to 490, so the
    // last click meets nothing.
    for (const RwV2d place : {RwV2d{75, 25}, {25, 25}, {450, 310}, {490, 225}}) {
        Mouse(place.x, place.y);
        Click();
    }
    EXPECT_EQ(Heard(), "Top Below Turned");
}

TEST_F(Buttons, WhatIsHeldThroughAChangePressesNothing) {
    const std::string xaml = "<Window NavInitialButton='A'>" + ButtonAt("A", 0, 0, "OnRelease='[Game]A'") + "</Window>";
    Show(xaml);
    // The window is replaced while its own button reports the press. Return is then let up over a
    // new A that hasn't seen it go down, so no release is heard.
    whenHeard = [&](const std::string&) {
        Windows().RemoveWindow("w");
        Load("w", xaml);
    };
    Key(SDL_SCANCODE_RETURN);
    EXPECT_EQ(Heard(), "A");

    whenHeard = nullptr;
    Windows().ReleaseAssets();                           // the screen manager enables navigation in every tick
    HUD::UI_Manager::PadStatus::EnableDetection(false);  // it would lift a pause for which no pad is missing
    // Each takes true to shut the window off from the key and false to open it again. The pad mask
    // has one bit for each pad: 2 admits the second alone, 1 the first.
    const std::function<void(bool)> deafeners[] = {
        HUD::UI_Manager::FreezeUI, [](bool deaf) { Windows().SetWindowEnabled("w", !deaf); },
        [](bool deaf) { Windows().SetNavigationEnabled(!deaf); },
        [](bool deaf) { Windows().SetNavigationPadMask("w", deaf ? 2 : 1); },
        [](bool deaf) {
            auto& pause = Pause::gPauseManager;
            deaf ? pause.SetPaused(Pause::ePC_PadDisconnect) : pause.SetUnPaused(Pause::ePC_PadDisconnect);
        }};
    for (const auto& deafen : deafeners) {
        // One flag drives both halves: shut off and key down, then opened and key up. A key held
        // across the opening must count neither as a press nor as a release.
        for (const bool down : {true, false}) {
            deafen(down);
            Frames(3);
            hands::key(SDL_SCANCODE_RETURN, down);
            Frames(3);
        }
        EXPECT_EQ(Heard(), "");
    }
    Key(SDL_SCANCODE_RETURN);
    EXPECT_EQ(Heard(), "A release:A");
}

TEST_F(Buttons, EachRemoteHasItsOwnFocus) {
    Show(Menu());
    host::remote(1) = {.connected = true, .nunchuk = true};
    Frames(5);
    const auto second = [](uint16_t buttons) {
        for (const uint16_t held : {buttons, uint16_t{0}}) {
            host::remote(1).buttons = held;
            Frames(2);
        }
    };
    Windows().SetFocus("w", "B", 1);
    second(WPAD_BUTTON_A);
    EXPECT_EQ(Heard(), "");
    Windows().SetNavigationPadMask("w", 3);
    Frames();
    second(WPAD_BUTTON_A);
    EXPECT_EQ(Heard(), "B");
    EXPECT_EQ(Windows().GetLastPadPressed("w"), 1u);
    Key(SDL_SCANCODE_DOWN);
    // The first player's focus has gone from A to C, not to B, where the second's stands.
    EXPECT_EQ(Focused("w", 0) + Focused("w", 1), "CB");
}

TEST_F(Buttons, BehindAQuestionNothingAnswersEitherPlayer) {
    Show("<Window><Grid>" + ButtonAt("A", 100, 100) + ButtonAt("B", 100, 200) + ButtonAt("Off", 100, 300) +
         "<Grid x:Name='Question'>" + ButtonAt("Yes", 400, 100) + ButtonAt("No", 400, 200) + "</Grid></Grid></Window>");
    Find("Off").GetAsButton()->AllowFocus(false);
    Windows().SetNavigationPadMask("w", 3);
    Windows().SetFocus("w", "A", 0);
    Windows().SetFocus("w", "B", 1);
    const auto clickAll = [this] {
        const RwV2d screen = Windows().GetScreenDimensions();
        for (const RwV2d place : {RwV2d{150, 125}, {150, 325}, {450, 125}}) {
            Mouse(place.x, place.y);
            Click();
        }
        for (const RwV2d place : {RwV2d{150, 225}, {450, 225}}) {
            host::remote(1) = {.connected = true, .nunchuk = true, .pointing = true};
            // The inverse of the way from remote to screen: the middle gives 0, the right edge 1 /
            // 1.4, about 0.71.
            host::remote(1).x = (2 * place.x / screen.x - 1) / 1.4f;
            host::remote(1).y = (2 * place.y / screen.y - 1) / 1.4f;
            Frames(12);
            host::remote(1).buttons = WPAD_BUTTON_A;
            Frames(2);
        }
    };
    // Both focused buttons lie outside the question and lose the focus at once. Left can't lead
    // from Yes out to A either, so Return presses Yes again.
    Windows().SetQuestion("w", "Question");
    EXPECT_EQ(Focused("w", 0) + Focused("w", 1), "");
    clickAll();
    Key(SDL_SCANCODE_LEFT);
    Key(SDL_SCANCODE_RETURN);
    EXPECT_EQ(Heard(), "Yes No Yes");
    Windows().SetQuestion("w", nullptr);
    clickAll();
    EXPECT_EQ(Heard(), "A Yes B No") << "what was off before is off again";
}

TEST_F(Buttons, ADoubleClickDoesntMeetWhatItHasUncovered) {
    Show("<Window><Grid>" + ButtonAt("A", 100, 100) + ButtonAt("B", 100, 200) + ButtonAt("C", 100, 300) +
         "<Grid x:Name='Question'>" + ButtonAt("No", 100, 200) + "</Grid></Grid></Window>");
    whenHeard = [](const std::string& button) {
        if (button != "No") return;
        Windows().SetQuestion("w", nullptr);
        Windows().SetElementVisible("w", "Question", false);
        Windows().SetFocus("w", "A");
    };
    // What follows the click on No, which lies exactly over B. A second click at once is
    // swallowed, but 15 frames later it reaches B. Return, or a click after moving on to C, isn't
    // held back.
    const struct {
        std::function<void()> next;
        const char* heard;
    } kCases[] = {
        {[&] { Click(); }, "No"},
        {[&] { Click(), Frames(15), Click(); }, "No B"},
        {[&] { Key(SDL_SCANCODE_RETURN); }, "No A"},
        {[&] { Mouse(150, 325), Click(); }, "No C"},
    };
    for (const auto& [next, heard] : kCases) {
        Windows().SetElementVisible("w", "Question", true);
        Windows().SetQuestion("w", "Question");
        Mouse(150, 225);
        Frames(15);
        Click();
        next();
        EXPECT_EQ(Heard(), heard);
    }
}

TEST_F(Buttons, AGrabbedOneFollowsThePointerAndItsWindowMayGo) {
    Show(Menu());
    Windows().SetButtonGrabbable("w", "A", true);
    Mouse(150, 125);
    MouseButton(true);
    Mouse(180, 225);  // over B
    float x = 0, y = 0;
    Windows().GetMargin("w", "A", x, y);
    // Grabbed at 150,125 and taken to 180,225, A moves by 30 and 100, from 100,100 to 130,200.
    EXPECT_NEAR(x, 130, 3);
    EXPECT_NEAR(y, 200, 3);
    EXPECT_TRUE(Windows().IsButtonGrabbed("w", "A"));
    EXPECT_FALSE(Windows().SetButtonGrabbed(&Find("B")));
    MouseButton(false);
    EXPECT_FALSE(Windows().IsButtonGrabbed("w", "A"));
    EXPECT_EQ(Heard(), "");

    // A now covers 130 to 230 and B 100 to 200, so 220 meets A alone.
    Mouse(220, 225);
    MouseButton(true);
    ASSERT_TRUE(Windows().IsButtonGrabbed("w", "A"));
    // The window goes while its button is held. No grab may be left over, or C in the new window
    // wouldn't answer its click.
    Windows().RemoveWindow("w");
    MouseButton(false);
    Show(Menu());
    Mouse(150, 325);
    Click();
    EXPECT_EQ(Heard(), "C");
}

TEST_F(Buttons, TheStickPansABigOneOverTheScreen) {
    Show("<Window NavInitialButton='A'><Grid>" + ButtonAt("A", 0, 0, "", "<Image Width='1280' Height='960'/>") +
         ButtonAt("B", 300, 0) + "</Grid></Window>");
    Windows().SetButtonStickMovable("w", "A", true);
    Find("A").GetAsButton()->m_ClampOffScreen = true;
    hands::key(SDL_SCANCODE_D, true);
    Frames(60);
    // The offset stops at half of what hangs over, 171 on a screen 938 wide. The held key moves
    // the button and not the focus, so B doesn't get it.
    EXPECT_EQ(Find("A").PositionOffset.x, (1280 - Windows().GetScreenDimensions().x) / 2);
    EXPECT_EQ(Focused(), "A");
}

TEST_F(Buttons, TheFocusShowsAndTheWindowFillsThePicture) {
    const std::string look = "<Grid><Rectangle Fill='#FF0000FF' FocusTint='#FFFF0000'/></Grid>";
    Show(
        "<Window NavInitialButton='A'><Grid><Rectangle Fill='#FF00FF00'/><Rectangle Fill='#FF000000' "
        "Margin='3,3,3,3'/>" +
        ButtonAt("A", 100, 239, "", look) + ButtonAt("B", 738, 239, "Opacity='0.5'", look) + "</Grid></Window>");
    // The green rectangle shows as a 3-unit rim, so green at the four borders proves that the
    // window reaches them. With 938 units on 640 pixels, A begins at pixel 68.2 and B ends at
    // 571.8; the lower pairs lie just outside and inside. A is tinted red by the focus, and B's
    // blue at half opacity over black gives 127.
    const struct {
        int x, y;
        std::array<uint8_t, 3> colour;
    } pixels[] = {{0, 240, {0, 255, 0}}, {639, 240, {0, 255, 0}}, {320, 0, {0, 255, 0}},   {320, 479, {0, 255, 0}},
                  {67, 240, {0, 0, 0}},  {69, 240, {255, 0, 0}},  {570, 240, {0, 0, 127}}, {572, 240, {0, 0, 0}}};
    for (const auto& [x, y, colour] : pixels) {
        std::array<uint8_t, 3> seen{};
        gx::readPixels({x, y, 1, 1}, seen.data());
        EXPECT_EQ(seen, colour) << x << ", " << y;
    }
}
