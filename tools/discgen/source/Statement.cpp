/*
 * Turns the text of a source into a tree of statements in one pass. Block gathers words until a
 * line break, semicolon or brace ends the statement, and calls itself for what stands in braces.
 * The levels share one read position and one line count, so an inner block leaves off where the
 * outer one goes on. The first mistake ends the pass with a SourceError.
 */
#include "tools/discgen/source/Statement.h"

namespace discgen {

SourceError::SourceError(const Place& place, std::string_view text)
    : std::runtime_error(place.file + ":" + std::to_string(place.line) + ": " + std::string(text)) {}

namespace {

class Parser {
public:
    Parser(std::string_view text, const std::string& file) : m_text(text), m_place{file, 1} {}

    std::vector<Statement> Block(const Place* opened) {
        std::vector<Statement> statements;
        Statement current;
        // Keeps the statement only if it has words, so blank lines and doubled semicolons leave
        // nothing behind. The reset is needed because a moved-from statement has no certain
        // content.
        const auto finish = [&] {
            if (!current.words.empty()) statements.push_back(std::move(current));
            current = {};
        };
        while (m_next < m_text.size()) {
            const char c = m_text[m_next];
            if (c == '}') {
                if (!opened) throw SourceError(m_place, "\"}\" without \"{\"");
                ++m_next;
                finish();
                return statements;
            }
            if (c == '{') {
                if (current.words.empty()) throw SourceError(m_place, "a block without a name");
                ++m_next;
                // A copy, since m_place moves on while the inner block is read and a missing brace
                // is reported at this line.
                const Place place = m_place;
                current.block = Block(&place);
                finish();
            } else if (c == '\n' || c == ';') {
                finish();
                Skip();
            } else if (!SkipBlank()) {
                if (current.words.empty()) current.place = m_place;
                current.words.push_back(c == '"' ? Quoted() : Bare());
            }
        }
        finish();
        if (opened) throw SourceError(*opened, "\"{\" without \"}\"");
        return statements;
    }

private:
    void Skip() {
        if (m_text[m_next++] == '\n') ++m_place.line;
    }

    bool SkipBlank() {
        const char c = m_text[m_next];
        // Stops in front of the line break, so that Block still ends the statement there and Skip
        // counts the line.
        if (c == '#') {
            while (m_next < m_text.size() && m_text[m_next] != '\n') ++m_next;
            return true;
        }
        if (c == '\\' && m_next + 1 < m_text.size() && m_text[m_next + 1] == '\n') {
            ++m_next;
            Skip();
            return true;
        }
        if (c != ' ' && c != '\t' && c != '\r') return false;
        ++m_next;
        return true;
    }

    // The word has at least one letter, as Block and SkipBlank deal with the characters of kEnds
    // before this is called. A quotation mark ends it too: a"b c" is two words.
    std::string Bare() {
        constexpr std::string_view kEnds = " \t\r\n;{}\"";
        const size_t begin = m_next;
        while (m_next < m_text.size() && kEnds.find(m_text[m_next]) == std::string_view::npos) ++m_next;
        return std::string(m_text.substr(begin, m_next - begin));
    }

    std::string Quoted() {
        std::string word;
        for (++m_next; m_next < m_text.size() && m_text[m_next] != '\n'; ++m_next) {
            char c = m_text[m_next];
            if (c == '"') {
                ++m_next;
                return word;
            }
            if (c == '\\' && m_next + 1 < m_text.size()) {
                c = m_text[++m_next];
                if (c == 'n') c = '\n';
            }
            word += c;
        }
        throw SourceError(m_place, "a text without its closing quotation mark");
    }

    std::string_view m_text;
    size_t m_next = 0;
    Place m_place;
};

}  // namespace

std::vector<Statement> ParseStatements(std::string_view text, const std::string& file) {
    return Parser(text, file).Block(nullptr);
}

}  // namespace discgen
