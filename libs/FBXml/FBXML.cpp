#include "libs/FBXml/FBXML.h"

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <pugixml.hpp>
#include <string_view>

#include "game/System/Core/Debug.h"
#include "game/misc/StringHash.h"
#include "libs/FBXml/FileImage.h"

namespace FbXML {

namespace {

constexpr char kBlanks[] = " \t\r\n";

Element SkipText(pugi::xml_node node) {
    while (node && node.type() != pugi::node_element) node = node.next_sibling();
    return Element(node.internal_object());
}

// The parser only says that an attribute is wrong, and where it stopped.
const char* DescribeBadAttribute(std::string_view before) {
    const size_t last = before.find_last_not_of(" \t\r\n\"");
    if (last == before.npos || before[last] != '=') return "Expected '=' seperateing attribute from it's data";
    return before.find('"', last) == before.npos ? "Expected '\"' at start of attribute data"
                                                 : "Expected '\"' at end of attribute data";
}

const char* Describe(const pugi::xml_parse_result& result, std::string_view text) {
    const auto offset = std::min(static_cast<size_t>(result.offset), text.size());
    const bool atEnd = offset + 1 >= text.size();
    switch (result.status) {
        case pugi::status_bad_attribute:
            return DescribeBadAttribute(text.substr(0, offset));
        case pugi::status_bad_start_element:
            if (atEnd) return "Did not reach end of tag";
            if (offset > 0 && text[offset - 1] == '/') return "expected '>' after '/' in self terminating Element";
            return result.description();
        case pugi::status_bad_end_element:
            return "couldn't not find '>' at end of close tag";
        case pugi::status_end_element_mismatch:
            return atEnd ? "reached end of xml processing Element data" : "mismatched open and close tags";
        default:
            return "Unknown Parse Error";
    }
}

// Tabs and line ends count as spaces, and those in front are dropped.
void TidyText(pugi::xml_node node) {
    std::string text = node.value();
    text.erase(0, text.find_first_not_of(kBlanks));
    for (char& c : text) {
        if (std::strchr(kBlanks, c)) c = ' ';
    }
    node.set_value(text.c_str());
}

}  // namespace

const char* Attribute::GetName() const { return pugi::xml_attribute(m_attribute).name(); }
const char* Attribute::GetData() const { return pugi::xml_attribute(m_attribute).value(); }
int Attribute::GetDataInt() const { return static_cast<int>(std::strtol(GetData(), nullptr, 10)); }
float Attribute::GetDataFloat() const { return std::strtof(GetData(), nullptr); }
void Attribute::SetData(const char* value) { pugi::xml_attribute(m_attribute).set_value(value); }
Attribute Attribute::GetNextAttribute() const {
    return Attribute(pugi::xml_attribute(m_attribute).next_attribute().internal_object());
}

const char* Element::GetName() const { return pugi::xml_node(m_node).name(); }

const char* Element::GetData() const {
    const pugi::xml_node text = pugi::xml_node(m_node).text().data();
    return text ? text.value() : nullptr;
}

int Element::GetAttributeCount() const {
    int count = 0;
    for (Attribute attribute = GetFirstAttribute(); attribute; attribute = attribute.GetNextAttribute()) ++count;
    return count;
}

Attribute Element::GetFirstAttribute() const {
    return Attribute(pugi::xml_node(m_node).first_attribute().internal_object());
}

Attribute Element::FindAttribute(const char* name) const {
    Attribute attribute = GetFirstAttribute();
    while (attribute && !UTILS::StringsEqualCI(attribute.GetName(), name)) attribute = attribute.GetNextAttribute();
    return attribute;
}

const char* Element::GetAttribute(const char* name) const {
    const Attribute attribute = FindAttribute(name);
    return attribute ? attribute.GetData() : nullptr;
}

int Element::GetChildCount() const {
    int count = 0;
    for (Element child = GetChildElement(); child; child = child.GetNextElement()) ++count;
    return count;
}

Element Element::GetChildElement() const { return SkipText(pugi::xml_node(m_node).first_child()); }
Element Element::GetNextElement() const { return SkipText(pugi::xml_node(m_node).next_sibling()); }

Element Element::GetChildElement(const char* name) const {
    Element child = GetChildElement();
    while (child && !UTILS::StringsEqualCI(child.GetName(), name)) child = child.GetNextElement();
    return child;
}

Element Element::GetNextElementOfType() const {
    return Element(pugi::xml_node(m_node).next_sibling(GetName()).internal_object());
}

Element Element::GetParentElement() const {
    const pugi::xml_node parent = pugi::xml_node(m_node).parent();
    return Element(parent.type() == pugi::node_element ? parent.internal_object() : nullptr);
}

RootElement::RootElement() : m_document(new pugi::xml_document) {}
RootElement::~RootElement() = default;

bool RootElement::IsBinaryXML(const void* data, size_t size) {
    if (size < FileImage::kTagOffset + 4) return false;
    const std::string_view tag(static_cast<const char*>(data) + FileImage::kTagOffset, 4);
    return tag == FileImage::kTag || tag == "FBXM";
}

OwnedPtr<RootElement> RootElement::Create(const void* data, size_t size, const char* file) {
    OwnedPtr<RootElement> root(new RootElement);
    const Fault fault = IsBinaryXML(data, size)
                            ? Fault{FileImage::Read({static_cast<const uint8_t*>(data), size}, *root->m_document)}
                            : root->ReadText(static_cast<const char*>(data), size);
    if (fault.text) {
        if constexpr (kDeveloper) {
            RWS::WriteWarning(file, root->GetLine(fault.offset),
                              std::string("Error: Parse Error \"") + fault.text + '"');
        }
        return nullptr;
    }
    root->m_node = root->m_document->document_element().internal_object();
    return root;
}

RootElement::Fault RootElement::ReadText(const char* characters, size_t size) {
    const std::string_view text(characters, size ? strnlen(characters, size) : 0);
    m_lineStarts = {0};
    for (size_t end = text.find('\n'); end != text.npos; end = text.find('\n', end + 1)) {
        m_lineStarts.push_back(static_cast<ptrdiff_t>(end) + 1);
    }
    // As a fragment, or what stands beside the root would go unnoticed.
    constexpr unsigned kOptions = pugi::parse_minimal | pugi::parse_wconv_attribute | pugi::parse_fragment;
    const pugi::xml_parse_result result =
        m_document->load_buffer(text.data(), text.size(), kOptions, pugi::encoding_utf8);
    if (!result) return {Describe(result, text), result.offset};

    const pugi::xml_node first = m_document->first_child();
    if (!first) return {"Unknown Parse Error: No Data found", 0};
    const pugi::xml_node left = first.type() == pugi::node_element ? first.next_sibling() : first;
    if (left) return {"Unknown Parse Error: Data left at end of root node parse", left.offset_debug()};
    return Tidy(first.internal_object(), 1);
}

RootElement::Fault RootElement::Tidy(pugi::xml_node_struct* element, int depth) {
    const pugi::xml_node node(element);
    if (depth > kMaxDepth) return {"elements are nested too deeply", node.offset_debug()};
    pugi::xml_node text;
    for (pugi::xml_node child = node.first_child(); child; child = child.next_sibling()) {
        if (child.type() == pugi::node_element) {
            if (const Fault fault = Tidy(child.internal_object(), depth + 1); fault.text) return fault;
        } else if (!text) {
            text = child;
        } else if (child.previous_sibling().type() == pugi::node_pcdata) {  // only a comment stood between them
            text.set_value((std::string(text.value()) + child.value()).c_str());
        } else {
            return {"found multiple chunks of Element data, malformed statement?", child.offset_debug()};
        }
    }
    if (text) TidyText(text);
    return {};
}

int RootElement::GetLine(Element element) const { return GetLine(pugi::xml_node(element.m_node).offset_debug()); }

int RootElement::GetLine(ptrdiff_t offset) const {
    return static_cast<int>(std::ranges::upper_bound(m_lineStarts, offset) - m_lineStarts.begin());
}

}  // namespace FbXML
