/*
 * Works out a sum from left to right without building a tree. Each rank of signs has its method:
 * ReadComparison calls ReadTerms, which calls ReadFactors, which calls ReadNumber, and that goes
 * back to ReadComparison for brackets. They all eat from the front of m_rest, and ReadAll demands
 * that nothing is left.
 */
#include "tools/discgen/source/Sum.h"

#include <charconv>
#include <cmath>
#include <cstdio>

namespace discgen {

namespace {

class Calculator {
public:
    Calculator(std::string_view sum, const Place& place) : m_whole(sum), m_rest(sum), m_place(place) {}

    double ReadAll() {
        constexpr double kLargest = 1e9;
        const double value = ReadComparison();
        SkipBlanks();
        // The comparison is turned round so that NaN fails as well as infinity: "0/0" and "1/0"
        // give no number. Text left over also ends here, such as the "<3" of "1<2<3".
        if (!m_rest.empty() || !(std::abs(value) < kLargest)) Fail();
        return value;
    }

private:
    double ReadComparison() {
        const double left = ReadTerms();
        if (Takes('<')) return left < ReadTerms();
        if (Takes('>')) return left > ReadTerms();
        return Takes('=') ? left == ReadTerms() : left;
    }

    double ReadTerms() {
        double value = ReadFactors();
        for (bool minus; (minus = Takes('-')) || Takes('+');) value += minus ? -ReadFactors() : ReadFactors();
        return value;
    }

    double ReadFactors() {
        // These signs have equal rank: "7/2\1" is 3.5, then floor(3.5 / 1) * 1 = 3. Negative
        // numbers are rounded down too, so "-7\2" is -8.
        for (double value = ReadNumber();;) {
            if (Takes('*')) {
                value *= ReadNumber();
            } else if (Takes('/')) {
                value /= ReadNumber();
            } else if (Takes('%')) {
                value = std::fmod(value, ReadNumber());
            } else if (Takes('\\')) {
                const double step = ReadNumber();
                value = std::floor(value / step) * step;
            } else {
                return value;
            }
        }
    }

    double ReadNumber() {
        if (Takes('-')) return -ReadNumber();
        if (Takes('+')) return ReadNumber();
        double value = 0;
        if (Takes('(')) {
            value = ReadComparison();
            if (!Takes(')')) Fail();
            return value;
        }
        const auto [end, error] = std::from_chars(m_rest.data(), m_rest.data() + m_rest.size(), value);
        if (error != std::errc()) Fail();
        m_rest.remove_prefix(static_cast<size_t>(end - m_rest.data()));
        return value;
    }

    void SkipBlanks() {
        while (m_rest.starts_with(' ')) m_rest.remove_prefix(1);
    }
    bool Takes(char sign) {
        SkipBlanks();
        if (!m_rest.starts_with(sign)) return false;
        m_rest.remove_prefix(1);
        return true;
    }
    [[noreturn]] void Fail() const { throw SourceError(m_place, "\"" + std::string(m_whole) + "\" gives no number"); }

    std::string_view m_whole, m_rest;
    const Place& m_place;
};

}  // namespace

double Calculate(std::string_view sum, const Place& place) { return Calculator(sum, place).ReadAll(); }

std::string FormatNumber(double number) {
    char digits[32];
    std::snprintf(digits, sizeof digits, "%.4f", number);
    std::string text = digits;
    // The point stops the erasing, so 100.0000 becomes "100." and then "100". A tiny negative
    // number such as -0.00001 ends as "-0", hence the last test.
    text.erase(text.find_last_not_of('0') + 1);
    if (text.ends_with('.')) text.pop_back();
    return text == "-0" ? "0" : text;
}

}  // namespace discgen
