/*
 * Runs the title screen and ties its extra assets to the life of its window. They are requested
 * before the window loads and dumped after it is unloaded, and each showing sets the lettering,
 * the looping animation and the sound anew.
 */
#include "game/UI/Screens/Start/StartScreen.h"

#include <string>

#include "game/System/HomeMenu/HomeMenu.h"
#include "game/UI/MenuUtils.h"
#include "game/UI/Plova/UIManager.h"
#include "game/UI/UIScreenManager.h"

StartScreen::StartScreen()
    : WiiUIScreen("titlestart", "UI_StartGame.xaml", EScreen_Start, EScreen_FrontEndDisabled, true, "StartGame") {}

void StartScreen::LoadXamlWindow() {
    // Assets that are already there are kept; only if the asynchronous load doesn't take the
    // request are they streamed here.
    if (!mpPlovaAssets && !LoadAssetsAsync(mpPlovaAssets)) {
        mpPlovaAssets = RWS::FileSystem::StreamFile("Startgame_assets");
    }
    WiiUIScreen::LoadXamlWindow();
}

void StartScreen::UnloadXamlWindow() {
    WiiUIScreen::UnloadXamlWindow();
    UI::DumpAssets(mpPlovaAssets);
}

void StartScreen::PreActivate() {
    WiiUIScreen::PreActivate();
    // The picture depends on the language: a code of "en" would give UI_StartGame_Pose_en.png.
    const std::string lettering = std::string("UI_StartGame_Pose_") + UI::GetLanguageCode() + ".png";
    Plova::UIManager::GetInstance()->SetTexture(GetScreenName(), "ENG",
                                                Plova::UIManager::FindImageTexture(lettering.c_str()));
    StartAnimation("Sway", {.loop = true});
    UI::PlayMenuSound("AFX_UI_menu/AFX_UI_menu_start_screen");
}

void StartScreen::OnButtonAccept() {
    UI::PlayMenuSound("AFX_UI_menu/AFX_UI_menu_start_vox");
    UIScreenManager::GetInstance()->TriggerNewScreen(EScreen_ProfileSelect);
}

// One leaves the game there.
void StartScreen::OnEscape() { ShowHomeMenu(); }
