/*
 * Checks how a stream is taken apart chunk by chunk into an asset list with its resources and
 * entities. One test fixes the layout with bytes written by hand, and another follows the hooks
 * and files that a load uses. The other two feed in damaged streams: what came before the damage
 * has to stay, and nothing may crash. The fixture purges at the end and checks that no entity or
 * resource is left.
 */
#include "game/QuorveFrameWork/Resources/CStreamHandler.h"

#include <random>

#include "game/QuorveFrameWork/Resources/CResourceManager.h"
#include "tests/Machine.h"
#include "tests/game/TestEntity.h"

using namespace RWS;
using assets::Bytes;
using assets::NameGUID;
using assets::StreamWriter;
using AssetTracker::CAssetList;

class StreamHandler : public Machine {
protected:
    ~StreamHandler() override {
        AssetTracker::Purge(true);
        CResourceManager::Purge();
        EXPECT_EQ(CTestEntity::alive, 0);
        EXPECT_EQ(CResourceManager::GetCount(), 0u);
    }
    // Tells a refused stream, -1, from one that gave a list without entities, 0. The list isn't
    // deleted here; the fixture's purge takes care of it.
    static int Entities(const std::vector<uint8_t>& bytes) {
        const CAssetList* list = LoadStream("Test", bytes);
        return list ? static_cast<int>(list->GetEntityCount()) : -1;
    }
    static std::vector<uint8_t> Join(std::vector<uint8_t> a, const std::vector<uint8_t>& b) {
        a.insert(a.end(), b.begin(), b.end());
        return a;
    }
};

TEST_F(StreamHandler, ReadsBytesWrittenByHand) {
    // A chunk starts with 12 bytes: type, length and version. The length of 40 leaves these out
    // and covers 16 for the id, 4 for the data size, 4 each for name, type and empty path, and 8
    // for the padded "hello". The data size says 5, so the padding doesn't become part of the
    // asset.
    const std::vector<uint8_t> bytes = {
        1,   0x53, 0, 0, 4,   0,   0,   0, 2, 0x70, 3, 0, 1,   0,   0,   0,                  // version 1
        6,   0x53, 0, 0, 40,  0,   0,   0, 2, 0x70, 3, 0,                                    // an embedded asset
        1,   0,    0, 0, 0,   0,   0,   0, 0, 0,    0, 0, 0,   0,   0,   0,   5,   0, 0, 0,  // its id, 5 bytes of data
        'A', 0,    0, 0, 'R', 'A', 'W', 0, 0, 0,    0, 0, 'h', 'e', 'l', 'l', 'o', 0, 0, 0,  // name, type, path, data
    };
    const CAssetList* list = LoadStream("Test", bytes);
    ASSERT_TRUE(list);
    const CResource* asset = list->FindResourceByName("A");
    ASSERT_TRUE(asset);
    EXPECT_EQ(asset->GetId(), (RWSGUID{{1, 0, 0, 0}}));
    EXPECT_EQ(std::string(static_cast<const char*>(asset->GetData()), asset->GetSize()), "hello");
    StreamWriter writer;
    writer.Embed(asset->GetId(), "A", "RAW", {'h', 'e', 'l', 'l', 'o'});
    EXPECT_EQ(writer.Write(), bytes);
}

