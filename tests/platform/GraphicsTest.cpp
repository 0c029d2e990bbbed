/*
 * Clears the frame buffer, then its first pixel in another red, and reads two neighbours back to
 * see that a clear keeps to its rectangle.
 */
#include <gtest/gtest.h>

#include "platform/gx/gx.h"
#include "platform/host/host.h"

namespace {

TEST(GraphicsTest, ClearAndRead) {
    host::Options options;
    options.virtualTime = true;
    options.nand = "/tmp/gx/nand";
    host::start(options);
    gx::clear({0, 0, 640, 528}, {true, true, {10, 20, 30, 40}});
    gx::clear({0, 0, 1, 1}, {true, true, {50, 20, 30, 40}});
    uint8_t rgb[6];
    gx::readPixels({0, 0, 2, 1}, rgb);
    EXPECT_EQ(rgb[0], 50);
    EXPECT_EQ(rgb[3], 10);
    gx::show();
}

}  // namespace
