/*
 * Matches messages sent with messages heard, counting what the program itself says and hears.
 * Check starts from what Send and Hear noted, so a message that stands in "messages.txt" alone
 * isn't reported. It belongs after the last Send and Hear, and capitals count.
 */
#include "tools/discgen/entities/Wiring.h"

#include <set>

#include "tools/discgen/source/Sources.h"
#include "tools/discgen/source/Words.h"

namespace discgen {

void Wiring::Check(Sources& sources) const {
    std::set<std::string> said, heard;  // by the program
    for (const Statement& statement : sources.Parse("messages.txt")) {
        Words words(statement);
        const bool sends = words.Takes("sends");
        // After "sends" the word "hears" isn't tried, so it would count as a message.
        if (statement.Head() != "program" || (!sends && !words.Takes("hears"))) {
            statement.Fail("a line begins with \"program sends\" or \"program hears\"");
        }
        while (!words.IsFinished()) (sends ? said : heard).insert(words.Text("a message"));
    }
    for (const auto& [message, place] : m_heard) {
        if (m_sent.contains(message) || said.contains(message)) continue;
        sources.Try([&] { throw SourceError(place, "nobody sends \"" + message + "\""); });
    }
    for (const auto& [message, place] : m_sent) {
        if (m_heard.contains(message) || heard.contains(message)) continue;
        sources.Try([&] { throw SourceError(place, "nobody hears \"" + message + "\""); });
    }
}

}  // namespace discgen