TEST_F(StreamHandler, KeepsWhatCameBeforeTheDamage) {
    StreamWriter good;
    // The chunk of unknown type comes before the entity, so it has to be skipped for the entity to
    // be found.
    good.Chunk(0x4242, Bytes().Text("a chunk of another tool")).Create(TestEntity("a"));
    const std::vector<uint8_t> entity = StreamWriter().Create(TestEntity("b")).Write();
    // A type of 0 or a length beyond the end stops the reading, so the entity b behind it is lost
    // and 1 remains. An entity chunk with too little data is whole as a chunk: it is skipped, b is
    // read, and the count is 2.
    const struct {
        const char* what;
        std::vector<uint8_t> bytes;
        int entities;  // -1: no list at all
    } cases[] = {
        {"nothing", {}, -1},
        {"no chunk", {1, 2, 3}, -1},
        {"another version", Bytes().U32(kChunkVersion).U32(4).U32(0).U32(2).Take(), -1},
        {"good", good.Write(), 1},
        {"zeros behind it", Join(good.Write(), std::vector<uint8_t>(32)), 1},
        {"half a header behind it", Join(good.Write(), {1, 2, 3}), 1},
        {"a chunk of type 0", Join(Join(good.Write(), Bytes().U32(0).U32(4).U32(0).U32(0).Take()), entity), 1},
        {"a chunk that is too long", Join(Join(good.Write(), Bytes().U32(9).U32(9999).U32(0).Take()), entity), 1},
        {"an unfinished entity",
         Join(Join(good.Write(), Bytes().U32(kChunkCreateEntity).U32(4).U32(0).U32(0).Take()), entity), 2},
    };
    for (const auto& c : cases) EXPECT_EQ(Entities(c.bytes), c.entities) << c.what;
}

TEST_F(StreamHandler, LoadsFilesAndTellsTheProgram) {
    static std::vector<uint32_t> heard;
    heard.clear();
    CStreamHandler::SetSystemHook([](StreamChunk chunk) { heard.push_back(chunk); });
    int chunks = 0;
    CStreamHandler::SetLoadingScreenCallback([](void* count) { return ++*static_cast<int*>(count); }, &chunks);
    // The stream asks for "data\\a.bin", so the file must be found in spite of the other case and
    // the backslash.
    putOnDisc("Data/A.bin", "hello");
    StreamWriter stream;
    stream.Chunk(kChunkStop, {}).Load(NameGUID("A"), "A", "RAW", "data\\a.bin");
    stream.Load(NameGUID("B"), "B", "RAW", "missing").Chunk(kChunkStart, {});
    const CAssetList* list = LoadStream("Test", stream.Write());
    // The hooks outlast the test, and the callback points to the local chunks, so both are taken
    // out before it ends.
    CStreamHandler::SetSystemHook(nullptr);
    CStreamHandler::SetLoadingScreenCallback(nullptr, nullptr);
    ASSERT_TRUE(list->FindResourceByName("A"));
    EXPECT_EQ(list->FindResourceByName("A")->GetSize(), 5u);
    EXPECT_EQ(heard, (std::vector<uint32_t>{kChunkStop, kChunkStart}));
    // The version chunk, the stop, two loads and the start make 5. The missing file of B doesn't
    // end the stream, and the system hook hears just the stop and the start.
    EXPECT_EQ(chunks, 5);
    // B was asked for last but its file is missing, so A is still the last one loaded.
    EXPECT_STREQ(AssetTracker::GetLastLoadedAssetGUID(), [] {
        // 32 hex digits and a terminator. Static, because the pointer is used after the lambda has
        // returned.
        static char text[33];
        GUIDToStr(text, sizeof text, NameGUID("A"));
        return text;
    }());
}

TEST_F(StreamHandler, SurvivesAnyDamage) {
    StreamWriter stream;
    stream.Embed(NameGUID("m"), "m.dff", "MODEL", {1, 2, 3});
    stream.Create(TestEntity("a").Attach(NameGUID("m")).Place({}).U32(0, 4).Text(1, "text"));
    stream.Update(TestEntity("a").U32(0, 1)).Delete(NameGUID("b")).Unload(NameGUID("m"));
    const std::vector<uint8_t> good = stream.Write();
    for (size_t size = 0; size < good.size(); ++size) {
        // LoadStream may give null for a stream cut this short, and deleting null does nothing.
        delete LoadStream("Test", {good.begin(), good.begin() + static_cast<long>(size)});
    }
    std::mt19937 random(1);
    for (int i = 0; i < 2000; ++i) {
        std::vector<uint8_t> bytes = good;
        // Overwrites one to three bytes, as n runs down to 0 from at most 2.
        for (int n = random() % 3; n >= 0; --n) bytes[random() % bytes.size()] = static_cast<uint8_t>(random());
        delete LoadStream("Test", bytes);
        // Empties the delete list in each round, so that entities waiting there don't pile up over
        // 2000 streams.
        AssetTracker::PurgeDeleteList();
    }
}
