/*
 * Turns a "mind" statement into the bytes of an "AI Behaviour" graph file, and notes which
 * messages it sends and hears. The block is gone through twice: state lines first become nodes,
 * then every line is read and its words become groups of properties and transitions between those
 * nodes. Words are looked up in tables, and a word's place in its table is the number that is
 * written. Variables asked in conditions are gathered on the way and compared at the end with
 * those that are written. The code relies on Fail and Refuse not returning.
 */
#include "tools/discgen/graphs/Mind.h"

#include <algorithm>
#include <map>
#include <optional>
#include <span>
#include <utility>

#include "tools/assets/motion/KeskWriter.h"
#include "tools/discgen/entities/Wiring.h"
#include "tools/discgen/source/Words.h"

namespace discgen {

namespace {

// clang-format off
constexpr std::string_view kPlainEvents[] = {
    "Idle", "FollowPlayer", "MoveToTarget", "MoveFromTarget", "MoveToCustomTarget", "MoveFromCustomTarget",
    "MoveToWaypoint", "MoveToSpawnpoint", "MoveToPressurePad", "DoWaypointActions", "ClearWaypoint",
    "SelectNextWaypoint", "EscapeHazard", "AcquireAttackSlot", "ReleaseAttackSlot", "DoAttack", "DoAttackSuper",
    "DoAttackProjectile", "ClearAttackProjectile", "DoTaunt", "RespotToSpawnPoint", "IgnoreTarget"};
// With degrees a second or "snap", if the character's own rate won't do.
constexpr std::string_view kFacingEvents[] = {"FacePressurePadDir", "FaceWaypointDir", "FaceSpawnpointDir", "FaceTarget"};
// And: "EnableHazardTraversal yes", "SendMessage NAME" to all or with "to_itself", "UpdateHealth 1" a second or "at_once".

// As files number them.
constexpr std::string_view kMindStatuses[] = {
    "HasAttackSlot", "IsAttacking", "IsHitNormal", "IsHitKnockdown", "IsDying", "IsDead", "HasNewAttacker",
    "AttackedByPlayer", "HasTarget", "IsAttackWindowOpen", "IsAttackRequested", "IsInvincible", "HasWaypoint",
    "AtWaypoint", "FacingWaypointDir", "WaypointComplete", "HasPressurePad", "AtPressurePad", "OnHazard",
    "IsDoingJumpToMe", "AtSpawnpoint", "FacingSpawnpointDir", "CanShoot", "TargetLineOfSight", "IsStuck",
    "TargetOnSameMesh", "IsJumping"};
// The empty entry holds number 0, so "set" is written as 1 and "chance" as 10.
constexpr std::string_view kMindActions[] = {
    "", "set", "add", "add_per_second", "subtract", "subtract_per_second", "multiply", "at_least", "at_most",
    "randomise", "chance"};
// Written by position too: "StateTime" is 0, "Timer1" is 2 and "Timer8" is 9.
constexpr std::string_view kMindTimers[] = {
    "StateTime", "SequenceTime", "Timer1", "Timer2", "Timer3", "Timer4", "Timer5", "Timer6", "Timer7", "Timer8"};
// "==" and "!=" must stay 0 and 1, because ReadCondition writes these numbers as kEqual and
// kUnequal without looking them up.
constexpr std::string_view kMindSigns[] = {"==", "!=", ">", "<", ">=", "<="};
// "itself" must stay 1, the number that TakeSource gives when no source is named.
constexpr std::string_view kMindSources[] = {"", "itself", "target", "attacker", "player"};
// These take 0 to 4. ReadMeasure writes 5 for a distance given as a number, so another name here
// would need that to move.
constexpr std::string_view kMindRanges[] = {"targeting", "melee", "shoot", "guard_min", "guard_max"};
// clang-format on

// The number of the next word, if it is one of these.
std::optional<int> TakeOneOf(Words& words, std::span<const std::string_view> choices) {
    // Without a match the word must still be there for the next reader: ReadLines tries an action
    // first and then reads the same word as an event.
    for (int number = 0; number < std::ssize(choices); ++number) {
        if (words.Takes(choices[number])) return number;
    }
    return {};
}

// Refuse has to leave by an exception, or the empty optional would be dereferenced.
int TakeNeeded(Words& words, std::span<const std::string_view> choices) {
    const std::optional<int> number = TakeOneOf(words, choices);
    if (!number) words.Refuse();
    return *number;
}

// "IsAttacking of target" gives 2; without "of" the result is 1, the character itself.
int TakeSource(Words& words) {
    constexpr int kItself = 1;
    return words.Takes("of") ? TakeNeeded(words, kMindSources) : kItself;
}

}  // namespace

// Lives only while Mind's constructor runs. It builds the graph in its own m_file, but puts
// messages straight into the lists of the mind. States are kept as pointers to nodes in m_file, so
// these nodes must stay where they are while others are added.
class Mind::Writer {
public:
    Writer(Mind& mind, const Statement& source, const std::set<std::string>& variables)
        : m_mind(mind), m_file(Words(source).Text("a name"), "AI Behaviour"), m_written(variables) {
        // All states get their nodes first, so that "to Chase" or "in Round Chase" may stand above
        // "state Chase".
        for (const Statement& statement : source.block) {
            if (statement.Head() == "state") AddState(statement);
        }
        // The root is connected to the start state alone; without one nothing would lead from it
        // into the graph.
        if (!m_hasStart) source.Fail("no state in it is the \"start\"");
        for (const Statement& statement : source.block) Read(statement);
        // This has to wait until all is read, for a variable may be asked above the line that sets
        // it. m_written began with the names handed in, so those need no line here.
        for (const auto& [variable, place] : m_asked) {
            if (!m_written.contains(variable))
                throw SourceError(place, "\"" + variable + "\" is no status, and nobody writes it");
        }
    }
    std::vector<uint8_t> Write() const { return m_file.Write(); }

private:
    using Node = assets::KeskWriter::Node;
    using Group = assets::KeskWriter::Group;

