/*
 * Runs textures, vertex buffers, draws, clears, copies and a read with drawing switched off, to
 * show that callers need no special path for it. The host is started without a picture first, and
 * the calls then follow as in a program that draws.
 */
#include <gtest/gtest.h>

#include "platform/gx/gx.h"
#include "platform/host/host.h"

namespace {

// A program run without a picture calls everything as always.
TEST(GraphicsNoDrawTest, EveryCallIsSafe) {
    host::Options options;
    options.draw = false;
    options.virtualTime = true;
    options.nand = testing::TempDir();
    host::start(options);
    // The host outlives a single test. Once a window is open in this process, the case without one
    // can't be tried.
    if (host::window().gl) GTEST_SKIP() << "an earlier test has opened the window";

    const uint8_t texels[4 * 4 * 4] = {};
    gx::Texture texture(GX_TF_RGBA8, 4, 4);
    texture.load(0, texels);
    GXTexObj object;
    GXInitTexObj(&object, &texture, GX_CLAMP, GX_CLAMP);
    GXLoadTexObj(object, 0);
    const float vertices[4][3] = {};
    const uint16_t indices[] = {0, 1, 2};
    gx::VertexFormat format;
    format.stride = 12;
    const gx::VertexBuffer buffer(format, vertices, 4, indices, 3);
    gx::draw(GX_TRIANGLES, buffer, 0, 3);
    gx::draw(GX_QUADS, format, vertices, 4);
    const gx::Clear black;
    gx::clear({0, 0, 4, 4}, black);
    gx::copy({0, 0, 4, 4}, texture, true, &black);
    gx::show(&black);
    // Starts with other values, so that the zeros must have been written by the read.
    uint8_t rgb[] = {1, 2, 3};
    gx::readPixels({0, 0, 1, 1}, rgb);
    EXPECT_EQ(rgb[0] + rgb[1] + rgb[2], 0);
}

}  // namespace
