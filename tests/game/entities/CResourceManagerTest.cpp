/*
 * Checks how embedded assets become resources, how they are found, and when they are freed. Small
 * test loaders keep one byte of the data, so a resource can be recognised by its number. Streams
 * are written with StreamWriter and loaded into asset lists, which hold the resources they name.
 * Deleting a list only lets go; CResourceManager::Purge then frees what nobody holds, and the
 * destructors write the names into s_freed, which shows the order.
 */
#include "game/QuorveFrameWork/Resources/CResourceManager.h"

#include <gtest/gtest.h>

#include "game/QuorveFrameWork/Entities/CSystemCommands.h"
#include "platform/rw/core/RwStream.h"
#include "tests/game/TestEntity.h"

using namespace RWS;
using assets::Bytes;
using assets::NameGUID;
using assets::StreamWriter;
using AssetTracker::CAssetList;

namespace {

std::string s_freed;

// Keeps the first byte behind the headers.
class CNumberResource : public CResource {
public:
    // The base class gets the address of m_number before the member is set up, which is fine as
    // long as it just stores it. The size is that of the whole asset and not of the one byte kept.
    explicit CNumberResource(const ResourceSource& source) : CResource(&m_number, source.size) {
        RwStreamRead(source.stream, &m_number, 1);
        m_chunkType = source.chunkType;
    }
    // A resource may have no name, and a std::string must not be made from null.
    ~CNumberResource() override { s_freed += GetName() ? std::string(GetName()) + " " : ""; }
    uint8_t m_number = 0;
    uint32_t m_chunkType;
};

// A number of 0xFF stands for data that a loader refuses. It then has to delete its own object,
// since null is what the caller gets.
CResource* LoadNumber(const ResourceSource& source) {
    auto* resource = new CNumberResource(source);
    if (resource->m_number != 0xFF) return resource;
    delete resource;
    return nullptr;
}

}  // namespace

class Resources : public testing::Test {
protected:
    Resources() {
        s_freed.clear();
        CResourceManager::RegisterLoader("NUMBER", LoadNumber);
        CResourceManager::RegisterLoader("rwID_TEXDICTIONARY", LoadNumber);
        // With true the loader reads from the first byte of the data. For the two above, the chunk
        // header is read beforehand and its type arrives in the source.
        CResourceManager::RegisterLoader("RAWNUMBER", LoadNumber, true);
    }
    // The lists are purged first, so that nothing is held when the manager purges. A count above 0
    // means that a reference was left over.
    ~Resources() override {
        AssetTracker::Purge(true);
        CResourceManager::Purge();
        EXPECT_EQ(CResourceManager::GetCount(), 0u);
    }
    // A chunk of type 0x77 with a length of 1: three header words and one byte make 13 bytes.
    static std::vector<uint8_t> Number(uint8_t value) {
        return Bytes().U32(0x77).U32(1).U32(kRwVersion).U8(value).Take();
    }
    // Gives 0 for a missing resource, so the tests use other numbers. The cast also suits assets
    // of unknown type, whose data is the raw bytes.
    static uint8_t Get(const char* name) {
        const CResource* resource = CResourceManager::FindByName(name);
        return resource ? *static_cast<const uint8_t*>(resource->GetData()) : 0;
    }
};

TEST_F(Resources, LoadersGetWhatTheyAskedFor) {
    StreamWriter stream;
    // The types are spelled differently from their registration, so the loader must be found
    // without regard to case. Of the bytes 2 and 9 the raw loader keeps the first.
    stream.Embed(NameGUID("1"), "One", "number", Number(1)).Embed(NameGUID("2"), "Two", "RawNumber", {2, 9});
    stream.Embed(NameGUID("3"), "Three", "unknown", {3, 4, 5}).Embed(NameGUID("4"), "Four", "NUMBER", {1, 2});
    stream.Embed(NameGUID("5"), "Five", "NUMBER", Number(0xFF)).Embed(NameGUID("6"), "", "RAWNUMBER", {6});
    CAssetList* list = LoadStream("Numbers", stream.Write());
    EXPECT_EQ(Get("one"), 1);
    EXPECT_EQ(Get("TWO"), 2);
    EXPECT_EQ(Get("Three"), 3) << "nobody knows the type: its bytes";
    EXPECT_FALSE(CResourceManager::FindByName("Four")) << "no room for a header";
    EXPECT_FALSE(CResourceManager::FindByName("Five")) << "refused by its loader";

    const char *type, *name = "";
    uint32_t size;
    const auto* one = static_cast<CNumberResource*>(CResourceManager::FindById(NameGUID("1"), &type, &size, &name));
    // The type comes back as the stream spelled it, not as the loader was registered.
    EXPECT_STREQ(type, "number");
    EXPECT_STREQ(name, "One");
    EXPECT_EQ(size, 13u) << "with its header";
    EXPECT_EQ(one->m_chunkType, 0x77u);
    // Results that nobody wants may be null. name still holds "One" from before, so the null found
    // below was really written for the empty name.
    CResourceManager::FindById(NameGUID("6"), nullptr, nullptr, &name);
    EXPECT_EQ(name, nullptr);
    EXPECT_EQ(list->FindFirstResourceOfType("NUMBER"), one);
}

