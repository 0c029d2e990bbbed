// What the game would take without a word, and then hang, hit for ever or never die.
#include <algorithm>

#include "tools/discgen/graphs/Graph.h"

namespace discgen {

// Checks a graph that is fully read and throws at the first broken rule, with the place to blame.
// The variables are gathered first, because the later checks of names rely on that list. The walk
// to "Destroy" comes last, when the targets of all transitions have been checked.
class Graph::Rules {
public:
    Rules(const Graph& graph, const std::set<std::string>& variables)
        : m_graph(graph), m_states(graph.m_states), m_known(variables) {}

    void Check() {
        AddOwnVariables();
        for (int index = 0; index < std::ssize(m_states); ++index) {
            const State& state = m_states[index];
            for (const Transition& transition : state.transitions) CheckTransition(index, transition);
            for (const GraphEvent* event : state.GetAllEvents()) CheckEvent(state, *event);
            if (!state.blendVariable.empty()) CheckKnown(state.blendVariable, state.place);
            const bool isJumpedTo = state.name == "IDLE" || state.name == "Death" || state.name == "IGCState";
            Require(!isJumpedTo || state.parent == 0, state.place,
                    "the program looks for this state outside of groups and parts");
        }
        std::set<int> seen;
        Require(ReachesDestroy(m_states[0].start, seen), m_states[0].place,
                "no state that can be reached sets \"Destroy\"");
    }

private:
    static void Require(bool holds, const Place& place, const std::string& otherwise) {
        if (!holds) throw SourceError(place, otherwise);
    }

    void AddOwnVariables() {
        constexpr size_t kMostOwn = 60, kLongestName = 31;
        // Taken before anything is added, so the difference counts only new names: with 20
        // variables of the program the set may grow to 80. Setting a variable twice, or one of the
        // program's, uses up no room.
        const size_t ofProgram = m_known.size();
        std::vector<const GraphEvent*> events = m_graph.GetAllEvents();
        // Messages write variables too, so one that only a message sets counts as known.
        for (const Trigger& trigger : m_graph.m_triggers) events.push_back(&trigger.action);
        for (const GraphEvent* event : events) {
            if (!event->Is(kVariableEvent)) continue;
            const std::string name = event->properties.GetText("Variable Name");
            m_known.insert(name);
            Require(name.size() <= kLongestName, event->place, "the name is longer than 31 characters");
            Require(m_known.size() - ofProgram <= kMostOwn, event->place,
                    "a graph has room for 60 variables of its own");
        }
    }

    void CheckKnown(const std::string& variable, const Place& place) const {
        Require(m_known.contains(variable), place, "nobody writes the variable \"" + variable + "\"");
    }

    void CheckTransition(int from, const Transition& transition) const {
        const State& state = m_states[from];
        // The target must stand on a level that encloses the origin: beside it, further out or,
        // for a transition of a group, directly inside. Writer::WayTo only climbs outwards, so it
        // would find no way into another group.
        const int target = m_graph.Find(transition.target, transition.place), entered = m_graph.FindEntered(transition);
        Require(m_states[target].kind != State::kPart && m_graph.IsWithin(from, m_states[target].parent),
                transition.place, "\"" + transition.target + "\" can't be reached from here");
        for (const Condition& condition : transition.conditions) CheckKnown(condition.variable, transition.place);
        if (state.kind != State::kPlain) {
            // A transition of a group or of the graph goes on applying while one of its inner
            // states is active. If it enters such a state, its conditions could still hold there,
            // so that state must be alone or break one of them as it starts.
            const bool comesAgain = m_graph.IsWithin(entered, from) && !m_states[entered].IsAlone();
            Require(
                !comesAgain || TakesBack(m_states[entered], transition), transition.place,
                "it would be taken for ever: \"" + transition.target + "\" must be alone or take the condition back");
        } else if (transition.Asks(state.isInPart ? "SubAnimFinished" : "AnimFinished")) {
            // Exactly one clip that doesn't loop: a blend or a state without clips is refused. An
            // override passes, as its clip isn't known here.
            const bool ends = state.clips.size() == 1 && !(state.clips[0].clip && state.clips[0].clip->Loops());
            Require(ends, transition.place, "what the state plays never finishes");
        }
    }

