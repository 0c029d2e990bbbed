// Letters drawn as lines: each "*.glyphs" file holds one alphabet.
//
// Lines are where the pen's middle goes, on a grid on which capitals are 12 high and small letters 8, y going up from
// the base line. The pen's thickness comes from who writes with them, so one alphabet serves thin and thick fonts.
//
//     letter d 6.8 { line 6.8 12 6.8 0; arc 3.4 4 3.4 4 0 360 }   the number is its width
//     mark acute { line -1 0 1 2 }                                from the middle of the letter's top
//     marked é e acute
#pragma once

#include <map>

#include "tools/discgen/paint/Canvas.h"
#include "tools/discgen/source/Statement.h"

namespace discgen {

struct Letter {
    float width = 0;  // between the middles of its outermost lines
    std::vector<std::vector<RwV2d>> lines;
};

class Letters {
public:
    static constexpr float kLineHeight = 18, kBaseLine = 14.5f;  // the latter from the line's top

    explicit Letters(const std::vector<Statement>& statements);

    const std::map<char16_t, Letter>& GetAll() const { return m_letters; }
    // The cut for lines of a few pixels: wider, and small letters take room from their necks and tails.
    Letters ForSmallSizes() const;
    // To the same place of the next letter.
    static float GetAdvance(const Letter& letter, float pen) { return letter.width + pen + kGap; }

    // `position` is where the text begins on its base line; the scale turns the grid into pixels.
    void Write(Mask& mask, std::u16string_view text, RwV2d position, float scale, float pen) const;
    float Measure(std::u16string_view text, float scale, float pen) const;
    static void Draw(Mask& mask, const Letter& letter, RwV2d position, float scale, float pen);

private:
    static constexpr float kGap = 1.3f;

    void ReadLetter(const Statement& statement);
    void ReadMark(const Statement& statement);
    void ReadMarked(const Statement& statement);
    void Add(const Statement& statement, const std::string& character, Letter letter);
    const Letter& Find(char16_t code) const;

    std::map<char16_t, Letter> m_letters;
    std::map<std::string, Letter> m_marks;
};

}  // namespace discgen
