// Makes the whole disc out of its readable sources.
//
// "disc.txt" says what lies where:
//
//     archive sh.arc {
//         resident global          a stream for each ".ent" file; what they hold is there for all others
//         streams zones            the same, each for itself
//         files data               the files of these folders as they are
//         windows ui               each ".xaml" with its parts put in, and the list of them all
//         strings text             a string table for each language
//         sounds streamed          a ".snd" for each piece of music and each streamed group
//         palettes saves           a ".tpl" for each ".tex" file
//     }
//     loose {
//         files root
//         screens screens          an ".img" for each texture, as sharp as it was painted
//         pictures loading         the same, packed small enough to be loaded while the game runs
//     }
#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <string>
#include <vector>

namespace discgen {

struct Disc {
    std::map<std::string, std::vector<uint8_t>> files;
    std::vector<std::string> errors;  // "file:line: what is wrong"; with any the disc isn't complete
};

Disc MakeDisc(const std::filesystem::path& sources, const std::filesystem::path& madeSounds = {});

}  // namespace discgen
