/*
 * Builds a tree of diagrams in memory and turns it into bytes only in Write. Nodes and diagrams
 * refer to each other by their index in the deque that holds them, given out as they are added, so
 * nothing may be removed or reordered afterwards. Property values take another path: each setter
 * encodes its value at once into the buffer of its group and counts it, and WriteNode copies that
 * buffer behind the count.
 */
#include "tools/assets/motion/KeskWriter.h"

#include "tools/assets/StreamWriter.h"

namespace assets {

namespace {

enum KeskType : int32_t { kKeskInt = 0, kKeskFloat = 1, kKeskBoolean = 5, kKeskText = 6, kKeskEnum = 7 };

// The length goes first, seven bits to a byte from the lowest up, and a set top bit says that
// another byte follows. A text of 200 bytes starts with C8 01; one below 128 needs a single byte,
// and an empty one is just a zero.
Bytes& PutKeskText(Bytes& bytes, std::string_view text) {
    size_t length = text.size();
    for (; length >= 0x80; length >>= 7) bytes.U8(static_cast<uint8_t>(length | 0x80));
    return bytes.U8(static_cast<uint8_t>(length)).Raw(text.data(), text.size());
}

}  // namespace

// Nothing in the bytes tells how long a value is, so the caller must put exactly one value of this
// type right behind.
Bytes& KeskWriter::Group::Begin(std::string_view name, int32_t type) {
    ++m_count;
    return PutKeskText(m_properties, name).I32(type);
}

KeskWriter::Group& KeskWriter::Group::Int(std::string_view name, int32_t value) {
    Begin(name, kKeskInt).I32(value);
    return *this;
}

KeskWriter::Group& KeskWriter::Group::Float(std::string_view name, float value) {
    Begin(name, kKeskFloat).Real(value);
    return *this;
}

KeskWriter::Group& KeskWriter::Group::Bool(std::string_view name, bool value) {
    Begin(name, kKeskBoolean).U8(value);
    return *this;
}

KeskWriter::Group& KeskWriter::Group::Text(std::string_view name, std::string_view value) {
    PutKeskText(Begin(name, kKeskText), value);
    return *this;
}

KeskWriter::Group& KeskWriter::Group::Enum(std::string_view name, int32_t value) {
    Begin(name, kKeskEnum).I32(value);
    return *this;
}

// Fills gaps with anchors that have no connections: index 2 on a list of one makes it three long.
// The resize may move the anchors, so a reference holds only until the next call for the same
// list.
KeskWriter::Node::Anchor& KeskWriter::Node::Reach(std::vector<Anchor>& anchors, int index) {
    if (static_cast<size_t>(index) >= anchors.size()) anchors.resize(index + 1);
    return anchors[index];
}

KeskWriter::Node& KeskWriter::Node::Connect(Node& target, int anchor, int targetAnchor) {
    // Each line is done with its reference before the next call of Reach, so a node can also be
    // connected to itself.
    Reach(m_anchors, anchor).outgoing.emplace_back(target.m_index, targetAnchor);
    Reach(target.m_anchors, targetAnchor).incoming.emplace_back(m_index, anchor);
    return target;
}

// The target can't name the way back: its connections count in its own diagram.
void KeskWriter::Node::ConnectUp(Node& target, int uplink, int targetAnchor) {
    Reach(m_uplinks, uplink).outgoing.emplace_back(target.m_index, targetAnchor);
    // Only makes sure that the anchor exists, since the uplink now names it by number.
    Reach(target.m_anchors, targetAnchor);
}

KeskWriter::Node& KeskWriter::Diagram::Add(std::string_view name, std::string_view type) {
    // A deque leaves its elements where they are when it grows at the end, which keeps the
    // references handed out earlier valid.
    Node& node = m_nodes.emplace_back();
    node.m_name = name;
    node.m_type = type;
    node.m_diagram = m_index;
    node.m_index = static_cast<int32_t>(m_nodes.size()) - 1;
    return node;
}

KeskWriter::Diagram& KeskWriter::AddDiagram(std::string_view name, std::string_view schema) {
    Diagram& diagram = m_diagrams.emplace_back();
    diagram.m_name = name;
    diagram.m_schema = schema;
    diagram.m_index = static_cast<int32_t>(m_diagrams.size()) - 1;
    return diagram;
}

// Links both ways by index: the diagram learns its parent diagram and node, and the node learns
// its diagram. The root keeps -1 for both parents.
KeskWriter::Diagram& KeskWriter::Open(Node& node, std::string_view schema) {
    Diagram& diagram = AddDiagram(node.m_name, schema);
    diagram.m_parentDiagram = node.m_diagram;
    diagram.m_parentNode = node.m_index;
    node.m_subDiagram = diagram.m_index;
    return diagram;
}

void KeskWriter::WriteNode(Bytes& bytes, const Node& node) {
    constexpr int32_t kNoDownlink = -1;
    PutKeskText(PutKeskText(bytes, node.m_name), node.m_type);
    for (const auto* anchors : {&node.m_anchors, &node.m_uplinks}) {
        bytes.U32(static_cast<uint32_t>(anchors->size()));
        for (const Node::Anchor& anchor : *anchors) {
            PutKeskText(bytes, "").I32(kNoDownlink);
            // Incoming connections come before outgoing ones. For an uplink the first list is
            // always empty, because ConnectUp fills only the outgoing one.
            for (const auto* connections : {&anchor.incoming, &anchor.outgoing}) {
                bytes.U32(static_cast<uint32_t>(connections->size()));
                for (const auto& [farNode, farAnchor] : *connections) bytes.I32(farNode).I32(farAnchor);
            }
        }
    }
    bytes.U32(static_cast<uint32_t>(node.m_groups.size()));
    for (const Group& group : node.m_groups) {
        PutKeskText(PutKeskText(bytes, group.m_type), group.m_type).I32(group.m_count).Append(group.m_properties);
    }
    // Stays -1 for a node that was never opened.
    bytes.I32(node.m_subDiagram);
}

std::vector<uint8_t> KeskWriter::Write() const {
    constexpr int32_t kMajorVersion = 1, kMinorVersion = 0, kSchemaVersion = 1;
    Bytes bytes;
    bytes.Raw("KESKBD", 6).I32(kMajorVersion).I32(kMinorVersion).U32(static_cast<uint32_t>(m_diagrams.size()));
    for (const Diagram& diagram : m_diagrams) {
        PutKeskText(PutKeskText(bytes, diagram.m_name), diagram.m_schema).I32(kSchemaVersion);
        bytes.I32(diagram.m_parentDiagram).I32(diagram.m_parentNode).U32(static_cast<uint32_t>(diagram.m_nodes.size()));
        for (const Node& node : diagram.m_nodes) WriteNode(bytes, node);
    }
    return WrapResource(bytes);
}

}  // namespace assets
