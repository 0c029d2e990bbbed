#include "game/misc/XmlParser.h"

#include <algorithm>
#include <cctype>
#include <climits>
#include <cstdlib>
#include <cstring>

namespace {

constexpr size_t kMaxDepth = 256;

bool IsSpace(char c) { return std::isspace(static_cast<unsigned char>(c)) != 0; }
bool EndsName(char c) { return !c || IsSpace(c) || c == '=' || c == '/' || c == '>' || c == '<' || c == '"'; }

const char* SkipSpace(const char* p) {
    while (IsSpace(*p)) ++p;
    return p;
}
const char* SkipName(const char* p) {
    while (!EndsName(*p)) ++p;
    return p;
}

// From an attribute to behind its closing quotation mark; null when it isn't one.
const char* SkipAttribute(const char* p, std::string_view& name, std::string_view& value) {
    const char* end = SkipName(p);
    name = {p, end};
    p = SkipSpace(end);
    if (name.empty() || *p != '=') return nullptr;
    p = SkipSpace(p + 1);
    const char quote = *p;
    if (quote != '"' && quote != '\'') return nullptr;
    const char* begin = ++p;
    for (; *p != quote; ++p) {
        if (*p == '\\' && p[1] == quote) ++p;
        if (!*p) return nullptr;
    }
    value = {begin, p};
    return p + 1;
}

// Behind a comment or a declaration; null when it doesn't end.
const char* SkipMarkup(const char* p) {
    const bool comment = std::strncmp(p, "<!--", 4) == 0;
    const char* end = comment ? "-->" : p[1] == '?' ? "?>" : ">";
    const char* found = std::strstr(p + (comment ? 4 : 2), end);
    return found ? found + std::strlen(end) : nullptr;
}

}  // namespace

XmlParser::XmlParser(const char* text, bool validate, bool) : m_text(text ? text : ""), m_validate(validate) {
    Reset();
}

void XmlParser::Reset() {
    m_position = m_text;
    m_closing = m_selfClosing = false;
    m_name = m_attributes = {};
    m_open.clear();
}

XmlParser::eResult XmlParser::ParseTag() {
    if (m_selfClosing) {
        m_selfClosing = false;
        return Close();
    }
    m_name = m_attributes = {};
    for (;;) {
        while (*m_position && *m_position != '<') ++m_position;
        if (!*m_position) return eEnd;
        if (m_position[1] != '!' && m_position[1] != '?') return ParseElement();
        const char* behind = SkipMarkup(m_position);
        m_position = behind ? behind : m_position + 1;
        if (!behind) return eMalformed;
    }
}

XmlParser::eResult XmlParser::ParseElement() {
    const char* p = ++m_position;
    m_closing = *p == '/';
    if (m_closing) ++p;
    const char* nameEnd = SkipName(p);
    const std::string_view name(p, nameEnd);
    if (name.empty()) return eMalformed;

    const char* attributes = p = SkipSpace(nameEnd);
    while (*p && *p != '>' && *p != '/') {
        std::string_view attribute, value;
        p = m_closing ? nullptr : SkipAttribute(p, attribute, value);
        if (!p) return eMalformed;
        p = SkipSpace(p);
    }
    const std::string_view attributeText(attributes, p);
    const bool selfClosing = *p == '/';
    if (selfClosing && m_closing) return eMalformed;
    if (selfClosing) ++p;
    if (*p != '>') return eMalformed;

    m_position = p + 1;
    m_name = name;
    if (m_closing) return Close();
    m_attributes = attributeText;
    if (m_open.size() == kMaxDepth) return eTooDeep;
    m_open.push_back(name);
    m_selfClosing = selfClosing;
    return eTag;
}

XmlParser::eResult XmlParser::Close() {
    m_closing = true;
    m_attributes = {};
    if (m_open.empty()) return eNotOpen;
    const bool matches = m_open.back() == m_name;
    m_open.pop_back();
    return matches || !m_validate ? eTag : eMismatch;
}

bool XmlParser::FindAttribute(const char* name, std::string_view& value) const {
    const char* end = m_attributes.data() + m_attributes.size();
    for (const char* p = m_attributes.data(); p < end;) {
        std::string_view found;
        p = SkipSpace(SkipAttribute(p, found, value));
        if (found == name) return true;
    }
    return false;
}

bool XmlParser::GetAttributeString(const char* name, char* out, int size) const {
    if (!out || size <= 0) return false;
    *out = 0;
    std::string_view value;
    if (!FindAttribute(name, value)) return false;
    const char* end = out + size - 1;
    for (size_t i = 0; i < value.size() && out < end; ++i) {
        if (value[i] == '\\' && i + 1 < value.size() && (value[i + 1] == '"' || value[i + 1] == '\'')) ++i;
        *out++ = value[i];
    }
    *out = 0;
    return true;
}

bool XmlParser::GetAttributeInt(const char* name, int& out) const {
    std::string_view value;
    if (!FindAttribute(name, value)) return false;
    out = static_cast<int>(std::clamp<long long>(std::strtoll(value.data(), nullptr, 10), INT_MIN, INT_MAX));
    return true;
}

bool XmlParser::GetAttributeUnsignedInt(const char* name, unsigned& out) const {
    std::string_view value;
    if (!FindAttribute(name, value)) return false;
    const bool hexadecimal = value.starts_with("0x") || value.starts_with("0X");
    out = static_cast<unsigned>(std::strtoull(value.data(), nullptr, hexadecimal ? 16 : 10));
    return true;
}

bool XmlParser::GetAttributeFloat(const char* name, float& out) const {
    std::string_view value;
    if (!FindAttribute(name, value)) return false;
    out = std::strtof(value.data(), nullptr);
    return true;
}

bool XmlParser::GetAttributeBool(const char* name, bool& out) const {
    std::string_view value;
    if (!FindAttribute(name, value)) return false;
    out = !value.empty() && std::string_view("true").starts_with(value);
    return true;
}
