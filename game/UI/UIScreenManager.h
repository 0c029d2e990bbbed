// The front end: it owns all screens, changes from one to the next, and leads from the menus into the levels.
//
// One screen is shown at a time, or none. There is no stack: each screen knows one place to go back to. A change takes
// several ticks (the old one plays out, the windows are exchanged, the new one plays in), and a new request may break
// into it at any step. Any screen pauses the game. A button whose text is a screen's file name opens that screen.
//
// It is made before the registry of levels and the session's data: no screen's constructor may ask those.
#pragma once

#include <vector>

#include "game/LoadSave/LoadSave.h"
#include "game/QuorveFrameWork/Entities/AttributeTable.h"
#include "game/QuorveFrameWork/Messages/CEventHandler.h"
#include "game/UI/EScreen.h"
#include "platform/rw/core/OwnedPtr.h"

class CDiveziVaroze;
class DiveziVarozeSummaryScreen;
class EndSummaryScreen;
class JigsawPuzzleScreen;
class PauseMenu;
class SummaryScreen;
class TilePuzzleScreen;
class WiiUIScreen;
namespace Audio {
struct MixerSettings;
}
namespace Movie {
class IClip;
}
namespace RWS {
namespace AssetTracker {
class CAssetList;
}
namespace MainLoop {
struct sUpdateData;
}
}  // namespace RWS

enum eArcadeModes { eBattleIsland, eDiveziVaroze, eBattleArena };

class UIScreenManager : public RWS::Entity<UIScreenManager, RWS::CEventHandler> {
public:
    enum ETransition {
        ETransition_Start,
        ETransition_ExitWait,
        ETransition_ExitFinsihed,
        ETransition_EnterWait,
        ETransition_EnterFinished,
        ETransition_Finished,
    };
    static constexpr int kProfileNameLength = 8;

    UIScreenManager();
    ~UIScreenManager() override;
    static UIScreenManager* GetInstance() { return s_instance; }  // null before and after
    void LoadUIAssets();

    // Changing screens. Outside of its zone, or with `force`, asking for the map only loads that zone, whose
    // "ShowMapScreen" asks again.
    void TriggerNewScreen(EScreen screen, bool force = false);
    bool CheckTriggerNewScreen(const char* event);
    void InstantTransitionToFrontEndDisabled();                    // the game stays paused
    void SetScreenActive(bool active, int padId, EScreen screen);  // the front end as a whole
    void LockScreen(EScreen screen, int lock);
    bool ScreenSetActive(WiiUIScreen* screen, bool active);  // for WiiUIScreen
    EScreen GetCurrentScreen() const { return mCurrentScreen; }
    EScreen GetPendingScreen() const { return mPendingScreen; }
    bool IsTransitionFinishedFor(EScreen screen) const { return mCurrentScreen == screen && !IsChanging(); }
    bool IsOnWayTo(EScreen screen) const { return mPendingScreen == screen && IsChanging(); }
    int GetActivatingPad() const { return mActivatingPadId; }  // whose buttons count
    void SetActivatingPad(int padId) { mActivatingPadId = padId; }

    // Null where there is none.
    WiiUIScreen* GetUIScreenByID(EScreen screen) const;
    WiiUIScreen* GetUIScreenByName(const char* windowName) const;
    PauseMenu* GetPauseScreen() const;
    CDiveziVaroze* GetMainMapScreen() const;
    TilePuzzleScreen* GetTilePuzzleScreen() const;
    JigsawPuzzleScreen* GetJigsawPuzzleScreen() const;

    // What the game asks.
    bool GetUIActive() const;
    bool GetPauseMenuActive() const;
    bool CanPause() const;
    bool CanTell() const;  // of saved games: the title or the map is there, and nothing is under way
    bool CurrentScreenRequiresPointer() const { return GetUIActive() || mCurrentScreen != EScreen_FrontEndDisabled; }
    bool AllowCursor() const;
    bool GetMapAvailable() const;

    bool TilePuzzleUnlocked(int thumb) const;
    bool IsTilePuzzleComplete(int thumb) const;
    int GetTilePuzzlePieceCount(int thumb) const;
    bool JigsawPuzzleUnlocked(int thumb) const;
    bool IsJigsawPuzzleComplete(int thumb) const;
    // Of the puzzles whose level is on the disc.
    int GetNumTilePuzzles() const;
    int GetNumTilePuzzlesUnlocked() const;
    int GetNumJigsaws() const;
    int GetNumJigsawsUnlocked() const;

    // Levels. Domains, levels and zones count from 0; domain -1 is where the profile goes on.
    void StartNewGame();  // without a profile: nothing is saved
    void LoadLevel(int domain, int level, int zone);
    void LoadLevel(const char* levelName, int zone);
    void EnablePauseMenu(bool check, int padId);
    void EnableSummaryScreen(bool show, int padId);
    void EnableTTSummaryScreen(bool show, int padId);
    void EnableEndSummaryScreen(bool show, int padId);
    // The curtain of a door: it stays down until the next zone is there.
    void StartScreenBetweenZones();
    bool IsScreenBetweenZonesReadyForTransition() const { return IsTransitionFinishedFor(EScreen_ZonesTransition); }
    void EndScreenBetweenZones();

