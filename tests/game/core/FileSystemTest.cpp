/*
 * Mounts an archive on a temporary disc and reads it by whole file, by stream and asynchronously.
 * The fixture packs four entries and puts one loose file of the same name beside them, so tests
 * can tell which source answered. Asynchronous answers arrive through a callback, which for reads
 * that don't block needs GCNDVDUpdate to be called; Wait does this. Mounted archives are global
 * state, so the fixture closes the file system after each test.
 */
#include "game/QuorveFrameWork/Files/FileSystem.h"

#include <cstring>
#include <random>
#include <thread>

#include "game/System/FileSystem/GCNDVD.h"
#include "platform/rw/core/RwStream.h"
#include "tests/Machine.h"
#include "tools/assets/ArchiveWriter.h"

using namespace RWS::FileSystem;

namespace {

std::vector<uint8_t> Bytes(const std::string& text) { return {text.begin(), text.end()}; }
std::string Text(const std::vector<uint8_t>& bytes) { return {bytes.begin(), bytes.end()}; }

std::string Load(const char* name) {
    uint32_t size = 0;
    const std::unique_ptr<char[]> data(LoadFile(name, &size, 1));
    return data ? std::string(data.get(), size) : "(missing)";
}

std::string ReadAll(const char* name) {
    RwStream* stream = Open(name);
    if (!stream) return "(missing)";
    // Filled with '?' so that bytes a short read leaves out show up in the comparison.
    std::string text(RwStreamGetLength(stream), '?');
    RwStreamRead(stream, text.data(), static_cast<RwUInt32>(text.size()));
    Close(stream);
    return text;
}

// What an asynchronous read answered.
struct Answer {
    int count = 0;
    Async::eStatus status = Async::eStatus_None;
    uint32_t size = 0;
    bool onMainThread = false;
    // Taken on the thread that creates the Answer. For one made on a worker thread, onMainThread
    // therefore tells whether the callback ran on that worker.
    std::thread::id caller = std::this_thread::get_id();

    static void Take(Async::eStatus status, Async::sAsyncFileHandle*, void*, uint32_t size, void* user) {
        auto& answer = *static_cast<Answer*>(user);
        ++answer.count;
        answer.status = status;
        answer.size = size;
        answer.onMainThread = std::this_thread::get_id() == answer.caller;
    }
};

}  // namespace

class FileSystem : public Machine {
protected:
    FileSystem() {
        assets::ArchiveWriter archive;
        archive.Add("Levels/Air.rws", Bytes(m_long));
        // Stored without packing, unlike the entry above with the same content, so both ways of
        // reading are covered.
        archive.Add("Sounds/Air.snd", Bytes(m_long), false);
        archive.Add("Empty", {});
        archive.Add("Loose.txt", Bytes("from the archive"));
        // The bytes are kept as well, for the test that damages copies of them.
        putOnDisc("sh.arc", Text(m_archive = archive.Write()));
        putOnDisc("Loose.txt", "loose");
        EXPECT_TRUE(AddArchive("sh.arc"));
    }
    ~FileSystem() override { RWS::FileSystem::Close(); }

    // Until the disc has answered, for a minute at most: its thread may have to wait for a busy processor.
    void Wait(const Answer& answer) {
        for (int i = 0; i < 6000 && !answer.count; ++i) {
            // Ten million nanoseconds are 10 ms, and 6000 rounds of that make the minute.
            host::sleep(10'000'000);
            GCNDVDUpdate();
        }
    }

    std::string m_long = std::string(5000, 'a') + std::string(5000, 'b');
    std::vector<uint8_t> m_archive;
};

TEST_F(FileSystem, NamesAndPlaces) {
    for (const char* name : {"Levels/Air.rws", "\\levels\\AIR.RWS", "/Sounds/air.snd"}) {
        EXPECT_TRUE(Load(name) == m_long && ReadAll(name) == m_long) << name;
    }
    EXPECT_EQ(Load("Empty"), "");
    // The loose file goes before the archive's entry of the same name.
    EXPECT_EQ(Load("Loose.txt"), "loose");
    EXPECT_EQ(Load("../disc/Loose.txt"), "(missing)");
    EXPECT_EQ(ReadAll("None"), "(missing)");
    EXPECT_TRUE(Exists("Air.rws", "Levels"));
    EXPECT_TRUE(Exists("loose.TXT", nullptr, true, false) && Exists("Loose.txt", nullptr, false, true));
    // With the flags true and false just the disc is searched, where this name doesn't exist; a
    // folder without a name is no file, and a name without its folder isn't found.
    EXPECT_FALSE(Exists("Levels/Air.rws", nullptr, true, false) || Exists("", "Levels") || Exists("Air.rws"));
}

// The layout, byte for byte.
TEST_F(FileSystem, ArchiveWrittenByHand) {
    std::string bytes(
        "ARC1\1\0\0\0\0\0\0\0\0\0\0\0"
        "\x26\x2C\x2E\0\0\x08\0\0\5\0\0\0\0\0\0\0",
        32);  // "Root"
    // Pads with zeros so that the content begins at byte 2048.
    bytes.resize(2048);
    putOnDisc("igc.arc", bytes + "hello");
    ASSERT_TRUE(AddArchive("IGC.ARC"));
    EXPECT_EQ(Load("root"), "hello");
}

