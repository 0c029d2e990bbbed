/*
 * Checks how files on the disc are found by path, read past their end and answered when read
 * asynchronously. The callback is a plain function without access to the fixture, so it collects
 * results in a static list, which the constructor empties before each test. The main thread gets
 * its callbacks while it is in host::sleep, so the tests sleep before they look at the list.
 */
#include <memory>
#include <vector>

#include "platform/console/dvd.h"
#include "tests/Machine.h"

namespace {

class Disc : public Machine {
protected:
    Disc() { s_results.clear(); }

    static void hear(int32_t result, DVDFileInfo*) { s_results.push_back(result); }
    static inline std::vector<int32_t> s_results;
};

TEST_F(Disc, FindsFilesWhateverTheNamesSpelling) {
    putOnDisc("IGC/Opening.bin", "0123456789");
    // This file really exists beside the disc folder, so the names with ../ have something to find
    // if they are let through.
    std::ofstream(discPath("../secret")) << "secret";

    const int32_t entry = DVDConvertPathToEntrynum("IGC/Opening.bin");
    ASSERT_GE(entry, 0);
    for (const char* name : {"/igc/opening.BIN", "IGC\\OPENING.bin", "\\igc/Opening.bin"}) {
        EXPECT_EQ(DVDConvertPathToEntrynum(name), entry) << name;
    }
    for (const char* name : {"", "/", "IGC", "Opening.bin", "../secret", "IGC/../../secret", "/etc/passwd"}) {
        DVDFileInfo file{7, 7};
        EXPECT_FALSE(DVDOpen(name, &file)) << name;
        EXPECT_EQ(file.length, 0u) << name;
    }
}

TEST_F(Disc, FillsReadsPastTheEndWithZeros) {
    putOnDisc("ten", "0123456789");
    DVDFileInfo file;
    ASSERT_TRUE(DVDOpen("ten", &file));
    EXPECT_EQ(file.length, 10u);

    std::string bytes(32, 'x');
    // Only 6 of the 10 bytes lie behind offset 4, yet the read answers with the full 32.
    EXPECT_EQ(DVDRead(&file, bytes.data(), 32, 4), 32);
    EXPECT_EQ(bytes, "456789" + std::string(26, '\0'));
}

// In virtual time a read has happened when the call returns; either way its callback waits for the main thread.
TEST_F(Disc, AnswersEveryReadOnceAlsoARefusedOne) {
    for (const bool virtualTime : {true, false}) {
        start(virtualTime);
        s_results.clear();
        putOnDisc("good", std::string(32, 'g'));
        putOnDisc("gone", std::string(32, 'g'));
        DVDFileInfo good, gone;
        ASSERT_TRUE(DVDOpen("good", &good) && DVDOpen("gone", &gone));
        // Removed between open and read, so that the open succeeds and the read itself fails with
        // -2.
        std::filesystem::remove(discPath("gone"));

        std::string first(32, 'x'), second(32, 'x');
        EXPECT_TRUE(DVDReadAsyncPrio(&good, first.data(), 32, 0, hear, 2));
        EXPECT_TRUE(DVDReadAsyncPrio(&gone, second.data(), 32, 0, hear, 2));
        if (virtualTime) {
            EXPECT_EQ(first, std::string(32, 'g'));
        }
        EXPECT_TRUE(s_results.empty());
        for (int i = 0; i < 500 && s_results.size() < 2; ++i) host::sleep(10'000'000);
        // A read that was answered twice would add a third result in this time.
        host::sleep(20'000'000);
        EXPECT_EQ(s_results, (std::vector<int32_t>{32, -2}));
        EXPECT_EQ(second, std::string(32, '\0'));
    }
}

TEST_F(Disc, LeavesBuffersAloneAfterTheClose) {
    constexpr int32_t kSize = 1 << 20;
    putOnDisc("long", std::string(kSize, 'l'));
    for (const bool virtualTime : {true, false}) {
        start(virtualTime);
        for (int turn = 0; turn < 20; ++turn) {
            DVDFileInfo file;
            ASSERT_TRUE(DVDOpen("long", &file));
            // Both buffers are freed at the end of each turn, right after DVDClose, so a read that
            // still ran then would write into freed memory.
            const auto first = std::make_unique<char[]>(kSize), second = std::make_unique<char[]>(kSize);
            DVDReadAsyncPrio(&file, first.get(), kSize, 0, hear, 2);
            DVDReadAsyncPrio(&file, second.get(), kSize, 0, hear, 2);
            EXPECT_TRUE(DVDClose(&file));
        }
        host::sleep(20'000'000);
        EXPECT_TRUE(s_results.empty());
    }
}

}  // namespace
