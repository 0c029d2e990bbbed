#include "tools/discgen/source/Template.h"

namespace discgen {

void TakeValues(Words& words, Values& values) {
    while (!words.IsFinished() && words.Peek().find('=') != std::string::npos) {
        const std::string& word = words.Text("a value");
        const size_t equals = word.find('=');
        values[word.substr(0, equals)] = word.substr(equals + 1);
    }
}

std::vector<Statement> FillIn(const std::vector<Statement>& statements, const Values& values) {
    std::vector<Statement> filled = statements;
    for (Statement& statement : filled) {
        for (std::string& word : statement.words) {
            size_t at = 0;
            while ((at = word.find('$', at)) != std::string::npos) {
                size_t end = at + 1;
                while (end < word.size() && std::isalnum(static_cast<unsigned char>(word[end]))) ++end;
                const auto value = values.find(word.substr(at + 1, end - at - 1));
                if (value == values.end()) statement.Fail("nothing is given for \"" + word.substr(at, end - at) + "\"");
                word.replace(at, end - at, value->second);
                at += value->second.size();
            }
        }
        statement.block = FillIn(statement.block, values);
    }
    return filled;
}

}  // namespace discgen
