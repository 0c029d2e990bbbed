/*
 * Checks what becomes of pixels after their colour is known: blending, depth, culling, scissor,
 * copies, texture formats, vertex streams and screenshots. Most tests draw rectangles in screen
 * coordinates and read single pixels just inside and outside an edge. A second fixture repeats the
 * copying at three times the resolution, where callers must still be able to count in the old
 * pixels.
 */
#include <png.h>

#include <vector>

#include "tests/platform/GraphicsFixture.h"

namespace {

struct GraphicsPixelTest : GraphicsFixture {
    const gx::Rect all{0, 0, 64, 64};
};

TEST_F(GraphicsPixelTest, BlendingReachesThePicture) {
    const GXColor source{30, 60, 250, 128};
    // Subtracting takes the source from the picture: 100 - 30 = 70, and blue stops at 0. With the
    // source's alpha as its factor, half is taken: 200 - 125 = 75. The picture's alpha of 64 adds
    // a quarter of the source: 100 + 8 = 108. In the last case both products are 30 x 100 / 255,
    // together 24.
    const struct {
        GXBlendMode mode;
        GXBlendFactor source, destination;
        Pixel result;
    } cases[] = {{GX_BM_NONE, GX_BL_ONE, GX_BL_ZERO, {30, 60, 250}},
                 {GX_BM_SUBTRACT, GX_BL_ONE, GX_BL_ONE, {70, 90, 0}},
                 {GX_BM_SUBTRACT, GX_BL_SRCALPHA, GX_BL_ONE, {85, 120, 75}},
                 {GX_BM_BLEND, GX_BL_ONE, GX_BL_ONE, {130, 210, 255}},
                 {GX_BM_BLEND, GX_BL_DSTALPHA, GX_BL_ONE, {108, 165, 255}},
                 {GX_BM_BLEND, GX_BL_DSTCLR, GX_BL_SRCCLR, {24, 71, 255}}};
    for (const auto& c : cases) {
        clear({100, 150, 200, 64});
        GXSetBlendMode(c.mode, c.source, c.destination);
        quad(all, source);
        expect(5, 5, c.result);
    }
    clear({100, 150, 200, 64});
    GXSetBlendMode(GX_BM_NONE, GX_BL_ONE, GX_BL_ZERO);
    // Blending is off, so the source would replace the picture if colour could be written.
    GXSetColorUpdate(false);
    quad(all, source);
    expect(5, 5, {100, 150, 200});
}

TEST_F(GraphicsPixelTest, DepthIsWrittenWithAndWithoutATest) {
    GXSetZMode(true, GX_LEQUAL, true);
    quad(all, {255, 0, 0, 255}, -50);
    // Lies behind the red quad and fails the test.
    quad(all, {0, 255, 0, 255}, -60);
    expect(5, 5, {255, 0, 0});
    // Without a test the farther quad is drawn, and its depth of -70 must replace the -50.
    GXSetZMode(false, GX_ALWAYS, true);
    quad(all, {0, 0, 255, 255}, -70);
    expect(5, 5, {0, 0, 255});
    // Now depth is tested but not written. Green at -60 passes before -70 and leaves no depth, so
    // red at -65 passes as well. Had the -70 not been stored, the picture would still be blue.
    GXSetZMode(true, GX_LEQUAL, false);
    quad(all, {0, 255, 0, 255}, -60);
    quad(all, {255, 0, 0, 255}, -65);
    expect(5, 5, {255, 0, 0});
}

// A mirroring matrix turns the triangle's winding round on the screen. Culling must still go by
// the side it had before: both forms show when backs are culled, and neither when fronts are.
TEST_F(GraphicsPixelTest, MirroredFacesKeepTheirFront) {
    // Seen in the picture this triangle runs counter-clockwise.
    const auto triangle = [](float mirror) {
        clear({0, 0, 0, 255});
        Mtx matrix;
        matrix.m[0][0] = mirror;
        GXLoadPosMtxImm(matrix);
        GXBegin(GX_TRIANGLES);
        for (const auto& [x, y] : {std::pair{-1.f, -1.f}, {1.f, -1.f}, {0.f, 1.f}}) GXPosition3f32(x, y, -1);
        GXEnd();
        // The middle of the picture lies inside the triangle, mirrored or not.
        return pixel(320, 264).r;
    };
    GXSetProjection(C_MTXOrtho(1, -1, -1, 1, 0, 100));
    GXSetTevOrder(0, GX_TEXCOORD_NULL, GX_TEXMAP_NULL, GX_COLOR_NULL);
    GXSetCullMode(GX_CULL_BACK);
    EXPECT_EQ(triangle(1), 255);
    EXPECT_EQ(triangle(-1), 255);
    GXSetCullMode(GX_CULL_FRONT);
    EXPECT_EQ(triangle(1), 0);
    EXPECT_EQ(triangle(-1), 0);
}

TEST_F(GraphicsPixelTest, ScissorCopiesAndTexturesCountFromTheTop) {
    // Lets through columns 10 to 13 and rows 20 and 21.
    GXSetScissor({10, 20, 4, 2});
    quad({0, 0, 640, 528}, {255, 0, 0, 255});
    GXSetScissor({0, 0, 640, 528});
    expect(9, 20, {0, 0, 0});
    expect(10, 20, {255, 0, 0});
    expect(13, 21, {255, 0, 0});
    expect(13, 22, {0, 0, 0});

    // The copy's top row is the red one. What lies behind it turns blue.
    gx::Texture texture(GX_TF_RGBA8, 4, 4);
    const gx::Clear blue{true, true, {0, 0, 255, 255}};
    // Begins at row 21, the last red one, so three black rows follow it. The clear keeps to the
    // copied rectangle: column 14 stays black.
    gx::copy({10, 21, 4, 4}, texture, false, &blue);
    expect(13, 24, {0, 0, 255});
    expect(14, 24, {0, 0, 0});
    usePlainMaterial(texture);
    // Each of the four texels is 10 pixels wide and high here: y = 105 lies in the first row, 115
    // in the second.
    quad({100, 100, 40, 40}, {255, 255, 255, 255});
    expect(105, 105, {255, 0, 0});
    expect(105, 115, {0, 0, 0});

    // At half size a texel is the mean of four pixels.
    GXSetTevOp(0, GX_PASSCLR);
    quad({0, 0, 8, 8}, {0, 0, 0, 255});
    quad({0, 0, 1, 1}, {200, 100, 40, 255});
    gx::copy({0, 0, 8, 8}, texture, true);
    usePlainMaterial(texture);
    quad({100, 100, 40, 40}, {255, 255, 255, 255});
    // One coloured pixel and three black ones: 200 / 4, 100 / 4 and 40 / 4.
    expect(105, 105, {50, 25, 10});
    expect(105, 115, {0, 0, 0});
}

TEST_F(GraphicsPixelTest, TexturesOfEachFormat) {
    const uint8_t intensity[] = {128};
    gx::Texture grey(GX_TF_I8, 1, 1);
    grey.load(0, intensity);
    usePlainMaterial(grey);
    // A grey texel serves as alpha too, so it enters twice: 128 x 128 / 255 = 64.
    GXSetBlendMode(GX_BM_BLEND, GX_BL_SRCALPHA, GX_BL_ZERO);
    quad(all, {255, 255, 255, 255});
    expect(5, 5, {64, 64, 64});
    GXSetBlendMode(GX_BM_NONE, GX_BL_ONE, GX_BL_ZERO);

    // Red and blue; the first row holds red, blue and the two between them, the others red. Two levels.
    const uint8_t blocks[] = {0x00, 0xF8, 0x1F, 0x00, 0b11100100, 0, 0, 0};
    const uint8_t small[] = {0xE0, 0x07, 0, 0, 0, 0, 0, 0};
    gx::Texture texture(GX_TF_CMPR, 4, 4, 2);
    texture.load(0, blocks);
    texture.load(1, small);
    usePlainMaterial(texture, GX_NEAR_MIP_NEAR);
    quad(all, {255, 255, 255, 255});
    const Pixel row[] = {{255, 0, 0}, {0, 0, 255}, {170, 0, 85}, {85, 0, 170}};
    // A texel is 16 pixels wide, and these are the middles of the four.
    for (int i = 0; i < 4; ++i) expect(8 + 16 * i, 5, row[i]);
    expect(30, 20, {255, 0, 0});
    // Four texels fall on two pixels, which calls for the second level with its other colour.
    quad({100, 100, 2, 2}, {255, 255, 255, 255});
    expect(100, 100, {0, 255, 0});
}

// Two stages add their maps, so the second one was bound last when the first gets other texels.
TEST_F(GraphicsPixelTest, NewTexelsReachTheirOwnTexture) {
    gx::Texture textures[] = {{GX_TF_RGBA8, 1, 1}, {GX_TF_RGBA8, 1, 1}};
    const uint8_t red[] = {200, 0, 0, 255}, green[] = {0, 100, 0, 255}, blue[] = {0, 0, 50, 255};
    textures[0].load(0, red);
    textures[1].load(0, green);
    usePlainMaterial(textures[0]);
    GXTexObj object;
    GXInitTexObj(&object, &textures[1], GX_CLAMP, GX_CLAMP);
    GXLoadTexObj(object, 1);
    GXSetNumTevStages(2);
    GXSetTevOrder(1, 0, 1, GX_COLOR_NULL);
    GXSetTevOp(1, GX_PASSCLR);
    // Adds the second map to the result of stage 0, so each texture shows in channels of its own.
    GXSetTevColorIn(1, GX_CC_TEXC, GX_CC_ZERO, GX_CC_ZERO, GX_CC_CPREV);
    quad(all, {255, 255, 255, 255});
    expect(5, 5, {200, 100, 0});
    // If the texels went to the texture bound last, the red would stay and the green would be
    // lost.
    textures[0].load(0, blue);
    quad(all, {255, 255, 255, 255});
    expect(5, 5, {0, 100, 50});
}

TEST_F(GraphicsPixelTest, LinesAndPointsCoverThePixelsThatTheyName) {
    const auto line = [](float x0, float y0, float x1, float y1) {
        GXBegin(GX_LINES);
        GXPosition3f32(x0, y0, 0);
        GXPosition3f32(x1, y1, 0);
        GXEnd();
    };
    // A line at coordinate 0 must fill row 0, and one at 527 or 639 the last row or column, with
    // nothing in the pixels beside them.
    line(0, 0, 640, 0);
    line(0, 527, 640, 527);
    line(639, 0, 639, 528);
    for (const auto& [x, y] : {std::pair{0, 0}, {300, 0}, {300, 527}, {639, 300}}) expect(x, y, {255, 255, 255});
    expect(300, 1, {0, 0, 0});
    expect(300, 526, {0, 0, 0});
    expect(638, 300, {0, 0, 0});
}

// More in one picture than the ring of memory holds, in fixed point; the last lies over the first.
TEST_F(GraphicsPixelTest, StreamedAndKeptVertices) {
    struct Vertex {
        int16_t x, y, z, pad;
        uint8_t color[4];
    };
    gx::VertexFormat format;
    format.stride = sizeof(Vertex);
    format.color[0] = offsetof(Vertex, color);
    // Four bits of fraction: 16 units make a pixel, so the 160 below is 10 pixels.
    format.positionFraction = 4;
    const auto square = [](int x, uint8_t red) {
        const int16_t left = int16_t(x * 16), right = int16_t((x + 10) * 16), top = 0, bottom = 160;
        return std::vector<Vertex>{{left, top, 0, 0, {red, 0, 0, 255}},
                                   {right, top, 0, 0, {red, 0, 0, 255}},
                                   {right, bottom, 0, 0, {red, 0, 0, 255}},
                                   {left, bottom, 0, 0, {red, 0, 0, 255}}};
    };
    std::vector<Vertex> many;
    // Even squares lie at x = 0, odd ones at 10. The last, number 29999, is odd and the one with
    // 99, so it shows on the right if the order is kept. Four vertices of 12 bytes each make 1.44
    // million bytes, and they are drawn five times.
    for (int i = 0; i < 30000; ++i) {
        const auto corners = square(i % 2 * 10, uint8_t(i == 29999 ? 99 : 200));
        many.insert(many.end(), corners.begin(), corners.end());
    }
    for (int i = 0; i < 5; ++i) gx::draw(GX_QUADS, format, many.data(), int(many.size()));
    expect(5, 5, {200, 0, 0});
    expect(15, 5, {99, 0, 0});
    expect(25, 5, {0, 0, 0});

    const uint16_t indices[] = {0, 1, 2, 0, 2, 3};
    gx::draw(GX_TRIANGLES, format, square(20, 150).data(), 4, indices, 6);
    expect(25, 5, {150, 0, 0});
    // The corners are a temporary that is gone after this line, so the buffer has to hold its own
    // copy when it is drawn.
    const gx::VertexBuffer kept(format, square(30, 50).data(), 4, indices, 6);
    // Takes the indices from the fourth on, 0, 2 and 3: the lower left triangle of the square. The
    // upper right one stays black.
    gx::draw(GX_TRIANGLES, kept, 3, 3);
    expect(32, 8, {50, 0, 0});
    expect(38, 2, {0, 0, 0});
}

TEST_F(GraphicsPixelTest, ScreenshotsStretchThePictureToItsAspect) {
    const std::string file = std::filesystem::temp_directory_path() / "five-domains-graphics.png";
    host::Options options = host::options();
    // At 16 to 9, 528 lines are 938 pixels wide, with the fraction dropped.
    options.lines = 528;
    options.screenshots = {{0, file}};
    host::start(options);
    quad({0, 0, 320, 264}, {255, 0, 0, 255});
    const gx::Clear blue{true, true, {0, 0, 255, 255}};
    gx::show(&blue);
    // The frame buffer is blue already, while the file must hold the red from before the clear.
    expect(5, 5, {0, 0, 255});

    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    ASSERT_TRUE(png_image_begin_read_from_file(&image, file.c_str()));
    image.format = PNG_FORMAT_RGB;
    EXPECT_EQ(image.width, 938u);
    EXPECT_EQ(image.height, 528u);
    std::vector<uint8_t> rgb(PNG_IMAGE_SIZE(image));
    ASSERT_TRUE(png_image_finish_read(&image, nullptr, rgb.data(), 0, nullptr));
    const auto red = [&](int x, int y) { return rgb[size_t(y * 938 + x) * 3]; };
    // The red quarter ends at 469 across and 264 down in the stretched picture; the three points
    // lie around that corner.
    EXPECT_EQ(red(460, 260), 255);
    EXPECT_EQ(red(478, 260), 0);
    EXPECT_EQ(red(460, 268), 0);
}

}  // namespace

