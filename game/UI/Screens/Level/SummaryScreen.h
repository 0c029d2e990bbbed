// What came of a level of the story. The level's data opens it with "ShowSummaryScreen"; it leads to the map.
#pragma once

#include "game/UI/Screens/Level/CountingSummary.h"

class SummaryScreen : public CountingSummary {
public:
    SummaryScreen();
    void HandleEvents(RWS::CMsg& msg) override;

private:
    void InitDebugEvent() override { RWS::SendMsg(m_show); }
    void Show() override;
    void Open() override;
    void Update(float seconds) override;
    void ExitAnimCallbackArrived() override;
    void RecordLevel() const;

    RWS::CEventId m_show;
};
