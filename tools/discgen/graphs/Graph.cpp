/*
 * Fills in what a state graph leaves unsaid and answers questions about it. The constructor reads
 * the source, completes the graph and then checks it, so the check also sees the added events.
 * States lie in one flat list, with the graph itself at index 0, and refer to each other by index.
 * The questions about sounds, effects, weapons and messages run over the pointers that
 * GetAllEvents gathers from states and their clips.
 */
#include "tools/discgen/graphs/Graph.h"

#include <algorithm>

#include "tools/discgen/entities/Wiring.h"

namespace discgen {

Graph::Graph(const Statement& source, const PoseLibrary& poses, const std::set<std::string>& variables) {
    Read(source, poses);
    Complete();
    Check(variables);
}

bool Graph::Condition::HoldsFor(float current) const {
    // The answers stand in the order of Test, which is the index: a new test needs its place in
    // both.
    const bool answers[] = {current == value, current != value, current > value,
                            current < value,  current >= value, current <= value};
    return answers[test];
}

bool Graph::Transition::Asks(std::string_view variable) const {
    return std::ranges::count(conditions, variable, &Condition::variable) > 0;
}

// The pointers lead into the vectors of the state and its clips, and are void once an event is
// inserted there.
std::vector<const GraphEvent*> Graph::State::GetAllEvents() const {
    std::vector<const GraphEvent*> all;
    for (const GraphEvent& event : events) all.push_back(&event);
    for (const Played& played : clips) {
        for (const GraphEvent& event : played.events) all.push_back(&event);
    }
    return all;
}

std::vector<const GraphEvent*> Graph::GetAllEvents() const {
    std::vector<const GraphEvent*> all;
    for (const State& state : m_states) std::ranges::copy(state.GetAllEvents(), std::back_inserter(all));
    return all;
}

int Graph::Find(const std::string& name, const Place& user) const {
    // The graph's own entry is skipped, but the index still counts from it, so a result is 1 or
    // more.
    const auto found = std::ranges::find(m_states.begin() + 1, m_states.end(), name, &State::name);
    if (found == m_states.end()) throw SourceError(user, "the graph has no state \"" + name + "\"");
    return static_cast<int>(found - m_states.begin());
}

int Graph::FindEntered(const Transition& transition) const {
    int state = Find(transition.target, transition.place);
    while (m_states[state].kind != State::kPlain) state = m_states[state].start;
    return state;
}

// A part runs by itself: nothing leads into it or out of it.
bool Graph::IsWithin(int state, int outer) const {
    // Climbs through the parents. Stopping at the graph keeps its parent, -1, from being used as
    // an index, and stopping at a part makes a state in it count as outside the graph. A state is
    // within itself.
    while (state != outer && m_states[state].kind != State::kGraph && m_states[state].kind != State::kPart) {
        state = m_states[state].parent;
    }
    return state == outer;
}

std::vector<std::string> Graph::GetResources() const {
    std::set<std::string> resources;
    for (const State& state : m_states) {
        for (const Played& played : state.clips) {
            if (played.clip) resources.insert(played.name + ".anm");
        }
    }
    for (const GraphEvent* event : GetAllEvents()) resources.insert(event->properties.GetText("SFX Name"));
    // Events without an effect needn't be sorted out above: their empty name goes here.
    resources.erase("");
    return {resources.begin(), resources.end()};
}

std::map<std::string, Place> Graph::GetSounds() const {
    std::map<std::string, Place> sounds;
    for (const GraphEvent* event : GetAllEvents())
        sounds.emplace(event->properties.GetText("Sound Event"), event->place);
    sounds.erase("");
    return sounds;
}

// An event counts if it has at least one weapon switched on; a bare "strike" doesn't.
bool Graph::Strikes() const { return std::ranges::any_of(GetAllEvents(), &GraphEvent::GetWeapons); }

bool Graph::Throws() const {
    return std::ranges::any_of(GetAllEvents(), [](const GraphEvent* event) {
        return event->Is(kThrowEvent) || event->GetMessage() == "ThrowProjectile";
    });
}

void Graph::Wire(Wiring& wiring) const {
    for (const GraphEvent* event : GetAllEvents()) wiring.Send(event->GetMessage(), event->place);
    for (const Trigger& trigger : m_triggers) wiring.Hear(trigger.message, trigger.action.place);
}

// What every graph would have to say, and would fail in silence without.
void Graph::Complete() {
    // Added events are read from words like those of a file, and so pass the same checks. Those
    // for the start go before the others and those for the end behind them. Read doesn't know the
    // moment, so it is set afterwards.
    const auto add = [&](std::vector<GraphEvent>& events, GraphEvent::When when, GraphEvent::Host host,
                         const Statement& statement) {
        Words words(statement, 0);
        events
            .insert(when == GraphEvent::kEnd ? events.end() : events.begin(),
                    GraphEvent::Read(statement, words, host, *m_skeleton))
            ->when = when;
    };
    const auto addToState = [&](State& state, GraphEvent::When when, std::vector<std::string> words) {
        add(state.events, when, GraphEvent::kOnState, {state.place, std::move(words), {}});
    };
    for (State& state : m_states) {
        for (const Transition& transition : state.transitions) {
            State& target = m_states[FindEntered(transition)];
            // A start event that sets the request, to whatever value, counts as taking it back. So
            // does one added here for an earlier transition, which keeps two transitions "on
            // DoJump" into JUMP from adding "set DoJump no" twice.
            const auto takesBack = [&](const GraphEvent& event) {
                return event.when == GraphEvent::kStart && event.Sets(transition.request);
            };
            if (transition.request.empty() || std::ranges::any_of(target.events, takesBack)) continue;
            addToState(target, GraphEvent::kStart, {"set", transition.request, "no"});
        }
    }
    for (State& state : m_states) {
        if (state.kind != State::kPlain) continue;
        // Gathers the events anew for each question, since the insertions below can move them.
        const auto has = [&](const auto& test) { return std::ranges::any_of(state.GetAllEvents(), test); };
        if (has([](const GraphEvent* event) { return event->Is(kAttackTypeEvent); })) {
            addToState(state, GraphEvent::kEnd, {"attack", "none"});
            // A "strike" that names no weapon goes ahead of the clip's own events, so that the
            // clip starts with none and its own strikes still count.
            for (Played& played : state.clips)
                add(played.events, GraphEvent::kStart, GraphEvent::kOnClip, {state.place, {"strike"}, {}});
        }
        if (has([](const GraphEvent* event) { return event->Is(kWindowEvent); })) {
            addToState(state, GraphEvent::kEnd, {"set", "AttackWindow", "no"});
        }
        // The program writes it once a tick, behind the graph: a state just entered would see the time of the last.
        if (!state.isInPart) addToState(state, GraphEvent::kStart, {"set", "StateTime", "0"});
        // One clip of a blend is enough. A clip that objects name is unknown here and can't ask
        // for this.
        if (std::ranges::any_of(state.clips,
                                [](const Played& played) { return played.clip && played.clip->MovesRoot(); })) {
            state.properties.Set("Root Motion Extraction", PropertyField::kFlag, 1);
        }
    }
}

}  // namespace discgen
