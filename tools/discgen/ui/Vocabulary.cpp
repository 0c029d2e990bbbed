/*
 * Reads the vocabulary, statement by statement, into a map of elements and one of who may send
 * which event. An element's first line is read with the element that it begins from, and then
 * ReadElementLine goes through its block.
 */
#include "tools/discgen/ui/Vocabulary.h"

#include <cstdint>

#include "tools/discgen/source/Sources.h"
#include "tools/discgen/source/Words.h"

namespace discgen {

static void ReadElementLine(const Statement& line, ElementKind& kind) {
    Words words(line);
    if (line.Head() == "abstract") {
        kind.isAbstract = true;
    } else if (line.Head() == "holds") {
        kind.mostChildren = words.Takes("one") ? 1 : words.Takes("many") ? SIZE_MAX : 0;
    } else {
        // Assigned whole, so a kind taken over from another element loses its old words.
        ValueKind& value = kind.attributes[line.Head()] = {words.Text("a kind")};
        while (!words.IsFinished()) value.words.push_back(words.Text("a word"));
    }
    words.End();
}

Vocabulary ReadVocabulary(Sources& sources, const std::string& file) {
    Vocabulary vocabulary;
    for (const Statement& statement : sources.Parse(file)) {
        Words words(statement);
        if (statement.Head() == "event") {
            // An event without windows gets its entry too, and then no window may send it.
            std::vector<std::string>& senders = vocabulary.onlySenders[words.Text("an event")];
            while (!words.IsFinished()) senders.push_back(words.Text("a window"));
            continue;
        }
        if (statement.Head() != "element") statement.Fail("the vocabulary has elements and events");
        ElementKind& kind = vocabulary.elements[words.Text("a name")];
        if (words.Takes(":")) {
            const auto base = vocabulary.elements.find(words.Text("an element"));
            if (base == vocabulary.elements.end()) statement.Fail("the element that it begins from must stand above");
            // Only attributes are taken over: abstract and holds must be said again. The block is
            // read afterwards, so its lines can replace what came from above.
            kind.attributes = base->second.attributes;
        }
        words.End();
        for (const Statement& line : statement.block) ReadElementLine(line, kind);
    }
    return vocabulary;
}

}  // namespace discgen