    // The words behind the name are optional, but their order is fixed: "start", "passes",
    // "alone".
    void AddState(const Statement& statement) {
        constexpr int kAllTransitions = 0, kDirectTransitions = 2;
        Words words(statement);
        const std::string& name = words.Text("a name");
        Node& node = m_file.Root().Add(name, "State");
        if (!m_states.emplace(name, &node).second) statement.Fail("\"" + name + "\" is there twice");
        if (words.Takes("start")) {
            // The exchange sets the flag and tells whether it was set before, so the second
            // "start" fails and the first does not.
            if (std::exchange(m_hasStart, true)) statement.Fail("another state is the start");
            m_root.Connect(node);
        }
        Group& settings = node.AddGroup("State Settings").Bool("Pass Through State", words.Takes("passes"));
        // "alone" writes 2, which keeps the transitions of "always" out of this state; otherwise 0
        // is written and all count.
        settings.Enum("Transitions Considered", words.Takes("alone") ? kDirectTransitions : kAllTransitions);
        words.End();
    }

    Node& TakeState(const Statement& line, Words& words) const {
        const std::string& name = words.Text("a state");
        const auto found = m_states.find(name);
        if (found == m_states.end()) line.Fail("there is no state \"" + name + "\"");
        return *found->second;
    }

    // The second pass. A "state" line returns before the check for leftover words, since "start",
    // "passes" and "alone" still stand unread behind its name; AddState has dealt with them.
    void Read(const Statement& statement) {
        Words words(statement);
        const std::string& head = statement.Head();
        if (head == "state") return ReadLines(statement, TakeState(statement, words));
        // The block is read anew for each state named, so each gets groups and transitions of its
        // own. A message sent in it is noted once for each state.
        if (head == "in") {
            while (!words.IsFinished()) ReadLines(statement, TakeState(statement, words));
        } else if (head == "always") {
            for (const Statement& line : statement.block) ReadTransition(line, m_always);
        } else if (head == "variable") {
            ReadOperands(words, m_root.AddGroup("VariableSetup"));
        } else if (head == "hears") {
            const std::string& message = words.Text("a message");
            // The place is kept with the name, so that Wire can pass on where the message stands.
            m_mind.m_heard.push_back({message, statement.place});
            Group& trigger = m_always.AddGroup("DataTrigger").Text("Message", message);
            // In "hears alarm set Alarmed 1" the action is 1, and ReadOperands takes "Alarmed" and
            // 1.
            ReadOperands(words, trigger.Enum("Action", TakeNeeded(words, kMindActions)));
        } else {
            statement.Fail("a mind has no \"" + head + "\"");
        }
        words.End();
    }

