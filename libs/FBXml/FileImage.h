// An XML document packed into little-endian words: the nodes in the order of the text, then a pool of strings.
//
//     every node   u32 header | u32 name, or the text of a text node
//     attribute    ... | u32 value
//     root         ... | "FBXF" | u32 size of the image | u32 end of the nodes
//
// Strings are offsets from the image's start, and may share their tails. Behind an element come its attributes, its
// children and its text, each chained to the next by its header. tools/assets/XmlImage.h writes them.
#pragma once

#include <cstddef>
#include <cstdint>
#include <span>

namespace pugi {
class xml_document;
}

namespace FbXML {

enum E_ObjectType : uint32_t { OT_RootElement, OT_Element, OT_ElementData, OT_Attribute };
inline constexpr uint32_t sTypeSizeTable[] = {20, 8, 8, 12};

namespace FileImage {

inline constexpr char kTag[] = "FBXF";
inline constexpr size_t kNameOffset = 4, kValueOffset = 8, kTagOffset = 8, kSizeOffset = 12, kNodesEndOffset = 16;

// Some bits of a header.
struct Field {
    uint32_t shift, max;
    constexpr uint32_t Get(uint32_t header) const { return header >> shift & max; }
    constexpr uint32_t Make(uint32_t value) const { return (value < max ? value : max) << shift; }
};
inline constexpr Field kHasText{0, 1}, kType{1, 3}, kPreviousType{3, 3}, kChildCount{5, 63}, kAttributeCount{11, 15};
inline constexpr Field kSibling{15, 0x1FFFF};  // words to the next one; 0 for the last

// Fills the empty document. Returns what is wrong with the image, or null.
const char* Read(std::span<const uint8_t> image, pugi::xml_document& document);

}  // namespace FileImage
}  // namespace FbXML
