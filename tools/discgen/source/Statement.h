// The grammar that all readable sources of the disc share.
//
//     # a comment
//     CDoor gate at 4 0 12 turn 90 {   words, then the statements that belong to it
//         open "gate.open"; seconds 1.5
//     }
//
// A statement ends with its line, a semicolon or its block; a backslash at the end of a line goes on with the next.
// Quoted words may hold spaces, \" \\ and \n.
#pragma once

#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace discgen {

struct Place {
    std::string file;
    int line = 0;
};

// Something in a source that can't go on the disc. Its text begins with the place: "file:line: ".
struct SourceError : std::runtime_error {
    SourceError(const Place& place, std::string_view text);
};

struct Statement {
    Place place;
    std::vector<std::string> words;  // at least one
    std::vector<Statement> block;

    const std::string& Head() const { return words.front(); }
    // One that this stands for, with its lines: mistakes in it are reported here.
    Statement Make(std::vector<std::string> ownWords, const std::vector<std::vector<std::string>>& lines = {}) const {
        Statement made{place, std::move(ownWords), {}};
        for (const std::vector<std::string>& line : lines) made.block.push_back(Make(line));
        return made;
    }
    [[noreturn]] void Fail(std::string_view text) const { throw SourceError(place, text); }
};

std::vector<Statement> ParseStatements(std::string_view text, const std::string& file);

}  // namespace discgen
