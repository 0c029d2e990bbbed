#include "game/UI/Screens/Map/CDiveziVaroze.h"

#include <algorithm>
#include <cstdint>
#include <iterator>
#include <string>
#include <string_view>
#include <utility>

#include "game/Controllers/MesquoCodeManager.h"
#include "game/Objects/Cameras/CBaseCamera.h"
#include "game/Objects/Characters/Players.h"
#include "game/Objects/CrystalConsole/PuzzleTables.h"
#include "game/Objects/Zone/ZoneMsg.h"
#include "game/PauseManager/PauseManager.h"
#include "game/PersistantData/SaveDataValue.h"
#include "game/ProgressTracking/CGameStatTracker.h"
#include "game/System/BootMenu/CBootMenuManager.h"
#include "game/System/Core/Debug.h"
#include "game/System/Core/DebugChannels.h"
#include "game/System/Locale/Locale.h"
#include "game/System/Types/VideoMode.h"
#include "game/UI/Hud/Manager.h"
#include "game/UI/Hud/cScreenFader.h"
#include "game/UI/MenuUtils.h"
#include "game/UI/Plova/Controls/Button.h"
#include "game/UI/Plova/UIManager.h"
#include "game/UI/Plova/Window.h"
#include "game/UI/Screens/Map/UIMapButton.h"
#include "game/UI/UIScreenManager.h"
#include "game/UI/XamlHud/CUIHud.h"
#include "platform/console/pad.h"

using Animation::UIMapButton;
using ProgressTracking::CGameStatTracker;

static constexpr char scStoryButtonNamePrefix[] = "Location";
static constexpr char kArenaButtonNamePrefix[] = "DiveziVaroze";
static constexpr const char* kDomainAmbience[eDomain_Num] = {
    "AFX_UI_map/AFX_UI_forest_zone_amb", "AFX_UI_map/AFX_UI_sea_zone_amb", "AFX_UI_map/AFX_UI_air_zone_amb",
    "AFX_UI_map/AFX_UI_earth_zone_amb", "AFX_UI_map/AFX_UI_lava_zone_amb"};

static int AnyTestNumber() { return static_cast<int>(AI::frand(0, 30000)); }

static void WatchForCode(bool watch) {
    using InputDevices::MesquoCodeManager;
    if (MesquoCodeManager::Exists()) MesquoCodeManager::GetInstance()->SetActive(watch);
}

CDiveziVaroze::CDiveziVaroze()
    : WiiUIScreen("DiveziVaroze", "UI_MainMap.xaml", EScreen_Main, EScreen_FrontEndDisabled, false) {
    ReplaceLinkedMsg(m_buttonPressedMsg, "UIMapButtonPressed");
    LinkMsg(ZoneMsg::ZoneDeactivate);
    if constexpr (kDeveloper) AddDebugEntries();
}

CDiveziVaroze::~CDiveziVaroze() { UI::DumpAssets(mpPlovaAssets); }

bool CDiveziVaroze::IsWide() { return gWideScreen; }

std::string CDiveziVaroze::PlaceName(int index, E_LocationType type) {
    return (type == E_Story ? scStoryButtonNamePrefix : kArenaButtonNamePrefix) + std::to_string(index);
}

const BootMenu::CBootEntity* CDiveziVaroze::FindFirstZone(int index, E_LocationType type) {
    const auto* registry = BootMenu::CBootMenuManager::GetInstance();
    const char* zone = type == E_Story ? GetLevelStartingZone(static_cast<eStoryLevels>(index))
                                       : GetDiveziVarozEtartingZoneName(static_cast<eDiveziVarozeLevels>(index));
    return registry ? registry->GetRootEntity()->FindByName(zone) : nullptr;
}

// An arena is of no use without the choice of heroes that leads into it.
bool CDiveziVaroze::IsOnDisc(int index, E_LocationType type) {
    return FindFirstZone(index, type) && (type == E_Story || HasScreen(EScreen_CharSelect));
}

bool CDiveziVaroze::HasLevel(const char* name) {
    const eStoryLevels level = GetStoryLevelFromName(name);
    if (level != eStory_Invalid) return IsOnDisc(level);
    const eDiveziVarozeLevels trial = GetDiveziVarozeLevelFromName(name);
    return trial != eTT_Invalid && IsOnDisc(trial, E_DiveziVaroze);
}

