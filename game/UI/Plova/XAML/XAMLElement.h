// An element of a window's file while its object is built. It remembers which attributes were asked for: all others
// are the designer's mistakes.
#pragma once

#include <cstddef>
#include <string_view>

#include "game/UI/Plova/XAML/XAMLPlace.h"
#include "libs/FBXml/FBXML.h"

namespace Plova {

class XAMLElement {
public:
    XAMLElement(const FbXML::RootElement& document, FbXML::Element element, const char* file);

    std::string_view GetName() const { return m_name; }
    const XAMLPlace& GetPlace() const { return m_place; }
    // Ignores case. Null when it isn't there.
    const char* GetAttribute(std::string_view name) const {
        for (size_t i = 0; i < m_count; ++i) {
            if (m_attributes[i].nameLength == name.size() && Take(m_attributes[i], name)) return m_attributes[i].value;
        }
        return nullptr;
    }
    void ReportUnknownAttributes() const;

    template <class Visit>
    void ForEachChild(Visit visit) const {
        for (FbXML::Element child = m_element.GetChildElement(); child; child = child.GetNextElement()) {
            visit(XAMLElement(m_document, child, m_file));
        }
    }

private:
    static constexpr size_t kMaxAttributes = 48;  // more than any element knows

    struct Attribute {
        const char *name, *value;
        size_t nameLength;
        mutable bool asked;
    };
    static bool Take(const Attribute& attribute, std::string_view name);

    const FbXML::RootElement& m_document;
    FbXML::Element m_element;
    const char* m_file;
    std::string_view m_name;
    XAMLPlace m_place;
    Attribute m_attributes[kMaxAttributes];
    size_t m_count = 0;
};

}  // namespace Plova
