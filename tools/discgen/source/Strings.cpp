#include "tools/discgen/source/Strings.h"

#include <algorithm>
#include <map>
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

Texts ReadTexts(Sources& sources, const std::string& file, const Letters& letters) {
    Texts texts;
    std::istringstream stream(sources.Read(file));
    Place place{file, 0};
    for (std::string line; std::getline(stream, line);) {
        ++place.line;
        const std::string_view trimmed = Trim(line);
        if (trimmed.empty() || trimmed[0] == '#') continue;
        sources.Try([&] {
            const size_t equals = trimmed.find('=');
            if (equals == std::string_view::npos) throw SourceError(place, "a line has the form key = text");
            std::string key(Trim(trimmed.substr(0, equals)));
            std::ranges::transform(key, key.begin(), UTILS::ToLower);
            const Text text{place, ToWide(Unescape(Trim(trimmed.substr(equals + 1))), place)};
            CheckLetters(text, letters);
            if (!texts.emplace(key, text).second) throw SourceError(place, "\"" + key + "\" is there twice");
        });
    }
    return texts;
}

}  // namespace

std::vector<StringTable> MakeStringTables(Sources& sources, const std::string& folder, const Letters& letters) {
    const Texts english = ReadTexts(sources, folder + "/English.txt", letters);
    std::vector<StringTable> tables;
    for (const char* language : {"English", "French", "Italian", "German", "Spanish"}) {
        const std::string file = folder + "/" + language + ".txt";
        Texts texts =
            sources.Has(file) && std::string_view(language) != "English" ? ReadTexts(sources, file, letters) : english;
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
