#include "libs/FBXml/FileImage.h"

#include <algorithm>
#include <cstring>
#include <pugixml.hpp>

#include "game/misc/ByteOrder.h"
#include "libs/FBXml/FBXML.h"

namespace FbXML::FileImage {

namespace {

// Walks the nodes once, from the first to the last: a link may only confirm where the next one lies.
class ImageReader {
public:
    ImageReader(std::span<const uint8_t> image, size_t nodesEnd)
        : m_image(image), m_nodesEnd(nodesEnd), m_stringBudget(image.size() * kMaxGrowth) {}

    const char* ReadRoot(pugi::xml_document& document) {
        Node root;
        if (!Next(root) || root.type != OT_RootElement || kSibling.Get(root.header)) return "the image has no root";
        if (const char* fault = ReadElement(root, document, 1)) return fault;
        return m_position == m_nodesEnd ? nullptr : "nodes of the image belong to no element";
    }

private:
    static constexpr size_t kMaxGrowth = 256;  // shared strings are copied for each use

    struct Node {
        size_t offset;
        uint32_t header, type;
        const char *name, *value;
    };

    const char* String(size_t wordOffset) {
        const size_t offset = GetLE32(&m_image[wordOffset]);
        if (offset < m_nodesEnd || offset >= m_image.size()) return nullptr;
        const auto* text = reinterpret_cast<const char*>(&m_image[offset]);
        const size_t room = std::min(m_image.size() - offset, m_stringBudget);
        const size_t length = strnlen(text, room);
        m_stringBudget -= length;
        return length < room ? text : nullptr;
    }

    bool Next(Node& node) {
        if (m_nodesEnd - m_position < sTypeSizeTable[OT_Element]) return false;
        node.offset = m_position;
        node.header = GetLE32(&m_image[m_position]);
        node.type = kType.Get(node.header);
        if (m_nodesEnd - m_position < sTypeSizeTable[node.type]) return false;
        if (kPreviousType.Get(node.header) != m_previousType) return false;
        m_previousType = node.type;
        m_position += sTypeSizeTable[node.type];
        node.name = String(node.offset + kNameOffset);
        node.value = node.type == OT_Attribute ? String(node.offset + kValueOffset) : "";
        return node.name && *node.name && node.value;
    }

    const char* ReadElement(const Node& node, pugi::xml_node parent, int depth) {
        if (depth > kMaxDepth) return "elements are nested too deeply";
        pugi::xml_node element = parent.append_child(node.name);
        const uint32_t promised = node.header & (kHasText.Make(1) | kChildCount.Make(~0u) | kAttributeCount.Make(~0u));
        uint32_t attributes = 0, children = 0, texts = 0;
        for (bool more = promised != 0; more;) {
            Node inner;
            if (!Next(inner)) return "a node of the image is damaged";
            if (inner.type == OT_Attribute && !children && !texts) {
                element.append_attribute(inner.name).set_value(inner.value);
                ++attributes;
            } else if (inner.type == OT_Element && !texts) {
                if (const char* fault = ReadElement(inner, element, depth + 1)) return fault;
                ++children;
            } else if (inner.type == OT_ElementData && !texts++) {
                element.append_child(pugi::node_pcdata).set_value(inner.name);
            } else {
                return "a node of the image is out of place";
            }
            const size_t distance = kSibling.Get(inner.header) * sizeof(uint32_t);
            more = distance != 0;
            if (more && inner.offset + distance != m_position) return "a link of the image misses its node";
        }
        const uint32_t found = kHasText.Make(texts) | kChildCount.Make(children) | kAttributeCount.Make(attributes);
        return found == promised ? nullptr : "an element of the image miscounts its content";
    }

    std::span<const uint8_t> m_image;
    size_t m_nodesEnd, m_stringBudget;
    size_t m_position = 0;
    uint32_t m_previousType = 0;
};

}  // namespace

const char* Read(std::span<const uint8_t> image, pugi::xml_document& document) {
    if (image.size() < sTypeSizeTable[OT_RootElement]) return "the image is cut short";
    if (std::memcmp(&image[kTagOffset], kTag, 4) != 0) return "the image holds another program's addresses";
    const size_t size = GetLE32(&image[kSizeOffset]), nodesEnd = GetLE32(&image[kNodesEndOffset]);
    if (size > image.size() || nodesEnd > size) return "the image is cut short";
    return ImageReader(image.first(size), nodesEnd).ReadRoot(document);
}

}  // namespace FbXML::FileImage
