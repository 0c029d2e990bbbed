/*
 * Replaces names in statements by given values, and "draw" lines by the layers of their drawing.
 * PutInDrawings looks up the drawing, gathers the values with TakeValues and lets FillIn make a
 * filled copy of the block, so the drawing stays as it is for the next use.
 */
#include "tools/discgen/source/Template.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include <cctype>

#include "tools/discgen/source/Sum.h"

namespace discgen {

void TakeValues(Words& words, Values& values) {
    while (!words.IsFinished() && words.Peek().find('=') != std::string::npos) {
        const std::string& word = words.Text("a value");
        // The first equals sign parts name and value, so a value may hold more of them. A name
        // given twice keeps its last value.
        const size_t equals = word.find('=');
        values[word.substr(0, equals)] = word.substr(equals + 1);
    }
}

std::string FillIn(std::string text, const Values& values, const Place& place) {
    size_t at = 0;
    while ((at = text.find('$', at)) != std::string::npos) {
        size_t end = at + 1;
        while (end < text.size() && std::isalnum(static_cast<unsigned char>(text[end]))) ++end;
        const auto value = values.find(text.substr(at + 1, end - at - 1));
        if (value == values.end())
            throw SourceError(place, "nothing is given for \"" + text.substr(at, end - at) + "\"");
        // With "A" for code, "$code^01" becomes "A01": the mark goes away with the name.
        if (text[end] == '^') ++end;
        text.replace(at, end - at, value->second);
        // Goes on behind the value, so a "$" in it is kept for a later filling and can't cause an
        // endless loop.
        at += value->second.size();
    }
    return text;
}

std::vector<Statement> FillIn(const std::vector<Statement>& statements, const Values& values) {
    std::vector<Statement> filled = statements;
    for (Statement& statement : filled) {
        for (std::string& word : statement.words) {
            // Judged before filling in: brackets that come from a value don't make a sum.
            const bool isSum = word.starts_with('(') && word.ends_with(')');
            word = FillIn(word, values, statement.place);
            // A value that is itself to be filled in: a drawing within a drawing hands on its own.
            if (isSum && word.find('$') == std::string::npos) word = FormatNumber(Calculate(word, statement.place));
        }
        statement.block = FillIn(statement.block, values);
    }
    return filled;
}

void PutInDrawings(std::vector<Statement>& layers, const std::map<std::string, Statement>& drawings) {
    for (Statement& layer : std::exchange(layers, {})) {
        if (layer.Head() != "draw") {
            PutInDrawings(layer.block, drawings);
            layers.push_back(std::move(layer));
            continue;
        }
        Words words(layer);
        const auto drawing = drawings.find(words.Text("a drawing"));
        if (drawing == drawings.end()) layer.Fail("the drawing must stand above");
        Values values;
        TakeValues(words, values);
        words.End();
        // The new layers aren't searched for "draw" here, so a drawing's own block must be worked
        // out beforehand.
        std::ranges::move(FillIn(drawing->second.block, values), std::back_inserter(layers));
    }
}

}  // namespace discgen
