// Relays, counters, timers and the values that they keep.
#include <algorithm>
#include <set>

#include "game/PersistantData/SaveDataValue.h"
#include "tests/game/triggers/TriggerStage.h"

namespace {

class TriggerScript : public TriggerStage {};

// Answers a button's question.
struct ScriptedInput : RWS::CEventHandler {
    ScriptedInput() { ReplaceLinkedMsg(question, "Jump"); }
    void HandleEvents(RWS::CMsg& msg) override { RWS::MsgSetReal(msg, value); }
    RWS::CEventId question;
    float value = 0;
};

}  // namespace

// A frame is 1/30 s: 0.09 s end in the third.
TEST_F(TriggerScript, Relays) {
    static constexpr Case kCases[] = {
        {"all slots, in their order", "CMessageRelay 0:go 10:c 1:a 3:b", "go | go", "a b c | a b c"},
        {"in turn", "CMessageRelay 0:go 1:a 3:b 21#1", "go go go", "a b a"},
        {"never twice the same", "CMessageRelay 0:go 1:a 21#1", "go go go", "a"},
        {"a limit", "CMessageRelay 0:go 1:a 17#2", "go go go go", "a a"},
        {"one delay for all", "CMessageRelay 0:go 1:a 16=0.09", "go +1 go +1 go | +1 | +9", "| a a a |"},
        {"a delay begins anew", "CMessageRelay 0:go 1:a 16=0.09 19#1", "go +2 go +2 | +1", "| a a"},
        {"disabled, it stands still", "CMessageRelay 0:go 1:a 16=0.09 14:on 15:off", "go +2 off go +9 | on +1", "| a"},
        {"cancelled for good", "CMessageRelay 0:go 1:a 16=0.09 14:on 15:off 20#1", "go off on +9 | go +3", "| a"},
        {"enabled and set off at once", "CMessageRelay 0:go 1:a 13#0 14:go", "go", "a"},
        {"a condition", "CMessageRelay 0:go 1:a 11:Keys 12:>1; DataTrigger 0:Keys 1:+1 2:key", "go key go | key go",
         "| a"},
        {"an empty condition is none", "CMessageRelay 0:go 1:a 11:Keys 12:", "go", "a"},
        {"a clock", "CMessageRelay 0:go 1:a 2:go 16=0.09", "go +3 | +2 | +1", "a go | | a go"},
        {"not itself without delay", "CMessageRelay 0:go 1:go 2:a", "go", "! a"},
        {"a way back counts once", "CMessageRelay 0:go 1:a; CMessageRelay 0:a 1:go 17#1", "go", "a go a"},
        {"the first tick", "CStaticInit 0:begin", "| +1 | +3", "| begin |"},
    };
    PlayAll(kCases);
}

TEST_F(TriggerScript, ChanceReachesEverySlotAndNoneTwiceInARow) {
    Begin("CMessageRelay 0:any 1:a 2:b 7:c 18#1; CMessageRelay 0:round 1:a 2:b 7:c 18#1 21#1");
    std::string picks;
    for (int i = 0; i < 60; ++i) picks += Play("any");
    EXPECT_EQ(picks.size(), 60u);
    EXPECT_EQ(std::set(picks.begin(), picks.end()).size(), 3u);
    EXPECT_EQ(std::ranges::adjacent_find(picks), picks.end()) << picks;

    const std::string round = Play("round round round");
    EXPECT_EQ(std::set(round.begin(), round.end()), std::set({' ', 'a', 'b', 'c'}));
    EXPECT_EQ(Play("round round round"), round) << "shuffled once";
}

TEST_F(TriggerScript, ARingOfRelaysEndsEvenWhenItForks) {
    Begin("CMessageRelay 0:a 1:b 2:b; CMessageRelay 0:b 1:a 2:a");
    const std::string first = Play("a");
    EXPECT_LT(first.size(), 2000u);
    EXPECT_EQ(Play("a"), first);
}

