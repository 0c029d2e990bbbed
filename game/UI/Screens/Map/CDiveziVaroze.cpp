#include "game/UI/Screens/Map/CDiveziVaroze.h"

#include <algorithm>
#include <iterator>
#include <string>
#include <string_view>
#include <utility>

#include "game/Controllers/MesquoCodeManager.h"
#include "game/Objects/Cameras/CBaseCamera.h"
#include "game/Objects/Cameras/CCameraDirector.h"
#include "game/Objects/Characters/Players.h"
#include "game/PauseManager/PauseManager.h"
#include "game/PersistantData/SaveDataValue.h"
#include "game/ProgressTracking/CGameStatTracker.h"
#include "game/System/BootMenu/CBootMenuManager.h"
#include "game/System/Locale/Locale.h"
#include "game/UI/Hud/Manager.h"
#include "game/UI/Hud/cScreenFader.h"
#include "game/UI/MenuUtils.h"
#include "game/UI/Plova/Controls/Button.h"
#include "game/UI/Plova/UIManager.h"
#include "game/UI/Plova/Window.h"
#include "game/UI/Screens/Map/UIMapButton.h"
#include "game/UI/UIScreenManager.h"
#include "game/UI/XamlHud/CUIHud.h"

using Animation::UIMapButton;
using ProgressTracking::CGameStatTracker;

static constexpr char scStoryButtonNamePrefix[] = "Location";
static constexpr char kGeneralAmbience[] = "AFX_UI_map/AFX_UI_map_general_amb";
static constexpr const char* kDomainAmbience[eDomain_Num] = {
    "AFX_UI_map/AFX_UI_forest_zone_amb", "AFX_UI_map/AFX_UI_sea_zone_amb", "AFX_UI_map/AFX_UI_air_zone_amb",
    "AFX_UI_map/AFX_UI_earth_zone_amb", "AFX_UI_map/AFX_UI_lava_zone_amb"};

static std::string PlaceName(int level) { return scStoryButtonNamePrefix + std::to_string(level); }

static bool IsOnDisc(int level) {
    const auto* registry = BootMenu::CBootMenuManager::GetInstance();
    return registry && registry->GetRootEntity()->FindByName(GetLevelStartingZone(static_cast<eStoryLevels>(level)));
}

static void WatchForCode(bool watch) {
    using InputDevices::MesquoCodeManager;
    if (MesquoCodeManager::Exists()) MesquoCodeManager::GetInstance()->SetActive(watch);
}

CDiveziVaroze::CDiveziVaroze()
    : WiiUIScreen("DiveziVaroze", "UI_MainMap.xaml", EScreen_Main, EScreen_FrontEndDisabled, false) {
    RegisterMsg(m_summaryClosedMsg, "SummaryScreenClosed", "const RwChar*");
    ReplaceLinkedMsg(m_buttonPressedMsg, "UIMapButtonPressed");
}

CDiveziVaroze::~CDiveziVaroze() { UnRegisterMsg(m_summaryClosedMsg); }

bool CDiveziVaroze::IsWide() {
    const auto* director = Camera::CCameraDirector::Instance();
    return director && director->GetWideScreenMode();
}

UIMapButton* CDiveziVaroze::FindIcon(int level) { return UIMapButton::Find(PlaceName(level).c_str()); }

// "F2_F1" leads to the second place.
UIMapButton* CDiveziVaroze::FindPathTo(int level) {
    if (level == 0 || !IsOnDisc(level)) return nullptr;
    return UIMapButton::Find((std::string(locationButtons[level]) + "_" + locationButtons[level - 1]).c_str());
}

ProgressTracking::LevelStats* CDiveziVaroze::GetLevelStats(int level) {
    const CGameStatTracker* tracker = CGameStatTracker::GetInstance();
    return tracker ? tracker->GetLevelStats(GetLevelName(static_cast<eStoryLevels>(level))) : nullptr;
}

void CDiveziVaroze::SetAmbience(const char* loop) {
    if (auto* windows = Plova::UIManager::GetInstance()) windows->SetUIAudioLoop(loop);
}

bool CDiveziVaroze::IsOpen(int level) const { return levelAvail(level) && IsOnDisc(level); }

int CDiveziVaroze::GetNewestPlace() const {
    int level = mLatestDisplayedLevel;
    while (level > 0 && !IsOnDisc(level)) --level;
    return level;
}

bool CDiveziVaroze::WaitsForChoice() const {
    return mbActive && !GetPopUpVisible() && UIScreenManager::GetInstance()->IsTransitionFinishedFor(EScreen_Main);
}

