/*
 * Checks how lights, ambient, material and vertex colours make up a channel's colour. Each test
 * sets up lights and channels, draws the same small wall and looks at the middle of the picture,
 * where the expected value follows from the wall's distance and normal.
 */
#include "tests/platform/GraphicsFixture.h"

namespace {

// A wall one unit behind the eye's plane, with its normal to the eye; the light on its middle is looked at.
struct GraphicsLightTest : GraphicsFixture {
    GraphicsLightTest() {
        // The view is so narrow that distance and angle hardly change between the wall's corners
        // and its middle.
        GXSetProjection(C_MTXOrtho(0.01f, -0.01f, -0.01f, 0.01f, 0, 100));
        GXSetChanCtrl(GX_COLOR0, true, GX_SRC_REG, 1);
    }

    static void wall(GXColor color = {255, 255, 255, 255}) {
        GXBegin(GX_QUADS);
        for (const auto& [x, y] : {std::pair{-0.01f, -0.01f}, {0.01f, -0.01f}, {0.01f, 0.01f}, {-0.01f, 0.01f}}) {
            GXPosition3f32(x, y, -10);
            GXNormal3f32(0, 0, 1);
            GXColor4u8(color.r, color.g, color.b, color.a);
        }
        GXEnd();
    }
};

TEST_F(GraphicsLightTest, EachKindOfLightHasItsFall) {
    constexpr float kHalf = 0.70710678f, kQuarter = 0.78539816f;  // the sine and the arc of 45 degrees
    // The wall is 10 away. A direction at 45 degrees gives 200 x 0.707 = 141. A point light falls
    // off evenly to its radius: 200 x (1 - 10 / 40) = 150. From the side it is 14.14 away at 45
    // degrees, so 200 x 0.5 x 0.707 = 71. A soft spot also fades with the cosine: (0.866 - 0.707)
    // / (1 - 0.707) = 0.54 of 150 is 81.
    const struct {
        GXLightObj light;
        int red;
    } cases[] = {
        {{GX_LIGHT_DIRECTIONAL, {200, 0, 0, 255}, {}, {0, 0, -1}}, 200},
        {{GX_LIGHT_DIRECTIONAL, {200, 0, 0, 255}, {}, {kHalf, 0, -kHalf}}, 141},
        {{GX_LIGHT_DIRECTIONAL, {200, 0, 0, 255}, {}, {0, 0, 1}}, 0},
        {{GX_LIGHT_POINT, {200, 0, 0, 255}, {0, 0, 0}, {0, 0, -1}, 40}, 150},
        {{GX_LIGHT_POINT, {200, 0, 0, 255}, {10, 0, 0}, {0, 0, -1}, 28.28f}, 71},
        {{GX_LIGHT_POINT, {200, 0, 0, 255}, {0, 0, 0}, {0, 0, -1}, 9}, 0},
        // The wall's middle lies on the axis, then 30 degrees from it.
        {{GX_LIGHT_SPOT, {200, 0, 0, 255}, {0, 0, 0}, {0, 0, -1}, 40, kQuarter}, 150},
        {{GX_LIGHT_SPOT, {200, 0, 0, 255}, {0, 0, 0}, {0.5f, 0, -0.8660254f}, 40, kQuarter}, 150},
        {{GX_LIGHT_SPOT, {200, 0, 0, 255}, {0, 0, 0}, {0.5f, 0, -0.8660254f}, 40, 0.4f}, 0},
        {{GX_LIGHT_SOFTSPOT, {200, 0, 0, 255}, {0, 0, 0}, {0, 0, -1}, 40, kQuarter}, 150},
        {{GX_LIGHT_SOFTSPOT, {200, 0, 0, 255}, {0, 0, 0}, {0.5f, 0, -0.8660254f}, 40, kQuarter}, 81},
    };
    for (const auto& c : cases) {
        GXLoadLightObjImm(c.light, 0);
        wall();
        EXPECT_NEAR(pixel(320, 264).r, c.red, 3) << "case " << &c - cases;
    }
}

TEST_F(GraphicsLightTest, AmbientMaterialAndPrelight) {
    GXLoadLightObjImm({GX_LIGHT_DIRECTIONAL, {100, 100, 100, 255}}, 0);
    GXSetChanAmbColor(GX_COLOR0, {50, 0, 200, 255});
    GXSetChanMatColor(GX_COLOR0, {128, 128, 128, 255});
    wall({10, 20, 30, 255});
    // Ambient and light are added, clamped and then multiplied by the material: (50 + 100) x 128 /
    // 255 = 75, while blue's 300 stops at 255 and gives 128.
    expect(320, 264, {75, 50, 128});
    GXSetChanCtrl(GX_COLOR0, true, GX_SRC_REG, 1, true);
    wall({10, 20, 30, 255});
    // The vertex colour is added after the material: 75 + 10, 50 + 20, 128 + 30.
    expect(320, 264, {85, 70, 158});
    GXSetChanCtrl(GX_COLOR0, true, GX_SRC_REG_VTX, 0);
    wall({255, 20, 128, 255});
    // No light is left, and the vertex colour multiplies the material: 200 x 128 / 255 x 128 / 255
    // = 50 in blue.
    expect(320, 264, {25, 0, 50});
    GXSetChanCtrl(GX_COLOR0, false, GX_SRC_REG);
    wall({10, 20, 30, 255});
    // With lighting off the material's register stands alone; neither ambient nor vertex colour
    // shows.
    expect(320, 264, {128, 128, 128});
}

// Seven lights on the first channel and one on the second, which a stage of its own adds at half.
TEST_F(GraphicsLightTest, TwoChannelsShareEightLights) {
    for (int i = 0; i < 8; ++i) GXLoadLightObjImm({GX_LIGHT_DIRECTIONAL, {20, uint8_t(i == 3 ? 200 : 0), 0, 255}}, i);
    GXSetNumChans(2);
    // Bit i of the mask lets light i in. Light 3, the one with green, is left to the second
    // channel.
    GXSetChanCtrl(GX_COLOR0, true, GX_SRC_REG, 0b11110111);
    GXSetChanCtrl(GX_COLOR1, true, GX_SRC_REG, 0b00001000);
    wall();
    expect(320, 264, {140, 0, 0});
    GXSetNumTevStages(2);
    GXSetTevOrder(1, GX_TEXCOORD_NULL, GX_TEXMAP_NULL, GX_COLOR1);
    GXSetTevKColorSel(1, GX_TEV_K_1_2);
    GXSetTevColorIn(1, GX_CC_ZERO, GX_CC_RASC, GX_CC_KONST, GX_CC_CPREV);
    GXSetTevAlphaIn(1, GX_CA_ZERO, GX_CA_ZERO, GX_CA_ZERO, GX_CA_APREV);
    wall();
    // Seven times 20 is 140; the second channel adds half of 20 and of 200.
    expect(320, 264, {150, 100, 0});
}

}  // namespace
