/*
 * Hands out the words of a statement from left to right. Takes moves on only at a match, while
 * Text moves on or fails if no word is left. The readers of numbers go through Text, so when they
 * refuse a word it already lies behind them, at m_next - 1.
 */
#include "tools/discgen/source/Words.h"

#include <charconv>
#include <cmath>

namespace discgen {

static bool ReadNumber(const std::string& word, float& value) {
    const char* end = word.data() + word.size();
    const auto [rest, error] = std::from_chars(word.data(), end, value);
    // The whole word must be the number, so "12a" is refused. from_chars also reads "inf" and
    // "nan", which isfinite turns away.
    return error == std::errc() && rest == end && std::isfinite(value);
}

bool Words::IsNumber() const {
    float value;
    return !IsFinished() && ReadNumber(m_statement.words[m_next], value);
}

bool Words::Takes(std::string_view word) {
    if (IsFinished() || m_statement.words[m_next] != word) return false;
    ++m_next;
    return true;
}

const std::string& Words::Text(const char* what) {
    if (IsFinished()) m_statement.Fail("\"" + m_statement.Head() + "\" wants " + what);
    return m_statement.words[m_next++];
}

float Words::Real() {
    const std::string& word = Text("a number");
    float value = 0;
    if (!ReadNumber(word, value)) m_statement.Fail("\"" + word + "\" is not a number");
    return value;
}

float Words::Real(float lowest, float highest) {
    const float value = Real();
    if (value < lowest || value > highest) {
        m_statement.Fail("\"" + m_statement.words[m_next - 1] + "\" is too " + (value < lowest ? "small" : "large"));
    }
    return value;
}

int Words::Int(int lowest, int highest) {
    const float value = Real();
    // What counts is the value, not how it is written: "3.0" passes, "2.5" doesn't.
    if (value != std::floor(value) || value < static_cast<float>(lowest) || value > static_cast<float>(highest)) {
        m_statement.Fail("\"" + m_statement.words[m_next - 1] + "\" is not a whole number from " +
                         std::to_string(lowest) + " to " + std::to_string(highest));
    }
    return static_cast<int>(value);
}

// Empty if no number is next. The first other word stays for the caller.
std::vector<float> Words::Reals() {
    std::vector<float> values;
    while (IsNumber()) values.push_back(Real());
    return values;
}

void Words::Refuse() const {
    // Comes first because the line below needs a next word to show.
    if (IsFinished()) m_statement.Fail("\"" + m_statement.Head() + "\" wants more words");
    m_statement.Fail("\"" + m_statement.Head() + "\" doesn't know \"" + m_statement.words[m_next] + "\"");
}

}  // namespace discgen