const char* CDiveziVaroze::GetFocusedButton() const {
    const auto* windows = Plova::UIManager::GetInstance();
    Plova::Window* window = windows ? windows->GetWindow(GetScreenName()) : nullptr;
    const Plova::Button* button = window ? window->GetNavigator().GetButton(0) : nullptr;
    return button ? std::string_view(button->NameString).data() : nullptr;
}

void CDiveziVaroze::OnNewGame() {
    SetLastStoryLevelPlayed(eStory_Invalid);
    mLatestDisplayedLevel = eStory_FirstLevel;
}

void CDiveziVaroze::HandleEvents(RWS::CMsg& msg) {
    WiiUIScreen::HandleEvents(msg);
    if (mbActive && msg == m_buttonPressedMsg && msg.pData) {
        SetAmbience(kDomainAmbience[static_cast<UIMapButton*>(msg.pData)->GetLocationType() % uint32_t{eDomain_Num}]);
    }
}

void CDiveziVaroze::UnloadXamlWindow() {
    if (auto* windows = Plova::UIManager::GetInstance()) windows->StopUIAudioLoop();
    WiiUIScreen::UnloadXamlWindow();
}

void CDiveziVaroze::PreActivate() {
    WiiUIScreen::PreActivate();
    Characters::DropPlayer2();
    Characters::SetBlockPlayer2Join(true);
    if (auto* hud = HUD::Manager::GetInst()) hud->StopLoadingScreen();
    Pause::gPauseManager.SetUnPaused(Pause::ePC_Default);
    if (auto* display = UIComponents::CUIHud::GetInstance()) {
        display->SetVisible(false);  // first: once it is locked it can't be hidden
        display->SetHudVisibilityLock(true);
    }
    UIScreenManager::GetInstance()->SetLevelWasCompleted(false);
    UIScreenManager::GetInstance()->SetActivatingPad(0);  // the second player may have led here

    SetElementVisible("StoryPopUp", false);
    mbPopUpVisible = mbPopUpAnimating = false;
    RWS::SendMsg("SetCamZoomedOut");
    AllowAllButtonsToUpdateState();
    FindLatestDisplayedLevel();
    LoadShownCounts();
    Initialise();
}

void CDiveziVaroze::FindLatestDisplayedLevel() {
    int latest = 0;
    Settings::GetSaveDataValue(kSavedIn, "MapLevelsUnlocked", latest, PersistantData::ESDG_Full);
    const CGameStatTracker* tracker = CGameStatTracker::GetInstance();
    const eStoryLevels best = tracker ? tracker->GetBestLevel() : eStory_Invalid;
    if (best < eStory_Num) latest = std::max(latest, best + 1);
    mLatestDisplayedLevel = static_cast<eStoryLevels>(std::clamp(latest, 0, kNumLocations - 1));
}

void CDiveziVaroze::Initialise() {
    for (int level = 0; level < kNumLocations; ++level) {
        SetElementVisible(PlaceName(level).c_str(), IsOpen(level));
        if (UIMapButton* icon = IsOpen(level) ? FindIcon(level) : nullptr) icon->SetVisible(true);
    }
    ShowTotalScore();
    ShowPaths();
    if (UIMapButton* marker = UIMapButton::Find("Blip")) marker->SetMatrix(FindIcon(GetNewestPlace()));
    SetAmbience(kGeneralAmbience);
    PutButtonsOverIcons();
    if (std::exchange(m_transition, false)) PlayNextPathAnims();
}

void CDiveziVaroze::ShowTotalScore() {
    int total = 0;
    for (int level = 0; level < kNumLocations; ++level) {
        if (const auto* stats = GetLevelStats(level)) total += stats->GetTopScore();
    }
    SetNumberText("Totaltext", (std::u16string(Locale::FindString("ui_total_sta")) + u" ").c_str(), total);
}

// A place that a path leads on from counts as won.
void CDiveziVaroze::ShowPaths() {
    for (int level = 0; level < mLatestDisplayedLevel; ++level) {
        if (auto* stats = GetLevelStats(level)) stats->SetLevelFinished(true);
        if (UIMapButton* path = FindPathTo(level + 1)) {
            path->SetVisible(true);
            path->StartAnim();
            path->SkipAnimToEnd();
        }
    }
}

void CDiveziVaroze::PlayNextPathAnims() {
    UIMapButton* path = FindPathTo(mLatestDisplayedLevel);
    if (!path) return;
    path->StartAnim();
    UI::PlayMenuSound("AFX_UI_map/AFX_UI_map_new_level");
}

