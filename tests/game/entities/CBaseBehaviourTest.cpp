/*
 * Checks what an entity does with its frame and with the resources that its stream brings. The
 * first two tests drive a CTestEntity directly: it takes its place from a packet, moves the frames
 * that hang on it, and has its frame exchanged and taken away. The last test registers loaders
 * that build small RenderWare objects, loads a stream with a clump, a dictionary and an entity,
 * and then asks for clones and textures. It ends by purging the lists and resources to see what
 * outlives them.
 */
#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

#include <gtest/gtest.h>

#include "game/QuorveFrameWork/Resources/CResourceHandler.h"
#include "game/QuorveFrameWork/Resources/CResourceManager.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/materials/RwTexDictionary.h"
#include "platform/rw/world/RpClump.h"
#include "tests/game/TestEntity.h"

using assets::NameGUID;

TEST(BaseBehaviour, StandsWhereItIsPut) {
    RwMatrix matrix;
    // A quarter turn about the y axis, so at points along x. An entity that took over the position
    // but not the rotation would fail the check of GetAt.
    matrix.right = {0, 0, -1};
    matrix.at = {1, 0, 0};
    matrix.pos = {1, 2, 3};
    auto writer = TestEntity("door").Place(matrix).Section("CBaseBehaviour").U32(2, eObjType_DwarfDoor);
    const auto packet = RWS::CAttributePacket::Create(writer.Write().Take(), "Test");
    CTestEntity entity;
    // Before a packet has been handled the name is an empty text and not null.
    EXPECT_STREQ(entity.GetDebugName(), "");
    entity.HandleAttributes(*packet);
    EXPECT_STREQ(entity.GetDebugName(), "door");
    EXPECT_EQ(entity.GetObjType(), eObjType_DwarfDoor);
    EXPECT_EQ(entity.GetNVecPos(), NVec3(1, 2, 3));
    EXPECT_EQ(entity.GetAt(), NVec3(1, 0, 0));

    // What hangs on its frame follows, also after the matrix was written in place.
    RwFrame* child = RwFrameCreate();
    RwFrameAddChild(entity.GetFrame(), child);
    EXPECT_EQ(RwFrameGetLTM(child)->pos.x, 1.0f);
    entity.SetPosition(NVec3(5, 0, 0));
    EXPECT_EQ(RwFrameGetLTM(child)->pos.x, 5.0f);
    // Writing through the pointer goes past SetPosition, so FrameSyncObjects has to pass the
    // change on before the child's LTM is right.
    entity.GetMatrix()->pos.x = 6;
    entity.FrameSyncObjects();
    EXPECT_EQ(RwFrameGetLTM(child)->pos.x, 6.0f);
    entity.Respot(&matrix);
    EXPECT_EQ(RwFrameGetLTM(child)->pos.x, 1.0f);
    RwFrameDestroy(child);
}

TEST(BaseBehaviour, ItsFrameCanBeAnotherOnes) {
    RwFrame* clumpFrame = RwFrameCreate();
    CTestEntity entity;
    entity.SetFrame(clumpFrame);  // frees the first
    // Setting the frame that is already there must not free it, as the exchange before did with
    // the old one; the next lines still use it.
    entity.SetFrame(clumpFrame);
    entity.SetPosition(1, 2, 3);
    EXPECT_EQ(RwFrameGetMatrix(clumpFrame)->pos.z, 3.0f);
    // The test destroys clumpFrame itself, so ReleaseFrame must let go of it without freeing it.
    entity.ReleaseFrame();
    RwFrameDestroy(clumpFrame);

    // Without a frame the getters fall back: no pointer, a default vector, and the global up
    // vector. The setters after them have nothing to write to and must simply return.
    EXPECT_EQ(entity.GetPosition(), nullptr);
    EXPECT_EQ(entity.GetNVecPos(), NVec3());
    EXPECT_EQ(entity.GetUp(), GLOBAL_UP_VECTOR);
    entity.SetPosition(1, 2, 3);
    entity.FrameSyncObjects();
}

