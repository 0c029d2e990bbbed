/*
 * Checks that saved files change completely or not at all, whatever happens between opening and
 * closing. The helpers turn the asynchronous NAND calls into plain ones: run starts a command,
 * sleeps until its callback has stored the result, and returns it. An open for writing works on a
 * copy, which takes the file's place when it is closed and is dropped when it is cancelled. The
 * tests interrupt this sequence by cancelling, by ending the process and by making writes fail,
 * and then read the file back.
 */
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <functional>

#include "platform/console/nand.h"
#include "tests/Machine.h"

namespace {

constexpr uint32_t kSize = 65536;

class SavedFiles : public Machine {
protected:
    // Runs one command to its end.
    template <class Command, class... Arguments>
    int32_t run(Command command, Arguments... arguments) {
        // The block and the arguments belong to the caller, so they must live until the callback
        // has come; this is why run waits here.
        NANDCommandBlock block;
        s_result = kNone;
        // The command itself returns 0 even where the request is refused; failures too arrive
        // through the callback.
        EXPECT_EQ(command(
                      arguments..., [](int32_t result, NANDCommandBlock*) { s_result = result; }, &block),
                  0);
        EXPECT_EQ(s_result, kNone) << "answered before the main thread asked";
        // Waits for up to 500 times 10 ms, or 5 seconds; without an answer by then the result is
        // kNone.
        for (int i = 0; i < 500 && s_result == kNone; ++i) host::sleep(10'000'000);
        return s_result;
    }

    int32_t openFile(const char* name, NANDAccess access) {
        return run(NANDSimpleSafeOpenAsync, name, &m_file, access, nullptr, 0);
    }
    int32_t write(const std::string& bytes) { return run(NANDWriteAsync, &m_file, bytes.data(), bytes.size()); }
    int32_t closeFile() { return run(NANDSimpleSafeCloseAsync, &m_file); }
    int32_t cancel() { return run(NANDSimpleSafeCancelAsync, &m_file); }

    void save(const char* name, char content) {
        const int32_t created = run(NANDCreateAsync, name, NAND_PERMISSION_OWNER_READ_WRITE, 0);
        // A file that already exists is fine here, so save serves for the first writing and for
        // later ones.
        ASSERT_TRUE(created == NAND_RESULT_OK || created == NAND_RESULT_EXISTS);
        ASSERT_EQ(openFile(name, NAND_ACCESS_WRITE), NAND_RESULT_OK);
        ASSERT_EQ(write(std::string(kSize, content)), int32_t(kSize));
        ASSERT_EQ(closeFile(), NAND_RESULT_OK);
    }

    std::string contentOf(const char* name) {
        // One byte more than a saved file has, so that a file that grew would be noticed.
        std::string bytes(kSize + 1, '\0');
        const int32_t opened = openFile(name, NAND_ACCESS_READ);
        // The code is returned as text, which can't equal the expected content and shows up in the
        // failure message.
        if (opened != NAND_RESULT_OK) return std::to_string(opened);
        bytes.resize(run(NANDReadAsync, &m_file, bytes.data(), bytes.size()));
        EXPECT_EQ(closeFile(), NAND_RESULT_OK);
        return bytes;
    }

