/*
 * Lays out texts with fonts built from handmade glyphs of round widths, so that line breaks,
 * positions and extents can be worked out by hand. Most tests only measure, or collect vertices
 * through Place without drawing; the last one draws into a real picture and reads pixels back. A
 * font can be found by name as soon as it is constructed, and the key finder is global, so tests
 * must leave neither behind.
 */
#include <gtest/gtest.h>

#include <random>

#include "game/QuorveFrameWork/Font/CFont.h"
#include "platform/rw/draw/RwIm2D.h"
#include "platform/rw/draw/RwRenderState.h"
#include "tests/platform/SceneFixture.h"

using namespace Font;

namespace {

// Every character is 10 pixels wide at size 20, but "i" is 5.
CFont MakeFont(const char* name = "Test") {
    std::vector<Glyph> glyphs;
    for (char16_t code = u' '; code <= u'z'; ++code) {
        const float width = code == u'i' ? 5 : 10;
        // A space has no visible width but still advances by 10, so it takes up room in a line
        // without producing vertices.
        glyphs.push_back({code, 0, 0, 1, 1, 0, 0, code == u' ' ? 0 : width, 20, width});
    }
    return CFont(name, 20, std::move(glyphs), nullptr);
}

// The left top corner of each visible character.
std::string Corners(const CFont& font, const char* text, const BBox& box, CFont::Justification justification,
                    const RwV2d* offset = nullptr) {
    std::vector<RwIm2DVertex> vertices;
    font.Place(text, box, 20, {}, justification, nullptr, offset, vertices);
    std::string corners;
    // Each visible character adds six vertices, two triangles, and the first of them is its left
    // top corner.
    for (size_t i = 0; i < vertices.size(); i += 6) {
        corners += std::to_string(static_cast<int>(vertices[i].x)) + "," +
                   std::to_string(static_cast<int>(vertices[i].y)) + " ";
    }
    return corners;
}

}  // namespace

TEST(Font, FoundByName) {
    // This holds only while no font is alive, which is why the fonts of the other tests are
    // locals.
    EXPECT_EQ(FindFont(nullptr), nullptr);
    const CFont first = MakeFont("Small"), second = MakeFont("fontHUD");
    EXPECT_EQ(FindFont(nullptr), &first);
    // A trailing "font" in the wanted name doesn't prevent the match, and neither does a
    // difference in case.
    EXPECT_EQ(FindFont("Smallfont"), &first);
    EXPECT_EQ(FindFont("FONThud"), &second);
    EXPECT_EQ(FindFont("none"), nullptr);
}

TEST(Font, Wrapping) {
    const CFont font = MakeFont();
    // The box is 50 wide. "ab cd" just fits, while "ab cde" needs 60 and breaks at the space into
    // 20 and 30. A word of eight letters is cut after five. Spaces at a break don't count towards
    // the width, but leading ones do. An empty line counts, yet a final newline opens no further
    // line. The last text has two characters the font lacks, and each still takes 10.
    const struct {
        const char* text;
        int lines;
        float width;
    } cases[] = {
        {"", 0, 0},        {"ab cd", 1, 50},      {"ab cde", 2, 30},    {"abcdefgh", 2, 50}, {"ab   cd", 2, 20},
        {"a\n\nb", 3, 10}, {"a\n", 1, 10},        {"abcdefg h", 2, 50}, {"  ab", 1, 40},     {"ab cdefghi j", 3, 50},
        {"abcde ", 1, 50}, {"iiiiiiiiii", 1, 50}, {"\x01\xFF", 1, 20},
    };
    for (const auto& [text, lines, width] : cases) {
        const BBox box{0, 0, 50, 100};
        float w, h;
        font.CalcExtents(text, 20, &w, &h, box.w);
        EXPECT_EQ(font.CountLines(text, &box, 20), lines) << text;
        EXPECT_EQ(w, width) << text;
        EXPECT_EQ(h, 20 * static_cast<float>(lines)) << text;
    }
    // At size 40 widths double: 20 + 10 + 20 + 20 = 70, plus a spacing of 1 after each of the four
    // characters, the last included.
    EXPECT_EQ(font.GetStringWidth("ai b", 40, 1), 74);
}