UIMapButton* CDiveziVaroze::FindIcon(int index, E_LocationType type) {
    return UIMapButton::Find(PlaceName(index, type).c_str());
}

// "F2_F1" leads to the second place.
UIMapButton* CDiveziVaroze::FindPathTo(int index, E_LocationType type) {
    constexpr const char* diveziVarozePaths[eTT_Num] = {"TT_F4", "TT_S4", "TT_A4", "TT_E4", "TT_L2"};
    if (!IsOnDisc(index, type)) return nullptr;
    if (type == E_DiveziVaroze) return UIMapButton::Find(diveziVarozePaths[index]);
    if (index == 0) return nullptr;
    return UIMapButton::Find((std::string(locationButtons[index]) + "_" + locationButtons[index - 1]).c_str());
}

// They are kept under the name of the level that the place's first zone belongs to.
ProgressTracking::LevelStats* CDiveziVaroze::GetLevelStats(int index, E_LocationType type) {
    const BootMenu::CBootEntity* zone = FindFirstZone(index, type);
    const char* level = zone ? zone->GetParent()->GetEntityName() : nullptr;
    auto* stats = level ? CGameStatTracker::GetInstance()->GetLevelStats(level) : nullptr;
    if (!stats) RWS_WARNING("No level stats found for level");
    return stats;
}

int CDiveziVaroze::GetScore(int index, E_LocationType type) {
    if (IsTesting()) return AnyTestNumber();
    const auto* stats = GetLevelStats(index, type);
    return stats ? stats->GetTopScore() : 0;
}

int CDiveziVaroze::GetSurvivalTime(int index, E_LocationType type) {
    if (IsTesting()) return AnyTestNumber();
    const auto* stats = GetLevelStats(index, type);
    return stats ? stats->GetSurvivalTime() : 0;
}

void CDiveziVaroze::SetAmbience(const char* loop) { Plova::UIManager::GetInstance()->SetUIAudioLoop(loop); }

bool CDiveziVaroze::IsOpen(int index, E_LocationType type) const {
    return levelAvail(type == E_Story ? index : sc_unlockRegion[index]) && IsOnDisc(index, type);
}

// Where the story ends on this disc, that is the last arena.
CDiveziVaroze::Place CDiveziVaroze::GetNewestPlace() const {
    int level = mLatestDisplayedLevel;
    for (int arena = eTT_Last; arena >= 0 && !IsOnDisc(level); --arena) {
        if (IsOpen(arena, E_DiveziVaroze)) return {arena, E_DiveziVaroze};
    }
    while (level > 0 && !IsOnDisc(level)) --level;
    return {level, E_Story};
}

bool CDiveziVaroze::WaitsForChoice() const {
    return mbActive && !GetPopUpVisible() && UIScreenManager::GetInstance()->IsTransitionFinishedFor(EScreen_Main);
}

const Plova::Button* CDiveziVaroze::GetPointedButton() const {
    Plova::Window* window = Plova::UIManager::GetInstance()->GetWindow(GetScreenName());
    const Plova::Button* button = window ? window->GetNavigator().GetButton(0) : nullptr;
    return button && button->MouseOverRect ? button : nullptr;
}

void CDiveziVaroze::OnNewGame() {
    SetLastStoryLevelPlayed(eStory_Invalid);
    mLatestDisplayedLevel = eStory_FirstLevel;
}

void CDiveziVaroze::HandleEvents(RWS::CMsg& msg) {
    WiiUIScreen::HandleEvents(msg);
    if (msg == ZoneMsg::ZoneDeactivate) UI::DumpAssets(mpPlovaAssets);
    if (msg == ZoneMsg::ZoneActivate) UIScreenManager::GetInstance()->TriggerNewScreen(EScreen_FrontEndDisabled);
    if (mbActive && msg == m_buttonPressedMsg && msg.pData) {
        SetAmbience(kDomainAmbience[static_cast<UIMapButton*>(msg.pData)->GetLocationType() % uint32_t{eDomain_Num}]);
    }
}