    NANDFileInfo m_file;

private:
    static constexpr int32_t kNone = 12345;
    static inline int32_t s_result;
};

TEST_F(SavedFiles, AWriteIsSeenOnceItIsClosed) {
    for (const bool virtualTime : {true, false}) {
        start(virtualTime);
        // Each round needs a name of its own, because the first expectation is that the file
        // doesn't exist yet. The second name also has a folder in it.
        const char* name = virtualTime ? "Save000" : "Debug/Dbg000003";
        EXPECT_EQ(openFile(name, NAND_ACCESS_WRITE), NAND_RESULT_NOEXISTS);
        // A failed open may be cancelled too.
        EXPECT_EQ(cancel(), NAND_RESULT_OK);
        save(name, 'a');
        EXPECT_EQ(run(NANDCreateAsync, name, 0, 0), NAND_RESULT_EXISTS);

        EXPECT_EQ(openFile(name, NAND_ACCESS_WRITE), NAND_RESULT_OK);
        EXPECT_EQ(write("bbb"), 3);
        EXPECT_EQ(cancel(), NAND_RESULT_OK);
        EXPECT_EQ(contentOf(name), std::string(kSize, 'a'));

        EXPECT_EQ(openFile(name, NAND_ACCESS_WRITE), NAND_RESULT_OK);
        EXPECT_EQ(write("bbb"), 3);
        EXPECT_EQ(closeFile(), NAND_RESULT_OK);
        // The copy began with the old content, so the 65533 bytes behind the three new ones are
        // still there.
        EXPECT_EQ(contentOf(name), "bbb" + std::string(kSize - 3, 'a'));
    }
    EXPECT_EQ(NANDListFolder("Debug"), std::vector<std::string>{"Dbg000003"});
}

TEST_F(SavedFiles, SurviveAKillAtEveryStep) {
    save("Save000", 'a');
    const std::function<void()> steps[] = {
        [&] { openFile("Save000", NAND_ACCESS_WRITE); },
        [&] { write(std::string(kSize / 2, 'b')); },
        [&] { write(std::string(kSize / 2, 'b')); },
        [&] { closeFile(); },
    };
    for (size_t last = 0; last < std::size(steps); ++last) {
        // The child works with its own copy of m_file, while the parent only looks at what has
        // reached the disk.
        const pid_t child = fork();
        if (child == 0) {
            for (size_t step = 0; step <= last; ++step) steps[step]();
            // Ends the child at once, without destructors or exit handlers that could tidy up the
            // open file.
            _exit(0);
        }
        ASSERT_EQ(waitpid(child, nullptr, 0), child);
        // After steps 0, 1 and 2 the old content must be there, even though step 2 has written all
        // the bytes; only the close in step 3 makes them count.
        EXPECT_EQ(contentOf("Save000"), std::string(kSize, last == 3 ? 'b' : 'a')) << "killed after step " << last;
    }
    // What the ended children left behind must not stand in the way of a new save.
    save("Save000", 'c');
    EXPECT_EQ(contentOf("Save000"), std::string(kSize, 'c'));

    // Made, but never written.
    EXPECT_EQ(run(NANDCreateAsync, "Save001", 0, 0), NAND_RESULT_OK);
    EXPECT_EQ(openFile("Save001", NAND_ACCESS_READ), NAND_RESULT_NOEXISTS);
    save("Save001", 'd');
}

TEST_F(SavedFiles, AFailedWriteIsAFailureAndLeavesTheOldFile) {
    save("Save000", 'a');
    EXPECT_EQ(openFile("Save000", NAND_ACCESS_WRITE), NAND_RESULT_OK);
    rlimit before;
    getrlimit(RLIMIT_FSIZE, &before);
    // Only the soft limit is lowered. The hard one stays, so that the old value can be set again
    // afterwards.
    const rlimit small{kSize / 2, before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &small);
    const int32_t written = write(std::string(kSize, 'b'));
    const int32_t copied = openFile("Save000", NAND_ACCESS_WRITE);  // also the copy doesn't fit
    setrlimit(RLIMIT_FSIZE, &before);
    EXPECT_EQ(written, NAND_RESULT_FAILED);
    EXPECT_EQ(copied, NAND_RESULT_FAILED);
    // A failed write is remembered: the close fails as well and doesn't put the incomplete copy in
    // place.
    EXPECT_EQ(closeFile(), NAND_RESULT_FAILED);
    EXPECT_EQ(cancel(), NAND_RESULT_OK);
    EXPECT_EQ(contentOf("Save000"), std::string(kSize, 'a'));

    // The file can't take its place any more.
    EXPECT_EQ(openFile("Save000", NAND_ACCESS_WRITE), NAND_RESULT_OK);
    std::filesystem::remove(nandPath("Save000"));
    // A file can't be renamed onto a folder, so the last step of the close has to fail.
    std::filesystem::create_directory(nandPath("Save000"));
    EXPECT_EQ(closeFile(), NAND_RESULT_FAILED);
}

TEST_F(SavedFiles, NamesStayInTheirFolder) {
    // With a plain file of this name, the folder for Debug/Dbg000003 can't be made.
    std::ofstream(nandPath("Debug")) << "a plain file where a folder should be";
    std::ofstream(nandPath("../Outside")) << "outside";
    for (const char* name : {"Debug/Dbg000003", "../Outside", "/Outside", "", ".Save000", "a/b/c", "..", "a//b"}) {
        EXPECT_EQ(run(NANDCreateAsync, name, 0, 0), NAND_RESULT_FAILED) << name;
        EXPECT_EQ(openFile(name, NAND_ACCESS_READ), NAND_RESULT_NOEXISTS) << name;
        EXPECT_EQ(openFile(name, NAND_ACCESS_WRITE), NAND_RESULT_NOEXISTS) << name;
    }
    EXPECT_TRUE(NANDListFolder("..").empty());
}

TEST_F(SavedFiles, TheSpaceCheckLooksAtTheDisk) {
    uint32_t answer = 7;
    // The answer starts as 7 to show that it is written even when there is room.
    EXPECT_EQ(run(NANDCheckAsync, 17, 5, &answer), NAND_RESULT_OK);
    EXPECT_EQ(answer, 0u);
    // The command succeeds here as well; the lack of space is told only by the answer's lowest
    // bit. With blocks of 16 KiB, 2^32 of them make the 64 terabytes.
    EXPECT_EQ(run(NANDCheckAsync, ~0u, 5, &answer), NAND_RESULT_OK);  // 64 terabytes
    EXPECT_EQ(answer, 0x1u);
}

TEST(SaveBanner, IsBigEndianAndCutsItsTexts) {
    NANDBanner banner;
    NANDInitBanner(&banner, 0x01020304, u"\u0416", u"0123456789012345678901234567890123456789");
    const auto* bytes = reinterpret_cast<const uint8_t*>(&banner);
    EXPECT_EQ(bytes[4], 1);
    EXPECT_EQ(bytes[7], 4);
    EXPECT_EQ(bytes[32] << 8 | bytes[33], 0x0416);
    // The second text starts at byte 96 with two bytes for each character. Character 30 is a '0'
    // with its low byte at 61, and character 31 is the closing zero, so 31 of the 40 are kept.
    EXPECT_EQ(bytes[96 + 61], '0');
    EXPECT_EQ(bytes[96 + 63], 0);
}

}  // namespace
