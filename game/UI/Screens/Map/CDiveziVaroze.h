// The map between levels: it shows the places that are open, and starts the one that is chosen.
//
// Behind its window lies the zone "MainMap" with the camera and the icons (UIMapButton.h); icons and elements that are
// missing are no mistake. What isn't on the disc isn't on the map. Keys and pad reach a place through a button of the
// window that has its icon's name, and that the screen keeps above the icon.
#pragma once

#include <cstdint>

#include "game/QuorveFrameWork/Messages/WeakPtr.h"
#include "game/System/Audio/EventSource.h"
#include "game/UI/Levels.h"
#include "game/UI/WiiUIScreen.h"

namespace Animation {
class UIMapButton;
}
namespace ProgressTracking {
class LevelStats;
}

class CDiveziVaroze : public WiiUIScreen {
public:
    CDiveziVaroze();
    ~CDiveziVaroze() override;

    void HandleEvents(RWS::CMsg& msg) override;
    void UnloadXamlWindow() override;
    void PreActivate() override;
    const char* GetEnterAnim() override { return IsWide() ? "Enter" : "Enter_4x3"; }
    const char* GetExitAnim() override { return IsWide() ? "Exit" : "Exit_4x3"; }
    bool CanPop() override { return false; }
    void OnActivate(int padId) override;
    void OnDeactivate(int padId) override;
    void Update(float seconds) override;
    void ProcessButtonMessage(const char* event) override;

    void OnNewGame();
    void EnableTransitionAnim() { m_transition = true; }  // the next visit shows the way to the newest place
    bool levelAvail(int level) const { return mLatestDisplayedLevel >= level; }
    bool GetMapAvailable() const { return levelAvail(eStory_Forest2); }

    // For the icons.
    bool GetPopUpVisible() const { return mbPopUpVisible || mbPopUpAnimating; }
    bool WaitsForChoice() const;
    const char* GetFocusedButton() const;  // its name, or null

private:
    static constexpr int kNumLocations = eStory_LastSelectableLevel + 1;
    static constexpr const char* locationButtons[kNumLocations] = {
        "F1", "F2", "F3", "F4", "S1", "S2", "S3", "S4", "A1", "A2", "A3", "A4", "E1", "E2", "E3", "E4", "L1", "L2"};
    static constexpr char kSavedIn[] = "MapLevelDataContainer";

    // The counts that have been counted up before the player's eyes.
    struct sPickupAnimInfo {
        uint32_t PrevEggCount = 0, PrevJigsawCount = 0;
    };

    static bool IsWide();
    static Animation::UIMapButton* FindIcon(int level);
    static Animation::UIMapButton* FindPathTo(int level);
    static ProgressTracking::LevelStats* GetLevelStats(int level);  // or null
    static void SetAmbience(const char* loop);
    bool IsOpen(int level) const;
    int GetNewestPlace() const;

    void FindLatestDisplayedLevel();
    void Initialise();
    void ShowTotalScore();
    void ShowPaths();
    void PlayNextPathAnims();
    void PutButtonsOverIcons();
    void AllowAllButtonsToUpdateState();
    void AllowAllButtonsDetection(bool allow);
    void EnableFocusAllButtons(bool allow);
    void FocusPlace(int level);
    void ChoosePlace(int level);
    void StartChoosenLevel();

    // MapPopUp.cpp
    void StoryPopUpEnable(int level);
    void StoryPopUpDisable();
    void PlayPopUp(const char* way, bool visible);
    void StoryPopUpAnimFinished();
    void EnableFocusStoryPopUpButtons(bool allow);
    void SetNumberText(const char* element, const char16_t* before, int number);
    void ShowFinds(int level, int eggs, int pieces);
    void CountUpEggAnimCB();
    void CountUpJigsawAnimCB();
    void LoadShownCounts();
    void SaveShownCounts() const;

    RWS::CEventId m_summaryClosedMsg, m_buttonPressedMsg;
    eStoryLevels mLatestDisplayedLevel = eStory_FirstLevel;
    bool m_transition = false;
    bool mbPopUpAnimating = false, mbPopUpVisible = false;
    sPickupAnimInfo PickupAnimInfo[kNumLocations];
    RWS::WeakPtr<Audio::EventSource> mEggCountHandle, mJigsawCountHandle;
};
