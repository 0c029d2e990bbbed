#include "game/UI/Hud/Values/XmlAttributes.h"

#include <cstring>

#include "game/misc/StringHash.h"
#include "game/misc/XmlParser.h"

namespace HUD {

bool ReadAttribute(const XmlParser& parser, const char* name, char* buffer, int* length) {
    std::memset(buffer, 0, kAttributeSize);
    const bool found = parser.GetAttributeString(name, buffer, kAttributeSize);
    if (length) *length = static_cast<int>(std::strlen(buffer));
    return found;
}

bool ParseAttribute(const XmlParser& parser, const char* name, char* buffer, int* length) {
    char text[kAttributeSize];
    return ReadAttribute(parser, name, text, nullptr) && ReadAttribute(parser, name, buffer, length);
}

bool ParseAttribute(const XmlParser& parser, const char* name, int* value) {
    return parser.GetAttributeInt(name, *value);
}

bool ParseAttribute(const XmlParser& parser, const char* name, float* value) {
    return parser.GetAttributeFloat(name, *value);
}

bool ParseAttribute(const XmlParser& parser, const char* name, bool* value) {
    char text[kAttributeSize];
    if (!ReadAttribute(parser, name, text, nullptr)) return false;
    if (UTILS::StringsEqualCI(text, "true")) *value = true;
    if (UTILS::StringsEqualCI(text, "false")) *value = false;
    return true;
}

}  // namespace HUD