void CDiveziVaroze::LoadXamlWindow() {
    if (!mpPlovaAssets) mpPlovaAssets = RWS::FileSystem::StreamFile("UI_ArcadeMap");
    WiiUIScreen::LoadXamlWindow();
}

void CDiveziVaroze::UnloadXamlWindow() {
    Plova::UIManager& windows = *Plova::UIManager::GetInstance();
    for (auto* handle : {&mEggCountHandle, &mJigsawCountHandle, &mMapButtonSoundHandle}) {
        windows.StopSound(handle->GetNativePointer());
        *handle = nullptr;
    }
    windows.StopUIAudioLoop();
    WiiUIScreen::UnloadXamlWindow();
}

void CDiveziVaroze::PreActivate() {
    WiiUIScreen::PreActivate();
    EnablePad2(false);
    Characters::DropPlayer2();
    Characters::SetBlockPlayer2Join(true);
    HUD::Manager::GetInst()->StopLoadingScreen();
    Pause::gPauseManager.SetUnPaused(Pause::ePC_Default);
    if (auto* display = UIComponents::CUIHud::GetInstance()) {
        display->SetVisible(false);  // first: once it is locked it can't be hidden
        display->SetHudVisibilityLock(true);
    }
    UIScreenManager::GetInstance()->SetLevelWasCompleted(false);
    UIScreenManager::GetInstance()->SetActivatingPad(0);  // the second player may have led here

    HidePopUps();
    InitOptionButtons();
    UpdateNavUpInfoText();
    RWS::SendMsg("SetCamZoomedOut");
    AllowAllButtonsToUpdateState();
    FindLatestDisplayedLevel();
    LoadShownCounts();
    Initialise();
}

void CDiveziVaroze::FindLatestDisplayedLevel() {
    int latest = 0;
    Settings::GetSaveDataValue(kSavedIn, "MapLevelsUnlocked", latest, PersistantData::ESDG_Full);
    const eStoryLevels best = CGameStatTracker::GetInstance()->GetBestLevel();
    if (best < eStory_Num) latest = std::max(latest, best + 1);
    SetLatestDisplayedLevel(latest);
}

void CDiveziVaroze::SetLatestDisplayedLevel(int level) {
    RWS_ASSERT(level >= 0, "Out of range");
    mLatestDisplayedLevel = static_cast<eStoryLevels>(std::clamp(level, 0, kNumLocations - 1));
}

void CDiveziVaroze::Initialise() {
    UpdateMapVisibilityForAllLocationButtons();
    ShowTotalScore();
    ShowPaths();
    SetBlipPositionToLatestButton();
    SetAmbience(kGeneralAmbience);
    InitButtonIconSwitch();
    PutButtonsOverIcons();
    if (std::exchange(m_transition, false)) PlayNextPathAnims();
}

void CDiveziVaroze::UpdateMapVisibilityForAllLocationButtons() {
    ForAllPlaces([this](int index, E_LocationType type) {
        const bool open = IsOpen(index, type);
        SetElementVisible(PlaceName(index, type).c_str(), open);
        if (type == E_Story) SetElementVisible(("Won" + std::to_string(index)).c_str(), levelAvail(index + 1));
        if (UIMapButton* icon = open ? FindIcon(index, type) : nullptr) icon->SetVisible(true);
    });
}

void CDiveziVaroze::SetBlipPositionToLatestButton() {
    const Place newest = GetNewestPlace();
    if (UIMapButton* marker = UIMapButton::Find("Blip")) marker->SetMatrix(FindIcon(newest.index, newest.type));
}

void CDiveziVaroze::ShowTotalScore() {
    int total = 0;
    ForAllPlaces([&](int index, E_LocationType type) {
        if (FindFirstZone(index, type)) total += GetScore(index, type);
    });
    SetNumberText("Totaltext", (std::u16string(Locale::FindString("ui_total_sta")) + u" ").c_str(), total);
}

