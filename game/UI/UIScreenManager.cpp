#include "game/UI/UIScreenManager.h"

#include <algorithm>
#include <string>
#include <utility>

#include "game/Controllers/PadMsgs.h"
#include "game/FMV/FMV.h"
#include "game/Objects/CrystalConsole/CrystalConsole.h"
#include "game/Objects/Zone/ZoneMsg.h"
#include "game/PauseManager/PauseManager.h"
#include "game/QuorveFrameWork/Resources/CAssetList.h"
#include "game/System/Core/Debug.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/UI/Hud/UI_Manager.h"
#include "game/UI/PadPresses.h"
#include "game/UI/Plova/UIEvent.h"
#include "game/UI/Plova/UIManager.h"
#include "game/UI/Screens/Level/DiveziVarozeSummaryScreen.h"
#include "game/UI/Screens/Level/EndSummaryScreen.h"
#include "game/UI/Screens/Level/SummaryScreen.h"
#include "game/UI/Screens/Map/CDiveziVaroze.h"
#include "game/UI/Screens/Start/SaveNoticeScreen.h"
#include "game/UI/WiiUIScreen.h"
#include "game/misc/StringHash.h"
#include "platform/console/pad.h"

static RWS::CEventId s_crystalConsoleExit;
static constexpr char kTriggersFolder[] = "Trigger UI Screens";

const RWS::AttributeTable<UIScreenManager> UIScreenManager::kAttributes = {
    {RWS::iMsgRunningTick, &UIScreenManager::Tick},
    {RWS::iMsgPausedTick, &UIScreenManager::Tick},
    {RWS::iMsgRunningPostTick, &UIScreenManager::RemoveWaitingWindows},
    {RWS::iMsgPausedPostTick, &UIScreenManager::RemoveWaitingWindows},
    {RWS::iMsgRenderPrepared, &UIScreenManager::UpdateAttractMovie},
    {ZoneMsg::ZoneActivate, &UIScreenManager::OnZoneActivate},
    {"ShowMapScreen", &UIScreenManager::ShowMap},
    {s_crystalConsoleExit, "CrystalConsoleExit", " "},
    {Plova::MsgButtonOnClick, &UIScreenManager::OnClick, RWS::kAtTimes},
};

UIScreenManager::UIScreenManager() {
    s_instance = this;
    for (unsigned slot = 0; slot < LoadSave::kNumSlots; ++slot) ClearProfileName(slot);
    mSummaryScreen = OwnedPtr(new SummaryScreen);
    mTTSummaryScreen = OwnedPtr(new DiveziVarozeSummaryScreen);
    mEndSummaryScreen = OwnedPtr(new EndSummaryScreen);
    LoadUIAssets();
}

UIScreenManager::~UIScreenManager() {
    s_instance = nullptr;
    HoldRemotes(false);
    DestroyUIScreens();
    RWS::DebugMenu::Remove(kTriggersFolder);
    RWS::DebugMenu::RemoveBoundTo(this, sizeof *this);
}

void UIScreenManager::LoadUIAssets() {
    if (std::exchange(mAssetsAreLoaded, true)) return;
    if (auto* pictures = RWS::FileSystem::StreamFile("FrontEnd")) pictures->SetLock(true);
    CreateUIScreens();
    if constexpr (kDeveloper) AddDebugEntries();
    SetLinked(Plova::MsgButtonOnClick, true);
}

void UIScreenManager::DestroyUIScreens() {
    for (WiiUIScreen*& screen : mUIScreens) delete std::exchange(screen, nullptr);
}

void UIScreenManager::AddDebugEntries() {
    using RWS::DebugMenu::Add;
    RWS::DebugMenu::CEntry* triggers = Add(kTriggersFolder);
    Add("Trigger Front End Disabled", mDebugTriggers[EScreen_FrontEndDisabled], triggers);
    for (const WiiUIScreen* screen : mUIScreens) {
        if (!screen) continue;
        Add((std::string("Trigger ") + screen->GetScreenName()).c_str(), mDebugTriggers[screen->GetScreenID()],
            triggers);
    }
    Add("Unlock All Tile Puzzles", mbUnlockAllTilePuzzles, Add("Puzzles", Add("UI")));
}

void UIScreenManager::UpdateDebugTriggers() {
    for (int screen = 0; screen < EScreen_MAX; ++screen) {
        if (std::exchange(mDebugTriggers[screen], false)) TriggerNewScreen(static_cast<EScreen>(screen));
    }
    for (const WiiUIScreen* screen : mUIScreens) {
        RWS_ASSERT(!screen || Plova::UIManager::GetInstance()->GetVisibleEqualsEnabled(screen->GetScreenName()),
                   "visibility doesn't match enabled " << screen->GetScreenName());
    }
}

void UIScreenManager::Tick(const RWS::MainLoop::sUpdateData& frame) {
    if (Pause::gPauseManager.IsFlagSet(Pause::ePC_PadDisconnect) || HUD::UI_Manager::IsFrozen()) return;
    if constexpr (kDeveloper) UpdateDebugTriggers();
    if (mbActive) Update(frame.FrameTick);
    m_movieManager.Update();
}

