// Reads attributes of the tag that a parser stands on. False, and nothing is changed, when the tag doesn't have it.
#pragma once

class XmlParser;

namespace HUD {

inline constexpr int kAttributeSize = 64;  // of the buffers; longer texts are cut

// This one empties the buffer and the length in any case. A length may be null.
bool ReadAttribute(const XmlParser& parser, const char* name, char* buffer, int* length);
bool ParseAttribute(const XmlParser& parser, const char* name, char* buffer, int* length);
bool ParseAttribute(const XmlParser& parser, const char* name, int* value);
bool ParseAttribute(const XmlParser& parser, const char* name, float* value);
bool ParseAttribute(const XmlParser& parser, const char* name, bool* value);  // only "true" and "false" change it

}  // namespace HUD
