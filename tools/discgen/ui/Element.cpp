/*
 * Reads the XML of a window into a tree of elements that can be changed and written out again.
 * ParseElement loads the text with pugixml, and ConvertNode copies the nodes, turning offsets into
 * lines so that later mistakes can still name their place. Attributes are a list and not a map,
 * which keeps them in order.
 */
#include "tools/discgen/ui/Element.h"

#include <algorithm>
#include <pugixml.hpp>

namespace discgen {

// The pointer leads into attributes, so it is good only until they change.
const std::string* Element::Find(std::string_view attribute) const {
    for (const auto& [key, value] : attributes) {
        if (key == attribute) return &value;
    }
    return nullptr;
}

std::string Element::Get(std::string_view attribute, std::string_view otherwise) const {
    const std::string* value = Find(attribute);
    return value ? *value : std::string(otherwise);
}

std::optional<std::string> Element::Take(std::string_view attribute) {
    if (!Find(attribute)) return std::nullopt;
    std::string value = Get(attribute);
    std::erase_if(attributes, [&](const auto& pair) { return pair.first == attribute; });
    return value;
}

// A changed attribute moves to the end of the list. The name must not be a view into this
// element's own list, as Take erases there before the name is used again.
void Element::Set(std::string_view attribute, std::string value) {
    Take(attribute);
    attributes.emplace_back(attribute, std::move(value));
}

void Element::SetDefault(std::string_view attribute, std::string value) {
    if (!Find(attribute)) attributes.emplace_back(attribute, std::move(value));
}

Element& Element::Add(std::string childName, std::vector<std::pair<std::string, std::string>> childAttributes) {
    // The child takes over place and part, so its mistakes are reported where the parent came
    // from. The reference holds until children changes again.
    children.push_back({std::move(childName), place, std::move(childAttributes), {}, part});
    return children.back();
}

void Element::Fail(const std::string& text) const {
    throw SourceError(place, part.empty() ? text : text + " (in the part at " + part + ")");
}

static Place FindPlace(const std::string& text, const std::string& file, ptrdiff_t offset) {
    const auto end = text.begin() + std::clamp<ptrdiff_t>(offset, 0, std::ssize(text));
    return {file, 1 + static_cast<int>(std::count(text.begin(), end, '\n'))};
}

static Element ConvertNode(pugi::xml_node node, const std::string& text, const std::string& file) {
    Element element{node.name(), FindPlace(text, file, node.offset_debug())};
    // Blank text between elements doesn't get here, since pugixml drops it with the flags that
    // ParseElement sets.
    if (node.type() != pugi::node_element) element.Fail("a text between elements isn't shown: write Text=\"key\"");
    for (const pugi::xml_attribute attribute : node.attributes()) {
        // pugixml lets a repeated attribute pass, and Find would show only the first.
        if (element.Find(attribute.name())) element.Fail(std::string(attribute.name()) + " is there twice");
        element.attributes.emplace_back(attribute.name(), attribute.value());
    }
    for (const pugi::xml_node child : node.children()) element.children.push_back(ConvertNode(child, text, file));
    return element;
}

// As the game reads it: "&" and "<" stand for themselves.
Element ParseElement(const std::string& text, const std::string& file) {
    pugi::xml_document document;
    const pugi::xml_parse_result result =
        document.load_buffer(text.data(), text.size(), pugi::parse_minimal | pugi::parse_wconv_attribute);
    if (!result) throw SourceError(FindPlace(text, file, result.offset), result.description());
    if (const pugi::xml_node second = document.document_element().next_sibling()) {
        throw SourceError(FindPlace(text, file, second.offset_debug()), "a file has one outermost element");
    }
    return ConvertNode(document.document_element(), text, file);
}

static void AppendElement(std::string& text, const Element& element, size_t depth) {
    text.append(depth, ' ') += '<' + element.name;
    for (const auto& [key, value] : element.attributes) {
        // Nothing is escaped, just as ParseElement leaves entities alone. A value with double
        // quotation marks is put in single ones: 'say "hi"'.
        const char quote = value.find('"') == value.npos ? '"' : '\'';
        text += ' ' + key + '=' + quote + value + quote;
    }
    text += element.children.empty() ? "/>\n" : ">\n";
    for (const Element& child : element.children) AppendElement(text, child, depth + 1);
    if (!element.children.empty()) text.append(depth, ' ') += "</" + element.name + ">\n";
}

std::string WriteElement(const Element& root) {
    std::string text;
    AppendElement(text, root, 0);
    return text;
}

std::vector<std::string> SplitList(std::string_view list, char separator) {
    std::vector<std::string> items;
    while (!list.empty()) {
        const std::string_view item = list.substr(0, list.find(separator));
        // The last item has no separator behind it, so min keeps the cut within the list. "a |
        // b||c" split at bars gives a, b and c.
        list.remove_prefix(std::min(item.size() + 1, list.size()));
        const size_t begin = item.find_first_not_of(' ');
        if (begin != item.npos) items.emplace_back(item.substr(begin, item.find_last_not_of(' ') + 1 - begin));
    }
    return items;
}

}  // namespace discgen
