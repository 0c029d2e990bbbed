/*
 * Feeds input scripts to the host and checks the remotes frame by frame. The script goes through a
 * temporary file, which is complete before host::start reads it. The start already applies frame
 * 0, and each host::nextFrame applies the lines of one more frame.
 */
#include <gtest/gtest.h>

#include <fstream>

#include "platform/host/host.h"

namespace {

host::Options play(const std::string& script) {
    host::Options options;
    options.nand = testing::TempDir();
    options.virtualTime = true;
    options.draw = false;
    options.input = testing::TempDir() + "input";
    std::ofstream(options.input) << script;
    return options;
}

TEST(InputScript, EachLineHoldsFromItsFrameOn) {
    // The lines needn't be in order: the first one belongs to frame 3 and ends what the second
    // begins in frame 0.
    host::start(
        play("# two people\n"
             "3 0 A up\n"
             "0 0 A down   # from the start\n"
             "1 0 home down\n"
             "1 0 stick -0.5 1\n"
             "\n"
             "1 0 point 0.25 -0.5\n"
             "2 0 point off\n"
             "2 1 connect\n"
             "3 1 shake down\n"));
    const host::Remote& first = host::remote(0);
    const host::Remote& second = host::remote(1);
    EXPECT_TRUE(first.connected && first.nunchuk && !second.connected);
    EXPECT_EQ(first.buttons, 0x800);

    host::nextFrame(true);
    // A (0x800) is still held from frame 0, and home adds 0x8000.
    EXPECT_EQ(first.buttons, 0x8800);
    EXPECT_EQ(first.stickX, -48);
    EXPECT_EQ(first.stickY, 96);
    EXPECT_TRUE(first.pointing && first.x == 0.25f && first.y == -0.5f);

    host::nextFrame(true);
    EXPECT_TRUE(!first.pointing && second.connected);

    host::nextFrame(true);
    EXPECT_EQ(first.buttons, 0x8000);
    const int force = second.acc[0];
    // Either direction may come first; what counts is that the next frame turns it over.
    EXPECT_EQ(std::abs(force), 512);
    host::nextFrame(true);
    EXPECT_EQ(second.acc[0], -force);
    host::stop();
}

TEST(InputScriptDeathTest, NamesTheLineThatItCannotRead) {
    for (const char* bad : {"12 0 jump down", "12 2 A down", "-1 0 A down", "12 0 stick 0 1.5", "12 1 connect now"}) {
        EXPECT_EXIT(host::start(play("1 0 A down\n" + std::string(bad) + "\n")), testing::ExitedWithCode(2),
                    "input, line 2: ")
            << bad;
    }
}

}  // namespace
