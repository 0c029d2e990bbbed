/*
 * Checks the stages that mix texels, vertex colours and registers into a pixel, and the alpha
 * test, fog and texture coordinates around them. Each test sets state through the GX calls, draws
 * a quad or a wall and compares a pixel with a result worked out by hand. The fixture resets the
 * state before each test, but within one test settings stay until they are replaced, so the order
 * of the calls counts.
 */
#include "tests/platform/GraphicsFixture.h"

namespace {

struct GraphicsCombinerTest : GraphicsFixture {
    const gx::Rect all{0, 0, 64, 64};
};

TEST_F(GraphicsCombinerTest, PlainMaterialIsTexelTimesColour) {
    const uint8_t texel[] = {200, 100, 50, 128};
    gx::Texture texture(GX_TF_RGBA8, 1, 1);
    texture.load(0, texel);
    clear({0, 0, 100, 255});
    quad(all, {128, 255, 64, 255});
    expect(5, 5, {128, 255, 64});

    // From here the texel counts: 200 x 128 / 255 = 100, 100 x 255 / 255 = 100 and 50 x 64 / 255 =
    // 13.
    usePlainMaterial(texture);
    quad(all, {128, 255, 64, 255});
    expect(5, 5, {100, 100, 13});

    // The texel's alpha of 128, halved by the vertex colour's, blends a quarter in.
    clear({0, 0, 100, 255});
    GXSetBlendMode(GX_BM_BLEND, GX_BL_SRCALPHA, GX_BL_INVSRCALPHA);
    quad(all, {128, 255, 64, 128});
    // 128 x 128 / 255 = 64, a quarter: blue becomes 13 / 4 + 100 x 3 / 4 = 78.
    expect(5, 5, {25, 25, 78});
}

// Turns Y, U and V into RGB in four stages. Stage 0 reads U, stage 1 V and stage 2 Y. Red and blue
// are gathered in the colour, green in the alpha, and stage 3 puts them together.
TEST_F(GraphicsCombinerTest, MoviePictureNeedsSignedRegisters) {
    // Y, U and V come as the three colours of one map, spread by swap tables.
    gx::Texture texture(GX_TF_RGBA8, 1, 1);
    usePlainMaterial(texture);
    GXSetTevSwapModeTable(0, GX_CH_GREEN, GX_CH_GREEN, GX_CH_GREEN, GX_CH_GREEN);
    GXSetTevSwapModeTable(1, GX_CH_BLUE, GX_CH_BLUE, GX_CH_BLUE, GX_CH_BLUE);
    GXSetTevSwapModeTable(2, GX_CH_RED, GX_CH_RED, GX_CH_RED, GX_CH_RED);
    // The offsets of the conversion. Red and blue hold half of theirs, since stage 1 doubles the
    // sum: with V at 128, 2 x (-90 + 128 x 179 / 255) is about 0.
    GXSetTevColorS10(GX_TEVREG0, {-90, 0, -114, 135});
    GXSetTevKColor(0, {0, 0, 226, 88});
    GXSetTevKColor(1, {179, 0, 0, 182});
    GXSetTevKColor(2, {255, 0, 255, 128});
    const auto program = [](bool clamp) {
        GXSetNumTevStages(4);
        for (int i = 0; i < 4; ++i) {
            GXSetTevOrder(i, 0, i < 3 ? 0 : GX_TEXMAP_NULL, GX_COLOR_NULL);
            GXSetTevSwapMode(i, 0, i % 3);
            GXSetTevKColorSel(i, GXTevKSel(GX_TEV_K0 + std::min(i, 2)));
            GXSetTevKAlphaSel(i, GXTevKSel(GX_TEV_K0 + std::min(i, 2)));
            const GXTevColorArg before = i ? GX_CC_CPREV : GX_CC_C0;
            const GXTevAlphaArg alphaBefore = i ? GX_CA_APREV : GX_CA_A0;
            GXSetTevColorIn(i, GX_CC_ZERO, GX_CC_TEXC, i < 2 ? GX_CC_KONST : GX_CC_ONE, before);
            GXSetTevAlphaIn(i, GX_CA_ZERO, GX_CA_TEXA, GX_CA_KONST, alphaBefore);
            // The first two stages may leave values below 0 for stage 2 to lift with Y; from there
            // on clamping does no harm. Passing clamp as true cuts them off at once.
            GXSetTevColorOp(i, GX_TEV_ADD, GX_TB_ZERO, i == 1 ? GX_CS_SCALE_2 : GX_CS_SCALE_1, clamp || i > 1,
                            GX_TEVPREV);
            GXSetTevAlphaOp(i, i < 2 ? GX_TEV_SUB : GX_TEV_ADD, GX_TB_ZERO, GX_CS_SCALE_1, clamp || i > 1, GX_TEVPREV);
        }
        // Replaces what the loop chose for stage 2, so that Y enters green in full and not at K2's
        // alpha of 128.
        GXSetTevKAlphaSel(2, GX_TEV_K_1);
        // K2 is 255, 0, 255: red and blue come from the colour so far, green from the alpha.
        GXSetTevColorIn(3, GX_CC_APREV, GX_CC_CPREV, GX_CC_KONST, GX_CC_ZERO);
        GXSetTevAlphaIn(3, GX_CA_ZERO, GX_CA_ZERO, GX_CA_ZERO, GX_CA_KONST);
    };
    const struct {
        uint8_t y, u, v;
        Pixel rgb;  // y + 1.402 (v - 128), y - 0.344 (u - 128) - 0.714 (v - 128), y + 1.772 (u - 128)
    } cases[] = {{128, 128, 128, {128, 128, 128}}, {100, 90, 200, {201, 62, 33}}, {180, 160, 60, {85, 218, 237}},
                 {255, 128, 128, {255, 255, 255}}, {76, 85, 255, {254, 0, 0}},    {29, 255, 107, {0, 0, 254}}};
    for (const auto& c : cases) {
        const uint8_t yuv[] = {c.y, c.u, c.v, 255};
        texture.load(0, yuv);
        program(false);
        quad(all, {});
        expect(5, 5, c.rgb);
    }
    // Red is 2 x (-90 + 90 x 179 / 255) + 100 = 47 with signed values. Clamped, the -90 becomes 0
    // and red ends near 226.
    const uint8_t dark[] = {100, 90, 90, 255};
    texture.load(0, dark);
    program(false);
    quad(all, {});
    expect(5, 5, {47, 140, 33});
    program(true);
    quad(all, {});
    EXPECT_FALSE(near(pixel(5, 5), {47, 140, 33}));
}

TEST_F(GraphicsCombinerTest, ComparisonsAddTheirThirdInputWhereTheyHold) {
    GXSetTevColor(GX_TEVREG0, {100, 0, 255, 100});
    GXSetTevColor(GX_TEVREG1, {10, 20, 30, 0});
    // Where the first input's red is greater than the second's 100, a half is added to the last
    // input: 10 + 128 = 138. Otherwise the last input stands alone.
    GXSetTevColorIn(0, GX_CC_RASC, GX_CC_C0, GX_CC_HALF, GX_CC_C1);
    GXSetTevColorOp(0, GX_TEV_COMP_R8_GT, GX_TB_ZERO, GX_CS_SCALE_1, true, GX_TEVPREV);
    quad(all, {101, 0, 0, 255});
    expect(5, 5, {138, 148, 158}, 0);
    // Red of 100 isn't greater than 100, and the full green and blue have no say.
    quad(all, {100, 255, 255, 255});
    expect(5, 5, {10, 20, 30}, 0);

    GXSetTevOp(0, GX_PASSCLR);
    // The alpha is compared with the 100 in register 0. Blending with zero as the other factor
    // then turns a failed comparison into black.
    GXSetTevAlphaIn(0, GX_CA_RASA, GX_CA_A0, GX_CA_KONST, GX_CA_ZERO);
    GXSetTevAlphaOp(0, GX_TEV_COMP_A8_EQ, GX_TB_ZERO, GX_CS_SCALE_1, true, GX_TEVPREV);
    GXSetBlendMode(GX_BM_BLEND, GX_BL_SRCALPHA, GX_BL_ZERO);
    for (uint8_t alpha : {99, 100, 101}) {
        quad(all, {200, 0, 0, alpha});
        expect(5, 5, {alpha == 100 ? 200 : 0, 0, 0}, 0);
    }
}

// The offsets are read from a map of one texel, yet they move the coordinates by texels of the 8 x
// 8 picture.
TEST_F(GraphicsCombinerTest, AWarpCountsTexelsOfTheMapThatTheStageReads) {
    // Each of 8 x 8 texels tells its column in red and its row in green.
    uint8_t texels[8 * 8][4] = {};
    for (int i = 0; i < 8 * 8; ++i) {
        texels[i][0] = uint8_t(i % 8 * 10);
        texels[i][1] = uint8_t(i / 8 * 10);
    }
    const uint8_t offsets[] = {0, 128 + 16, 128 - 8, 255};
    gx::Texture picture(GX_TF_RGBA8, 8, 8), bend(GX_TF_RGBA8, 1, 1);
    picture.load(0, texels[0]);
    bend.load(0, offsets);
    usePlainMaterial(picture);
    GXLoadTexObj({&bend}, 2);
    GXSetIndTexOrder(1, 0, 2);
    // The offsets count from 128, are halved and then scaled by 2 to the power -2: 16 / 8 moves
    // two columns on, -8 / 8 one row back. Column 3, row 3 becomes column 5, row 2.
    GXSetIndTexMtx(2, {{{0, 0.5f, 0}, {0, 0, 0.5f}}}, -2);
    GXSetTevIndWarp(0, 1, 2);
    // The warp uses indirect stage 1. With one stage counted it drops out, and the texel stays
    // where it was.
    for (int counted : {2, 1}) {
        GXSetNumIndStages(counted);
        quad(all, {255, 255, 255, 255});
        expect(28, 28, counted == 2 ? Pixel{50, 20, 0} : Pixel{30, 30, 0}, 0);
    }
}

TEST_F(GraphicsCombinerTest, AlphaTestLooksAtTheResult) {
    for (GXCompare function : {GX_ALWAYS, GX_GREATER, GX_LESS, GX_NEVER}) {
        clear({0, 0, 0, 255});
        // The left half has an alpha of 100, the right one of 200, on either side of the 128.
        // Where the test fails, the black of the clear remains.
        GXSetAlphaCompare(function, 128);
        quad({0, 0, 32, 64}, {255, 0, 0, 100});
        quad({32, 0, 32, 64}, {255, 0, 0, 200});
        expect(5, 5, {function == GX_ALWAYS || function == GX_LESS ? 255 : 0, 0, 0});
        expect(40, 5, {function == GX_ALWAYS || function == GX_GREATER ? 255 : 0, 0, 0});
    }
}

TEST_F(GraphicsCombinerTest, FogGrowsWithTheDistance) {
    GXSetProjection(C_MTXFrustum(1, -1, -1, 1, 1, 1000));
    // At any distance the view reaches from -distance to distance, so a wall of twice that fills
    // it.
    const auto wall = [](float distance) {
        const float d = 2 * distance;
        GXBegin(GX_QUADS);
        for (const auto& [x, y] : {std::pair{-d, -d}, {d, -d}, {d, d}, {-d, d}}) {
            GXPosition3f32(x, y, -distance);
            GXColor4u8(200, 100, 0, 255);
        }
        GXEnd();
    };
    wall(30);
    expect(320, 264, {200, 100, 0});
    GXSetFog(GX_FOG_LIN, 10, 50, {0, 0, 255, 0});
    const struct {
        float distance;
        Pixel color;
    } cases[] = {{5, {200, 100, 0}}, {20, {150, 75, 64}}, {30, {100, 50, 128}}, {90, {0, 0, 255}}};
    // Fog grows from 0 at 10 to 1 at 50. At 20 it is a quarter: 200 x 3 / 4 = 150 and 255 / 4 =
    // 64. Nearer and farther walls stay at the ends.
    for (const auto& c : cases) {
        wall(c.distance);
        expect(320, 264, c.color);
    }
}

TEST_F(GraphicsCombinerTest, CoordinatesComeFromThePositionThroughAMatrix) {
    // A projective matrix with a negative third row: the left half of the picture falls on the left texel.
    const uint8_t texels[] = {255, 0, 0, 255, 0, 255, 0, 255};
    gx::Texture texture(GX_TF_RGBA8, 2, 1);
    texture.load(0, texels);
    usePlainMaterial(texture);
    // The first row divided by the third gives x / 640. At x = 310 that is 0.48, on the left
    // texel; at 330 it is 0.52, on the right one. Without the division the coordinate would be
    // negative.
    const Mtx matrix{{{-2 / 640.f, 0, 0, 0}, {0, 0, 0, -1}, {0, 0, 0, -2}}};
    GXLoadTexMtxImm(matrix, GX_TEXMTX9);
    const gx::Rect band{160, 0, 320, 10};
    quad(band, {255, 255, 255, 255});
    expect(200, 5, {255, 0, 0});
    expect(330, 5, {0, 255, 0});
    GXSetTexCoordGen(0, GX_TG_MTX3x4, GX_TG_POS, GX_TEXMTX9);
    quad(band, {255, 255, 255, 255});
    expect(310, 5, {255, 0, 0});
    expect(330, 5, {0, 255, 0});

    // In texels of the map the vertices' coordinates of 0 to 1 reach only the first one.
    GXSetTexCoordGen(0, GX_TG_MTX2x4, GX_TG_TEX0, GX_IDENTITY);
    GXSetTexCoordScaleManually(0, true);
    // At x = 470 the coordinate is 0.97. As a share of the map that would be the green texel;
    // counted in texels it is still the first.
    quad(band, {255, 255, 255, 255});
    expect(470, 5, {255, 0, 0});
}

}  // namespace
