/*
 * Copies an element's attribute pointers into a fixed array, so that each can carry a mark once it
 * is asked for. The names and values still point into the document, which must outlive this.
 */
#include "game/UI/Plova/XAML/XAMLElement.h"

#include <cstring>

#include "game/misc/StringHash.h"

namespace Plova {

XAMLElement::XAMLElement(const FbXML::RootElement& document, FbXML::Element element, const char* file)
    : m_document(document),
      m_element(element),
      m_file(file),
      m_name(element.GetName()),
      m_place(file, kDeveloper ? document.GetLine(element) : 0) {
    for (FbXML::Attribute attribute = element.GetFirstAttribute(); attribute;
         attribute = attribute.GetNextAttribute()) {
        // Attributes beyond the limit are treated as not there.
        if (m_count == kMaxAttributes) {
            m_place.Warn(m_name, " has too many attributes");
            break;
        }
        const char* name = attribute.GetName();
        m_attributes[m_count++] = {name, attribute.GetData(), std::strlen(name), false};
    }
}

bool XAMLElement::Take(const Attribute& attribute, std::string_view name) {
    // The caller has compared the lengths already. The exact comparison comes first, and case is
    // ignored only when it fails.
    const bool same = name == std::string_view(attribute.name, attribute.nameLength) ||
                      UTILS::StringsEqualCI(attribute.name, name.data(), static_cast<unsigned>(name.size()));
    attribute.asked |= same;
    return same;
}

void XAMLElement::ReportUnknownAttributes() const {
    for (size_t i = 0; i < m_count; ++i) {
        if (m_attributes[i].asked) continue;
        // Design tools leave their namespaces and notes in a file.
        const std::string_view name = m_attributes[i].name;
        // A name like "d:DesignWidth" is passed over for its colon.
        if (name.starts_with("xmlns") || name.find(':') != name.npos) continue;
        m_place.Warn(m_name, " makes no use of \"", name, '"');
    }
}

}  // namespace Plova
