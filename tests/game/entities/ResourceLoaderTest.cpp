/*
 * Builds small RenderWare objects in memory, writes them out as chunks and feeds the bytes to the
 * registered resource loaders. The helpers return plain bytes, so a test can load them whole, cut
 * short, under another type or packed into a stream. The fixture registers the loaders before a
 * test body builds anything. Its teardown empties the shared dictionary, the assets and the
 * resource manager, which are global and would otherwise reach the next test.
 */
#include "game/ResourceLoader/Loaders.h"

#include <gtest/gtest.h>

#include "game/QuorveFrameWork/Entities/CSystemCommands.h"
#include "game/QuorveFrameWork/Files/CStreamPart.h"
#include "game/QuorveFrameWork/Resources/CResourceManager.h"
#include "game/ResourceLoader/RWSHandler.h"
#include "game/ResourceLoader/SharedTextures.h"
#include "game/System/Types/AtomicEventHandler.h"
#include "game/System/Types/PolygonArea.h"
#include "platform/rw/anim/RtAnim.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/materials/RwRaster.h"
#include "platform/rw/math/RpSpline.h"
#include "platform/rw/world/RpClump.h"
#include "platform/rw/world/RpWorld.h"
#include "tests/Machine.h"
#include "tests/game/TestEntity.h"

using RWS::CResource;
using RWS::CResourceManager;

namespace {

using Data = std::vector<uint8_t>;

// The object's chunk; the object is gone afterwards.
template <class Object>
Data Write(Object* object, bool (*write)(const Object*, RwStream*), void (*destroy)(Object*)) {
    const RwMemory nothing;
    RwStream* stream = RwStreamOpen(rwSTREAMMEMORY, rwSTREAMWRITE, &nothing);
    write(object, stream);
    const RwMemory memory = RwStreamGetMemory(stream);
    Data bytes(memory.start, memory.start + memory.length);
    RwStreamClose(stream);
    destroy(object);
    return bytes;
}

Data Textures(std::initializer_list<const char*> names) {
    RwTexDictionary* dictionary = RwTexDictionaryCreate();
    for (const char* name : names) {
        RwTexture* texture = RwTextureCreate(RwRasterCreate(4, 4, 32, rwRASTERTYPETEXTURE | rwRASTERFORMAT8888));
        RwTextureSetName(texture, name);
        RwTexDictionaryAddTexture(dictionary, texture);
    }
    return Write(dictionary, RwTexDictionaryStreamWrite, RwTexDictionaryDestroy);
}

Data Clump() {
    RpClump* clump = RpClumpCreate();
    RpClumpSetFrame(clump, RwFrameCreate());
    RpAtomic* atomic = RpAtomicCreate();
    // The atomic hangs on the clump's own frame; without geometry it is still enough for the event
    // handler check, which looks at atomics[0].
    RpAtomicSetFrame(atomic, RpClumpGetFrame(clump));
    RpClumpAddAtomic(clump, atomic);
    return Write(clump, RpClumpStreamWrite, RpClumpDestroy);
}

Data World() {
    const RwBBox box{{1, 1, 1}, {0, 0, 0}};
    return Write(RpWorldCreate(&box), RpWorldStreamWrite, RpWorldDestroy);
}

Data Spline() {
    const RwV3d points[] = {{0, 0, 0}, {1, 0, 0}, {2, 0, 1}};
    return Write(RpSplineCreate(3, rpSPLINETYPEOPENLOOPBSPLINE, points), RpSplineStreamWrite, RpSplineDestroy);
}

Data Area() {
    assets::Bytes bytes;
    // A count of three, then x, y and z for each vertex: (0, 5, 0), (4, 5, 0) and (4, 5, -3). The
    // box test takes its 4 and -3 from here.
    bytes.U32(3);
    for (const float number : {0, 5, 0, 4, 5, 0, 4, 5, -3}) bytes.Real(number);
    return assets::WrapResource(bytes);
}

Data Bundle() {
    assets::StreamWriter bundle;
    const auto add = [&](const char* name, const char* type, const Data& data) {
        bundle.Embed(assets::NameGUID(name), name, type, data);
    };
    // One dictionary and two clumps: the lookup test counts on two clumps and on index 2 being
    // past the end.
    add("Fire.txd", "rwID_TEXDICTIONARY", Textures({"Flame"}));
    add("Fire.dff", "rwID_CLUMP", Clump());
    add("Smoke.dff", "rwID_CLUMP", Clump());
    return bundle.WriteBundle();
}

// Only its address matters: it is compared with the handler found on the atomic.
class Owner : public RWS::CEventHandler {
    void HandleEvents(RWS::CMsg&) override {}
};

}  // namespace

