#include "game/UI/Screens/Level/PauseMenu.h"

#include <string>
#include <string_view>

#include "game/LoadSave/CLoadSaveManager.h"
#include "game/Objects/Characters/Players.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/PauseManager/PauseManager.h"
#include "game/System/Locale/Locale.h"
#include "game/UI/Hud/UI_Manager.h"
#include "game/UI/Hud/cScreenFader.h"
#include "game/UI/MenuUtils.h"
#include "game/UI/PlayThen.h"
#include "game/UI/Screens/Level/LevelEnd.h"
#include "game/UI/UIScreenManager.h"
#include "game/UI/XamlHud/CUIHud.h"
#include "platform/console/pad.h"

static constexpr int kSecondPad = 1;

PauseMenu::PauseMenu() : WiiUIScreen("PauseWindow", "UI_Pause.xaml", EScreen_Pause, EScreen_FrontEndDisabled, true) {
    ReplaceLinkedMsg(m_playerDropsIn, "OnPlayerDropIn", "RwInt32");
    ReplaceLinkedMsg(m_playerDropsOut, "OnPlayerDropOut", "RwInt32");
}

void PauseMenu::HandleEvents(RWS::CMsg& msg) {
    WiiUIScreen::HandleEvents(msg);
    if (msg.pData != RWS::MsgWordFromInt(kSecondPad)) return;
    if (msg == m_playerDropsIn) mNumPlayers = 2;
    if (msg == m_playerDropsOut) {
        mNumPlayers = 1;
        if (!mbActive) HandOverOptions();
    }
}

// The second player has left the game from the options, as his remote is lost: the first one must find out of them.
void PauseMenu::HandOverOptions() {
    if (!IsSecondPlayers()) return;
    UIScreenManager& screens = *UIScreenManager::GetInstance();
    WiiUIScreen* options = screens.GetUIScreenByID(screens.GetCurrentScreen());
    if (options) options->GiveFocus(nullptr);
    UpdateGlobalActivatingPad();
    if (!options || !options->GetActive()) return;
    options->OnActivate(0);
    options->GiveFocus("Back");
}

bool PauseMenu::IsSecondPlayers() { return UIScreenManager::GetInstance()->GetActivatingPad() == kSecondPad; }

// The grids' names count the player, the buttons' names don't.
void PauseMenu::PreActivate() {
    WiiUIScreen::PreActivate();
    Pause::gPauseManager.SetPaused(Pause::ePC_Default);
    mbQuittingFromLevel = mbWantsUnpauseOnExit = mbPopUpVisible = false;
    m_waitBeforeStartingTick = -1;
    SetElementVisible("ButtonGrid1Player", !IsSecondPlayers());
    SetElementVisible("ButtonGrid2Player", IsSecondPlayers());
    const char* options = UI::GetOptionsButton(m_cameFrom);
    GiveFocus((std::string(options ? options : "Resume") + (IsSecondPlayers() ? "" : "1")).c_str());
}

void PauseMenu::OnActivate(int padId) {
    WiiUIScreen::OnActivate(padId);
    if (auto* display = UIComponents::CUIHud::GetInstance()) display->SetVisible(false);
    mActivatingPadId = padId;
    EnableOnlyPad(padId);
    m_presses = {};
}

void PauseMenu::PostExit() {
    WiiUIScreen::PostExit();
    if (mbWantsUnpauseOnExit) Pause::gPauseManager.SetUnPaused(Pause::ePC_Default);
    // Not behind the options: it would shine through their background.
    if (mbQuittingFromLevel || UIScreenManager::GetInstance()->GetPendingScreen() != EScreen_FrontEndDisabled) return;
    if (auto* display = UIComponents::CUIHud::GetInstance()) display->SetVisible(true);
}

void PauseMenu::EnableOnlyPad(int padId) {
    for (uint32_t pad = 0; pad < InputDevices::kNumPlayedPorts; ++pad) {
        InputDevices::sPadEnable request{static_cast<int>(pad) == padId, pad};
        RWS::SendMsg(InputDevices::MsgPadEnableStr, &request);
    }
}

void PauseMenu::UpdateGlobalActivatingPad() {
    if (!IsSecondPlayers()) return;
    EnableOnlyPad(0);
    UIScreenManager::GetInstance()->SetActivatingPad(0);
}