    // The prefix "global." stays part of the name and also sets the flag.
    static Group& NameVariable(Group& group, const std::string& name) {
        return group.Text("Variable", name).Bool("Global", name.starts_with("global."));
    }

    // Every caller changes the variable it names, so the name counts as written here, be it by
    // "variable", by "hears" or by an action such as "add".
    void ReadOperands(Words& words, Group& group) {
        const std::string& name = words.Text("a variable");
        m_written.insert(name);
        NameVariable(group, name).Float("Value", words.Real());
    }

    void ReadLines(const Statement& source, Node& state) {
        for (const Statement& line : source.block) {
            if (line.Head() == "to") {
                ReadTransition(line, state);
                continue;
            }
            // Reading starts with word 0, because the head of such a line is itself the action or
            // the event.
            Words words(line, 0);
            if (const std::optional<int> action = TakeOneOf(words, kMindActions)) {
                ReadAction(*action, words, state);
            } else {
                ReadEvent(line, words, state);
            }
            words.End();
        }
    }

    // Timers are tried before variables: "add Timer1 5" becomes a TimerAction with action 2 and
    // timer 2, and "Timer1" is not noted as a variable.
    void ReadAction(int action, Words& words, Node& state) {
        const std::optional<int> timer = TakeOneOf(words, kMindTimers);
        Group& group = state.AddGroup(timer ? "TimerAction" : "VariableAction").Enum("Action", action);
        if (timer) {
            group.Enum("Timer", *timer).Float("Value", words.Real());
        } else {
            ReadOperands(words, group);
        }
        // The actions "per_second" set this by themselves. The word "every_tick" isn't taken
        // behind them then, and is left over for the check at the end of the line.
        group.Bool("EveryTick", kMindActions[action].ends_with("per_second") || words.Takes("every_tick"));
    }

    // The name of the event is also the type of its group. The group is added before the name is
    // checked; an unknown one gets to the last branch, which fails.
    void ReadEvent(const Statement& line, Words& words, Node& state) {
        constexpr std::string_view kNoOrYes[] = {"no", "yes"};
        const std::string& type = words.Text("an event");
        Group& group = state.AddGroup(type);
        if (std::ranges::count(kFacingEvents, type)) {
            group.Text("TurnRate", words.IsNumber() ? words.Text("a rate") : "");
            group.Bool("Snap", words.Takes("snap"));
        } else if (type == "EnableHazardTraversal") {
            // The position in kNoOrYes serves as the truth value: "no" is 0, "yes" is 1.
            group.Bool("Enable", TakeNeeded(words, kNoOrYes));
        } else if (type == "SendMessage") {
            // Noted for Wire even when "to_itself" follows, which only sets OwnerOnly in the
            // group.
            m_mind.m_sent.push_back({words.Text("a message"), line.place});
            group.Text("MessageId", m_mind.m_sent.back().name).Bool("OwnerOnly", words.Takes("to_itself"));
        } else if (type == "UpdateHealth") {
            group.Float("HealthChange", words.Real());
            group.Bool("Instant", words.Takes("at_once"));
        } else if (!std::ranges::count(kPlainEvents, type)) {
            line.Fail("there is no event \"" + type + "\"");
        }
    }

    // Each has a name of its own: a global transition is hidden by any other that is called like it.
    void ReadTransition(const Statement& line, Node& from) {
        // This matters for lines in "always"; ReadLines hands over none but "to" lines.
        if (line.Head() != "to") line.Fail("a transition begins with \"to\"");
        Words words(line);
        Node& target = TakeState(line, words);
        // The count runs through the whole mind, so two ways to one state differ: "1 to Chase" and
        // "2 to Chase".
        Node& node = m_file.Root().Add(std::to_string(++m_numTransitions) + " to " + line.words[1], "Transition");
        from.Connect(node).Connect(target);
        node.AddGroup("Transition Settings").Bool("Invert Transition", false).Bool("Queue Transition", false);
        // Without "if" the transition gets no condition. Each "and" adds a group to the same node;
        // an "or" takes a second "to" line.
        for (bool more = words.Takes("if"); more; more = words.Takes("and")) ReadCondition(line, words, node);
        words.End();
    }

