#include <functional>
#include <optional>

#include "game/Controllers/CWiiControlManager.h"
#include "game/UI/Hud/Loading/PictureFile.h"
#include "game/UI/Hud/Loading/sLoadingScreen.h"
#include "game/UI/Hud/UI_Manager.h"
#include "game/UI/Hud/cManager.h"
#include "platform/rw/materials/RwRaster.h"
#include "tests/game/hud/HudGame.h"

using HUD::cAsyncTexture, HUD::gScreenFader, HUD::loadingScreen;

class Loading : public HudGame {
protected:
    Loading() {
        Data cutOff = Picture();
        cutOff.resize(40);
        PutFile("CutOff_16x9.img", cutOff);
        PutFile("Empty_16x9.img", {});
        PutFile("Huge_16x9.img", Data(cAsyncTexture::kLargestFile + 1));
        Open();
    }

    static bool IsOver() { return !Hud().InLoadingSequence() && !Zones().IsBusy() && gScreenFader.IsFadedIn(); }
    // Each state's number with the tenths of a second that it lasts: "0:20 1:5".
    static std::string States() {
        std::string text;
        while (!loadingScreen.SequenceFinished() && text.size() < 80) {
            const auto state = loadingScreen.GetState();
            const int frames = Until([=] { return loadingScreen.GetState() != state; });
            text += (text.empty() ? "" : " ") + std::to_string(state) + ":" + std::to_string(frames / 3);
        }
        return text;
    }
};

TEST_F(Loading, EveryWayIntoAZoneEndsInAClearPicture) {
    namespace Logic = RWS::MainLoop::Logic;
    const auto after = [](int frames, std::function<void()> what) {
        return [=] { Travel("EnForest12"), Frames(frames), what(); };
    };
    const struct {
        const char* what;
        std::function<void()> go;
    } ways[] = {
        {"without a screen", [] { Travel("EnForest12", nullptr); }},
        {"with one", [] { Travel("EnForest12"); }},
        {"no picture", [] { Travel("EnForest12", "Missing"); }},
        {"no name", [] { Travel("EnForest12", ""); }},
        {"an empty file", [] { Travel("EnForest12", "Empty"); }},
        {"one that is too large", [] { Travel("EnForest12", "Huge"); }},
        {"one that is cut off", [] { Travel("EnForest12", "CutOff"); }},
        {"to no zone", [] { Travel(nullptr); }},
        {"a fade before the door", [] { gScreenFader.SetFadedOut(HUD::eFC_FadeTrigger), Travel("EnForest12"); }},
        {"slow motion", [] { Logic::SetTargetTimeModifier(0.1f, 0), Travel("EnForest12"); }},
        {"time stands still", [] { Logic::SetTargetTimeModifier(0, 0), Travel("EnForest12"); }},
        {"paused", [] { Pause::gPauseManager.SetPaused(Pause::ePC_Default), Travel("EnForest12"); }},
        {"a second door while it darkens", after(20, [] { Travel("EnForest11"); })},
        {"a second door under the picture", after(68, [] { Travel("EnForest11"); })},
        {"a second door while it clears", after(100, [] { Travel("EnForest11"); })},
        {"somebody clears all fades", after(20, [] { gScreenFader.ForceFadeIn(1); })},
        {"stopped early", after(20, [] { Hud().StopLoadingScreen(); })},
    };
    for (const auto& way : ways) {
        Logic::ResetTimeModifier();
        Enter("EnForest11");
        way.go();
        ASSERT_NE(Until(IsOver), -1) << way.what;
        Frames(2 * kSecond);
        EXPECT_TRUE(IsOver() && !IsPaused() && HomeMenuOpens() && !HUD::UI_Manager::UIBusy() &&
                    InputDevices::CWiiControlManager::GetInst()->RumbleEnabled())
            << way.what;
    }
}

TEST_F(Loading, AZoneThatIsMissingEndsItToo) {
    Enter("EnForest11");
    Travel("TestZone");
    EXPECT_NE(Until(IsOver, 12), -1);
    EXPECT_TRUE(HomeMenuOpens());
}

TEST_F(Loading, NoPressHoldsItUp) {
    loadingScreen.SetCanSkip(true);
    for (const uint16_t button : {WPAD_BUTTON_A, WPAD_BUTTON_B, WPAD_BUTTON_PLUS, WPAD_BUTTON_HOME}) {
        Travel("EnForest12");
        int frame = 0;
        const int frames = Until([&] {
            host::remote(0).buttons = ++frame % 2 && frame < 130 ? button : 0;
            return IsOver();
        });
        EXPECT_TRUE(frames > 130 && frames < 145 && !IsHomeMenuOpen()) << button << ": " << frames;
    }
}

