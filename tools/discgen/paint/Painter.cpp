/*
 * Turns statements into a picture. Run finds the method for each statement's first word in a table
 * and lets it read its words and paint on the canvas, so later statements work on what earlier
 * ones left. Shapes are first collected in a mask and then painted in a colour, while other
 * commands work out a colour for each pixel. Commands with a block paint it on a canvas of its
 * own, of the same size, and then join the two, so blocks can be nested. Whatever looks random
 * comes from Chance and Noise with the statement's seed, so the same statements give the same
 * picture.
 */
#include "tools/discgen/paint/Painter.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

#include "tools/discgen/paint/Letters.h"
#include "tools/discgen/paint/Noise.h"
#include "tools/discgen/shapes/Surface.h"
#include "tools/discgen/source/Palette.h"
#include "tools/discgen/source/Wide.h"

namespace discgen {

namespace {

// A share of 0 gives the first colour and 1 the second, alpha included. The share is not clamped
// here, so callers keep it in range.
RwRGBAReal Mix(const RwRGBAReal& a, const RwRGBAReal& b, float share) {
    return {a.red + (b.red - a.red) * share, a.green + (b.green - a.green) * share, a.blue + (b.blue - a.blue) * share,
            a.alpha + (b.alpha - a.alpha) * share};
}

// Makes colours lighter or darker in proportion: a shade of 0.1 turns 0.5 into 0.55, and 0 changes
// nothing. Alpha stays, so see-through places remain so.
void Shade(Canvas& canvas, const auto& shade) {
    for (int y = 0; y < canvas.GetHeight(); ++y) {
        for (int x = 0; x < canvas.GetWidth(); ++x) {
            RwRGBAReal& pixel = canvas.At(x, y);
            const float light = 1 + shade(static_cast<float>(x), static_cast<float>(y));
            pixel = {pixel.red * light, pixel.green * light, pixel.blue * light, pixel.alpha};
        }
    }
}

// Blurred by running means, once in each direction and twice over.
std::vector<float> Blur(std::vector<float> alpha, int width, int height, int radius) {
    // Serves rows and columns alike: step leads to the next value within a line, lineStep to the
    // next line. Each line is copied first because results go back into the same place while the
    // window still needs the old values. Beyond the ends the outermost value is repeated.
    const auto smear = [&](int count, int lines, int step, int lineStep) {
        std::vector<float> line(count);
        for (int k = 0; k < lines; ++k) {
            float* first = alpha.data() + static_cast<size_t>(k) * lineStep;
            for (int i = 0; i < count; ++i) line[i] = first[static_cast<size_t>(i) * step];
            const auto at = [&](int i) { return line[std::clamp(i, 0, count - 1)]; };
            float sum = 0;
            for (int i = -radius; i <= radius; ++i) sum += at(i);
            // The sum is carried along, so the work per pixel does not grow with the radius. With
            // radius 2 the window holds five values; going on from i, the one at i + 3 enters and
            // the one at i - 2 leaves.
            for (int i = 0; i < count; ++i) {
                first[static_cast<size_t>(i) * step] = sum / static_cast<float>(2 * radius + 1);
                sum += at(i + radius + 1) - at(i - radius);
            }
        }
    };
    // One pass of a flat window leaves straight ramps with corners at their ends; the second
    // rounds them.
    for (int pass = 0; pass < 2; ++pass) {
        smear(width, height, 1, width);
        smear(height, width, width, 1);
    }
    return alpha;
}

}  // namespace

// A new command needs a row here besides its method. An unknown name gives nullptr, which Run
// turns into a failure at the statement.
Painter::Command Painter::FindCommand(const std::string& name) {
    static constexpr struct {
        const char* name;
        Command command;
    } kCommands[] = {
        {"fill", &Painter::Fill},   {"gradient", &Painter::Gradient}, {"glow", &Painter::Glow},
        {"box", &Painter::Box},     {"ellipse", &Painter::Ellipse},   {"polygon", &Painter::Polygon},
        {"line", &Painter::Line},   {"hills", &Painter::Hills},       {"text", &Painter::Text},
        {"sheet", &Painter::Sheet}, {"repeat", &Painter::Repeat},     {"grain", &Painter::Grain},
        {"paper", &Painter::Paper}, {"chart", &Painter::Chart},       {"strokes", &Painter::Strokes},
        {"dots", &Painter::Dots},   {"firs", &Painter::Firs},         {"swell", &Painter::Swell},
        {"lens", &Painter::Lens},   {"arc", &Painter::Arc},           {"star", &Painter::Star},
        {"erase", &Painter::Erase}, {"inside", &Painter::Inside},
    };
    for (const auto& row : kCommands) {
        if (name == row.name) return row.command;
    }
    return nullptr;
}

Canvas Painter::Paint(int width, int height, const std::vector<Statement>& statements) const {
    Canvas canvas(width, height);
    Run(canvas, statements);
    return canvas;
}

void Painter::Run(Canvas& canvas, const std::vector<Statement>& statements) const {
    for (const Statement& statement : statements) {
        const Command command = FindCommand(statement.Head());
        if (!command) statement.Fail("nothing is painted with \"" + statement.Head() + "\"");
        Words words(statement);
        (this->*command)(canvas, statement, words);
        // Comes after the command, as only the command knows which optional words it takes.
        words.End();
    }
}

// COLOUR
void Painter::Fill(Canvas& canvas, const Statement& statement, Words& words) const {
    const RwRGBAReal colour = m_palette.Take(words, statement);
    canvas.Paint([&](float, float) { return colour; });
}

// COLOUR COLOUR from TOP to BOTTOM
void Painter::Gradient(Canvas& canvas, const Statement& statement, Words& words) const {
    const RwRGBAReal above = m_palette.Take(words, statement), below = m_palette.Take(words, statement);
    const float top = words.Takes("from") ? words.Real() : 0;
    const float bottom = words.Takes("to") ? words.Real() : static_cast<float>(canvas.GetHeight());
    // The clamp keeps the colours flat outside the range. From 100 to 300, y = 150 has a share of
    // 0.25, and all above 100 has the first colour.
    canvas.Paint([&](float, float y) { return Mix(above, below, std::clamp((y - top) / (bottom - top), 0.0f, 1.0f)); });
}

// X Y RADIUS COLOUR: strongest in the middle
void Painter::Glow(Canvas& canvas, const Statement& statement, Words& words) const {
    const float x = words.Real(), y = words.Real(), radius = words.Real();
    const RwRGBAReal colour = m_palette.Take(words, statement);
    canvas.Paint([&](float px, float py) {
        // Squared, the light falls off softly: halfway out a quarter of the alpha is left. Without
        // the lower limit of 0, the square would make the colour shine again beyond the radius.
        const float near = std::max(1 - std::hypot(px - x, py - y) / radius, 0.0f);
        return RwRGBAReal{colour.red, colour.green, colour.blue, colour.alpha * near * near};
    });
}

// LEFT TOP RIGHT BOTTOM COLOUR round RADIUS
void Painter::Box(Canvas& canvas, const Statement& statement, Words& words) const {
    const float left = words.Real(), top = words.Real(), right = words.Real(), bottom = words.Real();
    const RwRGBAReal colour = m_palette.Take(words, statement);
    Mask mask(canvas.GetWidth(), canvas.GetHeight());
    mask.AddBox(left, top, right, bottom, words.Takes("round") ? words.Real() : 0);
    canvas.Paint(mask, colour);
}

// X Y RADIUS RADIUS COLOUR
void Painter::Ellipse(Canvas& canvas, const Statement& statement, Words& words) const {
    const float x = words.Real(), y = words.Real(), radiusX = words.Real(), radiusY = words.Real();
    Mask mask(canvas.GetWidth(), canvas.GetHeight());
    mask.AddEllipse({x, y}, radiusX, radiusY);
    canvas.Paint(mask, m_palette.Take(words, statement));
}

// COUNT X Y RADIUS SIZE COLOUR COLOUR FIRST: a ring of dots, round with the clock, from one colour to the other
void Painter::Dots(Canvas& canvas, const Statement& statement, Words& words) const {
    constexpr float kRound = 6.2831853f;
    // At least two, because the colours are spread over count - 1 steps so that the last dot gets
    // exactly the second colour.
    const int count = words.Int(2, 100);
    const float x = words.Real(), y = words.Real(), radius = words.Real(), size = words.Real();
    const RwRGBAReal from = m_palette.Take(words, statement), to = m_palette.Take(words, statement);
    const int first = words.Int(0, 100);
    for (int i = 0; i < count; ++i) {
        // FIRST turns the whole ring by that many places: with 12 dots and FIRST 3, the first dot
        // is at the right. Each dot has its own mask because each has its own colour.
        const float angle = kRound * static_cast<float>(first + i) / static_cast<float>(count);
        Mask mask(canvas.GetWidth(), canvas.GetHeight());
        mask.AddEllipse({x + radius * std::sin(angle), y - radius * std::cos(angle)}, size, size);
        canvas.Paint(mask, Mix(from, to, static_cast<float>(i) / static_cast<float>(count - 1)));
    }
}

// Degrees count with the clock, from above.
static RwV2d PointOnCircle(RwV2d centre, float radius, float degrees) {
    const float angle = degrees * std::numbers::pi_v<float> / 180;
    return {centre.x + radius * std::sin(angle), centre.y - radius * std::cos(angle)};
}

// COLOUR THICKNESS X Y RADIUS FROM TO dashes COUNT: degrees with the clock, from above
void Painter::Arc(Canvas& canvas, const Statement& statement, Words& words) const {
    constexpr int kSteps = 48;
    const RwRGBAReal colour = m_palette.Take(words, statement);
    const float thickness = words.Real();
    // The braces matter: they make the two reads happen from left to right, which the arguments of
    // a function call would not promise.
    const RwV2d centre{words.Real(), words.Real()};
    const float radius = words.Real(), from = words.Real(), to = words.Real();
    const int dashes = words.Takes("dashes") ? words.Int(2, 100) : 1;
    // Each dash fills the first half of its pitch and leaves the rest open. From 0 to 360 with 12
    // dashes the pitch is 30 degrees and a dash 15, so the last gap closes the ring evenly.
    const float pitch = (to - from) / static_cast<float>(dashes), length = dashes > 1 ? pitch / 2 : pitch;
    Mask mask(canvas.GetWidth(), canvas.GetHeight());
    for (int dash = 0; dash < dashes; ++dash) {
        std::vector<RwV2d> points;
        for (int i = 0; i <= kSteps; ++i) {
            const float degrees = from + pitch * static_cast<float>(dash) + length * static_cast<float>(i) / kSteps;
            points.push_back(PointOnCircle(centre, radius, degrees));
        }
        mask.AddStroke(points, thickness);
    }
    canvas.Paint(mask, colour);
}

// POINTS X Y OUTER INNER COLOUR
void Painter::Star(Canvas& canvas, const Statement& statement, Words& words) const {
    // Corners alternate between the outer and the inner radius, beginning with an outer one
    // straight up. Five points make ten corners, 36 degrees apart.
    const int corners = 2 * words.Int(3, 100);
    const RwV2d centre{words.Real(), words.Real()};
    const float radii[] = {words.Real(), words.Real()};
    std::vector<RwV2d> points;
    for (int i = 0; i < corners; ++i) {
        points.push_back(
            PointOnCircle(centre, radii[i % 2], 360 * static_cast<float>(i) / static_cast<float>(corners)));
    }
    Mask mask(canvas.GetWidth(), canvas.GetHeight());
    mask.AddPolygon(points);
    canvas.Paint(mask, m_palette.Take(words, statement));
}

// { … }: cuts that out of what has been painted
void Painter::Erase(Canvas& canvas, const Statement& statement, Words&) const {
    // Only the alpha of the block's picture counts, not its colours. Where it is 0.5, half of the
    // alpha below remains.
    const Canvas hole = Paint(canvas.GetWidth(), canvas.GetHeight(), statement.block);
    for (int y = 0; y < canvas.GetHeight(); ++y) {
        for (int x = 0; x < canvas.GetWidth(); ++x) canvas.At(x, y).alpha *= 1 - hole.At(x, y).alpha;
    }
}

// { … }: paints only on what has been painted
void Painter::Inside(Canvas& canvas, const Statement& statement, Words&) const {
    const Canvas paint = Paint(canvas.GetWidth(), canvas.GetHeight(), statement.block);
    for (int y = 0; y < canvas.GetHeight(); ++y) {
        for (int x = 0; x < canvas.GetWidth(); ++x) {
            RwRGBAReal &pixel = canvas.At(x, y), over = paint.At(x, y);
            // The new paint's alpha becomes the share, and its place is taken by the pixel's own
            // alpha. Mix then blends two equal alphas, so the colours change but the outline
            // stays. The & above belongs to pixel only; over is a copy and may be changed.
            const float share = std::exchange(over.alpha, pixel.alpha);
            pixel = Mix(pixel, over, share);
        }
    }
}

// The points are a list of open length, so callers must read colour and thickness before it; a
// thickness read later would have been taken for a coordinate.
static std::vector<RwV2d> TakePoints(const Statement& statement, Words& words) {
    const std::vector<float> numbers = words.Reals();
    if (numbers.size() < 4 || numbers.size() % 2) statement.Fail("points are pairs of numbers, two at least");
    std::vector<RwV2d> points;
    for (size_t i = 0; i < numbers.size(); i += 2) points.push_back({numbers[i], numbers[i + 1]});
    return points;
}

// COLOUR X Y X Y …
void Painter::Polygon(Canvas& canvas, const Statement& statement, Words& words) const {
    const RwRGBAReal colour = m_palette.Take(words, statement);
    Mask mask(canvas.GetWidth(), canvas.GetHeight());
    mask.AddPolygon(TakePoints(statement, words));
    canvas.Paint(mask, colour);
}

// COLOUR THICKNESS X Y X Y …
void Painter::Line(Canvas& canvas, const Statement& statement, Words& words) const {
    const RwRGBAReal colour = m_palette.Take(words, statement);
    const float thickness = words.Real();
    Mask mask(canvas.GetWidth(), canvas.GetHeight());
    mask.AddStroke(TakePoints(statement, words), thickness);
    canvas.Paint(mask, colour);
}

// COLOUR TOP HEIGHT LENGTH SEED: land to the lower edge, its sky line somewhere from TOP down to TOP + HEIGHT
void Painter::Hills(Canvas& canvas, const Statement& statement, Words& words) const {
    const RwRGBAReal colour = m_palette.Take(words, statement);
    const float top = words.Real(), height = words.Real(), length = words.Real();
    const int seed = words.Int(0, 9999);
    const float right = static_cast<float>(canvas.GetWidth()), bottom = static_cast<float>(canvas.GetHeight());
    // The two lower corners come first, from right to left. The sky line then runs from left to
    // right, so the outline goes round the land without crossing itself.
    std::vector<RwV2d> points{{right, bottom}, {0, bottom}};
    for (float x = 0; x <= right; x += 2) {
        // Noise is brought from -1..1 to 0..1. With TOP 100 and HEIGHT 40, a noise of 0 puts the
        // sky line at 120. LENGTH is how many pixels one unit of noise takes, so larger values
        // give wider hills.
        points.push_back({x, top + height * (Noise(x / length, 0.5f, seed) * 0.5f + 0.5f)});
    }
    Mask mask(canvas.GetWidth(), canvas.GetHeight());
    mask.AddPolygon(points);
    canvas.Paint(mask, colour);
}

// COLOUR LEFT RIGHT BOTTOM HEIGHT STEP SEED: a row of firs, one about every STEP pixels
void Painter::Firs(Canvas& canvas, const Statement& statement, Words& words) const {
    // Three triangles, each beginning below the tip of the one before, so that no gap shows
    // between them.
    constexpr struct {
        float bottom, top, halfWidth;  // by the height of the tree
    } kSheets[] = {{0, 0.55f, 0.35f}, {0.3f, 0.83f, 0.28f}, {0.58f, 1, 0.19f}};
    const RwRGBAReal colour = m_palette.Take(words, statement);
    const float left = words.Real(), right = words.Real(), bottom = words.Real(), height = words.Real();
    const float step = words.Real();
    const int seed = words.Int(0, 9999);
    Mask mask(canvas.GetWidth(), canvas.GetHeight());
    for (int i = 0; left + static_cast<float>(i) * step <= right; ++i) {
        // Each tree is moved by up to a quarter of STEP to either side. Its foot is up to a tenth
        // of HEIGHT lower, and its size is 0.8 to 1.2 of HEIGHT. The second argument of Chance
        // keeps these three draws apart.
        const float x = left + step * (static_cast<float>(i) + 0.5f * Chance(i, 0, seed) - 0.25f);
        const float y = bottom + height * 0.1f * Chance(i, 1, seed), size = height * (0.8f + 0.4f * Chance(i, 2, seed));
        for (const auto& sheet : kSheets) {
            const float base = y - size * sheet.bottom, half = size * sheet.halfWidth;
            mask.AddPolygon({{x - half, base}, {x, y - size * sheet.top}, {x + half, base}});
        }
    }
    canvas.Paint(mask, colour);
}

// TEXT X Y SIZE COLOUR pen THICKNESS centre: X Y is where the base line begins, or its middle
void Painter::Text(Canvas& canvas, const Statement& statement, Words& words) const {
    const std::u16string text = ToWide(words.Text("a text"), statement.place);
    RwV2d position{words.Real(), words.Real()};
    constexpr float kAiryLine = 22;  // on the letters' grid: painted texts are sized with more room than printed ones
    // SIZE 44 gives a scale of 2, so capitals 12 high on the grid become 24 pixels. The pen is on
    // the grid too and grows with the text.
    const float scale = words.Real() / kAiryLine;
    const RwRGBAReal colour = m_palette.Take(words, statement);
    const float pen = words.Takes("pen") ? words.Real() : 2;
    // Has to follow the pen, since the width of the text depends on it.
    if (words.Takes("centre")) position.x -= m_letters.Measure(text, scale, pen) / 2;
    Mask mask(canvas.GetWidth(), canvas.GetHeight());
    m_letters.Write(mask, text, position, scale, pen);
    canvas.Paint(mask, colour);
}

// shadow SIZE { … }: the shadow falls down and to the right
void Painter::Sheet(Canvas& canvas, const Statement& statement, Words& words) const {
    const int size = words.Takes("shadow") ? words.Int(1, 100) : 0, width = canvas.GetWidth(),
              height = canvas.GetHeight();
    // The block gets its own canvas so that its whole outline can cast one shadow, which must be
    // painted before the sheet to lie beneath it.
    Canvas sheet(width, height);
    Run(sheet, statement.block);
    if (size > 0) {
        std::vector<float> alpha(static_cast<size_t>(width) * height);
        for (int y = 0; y < height; ++y) {
            for (int x = 0; x < width; ++x) {
                // Reading from further up and left moves the shadow down and right: with SIZE 8,
                // pixel (20, 20) takes its alpha from (16, 12). At the upper and left edges the
                // outermost pixels are read again.
                const int fromX = std::max(x - size / 2, 0), fromY = std::max(y - size, 0);
                alpha[static_cast<size_t>(y) * width + x] = sheet.At(fromX, fromY).alpha;
            }
        }
        alpha = Blur(std::move(alpha), width, height, size);
        const RwRGBAReal ink = m_palette.Find("ink", statement);
        canvas.Paint([&](float x, float y) {
            const size_t at = static_cast<size_t>(y) * width + static_cast<size_t>(x);
            return RwRGBAReal{ink.red, ink.green, ink.blue, alpha[at] * 0.45f};
        });
    }
    canvas.Paint([&](float x, float y) { return sheet.At(static_cast<int>(x), static_cast<int>(y)); });
}

// COUNT DX DY { … }: the same again, moved on each time
void Painter::Repeat(Canvas& canvas, const Statement& statement, Words& words) const {
    const int count = words.Int(1, 1000);
    const float dx = words.Real(), dy = words.Real();
    Canvas pattern(canvas.GetWidth(), canvas.GetHeight());
    Run(pattern, statement.block);
    for (int i = 0; i < count; ++i) {
        // Each offset is worked out from the start instead of added up, so rounding errors do not
        // grow: a DX of 2.5 gives 0, 3, 5 and 8.
        const int x0 = static_cast<int>(std::lround(dx * static_cast<float>(i)));
        const int y0 = static_cast<int>(std::lround(dy * static_cast<float>(i)));
        canvas.Paint([&](float x, float y) {
            const int fromX = static_cast<int>(x) - x0, fromY = static_cast<int>(y) - y0;
            // What is moved over an edge is lost, and places the pattern does not reach stay
            // transparent. Things outside the canvas in the block never come into view, as the
            // pattern is painted only once.
            const bool inside = fromX >= 0 && fromY >= 0 && fromX < pattern.GetWidth() && fromY < pattern.GetHeight();
            return inside ? pattern.At(fromX, fromY) : RwRGBAReal{};
        });
    }
}

// COUNT LENGTH THICKNESS ANGLE SPREAD COLOUR SEED: marks of a brush all over, which go on at the opposite edge
void Painter::Strokes(Canvas& canvas, const Statement& statement, Words& words) const {
    constexpr float kDegree = 0.017453293f;
    const int count = words.Int(1, 5000);
    const float length = words.Real(), thickness = words.Real(), angle = words.Real(), spread = words.Real();
    const RwRGBAReal colour = m_palette.Take(words, statement);
    const int seed = words.Int(0, 9999);
    const float width = static_cast<float>(canvas.GetWidth()), height = static_cast<float>(canvas.GetHeight());
    Mask mask(canvas.GetWidth(), canvas.GetHeight());
    for (int i = 0; i < count; ++i) {
        const float turn = (angle + spread * (Chance(i, 2, seed) * 2 - 1)) * kDegree;
        // Lengths vary from 0.6 to 1.4 of LENGTH. The sine below is negative because y goes down,
        // so a positive ANGLE rises to the right.
        const float reach = length * (0.6f + 0.8f * Chance(i, 3, seed)), x = reach * std::cos(turn);
        const float y = -reach * std::sin(turn), bend = reach * 0.15f * (Chance(i, 4, seed) * 2 - 1);
        // Every stroke is laid nine times, once in the picture and once in each neighbour around
        // it. The draws depend on the stroke's number and the seed alone, so all nine are alike,
        // and what leaves at one edge enters at the opposite one.
        for (const float left : {-width, 0.0f, width}) {
            for (const float top : {-height, 0.0f, height}) {
                const RwV2d from{left + width * Chance(i, 0, seed), top + height * Chance(i, 1, seed)};
                mask.AddStroke({from, {from.x + x / 2 - bend, from.y + y / 2 + bend}, {from.x + x, from.y + y}},
                               thickness * (0.7f + 0.6f * Chance(i, 5, seed)));
            }
        }
    }
    canvas.Paint(mask, colour);
}

// STRENGTH SEED: the fibres of wood, running down the picture; it repeats
void Painter::Grain(Canvas& canvas, const Statement&, Words& words) const {
    const float strength = words.Real();
    const int seed = words.Int(0, 9999), width = canvas.GetWidth();
    const float height = static_cast<float>(canvas.GetHeight());
    constexpr int kBends = 4;
    Shade(canvas, [&](float x, float y) {
        // Along goes from 0 to 4 over the height, which is also the period here, so the sideways
        // bend is the same at the lower edge as at the top.
        const float along = y / height * kBends, across = x + 5 * Noise(along, 0.5f, seed, kBends);
        // One unit is four pixels across but a quarter of the height down, which draws the noise
        // out into fibres. The period is counted in those units: 64 for a width of 256. The
        // weights add up to 1, so the shade stays within STRENGTH.
        const float coarse = Noise(across / 4, along, seed + 1, width / 4);
        return strength * (coarse * 0.6f + Noise(across, along * 2, seed + 2, width) * 0.4f);
    });
}

// A distortion texture: red is where it acts; green and blue say how far, in levels from 128.
static RwRGBAReal Bend(float cover, float x, float y) { return {cover, (128 + x) / 255, (128 + y) / 255, 1}; }

// LEVELS: a distortion texture of waves that cross each other; it repeats
void Painter::Swell(Canvas& canvas, const Statement&, Words& words) const {
    // Whole numbers, because a wave must end at an edge where it began for the picture to repeat.
    static constexpr RwV2d kWaves[] = {{1, 4}, {-2, 3}, {3, 5}, {-1, 7}, {5, -2}};  // crests across the picture
    // Each wave gets an equal part, so together they cannot exceed LEVELS: with 20 each has 4, and
    // the colours stay between levels 108 and 148.
    const float share = words.Real() / std::size(kWaves);
    canvas.Paint([&](float x, float y) {
        RwV2d slope{0, 0};
        for (const RwV2d& wave : kWaves) {
            const float turns = wave.x * x / canvas.GetWidth() + wave.y * y / canvas.GetHeight();
            // The product only shifts each wave's start, so that they do not all begin together in
            // the corner. Being constant, it does not disturb the repeating.
            const float angle = 2 * std::numbers::pi_v<float> * turns + wave.x * wave.y;
            slope.x += share * std::sin(angle);
            slope.y += share * std::cos(angle);
        }
        return Bend(1, slope.x, slope.y);
    });
}

// LEVELS: a distortion texture of one round wave, in a disc with a soft edge
void Painter::Lens(Canvas& canvas, const Statement&, Words& words) const {
    const float levels = words.Real();
    canvas.Paint([&](float px, float py) {
        const float x = 2 * px / canvas.GetWidth() - 1, y = 2 * py / canvas.GetHeight() - 1;
        const float radius = std::min(std::hypot(x, y), 1.0f);
        // Runs through one full wave from the middle to the rim: strongest outwards at radius 0.5,
        // nothing at about 0.71, strongest inwards at about 0.87. Since x and y already grow with
        // the radius, dividing by it leaves the sine alone to set the strength; the 0.01 avoids
        // dividing by zero in the middle.
        const float wave = levels * std::sin(2 * std::numbers::pi_v<float> * radius * radius) / std::max(radius, 0.01f);
        // Full up to a radius of 0.8, then fading to 0 at the rim. The corners, held at radius 1,
        // get no cover at all.
        return Bend(std::min(5 * (1 - radius), 1.0f), wave * x, wave * y);
    });
}

// wood, paper: fields of all colours of the palette, for the surfaces of shapes
void Painter::Chart(Canvas& canvas, const Statement&, Words& words) const {
    const bool wood = words.Takes("wood");
    if (!wood && !words.Takes("paper")) words.Refuse();
    const Canvas chart = MakeChart(m_palette, wood);
    // The chart replaces the whole canvas, whatever was painted before, so the sizes must agree
    // exactly and other commands belong after it.
    if (chart.GetWidth() != canvas.GetWidth() || chart.GetHeight() != canvas.GetHeight()) words.Refuse();
    canvas = chart;
}

// STRENGTH SEED: uneven like hand-made paper; it repeats
void Painter::Paper(Canvas& canvas, const Statement&, Words& words) const {
    const float strength = words.Real();
    const int seed = words.Int(0, 9999), width = canvas.GetWidth();
    Shade(canvas, [&](float x, float y) {
        // Broad patches of 16 pixels and fine ones of 2, in equal parts. Their periods are counted
        // in patches: 16 and 128 for a width of 256. They are at least 1 because Noise takes 0 to
        // mean no repeating, which would show at the edges of a narrow picture.
        return strength * (Noise(x / 16, y / 16, seed, std::max(width / 16, 1)) * 0.5f +
                           Noise(x / 2, y / 2, seed + 1, std::max(width / 2, 1)) * 0.5f);
    });
}

}  // namespace discgen
