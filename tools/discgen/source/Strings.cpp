#include "tools/discgen/source/Strings.h"

#include <algorithm>
#include <array>
#include <map>
#include <span>
#include <sstream>

#include "game/misc/StringHash.h"
#include "tools/assets/StringTableWriter.h"
#include "tools/discgen/paint/Letters.h"
#include "tools/discgen/source/Sources.h"
#include "tools/discgen/source/Wide.h"

namespace discgen {

namespace {

struct Text {
    Place place;
    std::u16string text;
};
using Texts = std::map<std::string, Text>;  // keys in lower case

std::string_view Trim(std::string_view text) {
    constexpr const char* kBlank = " \t\r";
    const size_t begin = text.find_first_not_of(kBlank);
    return begin == std::string_view::npos ? "" : text.substr(begin, text.find_last_not_of(kBlank) + 1 - begin);
}

std::string Unescape(std::string_view text) {
    std::string plain;
    for (size_t i = 0; i < text.size(); ++i) {
        const bool newLine = text.substr(i, 2) == "\\n";
        plain += newLine ? '\n' : text[i];
        i += newLine;
    }
    return plain;
}

void CheckLetters(const Text& text, const Letters& letters) {
    for (size_t i = 0; i < text.text.size(); ++i) {
        if (text.text[i] != u'\n' && !letters.GetAll().contains(text.text[i])) {
            throw SourceError(text.place, "the alphabet lacks character " + std::to_string(i + 1) + " of the text");
        }
    }
}

constexpr const char* kLanguages[] = {"English", "German", "French", "Italian", "Spanish"};
using AllTexts = std::array<Texts, std::size(kLanguages)>;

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
        if (trimmed.starts_with('|') && !lines.empty()) {
            lines.back().text += trimmed;
        } else if (!trimmed.empty() && trimmed[0] != '#') {
            lines.push_back({place, std::string(trimmed)});
        }
    }
    return lines;
}

// With as many tables as the line may have texts.
void AddTexts(const TextLine& line, std::span<Texts> tables, const Letters& letters) {
    const size_t equals = line.text.find('=');
    if (equals == line.text.npos) throw SourceError(line.place, "a line has the form key = text");
    std::string key(Trim(std::string_view(line.text).substr(0, equals)));
    std::ranges::transform(key, key.begin(), UTILS::ToLower);
    std::string_view rest = std::string_view(line.text).substr(equals + 1);
    const size_t bars = static_cast<size_t>(std::ranges::count(rest, '|'));
    if (bars != 0 && bars + 1 != tables.size()) {
        throw SourceError(line.place, "write one text, or five: English | German | French | Italian | Spanish");
    }
    for (Texts& texts : tables) {
        const size_t bar = rest.find('|');
        const Text text{line.place, ToWide(Unescape(Trim(rest.substr(0, bar))), line.place)};
        if (bar != rest.npos) rest.remove_prefix(bar + 1);
        CheckLetters(text, letters);
        if (!texts.emplace(key, text).second) throw SourceError(line.place, "\"" + key + "\" is there twice");
    }
}

AllTexts ReadTexts(Sources& sources, const std::string& folder, const Letters& letters) {
    AllTexts all;
    for (const std::string& file : sources.List(folder, ".txt")) {
        const auto language = std::ranges::find(kLanguages, StemOf(file));
        std::span<Texts> tables = all;
        if (language != std::end(kLanguages)) tables = tables.subspan(language - kLanguages, 1);
        for (const TextLine& line : ReadLines(sources, file)) sources.Try([&] { AddTexts(line, tables, letters); });
    }
    return all;
}

}  // namespace

std::vector<StringTable> MakeStringTables(Sources& sources, const std::string& folder, const Letters& letters) {
    AllTexts all = ReadTexts(sources, folder, letters);
    const Texts& english = all.front();
    std::vector<StringTable> tables;
    for (const char* language : kLanguages) {
        Texts texts = all[tables.size()];
        for (const auto& [key, text] : texts) {
            if (!english.contains(key)) {
                sources.Try([&] { throw SourceError(text.place, "English has no text \"" + key + "\""); });
            }
        }
        texts.insert(english.begin(), english.end());  // what isn't translated stays English
        assets::StringTableWriter writer;
        std::vector<std::string> keys;
        for (const auto& [key, text] : texts) {
            keys.push_back(key);
            sources.Try([&] {
                if (!writer.Add(key, text.text))
                    throw SourceError(text.place, "\"" + key + "\" has another key's hash");
            });
        }
        tables.push_back({language, std::move(keys), writer.Write()});
    }
    return tables;
}

}  // namespace discgen
