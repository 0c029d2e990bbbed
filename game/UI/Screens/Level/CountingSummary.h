// A summary that counts up line after line. What it counts, and in which steps, stands in two tables.
//
// A press of A completes the step that is under way; in the last one it leaves.
#pragma once

#include <span>

#include "game/QuorveFrameWork/Messages/WeakPtr.h"
#include "game/UI/Screens/Level/SummaryBase.h"

namespace Audio {
class EventSource;
}

// One line.
struct DisplayItem {
    int (*m_count)(const SummaryStats& stats);
    const char* m_pNumCollectedElementName;
    int m_TargetValue = 0;  // so many are all that there are
    int m_Multiplier = 0;   // points for each
    const char* m_TotalScoreElementName = nullptr;
};

inline constexpr DisplayItem kEnemiesLine{
    [](const SummaryStats& stats) { return stats.EnemiesKilled[0] + stats.EnemiesKilled[1]; }, "enemies_totalpickups",
    0, 100, "ui_summary_enemies_dyn"};
inline constexpr DisplayItem kCrystalsLine{[](const SummaryStats& stats) { return stats.Crystals; },
                                           "crystals_totalpickups", 0, 0, "ui_summary_crystals_dyn"};
inline constexpr DisplayItem kGoldenEggLine{[](const SummaryStats& stats) { return stats.GoldenEggs; },
                                            "egg_totalpickups", 1};

// What happens when a step begins. Sounds are those of the summary's group, without what their names begin with.
struct SummaryStep {
    enum Kind {
        Shows,    // goes on when its storyboard is over
        Counts,   // then counts the next line
        Praises,  // as Shows, but only if the line is complete; else there is only `otherSound`
        ShowsTotal,
        Waits,  // for a press
    } kind;
    const char* storyboard = nullptr;
    const char* sound = nullptr;
    const char* loop = nullptr;
    const char* otherSound = nullptr;
};

class CountingSummary : public SummaryBase {
public:
    struct Script {
        std::span<const DisplayItem> lines;
        std::span<const SummaryStep> steps;  // the first is that of "Enter"
        float stepSeconds;                   // that pass between two of them, at least
    };

protected:
    CountingSummary(const char* window, const char* xaml, const char* debugSwitch, const Script& script);

    void Open() override;
    void UnloadUIAssets() override;
    void UpdateButtons();
    void UpdateState(float seconds);
    int GetFinalScore() const;  // with the points of all lines
    void ShowScore(int score) const { SetText("ui_summary_score_dyn", WithCommas(score)); }

private:
    void UpdateCurrentCount(float seconds);
    void FinishCurrentCount();
    void Count(int amount);
    void ShowLine(const DisplayItem& line, int count) const;
    int GetSetValue() const { return m_script.lines[mDisplayID].m_count(mStats); }
    void TriggerNextState(float seconds);
    void BeginStep(const SummaryStep& step);
    void StopCountSound();

    const Script& m_script;
    size_t mState = 0;      // a step
    size_t mDisplayID = 0;  // a line
    int m_shownCount = 0, m_shownScore = 0;
    float mCountTime = 0, mMinTime = 0;
    RWS::WeakPtr<Audio::EventSource> mAudioHandle;
};
