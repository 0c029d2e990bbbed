// From the statements of a graph to its states.
#include <algorithm>
#include <utility>

#include "tools/discgen/graphs/Graph.h"

namespace discgen {

// Fills the graph in one pass, with the states in one flat vector: index 0 is the graph itself,
// and each state is pushed before the states inside it, so a parent has a lower index than its
// children. Writer counts on that order. Targets of transitions stay names here, since they may
// stand further down; Rules and Writer look them up later.
class Graph::Reader {
public:
    Reader(Graph& graph, const PoseLibrary& poses) : m_graph(graph), m_states(graph.m_states), m_poses(poses) {}

    void Read(const Statement& source) {
        // Comes before the states, because bones of parts, properties, clips and events are all
        // read against the skeleton.
        m_graph.m_skeleton = FindSkeleton(source.block);
        if (!m_graph.m_skeleton) source.Fail("the graph plays no clip");
        m_states.push_back({source.place, Words(source).Text("a name"), State::kGraph});
        ReadStates(source, 0);
    }

private:
    // That of the first clip.
    const Skeleton* FindSkeleton(const std::vector<Statement>& statements) const {
        for (const Statement& line : statements) {
            if (line.Head() == "play" && !Words(line).Takes("override")) {
                return &m_poses.FindClip(Words(line).Text("a clip"), line).GetSkeleton();
            }
            if (const Skeleton* skeleton = FindSkeleton(line.block)) return skeleton;
        }
        return nullptr;
    }

    void ReadStates(const Statement& source, int outer) {
        for (const Statement& statement : source.block) {
            Words words(statement);
            const std::string& head = statement.Head();
            if (head == "state" || head == "group" || head == "part") {
                AddState(statement, words, outer);
            } else if (head == "in") {
                // The block is read afresh for each state named, so each gets its own copy of the
                // lines. Only states already read are in m_states, so they have to stand above
                // this line. ReadLines adds no state, which keeps the reference into the vector
                // good.
                while (!words.IsFinished())
                    ReadLines(statement, m_states[m_graph.Find(words.Text("a state"), statement.place)]);
            } else if (head == "always") {
                for (const Statement& line : statement.block)
                    m_states[outer].transitions.push_back(ReadTransition(line));
            } else if (head == "hears") {
                ReadTrigger(statement, words);
            } else {
                statement.Fail("a graph has no \"" + head + "\"");
            }
            words.End();
        }
        // Asked after the whole block, since any state in it may be the start. A group without
        // states fails here too.
        if (m_states[outer].start < 0) source.Fail("no state in it is the \"start\"");
    }

    void AddState(const Statement& statement, Words& words, int outer) {
        const int index = static_cast<int>(m_states.size());
        const Skeleton& skeleton = *m_graph.m_skeleton;
        State state{statement.place, words.Text("a name"), State::kPlain, outer, m_states[outer].isInPart};
        // Transitions name a state without its group, so names are unique in the whole graph. The
        // graph's own entry is left out, so a state may be called like the graph.
        if (std::ranges::count(m_states.begin() + 1, m_states.end(), state.name, &State::name)) {
            statement.Fail("\"" + state.name + "\" is there twice");
        }
        if (statement.Head() == "part") {
            if (outer != 0) statement.Fail("a part stands in the graph itself");
            if (!words.Takes("bone")) words.Refuse();
            state.boneTag = skeleton.GetBones()[skeleton.FindBone(words.Text("a bone"), statement)].tag;
            state.kind = State::kPart;
            state.isInPart = true;
        } else if (statement.Head() == "group") {
            if (state.isInPart) statement.Fail("a part has no groups");
            state.kind = State::kGroup;
        } else {
            // The exchange sets the new start and returns the old one: the first "start" gets a
            // negative number back and passes, a second gets the index of the first and fails.
            if (words.Takes("start") && std::exchange(m_states[outer].start, index) >= 0)
                statement.Fail("another state is the start");
            if (state.isInPart) words.End();
            state.properties = ReadStateProperties(statement, words, skeleton);
            ReadLines(statement, state);
        }
        // The state goes in before its inner states are read, because they look up their outer
        // state by index and write its start. That start is set in the vector, not in this local
        // copy.
        m_states.push_back(state);
        if (state.kind != State::kPlain) ReadStates(statement, index);
    }

    void ReadLines(const Statement& source, State& state) const {
        if (state.kind != State::kPlain) source.Fail("\"" + state.name + "\" has states in it, and is none");
        const GraphEvent::Host host = state.isInPart ? GraphEvent::kOnPartState : GraphEvent::kOnState;
        for (const Statement& line : source.block) {
            if (line.Head() == "to") {
                state.transitions.push_back(ReadTransition(line));
            } else if (line.Head() == "play" || line.Head() == "blend") {
                ReadClips(line, state);
            } else if (line.Head() == "during") {
                // Short for two events: "during DoJump" is read as "enter set DoJump yes" and
                // "leave set DoJump no".
                for (Words words(line); !words.IsFinished();) {
                    const std::string& variable = words.Text("a variable");
                    state.events.push_back(ReadEvent({line.place, {"enter", "set", variable, "yes"}, {}}, host));
                    state.events.push_back(ReadEvent({line.place, {"leave", "set", variable, "no"}, {}}, host));
                }
            } else {
                state.events.push_back(ReadEvent(line, host));
            }
        }
    }

