// Minds by themselves, in a character without a body: from their sources and diagrams to the states that they enter.
#include <functional>
#include <random>
#include <string>

#include "game/AI/Rand.h"
#include "game/AI/StateMachine/CStateMachine.h"
#include "game/AI/StateMachine/State.h"
#include "game/KeskTransition/Workspace/KeskWorkspace.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/System/Core/Debug.h"
#include "game/misc/ByteOrder.h"
#include "tests/game/BareCharacter.h"
#include "tests/game/DamagedFiles.h"
#include "tests/game/Game.h"
#include "tools/assets/motion/KeskWriter.h"
#include "tools/discgen/graphs/Mind.h"

namespace {

using MindNode = assets::KeskWriter::Node;
using MindDiagram = assets::KeskWriter::Diagram;

std::string s_mindReports;

std::vector<uint8_t> WriteMind(const std::string& lines) {
    return discgen::Mind(discgen::ParseStatements("mind m {" + lines + "\n}", "m")[0], {"Go"}).Write();
}

struct Thinker : BareCharacter {
    explicit Thinker(const std::vector<uint8_t>& file) : BareCharacter(kEnemy) {
        auto* workspace =
            KeskWorkspace::CreateWorkspace(file.data(), nullptr, "mind", static_cast<unsigned>(file.size()));
        if (!workspace) return;
        GetAIController()->CreateStateMachine(workspace);
        KeskWorkspace::ReleaseWorkspace(workspace);
        GetAIController()->StartStateMachine();
        mind = GetAIController()->GetStateMachine();
    }
    // The state after each tick of half a second. The digits are what "Go" is in them.
    std::string Think(std::string_view go) {
        std::string states;
        for (const char digit : go) {
            mind->SetVariable("Go", static_cast<float>(digit - '0'));
            mind->Update(0.5f);
            states += mind->GetState() ? mind->GetState()->GetName() : "-";
        }
        return states;
    }
    float operator[](const char* name) const { return mind->GetVariable(name, -1); }

    AI::CStateMachine* mind = nullptr;
};

// Diagrams with what the disc's sources can't say. Each state counts its entries in a variable of its name.
struct Drawing {
    static MindNode& State(MindDiagram& diagram, const char* name, int considered = 0) {
        MindNode& state = diagram.Add(name, "State");
        state.AddGroup("State Settings").Enum("Transitions Considered", considered);
        state.AddGroup("VariableAction").Text("Variable", name).Enum("Action", AI::eVar_Add).Float("Value", 1);
        return state;
    }
    static MindNode& When(MindDiagram& diagram, float go, const char* name = "") {
        MindNode& transition = diagram.Add(*name ? name : "go " + std::to_string(go), "Transition");
        transition.AddGroup("VariableCondition").Text("Variable", "Go").Float("Value", go);
        return transition;
    }
    MindNode& When(float go, const char* name = "") { return When(top, go, name); }
    // Entered from A at 1, it begins in its state S.
    MindDiagram& Inner(MindNode*& start, int considered = 0) {
        MindNode& sequence = a.Connect(When(1)).Connect(top.Add("inner", "Sub Sequence"));
        MindDiagram& inner = file.Open(sequence, "AI Behaviour");
        start = &inner.Add("Root", "Root").Connect(State(inner, "S", considered));
        return inner;
    }

    assets::KeskWriter file{"mind", "AI Behaviour"};
    MindDiagram& top = file.Root();
    MindNode &a = top.Add("Root", "Root").Connect(State(top, "A")), &b = State(top, "B"), &c = State(top, "C");
    MindNode& always = top.Add("always", "Global Transitions");
};

class Minds : public Game {
protected:
    Minds() {
        Open();
        s_mindReports.clear();
        RWS::SetAssertObserver([](const char* text) { s_mindReports += text; });
    }
    ~Minds() override { RWS::SetAssertObserver(nullptr); }
};

}  // namespace