    // Tries a status, then "IsBlocked", then the measures, and takes whatever is left for a
    // variable. A misspelt status therefore shows up at the end as a variable that nobody writes.
    void ReadCondition(const Statement& line, Words& words, Node& transition) {
        constexpr int kEqual = 0, kUnequal = 1;
        // There is no common way to write "not": a status is compared with 0 instead of 1,
        // "IsBlocked" has a flag, and a variable must equal 0. Behind "not" the measures aren't
        // tried at all.
        const bool negated = words.Takes("not");
        if (const std::optional<int> status = TakeOneOf(words, kMindStatuses)) {
            Group& group = transition.AddGroup("CheckStatus").Enum("Status", *status).Enum("Comparison", kEqual);
            // "not AtWaypoint 1.5 of target" writes the value 0, the modifier 1.5 and the source
            // 2.
            group.Int("Value", !negated).Float("Modifier", words.IsNumber() ? words.Real() : 0);
            group.Enum("Source", TakeSource(words));
        } else if (words.Takes("IsBlocked")) {
            transition.AddGroup("IsBlocked").Bool("Negate", negated);
        } else if (negated || !ReadMeasure(words, transition)) {
            const std::string& name = words.Text("a condition");
            m_asked.emplace(name, line.place);
            // "Alarmed" alone means unequal to 0, "not Alarmed" equal to 0, and "Patience >= 3"
            // writes sign 4 and value 3. Behind "not" no sign is read, so a comparison there is
            // left over and refused.
            const std::optional<int> sign = negated ? kEqual : TakeOneOf(words, kMindSigns);
            Group& group = NameVariable(transition.AddGroup("VariableCondition"), name);
            group.Enum("Comparison", sign.value_or(kUnequal)).Float("Value", sign && !negated ? words.Real() : 0);
        }
    }

    // False when the next word begins no such condition.
    static bool ReadMeasure(Words& words, Node& transition) {
        constexpr std::string_view kRangeTests[] = {"TargetInRange", "TargetNotInRange"};
        // kSpecified is the number after the last of kMindRanges and says that "Range" holds the
        // distance.
        constexpr int kSpecified = 5, kMostEnemies = 1000;
        if (const std::optional<int> test = TakeOneOf(words, kRangeTests)) {
            const std::optional<int> range = TakeOneOf(words, kMindRanges);
            Group& group = transition.AddGroup(kRangeTests[*test]).Enum("TargetRange", range.value_or(kSpecified));
            // "TargetInRange melee" writes range 1 and distance 0; "TargetNotInRange 6 of player"
            // writes range 5, distance 6 and source 4.
            group.Float("Range", range ? 0 : words.Real());
            group.Enum("Source", TakeSource(words));
        } else if (words.Takes("IsFacingTarget")) {
            transition.AddGroup("IsFacingTarget").Float("Tolerance", words.Real());
        } else if (words.Takes("NumEnemies")) {
            Group& group = transition.AddGroup("CheckSituation").Enum("Comparison", TakeNeeded(words, kMindSigns));
            group.Enum("Situation", 0).Int("Value", words.Int(0, kMostEnemies));
        } else if (const std::optional<int> timer = TakeOneOf(words, kMindTimers)) {
            // In "StateTime > 2" the timer has been taken by now, so the sign is next: timer 0,
            // comparison 2, value 2.
            Group& group = transition.AddGroup("TimerCondition").Enum("Comparison", TakeNeeded(words, kMindSigns));
            group.Enum("Timer", *timer).Float("Value", words.Real());
        } else {
            // No word may have been taken up to here, since ReadCondition goes on to read the same
            // one as a variable.
            return false;
        }
        return true;
    }

    Mind& m_mind;
    // Must stand before m_root and m_always, which are made from it: members are initialised in
    // the order of their declaration.
    assets::KeskWriter m_file;
    Node& m_root = m_file.Root().Add("Root", "Root");
    Node& m_always = m_file.Root().Add("Global Transitions", "Global Transitions");
    std::map<std::string, Node*> m_states;
    bool m_hasStart = false;
    int m_numTransitions = 0;
    std::set<std::string> m_written;
    // Holds the first place that asks for each variable, as emplace keeps what is there.
    std::map<std::string, Place> m_asked;
};

// The writer may fill m_sent and m_heard already, since members exist before the constructor's
// body runs.
Mind::Mind(const Statement& source, const std::set<std::string>& variables) {
    m_file = Writer(*this, source, variables).Write();
}

void Mind::Wire(Wiring& wiring) const {
    for (const auto& [name, place] : m_sent) wiring.Send(name, place);
    for (const auto& [name, place] : m_heard) wiring.Hear(name, place);
}

}  // namespace discgen
