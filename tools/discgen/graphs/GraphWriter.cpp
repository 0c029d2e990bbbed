// From the states of a graph to the diagrams and nodes of its file.
#include <algorithm>

#include "tools/discgen/graphs/Graph.h"

namespace discgen {

// Turns the states into nodes in two rounds: first a node for each state and a diagram for each
// that has states in it, then the transitions, which may lead to nodes further down. Both are kept
// by the index of the state. The graph itself, index 0, has no node, and its diagram is the root
// of the file.
class Graph::Writer {
public:
    explicit Writer(const Graph& graph)
        : m_graph(graph),
          m_states(graph.m_states),
          m_file(m_states[0].name, "State Graph"),
          m_nodes(m_states.size()),
          m_diagrams(m_states.size(), &m_file.Root()) {}

    std::vector<uint8_t> Write() {
        // The rising order matters: a state is added to the diagram of its parent, which has a
        // lower index and so is open already.
        for (int index = 1; index < std::ssize(m_states); ++index) AddNode(index);
        for (int index = 0; index < std::ssize(m_states); ++index) {
            const State& state = m_states[index];
            if (state.kind == State::kPlain) {
                // The transitions of a plain state lie beside it, in the diagram of its parent;
                // those of the graph, a group or a part lie inside its own.
                AddTransitions(state, *m_nodes[index], state.parent);
                continue;
            }
            m_diagrams[index]->Add("Root", TypeIn(state, "Root")).Connect(*m_nodes[state.start]);
            Node& always = m_diagrams[index]->Add("Global Transitions", TypeIn(state, "Global Transitions"));
            AddTransitions(state, always, index);
            if (index == 0) AddTriggers(always);
        }
        return m_file.Write();
    }

private:
    using Node = assets::KeskWriter::Node;
    using Diagram = assets::KeskWriter::Diagram;

    static std::string TypeIn(const State& state, const std::string& type) {
        return state.isInPart ? "SA " + type : type;
    }

    void AddNode(int index) {
        const State& state = m_states[index];
        const std::string type = state.kind == State::kPart    ? "Part"
                                 : state.kind == State::kGroup ? "Group State"
                                                               : TypeIn(state, "State");
        Node& node = *(m_nodes[index] = &m_diagrams[state.parent]->Add(state.name, type));
        if (state.kind == State::kPlain) {
            state.properties.AddTo(node);
            AddEvents(node, state.events);
            if (!state.clips.empty()) AddClips(state, m_file.Open(node, "Animation"));
            return;
        }
        if (state.kind == State::kPart) node.AddGroup("Sub Anim Settings").Int("Root Bone Tag", state.boneTag);
        // Replaces the root that this entry began with, so that the states inside land in the new
        // diagram.
        m_diagrams[index] = &m_file.Open(node, state.isInPart ? "Sub Anim State Graph" : "State Graph");
    }

    // The game fires them in the order of the file, and some again on every tick.
    static void AddEvents(Node& node, std::vector<GraphEvent> events) {
        constexpr float kEarly = 0.01f;  // frames: steps that add up to a whole frame may fall short of it by rounding
        // Stable, so events of the same moment and frame keep the order in which they were
        // written. The list is a copy, so the graph stays as it was read.
        std::ranges::stable_sort(events, {},
                                 [](const GraphEvent& event) { return std::pair(event.when, event.frame); });
        for (GraphEvent& event : events) {
            event.properties.Set("When", PropertyField::kChoice, static_cast<float>(event.when));
            // Frame 12 is written as 11.99 frames, in seconds; frame 0 would fall below zero and
            // is held at 0.
            event.properties.Set("Time", PropertyField::kReal, std::max(event.frame - kEarly, 0.0f) / kFramesPerSecond);
            event.properties.AddTo(node);
        }
    }