    // Profiles. The two completions are for the save manager, and lead to the first level, the map or the profiles.
    static void CreateCurrentProfileFinished(LoadSave::Status status);
    static void LoadCurrentProfileFinished(LoadSave::Status status);
    void SetupPostProfile(bool newGame);
    void ShowMemoryPopup(const char* textId);        // a literal
    static char16_t* GetProfileName(unsigned slot);  // has room for kProfileNameLength characters and a zero
    static void ClearProfileName(unsigned slot) { *GetProfileName(slot) = 0; }

    // What the screens keep here for each other.
    bool GetValidProfile(unsigned slot) const { return mValidProfile[slot]; }
    void SetValidProfile(unsigned slot, bool valid) { mValidProfile[slot] = valid; }
    unsigned GetActiveProfileNumber() const { return mActiveProfileNumber; }
    void SetActiveProfileNumber(unsigned slot) { mActiveProfileNumber = slot; }
    eArcadeModes GetCurrentArcadeMode() const { return mCurrentArcadeMode; }
    void SetCurrentArcadeMode(eArcadeModes mode) { mCurrentArcadeMode = mode; }
    void SetLevelWasCompleted(bool completed) { mLevelWasCompleted = completed; }  // only kept
    bool GetEnteredPuzzleFromMain() const { return mbEnteredPuzzleFromMain; }
    void SetEnteredPuzzleFromMain(bool fromMap) { mbEnteredPuzzleFromMain = fromMap; }

private:
    // Plays the movies of a title screen that is left alone.
    class cMovieManager {
    public:
        ~cMovieManager();
        void PlayBackgroundMovie(const char* name);
        void Update();
        void Render();
        void Stop();  // fades out first
        bool IsPlaying() const { return m_state != msOff; }

    private:
        enum MovieState { msOff, msPlaying, msFadingOut };
        void DestroyClip();

        Movie::IClip* m_clip = nullptr;
        MovieState m_state = msOff;
    };

    void CreateUIScreens();
    void DestroyUIScreens();
    void AddDebugEntries();
    void UpdateDebugTriggers();

    void Tick(const RWS::MainLoop::sUpdateData& frame);
    void Update(float seconds);
    uint32_t ReadButtons() const;
    void AnswerButtons(uint32_t pressed);
    void GoBack(WiiUIScreen& screen);
    void OnClick(RWS::CMsg& msg);
    void OnZoneActivate();
    void ShowMap() { TriggerNewScreen(EScreen_Main); }
    void RemoveWaitingWindows();

    bool IsChanging() const { return mTransition != ETransition_Finished; }
    void LoadMapZone();
    void BeginChange(EScreen screen);
    void GiveUpPendingScreen();
    void SetupScreen();
    void Leave();
    void Exchange();
    void Arrive();
    void PlayThenGoTo(WiiUIScreen* screen, const char* storyboard, ETransition next);
    static void ExitAnimEndCallback(const char* storyboard, bool stopped, void* data);
    void CloseCurrentScreen();
    void SetBackgroundActive(bool active, int padId);
    static void SetNavigationEnabled(bool enabled);
    static void SetScreenMusic(EScreen screen);
    void SetScreenMixer(EScreen from, EScreen to);

    void LeaveMenus(bool& then);
    void PrepareSummary(bool show, int padId);
    static void HoldRemotes(bool hold);

    void UpdateAttractMovie();
    void CancelAttractMovie();
    void EndAttractMovie();

    friend Entity;
    static const RWS::AttributeTable<UIScreenManager> kAttributes;
    static inline UIScreenManager* s_instance = nullptr;
    static inline char16_t mProfileName[LoadSave::kNumSlots][kProfileNameLength + 1];

    WiiUIScreen* mUIScreens[EScreen_MAX] = {};
    std::vector<WiiUIScreen*> mActiveUIScreens;
    OwnedPtr<SummaryScreen> mSummaryScreen;
    OwnedPtr<DiveziVarozeSummaryScreen> mTTSummaryScreen;
    OwnedPtr<EndSummaryScreen> mEndSummaryScreen;
    bool mAssetsAreLoaded = false;
    bool mbActive = true;

    EScreen mCurrentScreen = EScreen_FrontEndDisabled, mPendingScreen = EScreen_FrontEndDisabled;
    ETransition mTransition = ETransition_Start;
    uint32_t mChange = 0;  // counts the requests: a storyboard's end counts only for the one that started it
    bool mbIsPreloading = false, mbTriggeredMapZoneLoad = false;
    bool mbLoadLevel = false, mbLoadMap = false;  // when the change is over
    int mNavigationDisableFrameCount = 0;
    float mTimeOnCurrentScreen = 0;
    const Audio::MixerSettings* mLevelMixer = nullptr;  // from before the menus
    int mActivatingPadId = 0;
    uint32_t mPrevButtons = ~0u;

    cMovieManager m_movieManager;
    bool mbDoPlayMovie = false, mbPlayingMovie = false;
    bool mbPlayAttractMovie = true;  // the two movies take turns

    bool mValidProfile[LoadSave::kNumSlots] = {};
    unsigned mActiveProfileNumber = 0;
    int mContinueDomain = -1, mContinueLevel = -1, mContinueZone = -1;
    eArcadeModes mCurrentArcadeMode = eBattleIsland;
    bool mLevelWasCompleted = false, mbEnteredPuzzleFromMain = false;

    bool mDebugTriggers[EScreen_MAX] = {};
    bool mbUnlockAllTilePuzzles = false;
};