// A place that a path leads on from counts as won.
void CDiveziVaroze::ShowPaths() {
    const CGameStatTracker& tracker = *CGameStatTracker::GetInstance();
    for (int level = 0; level < mLatestDisplayedLevel; ++level) {
        auto* stats = tracker.GetLevelStats(GetLevelName(static_cast<eStoryLevels>(level)));
        if (stats) stats->SetLevelFinished(true);
    }
    ForAllPlaces([this](int index, E_LocationType type) {
        UIMapButton* path = IsOpen(index, type) ? FindPathTo(index, type) : nullptr;
        if (!path) return;
        StartPathAnim(path);
        path->SkipAnimToEnd();
        DBG_SECTION(DCS_GUI, "Skipped path anim '%s' to end.", path->GetButtonName());
    });
}

void CDiveziVaroze::StartPathAnim(UIMapButton* path) {
    if (!path) return;
    path->SetTimeModifier(scPathSpeedModifier);
    path->SetVisible(true);
    path->StartAnim();
}

// The marker arrives behind the path to the newest place, at the same pace.
void CDiveziVaroze::PlayNextPathAnims() {
    UIMapButton* newest = FindPathTo(mLatestDisplayedLevel, E_Story);
    StartPathAnim(newest);
    for (int arena = 0; arena < eTT_Num; ++arena) {
        UIMapButton* path = IsOpen(arena, E_DiveziVaroze) ? FindPathTo(arena, E_DiveziVaroze) : nullptr;
        StartPathAnim(path);
        if (!newest) newest = path;
    }
    PlayButtonSoundOnButton(newest, "AFX_UI_map/AFX_UI_map_new_level");
    StartPathAnim(UIMapButton::Find("Blip"));
}

void CDiveziVaroze::PlayButtonSoundOnButton(const UIMapButton* button, const char* sound) {
    if (!button) return;
    mMapButtonSoundHandle = Plova::UIManager::GetInstance()->PlaySound(sound, &button->GetMatrix()->pos);
}

void CDiveziVaroze::OnActivate(int padId) {
    WiiUIScreen::OnActivate(padId);
    WatchForCode(true);
    AllowAllButtonsDetection(true);
    FocusPlace(GetNewestPlace());
}

void CDiveziVaroze::OnDeactivate(int) {
    WatchForCode(false);
    AllowAllButtonsDetection(false);
}

// B and plus lead back from a card, but never off the map.
void CDiveziVaroze::Update(float seconds) {
    const uint32_t pressed = m_presses.Read(0, InputDevices::GetRawPadButtonMask);
    if (mbPopUpVisible) {
        if (!mbPopUpAnimating && pressed & (WPAD_BUTTON_B | WPAD_BUTTON_PLUS)) ClosePopUp();
        return;
    }
    PutButtonsOverIcons();
    if (mbPopUpAnimating) return;
    UpdateMouseOverOptionsButtons(seconds);
    UpdateButtonIconSwitch(seconds);
}

void CDiveziVaroze::OnEscape() {
    if (!GetPopUpVisible()) LeaveFor(EScreen_PrimalPad);
}

void CDiveziVaroze::PutButtonsOverIcons() {
    const Camera::CBaseCamera* camera = Characters::GetSelectedCamera();
    if (!camera) return;
    RwMatrix view;
    camera->GetViewMatrix(view);
    Plova::UIManager* windows = Plova::UIManager::GetInstance();
    const RwV2d screen = windows->GetScreenDimensions();
    ForAllPlaces([&](int index, E_LocationType type) {
        const std::string name = PlaceName(index, type);
        float width = 0, height = 0;
        if (!windows->GetWidthHeight(GetScreenName(), name.c_str(), width, height)) return;
        const UIMapButton* icon = FindIcon(index, type);
        if (!icon) return;
        RwV3d seen;
        RwV3dTransformPoint(&seen, &icon->GetInitialPosition(), &view);
        if (!(seen.z > 0)) return;
        windows->SetMargin(GetScreenName(), name.c_str(), seen.x / seen.z * screen.x - width / 2,
                           seen.y / seen.z * screen.y - height / 2);
    });
}

void CDiveziVaroze::AllowAllButtonsToUpdateState() {
    ForAllPlaces([](int index, E_LocationType type) {
        if (UIMapButton* icon = FindIcon(index, type)) icon->SetAllowChangeState(true);
    });
}

