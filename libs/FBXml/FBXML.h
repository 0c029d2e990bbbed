// XML documents, read whole: from text, or from the packed image of FileImage.h.
//
// Elements and attributes are small handles, false when there is none, and valid while their RootElement lives. Names
// that are searched for ignore case. Entities are not decoded. An element has at most one run of text.
#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <vector>

#include "platform/rw/core/OwnedPtr.h"

namespace pugi {
class xml_document;
struct xml_attribute_struct;
struct xml_node_struct;
}  // namespace pugi

namespace FbXML {

inline constexpr int kMaxDepth = 64;  // levels of elements

class Attribute {
public:
    explicit Attribute(pugi::xml_attribute_struct* attribute = nullptr) : m_attribute(attribute) {}
    explicit operator bool() const { return m_attribute != nullptr; }

    const char* GetName() const;
    const char* GetData() const;
    int GetDataInt() const;
    float GetDataFloat() const;
    void SetData(const char* value);
    Attribute GetNextAttribute() const;

private:
    pugi::xml_attribute_struct* m_attribute;
};

class Element {
public:
    explicit Element(pugi::xml_node_struct* node = nullptr) : m_node(node) {}
    explicit operator bool() const { return m_node != nullptr; }

    const char* GetName() const;
    const char* GetData() const;  // its text, or null

    int GetAttributeCount() const;
    Attribute GetFirstAttribute() const;
    Attribute FindAttribute(const char* name) const;
    const char* GetAttribute(const char* name) const;  // its value, or null

    int GetChildCount() const;
    Element GetChildElement() const;
    Element GetChildElement(const char* name) const;
    Element GetNextElement() const;
    Element GetNextElementOfType() const;  // with exactly this one's name
    Element GetParentElement() const;

private:
    friend class RootElement;
    pugi::xml_node_struct* m_node;
};

class RootElement : public Element {
public:
    // Null when the data is damaged; that is reported under the file's name, with its line. The data isn't kept.
    static OwnedPtr<RootElement> Create(const void* data, size_t size, const char* file = "");
    static bool IsBinaryXML(const void* data, size_t size);
    ~RootElement();

    int GetLine(Element element) const;  // from 1; 0 in an image

private:
    struct Fault {
        const char* text = nullptr;
        ptrdiff_t offset = -1;  // in the text
    };

    RootElement();
    Fault ReadText(const char* text, size_t size);
    static Fault Tidy(pugi::xml_node_struct* element, int depth);
    int GetLine(ptrdiff_t offset) const;

    OwnedPtr<pugi::xml_document> m_document;
    std::vector<ptrdiff_t> m_lineStarts;
};

}  // namespace FbXML
