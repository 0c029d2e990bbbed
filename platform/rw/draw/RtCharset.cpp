/*
 * Turns a table of dot patterns into one texture of all letters and draws text with it as textured
 * boxes. RtCharsetCreate paints the texture once, asking RtCharsetHasPixel for each dot, so the
 * texture and whoever draws pixel by pixel share the same shapes. RtCharsetPrint only gathers
 * triangles in the charset, one list for the grounds and one for the letters; RtCharsetFlush draws
 * both lists and empties them. IndexOf finds a character's place in the table for both ways of
 * drawing.
 */
#include "platform/rw/draw/RtCharset.h"

#include <vector>

#include "platform/rw/draw/RwIm2D.h"
#include "platform/rw/draw/RwRenderState.h"
#include "platform/rw/materials/RwRaster.h"
#include "platform/rw/materials/RwTexture.h"

namespace {

// Five dots wide and seven high, from the space on, sixteen beside each other.
// clang-format off
constexpr const char* kLetters[] = {
    "..... ..#.. .#.#. .#.#. ..#.. ##... .##.. .##.. ...#. .#... ..... ..... ..... ..... ..... .....",
    "..... ..#.. .#.#. .#.#. .#### ##..# #..#. ..#.. ..#.. ..#.. ..#.. ..#.. ..... ..... ..... ....#",
    "..... ..#.. .#.#. ##### #.#.. ...#. #.#.. .#... .#... ...#. #.#.# ..#.. ..... ..... ..... ...#.",
    "..... ..#.. ..... .#.#. .###. ..#.. .#... ..... .#... ...#. .###. ##### ..... ##### ..... ..#..",
    "..... ..#.. ..... ##### ..#.# .#... #.#.# ..... .#... ...#. #.#.# ..#.. .##.. ..... ..... .#...",
    "..... ..... ..... .#.#. ####. #..## #..#. ..... ..#.. ..#.. ..#.. ..#.. ..#.. ..... .##.. #....",
    "..... ..#.. ..... .#.#. ..#.. ...## .##.# ..... ...#. .#... ..... ..... .#... ..... .##.. .....",

    ".###. ..#.. .###. ##### ...#. ##### ..##. ##### .###. .###. ..... ..... ...#. ..... .#... .###.",
    "#...# .##.. #...# ...#. ..##. #.... .#... ....# #...# #...# .##.. .##.. ..#.. ..... ..#.. #...#",
    "#..## ..#.. ....# ..#.. .#.#. ####. #.... ...#. #...# #...# .##.. .##.. .#... ##### ...#. ....#",
    "#.#.# ..#.. ...#. ...#. #..#. ....# ####. ..#.. .###. .#### ..... ..... #.... ..... ....# ...#.",
    "##..# ..#.. ..#.. ....# ##### ....# #...# .#... #...# ....# .##.. .##.. .#... ##### ...#. ..#..",
    "#...# ..#.. .#... #...# ...#. #...# #...# .#... #...# ...#. .##.. ..#.. ..#.. ..... ..#.. .....",
    ".###. .###. ##### .###. ...#. .###. .###. .#... .###. .##.. ..... .#... ...#. ..... .#... ..#..",

    ".###. .###. ####. .###. ###.. ##### ##### .###. #...# .###. ..### #...# #.... #...# #...# .###.",
    "#...# #...# #...# #...# #..#. #.... #.... #...# #...# ..#.. ...#. #..#. #.... ##.## #...# #...#",
    "....# #...# #...# #.... #...# #.... #.... #.... #...# ..#.. ...#. #.#.. #.... #.#.# ##..# #...#",
    ".##.# #...# ####. #.... #...# ####. ####. #.### ##### ..#.. ...#. ##... #.... #.#.# #.#.# #...#",
    "#.#.# ##### #...# #.... #...# #.... #.... #...# #...# ..#.. ...#. #.#.. #.... #...# #..## #...#",
    "#.#.# #...# #...# #...# #..#. #.... #.... #...# #...# ..#.. #..#. #..#. #.... #...# #...# #...#",
    ".###. #...# ####. .###. ###.. ##### #.... .#### #...# .###. .##.. #...# ##### #...# #...# .###.",

    "####. .###. ####. .#### ##### #...# #...# #...# #...# #...# ##### .###. ..... .###. ..#.. .....",
    "#...# #...# #...# #.... ..#.. #...# #...# #...# #...# #...# ....# .#... #.... ...#. .#.#. .....",
    "#...# #...# #...# #.... ..#.. #...# #...# #...# .#.#. #...# ...#. .#... .#... ...#. #...# .....",
    "####. #...# ####. .###. ..#.. #...# #...# #.#.# ..#.. .#.#. ..#.. .#... ..#.. ...#. ..... .....",
    "#.... #.#.# #.#.. ....# ..#.. #...# #...# #.#.# .#.#. ..#.. .#... .#... ...#. ...#. ..... .....",
    "#.... #..#. #..#. ....# ..#.. #...# .#.#. #.#.# #...# ..#.. #.... .#... ....# ...#. ..... .....",
    "#.... .##.# #...# ####. ..#.. .###. ..#.. .#.#. #...# ..#.. ##### .###. ..... .###. ..... #####",

    ".#... ..... #.... ..... ....# ..... ..##. ..... #.... ..#.. ...#. #.... .##.. ..... ..... .....",
    "..#.. ..... #.... ..... ....# ..... .#..# .#### #.... ..... ..... #.... ..#.. ..... ..... .....",
    "...#. .###. #.##. .###. .##.# .###. .#... #...# #.##. .##.. ..##. #..#. ..#.. ##.#. #.##. .###.",
    "..... ....# ##..# #.... #..## #...# ###.. #...# ##..# ..#.. ...#. #.#.. ..#.. #.#.# ##..# #...#",
    "..... .#### #...# #.... #...# ##### .#... .#### #...# ..#.. ...#. ##... ..#.. #.#.# #...# #...#",
    "..... #...# #...# #...# #...# #.... .#... ....# #...# ..#.. #..#. #.#.. ..#.. #...# #...# #...#",
    "..... .#### ####. .###. .#### .###. .#... .###. #...# .###. .##.. #..#. .###. #...# #...# .###.",

    "..... ..... ..... ..... .#... ..... ..... ..... ..... ..... ..... ...#. ..#.. .#... ..... #####",
    "..... ..... ..... ..... .#... ..... ..... ..... ..... ..... ..... ..#.. ..#.. ..#.. ..... #####",
    "####. .##.# #.##. .###. ###.. #...# #...# #...# #...# #...# ##### ..#.. ..#.. ..#.. .#... #####",
    "#...# #..## ##..# #.... .#... #...# #...# #...# .#.#. #...# ...#. .#... ..#.. ...#. #.#.# #####",
    "####. .#### #.... .###. .#... #...# #...# #.#.# ..#.. .#### ..#.. ..#.. ..#.. ..#.. ...#. #####",
    "#.... ....# #.... ....# .#..# #..## .#.#. #.#.# .#.#. ....# .#... ..#.. ..#.. ..#.. ..... #####",
    "#.... ....# #.... ####. ..##. .##.# ..#.. .#.#. #...# .###. ##### ...#. ..#.. .#... ..... #####",
};
// clang-format on

constexpr RwInt32 kColumns = 16, kRows = 6, kDotsWide = 5, kDotsHigh = 7;
// 16 columns and 6 rows make 96 letters, from the space to code 127, whose filled box also stands
// for unknown ones. The raster is thus 128 by 84 pixels.
constexpr RtCharsetDesc kDesc{kRtCharsetWidth, kRtCharsetHeight, kDotsWide, kDotsHigh,
                              kColumns* kRows, kColumns,         kRows};
// The dots that make up the lines of a letter on the screen; two lines remain free.
constexpr RwInt32 kLines[] = {0, 0, 1, 2, 2, 3, 3, 4, 4, 5, 6, 6};

// The cast keeps codes from 128 up from turning negative where char is signed. They and the
// control characters end at the last index: 'A' gives 65 - 32 = 33, a newline 10 - 32 = -22 and
// therefore 95.
RwInt32 IndexOf(char letter) {
    const RwInt32 index = static_cast<unsigned char>(letter) - ' ';
    return index >= 0 && index < kDesc.count ? index : kDesc.count - 1;
}

RwRaster* MakeRaster() {
    RwRaster* raster =
        RwRasterCreate(kColumns * kDesc.width, kRows * kDesc.height, 32, rwRASTERTYPETEXTURE | rwRASTERFORMAT8888);
    RwRGBA* pixels = reinterpret_cast<RwRGBA*>(RwRasterLock(raster, 0, rwRASTERLOCKWRITE));
    for (RwInt32 letter = 0; letter < kDesc.count; ++letter) {
        const RwInt32 column = letter % kColumns, row = letter / kColumns;
        // Both loops begin at 1 because the box has a free border: of its 14 lines, 1 to 12 hold
        // dots, and of its 8 columns, 1 to 5.
        for (RwInt32 y = 1; y <= static_cast<RwInt32>(std::size(kLines)); ++y) {
            // Takes raster->width as the distance between lines, counted in pixels. 'A', index 33,
            // lies in column 1 and row 2, so its line y = 1 begins at pixel (2 * 14 + 1) * 128 + 8
            // = 3720.
            RwRGBA* line = pixels + (row * kDesc.height + y) * raster->width + column * kDesc.width;
            for (RwInt32 x = 1; x <= kDotsWide; ++x) {
                const bool set = RtCharsetHasPixel(static_cast<char>(' ' + letter), x, y);
                // The shape is in the alpha alone; white leaves the colour to the vertices, so one
                // raster serves any foreground.
                line[x] = {255, 255, 255, static_cast<RwUInt8>(set ? 255 : 0)};
            }
        }
    }
    RwRasterUnlock(raster);
    return raster;
}

}  // namespace

