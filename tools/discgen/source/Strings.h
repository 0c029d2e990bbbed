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
#include <string>
#include <vector>

namespace discgen {

class Letters;
class Sources;

struct StringTable {
    const char* language;  // as it ends the table's file name
    std::vector<std::string> keys;
    std::vector<uint8_t> data;
};

// A table for each language of the game. Texts are checked for letters that the alphabet doesn't have.
std::vector<StringTable> MakeStringTables(Sources& sources, const std::string& folder, const Letters& letters);

}  // namespace discgen
