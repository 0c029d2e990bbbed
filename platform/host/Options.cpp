#include "platform/host/Options.h"

#include <unistd.h>

#include <algorithm>
#include <array>
#include <charconv>
#include <cstdlib>
#include <cstring>
#include <filesystem>

namespace host {
namespace {

struct Option {
    const char* name;
    const char* argument;  // null: a switch
    const char* help;
    // Takes the value; what it returns is what was wrong with it.
    std::string (*set)(Options&, const std::string& value);
};

const std::array<const char*, 6> kLanguages{"english", "french", "italian", "german", "spanish", "dutch"};

bool readNumber(const std::string& text, int least, int& number) {
    const char* end = text.data() + text.size();
    const auto [stopped, error] = std::from_chars(text.data(), end, number);
    return error == std::errc() && stopped == end && number >= least;
}

std::string readable(const std::string& file, bool folder) {
    std::error_code ignored;
    const bool kind = std::filesystem::is_directory(file, ignored) == folder;
    if (kind && access(file.c_str(), folder ? R_OK | X_OK : R_OK) == 0) return "";
    return folder ? "is not a folder that can be read" : "cannot be read";
}

std::string writable(const std::string& file) {
    const std::filesystem::path path = file;
    const std::string folder = path.has_parent_path() ? path.parent_path().string() : ".";
    std::error_code ignored;
    const bool exists = std::filesystem::exists(path, ignored);
    const bool can = exists ? !std::filesystem::is_directory(path, ignored) && access(file.c_str(), W_OK) == 0
                            : path.has_filename() && access(folder.c_str(), W_OK | X_OK) == 0;
    return can ? "" : "cannot be written";
}

std::string setLanguage(Options& options, const std::string& value) {
    const auto found = std::find(kLanguages.begin(), kLanguages.end(), value);
    if (found == kLanguages.end()) return "is not english, french, italian, german, spanish or dutch";
    options.language = Language(found - kLanguages.begin());
    return "";
}

std::string setScreenshot(Options& options, const std::string& value) {
    const size_t colon = value.find(':');
    Screenshot picture{};
    if (colon == std::string::npos || !readNumber(value.substr(0, colon), 0, picture.frame)) return "is not N:FILE.png";
    picture.file = value.substr(colon + 1);
    options.screenshots.push_back(picture);
    return writable(picture.file);
}

template <auto Member>
std::string setOutput(Options& options, const std::string& value) {
    options.*Member = value;
    return writable(value);
}

// One of two words: the second one sets the member to `second`.
template <auto Member>
std::string choose(Options& options, const std::string& value, const char* first, const char* second,
                   std::remove_reference_t<decltype(options.*Member)> firstValue,
                   std::remove_reference_t<decltype(options.*Member)> secondValue) {
    if (value != first && value != second) return std::string("is neither ") + first + " nor " + second;
    options.*Member = value == first ? firstValue : secondValue;
    return "";
}

const Option kOptions[] = {
    {"--disc", "DIR", "the disc's folder; without it \"disc\" beside the program",
     [](Options& o, const std::string& v) { return o.disc = v, readable(v, true); }},
    {"--nand", "DIR", "the folder of the saved games",
     [](Options& o, const std::string& v) { return o.nand = v, std::string(); }},
    {"--language", "NAME", "english, french, italian, german, spanish or dutch; without it the system's", setLanguage},
    {"--aspect", "W:H", "4:3 or 16:9 (the default)",
     [](Options& o, const std::string& v) { return choose<&Options::wide>(o, v, "4:3", "16:9", false, true); }},
    {"--lines", "N", "480 (the default) or 528 lines",
     [](Options& o, const std::string& v) { return choose<&Options::lines>(o, v, "480", "528", 480, 528); }},
    {"--scale", "N", "draws 1, 2 or 3 times finer than that, screenshots too; without it as the window needs",
     [](Options& o, const std::string& v) {
         return std::string(readNumber(v, 1, o.scale) && o.scale <= Options::kFinest ? "" : "is not 1, 2 or 3");
     }},
    {"--fullscreen", nullptr, "begins in full screen; Alt+Enter changes it",
     [](Options& o, const std::string&) { return o.fullscreen = true, std::string(); }},
    {"--pad1-player", "N", "the player whom the first gamepad belongs to, 1 or 2",
     [](Options& o, const std::string& v) { return choose<&Options::pad1Player>(o, v, "1", "2", 1, 2); }},
    {"--input", "FILE", "scripted input in place of the devices",
     [](Options& o, const std::string& v) { return o.input = v, readable(v, false); }},
    {"--virtual-time", nullptr, "as fast as the processor allows, and repeatable",
     [](Options& o, const std::string&) { return o.virtualTime = true, std::string(); }},
    {"--frames", "N", "ends after N frames",
     [](Options& o, const std::string& v) {
         return std::string(readNumber(v, 1, o.frames) ? "" : "is not a number of frames");
     }},
    {"--no-draw", nullptr, "everything runs, nothing is drawn",
     [](Options& o, const std::string&) { return o.draw = false, std::string(); }},
    {"--trace", "FILE", "writes the messages, assertions and positions of the run", setOutput<&Options::trace>},
    {"--screenshot", "N:FILE", "writes the first picture of frame N or later as PNG; may be given several times",
     setScreenshot},
    {"--draw-last", "N", "draws only the last N frames before each screenshot",
     [](Options& o, const std::string& v) {
         return std::string(readNumber(v, 1, o.drawLast) ? "" : "is not a number of frames");
     }},
    {"--wav", "FILE", "writes the sound", setOutput<&Options::wav>},
    {"--message", "TEXT", "only shows this in a message box",
     [](Options& o, const std::string& v) { return o.message = v, std::string(); }},
};

Language systemLanguage() {
    constexpr std::pair<const char*, Language> kCodes[] = {{"fr", Language::French},
                                                           {"it", Language::Italian},
                                                           {"de", Language::German},
                                                           {"es", Language::Spanish},
                                                           {"nl", Language::Dutch}};
    const char* lang = std::getenv("LANG");
    for (const auto& [code, language] : kCodes) {
        if (lang && std::strncmp(lang, code, 2) == 0) return language;
    }
    return Language::English;
}

std::string helpLine(const char* name, const char* argument, const char* help) {
    std::string line = std::string("  ") + name + (argument ? std::string(" ") + argument : "");
    line.resize(std::max<size_t>(line.size() + 2, 24), ' ');
    return line + help + "\n";
}

}  // namespace

CommandLine readCommandLine(const std::vector<std::string>& arguments, const std::vector<ExtraOption>& extra) {
    CommandLine result;
    result.options.language = systemLanguage();
    for (size_t i = 0; i < arguments.size() && result.error.empty(); ++i) {
        const std::string& name = arguments[i];
        const auto sameName = [&](const auto& option) { return name == option.name; };
        const auto option = std::find_if(std::begin(kOptions), std::end(kOptions), sameName);
        const auto other = std::find_if(extra.begin(), extra.end(), sameName);
        if (name == "--help") {
            result.help = true;
            return result;
        }
        if (option == std::end(kOptions) && other == extra.end()) {
            result.error = "Unknown option " + name + " (--help lists them)";
            return result;
        }
        const char* argument = option != std::end(kOptions) ? option->argument : other->argument;
        if (argument && i + 1 == arguments.size()) {
            result.error = name + " needs " + argument;
            return result;
        }
        const std::string value = argument ? arguments[++i] : "";
        if (option == std::end(kOptions)) {
            *other->value = value;
        } else if (const std::string wrong = option->set(result.options, value); !wrong.empty()) {
            result.error = name + ": \"" + value + "\" " + wrong;
        }
    }
    return result;
}

std::string helpText(const std::vector<ExtraOption>& extra) {
    std::string text = "Five Domains\n\n";
    for (const Option& option : kOptions) text += helpLine(option.name, option.argument, option.help);
    for (const ExtraOption& option : extra) text += helpLine(option.name, option.argument, option.help);
    return text + helpLine("--help", nullptr, "this list");
}

}  // namespace host