// Owns its raster. Both lists grow together, by six vertices each for a character, so when one is
// empty the other is too.
struct RtCharset {
    RwRaster* raster;
    RwRGBA fore, back;
    std::vector<RwIm2DVertex> letters, ground;  // two triangles for each letter
};

static void AddBox(std::vector<RwIm2DVertex>& vertices, RwReal x, RwReal y, const RwRGBA& color, RwInt32 letter) {
    const RwReal u = static_cast<RwReal>(letter % kColumns), v = static_cast<RwReal>(letter / kColumns);
    // Steps right and down, 0 or 1, for the corners of two triangles. The same step moves the
    // place by a whole box and the texture coordinates by one cell: letter 33 gets u from 1/16 to
    // 2/16 and v from 2/6 to 3/6.
    for (const auto& [right, down] : {std::pair{0, 0}, {0, 1}, {1, 1}, {0, 0}, {1, 1}, {1, 0}}) {
        vertices.push_back({x + static_cast<RwReal>(right * kDesc.width), y + static_cast<RwReal>(down * kDesc.height),
                            RwIm2DGetNearScreenZ(), color.red, color.green, color.blue, color.alpha,
                            (u + static_cast<RwReal>(right)) / kColumns, (v + static_cast<RwReal>(down)) / kRows});
    }
}