// However a text is cut into pages, they hold as many lines as were counted, and all of its words.
TEST(Font, PagesAgreeWithTheCount) {
    const CFont font = MakeFont();
    // The fixed seed yields the same texts in each run, so a failure can be repeated.
    std::mt19937 random(3);
    for (int round = 0; round < 200; ++round) {
        std::u16string text;
        for (size_t i = random() % 80; i > 0; --i) text += u"aaaaaaiii  \n"[random() % 12];
        const int linesPerPage = static_cast<int>(1 + random() % 4);
        // The height is an exact multiple of the text size, so a page holds exactly linesPerPage
        // lines.
        const BBox box{0, 0, static_cast<float>(10 + random() % 90), 14 * static_cast<float>(linesPerPage)};
        const RwRGBA colour;

        const int lines = font.CountLines(text.c_str(), &box, 14);
        float width, height;
        font.CalcExtents(text.c_str(), 14, &width, &height, box.w);
        EXPECT_EQ(height, 14 * static_cast<float>(lines));
        const BBox measured{0, 0, width, height};
        // A box of just the measured width must break the text in the same way. Where the width is
        // 0 there is no box to try.
        EXPECT_EQ(width > 0 ? font.CountLines(text.c_str(), &measured, 14) : lines, lines);

        int pages = 0, left = lines;
        for (const char16_t* rest = text.c_str(); rest && *rest; ++pages, left -= linesPerPage) {
            // The rest after a page must break as it did within the whole text, or the count would
            // drift from page to page.
            EXPECT_EQ(font.CountLines(rest, &box, 14), left);
            // Print returns where the next page begins; the loop ends at null or at the end of the
            // text.
            rest = font.Print(rest, &box, 14, &colour);
        }
        // Rounded up, as the last page may be partly filled: 7 lines at 3 a page make (7 + 2) / 3
        // = 3 pages.
        EXPECT_EQ(pages, (lines + linesPerPage - 1) / linesPerPage);
    }
}

TEST(Font, Justification) {
    const CFont font = MakeFont();
    const BBox box{100, 100, 60, 80};
    EXPECT_EQ(Corners(font, "a b cd e", box, {}), "100,100 120,100 140,100 150,100 100,120 ");
    // Both lines are 30 wide in a box of 60, so they start 15 further in. Two lines take 40 of the
    // height of 80, which leaves 20 above them.
    EXPECT_EQ(Corners(font, "a b cde", box, {eJustifyCentre, eJustifyVtCenter}),
              "115,120 135,120 115,140 125,140 135,140 ");
    EXPECT_EQ(Corners(font, "ab", box, {eJustifyRight, eJustifyVtBottom}), "140,160 150,160 ");
    // The 30 missing from the first line go into its only space, moving "b" from 120 to 150.
    // Vertically the first line stays at the top and the last sits on the bottom edge.
    EXPECT_EQ(Corners(font, "a b cdef", box, {eJustifyExpand, eJustifyVtExpand}),
              "100,100 150,100 100,160 110,160 120,160 130,160 ");
    EXPECT_EQ(Corners(font, "a", {}, {}), "0,0 ");
}

