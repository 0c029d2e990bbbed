// Paints the pictures of the sources: layers of cut paper, one over the other.
//
//     texture Moon 64 64 {
//         fill night
//         sheet shadow 3 { ellipse 32 32 20 20 straw }   paper that throws a soft shadow on what lies below
//     }
//
// Layers that several textures of a file share stand above them as "drawing NAME { … }", and in them as "draw NAME".
// Sizes and places are in pixels, y going down. What each statement takes stands beside its function.
#pragma once

#include "tools/discgen/paint/Canvas.h"
#include "tools/discgen/source/Words.h"

namespace discgen {

class Letters;
class Palette;

class Painter {
public:
    // Both must outlive the painter.
    Painter(const Palette& palette, const Letters& letters) : m_palette(palette), m_letters(letters) {}

    Canvas Paint(int width, int height, const std::vector<Statement>& statements) const;
    void Run(Canvas& canvas, const std::vector<Statement>& statements) const;  // over what is there

private:
    using Command = void (Painter::*)(Canvas& canvas, const Statement& statement, Words& words) const;
    static Command FindCommand(const std::string& name);

    void Fill(Canvas& canvas, const Statement& statement, Words& words) const;
    void Gradient(Canvas& canvas, const Statement& statement, Words& words) const;
    void Glow(Canvas& canvas, const Statement& statement, Words& words) const;
    void Box(Canvas& canvas, const Statement& statement, Words& words) const;
    void Ellipse(Canvas& canvas, const Statement& statement, Words& words) const;
    void Dots(Canvas& canvas, const Statement& statement, Words& words) const;
    void Arc(Canvas& canvas, const Statement& statement, Words& words) const;
    void Star(Canvas& canvas, const Statement& statement, Words& words) const;
    void Erase(Canvas& canvas, const Statement& statement, Words& words) const;
    void Inside(Canvas& canvas, const Statement& statement, Words& words) const;
    void Polygon(Canvas& canvas, const Statement& statement, Words& words) const;
    void Line(Canvas& canvas, const Statement& statement, Words& words) const;
    void Hills(Canvas& canvas, const Statement& statement, Words& words) const;
    void Firs(Canvas& canvas, const Statement& statement, Words& words) const;
    void Text(Canvas& canvas, const Statement& statement, Words& words) const;
    void Sheet(Canvas& canvas, const Statement& statement, Words& words) const;
    void Repeat(Canvas& canvas, const Statement& statement, Words& words) const;
    void Strokes(Canvas& canvas, const Statement& statement, Words& words) const;
    void Grain(Canvas& canvas, const Statement& statement, Words& words) const;
    void Swell(Canvas& canvas, const Statement& statement, Words& words) const;
    void Lens(Canvas& canvas, const Statement& statement, Words& words) const;
    void Chart(Canvas& canvas, const Statement& statement, Words& words) const;
    void Paper(Canvas& canvas, const Statement& statement, Words& words) const;

    const Palette& m_palette;
    const Letters& m_letters;
};

}  // namespace discgen