// With a null raster the vertex colours are drawn plain. Clearing the list keeps its memory for
// the next text.
static void Draw(RwRaster* raster, std::vector<RwIm2DVertex>& vertices) {
    RwRenderStateSet(rwRENDERSTATETEXTURERASTER, raster);
    RwIm2DRenderPrimitive(rwPRIMTYPETRILIST, vertices.data(), static_cast<RwInt32>(vertices.size()));
    vertices.clear();
}

bool RtCharsetOpen() { return true; }
void RtCharsetClose() {}

// Copies both colours, so the caller's need not live on. The caller ends the charset with
// RtCharsetDestroy.
RtCharset* RtCharsetCreate(const RwRGBA* foreColor, const RwRGBA* backColor) {
    return new RtCharset{MakeRaster(), *foreColor, *backColor, {}, {}};
}

// Null is allowed. Text printed since the last flush is lost.
void RtCharsetDestroy(RtCharset* charset) {
    if (charset) {
        RwRasterDestroy(charset->raster);
        delete charset;
    }
}

// One description serves all charsets, so the argument isn't looked at.
const RtCharsetDesc* RtCharsetGetDesc(const RtCharset*) { return &kDesc; }

bool RtCharsetHasPixel(char letter, RwInt32 x, RwInt32 y) {
    // Pixels of the free border, or outside the box, are simply not covered, so a caller may walk
    // the whole box from 0.
    if (x < 1 || x > kDotsWide || y < 1 || y > static_cast<RwInt32>(std::size(kLines))) return false;
    const RwInt32 index = IndexOf(letter);
    // Each row of letters takes 7 strings, each letter 6 characters with the blank after it. For
    // 'A' at x = 3, y = 1 that is string 2 * 7 + 0 = 14, character 1 * 6 + 2 = 8, a '#'.
    return kLetters[index / kColumns * kDotsHigh + kLines[y - 1]][index % kColumns * (kDotsWide + 1) + x - 1] == '#';
}

// Moves 8 pixels on for each character and knows no line breaks: a newline is shown as a filled
// box on the same line.
void RtCharsetPrint(RtCharset* charset, const char* text, RwInt32 x, RwInt32 y) {
    for (; *text; ++text, x += kDesc.width) {
        // Letter 0 is only a filler: the ground is drawn without a raster, so its texture
        // coordinates have no effect.
        AddBox(charset->ground, static_cast<RwReal>(x), static_cast<RwReal>(y), charset->back, 0);
        AddBox(charset->letters, static_cast<RwReal>(x), static_cast<RwReal>(y), charset->fore, IndexOf(*text));
    }
}

void RtCharsetFlush(RtCharset* charset) {
    if (charset->letters.empty()) {
        return;
    }
    // Only these two states are changed here, and both are put back at the end, so a flush may
    // come between other drawing.
    void *raster = nullptr, *filter = nullptr;
    RwRenderStateGet(rwRENDERSTATETEXTURERASTER, &raster);
    RwRenderStateGet(rwRENDERSTATETEXTUREFILTER, &filter);
    // A cell of 8 by 14 texels covers as many pixels, so the nearest texel gives sharp dots
    // without a blend of neighbours.
    RwRenderStateSet(rwRENDERSTATETEXTUREFILTER, rwFILTERNEAREST);
    // All grounds come before all letters, so where texts of one flush overlap, no ground is drawn
    // over a letter.
    Draw(nullptr, charset->ground);
    Draw(charset->raster, charset->letters);
    RwRenderStateSet(rwRENDERSTATETEXTUREFILTER, filter);
    RwRenderStateSet(rwRENDERSTATETEXTURERASTER, raster);
}
