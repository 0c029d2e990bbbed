// What the three summaries share: a window over the level that has just ended, which the first remote's A, or
// Escape, leads through. Two players have one bill.
//
// They are no screens of the screen manager, which says "no screen" meanwhile: they hold the pause themselves. The
// result is saved as soon as one opens, and again when it closes. One whose window is missing closes at once.
#pragma once

#include <string>

#include "game/ProgressTracking/CSessionData.h"
#include "game/UI/PadPresses.h"

namespace ProgressTracking {
class LevelStats;
}
namespace RWS::AssetTracker {
class CAssetList;
}

class SummaryBase : public RWS::CEventHandler {
public:
    ~SummaryBase() override;

    void HandleEvents(RWS::CMsg& msg) override;
    void SetActive(bool active, int padId);  // for the screen manager
    void SetStats(const SummaryStats& stats) { mStats = stats; }

protected:
    SummaryBase(const char* window, const char* xaml, const char* debugSwitch);

    virtual void InitDebugEvent() = 0;  // sends what begins it
    virtual void Show() = 0;            // asks the screen manager for it
    virtual void LoadUIAssets();
    virtual void UnloadUIAssets();
    virtual void Open() = 0;  // fills the window; "Enter" follows
    virtual void Update(float seconds) = 0;
    virtual void ExitAnimCallbackArrived() = 0;

    // The level is over. False when that has been said before.
    bool Begin(const char* music);
    void ShowAfterFade();
    bool AcceptPressed() { return m_presses.Read(0) & (EButton_Accept | EButton_Escape); }  // once a tick
    void Play(const char* storyboard);  // mbAnimating, while it plays
    void PlayExit();
    // Takes the window and the background away, behind the black of that fader's bit, and tells the game.
    void Close(uint32_t faderBit, const char* closedName);

    int GetScore() const { return mStats.Score[0] + mStats.Score[1]; }
    // The first player gets the bill's sum, and the second one's part in it goes: the zone's end adds both once more.
    static void SettleScores(int sum);
    // Of the active level, as finished, with the finds of mStats.
    ProgressTracking::LevelStats MakeLevelStats(int topScore) const;
    static void Record(ProgressTracking::LevelStats stats);
    static const char* GetActiveLevelName();  // "" without one
    static const char* GetActiveZoneName();

    void SetText(const char* element, const std::string& text) const;
    static std::string WithCommas(int number);

    const char* const m_window;
    SummaryStats mStats;
    bool mbAnimating = false, mbExiting = false;

private:
    void AnimFinished() { mbAnimating = false; }

    const char* const m_xaml;
    RWS::AssetTracker::CAssetList* mpPlovaAssets = nullptr;
    RWS::CEventId m_closed{"SummaryScreenClosed", "const RwChar*"};
    bool mbActive = false;
    bool mbReceivedShowMessage = false;
    bool mbAwaitingFadeOut = false;
    bool mbDebugTrigger = false;
    UI::PadPresses m_presses;
};