void CDiveziVaroze::OnActivate(int padId) {
    WiiUIScreen::OnActivate(padId);
    WatchForCode(true);
    AllowAllButtonsDetection(true);
    EnableFocusAllButtons(true);
    FocusPlace(GetNewestPlace());
}

void CDiveziVaroze::OnDeactivate(int) {
    WatchForCode(false);
    AllowAllButtonsDetection(false);
    EnableFocusAllButtons(false);
}

void CDiveziVaroze::Update(float) {
    if (!mbPopUpVisible) PutButtonsOverIcons();
}

void CDiveziVaroze::PutButtonsOverIcons() {
    auto* windows = Plova::UIManager::GetInstance();
    const Camera::CBaseCamera* camera = Characters::GetSelectedCamera();
    if (!windows || !camera) return;
    RwMatrix view;
    camera->GetViewMatrix(view);
    const RwV2d screen = windows->GetScreenDimensions();
    for (int level = 0; level <= mLatestDisplayedLevel; ++level) {
        const UIMapButton* icon = FindIcon(level);
        const std::string name = PlaceName(level);
        float width = 0, height = 0;
        if (!icon || !windows->GetWidthHeight(GetScreenName(), name.c_str(), width, height)) continue;
        RwV3d seen;
        RwV3dTransformPoint(&seen, &icon->GetInitialPosition(), &view);
        if (!(seen.z > 0)) continue;
        windows->SetMargin(GetScreenName(), name.c_str(), seen.x / seen.z * screen.x - width / 2,
                           seen.y / seen.z * screen.y - height / 2);
    }
}

void CDiveziVaroze::AllowAllButtonsToUpdateState() {
    for (int level = 0; level < kNumLocations; ++level) {
        if (UIMapButton* icon = FindIcon(level)) icon->SetAllowChangeState(true);
    }
}

void CDiveziVaroze::AllowAllButtonsDetection(bool allow) {
    for (int level = 0; level < kNumLocations; ++level) {
        if (UIMapButton* icon = FindIcon(level)) icon->SetAllowButtonsDetection(allow);
    }
}

void CDiveziVaroze::EnableFocusAllButtons(bool allow) {
    for (int level = 0; level < kNumLocations; ++level) {
        SetAllowButtonFocus(PlaceName(level).c_str(), allow && IsOpen(level));
    }
    SetAllowButtonFocus("NavOptions", allow);
    GiveFocus(nullptr);
}

void CDiveziVaroze::FocusPlace(int level) { GiveFocus(PlaceName(level).c_str()); }

void CDiveziVaroze::ProcessButtonMessage(const char* event) {
    const std::string_view text = event;
    const bool answersPopUp = mbPopUpVisible && !mbPopUpAnimating;
    if (answersPopUp && (text == "goback" || text == "gotolevel")) {
        text == "goback" ? StoryPopUpDisable() : StartChoosenLevel();
        RWS::SendMsg("TriggerCamZoomOut");
        SetAmbience(kGeneralAmbience);
    } else if (const int level = UI::GetEventNumber(event, scStoryButtonNamePrefix, kNumLocations); level >= 0) {
        if (UIMapButton* icon = FindIcon(level)) icon->OnButtonPressed();
    } else if (const auto found = std::ranges::find(locationButtons, text); found != std::end(locationButtons)) {
        ChoosePlace(static_cast<int>(found - locationButtons));
    }
}

void CDiveziVaroze::ChoosePlace(int level) {
    if (GetPopUpVisible()) return;
    if (!IsOpen(level)) {
        RWS::SendMsg("TriggerCamZoomOut");
        return;
    }
    SetLastStoryLevelPlayed(static_cast<eStoryLevels>(level));
    StoryPopUpEnable(level);
    UI::PlayMenuSound("AFX_UI_map/AFX_UI_map_Select");
}

// A level that is won begins anew; another goes on in the last zone that was reached.
void CDiveziVaroze::StartChoosenLevel() {
    const eStoryLevels level = GetLastStoryLevelPlayed();
    const auto* stats = GetLevelStats(level);
    mbPopUpVisible = false;
    SetElementVisible("StoryPopUp", false);
    UIScreenManager& screens = *UIScreenManager::GetInstance();
    screens.TriggerNewScreen(EScreen_FrontEndDisabled);
    screens.LoadLevel(GetLevelName(level), stats && !stats->GetLevelFinished() ? stats->GetBestZone() : 0);
    HUD::gScreenFader.FadeIn(HUD::eFC_ArcadeMap, 1);
    SetActive(false, 0);
}