TEST(Font, Scrolling) {
    const CFont font = MakeFont();
    const BBox box{0, 0, 20, 40};
    bool finished = false;
    std::vector<RwIm2DVertex> vertices;
    RwV2d offset{0, 0};
    // Three lines in a box of two.
    EXPECT_EQ(font.Place("ab cd ef", box, 20, {}, {}, &finished, &offset, vertices), CFont::kAll);
    EXPECT_EQ(vertices.size(), 4u * 6);
    offset.y = -10;
    // The lines now begin at -10, 10 and 30. The first is cut at the upper edge, so its corner is
    // reported at 0.
    EXPECT_EQ(Corners(font, "ab cd ef", box, {}, &offset), "0,0 10,0 0,10 10,10 0,30 10,30 ");
    font.Place("ab cd ef", box, 20, {}, {}, &finished, &offset, vertices);
    // Place appends to the vector, so index 24 is the first vertex after the four characters of
    // the earlier call.
    EXPECT_EQ(vertices[4 * 6].v, 0.5f);  // half of the first line is cut off
    EXPECT_FALSE(finished);
    // Moved by a whole line, the box shows lines two and three, and reaching the last one sets
    // finished.
    offset.y = -20;
    font.Place("ab cd ef", box, 20, {}, {}, &finished, &offset, vertices);
    EXPECT_TRUE(finished);

    const RwV2d sideways{-25, 0};
    // Scrolled sideways, the text stays on one line. "c" stands at 30 - 25 = 5 and "d" at 15,
    // while the rest falls outside the 20 pixels.
    EXPECT_EQ(Corners(font, "ab cd ef", box, {}, &sideways), "5,0 15,0 ");
}

// A sign is a picture of its own, or caps with the keys' letters on them.
TEST(Font, SignsOfButtonsMayBecomeKeys) {
    std::vector<Glyph> glyphs;
    for (const char16_t code : std::u16string(u"/?AHWⒶⒷ▢")) glyphs.push_back({code, 0, 0, 1, 1, 0, 0, 10, 20, 10});
    const CFont font("Signs", 20, std::move(glyphs), nullptr);
    const auto measure = [&](KeyFinder finder) {
        SetKeyFinder(finder);
        const float width = font.GetStringWidth(u"AⒶ", 20);
        // The finder is global, so it is taken back before the next measurement or test.
        SetKeyFinder(nullptr);
        return width;
    };
    const float sign = measure(nullptr), key = measure([](char16_t) { return KeyNames{u"WWW", false}; });
    const float keys = measure([](char16_t) { return KeyNames{u"WWW WWW", false}; });
    const float both = measure([](char16_t) { return KeyNames{u"WWW", true}; });
    EXPECT_EQ(sign, 20);
    EXPECT_GT(key, 10 + 3 * 7) << "a cap is wider than its letters";
    // Both widths include the 10 of the leading "A", which must be counted only once.
    EXPECT_FLOAT_EQ(keys, 2 * key - 10) << "each word has one";
    EXPECT_FLOAT_EQ(both, key + 20) << "with a stroke between key and sign";
    // This finder would rename "A" as well, so the unchanged width also shows that plain letters
    // aren't replaced. Empty names leave the sign in place.
    EXPECT_EQ(measure([](char16_t sign) { return sign == u'Ⓐ' ? KeyNames{} : KeyNames{u"W"}; }), sign);
}

class FontDrawing : public SceneFixture {};

// The left half of the glyph is there, the right half isn't.
TEST_F(FontDrawing, TakesShapeFromTheTextureAndColourFromTheCaller) {
    RwTexture* texture = MakeTexture(2, [](int x, int) { return RwRGBA{255, 255, 255, RwUInt8(x ? 0 : 255)}; });
    // The glyph is 20 wide but advances by 25. At size 40 that makes 40 and 50, so the second one
    // starts at x = 150.
    const CFont font("Drawn", 20, {{u'a', 0, 0, 1, 1, 0, 0, 20, 20, 25}}, texture);
    Draw();
    ASSERT_TRUE(RwCameraBeginUpdate(camera));
    RwRenderStateSet(rwRENDERSTATEZWRITEENABLE, 1);
    const RwV2d position{100, 50};
    const RwRGBA colour{200, 100, 0, 255};
    font.Print("aa", &position, 40, &colour);
    const Pixel sky{40, 60, 90}, ink{200, 100, 0};
    expect(99, 70, sky);
    expect(102, 52, ink);
    expect(118, 88, ink);
    // The glyph spans 100 to 140, but only its left half, up to 120, is opaque.
    expect(122, 70, sky);
    expect(152, 70, ink);
    expect(110, 91, sky);
    // Print must hand back the depth writing state as it found it.
    EXPECT_EQ(RwRenderStateGetInt(rwRENDERSTATEZWRITEENABLE), 1);
    RwCameraEndUpdate(camera);
}
