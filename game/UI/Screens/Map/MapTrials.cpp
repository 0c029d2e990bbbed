// The arenas of the trials: their card, and the way into one.
#include <cstdio>
#include <string>

#include "game/Objects/Spawning/CPlayerSpawner.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/PauseManager/PauseManager.h"
#include "game/ProgressTracking/CSessionData.h"
#include "game/System/Audio/Manager.h"
#include "game/System/Locale/Locale.h"
#include "game/UI/Hud/Entities/sSurvivalTime.h"
#include "game/UI/Hud/cScreenFader.h"
#include "game/UI/MenuUtils.h"
#include "game/UI/Screens/Map/CDiveziVaroze.h"
#include "game/UI/UIScreenManager.h"
#include "game/UI/XamlHud/CUIHud.h"
#include "game/UI/XamlHud/HudWindow.h"

void CDiveziVaroze::TrialsPopupEnable(int arena) {
    const int seconds = GetSurvivalTime(arena, E_DiveziVaroze);
    char time[24];
    std::snprintf(time, sizeof time, "%d:%02d", seconds / 60, seconds % 60);
    const std::string place = "TT" + std::to_string(arena);
    SetText("ui_levelname1", Locale::FindString(GetTribalTrialUIStringID(static_cast<eDiveziVarozeLevels>(arena))));
    SetNumberText("Score1", u"", GetScore(arena, E_DiveziVaroze));
    UIComponents::HudWindow(GetScreenName()).SetText("Time", time);
    SetPicture("TrialsImage", "UI_MainMapLev__" + place);
    ShowPrize({"Bonus_Character_Base1", "bonus_character2", "BonusCharacterButton1"}, "UI_Bonus" + place,
              BonusCharacterAvail(arena, E_DiveziVaroze));
    OpenPopUp(E_DiveziVaroze);
}

void CDiveziVaroze::goToTheCurrentTTLevel(int player1, int player2) {
    constexpr unsigned kHitPoints = 10;
    Pause::gPauseManager.SetPaused(Pause::ePC_Default);
    Audio::Manager::Instance()->StopMusic(0);
    if (auto* session = Session::CSessionData::GetInstance()) session->Clear();
    Spawning::ResetHealth(kHitPoints);
    Spawning::RemovePlayerCharacters();
    UIComponents::sSurvivalTime time{UIComponents::eSurvivalTime_ResetToZero};
    RWS::SendMsg(UIComponents::SurvivalTimeMsgStr, &time);

    auto* display = UIComponents::CUIHud::GetInstance();
    if (display) display->LoadDiveziVarozeAssets();
    HUD::gScreenFader.SetFadedOut(HUD::eFC_CharacterSelect);
    UIScreenManager::GetInstance()->InstantTransitionToFrontEndDisabled();
    CZoneManager& zones = *CZoneManager::GetInstance();
    zones.SetCharactersForArcade(player1, player2);
    if (display) {
        display->SetHudVisibilityLock(false);
        display->SetTTRegion(sLastTTLevelPLayed);
    }
    const char* arena = GetDiveziVarozEtartingZoneName(sLastTTLevelPLayed);
    const std::string screen = UI::GetLoadingScreenName(arena, sLastTTLevelPLayed);
    const CZoneManager::sLoadingScreenData picture{screen.c_str(), screen.c_str()};
    zones.Activate(arena, "Arcade", &CZoneManager::sDefaultTransitionIn, &CZoneManager::sDefaultTransitionOut,
                   &picture);
    HUD::gScreenFader.FadeIn(HUD::eFC_CharacterSelect, 1);
}