TEST_F(Loading, TheZoneChangesOnlyWhileThePictureStands) {
    Enter("EnForest11");
    Travel("EnForest12");
    EXPECT_FALSE(HomeMenuOpens());
    Until([] { return loadingScreen.GetState() == HUD::sLoadingScreen::eState_Fadein_1; });
    EXPECT_STREQ(Zones().GetActiveZone()->GetName(), "EnForest11");
    EXPECT_FALSE(Hud().IsEnabled());
    EXPECT_EQ(States(), "1:5 5:1 6:20");
    EXPECT_STREQ(Zones().GetActiveZone()->GetName(), "EnForest12");
    EXPECT_TRUE(Hud().IsEnabled());

    Hud().StopLoadingScreen();  // as the map does whenever it appears
    EXPECT_TRUE(IsOver() && !gScreenFader.WantBlack());
    gScreenFader.SetFadedOut(HUD::eFC_LoadingScreen);  // as the credits leave it
    Hud().StopLoadingScreen();
    EXPECT_EQ(Until(IsOver), 2 * kSecond);
}

TEST_F(Loading, ASplashScreenHasTheFadesThatItAsksFor) {
    const struct {
        bool in, out;
        const char* states;
    } cases[] = {{false, false, "1:0 3:10"},
                 {true, false, "0:20 1:5 3:10"},
                 {false, true, "1:0 3:10 5:10"},
                 {true, true, "0:20 1:5 3:10 5:10"}};
    for (const auto& splash : cases) {
        gScreenFader.SetFadedIn(HUD::eFC_LoadingScreen);
        loadingScreen.ShowScreen(HUD::eScreenImg_WZQLegal, 1000, splash.in, splash.out);
        EXPECT_EQ(States(), splash.states);
        EXPECT_EQ(gScreenFader.IsFadedOut(), splash.out);
    }
}

TEST_F(Loading, TheFirstScreensEndByThemselvesByAPressOrWithoutPictures) {
    WZQFrontEnd::cManager& screens = *WZQFrontEnd::cManager::GetInst();
    const auto secondsWithPressAt = [&](int pressFrame) {
        DisableHomeMenu(eHBB_BootSequence);
        screens.Boot();
        int frame = 0;
        const int frames = Until(
            [&] {
                host::remote(0).buttons = ++frame == pressFrame ? WPAD_BUTTON_A : 0;
                return !screens.IsBooting() && IsOver();
            },
            30);
        return frames >= 0 && HomeMenuOpens() ? frames / kSecond : -1;
    };
    EXPECT_EQ(secondsWithPressAt(kSecond), 22) << "too early to skip";
    EXPECT_EQ(secondsWithPressAt(2 * kSecond), 3);
    EXPECT_EQ(secondsWithPressAt(18 * kSecond), 19);
    PutFile("strapA_English.img", {});
    EXPECT_EQ(secondsWithPressAt(0), 0);
}

TEST_F(Loading, PicturesAreReadInTurnAndMayBeGivenUpAtAnyTime) {
    std::optional<cAsyncTexture> pictures[11];
    for (int i = 0; i < 11; ++i) {
        const std::string name = "picture" + std::to_string(i);
        PutFile(name.c_str(), Picture(4 * (i + 1), 4));
    }
    for (int i = 0; i < 11; ++i) {
        EXPECT_EQ(pictures[i].emplace().Load(("picture" + std::to_string(i)).c_str()), i < 10);
    }
    EXPECT_FALSE(pictures[1]->Load("picture0"));
    pictures[0].reset();  // being read
    pictures[4].reset();  // waiting
    for (const int i : {1, 2, 3, 5, 6, 7, 8, 9}) {
        Until([&] { return !pictures[i]->IsLoading(); });
        ASSERT_TRUE(pictures[i]->GetRaster() && pictures[9]->IsLoading() == (i < 9)) << i;
        EXPECT_EQ(RwRasterGetWidth(pictures[i]->GetRaster()), 4 * (i + 1));
    }
    pictures[1]->Flush();
    pictures[2]->Flush();
    pictures[2]->Load("picture0");
    Frames(3);
    EXPECT_TRUE(!pictures[1]->GetTexture() && pictures[2]->GetTexture());
}

TEST_F(Loading, ADamagedPictureIsRefused) {
    for (const Data& whole : {Picture(), assets::WriteScreen({4, 4, 32, std::vector<RwRGBA>(16)})}) {
        for (size_t size = 0; size <= whole.size(); ++size) {
            const Data part(whole.begin(), whole.begin() + static_cast<ptrdiff_t>(size));
            RwRaster* raster = HUD::ReadPictureFile(part);
            EXPECT_EQ(raster != nullptr, size == whole.size()) << size;
            if (raster) RwRasterDestroy(raster);
        }
        for (size_t at = 0; at < 32; ++at) {
            Data changed = whole;
            changed[at] ^= 0x84;
            if (RwRaster* raster = HUD::ReadPictureFile(changed)) RwRasterDestroy(raster);
        }
    }
}

TEST_F(Loading, TheProgramMayEndAtAnyMomentOfIt) {
    for (const int frames : {0, 1, 65, 77, 100}) {
        Travel("EnForest12");
        Frames(frames);
        Close();
        Open();
        EXPECT_TRUE(IsOver() && HomeMenuOpens()) << frames;
    }
}
