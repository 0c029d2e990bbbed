/*
 * Reads settings and the names of notes. With copies the Playing it is called on and lets Take
 * overwrite one setting after another, so whatever isn't named is inherited. Notes go through
 * SplitBars, ReadPitch and TakeNoteName and come out as semitones; the statement is handed along
 * so that a failure can be raised on it.
 */
#include "tools/discgen/sounds/Playing.h"

#include <algorithm>
#include <cctype>
#include <sstream>

namespace discgen {

static std::string TakeCategory(Words& words) {
    for (const char* category : {"AudioFX", "Objects", "Fanfare", "UI", "Music"}) {
        if (words.Takes(category)) return category;
    }
    words.Refuse();
}

// Each position has the one before it as its lower limit, so the curve doesn't run back, though
// two points may share a position. It ends where no number follows.
static std::vector<sound::EventFile::Point> TakeCurve(Words& words) {
    std::vector<sound::EventFile::Point> curve;
    do {
        curve.push_back({words.Real(curve.empty() ? 0 : curve.back().value, 1), words.Real(0, 1)});
    } while (words.IsNumber());
    return curve;
}

// Later words win: "on" with three notes sets takes to 3, and a "takes" behind it replaces that
// number.
void Playing::Take(Words& words, const Statement& statement) {
    static constexpr struct {
        const char* word;
        float Playing::*number;
        float lowest, highest;
    } kNumbers[] = {{"within", &Playing::within, 10, 1000},
                    {"volume", &Playing::volume, 0, 1},
                    {"loud", &Playing::loud, -40, 6},
                    {"loose", &Playing::loose, 0, 0.5f},
                    {"loops", &Playing::loopSeconds, 0.1f, 120},
                    {"speed", &Playing::speed, 30, 600},
                    {"swing", &Playing::swing, 0, 0.5f},
                    {"level", &Playing::level, -40, -12}};
    for (const auto& row : kNumbers) {
        if (words.Takes(row.word)) return void(this->*row.number = words.Real(row.lowest, row.highest));
    }
    // clang-format off
    if (words.Takes("category")) category = TakeCategory(words);
    else if (words.Takes("everywhere")) within = 0;
    else if (words.Takes("warns")) warns = true;
    else if (words.Takes("takes")) takes = words.Int(1, 16);
    else if (words.Takes("key")) key = words.Int(-36, 36);
    else if (words.Takes("on")) takes = static_cast<int>((on = ReadPitches(words.Text("notes"), statement)).size());
    else if (words.Takes("wide")) wide = true;
    else if (words.Takes("steps")) steps = words.Int(2, 64);
    else if (words.Takes("once")) once = words.Real(0, 10);
    else if (words.Takes("room")) roomShare = words.Real(0, 2), roomSeconds = words.Real(0.1f, 10);
    else if (words.Takes("heard")) heard = TakeCurve(words);
    else words.Refuse();
    // clang-format on
}

Playing Playing::With(const Statement& statement, size_t firstWord) const {
    Playing playing = *this;
    for (Words words(statement, firstWord); !words.IsFinished();) playing.Take(words, statement);
    return playing;
}

std::vector<std::string> SplitBars(const std::string& text) {
    std::vector<std::string> words;
    std::istringstream stream(text);
    for (std::string word; stream >> word;) {
        // A bar line counts only where it stands alone: "c5|d5" stays one word.
        if (word != "|") words.push_back(word);
    }
    return words;
}

int TakeNoteName(std::string_view& text, const Statement& user) {
    // The place in this string is the number of semitones above c, with blanks for the black keys:
    // e is 4, f is 5, b is 11.
    constexpr std::string_view kKeys = "c d ef g a b";
    const size_t key = text.empty() ? kKeys.npos : kKeys.find(static_cast<char>(std::tolower(uint8_t(text[0]))));
    if (key == kKeys.npos) user.Fail("\"" + std::string(text) + "\" is no note, chord or phrase");
    text.remove_prefix(1);
    // The first letter is gone already, so "bb" gives 11 - 1 = 10. The result can leave the
    // octave: "cb" gives -1 and "b#" 12.
    const int accidental = text.starts_with('#') - text.starts_with('b');
    if (accidental) text.remove_prefix(1);
    return static_cast<int>(key) + accidental;
}

int ReadPitch(std::string_view note, const Statement& user) {
    std::string_view octave = note;
    const int name = TakeNoteName(octave, user);
    if (octave.size() != 1 || octave[0] < '1' || octave[0] > '7') user.Fail("\"" + std::string(note) + "\" is no note");
    // For a4: 12 * (4 + 1) + 9 = 69.
    return 12 * (octave[0] - '0' + 1) + name;
}

std::vector<int> ReadPitches(const std::string& notes, const Statement& user) {
    std::vector<int> pitches;
    for (const std::string& note : SplitBars(notes)) pitches.push_back(ReadPitch(note, user));
    // Callers take the first pitch or divide by the count without asking.
    if (pitches.empty()) user.Fail("\"" + user.Head() + "\" wants notes");
    return pitches;
}

}  // namespace discgen
