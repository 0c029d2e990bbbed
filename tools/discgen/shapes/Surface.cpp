/*
 * Gives the corners of a mesh their final texture places, either on a repeating texture or within
 * one field of a chart, and paints those charts. Take reads the choice from a statement, and PutOn
 * applies it to the rim or to the rest. TakeField, PutOn and MakeChart must agree on the numbering
 * of the fields: five shades for each colour, eight fields to a row. PutOn reads texture places as
 * lengths and overwrites them, so each facet should go through it only once.
 */
#include "tools/discgen/shapes/Surface.h"

#include <algorithm>

#include "tools/discgen/paint/Noise.h"
#include "tools/discgen/source/Palette.h"

namespace discgen {

namespace {

// A chart is 512 pixels wide and high and has 64 fields, enough for 12 colours with all five
// shades. The margin leaves 48 pixels of each field for use.
constexpr int kFieldsPerRow = 8, kFieldSize = 64, kMargin = 8, kShades = 5;
constexpr float kMetres = 1;  // that a field covers at least; longer pieces stretch it

struct Range {
    float low = 1e9f, high = -1e9f;

    void Add(float value) {
        low = std::min(low, value);
        high = std::max(high, value);
    }
    float GetLength() const { return high - low; }
    // A piece 0.25 long covers a quarter of the field, while one of 3 is squeezed into the whole
    // of it.
    float Share(float value) const { return (value - low) / std::max(GetLength(), kMetres); }
};

int TakeField(Words& words, const Statement& user, const Palette& palette) {
    std::string colour = words.Text("a colour");
    int shade = 0;
    const size_t sign = colour.find_first_of("+-");
    if (sign != std::string::npos) {
        const std::string number = colour.substr(sign + 1);
        if (number != "1" && number != "2") user.Fail("\"" + colour + "\": shades go from -2 to +2");
        shade = (number[0] - '0') * (colour[sign] == '-' ? -1 : 1);
        colour.resize(sign);
    }
    // The shade moves from -2..2 to 0..4. Colour 3 with +1 gives 3 * 5 + 1 + 2 = 18.
    return palette.IndexOf(colour, user) * kShades + shade + 2;
}

// Both textures repeat within a field, as they are drawn over its margins too.
float Grain(bool wood, float x, float y, int field) {
    constexpr float kWood = 0.13f, kPaper = 0.07f;
    if (!wood) return kPaper * (Noise(x / 3, y / 3, field) * 0.6f + Noise(x, y, field + 99) * 0.4f);
    // Bending x slowly along y makes the lines waver. Below, y is divided by far more than x,
    // which draws the pattern out into grain along y.
    const float bent = x + 3 * Noise(y / 30, 0.5f, field);
    const float rings = Noise(bent / 5, y / 60, field + 7), fibres = Noise(bent, y / 18, field + 13);
    return kWood * (rings * 0.65f + fibres * 0.35f);
}

}  // namespace

bool Surface::Take(Words& words, const Statement& user, const Palette& palette) {
    const bool wood = words.Takes("wood");
    // The empty metres are 0, which is how PutOn knows a chart from a repeating texture.
    if (wood || words.Takes("paper")) {
        *this = {wood ? "Wood" : "Paper", {}, TakeField(words, user, palette)};
        return true;
    }
    if (!words.Takes("texture")) return false;
    texture = words.Text("a texture");
    metres.x = metres.y = words.Real();
    if (words.IsNumber()) metres.y = words.Real();
    // 0 would make PutOn take the texture for a chart.
    if (metres.x <= 0 || metres.y <= 0) user.Fail("a texture repeats after more than 0 metres");
    return true;
}

void Surface::PutOn(Mesh& mesh, bool rim) const {
    // The extent of all chosen facets has to be known before the first corner is changed, as they
    // share one field.
    Range u, v;
    for (const Facet& facet : mesh.facets) {
        for (const Corner& corner : facet.corners) {
            if (facet.rim != rim) continue;
            u.Add(corner.uv.u);
            v.Add(corner.uv.v);
        }
    }
    const bool lies = u.GetLength() > v.GetLength();  // the grain runs along the longer side
    for (Facet& facet : mesh.facets) {
        if (facet.rim != rim) continue;
        facet.texture = texture;
        for (Corner& corner : facet.corners) {
            RwTexCoords& uv = corner.uv;
            if (metres.x > 0) {
                uv = {uv.u / metres.x, uv.v / metres.y};
                continue;
            }
            const float across = lies ? v.Share(uv.v) : u.Share(uv.u), along = lies ? u.Share(uv.u) : v.Share(uv.v);
            const auto place = [](int begin, float share) {
                return (static_cast<float>(begin * kFieldSize + kMargin) + share * (kFieldSize - 2 * kMargin)) /
                       (kFieldsPerRow * kFieldSize);
            };
            // Field 18 is column 2 in row 2, so both coordinates go from 136 / 512 to 184 / 512,
            // which keeps them off the neighbouring fields.
            uv = {place(field % kFieldsPerRow, across), place(field / kFieldsPerRow, along)};
        }
    }
}

Canvas MakeChart(const Palette& palette, bool wood) {
    constexpr float kSteps[kShades] = {0.55f, 0.28f, 0, 0.28f, 0.55f};  // towards ink or cream
    Canvas chart(kFieldsPerRow * kFieldSize, kFieldsPerRow * kFieldSize);
    const std::vector<RwRGBAReal> colours = palette.GetAll();
    const RwRGBAReal dark{0.1f, 0.07f, 0.12f, 1}, light{1, 0.96f, 0.86f, 1};
    chart.Paint([&](float x, float y) {
        // The reverse of TakeField: pixel (130, 140) lies in field 2 * 8 + 2 = 18, which is colour
        // 3 and shade 3, one step lighter.
        const int field = static_cast<int>(y) / kFieldSize * kFieldsPerRow + static_cast<int>(x) / kFieldSize;
        const size_t colour = static_cast<size_t>(field) / kShades;
        // Fields beyond the palette turn magenta, which stands out if a mesh ever uses one.
        if (colour >= colours.size()) return RwRGBAReal{1, 0, 1, 1};
        const int shade = field % kShades;
        const RwRGBAReal &base = colours[colour], &towards = shade < 2 ? dark : light;
        const float step = kSteps[shade], bright = 1 + Grain(wood, x, y, field);
        return RwRGBAReal{(base.red + (towards.red - base.red) * step) * bright,
                          (base.green + (towards.green - base.green) * step) * bright,
                          (base.blue + (towards.blue - base.blue) * step) * bright, 1};
    });
    return chart;
}

}  // namespace discgen
