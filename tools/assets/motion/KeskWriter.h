// Writes the graphs of characters and of the AI (resource type "QGB").
//
//     KeskWriter graph("hero", "State Graph");
//     KeskWriter::Node& idle = graph.Root().Add("IDLE", "State");
//     idle.AddGroup("State Properties").Bool("Disable Turning", true);
//     graph.Root().Add("Root", "Root").Connect(idle);
//     KeskWriter::Diagram& clips = graph.Open(idle, "Animation");
//     clips.Add("idle", "Animation").Connect(clips.Add("Anim Root", "Anim Root"));
//
// References stay valid as long as the writer. The game reads a value of the wrong type as missing.
#pragma once

#include <deque>
#include <string>

#include "tools/assets/Bytes.h"

namespace assets {

class KeskWriter {
public:
    class Group {
    public:
        explicit Group(std::string_view type) : m_type(type) {}
        Group& Int(std::string_view name, int32_t value);
        Group& Float(std::string_view name, float value);
        Group& Bool(std::string_view name, bool value);
        Group& Text(std::string_view name, std::string_view value);
        Group& Enum(std::string_view name, int32_t value);

    private:
        friend KeskWriter;
        Bytes& Begin(std::string_view name, int32_t type);
        std::string m_type;
        int32_t m_count = 0;
        Bytes m_properties;
    };

    // It has anchor 0, and as many more as its connections name.
    class Node {
    public:
        Group& AddGroup(std::string_view type) { return m_groups.emplace_back(type); }  // the type is its name too
        // To a node of the same diagram; writes both ends, and returns the target.
        Node& Connect(Node& target, int anchor = 0, int targetAnchor = 0);
        // From an uplink to a node of the diagram above.
        void ConnectUp(Node& target, int uplink = 0, int targetAnchor = 0);

    private:
        friend KeskWriter;
        struct Anchor {
            std::vector<std::pair<int32_t, int32_t>> incoming, outgoing;  // node and anchor
        };
        static Anchor& Reach(std::vector<Anchor>& anchors, int index);
        std::string m_name, m_type;
        int32_t m_diagram = 0, m_index = 0, m_subDiagram = -1;
        std::vector<Anchor> m_anchors = std::vector<Anchor>(1), m_uplinks;
        std::deque<Group> m_groups;
    };

    class Diagram {
    public:
        Node& Add(std::string_view name, std::string_view type);

    private:
        friend KeskWriter;
        std::string m_name, m_schema;
        int32_t m_index = 0, m_parentDiagram = -1, m_parentNode = -1;
        std::deque<Node> m_nodes;
    };

    KeskWriter(std::string_view name, std::string_view schema) { AddDiagram(name, schema); }
    Diagram& Root() { return m_diagrams.front(); }
    Diagram& Open(Node& node, std::string_view schema);  // a new diagram inside the node, under its name

    std::vector<uint8_t> Write() const;  // the whole resource

private:
    Diagram& AddDiagram(std::string_view name, std::string_view schema);
    static void WriteNode(Bytes& bytes, const Node& node);

    std::deque<Diagram> m_diagrams;
};

}  // namespace assets
