// The map between levels: it shows the places that are open, and starts the one that is chosen.
//
// Behind its window lies the zone "MainMap". Camera, icons and paths (UIMapButton.h) come from the stream
// "UI_ArcadeMap" and live as long as that zone; icons and elements that are missing are no mistake. What isn't on the
// disc isn't on the map. Keys and pad reach a place through a button of the window that has its icon's name, and that
// the screen keeps above the icon.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "game/QuorveFrameWork/Messages/WeakPtr.h"
#include "game/System/Audio/EventSource.h"
#include "game/System/Core/Build.h"
#include "game/UI/Levels.h"
#include "game/UI/PadPresses.h"
#include "game/UI/Screens/Map/sButtonStateInfo.h"
#include "game/UI/WiiUIScreen.h"
#include "platform/rw/math/RwMatrix.h"

namespace Animation {
class UIMapButton;
}
namespace Plova {
class Button;
}
namespace BootMenu {
class CBootEntity;
}
namespace ProgressTracking {
class LevelStats;
}

class CDiveziVaroze : public WiiUIScreen {
public:
    CDiveziVaroze();
    ~CDiveziVaroze() override;

    void HandleEvents(RWS::CMsg& msg) override;
    void LoadXamlWindow() override;
    void UnloadXamlWindow() override;
    void PreActivate() override;
    const char* GetEnterAnim() override { return IsWide() ? "Enter" : "Enter_4x3"; }
    const char* GetExitAnim() override { return IsWide() ? "Exit" : "Exit_4x3"; }
    bool CanPop() override { return false; }
    void OnEscape() override;
    void OnActivate(int padId) override;
    void OnDeactivate(int padId) override;
    void Update(float seconds) override;
    void ProcessButtonMessage(const char* event) override;

    void OnNewGame();
    void EnableTransitionAnim() { m_transition = true; }  // the next visit shows the way to the newest place
    bool levelAvail(int level) const { return mLatestDisplayedLevel >= level; }
    static bool HasLevel(const char* name);  // whether the disc has this level or trial
    bool GetMapAvailable() const { return levelAvail(eStory_Forest2); }
    void goToTheCurrentTTLevel(int player1, int player2);  // the arena that was chosen last, with these heroes

    // For the icons.
    bool GetPopUpVisible() const { return mbPopUpVisible || mbPopUpAnimating; }
    bool WaitsForChoice() const;
    const Plova::Button* GetPointedButton() const;  // or null; keys and pad point with the focus

private:
    enum E_LocationType { E_Story, E_DiveziVaroze };
    struct Place {
        int index;
        E_LocationType type;
    };

    static constexpr int kNumLocations = eStory_LastSelectableLevel + 1;
    static constexpr const char* locationButtons[kNumLocations] = {
        "F1", "F2", "F3", "F4", "S1", "S2", "S3", "S4", "A1", "A2", "A3", "A4", "E1", "E2", "E3", "E4", "L1", "L2"};
    static constexpr int sc_unlockRegion[eTT_Num] = {4, 8, 12, 16, 17};  // the place that opens each arena
    static constexpr char kGeneralAmbience[] = "AFX_UI_map/AFX_UI_map_general_amb";
    static constexpr char kSavedIn[] = "MapLevelDataContainer";

    // The counts that have been counted up before the player's eyes.
    struct sPickupAnimInfo {
        uint32_t PrevEggCount = 0, PrevJigsawCount = 0;
    };

    struct sOptionButtonState {
        const char* ElementName;
        EScreen screen;  // that it opens
        const char *PopUpAnimName = "", *PopOffAnimName = "", *PopUpName = "", *InfoName = "";
        bool bMouseOver = false;
        float OffsetX = 0;
        RwV2d DefaultMargin{};
        float ScaleOffset = 1;
    };

    // The elements of a card that show what can be won: its outline, and its picture on a button.
    struct sPrizeElements {
        const char *base, *picture, *button;
    };

    template <class Visit>
    static void ForAllPlaces(Visit visit) {
        for (int level = 0; level < kNumLocations; ++level) visit(level, E_Story);
        for (int arena = 0; arena < eTT_Num; ++arena) visit(arena, E_DiveziVaroze);
    }
    static bool IsWide();
    static bool IsTesting() { return kDeveloper && s_mainMapTesting; }
    static std::string PlaceName(int index, E_LocationType type);
    static const BootMenu::CBootEntity* FindFirstZone(int index, E_LocationType type);  // in the registry, or null
    static bool IsOnDisc(int index, E_LocationType type = E_Story);
    static Animation::UIMapButton* FindIcon(int index, E_LocationType type = E_Story);
    static Animation::UIMapButton* FindPathTo(int index, E_LocationType type);
    static ProgressTracking::LevelStats* GetLevelStats(int index, E_LocationType type = E_Story);  // or null
    static int GetScore(int index, E_LocationType type);
    static int GetSurvivalTime(int index, E_LocationType type);  // seconds
    static void SetAmbience(const char* loop);
    bool IsOpen(int index, E_LocationType type = E_Story) const;
    Place GetNewestPlace() const;

