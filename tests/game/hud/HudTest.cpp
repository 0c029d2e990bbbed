#include "game/Controllers/InputSwitches.h"
#include "game/Objects/Cameras/CCameraDirector.h"
#include "game/Objects/Characters/PlayerCount.h"
#include "game/System/BootMenu/CBootMenuManager.h"
#include "game/System/Locale/Locale.h"
#include "game/UI/Hud/Credits.h"
#include "game/UI/Hud/LaunchZone.h"
#include "game/UI/Hud/Layout/sUILayout.h"
#include "game/UI/Hud/Loading/sLoadingScreen.h"
#include "game/UI/Hud/UI_Manager.h"
#include "game/misc/StringHash.h"
#include "platform/rw/draw/RwIm2D.h"
#include "tests/game/RealDiscGame.h"
#include "tests/game/hud/HudGame.h"

using HUD::Credits, HUD::sUILayout, HUD::UI_Manager;

class Displays : public HudGame {
protected:
    Displays() { Open(); }
};

TEST_F(Displays, IsShownInAZoneOutsideOfCameraRides) {
    EXPECT_FALSE(Hud().IsEnabled());
    Enter("EnForest11");
    EXPECT_TRUE(Hud().IsEnabled());
    RWS::SendMsg("Notify_FMA_Start");
    EXPECT_FALSE(Hud().IsEnabled());
    RWS::SendMsg("Notify_FMA_Ended");
    Hud().Enable(true, 3);
    EXPECT_EQ(Until([] { return Hud().IsEnabled(); }), 3);
}

TEST_F(Displays, ItsClockAndButtonsRestWhileTheHomeMenuIsOpen) {
    host::remote(0).buttons = WPAD_BUTTON_1;
    Frames(3);
    EXPECT_TRUE(Hud().GetButtons()->Held(WPAD_BUTTON_1) && !Hud().GetButtons()->Pressed(WPAD_BUTTON_1));
    ShowHomeMenu();
    Frames(2 * kSecond);
    EXPECT_TRUE(UI_Manager::IsFrozen() && !Hud().GetButtons()->Held(WPAD_BUTTON_1));
    EndHomeMenu();
    Frames();
    EXPECT_TRUE(!UI_Manager::IsFrozen() && UI_Manager::dt <= 34);
}

TEST_F(Displays, RecordsLieInTheSafeFrameAndAreSquareOnTheScreen) {
    for (const bool wide : {false, true}) {
        Camera::CCameraDirector::Instance()->SetWideScreenMode(wide);
        const sUILayout& dots = *sUILayout::Fetch(HUD::eLayoutId_TarvLoadIcon3);
        EXPECT_NEAR(dots.w() / 640 * (wide ? 16 / 9.0f : 4 / 3.0f), dots.h() / 480, 1e-5);
        EXPECT_NEAR(dots.y() / 480 * 528, 444, 1) << "the prompter's box of the loading pictures";
    }
    sUILayout frame = *sUILayout::Fetch(HUD::eLayoutId_ObjectiveTextFrame);
    EXPECT_NEAR(frame.left(), 16.16f, 1e-3);
    sUILayout child(HUD::eLayoutId_None, HUD::eUI_msg_box, 50, 0, 240, 0, 0, 0, HUD::eLayer_1,
                    sUILayout::kRelative | sUILayout::kRight | sUILayout::kMirrored | sUILayout::kHidden);
    child.SetAssociatedLayout(&frame);
    child.Setup(false, false);
    sUILayout::RECT half;
    child.GetDeviceRect(&half, 0.5f);
    EXPECT_NEAR(half.r, frame.left() + frame.w() / 2, 1e-3);
    EXPECT_TRUE(half.w() == child.w() / 2 && child.Contains(half.l, half.b));
    rwGameCube2DVertex corners[4];
    const RwRGBA colour{};
    child.MakeVerts(corners, 0, 0, 1, 1, 0, 0.5f, &colour);
    EXPECT_TRUE(corners[0].u == 0.25f && corners[3].u == 0 && corners[3].v == 1);
}

TEST_F(Displays, PicturesAreNamedByLanguage) {
    EXPECT_EQ(HUD::LocaliseFilename("strapA", Locale::eLocaleID_Spanish), "strapA_Spanish.img");
    Locale::SetDutch(true);
    EXPECT_EQ(HUD::LocaliseFilename("strapA", Locale::eLocaleID_English), "strapA_Dutch.img");
    EXPECT_EQ(HUD::LocaliseFilename("legal", Locale::eLocaleID_Korean), "legal_English.img");
    Locale::SetDutch(false);
}

