// Packs an XML document into the image of libs/FBXml/FileImage.h.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace assets {

struct XmlElement {
    std::string name;
    std::vector<std::pair<std::string, std::string>> attributes = {};
    std::vector<XmlElement> children = {};
    std::string text = {};
};

// Nothing when an element has more attributes, or more content, than its header can tell.
std::optional<std::vector<uint8_t>> WriteXmlImage(const XmlElement& root);

}  // namespace assets
