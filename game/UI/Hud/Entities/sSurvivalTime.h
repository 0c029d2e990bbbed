// "SurvivalTimeMsg": how a trial's clock hands its time to the trial's summary, and gets it back in the next zone.
#pragma once

namespace UIComponents {

inline constexpr char SurvivalTimeMsgStr[] = "SurvivalTimeMsg";

enum eSurvivalTimeMsgMode {
    eSurvivalTime_UpdateKeepCurrent,
    eSurvivalTime_AddInitialToCurrent,
    eSurvivalTime_UpdateSubtractRemaining,
    eSurvivalTime_UpdateAddRemaining,
    eSurvivalTime_RetrieveTotalTime,  // the answer is written into the record
    eSurvivalTime_ResetToZero,
};

struct sSurvivalTime {
    eSurvivalTimeMsgMode mode;
    float time = 0;  // seconds
};

}  // namespace UIComponents
