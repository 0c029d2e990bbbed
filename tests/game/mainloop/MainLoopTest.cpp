/*
 * Runs whole frames of the main loop and checks which messages it sends, in what order and with
 * what times. LogFrame writes down one frame's messages through the observer, handlers linked to
 * single messages look at the record these carry, and SetNextStep makes the coming frame long. The
 * tests at the end open and close all services and look for what stays behind. Observer and multi
 * tick are shared state, which the fixture resets.
 */
#include "game/System/mainloop/MainLoop.h"

#include <algorithm>

#include "game/Objects/Characters/CharacterEvents.h"
#include "game/PauseManager/PauseManager.h"
#include "game/QuorveFrameWork/Entities/AttributeTable.h"
#include "game/QuorveFrameWork/Messages/CEventHandler.h"
#include "game/QuorveFrameWork/Resources/AssetTracker.h"
#include "game/QuorveFrameWork/Resources/CResourceManager.h"
#include "game/System/Core/DebugChannels.h"
#include "game/System/mainloop/Services.h"
#include "tests/game/BareCharacter.h"
#include "tests/game/Game.h"

using namespace RWS;
using namespace RWS::MainLoop;

namespace {

// Outside the fixture, because the observer is a plain function with no object to write to.
std::string s_log;

// The main loop's own messages, without "iMsg".
void LogMsg(const CMsg&, const char* name) {
    const std::string_view text(name);
    if (text.starts_with("iMsg")) s_log += std::string(text.substr(4)) + " ";
}

class Probe : public CEventHandler {
public:
    // Only for messages that carry an sUpdateData, as the cast is not checked.
    explicit Probe(const CEventId& id) { LinkMsg(id); }
    // Copies the record, so that each tick's values can still be compared after the frame.
    void HandleEvents(CMsg& msg) override { records.push_back(*static_cast<sUpdateData*>(msg.pData)); }
    std::vector<sUpdateData> records;
};

}  // namespace

class MainLoopFrames : public Game {
protected:
    MainLoopFrames() { Open(); }
    ~MainLoopFrames() override {
        SetMsgObserver(nullptr);
        Logic::g_multiTick = false;
    }

    static std::string LogFrame() {
        s_log.clear();
        SetMsgObserver(LogMsg);
        Frames();
        SetMsgObserver(nullptr);
        return s_log;
    }
    // Makes the next frame's step so long.
    static void SetNextStep(float seconds) {
        Frames(4);  // those after a long one come early until the clock has caught up
        // The frame itself brings 1/30 s, so just the rest is slept: for 0.08 s about 0.047 s.
        host::sleep(static_cast<int64_t>((seconds - 1 / 30.0f) * 1e9f));
    }
};

TEST_F(MainLoopFrames, SendEachModesMessagesInOrder) {
    const std::string begin = "FrameStart ", end = "DoRender RenderScene RenderPrepared PreShow FrameEnd ";
    const std::string physics = "PhysicsTick PhysicsPostTick ";
    // Physics ticks twice within each running tick, also when a frame has several of these.
    const std::string running = "RunningPreTick RunningTick " + physics + physics + "RunningPostTick ";
    const std::string paused = "PausedTick PausedPostTick ";
    EXPECT_EQ(LogFrame(), begin + running + end);
    Logic::Paused();
    EXPECT_EQ(LogFrame(), begin + paused + end);
    Logic::Frozen();
    // The mode's message comes once, in the first frame after the change, and a frozen frame has
    // no tick of any kind. Pausing above announces nothing.
    EXPECT_EQ(LogFrame(), begin + "SetFrozenMode " + end);
    Logic::Running();
    EXPECT_EQ(LogFrame(), begin + "SetRunningMode " + running + end);

    Logic::g_multiTick = true;
    // At a fixed rate each step would count as 1/30 s however long it took, and there would be
    // nothing to divide.
    LockFPS(false);
    SetNextStep(0.08f);
    EXPECT_EQ(LogFrame(), begin + running + running + end) << "one tick for each started 0.05 s";
    Logic::Paused();
    SetNextStep(0.08f);
    EXPECT_EQ(LogFrame(), begin + paused + paused + end);
}

