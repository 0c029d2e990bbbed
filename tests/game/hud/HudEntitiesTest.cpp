#include "game/PauseManager/PauseManager.h"
#include "game/UI/Hud/Entities/cUIParameters.h"
#include "game/UI/Hud/Entities/sSurvivalTime.h"
#include "tests/game/triggers/TriggerStage.h"

using HudEntities = TriggerStage;

TEST_F(HudEntities, TheCardHoldsTheGameForItsTime) {
    m_steps["held?"] = [] { Tell(Pause::gPauseManager.IsFlagSet(~0u) ? "held" : "free"); };
    m_steps["menu"] = [] { Pause::gPauseManager.SetPaused(Pause::ePC_Default); };
    m_steps["dump"] = [] { Zones().ForceDump(); };
    constexpr const char* kCard = "BossUIText 0:show 1:hidden 2:name 6=1";
    const Case cases[] = {
        {"a second", kCard, "show +28 held? +4 held? +90", "held hidden free"},
        {"behind the pause menu", kCard, "show menu +32 held?", "hidden held"},
        {"shown again", kCard, "show +20 show +20 | +12", "| hidden"},
        {"gone while it is shown", kCard, "show +5 dump held?", "free"},
    };
    PlayAll(cases);
}

TEST_F(HudEntities, TheClockCountsUpAndHandsItsTimeOver) {
    Watch(UIComponents::SurvivalTimeMsgStr, [](void* payload) {
        const auto& record = *static_cast<UIComponents::sSurvivalTime*>(payload);
        return std::to_string(record.mode) + "/" + std::to_string(std::lround(record.time));
    });
    constexpr const char* kClock = "cUIHudSurvivalTimer 0:go 1:out 3#5 4:more 5#2 22:less 23#-30 24:rest 25:on";
    const Case cases[] = {
        {"pauses, and takes a bonus then", kClock, "+30 go +30 rest +30 more on +30 ArenaWin", "SurvivalTimeMsg(3/4)"},
        {"its limit", kClock, "go +200 ArenaLose", "SurvivalTimeMsg(3/5)"},
        {"all is taken", kClock, "go +30 less ArenaWin", "out SurvivalTimeMsg(3/0)"},
    };
    PlayAll(cases);
}

TEST_F(HudEntities, AnObjectiveAnswersWhileItIsOn) {
    Watch("Objective_BroadcastStateChange", [](void* on) { return on ? "on" : "off"; });
    m_steps["where?"] = [] {
        RwV3d place{};
        RWS::SendMsg("Objective_GetPosition", &place);
        Tell(Text(place.x));
    };
    Begin("CObjective at:3,0,0 0:on 1:off; cUIParameters 13#2097177800");
    EXPECT_EQ(Play("where? on on where? off where?"),
              "0 Objective_BroadcastStateChange(on) Objective_BroadcastStateChange(on) 3 "
              "Objective_BroadcastStateChange(off) 0");
    const RwRGBA colour = HUD::cUIParameters::s_cursorShadowColor;
    EXPECT_TRUE(colour.red == 0 && colour.green == 100 && colour.blue == 200 && colour.alpha == 125);
}