// Draws with three pixels for one in each direction. A new scale takes hold between two pictures,
// so the destructor shows one after asking for the change; otherwise the finer picture would last
// beyond this test.
class FinerPictureTest : public GraphicsFixture {
protected:
    FinerPictureTest() : GraphicsFixture(3) {}
    ~FinerPictureTest() override {
        host::Options options = host::options();
        options.scale = 0;
        host::start(options);
        gx::show();
    }
};

TEST_F(FinerPictureTest, CallersGoOnCountingTheirPixels) {
    // Only the finer picture can hold a third of a pixel.
    GXSetProjection(C_MTXOrtho(0, 528, 0, 3 * 640, 0, 100));
    // Three units make a pixel across: the quad reaches from 10 to 11.33. Reading pixel 11 gives
    // the mean of its parts, 240 / 3 = 80.
    quad({30, 20, 4, 4}, {240, 0, 0, 255});
    GXSetProjection(C_MTXOrtho(0, 528, 0, 640, 0, 100));
    expect(10, 20, {240, 0, 0});
    expect(11, 20, {80, 0, 0});

    gx::Texture whole(GX_TF_RGBA8, 4, 4), half(GX_TF_RGBA8, 2, 2);
    const gx::Clear blue{true, true, {0, 0, 255, 255}};
    // The copy at half size comes first, since the next one clears its source to blue.
    gx::copy({10, 20, 4, 4}, half, true);
    gx::copy({10, 20, 4, 4}, whole, false, &blue);
    expect(13, 23, {0, 0, 255});
    expect(14, 23, {0, 0, 0});

    // A copy keeps that third.
    usePlainMaterial(whole);
    // Four copied pixels fill 120, so the red 1.33 of them end at x = 140. Copies held in the
    // callers' 4 or 2 texels would have lost that edge.
    quad({100, 100, 120, 120}, {255, 255, 255, 255});
    expect(135, 215, {240, 0, 0});
    expect(145, 215, {0, 0, 0});
    usePlainMaterial(half);
    quad({100, 100, 120, 120}, {255, 255, 255, 255});
    expect(135, 215, {240, 0, 0});
    expect(145, 215, {0, 0, 0});

    // Coordinates in texels: two of them across the quad.
    usePlainMaterial(whole);
    GXSetTexCoordScaleManually(0, true);
    GXSetTexCoordGen(0, GX_TG_MTX2x4, GX_TG_TEX0, GX_TEXMTX0);
    Mtx twice;
    // The coordinate runs to 2 over the quad, 60 pixels a texel, and the red ends at 100 + 1.33 x
    // 60 = 180. Texels must be counted as the 4 that the caller asked for, not as the finer ones.
    twice.m[0][0] = 2;
    GXLoadTexMtxImm(twice, GX_TEXMTX0);
    quad({100, 100, 120, 120}, {255, 255, 255, 255});
    expect(175, 105, {240, 0, 0});
    expect(185, 105, {0, 0, 0});
}