TEST_F(Minds, GoFromStateToStateAsTheirSourcesSay) {
    const struct {
        const char *source, *go, *states;
        float n;
    } cases[] = {
        // The start is left before it ever acts.
        {"state A start { add N 1 every_tick; to B }; state B {}", "00", "BB", -1},
        {"state A start { to B if Go }; state B passes { add N 1 every_tick; to C }; state C { add N 10 every_tick }",
         "01", "AC", 11},
        {"state A start { to B if Go }; state B { to C }; state C {}", "011", "ABC", -1},
        {"state A start { to C if Go }; state B { add N 1 }; state C {}; always { to B if Go }", "0110", "ABBB", 2},
        {"state A start {}; state B alone { add N 1 }; always { to B if Go }", "111", "BBB", 1},
        {"state A start { add_per_second N 3; to B if StateTime > 1 }; state B { to A if Timer2 >= 2.5 }", "00000",
         "AABBA", 4.5f},
        {"state A start { set Timer1 -1; to B if Timer1 == 0 and not Go }; state B {}", "00", "AB", -1},
        {"variable N 7; state A start { subtract N 1; multiply N 2; at_most N 9; at_least N 3; chance N 0 }", "0", "A",
         0},
        {"variable N 7; state A start { subtract N 1; multiply N 2; at_most N 9; at_least N 3 }", "0", "A", 9},
        {"hears knock add N 2; state A start { SendMessage knock; to B if Go }; state B { to A }", "00100", "AABAA", 4},
        // About nobody nothing is true.
        {"state A start { to B if TargetNotInRange 3; to B if not IsDead of target; to C if not HasTarget }; state B "
         "{}; state C {}",
         "0", "C", -1},
        {"state A start { to B if NumEnemies == 1 and not IsBlocked and WaypointComplete }; state B {}", "0", "B", -1},
    };
    for (const auto& [source, go, states, n] : cases) {
        Thinker thinker(WriteMind(source));
        const std::string entered = thinker.Think(go);
        EXPECT_TRUE(entered == states && thinker["N"] == n) << source << ": " << entered << " " << thinker["N"];
    }
    EXPECT_EQ(s_mindReports.find("AI::"), std::string::npos) << s_mindReports;
}

