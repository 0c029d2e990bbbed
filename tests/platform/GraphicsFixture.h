// A picture without a screen: tests set numbers, draw, and look at the pixels.
#pragma once

#include <gtest/gtest.h>

#include <filesystem>

#include "platform/gx/gx.h"
#include "platform/host/host.h"

// Screen coordinates: one unit a pixel, y down.
class GraphicsFixture : public testing::Test {
protected:
    // Plain ints, so that near can subtract two channels without wrapping below zero.
    struct Pixel {
        int r, g, b;
    };

    explicit GraphicsFixture(int scale = 1) {
        host::Options options;
        options.scale = scale;
        options.virtualTime = true;
        options.nand = std::filesystem::temp_directory_path() / "five-domains-graphics";
        host::start(options);
        gx::show();  // between two pictures the scale changes
        // The graphics state is global and would otherwise keep what an earlier test has set.
        gx::state() = {};
        // Top 0, bottom 528, left 0, right 640. Depths from 0 to -100 are in view, and a lower z
        // lies farther off.
        GXSetProjection(C_MTXOrtho(0, 528, 0, 640, 0, 100));
        // Without a depth test a later quad covers an earlier one, wherever it lies.
        GXSetZMode(false, GX_ALWAYS, false);
        clear({0, 0, 0, 255});
    }

    static void clear(GXColor color) { gx::clear({0, 0, 640, 528}, {true, true, color}); }

    // Texture coordinates run from 0 to 1 over the rectangle, from its top left corner, so a map
    // fills it once whatever its size.
    static void quad(const gx::Rect& r, GXColor color, float z = 0) {
        const float right = float(r.x + r.width), bottom = float(r.y + r.height);
        const float corners[4][4] = {{float(r.x), float(r.y), 0, 0},
                                     {right, float(r.y), 1, 0},
                                     {right, bottom, 1, 1},
                                     {float(r.x), bottom, 0, 1}};
        GXBegin(GX_QUADS);
        for (const auto& corner : corners) {
            // The position opens a vertex; its colour and coordinates have to follow before the
            // next position.
            GXPosition3f32(corner[0], corner[1], z);
            GXColor4u8(color.r, color.g, color.b, color.a);
            GXTexCoord2f32(corner[2], corner[3]);
        }
        GXEnd();
    }

    // A stage that multiplies map 0 at the first coordinates with the vertex colour.
    static void usePlainMaterial(const gx::Texture& texture, GXTexFilter filter = GX_NEAR) {
        GXTexObj object;
        GXInitTexObj(&object, &texture, GX_CLAMP, GX_CLAMP);
        GXInitTexObjLOD(&object, filter, 0, GX_ANISO_1);
        GXLoadTexObj(object, 0);
        GXSetNumTexGens(1);
        GXSetTevOrder(0, 0, 0, GX_COLOR0A0);
        GXSetTevOp(0, GX_MODULATE);
    }

    // Reads one pixel back from the frame buffer, and so sees what has been drawn up to this call.
    static Pixel pixel(int x, int y) {
        uint8_t rgb[3];
        gx::readPixels({x, y, 1, 1}, rgb);
        return {rgb[0], rgb[1], rgb[2]};
    }

    // The tolerance holds for each channel by itself and includes its limit: with 3, 100 matches
    // 103 but not 104.
    static bool near(const Pixel& a, const Pixel& b, int by = 3) {
        return std::abs(a.r - b.r) <= by && std::abs(a.g - b.g) <= by && std::abs(a.b - b.b) <= by;
    }
    // Reports the place and both colours and lets the test go on, so one run shows each pixel that
    // is off.
    static void expect(int x, int y, const Pixel& wanted, int by = 3) {
        const Pixel got = pixel(x, y);
        EXPECT_TRUE(near(got, wanted, by)) << "at " << x << ", " << y << ": " << got.r << " " << got.g << " " << got.b
                                           << ", wanted " << wanted.r << " " << wanted.g << " " << wanted.b;
    }
};