void UIScreenManager::Update(float seconds) {
    const uint32_t buttons = ReadButtons();
    if (IsChanging()) {
        SetupScreen();
    } else if (mNavigationDisableFrameCount == 0 || --mNavigationDisableFrameCount == 0) {
        if (!mbPlayingMovie) {
            SetNavigationEnabled(true);
            mTimeOnCurrentScreen += seconds;
        } else if (!m_movieManager.IsPlaying()) {
            EndAttractMovie();
        }
    }
    const uint32_t pressed = buttons & ~std::exchange(mPrevButtons, buttons);
    if (IsChanging() || RWS::DebugMenu::IsActive()) return;
    if (CanTell() && SaveNoticeScreen::HasNews()) return TriggerNewScreen(EScreen_SaveNotice);
    AnswerButtons(pressed);
}

// Plus, which is Escape on a keyboard, leads back as B does.
uint32_t UIScreenManager::ReadButtons() const {
    const uint32_t generic = UI::GetHeldButtons(mActivatingPadId);
    const uint32_t raw = UI::GetHeldButtons(mActivatingPadId, InputDevices::GetRawPadButtonMask);
    return raw & WPAD_BUTTON_PLUS ? generic | EButton_Cancel : generic;
}

void UIScreenManager::AnswerButtons(uint32_t pressed) {
    WiiUIScreen* screen = GetUIScreenByID(mCurrentScreen);
    if (!screen) {
        if (pressed & (EButton_Accept | EButton_Escape)) m_movieManager.Stop();
        return;
    }
    if (pressed & EButton_Cancel) GoBack(*screen);
    if (pressed & EButton_Escape && !screen->CanPop()) screen->OnEscape();
    if (pressed & EButton_Accept) screen->OnButtonAccept();
}

void UIScreenManager::GoBack(WiiUIScreen& screen) {
    if (mCurrentScreen == EScreen_ZonesTransition || screen.IsLocked() || !screen.CanPop()) return;
    screen.OnPop();
    if (!screen.AnswerNo()) TriggerNewScreen(screen.GetPopScreenID());
}

void UIScreenManager::OnClick(RWS::CMsg& msg) {
    const auto* event = static_cast<const char*>(msg.pData);
    if (!event || CheckTriggerNewScreen(event)) return;
    if (UTILS::StringsEqual(event, "Back")) {
        if (const WiiUIScreen* screen = GetUIScreenByID(mCurrentScreen)) TriggerNewScreen(screen->GetPopScreenID());
    } else if (UTILS::StringsEqual(event, "TitleContinue")) {
        LeaveMenus(mbLoadLevel);
    } else if (UTILS::StringsEqual(event, "TitleNewGame")) {
        StartNewGame();
    }
}

bool UIScreenManager::CheckTriggerNewScreen(const char* event) {
    for (const WiiUIScreen* screen : mUIScreens) {
        if (!screen || !UTILS::StringsEqual(screen->GetXamlName(), event)) continue;
        TriggerNewScreen(screen->GetScreenID());
        return true;
    }
    return false;
}

void UIScreenManager::OnZoneActivate() {
    if (mPendingScreen == EScreen_ZonesTransition) EndScreenBetweenZones();
}

void UIScreenManager::RemoveWaitingWindows() {
    for (WiiUIScreen* screen : mUIScreens) {
        if (!screen || !screen->GetWaitingForXamlDestroy() || screen->GetActive()) continue;
        screen->UnloadXamlWindow();
        screen->SetWaitingForXamlDestroy(false);
    }
}

bool UIScreenManager::ScreenSetActive(WiiUIScreen* screen, bool active) {
    if (!active) return std::erase(mActiveUIScreens, screen) > 0;
    if (std::ranges::count(mActiveUIScreens, screen)) return false;
    mActiveUIScreens.push_back(screen);
    return true;
}

void UIScreenManager::LockScreen(EScreen screen, int lock) {
    if (WiiUIScreen* found = GetUIScreenByID(screen)) found->Lock(lock);
}

WiiUIScreen* UIScreenManager::GetUIScreenByID(EScreen screen) const {
    return screen >= 0 && screen < EScreen_MAX ? mUIScreens[screen] : nullptr;
}

WiiUIScreen* UIScreenManager::GetUIScreenByName(const char* windowName) const {
    for (WiiUIScreen* screen : mUIScreens) {
        if (screen && UTILS::StringsEqual(screen->GetScreenName(), windowName)) return screen;
    }
    return nullptr;
}

bool UIScreenManager::GetUIActive() const {
    const CrystalConsole* console = CrystalConsole::Instance();
    return !mActiveUIScreens.empty() || (console && console->GetActive());
}

bool UIScreenManager::GetPauseMenuActive() const {
    return mUIScreens[EScreen_Pause] && mUIScreens[EScreen_Pause]->GetActive();
}

bool UIScreenManager::CanPause() const { return !FMV::IsPlaying(); }

bool UIScreenManager::CanTell() const {
    return IsTransitionFinishedFor(EScreen_Start) || GetMainMapScreen()->WaitsForChoice();
}

char16_t* UIScreenManager::GetProfileName(unsigned slot) {
    return mProfileName[std::min(slot, LoadSave::kNumSlots - 1)];
}