namespace {

// The destroy function is a template argument, so one class can own any RenderWare object that is
// freed by a function taking its pointer. The object belongs to the resource from the constructor
// on.
template <class Object, void (*destroy)(Object*)>
class EngineResource : public RWS::CResource {
public:
    explicit EngineResource(Object* object) : CResource(object, 0) {}
    ~EngineResource() override { destroy(static_cast<Object*>(m_data)); }
};

RWS::CResource* MakeClump(const RWS::ResourceSource&) {
    RpClump* clump = RpClumpCreate();
    RpClumpSetFrame(clump, RwFrameCreate());
    // Two atomics, so that the hook's count can tell a call for each atomic from one call for the
    // clump.
    for (int i = 0; i < 2; ++i) {
        RpAtomic* atomic = RpAtomicCreate();
        RpAtomicSetFrame(atomic, RpClumpGetFrame(clump));
        RpClumpAddAtomic(clump, atomic);
    }
    return new EngineResource<RpClump, RpClumpDestroy>(clump);
}

RWS::CResource* MakeTextures(const RWS::ResourceSource& source) {
    RwTexDictionary* dictionary = RwTexDictionaryCreate();
    // There is no raster, since the test looks at nothing but the name.
    RwTexture* texture = RwTextureCreate(nullptr);
    RwTextureSetName(texture, source.name);
    RwTexDictionaryAddTexture(dictionary, texture);
    return new EngineResource<RwTexDictionary, RwTexDictionaryDestroy>(dictionary);
}

}  // namespace

TEST(BaseBehaviour, TakesModelsAndTexturesFromItsStream) {
    // With true the loader is called without a chunk header being read first. The assets below are
    // embedded with no data, so there would be no room for one.
    RWS::CResourceManager::RegisterLoader("rwID_CLUMP", MakeClump, true);
    RWS::CResourceManager::RegisterLoader("rwID_TEXDICTIONARY", MakeTextures, true);
    assets::StreamWriter stream;
    stream.Embed(NameGUID("m"), "m", "rwID_CLUMP", {}).Embed(NameGUID("Wood"), "Wood", "rwID_TEXDICTIONARY", {});
    stream.Create(TestEntity("e"));
    RWS::AssetTracker::CAssetList* list = LoadStream("Level", stream.Write());
    auto* entity = static_cast<CTestEntity*>(list->FindEntity(NameGUID("e")));
    // The entity in the stream has no model attached. This second packet names it, and the
    // resource handler goes by the packet it is given.
    const auto packet = RWS::CAttributePacket::Create(TestEntity("e").Attach(NameGUID("m")).Write().Take(), "Test");

    // Static, so that the hook's lambda can reach it without a capture. It is set to 0 separately
    // because a static keeps its value if the test is repeated in one run.
    static int tied;
    tied = 0;
    RWS::CResourceHandler::SetAtomicHook([](RpAtomic*, RWS::CEventHandler* handler) { tied += handler != nullptr; });
    using RWS::CResourceHandler;
    RpClump* clump = CResourceHandler::CreateClumpFromResource(*packet, entity);
    EXPECT_EQ(tied, 2);
    EXPECT_NE(clump, CResourceHandler::CreateClumpFromResourceWithoutCheckNoClone(*packet, entity));
    RpClumpDestroy(clump);
    RpAtomic* atomic = CResourceHandler::CreateAtomicFromResource(*packet, entity);
    // 2 for the first clump, 2 for the second and 1 for the single atomic make 5.
    EXPECT_EQ(tied, 5);
    RpAtomicDestroy(atomic);
    EXPECT_EQ(CResourceHandler::CreateClumpFromResource(RWS::CAttributePacket(), entity), nullptr);
    CResourceHandler::SetAtomicHook(nullptr);

    EXPECT_EQ(entity->FindTexture("Stone", true), nullptr);
    EXPECT_EQ(entity->FindTexture(nullptr, false), nullptr);
    // The texture was stored as "Wood", so the search ignores case.
    RwTexture* texture = entity->FindTexture("wood", true);
    ASSERT_TRUE(texture);
    // The lists go first, because they hold the resources and a purge of the manager frees what
    // nobody holds. The entity goes with its list, so it must not be used from here on.
    RWS::AssetTracker::Purge(true);
    RWS::CResourceManager::Purge();
    EXPECT_STREQ(RwTextureGetName(texture), "Wood") << "the reference keeps it";
    RwTextureDestroy(texture);
}
