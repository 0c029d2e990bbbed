#include "game/UI/Screens/Level/CountingSummary.h"

#include "game/System/Audio/EventSource.h"
#include "game/UI/MenuUtils.h"
#include "game/UI/Plova/UIManager.h"

static Audio::EventSource* PlaySummarySound(const char* name) {
    return name ? UI::PlayMenuSound((std::string("AFX_UI_summary/AFX_UI_summary_") + name).c_str()) : nullptr;
}

CountingSummary::CountingSummary(const char* window, const char* xaml, const char* debugSwitch, const Script& script)
    : SummaryBase(window, xaml, debugSwitch), m_script(script) {}

void CountingSummary::Open() {
    for (const DisplayItem& line : m_script.lines) ShowLine(line, 0);
    ShowScore(0);
    mState = mDisplayID = 0;
    mCountTime = mMinTime = 0;
    m_shownCount = 0;
    m_shownScore = GetScore();
}

void CountingSummary::UnloadUIAssets() {
    StopCountSound();
    SummaryBase::UnloadUIAssets();
}

int CountingSummary::GetFinalScore() const {
    int score = GetScore();
    for (const DisplayItem& line : m_script.lines) score += line.m_count(mStats) * line.m_Multiplier;
    return score;
}

void CountingSummary::UpdateButtons() {
    if (!AcceptPressed()) return;
    if (mState + 1 < m_script.steps.size()) return FinishCurrentCount();
    PlaySummarySound("confirm");
    PlayExit();
}

void CountingSummary::UpdateState(float seconds) {
    const SummaryStep::Kind kind = m_script.steps[mState].kind;
    if (mbAnimating || kind == SummaryStep::Waits) return;
    kind == SummaryStep::Counts ? UpdateCurrentCount(seconds) : TriggerNextState(seconds);
}

void CountingSummary::UpdateCurrentCount(float seconds) {
    constexpr float kCountDelay = 0.01f;
    if (mCountTime < kCountDelay) {
        mCountTime += seconds;
        return;
    }
    mCountTime = 0;
    m_shownCount < GetSetValue() ? Count(1) : TriggerNextState(seconds);
}

void CountingSummary::FinishCurrentCount() {
    if (m_shownCount < GetSetValue()) Count(GetSetValue() - m_shownCount);
    // A storyboard that isn't playing has ended, or has nothing to praise.
    const char* storyboard = m_script.steps[mState].storyboard;
    Plova::AnimPlayback atItsEnd;
    atItsEnd.posOffset = 1;
    if (mbAnimating) Plova::UIManager::GetInstance()->StartAnimation(m_window, storyboard, atItsEnd);
    TriggerNextState(m_script.stepSeconds);
}

void CountingSummary::Count(int amount) {
    const DisplayItem& line = m_script.lines[mDisplayID];
    ShowLine(line, m_shownCount += amount);
    if (line.m_Multiplier) ShowScore(m_shownScore += amount * line.m_Multiplier);
}

void CountingSummary::ShowLine(const DisplayItem& line, int count) const {
    const std::string factor = line.m_Multiplier ? " x " + std::to_string(line.m_Multiplier) : "";
    SetText(line.m_pNumCollectedElementName, std::to_string(count) + factor);
    SetText(line.m_TotalScoreElementName, WithCommas(count * line.m_Multiplier));
}

void CountingSummary::TriggerNextState(float seconds) {
    if ((mMinTime += seconds) < m_script.stepSeconds) return;
    mMinTime = 0;
    mbAnimating = false;
    StopCountSound();
    BeginStep(m_script.steps[++mState]);
}

void CountingSummary::BeginStep(const SummaryStep& step) {
    if (step.kind == SummaryStep::Counts && mState > 1) {
        ++mDisplayID;
        m_shownCount = 0;
    }
    if (step.kind == SummaryStep::ShowsTotal) ShowScore(m_shownScore);
    if (step.kind == SummaryStep::Praises && GetSetValue() != m_script.lines[mDisplayID].m_TargetValue) {
        PlaySummarySound(step.otherSound);
        return;
    }
    if (step.storyboard) Play(step.storyboard);
    PlaySummarySound(step.sound);
    mAudioHandle = PlaySummarySound(step.loop);
}

void CountingSummary::StopCountSound() {
    Plova::UIManager::GetInstance()->StopSound(mAudioHandle.GetNativePointer());
    mAudioHandle = nullptr;
}
