/*
 * Tests the older UI core: message boxes, timed screen texts, the drawing and text helpers, and
 * menus built from linked controls. Boxes and menus are run by the game's frames, with input fed
 * in between, and their answers are gathered in a string or read from the focus. The helpers are
 * called directly, without a game. Several of them take a value or a time by reference and change
 * it, so consecutive calls there depend on one another.
 */
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "game/System/Graphics/FadeFX/CFadeManager.h"
#include "game/UI/UICore/MessageBox.h"
#include "game/UI/UICore/UIControl.h"
#include "game/UI/UICore/UIManagerOld.h"
#include "game/UI/UICore/Utils.h"
#include "game/misc/StringHash.h"
#include "game/misc/XmlParser.h"
#include "platform/console/pad.h"
#include "tests/game/RealDiscGame.h"
#include "tests/game/triggers/TriggerStage.h"

class MessageBoxes : public RealDiscGame, RWS::CEventHandler {
protected:
    MessageBoxes() {
        Frames(3);
        for (const char* name : {"a", "b", "c"}) ReplaceLinkedMsg(m_answers[*name - 'a'], name);
    }
    MessageBox::CMsgBox* Ask() {
        auto* box = MessageBox::Create("TestParts", "ui_yes", &m_answers[0], "ui_no", &m_answers[1], "", &m_answers[2]);
        // The callback writes the option's digit and HandleEvents the letter of its message, so
        // "0a" means that option 0 was called back first and its message followed.
        box->SetCallback([](uint32_t option, void* heard) { *static_cast<std::string*>(heard) += char('0' + option); },
                         &m_heard);
        Frames();
        return box;
    }
    std::string Heard(int frames = 5) {
        Frames(frames);
        return std::exchange(m_heard, "");
    }

private:
    void HandleEvents(RWS::CMsg& msg) override {
        for (const RWS::CEventId& answer : m_answers) m_heard += msg == answer ? answer.GetName() : "";
    }
    RWS::CEventId m_answers[3];
    std::string m_heard;
};

TEST_F(MessageBoxes, TheNewestListensAndItsAnswerStands) {
    Ask();
    Ask();
    Frames(4);
    Press(WPAD_BUTTON_UP);
    Press(WPAD_BUTTON_A);
    EXPECT_EQ(Heard(0), "2") << "the message follows the zoom";
    // Down comes while the answered box is still closing. It changes neither that answer, "c", nor
    // the older box, which afterwards still answers with option 0.
    Press(WPAD_BUTTON_DOWN);
    EXPECT_EQ(Heard(), "c");
    RWS::MainLoop::Logic::Paused();
    Press(WPAD_BUTTON_A);
    EXPECT_EQ(Heard(), "0a");
    EXPECT_FALSE(MessageBox::IsOpen());
}

TEST_F(MessageBoxes, NotEveryPressCounts) {
    host::remote(0).buttons = WPAD_BUTTON_A;
    Frames();
    MessageBox::CMsgBox* box = Ask();
    EXPECT_EQ(Heard(10), "") << "it was held";
    box->SetMinDisplayTime(1);
    // The 0 lets go of the button that has been held since before the box, so that A counts as a
    // fresh press. The plus makes both values int, as the braced list needs a single type.
    for (const uint16_t buttons : {0, +WPAD_BUTTON_A}) Press(buttons);
    EXPECT_EQ(Heard(30), "") << "too early";
    // Minus before cancelling is allowed, and B after it, both stay without an answer. Minus then
    // answers with option 0.
    Press(WPAD_BUTTON_MINUS);
    box->SetCanCancel(true);
    Press(WPAD_BUTTON_B);
    EXPECT_EQ(Heard(), "");
    Press(WPAD_BUTTON_MINUS);
    EXPECT_EQ(Heard(), "0a");
    // Closed from code, the box sends its first message without a callback, hence no digit.
    Ask()->Close(true);
    EXPECT_EQ(Heard(0), "a");
}

TEST_F(MessageBoxes, AMovingPointerChooses) {
    const auto pointAt = [](float y) {
        host::remote(0).pointing = true;
        host::remote(0).x = 0;
        // Turns a line of a 480-line picture into the remote's range: 240 gives 0, 252 about 0.036
        // and 100 about -0.42.
        host::remote(0).y = (y / 240 - 1) / 1.4f;
        Frames(15);
    };
    // A pointer that rests where an option appears doesn't choose it, so A takes option 0. Only
    // after going away and coming back does it choose option 1.
    pointAt(252);  // at the second option, but from before
    Ask();
    Frames(5);
    Press(WPAD_BUTTON_A);
    EXPECT_EQ(Heard(), "0a");
    Ask();
    pointAt(100);
    pointAt(252);
    Press(WPAD_BUTTON_A);
    EXPECT_EQ(Heard(), "1b");
}

