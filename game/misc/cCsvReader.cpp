#include "game/misc/cCsvReader.h"

#include <cstdlib>

#include "game/misc/StringHash.h"

bool cCsvReader::ReadBool(const char* text) {
    return text && (UTILS::StringsEqual(text, "yes") || UTILS::StringsEqual(text, "1"));
}

float cCsvReader::ReadFloat(const char* text) { return text ? std::strtof(text, nullptr) : 0; }