    void SetLatestDisplayedLevel(int level);
    void FindLatestDisplayedLevel();
    void Initialise();
    void UpdateMapVisibilityForAllLocationButtons();
    void SetBlipPositionToLatestButton();
    void ShowTotalScore();
    void ShowPaths();
    static void StartPathAnim(Animation::UIMapButton* path);
    void PlayNextPathAnims();
    void PlayButtonSoundOnButton(const Animation::UIMapButton* button, const char* sound);
    void PutButtonsOverIcons();
    static void AllowAllButtonsToUpdateState();
    static void AllowAllButtonsDetection(bool allow);
    void FocusPlace(Place place);
    void ChoosePlace(int index, E_LocationType type);
    void AnswerStoryPopUp(std::string_view text);
    void AnswerTrialsPopUp(std::string_view text);
    void ZoomOut();
    void StartChoosenLevel();

    // MapPopUp.cpp
    static int GetEggCount(int level);
    static int GetJigsawCount(int level);
    void StoryPopUpEnable(int level);
    void OpenPopUp(E_LocationType type);
    void ClosePopUp();
    void HidePopUps();
    void PlayPopUp(const char* way, bool visible);
    void PopUpAnimFinished();
    void SetNumberText(const char* element, const char16_t* before, int number);
    void SetCountText(const char* element, int count, int all);
    void SetPicture(const char* element, const std::string& texture);
    void ShowPrize(const sPrizeElements& elements, const std::string& texture, bool won);
    void ShowFinds(int level, int eggs, int pieces);
    void CountUpEggAnimCB();
    void CountUpJigsawAnimCB();
    void LoadShownCounts();
    void SaveShownCounts() const;

    // MapTrials.cpp
    void TrialsPopupEnable(int arena);

    // MapPuzzles.cpp
    void InitButtonIconSwitch();
    void UpdateButtonIconSwitch(float seconds);
    static bool BonusCharacterAvail(int index, E_LocationType type);
    static bool HasScreen(EScreen id);  // its window is on the disc
    void LeaveFor(EScreen screen);      // nothing if it isn't
    void OpenTilePuzzle(int puzzle);
    void OpenJigsaw(int puzzle);

    // MapOptionBar.cpp
    void InitOptionButtons();
    void UpdateNavUpInfoText();
    void UpdateMouseOverOptionsButtons(float seconds);
    void ChangeInfoPanel(const sOptionButtonState* from, const sOptionButtonState* to);
    void PlayNextPopUpIn();
    void LayOutOptionButton(const sOptionButtonState& button);

    // Debug/MapTesting.cpp
    static void AddDebugEntries();
    void UpdateInTestingMode();

    static inline eDiveziVarozeLevels sLastTTLevelPLayed = eTT_First;
    static inline bool s_mainMapTesting = false;
    static inline float scPathSpeedModifier = 0.5f;

    sOptionButtonState mOptionsButtons[4] = {
        {"NavOptions", EScreen_PrimalPad},
        {"NavJigsaw", EScreen_JigsawPuzzleSelect, "INFO_Jigsaw_IN", "INFO_Jigsaw_OUT", "NavJigsawInfo", "JigsawCount1"},
        {"NavSlider", EScreen_TilePuzzleSelect, "INFO_Slider_IN", "INFO_Slider_OUT", "NavSliderInfo", "SliderCount"},
        {"NavFMV", EScreen_FMV_Viewer, "", "", "NavFMVInfo", "FMVCount"},
    };
    const char* m_nextInfoPanel = "";  // its storyboard
    bool mbCancelOptionButtonCallBack = false;
    sButtonStateInfo mButtonStatesStory[kNumLocations], mButtonStatesTT[eTT_Num];
    RWS::CEventId m_summaryClosedMsg{"SummaryScreenClosed", "const RwChar*"}, m_buttonPressedMsg;
    eStoryLevels mLatestDisplayedLevel = eStory_FirstLevel;
    bool m_transition = false;
    E_LocationType m_popUpType = E_Story;  // of the card that was opened last
    bool mbPopUpAnimating = false, mbPopUpVisible = false;
    UI::PadPresses m_presses;
    sPickupAnimInfo PickupAnimInfo[kNumLocations];
    RWS::WeakPtr<Audio::EventSource> mMapButtonSoundHandle, mEggCountHandle, mJigsawCountHandle;
};
