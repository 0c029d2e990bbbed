// What lies on the triangles of a part.
//
//     wood COLOUR, paper COLOUR       a painted field of the chart "Wood" or "Paper"; COLOUR is a name of the palette,
//                                     with +1, +2, -1 or -2 behind it for lighter and darker ones
//     texture NAME METRES             a texture that repeats after so many metres; a second number is for its height
//
// Charts hold all colours in one texture, so that a model of many colours is drawn at once.
#pragma once

#include "tools/discgen/paint/Canvas.h"
#include "tools/discgen/shapes/Mesh.h"
#include "tools/discgen/source/Words.h"

namespace discgen {

class Palette;

struct Surface {
    std::string texture;
    RwV2d metres{1, 1};  // of the texture; 0: a field of a chart
    int field = 0;

    // False when the next word is none of its own.
    bool Take(Words& words, const Statement& user, const Palette& palette);
    // Puts itself on the mesh's sides, or on all else.
    void PutOn(Mesh& mesh, bool rim) const;
};

// A chart with the grain of wood or the fibres of paper.
Canvas MakeChart(const Palette& palette, bool wood);

}  // namespace discgen