TEST_F(MainLoopFrames, GiveTheirTimeInThreeSteps) {
    struct Row {
        const char* what;
        bool fixedRate;
        float wait, modifier;
        float unmolested, frame;
    };
    // A fixed rate ignores the wait, a free one passes it on, and a stall of 1.5 s is replaced by
    // 1/60 s. The modifier acts on the last step alone: 1/30 s at 0.5 gives a FrameTick of 1/60 s,
    // while the two times before it stay whole.
    constexpr Row kRows[] = {
        {"fixed rate", true, 0.2f, 1, 1 / 30.0f, 1 / 30.0f},
        {"free rate", false, 0.2f, 1, 0.2f, 0.2f},
        {"after a stall", false, 1.5f, 1, 1 / 60.0f, 1 / 60.0f},
        {"slow motion", true, 0, 0.5f, 1 / 30.0f, 1 / 60.0f},
        {"standing still", false, 0.1f, 0, 0.1f, 0},
    };
    for (const Row& row : kRows) {
        SCOPED_TRACE(row.what);
        // Almost no time, so that the modifier arrives within the next frame, before the measured
        // one. Zero would not do: it does not mean at once, as EaseTheirTimeModifier shows.
        Logic::SetTargetTimeModifier(row.modifier, 0.001f);
        Frames();
        LockFPS(row.fixedRate);
        SetNextStep(row.wait);
        Frames();
        EXPECT_NEAR(Record().UnmolestedFrameTick, row.unmolested, 1e-4f);
        EXPECT_FLOAT_EQ(Record().ActualFrameTick, Record().UnmolestedFrameTick);
        EXPECT_NEAR(Record().FrameTick, row.frame, 1e-4f);
        EXPECT_EQ(Record().GlobalTimeMod, row.modifier);
    }
}

TEST_F(MainLoopFrames, ShareTheirTimeAmongSeveralTicks) {
    Logic::g_multiTick = true;
    LockFPS(false);
    // 0.12 s holds 2.4 times 0.05 s, so three ticks come. They share the time evenly, 0.04 s each,
    // instead of two full ones and a rest.
    SetNextStep(0.12f);
    Probe ticks(iMsgRunningTick);
    Frames();
    ASSERT_EQ(ticks.records.size(), 3u);
    for (const sUpdateData& tick : ticks.records) {
        EXPECT_NEAR(tick.FrameTick, 0.04f, 1e-4f);
        EXPECT_EQ(tick.MultiTickCountI, 3);
        EXPECT_EQ(tick.MultiTickFirst, &tick == &ticks.records.front());
        EXPECT_EQ(tick.MultiTickLast, &tick == &ticks.records.back());
    }
}

TEST_F(MainLoopFrames, EaseTheirTimeModifier) {
    // From 1 to 0 in one second; fifteen frames of 1/30 s are half of that.
    Logic::SetTargetTimeModifier(0, 1);
    Frames(15);
    EXPECT_NEAR(Record().GlobalTimeMod, 0.5f, 1e-3f);
    // Starts at the 0.5 reached so far, so half a second later it is halfway to 1, at 0.75.
    Logic::SetTargetTimeModifier(1, 0);
    Logic::Paused();
    Frames(15);
    EXPECT_NEAR(Record().GlobalTimeMod, 0.75f, 1e-3f) << "from where it was, over a second, also while paused";
    Logic::ResetTimeModifier();
    Frames();
    EXPECT_EQ(Record().GlobalTimeMod, 1);
}

TEST_F(MainLoopFrames, ArePausedWhileSomebodyWantsIt) {
    // A whole frame passes before the answer, so that a change asked for has taken hold.
    const auto runs = [] {
        Frames();
        return Logic::IsRunning();
    };
    Pause::gPauseManager.SetPaused(Pause::ePC_HUD);
    Pause::gPauseManager.SetPaused(Pause::ePC_FMV);
    EXPECT_FALSE(runs());
    // Causes are kept apart: FMV still wants the pause after HUD has let go.
    Pause::gPauseManager.SetUnPaused(Pause::ePC_HUD);
    EXPECT_FALSE(runs());
    Logic::Running();
    EXPECT_TRUE(runs()) << "who says so himself gets it, whatever the others want";
    // FMV has not let go yet either, so both have to be lifted below, which one call does with
    // their bits joined.
    Pause::gPauseManager.SetPaused(Pause::ePC_HUD);
    EXPECT_FALSE(runs());
    Pause::gPauseManager.SetUnPaused(Pause::ePC_FMV | Pause::ePC_HUD);
    EXPECT_TRUE(runs());
}

