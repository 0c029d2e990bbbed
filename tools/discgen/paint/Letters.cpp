/*
 * Reads an alphabet from statements and turns texts into strokes on a mask. Curves and arcs are
 * broken into short straight lines while reading, so a stored letter is just a width and lists of
 * points, and drawing only has to move and scale them. Statements count in their order: a marked
 * letter is put together from a letter and a mark that came before it. Writing and measuring step
 * on by the same advance, so a measured width fits what is drawn.
 */
#include "tools/discgen/paint/Letters.h"

#include <algorithm>
#include <cmath>

#include "tools/discgen/source/Wide.h"
#include "tools/discgen/source/Words.h"

namespace discgen {

namespace {

constexpr float kDegree = 0.017453293f;

// Rounder than a box, squarer than an ellipse: small letters stay open inside.
float Squared(float value) { return std::copysign(std::pow(std::fabs(value), 0.88f), value); }

// The numbers are the middle, the two radii, and the first and last angle in degrees, counted from
// the right and, with y going up, against the clock. There is one step for every 6 degrees: 0 to
// 360 gives 61 points, the last on top of the first, which closes the ring. At least one step
// keeps the division below from being by zero.
std::vector<RwV2d> Arc(const std::vector<float>& v) {
    const int steps = std::max(static_cast<int>(std::fabs(v[5] - v[4]) / 6), 1);
    std::vector<RwV2d> line;
    for (int i = 0; i <= steps; ++i) {
        const float angle = (v[4] + (v[5] - v[4]) * static_cast<float>(i) / static_cast<float>(steps)) * kDegree;
        line.push_back({v[0] + v[2] * Squared(std::cos(angle)), v[1] + v[3] * Squared(std::sin(angle))});
    }
    return line;
}

// One begin, then three points for each piece.
std::vector<RwV2d> Curve(const std::vector<float>& v) {
    constexpr int kSteps = 10;
    std::vector<RwV2d> line{{v[0], v[1]}};
    // The end of one piece is the begin of the next, so 8 numbers are read but only 6 stepped
    // over: 8 make one piece, 14 make two. Steps count from 1 because the point at t = 0 is there
    // already.
    for (size_t at = 0; at + 7 < v.size(); at += 6) {
        for (int i = 1; i <= kSteps; ++i) {
            const float t = static_cast<float>(i) / kSteps, s = 1 - t;
            const float w[] = {s * s * s, 3 * s * s * t, 3 * s * t * t, t * t * t};
            RwV2d point;
            for (size_t k = 0; k < 4; ++k) {
                point.x += w[k] * v[at + 2 * k];
                point.y += w[k] * v[at + 2 * k + 1];
            }
            line.push_back(point);
        }
    }
    return line;
}

std::vector<RwV2d> ReadLine(const Statement& statement) {
    Words words(statement);
    const std::vector<float> numbers = words.Reals();
    words.End();
    const auto wants = [&](bool right) {
        if (!right) statement.Fail("\"" + statement.Head() + "\" has a wrong count of numbers");
    };
    if (statement.Head() == "arc") {
        wants(numbers.size() == 6);
        return Arc(numbers);
    }
    if (statement.Head() == "curve") {
        // That is 8, 14, 20 and so on. Curve and Arc index their numbers without looking at the
        // count, so it must be settled before they run.
        wants(numbers.size() >= 8 && numbers.size() % 6 == 2);
        return Curve(numbers);
    }
    if (statement.Head() != "line") statement.Fail("letters are made of \"line\", \"curve\" and \"arc\"");
    wants(numbers.size() >= 2 && numbers.size() % 2 == 0);
    std::vector<RwV2d> line;
    for (size_t i = 0; i < numbers.size(); i += 2) line.push_back({numbers[i], numbers[i + 1]});
    return line;
}

float HighestOf(const Letter& letter) {
    float highest = 0;
    for (const auto& line : letter.lines) {
        for (const RwV2d& point : line) highest = std::max(highest, point.y);
    }
    return highest;
}

bool IsSmallLetter(char16_t code) {
    return (code >= u'a' && code <= u'z') || (code >= u'ß' && code <= u'ÿ') || code == u'ı' || code == u'œ';
}

// Straight from one of these heights to the next. Dots and marks keep their distance from the letter.
float RaiseSmallLetter(float y) {
    // A height of 4 is halfway from 0 to 8 and becomes 4.65; the neck of a "d" goes from 12 to
    // about 12.93. The search begins at the second row so that above[-1] exists, and heights
    // beyond either end carry on along the nearest stretch.
    constexpr struct {
        float drawn, raised;
    } kHeights[] = {{-4, -3.1f}, {0, 0}, {8, 9.3f}, {11.3f, 12.7f}, {12.2f, 13}};
    const auto* above = std::begin(kHeights) + 1;
    while (y > above->drawn && above + 1 != std::end(kHeights)) ++above;
    return std::lerp(above[-1].raised, above->raised, (y - above[-1].drawn) / (above->drawn - above[-1].drawn));
}

}  // namespace

Letters::Letters(const std::vector<Statement>& statements) {
    for (const Statement& statement : statements) {
        if (statement.Head() == "letter") {
            ReadLetter(statement);
        } else if (statement.Head() == "mark") {
            ReadMark(statement);
        } else if (statement.Head() == "marked") {
            ReadMarked(statement);
        } else {
            statement.Fail("an alphabet has \"letter\", \"mark\" and \"marked\"");
        }
    }
}

void Letters::Add(const Statement& statement, const std::string& character, Letter letter) {
    const std::u16string code = ToWide(character, statement.place);
    if (code.size() != 1) statement.Fail("\"" + character + "\" is not one character");
    if (!m_letters.emplace(code[0], std::move(letter)).second) statement.Fail("\"" + character + "\" is there twice");
}

void Letters::ReadLetter(const Statement& statement) {
    Words words(statement);
    const std::string character = words.Text("a character");
    Letter letter;
    letter.width = words.Real();
    words.End();
    for (const Statement& line : statement.block) letter.lines.push_back(ReadLine(line));
    Add(statement, character, std::move(letter));
}

void Letters::ReadMark(const Statement& statement) {
    Words words(statement);
    const std::string name = words.Text("a name");
    Letter mark;
    // A mark needs no width, so the field serves as a flag that ReadMarked tests: 1 for below, 0
    // for above.
    mark.width = words.Takes("below");  // hangs on the base line
    words.End();
    for (const Statement& line : statement.block) mark.lines.push_back(ReadLine(line));
    if (!m_marks.emplace(name, std::move(mark)).second) statement.Fail("mark \"" + name + "\" is there twice");
}

void Letters::ReadMarked(const Statement& statement) {
    constexpr float kAbove = 2.4f;
    Words words(statement);
    const std::string character = words.Text("a character"), base = words.Text("the letter below its mark");
    const std::string name = words.Text("a mark");
    words.End();
    const std::u16string code = ToWide(base, statement.place);
    const auto plain = m_letters.find(code.empty() ? u'\0' : code[0]);
    const auto mark = m_marks.find(name);
    if (plain == m_letters.end()) statement.Fail("no letter \"" + base + "\" yet");
    if (mark == m_marks.end()) statement.Fail("no mark \"" + name + "\" yet");
    Letter letter = plain->second;
    // Over a letter 8 high the mark's zero is at 10.4. The base may itself be a marked letter; a
    // mark above then goes over the earlier one, as HighestOf sees its lines too.
    const float bottom = mark->second.width > 0 ? 0 : HighestOf(letter) + kAbove;
    for (std::vector<RwV2d> line : mark->second.lines) {
        for (RwV2d& point : line) point = {point.x + letter.width / 2, point.y + bottom};
        letter.lines.push_back(std::move(line));
    }
    Add(statement, character, std::move(letter));
}

Letters Letters::ForSmallSizes() const {
    constexpr float kWider = 1.25f, kHigher = 1.07f;
    Letters cut = *this;
    for (auto& [code, letter] : cut.m_letters) {
        if (code >= u'Ⓐ') continue;  // buttons are round, and as high as they can be
        letter.width *= kWider;
        for (auto& line : letter.lines) {
            for (RwV2d& point : line) {
                // A capital grows from 12 to 12.84, while the body of a small letter grows from 8
                // to 9.3.
                point = {point.x * kWider, IsSmallLetter(code) ? RaiseSmallLetter(point.y) : point.y * kHigher};
            }
        }
    }
    return cut;
}

const Letter& Letters::Find(char16_t code) const {
    // Characters that the alphabet lacks draw nothing, yet Write and Measure still step on by the
    // pen and the gap.
    static const Letter kNothing;
    const auto found = m_letters.find(code);
    return found != m_letters.end() ? found->second : kNothing;
}

void Letters::Draw(Mask& mask, const Letter& letter, RwV2d position, float scale, float pen) {
    for (std::vector<RwV2d> line : letter.lines) {
        for (RwV2d& point : line) {
            // Half the pen is added because points are where its middle goes: a line at x = 0 then
            // has its left edge on position.x. y is subtracted because pixels count downwards.
            point = {position.x + (point.x + pen / 2) * scale, position.y - point.y * scale};
        }
        mask.AddStroke(line, pen * scale);
    }
}

void Letters::Write(Mask& mask, std::u16string_view text, RwV2d position, float scale, float pen) const {
    for (const char16_t code : text) {
        const Letter& letter = Find(code);
        Draw(mask, letter, position, scale, pen);
        position.x += GetAdvance(letter, pen) * scale;
    }
}

float Letters::Measure(std::u16string_view text, float scale, float pen) const {
    float width = 0;
    for (const char16_t code : text) width += GetAdvance(Find(code), pen);
    // The gap after the last letter does not belong to the text: one letter 6.8 wide with a pen of
    // 2 measures 8.8 at scale 1. An empty text would come to -1.3 and is held at 0.
    return std::max(width - kGap, 0.0f) * scale;
}

}  // namespace discgen