TEST_F(Minds, FollowChainsQueuesStacksAndSubSequences) {
    const auto leave = [](Drawing& d, int considered) {
        MindNode* start;
        MindDiagram& inner = d.Inner(start, considered);
        MindNode& exit = inner.Add("exit", "End Sub Sequence");
        inner.Add("always", "Global Transitions").Connect(Drawing::When(inner, 3)).Connect(exit);
        exit.ConnectUp(d.c);
        d.always.Connect(d.When(2)).Connect(d.b);
    };
    const struct {
        const char *what, *go, *states;
        float entriesOfA;
        std::function<void(Drawing&)> draw;
    } cases[] = {
        {"a chain holds whole", "120", "ABB", 1,
         [](Drawing& d) {
             MindNode& unlessOne = d.When(1, "not 1");
             unlessOne.AddGroup("Transition Settings").Bool("Invert Transition", true);
             d.a.Connect(d.When(1)).Connect(d.When(3)).Connect(d.c);
             d.a.Connect(unlessOne).Connect(d.When(2)).Connect(d.b);
         }},
        {"a queued link waits, until the state changes", "210232", "AAABAA", 2,
         [](Drawing& d) {
             MindNode& queued = d.When(1);
             queued.AddGroup("Transition Settings").Bool("Queue Transition", true);
             d.a.Connect(queued).Connect(d.When(2)).Connect(d.b).Connect(d.When(3)).Connect(d.a);
         }},
        {"a pop enters nothing, and needs a push", "212", "ABA", 1,
         [](Drawing& d) {
             d.a.Connect(d.When(1)).Connect(d.top.Add("push", "Push State")).Connect(d.b);
             d.always.Connect(d.When(2)).Connect(d.top.Add("pop", "Pop State"));
         }},
        {"all global transitions", "12", "SB", 1, [&](Drawing& d) { leave(d, AI::State::eTransitions_All); }},
        {"those of its diagram", "123", "SSC", 1, [&](Drawing& d) { leave(d, AI::State::eTransitions_Global); }},
        {"none of them", "123", "SSS", 1, [&](Drawing& d) { leave(d, AI::State::eTransitions_Direct); }},
        {"a global chain with more links than the diagram has nodes", "12", "SB", 1,
         [](Drawing& d) {
             MindNode* start;
             d.Inner(start, AI::State::eTransitions_All);
             d.always.Connect(d.When(2)).Connect(d.When(2, "second")).Connect(d.When(2, "third")).Connect(d.b);
         }},
        {"an own transition hides a global one", "121", "ABC", 1,
         [](Drawing& d) {
             d.always.Connect(d.When(1, "same")).Connect(d.c);
             d.a.Connect(d.When(2, "same")).Connect(d.b);
         }},
        {"a chain in a circle", "11", "AA", 1,
         [](Drawing& d) {
             MindNode& link = d.a.Connect(d.When(1));
             link.Connect(link);
         }},
        {"a sub-sequence that leads into itself", "11", "AA", 1,
         [](Drawing& d) {
             MindNode& sequence = d.a.Connect(d.When(1)).Connect(d.top.Add("inner", "Sub Sequence"));
             MindDiagram& inner = d.file.Open(sequence, "AI Behaviour");
             inner.Add("Root", "Root").Connect(inner.Add("exit", "End Sub Sequence")).ConnectUp(sequence);
         }},
        {"whole seconds; no tenth timer", "00000", "AAAAB", 1,
         [](Drawing& d) {
             d.a.AddGroup("TimerAction").Enum("Timer", 10).Enum("Action", AI::eVar_Set).Float("Value", 1);
             MindNode& late = d.a.Connect(d.When(0));
             late.AddGroup("StateTime").Float("MinTime", 2.7f);
             late.Connect(d.b);
         }},
    };
    for (const auto& [what, go, states, entriesOfA, draw] : cases) {
        Drawing drawing;
        draw(drawing);
        Thinker thinker(drawing.file.Write());
        const std::string entered = thinker.Think(go);
        EXPECT_TRUE(entered == states && thinker["A"] == entriesOfA) << what << ": " << entered;
    }
    EXPECT_EQ(s_mindReports.find("AI::"), std::string::npos) << s_mindReports;
}

TEST_F(Minds, ReportWhatCannotWorkAndGoOn) {
    Drawing pushing;
    pushing.always.Connect(pushing.When(1)).Connect(pushing.top.Add("push", "Push State")).Connect(pushing.b);
    pushing.always.Connect(pushing.When(2)).Connect(pushing.top.Add("pop", "Pop State"));
    EXPECT_EQ(Thinker(pushing.file.Write()).Think("111111122222"), "BBBBBBBBBBBA");
    EXPECT_EQ(Thinker(WriteMind("state A start passes { to B }; state B passes { to A }")).Think("00"), "AA");
    EXPECT_EQ(Thinker(assets::KeskWriter("empty", "AI Behaviour").Write()).Think("0"), "-");
    for (const char* report : {"Too many pushed states", "in a circle", "No start state specified"}) {
        EXPECT_NE(s_mindReports.find(report), std::string::npos) << report;
    }
}