TEST_F(MainLoopFrames, KnowTheFirstPlayersCharacter) {
    // Says that the first player holds it.
    struct Hero : BareCharacter {
        Hero() : BareCharacter(kEarth) {}
        void HandleEvents(CMsg& msg) override {
            // The loop learns of the player by asking: whoever is it writes its own address into
            // the message's data. By the running tick the record has to hold that answer.
            if (msg == Characters::GetPlayer) static_cast<Characters::sPlayerInfo*>(msg.pData)->pPlayer = this;
            if (msg != iMsgRunningTick) return;
            EXPECT_EQ(Record().Player, this);
        }
    };
    OwnedPtr hero(new Hero);
    Frames();
    // No frame runs after this, so the record must drop the pointer when the character is deleted,
    // not at the next question.
    hero.reset();
    EXPECT_EQ(Record().Player, nullptr);
}

TEST_F(MainLoopFrames, GiveTheirRecordToAnswersAtTheirStartAndEnd) {
    struct Listener : CEventHandler {
        void Note(const sUpdateData& frame) { numbers.push_back(frame.FrameNumber); }
        void HandleEvents(CMsg& msg) override {
            // Ties each message to a member function, which AnswerMsg calls with the frame's
            // record as its argument.
            const Attribute<Listener> answers[] = {{iMsgFrameStart, &Listener::Note}, {iMsgFrameEnd, &Listener::Note}};
            AnswerMsg(*this, msg, answers);
        }
        std::vector<uint32_t> numbers;
    } listener;
    listener.LinkMsg(iMsgFrameStart);
    listener.LinkMsg(iMsgFrameEnd);
    Poll();
    // One poll is one frame: start and end both note its number, and the number must not have
    // moved on by the time the poll returns.
    EXPECT_EQ(listener.numbers, std::vector<uint32_t>(2, GetUpdateData()->FrameNumber));
}

// Does not open in a constructor as MainLoopFrames does, since its tests have to watch the opening
// itself.
class MainLoopServices : public Game {};

TEST_F(MainLoopServices, OpenInOrderAndCloseInReverse) {
    static std::string opened, closed;
    opened = closed = "";
    SetDbgScreenHook([](const char* text) {
        const std::string_view line(text);
        const size_t opens = line.find("Opening "), closes = line.find("Closing ");
        if (opens != line.npos) opened += std::string(line.substr(opens + 8)) + "\n";
        // Put in front, so that services closed in reverse come out in their opening order and can
        // be compared with the list read forwards.
        if (closes != line.npos) closed = std::string(line.substr(closes + 8)) + "\n" + closed;
    });
    __setDbgChannelMode(0, DCS_SYSTEM, 2);
    Open();
    Close();
    __setDbgChannelMode(0, DCS_SYSTEM, 1);
    SetDbgScreenHook(nullptr);

    std::string all, leaving;
    for (const Service& service : GetServices()) {
        all += std::string(service.name) + "\n";
        // A service without a close function says nothing on the way out, so it is left out here.
        if (service.close) leaving += std::string(service.name) + "\n";
    }
    EXPECT_EQ(opened, all);
    EXPECT_EQ(closed, leaving);
}

TEST_F(MainLoopServices, LeaveNothingBehind) {
    Open();
    Frames(3);
    Close();
    // Counted after a first round, because messages registered then may stay registered; two more
    // rounds must not add to them. Links, asset lists and resources have to be down to none.
    const MsgCounters msgs = GetMsgCounters();
    for (int i = 0; i < 2; ++i) {
        Open();
        Frames(3);
        Close();
    }
    EXPECT_EQ(GetMsgCounters().registeredMsgs, msgs.registeredMsgs);
    EXPECT_EQ(GetMsgCounters().links, 0u);
    EXPECT_EQ(AssetTracker::GetCounters().lists, 0u);
    EXPECT_EQ(CResourceManager::GetCount(), 0u);
    // The record exists only while the loop is open, so whoever may run outside that has to check
    // for null.
    EXPECT_EQ(GetUpdateData(), nullptr);
}
