// The texts that players read: any number of files, each text in English, German, French, Italian and Spanish.
//
//     # a comment
//     ui_yes = Yes | Ja | Oui | Sì | Sí
//     ui_bravo = Bravo!                     the same in all
//     ui_long = English
//         | German …                        a line that begins with a bar goes on with the one above
//
// "\n" in a text begins a new line.
#pragma once

#include <cstdint>
#include <map>
#include <set>

#include "tools/discgen/source/Statement.h"

namespace discgen {

class Letters;
class Sources;

inline constexpr const char* kLanguages[] = {"English", "German", "French", "Italian", "Spanish"};

struct StringTables {
    std::set<std::string> keys;  // in lower case
    std::map<std::string, std::vector<uint8_t>> files;
};

// A table for each language. Texts are checked for letters that the alphabet doesn't have.
StringTables MakeStringTables(Sources& sources, const std::string& folder, const Letters& letters);
std::string FindText(const Sources& sources, const std::string& folder, const std::string& key, size_t language,
                     const Place& user);

}  // namespace discgen