void CDiveziVaroze::AllowAllButtonsDetection(bool allow) {
    ForAllPlaces([allow](int index, E_LocationType type) {
        if (UIMapButton* icon = FindIcon(index, type)) icon->SetAllowButtonsDetection(allow);
    });
}

void CDiveziVaroze::FocusPlace(Place place) { GiveFocus(PlaceName(place.index, place.type).c_str()); }

void CDiveziVaroze::ProcessButtonMessage(const char* event) {
    const std::string_view text = event;
    if (mbPopUpAnimating) return;
    if (mbPopUpVisible) return m_popUpType == E_Story ? AnswerStoryPopUp(text) : AnswerTrialsPopUp(text);
    if (text == "UI_CrystalConsole.xaml") return LeaveFor(EScreen_PrimalPad);
    if (const int arena = UI::GetEventNumber(event, "TT", eTT_Num); arena >= 0)
        return ChoosePlace(arena, E_DiveziVaroze);
    if (const auto found = std::ranges::find(locationButtons, text); found != std::end(locationButtons)) {
        return ChoosePlace(static_cast<int>(found - locationButtons), E_Story);
    }
    // The window's button above an icon sends the icon's name.
    if (UIMapButton* icon = UIMapButton::Find(event)) icon->OnButtonPressed();
}

void CDiveziVaroze::ChoosePlace(int index, E_LocationType type) {
    if (!(type == E_Story ? IsOpen(index) : IsOnDisc(index, type))) return ZoomOut();
    if (type == E_Story) {
        SetLastStoryLevelPlayed(static_cast<eStoryLevels>(index));
        StoryPopUpEnable(index);
    } else {
        sLastTTLevelPLayed = static_cast<eDiveziVarozeLevels>(index);
        TrialsPopupEnable(index);
    }
    PlayButtonSoundOnButton(FindIcon(index, type), "AFX_UI_map/AFX_UI_map_Select");
}

void CDiveziVaroze::AnswerStoryPopUp(std::string_view text) {
    const eStoryLevels level = GetLastStoryLevelPlayed();
    RWS_ASSERT(level < kNumLocations, "Out of range");
    if (level >= kNumLocations) return ClosePopUp();
    const PuzzleLookup& puzzles = sLevelLookups[level];
    if (text == "goback") return ClosePopUp();
    if (text == "MapEggButton") return OpenTilePuzzle(puzzles.EggPuzzleID);
    if (text == "UI_CrystallCreature.xaml") return OpenTilePuzzle(puzzles.GoldenEggPuzzleID);
    if (text == "UI_CrystalJigsaw.xaml") return OpenJigsaw(puzzles.JigsawPuzzleID);
    if (text != "gotolevel") return;
    if (!IsTesting()) return StartChoosenLevel();
    if constexpr (kDeveloper) UpdateInTestingMode();
    ClosePopUp();
}

void CDiveziVaroze::AnswerTrialsPopUp(std::string_view text) {
    if (text == "gobackTT") return ClosePopUp();
    if (text == "TrialsBonusCharacter") return OpenTilePuzzle(sTTLookups[sLastTTLevelPLayed].GoldenEggPuzzleID);
    if (text != "gotolevelTT") return;
    HidePopUps();
    LeaveFor(EScreen_CharSelect);
}

void CDiveziVaroze::ZoomOut() {
    RWS::SendMsg("TriggerCamZoomOut");
    SetAmbience(kGeneralAmbience);
}

// A level that is won begins anew; another goes on in the last zone that was reached.
void CDiveziVaroze::StartChoosenLevel() {
    const eStoryLevels level = GetLastStoryLevelPlayed();
    const auto* stats = GetLevelStats(level);
    HidePopUps();
    UIScreenManager& screens = *UIScreenManager::GetInstance();
    screens.TriggerNewScreen(EScreen_FrontEndDisabled);
    screens.LoadLevel(GetLevelName(level), stats && !stats->GetLevelFinished() ? stats->GetBestZone() : 0);
    HUD::gScreenFader.FadeIn(HUD::eFC_ArcadeMap, 1);
    SetActive(false, 0);
    ZoomOut();
}
