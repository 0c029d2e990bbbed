/*
 * Reads lines of the form key = text into one string table per language. ReadLines joins lines
 * that belong together, SplitLine cuts each into a key and five texts, and ToLetters checks the
 * letters before a text enters its table. Keys are put in lower case on the way, so case doesn't
 * matter in a lookup. FindText goes the same way for a single key, but without the check of
 * letters.
 */
#include "tools/discgen/source/Strings.h"

#include <algorithm>
#include <array>
#include <sstream>

#include "game/misc/StringHash.h"
#include "tools/assets/StringTableWriter.h"
#include "tools/discgen/paint/Letters.h"
#include "tools/discgen/source/Sources.h"
#include "tools/discgen/source/Wide.h"

namespace discgen {

namespace {

std::string_view Trim(std::string_view text) {
    constexpr const char* kBlank = " \t\r";
    const size_t begin = text.find_first_not_of(kBlank);
    return begin == std::string_view::npos ? "" : text.substr(begin, text.find_last_not_of(kBlank) + 1 - begin);
}

std::string Unescape(std::string_view text) {
    std::string plain;
    for (size_t i = 0; i < text.size(); ++i) {
        // Only this pair is replaced; a backslash before another letter stays. At the last
        // character substr gives one letter, which can't match.
        const bool newLine = text.substr(i, 2) == "\\n";
        plain += newLine ? '\n' : text[i];
        i += newLine;
    }
    return plain;
}

struct TextLine {
    Place place;
    std::string text;
};

// A line that begins with a bar goes on with the one above.
std::vector<TextLine> ReadLines(const Sources& sources, const std::string& file) {
    std::vector<TextLine> lines;
    std::istringstream stream(sources.Read(file));
    Place place{file, 0};
    for (std::string line; std::getline(stream, line);) {
        ++place.line;
        const std::string_view trimmed = Trim(line);
        // The joined text keeps the place of its first line, and blank lines or comments in
        // between don't part the two. A bar with nothing above it is taken as a line of its own.
        if (trimmed.starts_with('|') && !lines.empty()) {
            lines.back().text += trimmed;
        } else if (!trimmed.empty() && trimmed[0] != '#') {
            lines.push_back({place, std::string(trimmed)});
        }
    }
    return lines;
}

struct Translations {
    std::string key;  // in lower case
    std::array<std::string, std::size(kLanguages)> texts;
};

std::string ToKey(std::string_view name) {
    std::string key(name);
    std::ranges::transform(key, key.begin(), UTILS::ToLower);
    return key;
}

Translations SplitLine(const TextLine& line) {
    const size_t equals = line.text.find('=');
    if (equals == line.text.npos) throw SourceError(line.place, "a line has the form key = text");
    Translations split{ToKey(Trim(std::string_view(line.text).substr(0, equals))), {}};
    std::string_view rest = std::string_view(line.text).substr(equals + 1);
    const size_t bars = static_cast<size_t>(std::ranges::count(rest, '|'));
    if (bars != 0 && bars + 1 != split.texts.size()) {
        throw SourceError(line.place, "write one text, or five: English | German | French | Italian | Spanish");
    }
    for (std::string& text : split.texts) {
        // Without a bar the whole rest is taken and stays, so "Bravo!" goes to all five languages.
        // With four bars, the fifth text is read in the same way.
        const size_t bar = rest.find('|');
        text = Unescape(Trim(rest.substr(0, bar)));
        if (bar != rest.npos) rest.remove_prefix(bar + 1);
    }
    return split;
}

std::u16string ToLetters(const std::string& text, const Place& place, const Letters& letters) {
    constexpr char16_t kUnbroken = 0xA0;  // French sets a space before these marks, which must not begin a line
    std::u16string wide = ToWide(text, place);
    for (size_t i = 0; i < wide.size(); ++i) {
        // At the last letter wide[i + 1] is the closing zero of the string, which isn't among the
        // marks. The exchange comes before the check, so the alphabet needs the unbroken space as
        // well.
        if (wide[i] == u' ' && std::u16string_view(u"!?:;").find(wide[i + 1]) != wide.npos) wide[i] = kUnbroken;
        if (wide[i] != u'\n' && !letters.GetAll().contains(wide[i])) {
            throw SourceError(place, "the alphabet lacks character " + std::to_string(i + 1) + " of \"" + text + "\"");
        }
    }
    return wide;
}

}  // namespace

StringTables MakeStringTables(Sources& sources, const std::string& folder, const Letters& letters) {
    StringTables tables;
    assets::StringTableWriter writers[std::size(kLanguages)];
    const auto add = [&](const TextLine& line) {
        const auto [key, texts] = SplitLine(line);
        if (!tables.keys.insert(key).second) throw SourceError(line.place, "\"" + key + "\" is there twice");
        for (size_t language = 0; language < texts.size(); ++language) {
            // The set has already turned away equal keys, so a refusal here is reported as two
            // keys with one hash.
            if (writers[language].Add(key, ToLetters(texts[language], line.place, letters))) continue;
            throw SourceError(line.place, "\"" + key + "\" has another key's hash");
        }
    };
    for (const std::string& file : sources.List(folder, ".txt")) {
        for (const TextLine& line : ReadLines(sources, file)) sources.Try([&] { add(line); });
    }
    for (size_t language = 0; language < std::size(kLanguages); ++language) {
        tables.files[std::string("Strings.") + kLanguages[language]] = writers[language].Write();
    }
    return tables;
}

// Reads the files anew on each call and stops at the first match. A malformed line before that
// throws at its own place, not at the user's. The language counts in kLanguages: 0 is English.
std::string FindText(const Sources& sources, const std::string& folder, const std::string& key, size_t language,
                     const Place& user) {
    for (const std::string& file : sources.List(folder, ".txt")) {
        for (const TextLine& line : ReadLines(sources, file)) {
            if (const Translations split = SplitLine(line); split.key == ToKey(key)) return split.texts[language];
        }
    }
    throw SourceError(user, "the disc has no text \"" + key + "\"");
}

}  // namespace discgen