TEST_F(TriggerScript, CountersAndTimers) {
    static constexpr Case kCases[] = {
        {"two by default, again and again", "CCounter 0:go 1:done", "go | go | go | go", "| done | | done"},
        {"a target of 0", "CCounter 0:go 1:done 3#0", "go go", "done done"},
        {"once, until it is reset", "CCounter 0:go 1:done 2:reset 4#1", "go go go go | reset go go", "done | done"},
        {"a reset forgets", "CCounter 0:go 1:done 2:reset", "go reset go | go", "| done"},
        {"it doesn't send while it sends", "CCounter 0:go 1:go 3#1", "go", "go"},
        {"nor does the other", "CCounterAdv 0:go 1:go 3#1", "go", "go"},
        {"steps", "CCounterAdv 0:go 1:done 3#4 5:one 6#1 15:three 16#3 7:never", "go | go | go | go",
         "one | | three | done"},
        {"a timer waits to be started", "CTimeCounterTrigger 0:ring 2:on 4=0.09", "+9 on +2 | +1 | +9", "| ring |"},
        {"it keeps what is left", "CTimeCounterTrigger 0:ring 2:on 3:off 4=0.09 6#1", "+2 on off +9 | on +1", "| ring"},
        {"a reset arms it again", "CTimeCounterTrigger 0:ring 1:reset 4=0.09 6#1", "+9 reset +2 | +1", "ring | ring"},
        {"not when it runs once", "CTimeCounterTrigger 0:ring 1:reset 4=0.09 5#1 6#1", "+9 reset +9", "ring"},
        {"stopped by its reset", "CTimeCounterTrigger 0:ring 2:on 4=0.09 6#1 7#1", "+9 | on +3", "| ring"},
        {"a saved flag uses the time up",
         "CTimeCounterTrigger 0:ring 1:reset 4=0.09 6#1 8:Book; CUITrigger 0:Book 2:lock", "+9 lock +9 | reset +3",
         "| ring"},
    };
    PlayAll(kCases);
}

TEST_F(TriggerScript, WhatPersistsOverAReload) {
    static constexpr Case kCases[] = {
        {"a relay's count", "CMessageRelay 0:go 1:a 17#1 23#1", "go | reload go", "a |"},
        {"only when it is wanted", "CMessageRelay 0:go 1:a 17#1 15:off", "go off | reload go", "a | a"},
        {"each its own state", "CMessageRelay 0:go 1:a 15:off 22#1; CMessageRelay 0:go 1:b 22#1", "off reload go", "b"},
        {"a count in the saved game", "CCounterAdv 0:go 1:done 3#3 17:Count", "go go reload | go", "| done"},
        {"and its reset", "CCounterAdv 0:go 1:done 2:reset 17:Count", "go reset reload go | go", "| done"},
        {"its target stays saved", "CCounterAdv 0:go 1:done 17:Count", "go go reload | go", "done | done"},
        {"a box that has fired", "AreaTriggerBox 0:in [AreaTriggerBase] 0#1 3#2 5#0 8#1", "p>0 | reload +3", "in:p |"},
        {"unless it may forget", "AreaTriggerBox 0:in [AreaTriggerBase] 0#1 3#2 5#0", "p>0 p@9 reload p>0",
         "in:p in:p"},
        {"a box that was enabled", "AreaTriggerBox 0:in [AreaTriggerBase] 1:on 3#1 5#0 7#1", "on reload p>0", "in:p"},
        {"the saved game's flag wins",
         "AreaTriggerBox 0:in [AreaTriggerBase] 1:on 3#1 5#0 6:Book 7#1; CUITrigger 0:Book 1:unlock 2:lock",
         "on unlock reload p>0 p>9 | lock reload p>0", "| in:p"},
        {"a camera box forgets", "AreaTriggerBoxCamera [AreaTriggerBox] 0:in [AreaTriggerBase] 1:on 3#1 5#0 7#1",
         "on reload p>0", ""},
    };
    PlayAll(kCases);
}