class ResourceLoaders : public Machine {
protected:
    ResourceLoaders() {
        // Plugins have to be attached before the first atomic is made, because they change the
        // size of the atomics created afterwards.
        AtomicEventHandlerPluginAttach();
        ResourceLoader::RegisterLoaders();
    }
    ~ResourceLoaders() override {
        ResourceLoader::DestroySharedTD();
        RWS::AssetTracker::Purge(true);
        CResourceManager::Purge();
        // Checked after the shared dictionary, assets and resources have let go, so a texture
        // reference leaked by a test shows up here.
        EXPECT_FALSE(RwFindTexture("Flame"));
    }
    static std::unique_ptr<CResource> Load(const char* type, const Data& bytes) {
        const RWS::StreamPtr stream = RWS::OpenBytes(bytes);
        return std::unique_ptr<CResource>(CResourceManager::LoadUnmanaged(
            "it", type, stream.get(), static_cast<uint32_t>(bytes.size()), assets::NameGUID("it")));
    }
};

// The address sanitizer sees what a loader forgets.
TEST_F(ResourceLoaders, ReadWhatIsWholeAndRefuseTheRest) {
    struct Row {
        const char* type;
        Data bytes;
    };
    const Row kRows[] = {
        {"rwID_TEXDICTIONARY", Textures({"Flame"})},
        {"rwID_CLUMP", Clump()},
        {"rwID_WORLD", World()},
        {"rwID_SPLINE", Spline()},
        {"rwID_POLYAREA", Area()},
        {"rwID_RWS", Bundle()},
    };
    for (const Row& row : kRows) {
        const auto resource = Load(row.type, row.bytes);
        ASSERT_TRUE(resource) << row.type;
        EXPECT_TRUE(resource->GetData());
        EXPECT_EQ(resource->GetSize(), row.bytes.size());
        // Sizes 0, 7, 14 and 21 leave remainders 0, 3, 2 and 1 by four, so the cuts fall inside
        // 32-bit words as well as between them.
        for (size_t size = 0; size < row.bytes.size(); size += 7) {
            EXPECT_FALSE(Load(row.type, {row.bytes.begin(), row.bytes.begin() + static_cast<ptrdiff_t>(size)}))
                << row.type << " of " << size << " bytes";
        }
    }
    EXPECT_FALSE(Load("rwID_WORLD", Clump()));
    EXPECT_STREQ(static_cast<char*>(Load("CSV", {'a', ',', 'b'})->GetData()), "a,b") << "with a zero behind it";
}