TEST_F(Displays, CreditsLastTheirTime) {
    const auto rollFrames = [] { return Until([] { return !Credits::IsPlaying(); }); };
    RWS::SendMsg("PlayCredits");
    EXPECT_EQ(rollFrames(), 1) << "without a file";

    putOnDisc("credits.xml", R"(<c><time duration="0.1"/><heading text="A"/><name/><mobilogo/><name text="b"/></c>)");
    Pause::gPauseManager.SetPaused(Pause::ePC_Default);
    Credits::Play(true);
    Frames(kSecond);
    Credits::Play(true);
    UI_Manager::FreezeUI(true);
    Frames(kSecond);
    UI_Manager::FreezeUI(false);
    EXPECT_NEAR(rollFrames(), 5 * kSecond, 1);
    EXPECT_FALSE(IsPaused());

    Credits::Play(true);
    Press(WPAD_BUTTON_A);
    EXPECT_TRUE(Credits::IsPlaying());
    Press(WPAD_BUTTON_A | WPAD_BUTTON_B);
    EXPECT_FALSE(Credits::IsPlaying());
}

using HudOnTheDisc = RealDiscGame;

TEST_F(HudOnTheDisc, HasItsPictures) {
    using HUD::cAsyncTexture;
    for (const std::string strap : {"strapA_", "strapB_"}) {
        for (const char* language : {"English", "French", "Italian", "German", "Spanish", "Dutch"}) {
            EXPECT_NE(cAsyncTexture::GetHandle((strap + language + ".img").c_str()), -1) << strap << language;
        }
    }
    for (int key = HUD::eUI_TarvLoadIcon0; key <= HUD::eUI_P2Arrow; ++key) EXPECT_TRUE(HUD::hudTexture[key].tex) << key;
    EXPECT_TRUE(HUD::hudTexture[HUD::eUI_msg_box].tex);
}

// Two players in a zone.
class LostPad : public RealDiscGame {
protected:
    LostPad() {
        host::remote(1).connected = host::remote(1).nunchuk = true;
        BootMenu::CBootMenuManager::GetInstance()->GetRootEntity()->FindByName("TestDisplays")->LaunchZone();
        Frames(10);
        RWS::SendMsg("PlayerDropIn", RWS::MsgWordFromInt(1));
        Frames(10);
    }
    static std::string AfterASecond() {
        Frames(30);
        return std::string(RWS::MainLoop::Logic::IsRunning() ? "runs" : "waits") +
               (UI_Manager::IsFrozen() ? " frozen" : "") + (HUD::g_uiPausedMusic ? " silent" : "");
    }
    static bool IsHeard(uint16_t button) {
        host::remote(0).buttons = button;
        Frames(2);
        host::remote(0).buttons = 0;
        return HUD::Manager::GetInst()->GetButtons()->Held(button);
    }
};

TEST_F(LostPad, StopsTheGameUntilThatOneIsBack) {
    ASSERT_EQ(GetNumPlayers(), 2u);
    for (bool* device : {&host::remote(0).connected, &host::remote(1).connected, &host::remote(1).nunchuk}) {
        *device = false;
        Frames(3);
        *device = true;
        for (int frame = 0; frame < 20; ++frame, Frames()) ASSERT_FALSE(UI_Manager::IsFrozen()) << "a loose plug";
        *device = false;
        EXPECT_EQ(AfterASecond(), "waits frozen silent");
        EXPECT_TRUE(UI_Manager::PadStatus::Disconnected());
        *device = true;
        EXPECT_EQ(AfterASecond(), "runs");
        EXPECT_TRUE(IsHeard(WPAD_BUTTON_1));
    }
    EXPECT_EQ(Locale::FindString(0x99F12B7Au), Locale::FindString("remote_disconnected"));
    EXPECT_EQ(Locale::FindString(0x7205BA9Eu), Locale::FindString("nunchuk_disconnected"));
}

TEST_F(LostPad, PlusGoesOnWithoutTheSecondPlayer) {
    host::remote(1).connected = false;
    EXPECT_EQ(AfterASecond(), "waits frozen silent");
    Press(WPAD_BUTTON_PLUS);
    EXPECT_EQ(AfterASecond(), "runs");
    EXPECT_EQ(GetNumPlayers(), 1u);
}

TEST_F(LostPad, TheHomeMenuLeavesTheInterfaceAsThePanelWantsIt) {
    host::remote(1).connected = false;
    AfterASecond();
    ShowHomeMenu();
    EndHomeMenu();
    EXPECT_EQ(AfterASecond(), "waits frozen silent");
    host::remote(1).connected = true;
    Frames(8);
    ShowHomeMenu();
    EXPECT_EQ(AfterASecond(), "waits frozen");
    EndHomeMenu();
    EXPECT_EQ(AfterASecond(), "runs");
}

TEST_F(LostPad, IsMissedAfterALoadAndFoundDuringOne) {
    const auto reload = [](bool connected) {
        const CZoneManager::sLoadingScreenData screen{"LoadingForest"};
        CZoneManager::GetInstance()->Activate("TestDisplays", nullptr, &CZoneManager::sDefaultTransitionIn, nullptr,
                                              &screen);
        host::remote(0).connected = connected;
        Frames(5 * 30);
        return AfterASecond();
    };
    EXPECT_EQ(reload(false), "waits frozen silent");
    EXPECT_EQ(reload(true), "runs");
}
