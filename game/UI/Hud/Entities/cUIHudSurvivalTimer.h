// The clock of a trial. It counts up, in real seconds, and shows itself in the level display's window "timer".
//
// Messages add or take seconds; only taking can bring it to 0, which sends the time-out. "ArenaWin" and "ArenaLose"
// hand the time to the summary.
#pragma once

#include <cfloat>

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"
#include "game/System/mainloop/MainLoop.h"

namespace UIComponents {

class cUIHudSurvivalTimer : public RWS::Entity<cUIHudSurvivalTimer, CBaseBehaviour> {
public:
    cUIHudSurvivalTimer();
    ~cUIHudSurvivalTimer() override;
    void PostCreate(const RWS::CAttributePacket* packet) override;
    void HandleEvents(RWS::CMsg& msg) override;

    void SetVisible(bool visible);
    bool AddTime(float seconds);  // always true

private:
    struct AddTimeMsg {
        RWS::CEventId msg;
        int time = 0;  // seconds
    };

    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<cUIHudSurvivalTimer> kAttributes;
    void ReadBonus(const RWS::CAttributeCommand& command);
    void Start() { Resume(), Show(); }
    void Pause() { m_isRunning = false; }
    void Resume() { m_isRunning = true; }
    void Show() { SetVisible(true); }
    void Hide() { SetVisible(false); }
    void EndTrial();
    void Tick(const RWS::MainLoop::sUpdateData& frame);
    void ShowTime(const char* storyboard = "Update");
    bool RefreshText();  // true: it has changed

    bool m_visible = false, m_isRunning = false;
    float m_time = 0, m_timeMax = FLT_MAX;
    int m_displayedSeconds = -1;
    RWS::CEventId m_startMsg, m_pauseMsg, m_resumeMsg, m_ShowMsg, m_HideMsg, m_timeoutMsg;
    AddTimeMsg m_addTimeMsg[10];
};

}  // namespace UIComponents