TEST_F(ResourceLoaders, FindWhatABundleHolds) {
    const auto resource = Load("rwID_RWS", Bundle());
    const auto* bundle = static_cast<const RWSDef*>(resource->GetData());
    // Type names are compared without regard to case, and a null bundle simply counts nothing.
    EXPECT_EQ(RWSHandler::GetResourceCountOfType(bundle, "rwid_clump"), 2);
    EXPECT_EQ(RWSHandler::GetResourceCountOfType(nullptr, "rwID_CLUMP"), 0);
    EXPECT_NE(RWSHandler::FindResourceOfType(bundle, "rwID_CLUMP", 1),
              RWSHandler::FindFirstResourceOfType(bundle, "rwID_CLUMP"));
    // Indices start at 0, so 1 is the second clump and 2 is past the last.
    EXPECT_FALSE(RWSHandler::FindResourceOfType(bundle, "rwID_CLUMP", 2));
    EXPECT_FALSE(RWSHandler::CreateAnimation(bundle, 0));
    EXPECT_TRUE(RwFindTexture("Flame"));
    EXPECT_FALSE(CResourceManager::FindByName("Fire.dff")) << "it belongs to the bundle alone";

    Owner owner;
    RpClump* clump = RWSHandler::CreateClump(bundle, &owner, 1);
    ASSERT_TRUE(clump);
    EXPECT_EQ(RpAtomicGetEventHandler(clump->atomics[0]), &owner);
    RpClumpDestroy(clump);

    const Data inner = Bundle();
    const Data chunks = assets::StreamWriter().Embed(assets::NameGUID("b"), "b", "rwID_RWS", inner).Write();
    EXPECT_FALSE(Load("rwID_RWS", assets::WrapResource(assets::Bytes().Raw(&chunks[16], chunks.size() - 16))))
        << "a bundle in a bundle";
}

TEST_F(ResourceLoaders, ShareTexturesAmongStreams) {
    using namespace ResourceLoader;
    const Data dictionary = Textures({"Flame", "Bark"});
    putOnDisc("Shared.txd", {dictionary.begin(), dictionary.end()});
    EXPECT_FALSE(LoadTXD("Missing.txd"));
    EXPECT_TRUE(LoadTXD("Shared.txd"));
    RwTexture* flame = RwFindTexture("Flame");
    ShareTextures(true);
    // The dictionary loaded between the two switches goes into the shared one. Its flame differs
    // from Flame only in case, so Flame, Bark and Moss make three textures, not four.
    auto second = Load("rwID_TEXDICTIONARY", Textures({"flame", "Moss"}));
    ShareTextures(false);
    EXPECT_EQ(RwFindTexture("Flame"), flame) << "the older one stays";
    EXPECT_EQ(GetSharedTexDictionary()->textures.size(), 3u);
    EXPECT_EQ(CTestEntity().FindTexture("Flame", false), flame);

    PurgeSharedTD();
    // Bark was in the first dictionary only; Flame and Moss are held by the second resource, which
    // is still alive.
    EXPECT_FALSE(RwFindTexture("Bark"));
    EXPECT_EQ(RwFindTexture("Flame"), flame) << "the next stream with the second dictionary won't read it again";
    EXPECT_TRUE(RwFindTexture("Moss"));
    // The extra reference stands for a user: it keeps Flame from the purge when the second
    // resource is gone, while Moss goes.
    RwTextureAddRef(flame);
    second.reset();
    PurgeSharedTD();
    EXPECT_EQ(RwFindTexture("Flame"), flame) << "somebody uses it";
    EXPECT_FALSE(RwFindTexture("Moss"));
    // Gives the reference back, as the teardown expects Flame to be gone.
    RwTextureDestroy(flame);
}

TEST_F(ResourceLoaders, GivePolygonsTheirBox) {
    assets::PacketWriter trigger("CTrigger", assets::NameGUID("trigger"));
    trigger.Section("CSystemCommands").GUID(0, assets::NameGUID("area"));
    const assets::Bytes bytes = trigger.Write();
    const auto packet = RWS::CAttributePacket::Create(bytes.Data(), "test");
    PolygonArea::PolygonAreaHandler area;
    // The packet names the area by its GUID alone, and no such resource is loaded yet, so the
    // handler stays empty. The same packet succeeds once the stream is in.
    area.LoadResource(*packet);
    EXPECT_FALSE(area.GetData());

    LoadStream("Areas", assets::StreamWriter().Embed(assets::NameGUID("area"), "", "rwID_POLYAREA", Area()).Write());
    area.LoadResource(*packet);
    ASSERT_TRUE(area.GetData());
    EXPECT_EQ(area.GetData()->vertexlist.size(), 3u);
    // The largest x of 0, 4 and 4, and the smallest z of 0, 0 and -3.
    EXPECT_EQ(area.GetBoundingBox().sup.x, 4);
    EXPECT_EQ(area.GetBoundingBox().inf.z, -3);
}