class ScreenTexts : public TriggerStage {};

TEST_F(ScreenTexts, SayWhenTheyAreOver) {
    m_steps["hold"] = RWS::MainLoop::Logic::Paused;
    m_steps["on"] = RWS::MainLoop::Logic::Running;
    constexpr const char* kText = "ScreenText 0:go 1:over 2:cut 3:ui_yes 9=20 12=0.5 10=0.25 11=0.2";
    // The bars divide the script, and what is heard between them has to match. After +28 nothing
    // has come, the next +1 brings "over", and +40 more brings no second one. Starting again
    // restarts the time, and a pause doesn't use it up.
    static constexpr Case kCases[] = {
        {"all three stretches", kText, "go +28 | +1 | +40", "| over |"},
        {"cut short while it fades in", kText, "go +2 cut +5 | +2", "| over"},
        {"begun anew", kText, "go +20 go +28 | +1", "| over"},
        {"in a pause", kText, "go hold +60 on +28 | +1", "| over"},
        {"no time, no text", "ScreenText 0:go 1:over", "go | +1", "| over"},
    };
    PlayAll(kCases);
}

TEST(UIUtils, TextsAndSteps) {
    for (const std::string text : {"", "7", "999", "1,000", "123,456", "1,234,567"}) {
        std::string digits = text;
        std::erase(digits, ',');
        char out[10] = "-";
        // The size has to include the closing zero. With one too few, out keeps its "-" instead of
        // getting a shortened number; "1,234,567" needs all 10.
        UI::Utils::AddCommas(digits.c_str(), out, text.size());
        EXPECT_STREQ(out, "-");
        UI::Utils::AddCommas(digits.c_str(), out, text.size() + 1);
        EXPECT_EQ(out, text);
    }
    EXPECT_EQ(UI::GetFileNameHash("/FMV\\Intro.de.mo"), Locale::GenerateHash("intro"));
    EXPECT_EQ(UI::GetFileNameHash("FMV/Intro"), Locale::GenerateHash("fmv/intro"));

    float time = 0.5f, value = 0;
    EXPECT_TRUE(UI::Utils::AnimateEase(0.5f, time, 1, 2, 6, value));
    EXPECT_FALSE(UI::Utils::Animate(0, time, 1, 0.5f, 2, 6, value));
    EXPECT_EQ(value, 4);

    RwIm2DVertex box[4];
    UI::Utils::InitailiseIM2DBox(box, 10, 20, 8, 4, 0, 1, {}, 0, 0, 1, 1);
    UI::Utils::RotateIm2DBox(box, 1.5707963f, 0, 0, false);
    // The box turns about its middle, 14,22. Its first corner lies 4 left and 2 above that, and a
    // quarter turn takes it 2 right and 4 above, to 16,18.
    EXPECT_NEAR(box[0].x, 16, 1e-4f);
    EXPECT_NEAR(box[0].y, 18, 1e-4f);
}

TEST(UIUtils, PlacesAndColoursOnTheirWay) {
    // Without a camera the screen is 4:3, and shows the middle of the artists' picture.
    float x = 114 + 341, y = 256, width = 341, height = 128;
    UI::MapToDisplay(x, y, width, height);
    // The right edge, 796, less the 114 cut off at the left, is 682 and becomes 512; the lower
    // edge goes from 384 to 336. The way back accepts null for values that aren't wanted.
    EXPECT_NEAR(x + width, 512, 1e-3f);
    EXPECT_EQ(y + height, 336);
    UI::ScreenToSource(&x, nullptr, nullptr, &height);
    EXPECT_NEAR(x, 455, 1e-3f);
    EXPECT_EQ(height, 128);

    float time = 0, value = 0;
    RwRGBA colour;
    EXPECT_TRUE(UI::Utils::AnimateColour(1, time, 2, 0.5f, {255, 0, 0, 0}, {0, 255, 0, 0}, colour));
    EXPECT_EQ(std::pair(+colour.red, +colour.green), std::pair(128, 127));
    // time still holds the 1 that AnimateColour left, which is the full duration here: the value
    // jumps to its end, 6, and time goes back to 0.
    EXPECT_FALSE(UI::Utils::InterpolateMovement(2, 6, value, time, 0.5f, 1, true));
    EXPECT_EQ(std::pair(value, time), std::pair(6.0f, 0.0f));
}

