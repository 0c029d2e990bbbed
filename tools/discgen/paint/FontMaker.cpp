/*
 * Draws a font's letters into one texture with several levels and records where each letter lies.
 * The boxes are measured first and arranged on the sheet; drawing and the font's entries then both
 * rely on those same boxes and places, so they must not change in between. Boxes are in steps of
 * the letters' grid, places in pixels of the largest level, and Fineness converts between the two.
 */
#include "tools/discgen/paint/FontMaker.h"

#include <algorithm>
#include <cmath>

#include "tools/assets/pictures/FontWriter.h"

namespace discgen {

namespace {

// The texture is finer than the font's own size, so that larger texts stay sharp.
struct Fineness {
    // Needs two levels or more, or the shift would be negative. Three levels give a scale of 2, an
    // alignment of 8 and a width of 1024; four give 4, 16 and 2048. The members are set in the
    // order of their declaration, so `levels` must stay before `scale`, and `scale` before the
    // other two.
    explicit Fineness(int levelCount)
        : levels(levelCount), scale(1 << (levels - 2)), align(4 * scale), width(512 * scale) {}
    int levels;
    int scale;  // pixels to a step of the letters' grid
    int align;  // letters don't touch in smaller levels of the texture either
    int width;  // of the texture
};

// Whole pixels of the grid around the letter, with a margin for soft edges.
struct Box {
    int left, top, width, height;
};

Box BoxOf(const Letter& letter, float pen) {
    // Half the pen, and half a step more for the soft edge. With a pen of 2 and points from x = 0
    // to 10, the line's middle runs from 1 to 11, and the box from -1 to 13.
    const float reach = pen / 2 + 0.5f;
    RwV2d least{0, 0}, most{0, 0};
    bool first = true;
    for (const auto& line : letter.lines) {
        for (const RwV2d& point : line) {
            // Letters measure y upwards from the base line, while boxes measure it downwards.
            const float x = point.x + pen / 2, y = Letters::kBaseLine - point.y;
            least = first ? RwV2d{x, y} : RwV2d{std::min(least.x, x), std::min(least.y, y)};
            most = first ? RwV2d{x, y} : RwV2d{std::max(most.x, x), std::max(most.y, y)};
            first = false;
        }
    }
    // A letter without points gets an empty box, but still has a place and an entry in the font.
    if (first) return {};
    const int left = static_cast<int>(std::floor(least.x - reach)), top = static_cast<int>(std::floor(least.y - reach));
    return {left, top, static_cast<int>(std::ceil(most.x + reach)) - left,
            static_cast<int>(std::ceil(most.y + reach)) - top};
}

// For values from 0 on: 13 in steps of 8 becomes 16.
int RoundUp(int value, int step) { return (value + step - 1) / step * step; }

struct Sheet {
    std::map<char16_t, RwV2d> places;
    int height;
};

// Row by row.
Sheet Arrange(const std::map<char16_t, Box>& boxes, const Fineness& fine) {
    Sheet sheet;
    int x = 0, y = 0, rowHeight = 0;
    for (const auto& [code, box] : boxes) {
        // Adding half the alignment before rounding leaves a gap of at least 2 * scale pixels. The
        // smallest level is shrunk by just that much, so one pixel of the gap remains there, and
        // places still fall on whole pixels.
        const int width = RoundUp(box.width * fine.scale + fine.align / 2, fine.align);
        if (x + width > fine.width) {
            x = 0;
            y += rowHeight;
            rowHeight = 0;
        }
        sheet.places[code] = {static_cast<float>(x), static_cast<float>(y)};
        x += width;
        rowHeight = std::max(rowHeight, RoundUp(box.height * fine.scale + fine.align / 2, fine.align));
    }
    // A power of two, so 300 rows become 512. The last row of letters isn't in `y` yet, hence the
    // sum.
    sheet.height = 1;
    while (sheet.height < y + rowHeight) sheet.height *= 2;
    return sheet;
}

Canvas Draw(const Letters& letters, const std::map<char16_t, Box>& boxes, const Sheet& sheet, const Fineness& fine,
            float pen, int level) {
    const int shrink = 1 << level;
    // Every level is drawn from the letters' lines, not halved from the one before. At a fine
    // scale of 2, the levels have 2, 1 and 0.5 pixels to a step.
    const float scale = static_cast<float>(fine.scale) / static_cast<float>(shrink);
    Mask mask(fine.width / shrink, sheet.height / shrink);
    for (const auto& [code, letter] : letters.GetAll()) {
        const Box& box = boxes.at(code);
        const RwV2d& place = sheet.places.at(code);
        // Shifts the letter so that its box, and not its origin, begins at the place. For a place
        // at x = 64 on level 1, a box that starts at -1 and a scale of 1, the origin goes to 32 +
        // 1 = 33.
        Letters::Draw(
            mask, letter,
            {place.x / static_cast<float>(shrink) - static_cast<float>(box.left) * scale,
             place.y / static_cast<float>(shrink) + (Letters::kBaseLine - static_cast<float>(box.top)) * scale},
            scale, pen);
    }
    Canvas canvas(mask.GetWidth(), mask.GetHeight());
    // Uncovered pixels become white too, though transparent, so that filtering at a letter's edge
    // doesn't mix in another colour.
    canvas.Paint([](float, float) { return RwRGBAReal{1, 1, 1, 0}; });
    canvas.Paint(mask, {1, 1, 1, 1});
    return canvas;
}

}  // namespace

MadeFont MakeFont(const std::string& name, const Letters& letters, float pen, bool large) {
    const Fineness fine(large ? 4 : 3);
    std::map<char16_t, Box> boxes;
    for (const auto& [code, letter] : letters.GetAll()) boxes[code] = BoxOf(letter, pen);
    const Sheet sheet = Arrange(boxes, fine);

    MadeFont font{{name, {}, false}, {}};
    for (int level = 0; level < fine.levels; ++level) {
        font.texture.levels.push_back(Draw(letters, boxes, sheet, fine, pen, level));
    }
    assets::FontWriter writer(name, name, Letters::kLineHeight);
    for (const auto& [code, letter] : letters.GetAll()) {
        const Box& box = boxes[code];
        const RwV2d& place = sheet.places.at(code);
        const float width = static_cast<float>(box.width), height = static_cast<float>(box.height);
        const float sheetWidth = static_cast<float>(fine.width), sheetHeight = static_cast<float>(sheet.height);
        // The first four numbers are parts of the whole texture and so hold for every level; the
        // rest stay in steps of the grid. The gap is left out: a width of 14 at x = 64, with a
        // scale of 2 and a sheet of 1024, runs from 64/1024 to 92/1024.
        writer.Add(code,
                   {place.x / sheetWidth, place.y / sheetHeight,
                    (place.x + width * static_cast<float>(fine.scale)) / sheetWidth,
                    (place.y + height * static_cast<float>(fine.scale)) / sheetHeight, static_cast<float>(box.left),
                    static_cast<float>(box.top), width, height, Letters::GetAdvance(letter, pen)});
    }
    font.resource = writer.Write();
    return font;
}

}  // namespace discgen
