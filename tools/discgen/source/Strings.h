// The texts that players read: "text/English.txt" has them all, the other languages those that are translated.
//
//     # a comment
//     ui_yes = Yes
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
