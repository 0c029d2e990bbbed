#include "game/UI/Hud/Entities/cUIHudSurvivalTimer.h"

#include <algorithm>
#include <cstdio>
#include <string>
#include <utility>

#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/System/toolkits/math/MathUtils.h"
#include "game/UI/Hud/Entities/sSurvivalTime.h"
#include "game/UI/Plova/UIManager.h"

namespace UIComponents {

using Clock = cUIHudSurvivalTimer;

static constexpr char kClockWindow[] = "timer";
static constexpr uint32_t kFirstBonus = 4, kLastBonus = 23;  // a message and its seconds, ten times

static float TellSurvivalTime(eSurvivalTimeMsgMode mode, float seconds = 0) {
    sSurvivalTime record{mode, seconds};
    RWS::SendMsg(SurvivalTimeMsgStr, &record);
    return record.time;
}

const RWS::ClassId Clock::kClassId = RWS::CClassFactory::Registrar<Clock>("cUIHudSurvivalTimer");

// Command 2 is a first time that nothing uses.
const RWS::AttributeTable<Clock> Clock::kAttributes = {
    {0, &Clock::m_startMsg, &Clock::Start},
    {1, &Clock::m_timeoutMsg},
    {3, [](Clock& self, const auto& command) { self.m_timeMax = static_cast<float>(command.GetAs_int()); }},
    {kFirstBonus, kLastBonus, &Clock::ReadBonus},
    {24, &Clock::m_pauseMsg, &Clock::Pause},
    {25, &Clock::m_resumeMsg, &Clock::Resume},
    {26, &Clock::m_ShowMsg, &Clock::Show},
    {27, &Clock::m_HideMsg, &Clock::Hide},
    {"ArenaLose", &Clock::EndTrial, ""},
    {"ArenaWin", &Clock::EndTrial, ""},
    {RWS::iMsgRunningTick, &Clock::Tick},
};

Clock::cUIHudSurvivalTimer() { RefreshText(); }

Clock::~cUIHudSurvivalTimer() {
    TellSurvivalTime(eSurvivalTime_ResetToZero);
    TellSurvivalTime(eSurvivalTime_AddInitialToCurrent, m_time);
    Hide();
}

void Clock::ReadBonus(const RWS::CAttributeCommand& command) {
    const uint32_t number = command.GetCommandId() - kFirstBonus;
    AddTimeMsg& bonus = m_addTimeMsg[number / 2];
    if (number % 2) {
        bonus.time = command.GetAs_int();
    } else {
        ReplaceLinkedMsg(bonus.msg, command.GetAs_char_ptr());
    }
}

void Clock::PostCreate(const RWS::CAttributePacket*) {
    Hide();
    m_time = TellSurvivalTime(eSurvivalTime_RetrieveTotalTime);
    RefreshText();
}

void Clock::HandleEvents(RWS::CMsg& msg) {
    RWS::AnswerMsgAll(*this, msg, kAttributes);
    for (const AddTimeMsg& bonus : m_addTimeMsg) {
        if (!(msg == bonus.msg)) continue;
        AddTime(static_cast<float>(bonus.time));
        ShowTime(bonus.time > 0 ? "Gain" : "Update");  // also while it stands
    }
}

void Clock::SetVisible(bool visible) {
    if (std::exchange(m_visible, visible) == visible) return;
    Plova::UIManager::GetInstance()->SetWindowVisible(kClockWindow, visible);
}

bool Clock::AddTime(float seconds) {
    m_time = std::min(m_time + seconds, m_timeMax);
    if (m_time <= 0) {
        m_time = 0;
        RWS::SendMsg(m_timeoutMsg);
    }
    return true;
}

void Clock::EndTrial() {
    Hide();
    TellSurvivalTime(eSurvivalTime_UpdateAddRemaining, m_time);
    m_time = 0;
}

void Clock::Tick(const RWS::MainLoop::sUpdateData& frame) {
    if (!m_isRunning || frame.UnmolestedFrameTick <= 0) return;  // no time at all is no time-out
    AddTime(frame.UnmolestedFrameTick);
    ShowTime();
}

void Clock::ShowTime(const char* storyboard) {
    if (m_visible && RefreshText()) Plova::UIManager::GetInstance()->StartAnimation(kClockWindow, storyboard);
}

bool Clock::RefreshText() {
    const int seconds = TruncToInt(m_time);
    if (std::exchange(m_displayedSeconds, seconds) == seconds) return false;
    char text[16];
    const std::u16string wide(text, text + std::snprintf(text, sizeof text, "%d:%02d", seconds / 60, seconds % 60));
    for (const char* element : {"UI_HUD_Timer", "UI_HUD_Timer_Shadow"}) {
        Plova::UIManager::GetInstance()->SetTextBlockString(kClockWindow, element, wide.c_str());
    }
    return true;
}

}  // namespace UIComponents