TEST_F(TriggerScript, ButtonsAndSavedNumbers) {
    ScriptedInput input;
    m_steps["hold"] = [&] { input.value = 1; };
    m_steps["ease"] = [&] { input.value = 0.2f; };
    m_steps["control"] = [] {
        bool enabled = true;
        RWS::SendMsg("EnablePlayerControl", &enabled);
    };
    m_steps["helpless"] = [] {
        bool enabled = false;
        RWS::SendMsg("EnablePlayerControl", &enabled);
    };
    m_steps["gold?"] = [] {
        for (const auto group : {PersistantData::ESDG_Full, PersistantData::ESDG_Auto}) {
            float gold = 99;
            Settings::GetSaveDataValue("DataTriggers", "Gold", gold, group);
            Tell(Text(gold));
        }
    };
    static constexpr Case kCases[] = {
        {"once for a press", "ButtonTrigger 0:Jump 1:a", "ease +1 hold +3 | ease +1 hold +1", "a | a"},
        {"held from before", "ButtonTrigger 0:Jump 1:a 2#0 3:on", "ease +1 hold +1 on +3 | ease +1 hold +1", "| a"},
        {"not without control", "ButtonTrigger 0:Jump 1:a", "ease +1 helpless hold +1 control +1 | ease +1 hold +1",
         "| a"},
        {"control given back by a script", "ButtonTrigger 0:Jump 1:a", "helpless EnablePlayerControl ease +1 hold +1",
         "a"},
        {"adding", "DataManipulatorFloat 0:go 1:Gold 3=2.5", "go go gold?", "5 99"},
        {"subtracting, autosaved", "DataManipulatorFloat 0:go 1:Gold 2#1 3=2.5 4#1", "go gold?", "99 -2.5"},
        {"no operator", "DataManipulatorFloat 0:go 1:Gold 2#7 3=2.5", "go gold?", "! 0 99"},
        {"no expression",
         "DataTrigger 0:Keys 1:+1 2:go; DataTrigger 0:Keys 1: 2:nil; CMessageRelay 0:ask 1:one 11:Keys 12:1",
         "go nil ask", "one"},
    };
    PlayAll(kCases);
}

TEST_F(TriggerScript, EveryClassComesAndGoesWithoutLeavingALink) {
    Begin("");
    const RWS::MsgCounters before = RWS::GetMsgCounters();
    for (const char* name : {"AreaTrigger2DPoly",
                             "AreaTriggerBox",
                             "AreaTriggerBoxCamera",
                             "ButtonTrigger",
                             "CAreaDamageSphere",
                             "CCounter",
                             "CCounterAdv",
                             "CDistortionTrigger",
                             "CFadeTrigger",
                             "CKeeperTrigger",
                             "CMessageRelay",
                             "CMovieTrigger",
                             "CPadRumbleTrigger",
                             "CPlaceHolderMsgTrigger",
                             "CPushBlockTrigger",
                             "CSTDVariableModifier",
                             "CScreenShakeTrigger",
                             "CSlowMoTrigger",
                             "CStaticInit",
                             "CSwirlTrigger",
                             "CTimeCounterTrigger",
                             "CTutorialTrigger",
                             "CUITrigger",
                             "CharacterCounterBox",
                             "DataManipulatorFloat",
                             "DataTrigger",
                             "FMVTrigger",
                             "KillBox",
                             "LifeBox",
                             "MessageBoxTrigger",
                             "MusicTrigger",
                             "PlaneTrigger",
                             "SetSDOBox",
                             "ZoneTrigger"}) {
        // Read as a text each command is a name, and as a number it is some number.
        Packet packet(name, assets::NameGUID(name));
        for (const char* section : {name, "AreaTriggerBase"}) {
            packet.Section(section);
            for (uint32_t command = 0; command < 24; ++command) packet.Text(command, "m" + std::to_string(command));
        }
        packet.U32(0, 1).U32(3, 1).U32(5, 9);
        auto* list = LoadStream(name, assets::StreamWriter().Create(packet).Write());
        const bool made = list->FindEntity(assets::NameGUID(name));
        Play("m0 m1 m2 m3 p@0");
        delete list;
        Play("p~");
        const RWS::MsgCounters after = RWS::GetMsgCounters();
        EXPECT_EQ(std::tuple(made, after.links, after.registeredMsgs),
                  std::tuple(true, before.links, before.registeredMsgs))
            << name;
    }
}
