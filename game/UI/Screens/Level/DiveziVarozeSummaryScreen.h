// What came of a trial, won or lost. It also keeps the trial's time from zone to zone: the clock's "SurvivalTimeMsg"
// adds to that, asks for it, and ends the trial.
#pragma once

#include "game/UI/Screens/Level/CountingSummary.h"

namespace UIComponents {
struct sSurvivalTime;
}

class DiveziVarozeSummaryScreen : public CountingSummary {
public:
    DiveziVarozeSummaryScreen();
    void HandleEvents(RWS::CMsg& msg) override;

private:
    void OnSurvivalTime(UIComponents::sSurvivalTime& clock);
    void EndTrial(float seconds);

    void InitDebugEvent() override { EndTrial(mSurvTime); }
    void Show() override;
    void Open() override;
    void Update(float seconds) override;
    void ExitAnimCallbackArrived() override;
    void RecordTrial() const;

    RWS::CEventId m_survivalTime;
    float mSurvTime = 0;  // seconds
};
