/*
 * Checks the two frame buffers that a shown picture is converted into, and the developers' text
 * written straight into them. Showing a raster calls the screenshot functions: one tells whether
 * somebody is connected, the other is handed the buffer just used.
 */
#include "libs/Quorve/Graphics/DebugOutput.h"
#include "libs/Quorve/Graphics/bravelplatform.h"
#include "platform/rw/materials/RwRaster.h"
#include "tests/platform/SceneFixture.h"

namespace {

struct DisplayFrameBuffersTest : SceneFixture {};

TEST_F(DisplayFrameBuffersTest, AreFilledWhileSomebodyIsConnected) {
    // Static, because the lambdas below capture nothing and could not reach local variables
    // otherwise. For the same reason the flag is set again by hand.
    static std::vector<void*> served;
    static bool connected;
    connected = false;
    RwBravelRVLSetScreenshots({[](void* frameBuffer, void*, RwUInt32 size) {
                                   EXPECT_EQ(size, 8192u);
                                   served.push_back(frameBuffer);
                               },
                               [] { return connected; }});
    const auto show = [&] {
        clear({255, 0, 0, 255});
        RwRasterShowRaster(raster);
    };
    show();
    auto* first = static_cast<uint8_t*>(served.at(0));
    // Nobody is connected yet, so the buffer is handed over but the red picture isn't converted
    // into it.
    EXPECT_LE(first[0], 16) << "still black";
    show();
    connected = true;
    show();
    void* const surfaces[] = {RwBravelRVLGetXFB(0), RwBravelRVLGetXFB(1)};
    // The buffers take turns. The comparison is 1 if the first one served is surface 0, and so
    // picks the other surface for the second picture.
    EXPECT_EQ(served, (std::vector<void*>{first, surfaces[first == surfaces[0]], first}));
    EXPECT_EQ(RwBravelRVLGetXFB(2), nullptr);
    // Red in the numbers of television.
    const int wanted[] = {82, 90, 82, 240};
    // Two pixels share four bytes: brightness, blue difference, brightness, red difference. At 640
    // pixels of 2 bytes each, the offset is the start of row 100.
    for (int i = 0; i < 4; ++i) EXPECT_NEAR(first[640 * 2 * 100 + i], wanted[i], 1);
    RwBravelRVLSetScreenshots({});
    show();
    // Once the functions are taken away, showing a picture must no longer call them.
    EXPECT_EQ(served.size(), 3u);
}

TEST_F(DisplayFrameBuffersTest, BothTakeTheDevelopersText) {
    DebugOutput::Setup({0, 0, 0, 255});
    // The text begins 8 pixels from the right edge and 10 from the bottom, so what lies beyond
    // must be cut off without touching other memory.
    DebugOutput::Print({255, 255, 255, 255}, 632, 470, "Lost");  // over the edges
    for (const int index : {0, 1}) {
        const uint8_t* line = static_cast<uint8_t*>(RwBravelRVLGetXFB(index)) + 640 * 2 * 475;
        // The even bytes of the row hold brightness, where 235 is white and 16 is black.
        EXPECT_EQ(line[2 * 633], 235) << "the stem of the L";
        EXPECT_EQ(line[2 * 635], 16);
    }
    DebugOutput::Setup({0, 0, 0, 255});
}

}  // namespace