    // One broken condition is enough, as all have to hold: for "Combo > 2", an event at the start
    // that sets Combo to 0 will do.
    static bool TakesBack(const State& state, const Transition& transition) {
        return std::ranges::any_of(state.events, [&](const GraphEvent& event) {
            return event.when == GraphEvent::kStart &&
                   std::ranges::any_of(transition.conditions, [&](const Condition& condition) {
                       return event.Sets(condition.variable) &&
                              !condition.HoldsFor(event.properties.GetNumber("Variable Value"));
                   });
        });
    }

    void CheckEvent(const State& state, const GraphEvent& event) const {
        const auto number = [&](const char* property) { return event.properties.GetNumber(property); };
        const std::string variable = event.properties.GetText("Variable Name");
        if (!variable.empty()) CheckKnown(variable, event.place);
        if (event.GetWeapons()) {
            // Weapons are bits: an event with 101 on a skeleton with 011 leaves 100 and is
            // refused.
            Require(!(event.GetWeapons() & ~m_graph.m_skeleton->GetWeapons()), event.place,
                    "the skeleton has no capsule for this weapon");
            const auto attacks = [](const GraphEvent* other) { return other->properties.GetNumber("Attack") != 0; };
            Require(std::ranges::any_of(state.GetAllEvents(), attacks), event.place,
                    "a strike hits nobody unless its state says \"attack\"");
        } else if (event.Is(kSpawnEvent)) {
            // It has to be the only condition, because a second one could keep the state past its
            // end and let the event fire again.
            const auto leaves = [](const Transition& way) {
                return way.conditions.size() == 1 && way.Asks("AnimFinished");
            };
            Require(event.when == GraphEvent::kEnd && std::ranges::any_of(state.transitions, leaves), event.place,
                    "it would spawn on every tick: put it at the \"end\", and leave the state if \"AnimFinished\"");
        } else if (event.Is(kAreaEvent)) {
            // MaxRadius may be no smaller than Radius, nor than 1: Radius 3 with MaxRadius 2
            // fails, Radius 0.5 with MaxRadius 1 passes.
            const bool hurts = number("Damage") > 0 && number("HitEnemies") + number("HitPlayers") > 0;
            Require(hurts && number("MaxRadius") >= std::max(number("Radius"), 1.0f) && number("LifeTime") > 0.1f,
                    event.place,
                    "an area hurts enemies or players, reaches a metre or more and lasts longer than 0.1 seconds");
        }
    }

    // Follows transitions whatever their conditions, and from a state that isn't alone also those
    // of the groups around it. The set `seen` ends circles and is shared by all branches, so a
    // state that led nowhere isn't tried again.
    bool ReachesDestroy(int index, std::set<int>& seen) const {
        if (!seen.insert(index).second) return false;
        const State& state = m_states[index];
        for (const GraphEvent* event : state.GetAllEvents()) {
            if (event->Sets("Destroy") && event->properties.GetNumber("Variable Value") != 0) return true;
        }
        for (const Transition& transition : state.transitions) {
            if (ReachesDestroy(m_graph.FindEntered(transition), seen)) return true;
        }
        return state.parent >= 0 && !state.IsAlone() && ReachesDestroy(state.parent, seen);
    }

    const Graph& m_graph;
    const std::vector<State>& m_states;
    // A copy, so that one graph's own variables don't get into the set that the library passes to
    // every graph.
    std::set<std::string> m_known;  // variables
};

void Graph::Check(const std::set<std::string>& variables) const { Rules(*this, variables).Check(); }

}  // namespace discgen