// The game makes no such menus, so the test is their owner.
class OlderMenus : public RealDiscGame {
protected:
    struct Control : UI::UIControl {
        Control(const XmlParser& xml, UI::UIManager& manager, UIControl* parent) : UIControl(&xml, &manager, parent) {
            xml.GetAttributeBool("grey", m_bIsGrey);
        }
    };

    OlderMenus() {
        XmlParser xml(R"(<c id="Screen" oncancel="A"/>
            <c id="A" default_active="true" onright="Grey" ondown="Ring1"/> <c id="Grey" grey="true" onright="b"/>
            <c id="B"/> <c id="Ring1" grey="true" ondown="Ring2"/> <c id="Ring2" grey="true" ondown="Ring1"/>)");
        while (xml.ParseTag() == XmlParser::eTag) {
            if (!xml.IsOpeningTag("c")) continue;
            // The first control, Screen, has no parent and becomes the parent of the others, so it
            // has to come first in the text.
            m_controls.push_back(
                std::make_unique<Control>(xml, menus, m_controls.empty() ? nullptr : m_controls[0].get()));
        }
        for (const UI::eUIMode mode : {UI::eModeOptions, UI::eModePaused})
            menus.SetDefaultModeScreen(mode, m_controls[0].get());
        // Linked to both ticks, the menus go on working while the game is paused.
        menus.LinkMsg(RWS::iMsgRunningTick);
        menus.LinkMsg(RWS::iMsgPausedTick);
    }
    std::string FocusAfter(UI::eUI_Command command) {
        menus.AddCommandToQueue(command, 1, false);
        Frames();
        const UI::UIControl* focused = m_controls[0]->GetChildWithFocus();
        return focused ? focused->GetControlIDName() : "";
    }

    // Declared before m_controls, so it outlives the controls, which were given its address.
    UI::UIManager menus;

private:
    std::vector<std::unique_ptr<Control>> m_controls;
};

TEST_F(OlderMenus, TheFocusPassesGreyControlsBy) {
    menus.ActivateUIScreenByMode(UI::eModeOptions, nullptr, false, false);
    menus.ActivateUIScreenByMode(UI::eModePaused, nullptr, false, false);
    EXPECT_EQ(menus.GetUIMode(), UI::eModeOptions);
    // Ring1 and Ring2 are both grey and lead to each other, so the search has to give up and leave
    // the focus on A.
    EXPECT_EQ(FocusAfter(UI::eCmd_OnDown), "A") << "a ring of grey ones";
    // These fill the queue, so the Right that follows is lost. Had it got through, the focus would
    // be on B by the time Up, for which A has no link, is tried.
    for (int i = 0; i < 25; ++i) menus.AddCommandToQueue(UI::eCmd_None, 0, false);
    FocusAfter(UI::eCmd_OnRight);
    Frames(30);
    EXPECT_EQ(FocusAfter(UI::eCmd_OnUp), "A") << "the queue was full";
    EXPECT_EQ(FocusAfter(UI::eCmd_OnRight), "B");
    EXPECT_EQ(FocusAfter(UI::GetMenuCancel()), "A") << "the screen's link";
}

TEST_F(OlderMenus, LeaveThroughAFadeAndPauseTheGame) {
    menus.ActivateUIScreenByMode(UI::eModeOptions, nullptr, false, true);
    menus.DeactivateUI(true, true);
    // The menu stays active until the fade has covered it, and is gone once the frames below have
    // run.
    EXPECT_TRUE(menus.IsUiActive());
    Frames(90);
    EXPECT_FALSE(menus.IsUiActive());
    EXPECT_TRUE(RWS::MainLoop::Logic::IsRunning());
    EXPECT_TRUE(CFadeManager::GetInstance()->IsFadedIn());
    FocusAfter(UI::eCmd_OnStart);
    Frames();
    EXPECT_EQ(menus.GetUIMode(), UI::eModePaused);
    EXPECT_FALSE(RWS::MainLoop::Logic::IsRunning());

    std::string answers;
    // A button held at 1 counts once and must return to 0 before it counts again, which gives
    // "ynny". The delay then refuses the first quarter of a second and lets the second and third
    // through, "nyy".
    for (const float value : {1.0f, 1.0f, 0.0f, 1.0f})
        answers += menus.DebounceButton(UI::eCmd_OnUp, value) ? 'y' : 'n';
    for (int i = 0; i < 3; ++i) answers += menus.UpdateButtonDelay(UI::eCmd_OnUp, 0.25f) ? 'y' : 'n';
    EXPECT_EQ(answers, "ynnynyy");
}