TEST_F(Minds, PauseBeginAnewHealAndLeaveNoMessageBehind) {
    const uint32_t messages = RWS::GetMsgCounters().registeredMsgs;
    {
        Thinker thinker(WriteMind(R"(hears knock set global.Knocked 1
            state A start { add N 1; UpdateHealth -4 at_once; SendMessage knock to_itself; to B if Go }
            state B { UpdateHealth 0.5 })"));
        EXPECT_EQ(thinker.Think("01000"), "ABBBB");
        EXPECT_EQ(thinker.GetCurrentHealth(), 6);
        thinker.Think("0");
        EXPECT_EQ(thinker.GetCurrentHealth(), 7);
        thinker.mind->JumpToRoot();
        thinker.mind->SetIsPaused(true);
        EXPECT_TRUE(thinker.Think("1") == "A" && thinker["N"] == 2);
    }
    EXPECT_EQ(AI::CStateMachine::GetGlobalVariable("global.Knocked", 0), 1);
    EXPECT_EQ(RWS::GetMsgCounters().registeredMsgs, messages);
}

TEST_F(Minds, TakeRangesAndNamesOfMessagesFromTheirSpawner) {
    Thinker thinker(WriteMind("hears alarm add N 1; state A start {}"));
    Characters::CAIController& controller = *thinker.GetAIController();
    assets::PacketWriter writer("CCharacterBehaviour", {});
    writer.Section("CCharacterBehaviour").Real(40, 12).Real(41, 2);
    writer.Section("CBaseSpawner").Text(10, "gate.open").Text(11, "alarm").Real(22, -0.5f).Real(23, 3);
    const auto packet = RWS::CAttributePacket::Create(writer.U32(30, 1).Text(32, "gate.open").Write().Data(), "");
    controller.HandleAttributes(*packet);
    controller.SetCharacterType(Characters::E_CharacterFilter_Enemy);
    EXPECT_TRUE(controller.GetRangeTargeting() == 12 && controller.GetRangeMelee() == 3 && controller.IsConstrained());
    RWS::SendMsg("gate.open");
    EXPECT_TRUE(thinker["N"] == 1 && !controller.IsConstrained());
}

TEST_F(Minds, VariablesKeepTheirHandlesAndTheirOrder) {
    AI::CVariableSet set;
    set.SetValue("Speed", 1);
    const AI::CVariableSet::Entry* speed = set.GetValueHandle("Speed");
    std::string order;
    for (const char* name : {"Range", "At", "Patience", "Speed"}) set.SetValue(name, 2);
    for (unsigned i = 0; i < set.GetNumVariables(); ++i) order += set.GetVariableNameByIndex(i);
    EXPECT_TRUE(order == "AtRangeSpeedPatience" && speed->value == 2) << order;
    EXPECT_FALSE(set.SetValue(nullptr, 1) || set.GetValueHandle("speed"));

    int counts[4] = {};
    for (int draw = 0; draw < 400; ++draw) ++counts[AI::Rand(3u)];
    EXPECT_GT(*std::ranges::min_element(counts), 70);
}

TEST_F(Minds, OfDamagedFilesThinkWithoutHarm) {
    const std::vector<uint8_t> whole = WriteMind(R"(variable N 1; hears knock add N 1
        state A start { MoveToWaypoint; FaceTarget 90; set Timer3 1; to B if Go; to C if AtSpawnpoint 2 of player }
        state B passes { SelectNextWaypoint; DoWaypointActions; SendMessage knock; chance N 3; to C if Timer8 > 1; to A }
        state C { Idle; EscapeHazard; MoveToSpawnpoint; FollowPlayer; to A if TargetInRange melee; to B if not IsStuck }
        always { to A if N > 5 and IsFacingTarget 30 })");
    constexpr size_t kHead = 12;
    std::mt19937 random(17);
    int accepted = 0;
    for (uint32_t round = GetFuzzRounds(600); round > 0; --round) {
        std::vector<uint8_t> file = whole;
        Damage(file, kHead, random, PutLE32);
        Thinker thinker(file);
        if (thinker.mind) accepted += !thinker.Think("0101100111010010").empty();
    }
    EXPECT_GT(accepted, 30);
}

TEST(MindSources, MistakesAreNamed) {
    const std::pair<const char*, const char*> cases[] = {
        {"state A {}", "\"start\""},
        {"state A start { Dance }", "no event \"Dance\""},
        {"state A start { to B }", "no state \"B\""},
        {"state A start { to A if HasTraget }", "\"HasTraget\" is no status"},
        {"state A start { to A if TargetInRange near }", "near"},
    };
    for (const auto& [source, error] : cases) {
        std::string told;
        try {
            WriteMind(source);
        } catch (const discgen::SourceError& mistake) {
            told = mistake.what();
        }
        EXPECT_NE(told.find(error), std::string::npos) << source << ": " << told;
    }
}
