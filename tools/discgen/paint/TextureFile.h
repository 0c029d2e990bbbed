// A ".tex" file: pictures that are painted (Painter.h), and pictures that are cut from those.
//
//     texture NAME 64 64 repeats { layers }
//     cut NAME 64 64 OTHER                            the middle of a texture that stands above
//     cut NAME 64 64 OTHER from 0 0 300 300 { … }     that part of it, made this size, and painted on
//     cut NAME 64 64 OTHER in STREAM                  in an album: the stream that it lies in
//     use loading/Places.tex                          its drawings, and its textures to cut from
//     each tile 1 2 3 { … }                           what stands in it for each word: $tile, and $i from 0
//     each language { … }                             $language is English …, $code ENG …; "@key" is that text
#pragma once

#include <map>

#include "tools/discgen/paint/Textures.h"
#include "tools/discgen/source/Statement.h"

namespace discgen {

class Painter;
class Sources;

// With each "each" written out.
std::vector<Statement> ParseTextureFile(const Sources& sources, const std::string& file);

// What several files use is painted once. By file and name.
using PaintedPictures = std::map<std::string, Canvas>;
std::vector<Texture> ReadTextureFile(const Sources& sources, const std::string& file, const Painter& painter,
                                     PaintedPictures& painted);

}  // namespace discgen
