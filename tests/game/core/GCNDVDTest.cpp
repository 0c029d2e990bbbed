/*
 * Exercises the disc layer below the file system on a 100-byte file: 40 times 'a', then 60 times
 * 'b'. A blocking read returns its result directly, while an asynchronous one is queued and
 * reports from GCNDVDUpdate, one read an update and in the order of the requests. Callbacks get no
 * captured state, so they record result and user pointer in a static list, which the fixture
 * clears for each test.
 */
#include "game/System/FileSystem/GCNDVD.h"

#include <thread>
#include <vector>

#include "game/System/Core/Debug.h"
#include "tests/Machine.h"

namespace {

class DiscLayer : public Machine {
protected:
    DiscLayer() {
        s_heard.clear();
        putOnDisc("file", std::string(40, 'a') + std::string(60, 'b'));
        EXPECT_TRUE(DVDOpen("file", &m_file));
    }

    struct Heard {
        int result;
        void* user;
        bool operator==(const Heard&) const = default;
    };
    static void hear(int result, DVDFileInfo*, void* user) { s_heard.push_back({result, user}); }
    static inline std::vector<Heard> s_heard;

    DVDFileInfo m_file;
};

TEST_F(DiscLayer, TrimsReadsAtTheFilesEnd) {
    const struct {
        // What is left of the file is rounded up to 32 bytes before the size is trimmed to it: 100
        // gives 128, the 60 behind offset 40 give 64, the 4 behind 96 give 32. A smaller request,
        // such as 10, isn't rounded.
        int size, offset, expected;
    } cases[] = {{64, 0, 64},    {10, 0, 10},  {1000, 0, 128}, {1000, 40, 64},
                 {1000, 96, 32}, {32, 100, 0}, {32, 5000, 0},  {0, 0, 0}};
    for (const auto& [size, offset, expected] : cases) {
        std::string bytes(1000, 'x');
        EXPECT_EQ(GCNDVDFileRead(&m_file, bytes.data(), size, offset), expected) << size << " at " << offset;
        // Exactly the expected bytes may be written. For an untouched buffer the search gives
        // npos, and adding 1 wraps it to 0.
        EXPECT_EQ(bytes.find_last_not_of('x') + 1, size_t(expected));
        EXPECT_EQ(GCNDVDFileReadAsync(&m_file, bytes.data(), size, offset, hear, nullptr) != 0, expected > 0);
        GCNDVDUpdate();
        // The comparison serves as the element count: one callback if there was something to read,
        // otherwise none.
        EXPECT_EQ(s_heard, std::vector<Heard>(expected > 0, {expected, nullptr}));
        s_heard.clear();
    }
}

TEST_F(DiscLayer, ServesAllReadsOneAnUpdate) {
    constexpr int kReads = 25;
    RWS::SetAssertObserver([](const char*) {});
    std::vector<std::string> buffers(kReads, std::string(32, 'x'));
    // The address of each string is its user pointer, so the vector mustn't grow while reads are
    // under way.
    for (std::string& buffer : buffers) GCNDVDFileReadAsync(&m_file, buffer.data(), 32, 0, hear, &buffer);
    for (int i = 0; i < kReads; ++i) {
        GCNDVDUpdate();
        ASSERT_EQ(s_heard.size(), size_t(i + 1));
        EXPECT_EQ(s_heard.back(), (Heard{32, &buffers[i]}));
        EXPECT_EQ(buffers[i], std::string(32, 'a'));
    }
    // One update more than there were reads must deliver nothing.
    GCNDVDUpdate();
    EXPECT_EQ(s_heard.size(), size_t(kReads));
    RWS::SetAssertObserver(nullptr);
}

TEST_F(DiscLayer, ACallbackMayReadOnAndCloseItsFile) {
    // Static, because a lambda that is passed as a plain function can't capture a local.
    static char s_buffer[32];
    GCNDVDFileReadAsync(
        &m_file, s_buffer, 32, 0,
        [](int, DVDFileInfo* file, void* user) {
            EXPECT_EQ(GCNDVDFileRead(file, s_buffer, 32, 64), 32);
            // Takes the second queued read with it, while the read requested after the close is
            // still served; so one answer is left, the one with this as its user.
            DVDClose(file);
            GCNDVDFileReadAsync(file, s_buffer, 32, 0, hear, user);
        },
        this);
    GCNDVDFileReadAsync(&m_file, s_buffer, 32, 0, hear, nullptr);  // goes with the close
    for (int i = 0; i < 4; ++i) GCNDVDUpdate();
    EXPECT_EQ(s_heard, (std::vector<Heard>{{32, this}}));
}

TEST_F(DiscLayer, ForgetsTheReadsOfAClosedFileAlsoFinishedOnes) {
    auto closed = std::make_unique<DVDFileInfo>(m_file);
    char buffer[32];
    GCNDVDFileReadAsync(closed.get(), buffer, 32, 0, hear, closed.get());
    GCNDVDFileReadAsync(closed.get(), buffer, 32, 0, hear, closed.get());
    GCNDVDFileReadAsync(&m_file, buffer, 32, 0, hear, nullptr);
    // Lets the first read finish on the host's side while its callback still waits for an update.
    // Closing has to forget that one too, not just the read still in the queue.
    host::RunCallbacks();
    DVDClose(closed.get());
    // The closed file's memory is gone from here on, so a read left behind would touch freed
    // memory.
    closed.reset();
    for (int i = 0; i < 4; ++i) GCNDVDUpdate();
    EXPECT_EQ(s_heard, (std::vector<Heard>{{32, nullptr}}));
}

TEST_F(DiscLayer, ARefusedReadLeavesZerosAndAnError) {
    // The file was opened before, so it is the read that fails, not the opening.
    std::filesystem::remove(discPath("file"));
    std::string bytes(32, 'x');
    EXPECT_LT(GCNDVDFileRead(&m_file, bytes.data(), 32, 0), 0);
    EXPECT_EQ(bytes, std::string(32, '\0'));
    GCNDVDFileReadAsync(&m_file, bytes.data(), 32, 0, hear, nullptr);
    for (int i = 0; i < 3; ++i) GCNDVDUpdate();
    EXPECT_EQ(s_heard, (std::vector<Heard>{{-2, nullptr}}));
}

TEST_F(DiscLayer, AnotherThreadReadsWithoutTheMainThread) {
    start(false);
    std::string first(32, 'x'), second(32, 'x');
    GCNDVDFileReadAsync(&m_file, first.data(), 32, 0, hear, nullptr);
    // Joined without an update in between: the blocking read must finish by itself, even with an
    // earlier read still outstanding.
    std::thread([&] { EXPECT_EQ(GCNDVDFileRead(&m_file, second.data(), 32, 64), 32); }).join();
    EXPECT_EQ(second, std::string(32, 'b'));
    // The first read may be done by now, but its callback has to wait for an update on this
    // thread.
    EXPECT_TRUE(s_heard.empty());
    for (int i = 0; i < 6000 && s_heard.empty(); ++i) {  // a minute, as the processor may be busy
        host::sleep(10'000'000);
        GCNDVDUpdate();
    }
    EXPECT_EQ(s_heard.size(), 1u);
}

}  // namespace
