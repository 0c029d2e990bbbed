// Walks the tags of an XML text, one by one.
//
//     XmlParser xml(text);
//     while (xml.ParseTag() == XmlParser::eTag) {
//         if (xml.IsOpeningTag("level")) xml.GetAttributeString("name", name, sizeof name);
//     }
//
// The text ends with a zero; it is neither copied nor changed, and must outlive the parser. `<x/>` counts as an opening
// and a closing tag. Comments, `<?...?>`, `<!...>` and the text between tags are skipped; entities are not decoded.
#pragma once

#include <string_view>
#include <vector>

class XmlParser {
public:
    enum eResult {
        eTag,
        eEnd,
        eMalformed,
        eTooDeep,   // more than 256 open tags
        eNotOpen,   // a closing tag while none is open
        eMismatch,  // a closing tag of another name than the open one; only when validating
    };

    explicit XmlParser(const char* text, bool validate = false, bool unused = false);

    void Reset();        // before the first tag
    eResult ParseTag();  // behind a malformed tag's "<" it goes on

    // Of the tag that ParseTag found. Its name begins with the given one: element names must not be prefixes of others.
    bool IsOpeningTag(const char* name) const { return !m_closing && m_name.starts_with(name); }
    bool IsClosingTag(const char* name) const { return m_closing && m_name.starts_with(name); }

    // False when the tag doesn't have it; the numbers then stay as they are, the string becomes empty. At most size - 1
    // characters are copied; \" stands for a quotation mark.
    bool GetAttributeString(const char* name, char* out, int size) const;
    bool GetAttributeInt(const char* name, int& out) const;
    bool GetAttributeUnsignedInt(const char* name, unsigned& out) const;  // also hexadecimal, behind "0x"
    bool GetAttributeFloat(const char* name, float& out) const;
    bool GetAttributeBool(const char* name, bool& out) const;  // "true" or a beginning of it, else false

private:
    eResult ParseElement();
    eResult Close();
    bool FindAttribute(const char* name, std::string_view& value) const;

    const char* m_text;
    const char* m_position;
    bool m_validate;
    bool m_closing = false, m_selfClosing = false;
    std::string_view m_name, m_attributes;
    std::vector<std::string_view> m_open;
};