    void ReadClips(const Statement& line, State& state) const {
        constexpr size_t kMostInputs = 4;
        // Holds over all calls for the state, so a "play" from an "in" line can't join one from
        // the state itself.
        if (!state.clips.empty()) line.Fail("the state plays something already");
        Words words(line);
        if (line.Head() == "play") {
            state.clips.push_back(ReadPlayed(line, words, state));
        } else {
            if (state.isInPart) line.Fail("a part doesn't blend");
            if (line.block.size() < 2 || line.block.size() > kMostInputs) line.Fail("a blend has two to four clips");
            state.blendVariable = words.Text("a variable");
            state.syncs = words.Takes("sync");
            for (const Statement& input : line.block) {
                // From word 0 on, as an input has no keyword in front: "walk 2" is the clip and
                // its value.
                Words inputWords(input, 0);
                Played played = ReadPlayed(input, inputWords, state);
                played.value = inputWords.Real();
                inputWords.End();
                // Strictly: 0, 2, 5 passes, but 0, 2, 2 fails at the third.
                if (!state.clips.empty() && played.value <= state.clips.back().value)
                    input.Fail("the values of a blend must rise");
                state.clips.push_back(std::move(played));
            }
        }
        words.End();
    }

    // With "override" the clip stays null and the name empty. The check of the length below, the
    // one of looping in Rules and Writer::AddClip all test for that null.
    Played ReadPlayed(const Statement& line, Words& words, const State& state) const {
        Played played;
        if (!words.Takes("override")) {
            played.name = words.Text("a clip");
            played.clip = &m_poses.FindClip(played.name, line);
            if (&played.clip->GetSkeleton() != m_graph.m_skeleton)
                line.Fail("the clip is of another skeleton than the first");
        }
        for (const Statement& event : line.block) {
            played.events.push_back(ReadEvent(event, state.isInPart ? GraphEvent::kOnPartClip : GraphEvent::kOnClip));
            // The last frame itself is allowed: a clip of length 30 takes "at 30" but not "at 31".
            if (played.clip && played.events.back().frame > static_cast<float>(played.clip->GetLength())) {
                event.Fail("the clip is over by then");
            }
        }
        return played;
    }

    // Reads the moment, then leaves the rest of the line to GraphEvent::Read. The host decides
    // which words are allowed: "enter", "leave" and "at" for a state, "end" and "at" for a clip.
    GraphEvent ReadEvent(const Statement& line, GraphEvent::Host host) const {
        const bool isOfClip = host == GraphEvent::kOnClip || host == GraphEvent::kOnPartClip;
        Words words(line, 0);
        GraphEvent::When when = GraphEvent::kTimed;
        float frame = 0;
        if (words.Takes(isOfClip ? "end" : "leave")) {
            when = GraphEvent::kEnd;
        } else if (!isOfClip && words.Takes("enter")) {
            when = GraphEvent::kStart;
        } else if (words.Takes("at")) {
            frame = words.Real();
        } else {
            line.Fail((isOfClip ? "a clip has no \"" : "a state has no \"") + line.Head() + "\"");
        }
        GraphEvent event = GraphEvent::Read(line, words, host, *m_graph.m_skeleton);
        event.when = when;
        event.frame = frame;
        return event;
    }

    void ReadTrigger(const Statement& statement, Words& words) {
        const std::string& message = words.Text("a message");
        // Looks ahead in a copy, so that the word is still unread for GraphEvent::Read.
        if (Words(words).Takes("randomise")) statement.Fail("a message doesn't randomise");
        const GraphEvent action = GraphEvent::Read(statement, words, GraphEvent::kOnState, *m_graph.m_skeleton);
        if (!action.Is(kVariableEvent)) statement.Fail("a message can only change a variable");
        m_graph.m_triggers.push_back({message, action});
    }

    static Transition ReadTransition(const Statement& line) {
        if (line.Head() != "to") line.Fail("a transition begins with \"to\"");
        Words words(line);
        Transition transition{line.place, words.Text("a state"), words.Real()};
        // The variable behind "on" becomes the first condition too, in the same form as a bare "if
        // DoJump". So "on DoJump if Landed and Speed > 2" ends up as three conditions, in this
        // order.
        if (words.Takes("on")) {
            transition.request = words.Text("a variable");
            transition.conditions.push_back({transition.request});
        }
        for (bool more = words.Takes("if"); more; more = words.Takes("and"))
            transition.conditions.push_back(ReadCondition(words));
        words.End();
        return transition;
    }

    static Condition ReadCondition(Words& words) {
        // In the order of Condition::Test, since the position is cast to it and Writer puts that
        // number in the file: ">=" is 4.
        constexpr const char* kTests[] = {"==", "!=", ">", "<", ">=", "<="};
        if (words.Takes("not")) return {words.Text("a variable"), Condition::kEqual};
        const std::string& variable = words.Text("a variable");
        const auto test = std::ranges::find_if(kTests, [&](const char* sign) { return words.Takes(sign); });
        if (test == std::end(kTests)) return {variable};
        return {variable, static_cast<Condition::Test>(test - kTests), words.Real()};
    }

    Graph& m_graph;
    std::vector<State>& m_states;
    const PoseLibrary& m_poses;
};

void Graph::Read(const Statement& source, const PoseLibrary& poses) { Reader(*this, poses).Read(source); }

}  // namespace discgen