TEST_F(Resources, SharedOnesStayUntilNobodyHoldsThem) {
    StreamWriter first, second;
    first.Embed(NameGUID("t"), "T", "rwID_TEXDICTIONARY", Number(1)).Embed(NameGUID("a"), "A", "NUMBER", Number(1));
    second.Embed(NameGUID("a"), "A again", "NUMBER", Number(2)).Embed(NameGUID("b"), "B", "NUMBER", Number(3));
    CAssetList* firstList = LoadStream("First", first.Write());
    CAssetList* secondList = LoadStream("Second", second.Write());
    // Four assets were embedded, but "A again" has the id of A and adds none, which leaves T, A
    // and B.
    EXPECT_EQ(CResourceManager::GetCount(), 3u);
    EXPECT_EQ(secondList->FindResourceByName("a"), firstList->FindResourceByName("A"));
    EXPECT_EQ(Get("A"), 1) << "the one that is there stays";

    delete firstList;
    EXPECT_EQ(s_freed, "") << "only a purge frees";
    CResourceManager::Purge();
    // The second list still holds A, so T alone has no holder.
    EXPECT_EQ(s_freed, "T ");

    // Somebody drops a reference that wasn't his: the list must not hold what is gone.
    CResourceManager::DumpResource(secondList->FindResourceByName("B"), true);
    // Dropping the last reference with true frees B at once, without a purge.
    EXPECT_EQ(s_freed, "T B ");
    EXPECT_EQ(secondList->FindResourceByName("B"), nullptr);
    StreamWriter last;
    last.Unload(NameGUID("a"));
    LoadStream("Last", last.Write());
    // The last stream names the id of A but did not load it, so the second list keeps its hold.
    EXPECT_EQ(s_freed, "T B ") << "a stream unloads only what it loaded";
    delete secondList;
    CResourceManager::Purge();
    EXPECT_EQ(s_freed, "T B A ");
}

TEST_F(Resources, DictionariesGoLast) {
    StreamWriter stream;
    stream.Embed(NameGUID("t"), "T", "rwid_texdictionary", Number(1)).Embed(NameGUID("a"), "A", "NUMBER", Number(1));
    delete LoadStream("Level", stream.Write());
    CResourceManager::Purge();
    // T was loaded first and yet is freed after A, although its type is written in small letters
    // here.
    EXPECT_EQ(s_freed, "A T ");
}

TEST_F(Resources, AnEntityFindsWhatIsAttached) {
    StreamWriter stream;
    for (const char* name : {"a", "b", "c"}) {
        // The value of each asset is its own letter. "OTHER" has no loader, so b is kept as raw
        // bytes and must not count as a number.
        stream.Embed(NameGUID(name), name, *name == 'b' ? "OTHER" : "NUMBER", Number(static_cast<uint8_t>(*name)));
    }
    LoadStream("Level", stream.Write());
    const auto entity = TestEntity("e")
                            .Attach(NameGUID("missing"))
                            .Attach(NameGUID("c"))
                            .Place({})
                            .Attach(NameGUID("b"))
                            .Attach(NameGUID("a"));
    const auto packet = CAttributePacket::Create(assets::PacketWriter(entity).Write().Take(), "Test");

    // Gives the id as it stands in the packet, whether or not such a resource is loaded.
    EXPECT_EQ(*CSystemCommands::FindFirstResource(*packet), NameGUID("missing"));
    EXPECT_EQ(CSystemCommands::GetResourceCountOfType(*packet, "number"), 2);
    const char* name = nullptr;
    // The index counts matching resources in the order they were attached: "missing" isn't loaded
    // and b has another type, so c is 0 and a is 1.
    EXPECT_EQ(*CSystemCommands::FindResource<uint8_t>(*packet, "NUMBER", 1, &name), 'a');
    EXPECT_STREQ(name, "a");
    EXPECT_EQ(*CSystemCommands::FindResource<uint8_t>(*packet, "NUMBER"), 'c');
    EXPECT_EQ(CSystemCommands::FindFirstResourceOfType(*packet, "rwID_CLUMP"), nullptr);
    EXPECT_EQ(CSystemCommands::FindFirstResource(CAttributePacket()), nullptr);
}