void PauseMenu::Update(float) {
    UIScreenManager& screens = *UIScreenManager::GetInstance();
    if (m_waitBeforeStartingTick > 0 && --m_waitBeforeStartingTick == 0) {
        screens.TriggerNewScreen(EScreen_FrontEndDisabled);
    }
    const uint32_t pressed = m_presses.Read(mActivatingPadId, InputDevices::GetRawPadButtonMask);
    if (IsClosing() || !screens.IsTransitionFinishedFor(EScreen_Pause) || HUD::UI_Manager::IsFrozen()) return;
    // The second player is out, because his remote is lost: nobody could close his menu.
    if (mActivatingPadId == kSecondPad && mNumPlayers == 1) return Resume();
    if (!mbPopUpVisible) {
        if (pressed & WPAD_BUTTON_PLUS) Resume();
    } else if (pressed & (WPAD_BUTTON_PLUS | WPAD_BUTTON_B)) {
        OnPop();
        ShowQuestion(false);
    }
}

void PauseMenu::ProcessButtonMessage(const char* event) {
    if (IsClosing()) return;
    const std::string_view text = event;
    if (text == "UIPause_Resume") Resume();
    if (text == "UIPause_DropOut" && mActivatingPadId == kSecondPad) DropOut();
    if (text == "UIPause_Quit") QuitTheGame();
    if (text == "QuitPopup") ShowQuestion(true);
    if (text == "Back_To_Pause") ShowQuestion(false);
}

// From now on no button opens another screen.
void PauseMenu::BeginClosing() {
    Plova::UIManager::GetInstance()->SetNavigationPadMask(GetScreenName(), 0);
    UpdateGlobalActivatingPad();
}

void PauseMenu::Resume() {
    UIScreenManager::GetInstance()->TriggerNewScreen(EScreen_FrontEndDisabled);
    mbWantsUnpauseOnExit = true;
    BeginClosing();
}

void PauseMenu::DropOut() {
    constexpr int kTicksForHeroToLeave = 6;
    RWS::SendMsg("PlayerDropOut", RWS::MsgWordFromInt(mActivatingPadId));
    m_waitBeforeStartingTick = kTicksForHeroToLeave;
    mbWantsUnpauseOnExit = true;
    BeginClosing();
}

void PauseMenu::ShowQuestion(bool show) {
    mbPopUpVisible = show;
    SetQuestion(show ? "Leave" : nullptr);
    const bool keeps = LoadSave::CLoadSaveManager::Exists() && LoadSave::CLoadSaveManager::GetInstance()->IsKeeping();
    SetText("LeaveText", Locale::FindString(keeps ? "pause_leave_question" : "pause_leave_unsaved"));
    StartAnimation(show ? "Popup In" : "Popup Out");
    GiveFocus(show ? "LeaveNo" : IsSecondPlayers() ? "Quit" : "Quit1");
}

void PauseMenu::QuitTheGame() {
    mbQuittingFromLevel = true;
    BeginClosing();
    const char* storyboard = mNumPlayers == 1 ? "Exit1Player" : "Exit2Player";
    LevelEnd::HideDisplay();
    Characters::DropPlayer2();
    Characters::SetBlockPlayer2Join(true);
    if (auto* display = UIComponents::CUIHud::GetInstance()) display->ReleaseDiveziVarozeAssets();
    UI::PlayThen<&PauseMenu::ExitAnimCallbackArrived>(this, GetScreenName(), storyboard);
}

void PauseMenu::ExitAnimCallbackArrived() {
    UIScreenManager& screens = *UIScreenManager::GetInstance();
    HUD::gScreenFader.SetFadedOut(HUD::eFC_SummaryScreen);
    Pause::gPauseManager.SetPaused(Pause::ePC_Default);
    LevelEnd::SaveUnfinished();
    CZoneManager::GetInstance()->Dump(true, true);
    screens.InstantTransitionToFrontEndDisabled();
    screens.TriggerNewScreen(screens.GetMapAvailable() ? EScreen_Main : EScreen_Start);
    HUD::gScreenFader.FadeIn(HUD::eFC_SummaryScreen, 1);
}
