/*
 * Flattens an element tree into a row of nodes, followed by a pool of the strings they name. A
 * first pass over the tree adds nodes and strings and fixes the size of the node part; only then
 * can Write turn places in the pool into offsets in the image. Limits that are exceeded on the way
 * clear m_fits, and the result is dropped. The state is never reset, so each document needs a
 * writer of its own.
 */
#include "tools/assets/XmlImage.h"

#include "libs/FBXml/FileImage.h"
#include "tools/assets/Bytes.h"

namespace assets {

namespace {

class XmlImageWriter {
public:
    std::optional<std::vector<uint8_t>> Write(const XmlElement& root) {
        AddElement(root, FbXML::OT_RootElement);
        if (!m_fits) return std::nullopt;
        // Rounded up as Pad does it below: a pool of 10 bytes takes 12. The root has to tell the
        // full size before the pool is written.
        const auto poolSize = static_cast<uint32_t>((m_pool.size() + 3) / 4 * 4);
        Bytes image;
        for (const Node& node : m_nodes) {
            image.U32(node.header).U32(m_size + node.name);
            if (node.type == FbXML::OT_Attribute) image.U32(m_size + node.value);
            // The root alone goes on with the tag, the size of the whole image and the start of
            // the pool.
            if (node.type == FbXML::OT_RootElement)
                image.Raw(FbXML::FileImage::kTag, 4).U32(m_size + poolSize).U32(m_size);
        }
        return image.Raw(m_pool.data(), m_pool.size()).Pad(4).Take();
    }

private:
    struct Node {
        FbXML::E_ObjectType type;
        uint32_t offset, header;
        uint32_t name, value;  // in the pool
    };

    uint32_t RefString(const std::string& text) {
        const std::string withEnd = text + '\0';
        // The search includes the final zero, so a match always ends where a stored string ends.
        // Equal strings are shared, and so are endings: after "LeftDoor", "Door" is found at 4 and
        // adds nothing.
        if (m_pool.find(withEnd) == m_pool.npos) m_pool += withEnd;
        return static_cast<uint32_t>(m_pool.find(withEnd));
    }

    size_t AddNode(FbXML::E_ObjectType type, const std::string& name, const std::string* value = nullptr) {
        using namespace FbXML::FileImage;
        // The previous node is the one written just before, whatever its level; the first node
        // gets 0.
        const uint32_t header = kType.Make(type) | kPreviousType.Make(m_nodes.empty() ? 0u : +m_nodes.back().type);
        m_nodes.push_back({type, m_size, header, RefString(name), value ? RefString(*value) : 0});
        // The table must agree with the bytes that Write puts out for the type, or all later
        // offsets are wrong.
        m_size += FbXML::sTypeSizeTable[type];
        return m_nodes.size() - 1;
    }

    size_t AddElement(const XmlElement& element, FbXML::E_ObjectType type) {
        using namespace FbXML::FileImage;
        const size_t index = AddNode(type, element.name);
        m_fits &= element.attributes.size() <= kAttributeCount.max;
        // By index, not by reference: adding nodes can move the vector.
        m_nodes[index].header |= kHasText.Make(!element.text.empty()) |
                                 kChildCount.Make(static_cast<uint32_t>(element.children.size())) |
                                 kAttributeCount.Make(static_cast<uint32_t>(element.attributes.size()));
        std::vector<size_t> content;
        for (const auto& [name, value] : element.attributes)
            content.push_back(AddNode(FbXML::OT_Attribute, name, &value));
        for (const XmlElement& child : element.children) content.push_back(AddElement(child, FbXML::OT_Element));
        if (!element.text.empty()) content.push_back(AddNode(FbXML::OT_ElementData, element.text));
        // Links each attribute, child and text to the next one in the same element, in words. If
        // the next begins 12 bytes further on, the link is 3; a child's whole subtree lies in
        // between and counts too. The last one gets no link.
        for (size_t i = 1; i < content.size(); ++i) {
            Node& node = m_nodes[content[i - 1]];
            const uint32_t words = (m_nodes[content[i]].offset - node.offset) / 4;
            m_fits &= words <= kSibling.max;
            node.header |= kSibling.Make(words);
        }
        return index;
    }

    std::vector<Node> m_nodes;
    uint32_t m_size = 0;  // of the nodes
    std::string m_pool;
    bool m_fits = true;
};

}  // namespace

std::optional<std::vector<uint8_t>> WriteXmlImage(const XmlElement& root) { return XmlImageWriter().Write(root); }

}  // namespace assets