TEST_F(FileSystem, DamageFailsCleanly) {
    EXPECT_FALSE(AddArchive("missing.arc"));
    // A fixed seed makes each run damage the same bytes, so a failure can be repeated.
    std::mt19937 random(1);
    int mounted = 0;
    for (int round = 0; round < 300; ++round) {
        std::vector<uint8_t> damaged = m_archive;
        // Every third round cuts the archive short, possibly to nothing, which is why the loop
        // below checks for empty before it takes a remainder.
        if (round % 3 == 0) damaged.resize(random() % damaged.size());
        for (int i = 0; i < 3 && !damaged.empty(); ++i) {
            // One entry makes 32 bytes of header and table in the archive written by hand; the
            // fixture's four make 80, at 16 an entry.
            const size_t range = round % 3 == 1 ? 80 : damaged.size();  // header and table, or anywhere
            // The value is 1 to 255, never 0, so each step really changes its byte.
            damaged[random() % std::min(range, damaged.size())] ^= static_cast<uint8_t>(1 + random() % 255);
        }
        putOnDisc("damaged.arc", Text(damaged));
        // Unmounts the archive of the fixture or of the round before, which could otherwise answer
        // the loads below.
        RWS::FileSystem::Close();
        if (!AddArchive("damaged.arc")) continue;
        ++mounted;
        // The content may well be wrong or missing; what counts is that loading returns.
        Load("Levels/Air.rws");
        Load("Sounds/Air.snd");
    }
    EXPECT_GT(mounted, 0);
    // At least some archives must mount, or the loads were never tried, and at least 51 of the 300
    // must be refused, or the checks catch too little.
    EXPECT_LT(mounted, 250);
}

TEST_F(FileSystem, AsyncReadsInTurn) {
    uint32_t stored = 0, unpacked = 1;
    Async::sAsyncFileHandle* file = Async::Open("Sounds/Air.snd", &stored, &unpacked);
    ASSERT_TRUE(file);
    EXPECT_EQ(stored, m_long.size());
    // An unpacked size of 0 marks an entry that is stored as it is.
    EXPECT_EQ(unpacked, 0u);
    EXPECT_FALSE(Async::Open("None"));

    // Over the entry's end come zeros, not its neighbour.
    std::string buffer(64, '?');
    Answer answer;
    Async::Seek(file, stored - 10);
    Async::Read(file, buffer.data(), 64, Answer::Take, &answer, false);
    // The read has been queued, but its callback must wait for an update.
    EXPECT_EQ(answer.count, 0);
    Wait(answer);
    // The size is the 64 bytes asked for, although just 10 of them came from the entry.
    EXPECT_TRUE(answer.count == 1 && answer.status == Async::eStatus_Complete && answer.size == 64);
    EXPECT_EQ(buffer, std::string(10, 'b') + std::string(54, '\0'));

    // The position is behind the end now: all zeros, and still an answer.
    buffer.assign(64, '?');
    Answer behind;
    Async::Read(file, buffer.data(), 64, Answer::Take, &behind, false);
    EXPECT_EQ(behind.count, 0);
    Wait(behind);
    EXPECT_EQ(behind.status, Async::eStatus_Complete);
    EXPECT_EQ(buffer, std::string(64, '\0'));

    Answer cancelled;
    Async::Seek(file, 0);
    Async::Read(file, buffer.data(), 64, Answer::Take, &cancelled, false);
    // Cancel calls back at once, without an update.
    Async::Cancel(file);
    EXPECT_TRUE(cancelled.count == 1 && cancelled.status == Async::eStatus_Cancelled);

    Answer closed;
    Async::Read(file, buffer.data(), 64, Answer::Take, &closed, false);
    Async::Close(file);
    // Closing drops the read without any callback, so this runs through all its rounds to show
    // that none comes late.
    Wait(closed);
    EXPECT_EQ(closed.count, 0);
}

TEST_F(FileSystem, SynchronousReadsFromASecondThread) {
    start(false);
    Async::sAsyncFileHandle* sound = Async::Open("Sounds/Air.snd");
    Async::sAsyncFileHandle* level = Async::Open("Loose.txt");
    Answer levelAnswer;
    char text[5];
    Async::Read(level, text, sizeof text, Answer::Take, &levelAnswer, false);

    std::string all;
    std::thread reader([&] {
        // 10000 bytes in blocks of 100 make 100 reads, each going on where the last one stopped.
        for (size_t i = 0; i < m_long.size() / 100; ++i) {
            char block[100];
            Answer answer;
            // The last argument makes the read block: the callback has run by the time it returns,
            // so block and answer can be locals.
            Async::Read(sound, block, sizeof block, Answer::Take, &answer, true);
            if (answer.count == 1 && answer.onMainThread) all.append(block, sizeof block);  // its own thread
        }
    });
    // Updates run here while the reader is busy, and they must deliver this answer on the main
    // thread without disturbing the reads of the other.
    Wait(levelAnswer);
    reader.join();
    EXPECT_EQ(all, m_long);
    EXPECT_TRUE(levelAnswer.onMainThread);
    EXPECT_EQ(std::string(text, 5), "loose");
    Async::Close(level);
    Async::Close(sound);
}