    static Node& AddClip(const State& state, const Played& played, Diagram& diagram) {
        Node& node = diagram.Add(played.name, state.isInPart ? "Sub Anim" : "Animation");
        // A null clip is an override: it goes out with an empty name, not looping and with the
        // flag set.
        node.AddGroup(state.isInPart ? "Sub Anim Data" : "Animation Data")
            .Text("Anim Name", played.clip ? played.name + ".anm" : "")
            .Bool("Anim Looping", played.clip && played.clip->Loops())
            .Bool("Use Override Animation", !played.clip);
        AddEvents(node, played.events);
        return node;
    }

    static void AddClips(const State& state, Diagram& diagram) {
        constexpr int kBlendOutput = 4;
        Node& root = diagram.Add("Root", state.isInPart ? "Sub Anim Root" : "Anim Root");
        if (state.blendVariable.empty()) {
            AddClip(state, state.clips[0], diagram).Connect(root);
            return;
        }
        Node& blend = diagram.Add(state.blendVariable, "Anim Blend");
        auto& settings = blend.AddGroup("Variable")
                             .Text("Variable1 Name", state.blendVariable)
                             .Bool("Force Always Sync", state.syncs);
        for (int input = 0; input < std::ssize(state.clips); ++input) {
            // The names of the values count from 1, the inputs from 0: the first clip has "Anim1
            // Value" and input 0.
            settings.Float("Anim" + std::to_string(input + 1) + " Value", state.clips[input].value);
            AddClip(state, state.clips[input], diagram).Connect(blend, 0, input);
        }
        blend.Connect(root, kBlendOutput);
    }

    // Each has a name of its own: a global transition is hidden by any other that is called like it.
    void AddTransitions(const State& state, Node& from, int outer) {
        int number = 0;
        for (const Transition& transition : state.transitions) {
            // If the second transition of Idle leads to Jump, it is "Idle 2 to Jump"; the number
            // keeps apart two with the same target. The "all of " keeps the graph's own apart from
            // those of a state called like the graph.
            const std::string name = (state.kind == State::kPlain ? "" : "all of ") + state.name + " " +
                                     std::to_string(++number) + " to " + transition.target;
            Node& node = from.Connect(m_diagrams[outer]->Add(name, TypeIn(state, "Transition")));
            node.AddGroup("Blend Type").Float("Transition Time", transition.seconds);
            for (const Condition& condition : transition.conditions) {
                node.AddGroup("Expression")
                    .Text("Variable Name", condition.variable)
                    .Enum("Condition", condition.test)
                    .Float("Value", condition.value);
            }
            node.Connect(WayTo(m_graph.Find(transition.target, transition.place), outer));
        }
    }

    // The node among those in `outer` that leads to the target.
    Node& WayTo(int target, int outer) {
        // Each level on the way out gets an exit: from a state two groups deep to one in the graph
        // itself, an exit in the inner group leads to one in the outer group, and that to the
        // target. The climb relies on the target's parent enclosing `outer`, as
        // Rules::CheckTransition demands.
        if (m_states[target].parent == outer) return *m_nodes[target];
        Node& exit = m_diagrams[outer]->Add("Exit", "Exit Group");
        exit.ConnectUp(WayTo(target, m_states[outer].parent));
        return exit;
    }

    void AddTriggers(Node& node) const {
        for (const auto& [message, action] : m_graph.m_triggers) {
            const Properties& properties = action.properties;
            // ReadTrigger lets through only actions that change a variable, so these properties
            // say all of it; the action's moment and frame are not written.
            node.AddGroup("DataTrigger")
                .Text("Message", message)
                .Text("Variable Name", properties.GetText("Variable Name"))
                .Float("Variable Value", properties.GetNumber("Variable Value"))
                .Enum("Operation", static_cast<int32_t>(properties.GetNumber("Operation")));
        }
    }

    // Members are initialised in this order, and it matters: m_file takes its name from m_states,
    // and m_diagrams points into m_file.
    const Graph& m_graph;
    const std::vector<State>& m_states;
    assets::KeskWriter m_file;
    std::vector<Node*> m_nodes;        // of each state
    std::vector<Diagram*> m_diagrams;  // of each that has states in it
};

std::vector<uint8_t> Graph::Write() const { return Writer(*this).Write(); }

}  // namespace discgen
