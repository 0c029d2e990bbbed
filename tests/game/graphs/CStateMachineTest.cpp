/*
 * Tests the state graphs that drive a character: their variables, transitions, timed events and
 * the poses they show. Apart from the first two tests, which use the variables directly, a test
 * draws a graph into m_graph with the fixture's helpers, lets Create build a character from it and
 * advances it with Tick. It then reads the state's name, variables, messages or bone positions.
 * Nodes and the fixture's switches have to be set before Create, which also enters the start
 * state, so entry events have run before the first Tick. The last tests feed shortened and altered
 * graph bytes to the same loader.
 */
#include "game/KeskTransition/Nodes/CNode_AnimBlend.h"
#include "game/KeskTransition/Workspace/KeskWorkspace.h"
#include "game/Objects/Effects/Instances/SFXManager.h"
#include "game/System/Audio/Core/System.h"
#include "game/System/Core/Debug.h"
#include "game/System/Physics/Characters/CPhysicsCharacterController.h"
#include "tests/game/audio/Tones.h"
#include "tests/game/graphs/GraphGame.h"

namespace {

using namespace StateTransition;

// Booleans turn the operand into true or false first: Add acts as "or", Multiply as "and", and
// subtracting true flips the value. Integers cut the operand of Add and Subtract towards zero, so
// 3 - 1.9 gives 2, but cut only the product of Multiply: 3 * 1.5 is 4. Negate is a logical "not"
// in every type and ignores its operand.
TEST(GraphVariables, OperationsByType) {
    constexpr struct {
        E_DataType type;
        float before;
        eVariableOperation operation;
        float operand, after;
    } kCases[] = {
        {E_Boolean, 0, Set, 0.5f, 1},         {E_Boolean, 1, Add, 0, 1},
        {E_Boolean, 0, Add, -2, 1},           {E_Boolean, 1, Subtract, 3, 0},
        {E_Boolean, 0, Subtract, 3, 1},       {E_Boolean, 1, Negate, 9, 0},
        {E_Boolean, 1, Multiply, 0, 0},       {E_Boolean, 1, Multiply, 0.2f, 1},
        {E_Integer, 0, Set, -1.7f, -1},       {E_Integer, 3, Add, -0.9f, 3},
        {E_Integer, 3, Subtract, 1.9f, 2},    {E_Integer, 3, Negate, 0, 0},
        {E_Integer, 0, Negate, 0, 1},         {E_Integer, 3, Multiply, 1.5f, 4},
        {E_Integer, 3, Randomise, 1, 3},      {E_Float, 1, Add, 0.5f, 1.5f},
        {E_Float, 1, Subtract, 0.25f, 0.75f}, {E_Float, 0.5f, Negate, 0, 0},
        {E_Float, 3, Multiply, 0.5f, 1.5f},
    };
    for (const auto& test : kCases) {
        S_Data variable;
        variable.data_type = test.type;
        variable.SetFloat(test.before);
        variable.Apply(test.operation, test.operand);
        // The message is the index of the case, which works because test refers to the array
        // element itself.
        EXPECT_EQ(variable.GetFloat(), test.after) << &test - kCases;
    }
}

TEST(GraphVariables, KeepTheirTypeAndTheirSlot) {
    CStateMachine machine;
    machine.SetData("Request", 1.0f);
    // Names ignore case, but a handle finds its variable only when something is written through
    // it.
    S_DataObject handle("REQUEST");
    EXPECT_FALSE(machine.GetData(handle));  // until it is written
    // The variable was made as a float and stays one, so false is stored as 0 and 7 can follow.
    machine.SetData(handle, false);
    EXPECT_EQ(machine.GetData<float>("request"), 0);
    machine.SetData(handle, 7);
    EXPECT_EQ(machine.GetData<float>(handle), 7);

    const std::string tooLong(40, 'v');
    // The second write has to find the first one's variable. If the long name were made anew each
    // time, it would take two slots and "128" below would no longer fit.
    for (int value : {1, 2}) machine.SetData(tooLong.c_str(), value);
    EXPECT_EQ(machine.GetData<int>(tooLong.c_str()), 2);
    // "Request" and the long name hold two slots, so each number is also the count of variables
    // after it: 128 fit and the 129th is dropped.
    for (int number = 3; number <= 129; ++number) machine.SetData(std::to_string(number).c_str(), true);
    EXPECT_TRUE(machine.GetData("128"));
    EXPECT_FALSE(machine.GetData("129"));
}

class GraphStates : public GraphGame {};

// Both sides are converted to the variable's type before they are compared. An integer 2 equals
// 2.9, which is cut to 2, while a float 2 does not. A type or condition outside the known values
// never holds.
TEST_F(GraphStates, ExpressionsCompareInTheVariablesType) {
    constexpr struct {
        int type;
        float value;
        int condition;
        float operand;
        bool holds;
    } kCases[] = {
        {0, 0.5f, 0, 0.5f, true}, {0, 0, 3, 7, true},     {1, 2, 0, 2.9f, true}, {1, -2, 4, -2.9f, true},
        {1, 2, 2, 2.9f, false},   {2, 2, 0, 2.9f, false}, {2, 2, 1, 2.9f, true}, {2, 2, 5, 2, true},
        {1, -1, 6, -2, true},     {1, 3, 6, 2, false},    {2, 1, 7, 1, false},   {5, 1, 0, 1, false},
    };
    for (const auto& test : kCases) {
        // Starts an empty graph for each case, or the nodes of the last one would still be in it.
        m_graph = {"figure", "State Graph"};
        Node& declarations = Top().Add("own", "Variable Declarations");
        declarations.AddGroup("Variable").Text("Name", "X").Enum("Type", test.type).Float("Value", test.value);
        Node& transition = Top().Add("test", "Transition");
        transition.AddGroup("Blend Type");
        transition.AddGroup("Expression 1")
            .Text("Variable Name", "x")
            .Enum("Condition", test.condition)
            .Float("Value", test.operand);
        // Connect returns the node it leads to, so this chain reads from state to transition to
        // state.
        Start("No").Connect(transition).Connect(State("Yes"));
        Create();
        Tick(0.1f);
        EXPECT_EQ(StateName() == "Yes", test.holds) << &test - kCases;
    }
}

// The first tick leaves A at once, goes through B and stops in C, which has nowhere to go. The
// digits read 7 (A left), 2, 5, 8 (B entered, ticked, left), 3, 6 (C entered, ticked). C is ticked
// a second time, so its time is 0.5 after one tick of 0.25, but its event at time 0 does not fire
// again.
TEST_F(GraphStates, AChainIsWalkedInOneTickAndItsEndTickedTwice) {
    Node* states[] = {&Start("A"), &State("B"), &State("C")};
    // Each step appends a digit: 1 to 3 on entry, 4 to 6 in the tick, 7 to 9 on exit.
    for (int i = 0; i < 3; ++i) {
        for (When when : {kStart, kAt, kEnd}) {
            // Shifts the trail by one decimal place before the next line adds the digit, so these
            // two events have to stay in this order.
            Compute(*states[i], when, "Trail", Multiply, 10);
            Compute(*states[i], when, "Trail", Add, static_cast<float>(3 * when + i + 1));
        }
    }
    Lead(*states[0], *states[1], nullptr);
    Lead(*states[1], *states[2], nullptr);
    Create();
    // Clears the digit that entering A wrote during Create.
    Graph().SetData("Trail", 0);
    Tick(0.25f);
    EXPECT_EQ(Graph().GetData<int>("Trail"), 725836);
    EXPECT_EQ(Graph().GetStateTime(), 0.5f);
    EXPECT_EQ(m_character->GetDebugging().mStateHistory.size(), 3u);
}

TEST_F(GraphStates, ACircleOfTransitionsEnds) {
    Node& state = Start("A");
    Compute(state, kEnd, "Exits", Add, 1);
    Lead(state, state, nullptr);
    Create();
    Graph().SetData("Exits", 0);
    Tick(0.1f);
    // The transition back to A has no condition, so only a limit of 255 steps ends the tick.
    EXPECT_EQ(Graph().GetData<int>("Exits"), 255);
}

TEST_F(GraphStates, OuterGlobalsComeFirstAndInnerOnesHideThemByName) {
    // States with this flag are not left by global transitions. Without it, a state reached by one
    // could be left again in the same tick.
    const char* alone = "Ignore Global Transitions";
    Node& group = Top().Add("group", "Group State");
    Lead(Start("Outside", alone), group, "Enter");
    Diagram& inside = m_graph.Open(group, "State Graph");
    Node& inner = inside.Add("Root", "Root").Connect(State(inside, "Inner"));
    Node &outerGlobals = Top().Add("", "Global Transitions"), &innerGlobals = inside.Add("", "Global Transitions");
    Lead(Top(), outerGlobals, State("Outer", alone), "A");
    // Shares the name "same" with an inner global transition, which therefore replaces it inside
    // the group.
    Lead(Top(), outerGlobals, State("Hidden", alone), "B", 0, "same");
    Lead(inside, innerGlobals, State(inside, "Hiding", alone), "C", 0, "same");
    Lead(inside, inner, State(inside, "Own", alone), "D");
    Node& exit = inside.Add("exit", "Exit Group");
    exit.ConnectUp(State("Left", alone));
    Lead(inside, inner, exit, "E");
    Lead(inside, inner, State(inside, "Nothing", alone, "NULL State"), "F");
    Create();

    // The letters are the conditions that hold. With BDE the inner "same" hides B even though its
    // own condition C does not hold, so D decides. E leaves the group through its exit, and F
    // leads to a NULL State, which is no target.
    constexpr std::pair<std::string_view, const char*> kCases[] = {
        {"", "Inner"}, {"ABCDE", "Outer"}, {"BCDE", "Hiding"}, {"BDE", "Own"}, {"E", "Left"}, {"F", "Inner"}};
    for (const auto& [set, expected] : kCases) {
        // Writes all six each time, so no condition is left over from the case before.
        for (const char* name : {"A", "B", "C", "D", "E", "F"}) Graph().SetData(name, set.find(name) != set.npos);
        Graph().SetData("Enter", true);
        Graph().JumpToIdle();
        Tick(0.1f);
        EXPECT_EQ(StateName(), expected) << set;
    }
}

// Each link here leads nowhere: the group's root reaches an exit that leads back to the group, a
// state is joined without a transition, another belongs to a part, and two blends feed each other.
// Loading and ticking have to end all the same, with A still active.
TEST_F(GraphStates, LinksToTheWrongKindAndInCirclesAreNone) {
    Node &start = Start("A"), &group = Top().Add("group", "Group State");
    Diagram& inside = m_graph.Open(group, "State Graph");
    inside.Add("Root", "Root").Connect(inside.Add("exit", "Exit Group")).ConnectUp(group);
    start.Connect(State("no transition"));
    Lead(start, State(Top(), "of a part", nullptr, "SA State"), nullptr);
    Lead(start, group, nullptr);
    Diagram& clips = m_graph.Open(start, "Animation");
    Node& blend = clips.Add("blend", "Anim Blend");
    blend.Connect(clips.Add("other", "Anim Blend"), 4).Connect(blend, 4);
    blend.Connect(clips.Add("root", "Anim Root"), 4);
    Create();
    Tick(0.1f, 3);
    EXPECT_EQ(StateName(), "A");
}

TEST_F(GraphStates, AJumpThatFindsNoStateChangesNothing) {
    Node& start = Start("A");
    Compute(start, kEnd, "Left", Set, 1);
    Lead(start, State("B"), "Go");
    Create();
    Tick(0.5f);
    // "b" fails because state names, unlike variable names, respect case; "Go" is a variable and
    // not a state.
    for (const char* name : {"Unknown", "b", "Go", static_cast<const char*>(nullptr)}) {
        EXPECT_FALSE(Graph().JumpToState(name));
    }
    // The second argument chooses the part, and this character has none.
    EXPECT_FALSE(Graph().JumpToState("B", 1));
    // Leaving A would have set "Left", so A was not even left and entered again.
    EXPECT_FALSE(Graph().GetData("Left"));
    EXPECT_EQ(Graph().GetStateTime(), 0.5f);
    // A jump needs no transition: "Go" was never set.
    EXPECT_TRUE(Graph().JumpToState("B"));
    EXPECT_TRUE(Graph().GetData("Left"));

    // The request is served in the next tick and then cleared.
    m_character->GetDebugging().mJumpToIdle = true;
    Tick(0.5f);
    EXPECT_EQ(StateName(), "A");
    EXPECT_FALSE(m_character->GetDebugging().mJumpToIdle);
}

// One message runs both triggers in the order in which they were added: 10 - 3 is 7, and 7 * 2 is
// 14. The other order would give 17.
TEST_F(GraphStates, DataTriggersActInTheirOrder) {
    Start("A");
    Node& globals = Top().Add("", "Global Transitions");
    for (auto [operation, value] : {std::pair{Subtract, 3.0f}, {Multiply, 2.0f}}) {
        globals.AddGroup("DataTrigger")
            .Text("Message", "bell")
            .Text("Variable Name", "Count")
            .Enum("Operation", operation)
            .Float("Variable Value", value);
    }
    Create();
    RWS::SendMsg("bell");
    EXPECT_EQ(Graph().GetData<float>("Count"), 6);  // made with 3, whatever the operation
    Graph().SetData("Count", 10);
    RWS::SendMsg("bell");
    EXPECT_EQ(Graph().GetData<float>("Count"), 14);
    Destroy();
    // The graph listens only as long as its character lives, so now nobody takes the message.
    EXPECT_FALSE(RWS::SendMsg("bell"));
}

TEST_F(GraphStates, ARunningMachineKeepsItsGraph) {
    Lead(Start("A"), State("B"), "Go");
    Create();
    const Data bytes = assets::KeskWriter("other", "State Graph").Write();
    KeskWorkspace* other = KeskWorkspace::CreateWorkspace(bytes.data(), nullptr, "other", bytes.size());
    // The machine already runs, so this call must change nothing. The other workspace is released
    // right after it, and the transition to B has to work from the first graph.
    Graph().CreateStateMachine(other, {});
    KeskWorkspace::ReleaseWorkspace(other);
    Graph().SetData("Go", true);
    Tick(0.1f);
    EXPECT_EQ(StateName(), "B");
}

class GraphEvents : public GraphGame {};

// low.anm lasts one second. The ticks cover about 2.3 to 2.4 seconds, which is two whole rounds
// and the start of a third, without reaching its "half" at 2.5. At 7 ticks a second one step
// passes "late", the end and the new start together, and they still have to come once each and in
// order.
TEST_F(GraphEvents, FireAlikeAtEveryStepSize) {
    Node &round = Start("Round"), &once = State("Once"), &mixed = State("Mixed");
    Node* clips[] = {&Play(round, "low.anm", true), &Play(once, "low.anm"), Blend(mixed, {"low.anm", "long.anm"})[0]};
    for (Node* clip : clips) {
        Tell(*clip, "start", kStart);
        Tell(*clip, "half", kAt, 0.5f);
        Tell(*clip, "late", kAt, 0.995f);
        Tell(*clip, "end", kEnd);
    }
    Lead(once, State("After"), "AnimFinished");
    Create();
    const std::string all = "start half late end ";
    for (int rate : {7, 30, 144}) {
        for (const char* state : {"Round", "Once", "Mixed"}) {
            Graph().JumpToState(state);
            // Cut to whole ticks: 7 * 12 / 5 gives 16, or about 2.29 seconds.
            Tick(1.0f / static_cast<float>(rate), rate * 12 / 5);
            EXPECT_EQ(TakeLog(), state[0] == 'O' ? all : all + all + "start ") << state << ' ' << rate;
        }
    }
}

TEST_F(GraphEvents, AStatesEventWaitsForTheTimeBeforeTheStep) {
    Compute(Start("A"), kAt, "Count", Add, 3, 0.5f).Enum("Type If New", 1);
    Create();
    // The state's time is 0.5 after these ticks, but the last one began at 0.25, so the event is
    // not due before the third.
    Tick(0.25f, 2);
    EXPECT_EQ(Graph().FindDataByName("Count"), nullptr);
    Tick(0.25f, 3);
    EXPECT_EQ(Graph().GetData<int>("Count"), 6);  // made with the operand, then added to once
}

// The first message jumps to another state while the events of the old one are still being run.
// What remains of the same clip, of the blend's other clip and of the state itself has to be
// dropped, and the new state gets no time from this tick.
TEST_F(GraphEvents, NoneFiresAfterOneHasLedOutOfTheState) {
    Node &plain = Start("Plain"), &mixed = State("Mixed");
    Play(State("Away"), "high.anm", true);
    const std::vector<Node*> inputs = Blend(mixed, {"low.anm", "long.anm"}, true);
    for (Node* clip : {&Play(plain, "low.anm"), inputs[0]}) {
        Tell(*clip, "jump", kAt);
        Tell(*clip, "same clip", kAt);
    }
    Tell(*inputs[1], "other clip", kAt);
    for (Node* state : {&plain, &mixed}) Compute(*state, kAt, "Ticked", Set, 1);
    Create();
    m_onMessage = [&](RWS::CMsg&) { Graph().JumpToState("Away"); };
    for (const char* state : {"Plain", "Mixed"}) {
        Graph().JumpToState(state);
        Tick(0.1f);
        EXPECT_EQ(TakeLog(), "jump ");
        EXPECT_EQ(Graph().GetStateTime(), 0);
    }
    EXPECT_FALSE(Graph().GetData("Ticked"));
}

TEST_F(GraphEvents, OpenAndCloseAnAttack) {
    Node& state = Start("Strike");
    Node& clip = Play(state, "low.anm");
    Event(state, "Set Attack Type", kStart).Enum("Attack", eAtk_Super).Float("Damage", 4);
    // Without values this puts the attack type back to none when the state is left.
    Event(state, "Set Attack Type", kEnd);
    Event(clip, "Toggle Attack", kAt, 0.2f)
        .Bool("Weapon1 Active", true)
        .Bool("Tail Weapon Active", true)
        .Text("Attack Class", "Swipe");
    Event(clip, "Set Attack Window", kAt, 0.2f).Bool("Open", true);
    Event(clip, "Set Attack Window", kAt, 0.7f);
    State("Hurt");
    Create();
    EXPECT_EQ(m_character->GetCombatDamage(), 4);
    Tick(0.25f, 2);
    EXPECT_EQ(Graph().GetActiveWeapon(), 0x102u);
    EXPECT_STREQ(Graph().GetCurrentAttackClassName(), "Swipe");
    // Overwritten to show that the graph writes the variable again. The third tick takes the clip
    // to 0.75, past the closing at 0.7, but the variable still reads open and only the fourth tick
    // shows it closed.
    Graph().SetData("AttackWindow", false);
    Tick(0.25f);
    EXPECT_TRUE(Graph().GetData("AttackWindow"));  // written on every tick
    Tick(0.25f);
    EXPECT_FALSE(Graph().GetData("AttackWindow"));
    EXPECT_EQ(Graph().GetData<int>("AttackType"), eAtk_Super);
    Graph().JumpToState("Hurt");
    EXPECT_EQ(Graph().GetData<int>("AttackType"), eAtk_None);
}

TEST_F(GraphEvents, ABroadcastCarriesTheCharacterOnlyWhereOneIsExpected) {
    RWS::CEventId withCharacter;
    // Registered with the character's type, so this message carries the character; "plain" is not
    // and carries null.
    RegisterMsg(withCharacter, "who", "CCharacterBehaviour*");
    Node& clip = Play(Start("A"), "low.anm");
    Tell(clip, "who", kStart);
    Tell(clip, "plain", kStart);
    // Neither this event nor the one below reaches the observer, so just two payloads are
    // expected.
    Event(clip, "Send Message Event", kStart).Text("Message Name", "plain").Bool("Owner Only", true);
    Event(clip, "Send Message Event", kStart).Text("Message Name", "plain");  // incomplete
    Create();
    std::vector<void*> payloads;
    m_onMessage = [&](RWS::CMsg& msg) { payloads.push_back(msg.pData); };
    Tick(0.1f);
    EXPECT_EQ(payloads, (std::vector<void*>{m_character, nullptr}));
}

TEST_F(GraphEvents, DiceAndTheSpecialAttackCounterKeepToTheirBounds) {
    Node& state = Start("A");
    // The bounds are given the wrong way round and still mean 1 to 3, both included.
    Compute(state, kStart, "Dice", Randomise, 0).Enum("Type If New", 1).Float("Rand Min", 3).Float("Rand Max", 1);
    Event(state, "Special Attack Action", kStart).Enum("Operation", Add).Float("Variable Value", 1);
    Create();
    unsigned thrown = 0;
    for (int entry = 0; entry < 50; ++entry) {
        Graph().JumpToIdle();
        // One bit for each number thrown. Fifty throws make it very unlikely that one of the three
        // is missed, and any other number would set a bit outside 0b1110.
        thrown |= 1u << Graph().GetData<int>("Dice");
    }
    EXPECT_EQ(thrown, 0b1110u);
    // Every entry adds 1, over fifty in all, but the counter stops at 5.
    EXPECT_EQ(Graph().GetData<float>("SpecialAttackCounter"), 5);
}

TEST_F(GraphEvents, StartOnlyEffectsThatTheCharacterBrings) {
    Node& clip = Play(Start("A"), "low.anm");
    // Only the first names an effect the character has, and its capitals do not matter. The others
    // are an unknown effect, a clip and an empty name.
    for (const char* name : {"PUFF.rws", "unknown.rws", "low.anm", ""}) {
        Event(clip, "Create SFX", kStart).Text("SFX Name", name);
    }
    m_hasEffect = true;
    Create();
    Tick(0.1f, 3);
    EXPECT_EQ(Effects::SFXManager::Instance()->GetNumInstances(), 1u);
    Destroy();
    Frames(2);
}

TEST_F(GraphEvents, OnlyAnAttachedEffectStaysTheCharacters) {
    Event(Play(Start("Left"), "low.anm"), "Create SFX", kStart).Text("SFX Name", "puff.rws");
    Event(Play(State("Worn"), "low.anm"), "Create SFX", kStart).Text("SFX Name", "puff.rws").Bool("Attach", true);
    m_hasEffect = true;
    Create();
    Effects::SFX_instance_callbacks callbacks;
    m_character->GetEffectsCallbacks(callbacks);
    for (const auto& [state, expected] : {std::pair{"Left", 0}, {"Worn", 1}}) {
        Graph().JumpToState(state);
        Tick(0.1f, 3);
        int following = 0;
        // Counts the effects that still belong to this character. The one from "Left" keeps
        // running, as the total of 2 below shows, but it is no longer the character's.
        Effects::SFXManager::Instance()->ForAllOf(callbacks.m_data, [&](Effects::SFX_instance*) { ++following; });
        EXPECT_EQ(following, expected) << state;
    }
    EXPECT_EQ(Effects::SFXManager::Instance()->GetNumInstances(), 2u);
    Destroy();
    Frames(2);
}

TEST_F(GraphEvents, AStateTakesTheBodyAndGivesItBack) {
    Start("A");
    Node& flying = State("Flying", "Full Anim Control");
    Play(flying, "low.anm");
    Event(flying, "Extra Velocity", kAt).Float("Forward Speed", 5);
    Create();
    Physics::CPhysicsCharacterController& body = *m_character->GetPhysicsController();
    Graph().JumpToState("Flying");
    Tick(0.1f, 3);
    EXPECT_TRUE(body.GetFullAnimControl());
    EXPECT_EQ(body.GetLinearVelocity().z, 5);
    Graph().JumpToIdle();
    // Leaving the state is enough to give the body back; no tick is needed.
    EXPECT_FALSE(body.GetFullAnimControl());
}

class GraphPoses : public GraphGame {
protected:
    static constexpr float kClose = 1e-3f;
};

// The hand in low.anm is at 10 plus the clip's time, so it is left at 10.5, and still.anm holds it
// at 40. The pose that was left is frozen while it fades: with 0.1 of 0.25 seconds gone the weight
// is 0.4 and the hand at 22.3.
TEST_F(GraphPoses, AStateBlendsOutOfThePoseThatWasLeft) {
    Node &from = Start("From"), &to = State("To");
    Play(from, "low.anm", true);
    Play(to, "still.anm");
    Lead(from, to, "Go", 0.25f);
    Create();
    Tick(0.25f, 2);
    EXPECT_NEAR(Shown(kHand).y, 10.5f, kClose);
    Graph().SetData("Go", true);
    for (float weight : {0.4f, 0.8f, 1.0f, 1.0f}) {  // the tick with weight 0 is that of the entry
        Tick(0.1f);
        EXPECT_NEAR(Shown(kHand).y, 10.5f + weight * (40 - 10.5f), kClose);
    }
}

TEST_F(GraphPoses, OutlastThePurgeOfAZone) {
    Play(Start("A"), "low.anm");
    Create();
    Tick(0.25f);
    // Turns any assertion raised during the purge into a failure of this test. It is taken off
    // again below so that later tests are not affected.
    RWS::SetAssertObserver([](const char* report) { ADD_FAILURE() << report; });
    Zones().ForceDump();
    RWS::SetAssertObserver(nullptr);
    Tick(0.25f);
    EXPECT_NEAR(Shown(kHand).y, 10.5f, kClose);
}

TEST_F(GraphPoses, ABlendMayFeedABlend) {
    Diagram& inside = m_graph.Open(Start("A"), "Animation");
    Node &outer = inside.Add("outer", "Anim Blend"), &inner = inside.Add("inner", "Anim Blend");
    for (Node* blend : {&outer, &inner}) {
        blend->AddGroup("Variable").Text("Variable1 Name", blend == &outer ? "Outer" : "Inner").Float("Anim2 Value", 1);
    }
    Clip(inside, "low.anm", true).Connect(inner, 0, 0);
    Clip(inside, "high.anm", true).Connect(inner, 0, 1);
    inner.Connect(outer, 4, 0);
    Clip(inside, "long.anm", true).Connect(outer, 0, 1);
    outer.Connect(inside.Add("root", "Anim Root"), 4);
    Create();
    Graph().SetData("Inner", 0.5f);
    Graph().SetData("Outer", 0.5f);
    Tick(0.1f, 2);
    // The inner clips both last a second and are 0.2 in, halfway between 10.2 and 20.2. The outer
    // blend mixes a one-second input with the two-second long.anm, so it runs 0.75 rounds a
    // second: 0.15 of a round puts long.anm at 0.3.
    EXPECT_NEAR(Shown(kHand).y, (15.2f + 30.3f) / 2, kClose);  // the inner one keeps its own time
}

TEST_F(GraphPoses, AnOverrideIsPlayedAtTheCharactersSpeed) {
    Play(Start("A"), "low.anm").AddGroup("Animation Data").Bool("Use Override Animation", true);
    Create();
    m_character->DoAnimationOverride("long.anm");
    m_character->SetAnimationSpeed(2);
    Tick(0.25f, 2);
    // Half a second at double speed is one second of long.anm, which starts at 30. The state's own
    // time is not scaled.
    EXPECT_NEAR(Shown(kHand).y, 31, kClose);
    EXPECT_EQ(Graph().GetStateTime(), 0.5f);
}

TEST_F(GraphPoses, AClipHoldsItsLastFrame) {
    Play(Start("A"), "low.anm");
    Create();
    // The third tick would reach 1.2 and stops at the clip's length of 1.
    for (auto [time, finished] : {std::pair{0.4f, false}, {0.8f, false}, {1.0f, true}, {1.0f, true}}) {
        Tick(0.4f);
        EXPECT_EQ(Graph().GetAnimTime(), time);
        EXPECT_EQ(Graph().GetData("AnimFinished"), finished);
    }
    EXPECT_NEAR(Shown(kHand).y, 11, kClose);
    EXPECT_EQ(Shown(kMotion).z, 0);
    EXPECT_EQ(Shown(kHip).x, 0);
    EXPECT_EQ(Shown(kArm).x, 1);
}

// A clip that cannot be found keeps the state waiting at time 0, whereas an empty name counts as a
// clip that is already over.
TEST_F(GraphPoses, AMissingClipStopsTheStatesTimeAndANamelessOneEndsAtOnce) {
    Play(Start("Missing"), "unknown.anm");
    Play(State("Nameless"), "");
    Create();
    Tick(0.1f, 2);
    EXPECT_EQ(Graph().GetStateTime(), 0);
    EXPECT_FALSE(Graph().GetData("AnimFinished"));
    Graph().JumpToState("Nameless");
    Tick(0.1f);
    EXPECT_TRUE(Graph().GetData("AnimFinished"));
}

// No pose can be shown here, but time has to run on, or a transition on "AnimFinished" would never
// be taken.
TEST_F(GraphPoses, WithoutASkeletonClipsStillEnd) {
    Node &first = Start("A"), &second = State("B");
    Play(first, "low.anm");
    Blend(second, {"low.anm", "long.anm"});
    Lead(first, second, "AnimFinished");
    AddThrowingPart(kTags[kArm], 0.5f);
    m_hasSkeleton = false;
    Create();
    Tick(0.4f, 5);
    EXPECT_EQ(StateName(), "B");
}

TEST_F(GraphPoses, OfDifferentSchemesDoNotMix) {
    Start("A");
    Create();
    const RpHAnimHierarchy* skeleton = m_character->GetAnimHierarchy();
    const BorrowedPose out = CreateInterpolatorFromHierarchy(skeleton),
                       small = CreateInterpolatorFromHierarchy(skeleton);
    const BorrowedPose large = CreateInterpolatorFromHierarchy(skeleton);
    // Gives the two poses different key frame sizes, as if they came from different animation
    // schemes.
    static_cast<RtAnimInterpolator*>(small)->currentInterpKeyFrameSize = sizeof(RpHAnimInterpFrame);
    static_cast<RtAnimInterpolator*>(large)->currentInterpKeyFrameSize = kRpHAnimLargestInterpFrame;
    GetTranslation(large, kHand)->y = 7;
    BlendPoses(out, small, large, 0.5f);
    // The large pose is taken whole instead of half of each, and a direct copy between the two is
    // refused.
    EXPECT_EQ(GetTranslation(out, kHand)->y, 7);
    EXPECT_FALSE(RtAnimInterpolatorCopyFromSub(large, small));
}

// 150 ticks of 0.07 are 10.5 seconds, and the clips move 2 units a second, so the way is 21. A
// clip starts again in the middle of a step many times, and any distance lost or counted twice
// there would add up.
TEST_F(GraphPoses, TheWayOfManyLoopsIsWhole) {
    const char* moves = "Root Motion Extraction";
    Play(Start("Plain", moves), "low.anm", true);
    Blend(State("Mixed", moves), {"low.anm", "high.anm", "low.anm"}, true);
    // No bone has the tag 9999, so no motion can be taken from one and the way is 0.
    for (uint32_t tag : {100, 9999}) {
        Create(tag);
        for (const char* state : {"Plain", "Mixed"}) {
            Graph().JumpToState(state);
            float way = 0;
            for (int tick = 0; tick < 150; ++tick) {
                // Rises from 0 to about 2.1, which crosses all three inputs and goes a little
                // beyond the last.
                Graph().SetData("Mix", static_cast<float>(tick) / 70);
                Tick(0.07f);
                way += Graph().GetCurrentVEDisplacement().z;
            }
            EXPECT_NEAR(way, tag == 100 ? 21 : 0, 0.01f) << state;
        }
    }
}

TEST_F(GraphPoses, BlendsKeepTheirInputsInStep) {
    EXPECT_NEAR(Interpolate(1, 0.25f, 0), 0.2490625f, 1e-6f);
    // The inputs lie gap apart, starting at 0, and mix chooses between neighbours or is held at
    // the first or last one. The speed is mixed too: half of one round a second and half of 0.5
    // give 0.75, so after 0.2 seconds low.anm is at 0.15 and long.anm at 0.3. still.anm adds no
    // speed, so low.anm beside it reaches only 0.1. With gap 0 all inputs share one place, and the
    // last is taken from there on.
    const struct {
        std::initializer_list<const char*> clips;
        float gap, mix, height;  // after 0.2 s
    } cases[] = {
        {{"low.anm", "long.anm"}, 1, 0.5f, (10.15f + 30.3f) / 2},
        {{"low.anm", "long.anm"}, 1, -1, 10.2f},
        {{"low.anm", "high.anm", "long.anm"}, 1, 1.5f, (20.15f + 30.3f) / 2},
        {{"low.anm", "high.anm", "long.anm"}, 1, 5, 30.2f},
        {{"high.anm"}, 1, 3, 20.2f},
        {{"low.anm", "high.anm"}, 0, 0, 20.2f},
        {{"low.anm", "high.anm"}, 0, -0.1f, 10.2f},
        {{"low.anm", "still.anm"}, 1, 0.5f, (10.1f + 40) / 2},
    };
    for (const auto& test : cases) {
        m_graph = {"figure", "State Graph"};
        Blend(Start("A"), test.clips, false, test.gap);
        Create();
        Graph().SetData("Mix", test.mix);
        Tick(0.1f, 2);
        EXPECT_NEAR(Shown(kHand).y, test.height, kClose) << &test - cases;
    }
}

// The part moves the arm and the hand below it, while the hip stays with the body at 40. The tick
// that starts the throw advances it twice, so the clip is at 0.5 and the blend of 0.5 seconds at
// half: (40 + 20.5) / 2. At the clip's end the hand goes back to the body.
TEST_F(GraphPoses, APartTakesItsBonesAndGivesThemBack) {
    Play(Start("A"), "still.anm", true);
    AddThrowingPart(kTags[kArm], 0.5f);
    AddThrowingPart(77, 0.5f);  // no such bone
    Create();
    Tick(0.25f, 2);
    EXPECT_EQ(StateName(2), "INVALID_STATE");
    for (int round = 0; round < 2; ++round) {  // the second begins at the body's pose too, not at the last throw's end
        Graph().SetData("Throw", true);
        for (float height : {(40 + 20.5f) / 2, 20.75f, 21.0f, 21.0f, 40.0f, 40.0f}) {
            Tick(0.25f);
            EXPECT_NEAR(Shown(kHand).y, height, kClose) << round;
            EXPECT_NEAR(Shown(kHip).y, 40, kClose);
        }
    }
}

TEST_F(GraphPoses, EachPartWaitsForItsOwnClip) {
    Play(Start("A"), "still.anm", true);
    AddThrowingPart(kTags[kArm], 0);
    AddThrowingPart(kTags[kHand], 0);
    Create();
    std::string states;
    for (int tick = 0; tick < 8; ++tick) {  // "Throw" goes to the first that rests
        // Set in the first and third tick. The first part uses the variable up, so the second does
        // not start with it; by the third tick the first is still throwing and the second takes
        // it.
        if (tick % 2 == 0 && tick < 4) Graph().SetData("Throw", true);
        Tick(0.25f);
        states += {StateName(1)[0], StateName(2)[0], ' '};
    }
    // One letter for each part, T for throwing and R for resting. Each part returns after four
    // ticks of its own, whatever the other does.
    EXPECT_EQ(states, "TR TR TT TT RT RT RR RR ");
}

TEST_F(GraphPoses, OnlyTheStateThatPlaysASoundStopsIt) {
    // The sound has to be on the disc before Create builds the character.
    putOnDisc("hum.snd", MusicFile("hum"));
    Node& first = Start("A");
    Event(first, "Play Sound", kStart).Text("Sound Event", "hum/hum").Bool("Stop On Exit", true);
    Lead(first, State("B"), "Next");
    AddThrowingPart(kTags[kArm], 0);
    Create();
    const auto hums = [] {
        int channels = 0;
        Audio::System::GetInstance()->GetFMODSystem()->getChannelsPlaying(&channels);
        return channels > 0;
    };
    // Gives the audio system a few frames to act, since the channels are asked and not the graph.
    Frames(5);
    EXPECT_TRUE(hums());
    Graph().SetData("Throw", true);
    Tick(0.25f);
    Frames(5);
    // The part changes its state here, which must not stop a sound that the body's state started.
    EXPECT_TRUE(StateName(1) == "Throw" && hums());
    Graph().SetData("Next", true);
    Tick(0.25f);
    Frames(5);
    EXPECT_FALSE(hums());
}

TEST_F(GraphPoses, ACutscenesClipPlaysInAStateWithoutOne) {
    Start("IGCState");
    Play(State("Walk", "Root Motion Extraction"), "low.anm", true);
    Create();
    m_character->SetAnim(m_character->GetAnimationID("long.anm"), Animation::E_PlayOnce, false, false, false, false);
    Tick(0.25f, 2);
    EXPECT_NEAR(Shown(kHand).y, 30.5f, kClose);
    m_character->Stop();
    Graph().JumpToState("Walk");
    Tick(0.25f);
    // The first tick in "Walk" still shows the cutscene's last pose, but its movement already
    // counts in full: 0.25 seconds at 2 units a second.
    EXPECT_NEAR(Shown(kHand).y, 30.5f, kClose);
    EXPECT_NEAR(Graph().GetCurrentVEDisplacement().z, 0.5f, kClose);
}

class DamagedGraphs : public GraphGame {
protected:
    // Small, but with every kind of node and of link.
    Data WriteGraph() {
        Node &idle = Start("I"), &run = State("R", "Root Motion Extraction"), &group = Top().Add("G", "Group State");
        Tell(Play(idle, "low.anm"), "m", kAt, 0.2f);
        Blend(run, {"low.anm", "long.anm"}, true);
        Diagram& inside = m_graph.Open(group, "State Graph");
        Node& exit = inside.Add("X", "Exit Group");
        exit.ConnectUp(idle);
        Lead(inside, inside.Add("", "Root").Connect(State(inside, "S")), exit, nullptr);
        Lead(idle, run, "AnimFinished", 0.2f);
        Node& globals = Top().Add("", "Global Transitions");
        // The message from the idle clip sets "Throw", so the part gets to run as well.
        globals.AddGroup("DataTrigger").Text("Message", "m").Text("Variable Name", "Throw").Float("Variable Value", 1);
        Lead(run, group, "Go");
        AddThrowingPart(kTags[kArm], 0.1f);
        return m_graph.Write();
    }
};

TEST_F(DamagedGraphs, CutAtAnyByteIsRefused) {
    const Data whole = WriteGraph();
    for (unsigned size = 0; size < whole.size(); ++size) {
        // A vector of its own with exactly size bytes, so reading past the end leaves the memory
        // block instead of finding the rest of the graph.
        const Data cut(whole.begin(), whole.begin() + size);
        ASSERT_EQ(KeskWorkspace::CreateWorkspace(cut.data(), nullptr, "cut", size), nullptr) << size;
    }
}

// Nothing is checked about what an altered graph does, only that it is refused or can be loaded,
// ticked and torn down.
TEST_F(DamagedGraphs, WithAnyByteChangedRunOrAreRefused) {
    const Data whole = WriteGraph();
    size_t ran = 0;
    for (size_t place = 0; place < whole.size(); ++place) {
        for (uint8_t change : {0x01, 0x03, 0xC0}) {
            Data damaged = whole;
            damaged[place] ^= change;
            KeskWorkspace* sound = KeskWorkspace::CreateWorkspace(damaged.data(), nullptr, "damaged", damaged.size());
            // Also called with null when the bytes were refused. Create loads the same bytes again
            // for the character.
            KeskWorkspace::ReleaseWorkspace(sound);
            if (!sound) continue;
            Create(damaged, kTags[kMotion]);
            for (int tick = 0; tick < 16; ++tick) {
                Graph().SetData("Mix", 0.5f);
                // Set late, when the idle clip has had time to end and lead to the blend, so the
                // group and its exit are tried last.
                Graph().SetData("Go", tick == 12);
                Tick(0.2f);
            }
            ++ran;
        }
    }
    // Three changes are tried for each byte, so over a third must have run. Otherwise a loader
    // that refuses nearly everything would pass without its graphs being played.
    EXPECT_GT(ran, whole.size());
}

}  // namespace
