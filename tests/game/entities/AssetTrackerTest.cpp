/*
 * Builds small streams in memory, turns them into asset lists and checks how long the lists, their
 * entities and their resources live. A stream is either loaded directly with LoadStream or put on
 * the disc under a class name, from where CClassFactory creates instances of it. Entities write
 * what happens to them into one static log, which the tests take and compare as text. Lists end
 * through reference counts and Purge, through Dump or through plain deletion, and entities also
 * through the delete list. The fixture's destructor clears everything after each test and checks
 * that nothing remains.
 */
#include "game/QuorveFrameWork/Resources/AssetTracker.h"

#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/QuorveFrameWork/Resources/CResourceManager.h"
#include "game/QuorveFrameWork/Resources/CStreamHandler.h"
#include "tests/Machine.h"
#include "tests/game/TestEntity.h"

using namespace RWS;
using assets::NameGUID;
using assets::StreamWriter;
using AssetTracker::CAssetList;

namespace {

// Neither address holds a zone. The tests just compare them, so nothing they call may read through
// these pointers.
CZone* const kHintedZone = reinterpret_cast<CZone*>(0x1000);
CZone* const kOwner = reinterpret_cast<CZone*>(0x2000);

RwMatrix At(float x) {
    RwMatrix matrix;
    matrix.pos.x = x;
    return matrix;
}

// The mark arrives as the void* given to CreateInstance and must point to a terminated string.
void Note(CAttributeHandler* entity, void* mark) {
    CTestEntity::log += static_cast<const char*>(mark) + std::string(static_cast<CTestEntity*>(entity)->GetDebugName());
}

// Tidies up behind itself, as who drops a weapon or a screen does.
class CTidyEntity : public CTestEntity {
public:
    // Runs while the list is still deleting its entities, and before the base destructor, so Purge
    // is entered in the middle of another deletion.
    ~CTidyEntity() override { AssetTracker::Purge(); }

private:
    static const ClassId kClassId;
};
// Registered during static initialisation, so streams can name the class from the first test on.
const ClassId CTidyEntity::kClassId = CClassFactory::Registrar<CTidyEntity>("CTidyEntity");

}  // namespace

class Assets : public Machine {
protected:
    Assets() {
        // The log is static and would otherwise carry over from the test before.
        CTestEntity::log.clear();
        AssetTracker::SetZoneHook([] { return kHintedZone; });
    }
    // Whatever a test does, nothing is left alive, or freed twice.
    ~Assets() override {
        // Lists go first, as they hold on to class data and resources; the resource manager can
        // then let go of everything. The counts are checked last, for every test of this fixture.
        AssetTracker::Purge(true);
        CClassFactory::Purge(true);
        CResourceManager::Purge();
        AssetTracker::SetZoneHook(nullptr);
        EXPECT_EQ(CTestEntity::alive, 0);
        EXPECT_EQ(AssetTracker::GetCounters().lists, 0u);
        EXPECT_EQ(CResourceManager::GetCount(), 0u);
    }

    static CTestEntity* Find(const CAssetList* list, const char* name) {
        return static_cast<CTestEntity*>(list->FindEntity(NameGUID(name)));
    }
    // Empties the log as it returns it, so each expectation sees just what happened since the last
    // call.
    static std::string TakeLog() { return std::exchange(CTestEntity::log, {}); }
    void PutStream(const char* name, const StreamWriter& stream) {
        putOnDisc(name, {stream.Write().begin(), stream.Write().end()});
    }
};

TEST_F(Assets, AllEntitiesExistBeforeAnyPostCreate) {
    StreamWriter stream;
    stream.Create(TestEntity("a")).Create(TestEntity("x", "CUnknown")).Create(TestEntity("b"));
    CAssetList* level = LoadStream("Level", stream.Write());
    // A plus marks an entity taking its attributes, an exclamation mark its PostCreate and a minus
    // its end. Nothing is logged for x, because no class CUnknown is registered, and its
    // neighbours load all the same.
    EXPECT_EQ(TakeLog(), " +a +b !a !b");
    EXPECT_EQ(Find(level, "a")->GetZone(), kHintedZone);
    EXPECT_EQ(Find(level, "a")->GetAssetList(), level);

    // Arrays instead of literals, because a const char* doesn't convert to the void* that the
    // callbacks take.
    char before[] = " <", after[] = " >";
    // Note is called twice for each entity: with the first mark after it has its attributes, with
    // the second after its PostCreate. The owner passed here takes the place of the zone from the
    // hook.
    CAssetList* copy = level->CreateInstance(nullptr, nullptr, kOwner, Note, before, Note, after);
    EXPECT_EQ(TakeLog(), " +a <a +b <b !a >a !b >b");
    EXPECT_EQ(Find(copy, "b")->GetZone(), kOwner);
    EXPECT_STREQ(copy->GetName(), "Level");
    // Clears the zone from the copy and its entities. The level's entities belong to another zone
    // and keep theirs.
    AssetTracker::ZoneDied(kOwner);
    EXPECT_TRUE(!copy->GetOwner() && !Find(copy, "b")->GetZone() && Find(level, "b")->GetZone());
    delete copy;
    EXPECT_EQ(TakeLog(), " -b -a") << "the newest first";
}

TEST_F(Assets, ASpawnerGivesItsAttributesToWhatItCreates) {
    const RWSGUID eggModel = NameGUID("Egg.dff"), spawnerModel = NameGUID("Spawner.dff");
    StreamWriter eggStream;
    eggStream.Embed(eggModel, "Egg.dff", "MODEL", {1});
    eggStream.Create(TestEntity("egg").Attach(eggModel).Place(At(1)).U32(0, 5).Text(1, "own"));
    PutStream("CTestEntity.Egg", eggStream);
    auto spawner = CAttributePacket::Create(
        TestEntity("spawner").Attach(spawnerModel).Place(At(7)).Text(1, "the spawner's").Write().Take(), "Level");

    CAssetList* eggs = CClassFactory::CreateInstance("CTestEntity.Egg", &*spawner, nullptr, kOwner);
    ASSERT_TRUE(eggs);
    // Destroys the packet, so whatever the egg still pointed to in it would dangle from here on.
    spawner.reset();  // its zone is purged, the egg rolls on
    const CTestEntity* egg = Find(eggs, "egg");
    ASSERT_TRUE(egg);
    // The number 5 stands in the egg's stream alone and stays. Text and place are in both, and the
    // spawner's win: "own" becomes "the spawner's" and x goes from 1 to 7, already in time for
    // PostCreate.
    EXPECT_EQ(egg->m_number, 5);
    EXPECT_STREQ(egg->m_text, "the spawner's");
    EXPECT_EQ(egg->m_placeAtPostCreate.x, 7.0f);
    EXPECT_EQ(eggs->GetOwner(), kOwner);
    EXPECT_EQ(eggs->FindFirstResourceOfType("model")->GetId(), eggModel);
}

TEST_F(Assets, ClassDataStaysWhileItIsUsed) {
    StreamWriter stream;
    stream.Create(TestEntity("egg"));
    PutStream("CTestEntity.Egg", stream);
    auto isLoaded = [] { return AssetTracker::FindList("ctestentity.EGG") != nullptr; };

    // Each PreCache counts: two calls and one UnCache leave one hold, which keeps the list through
    // both purges. A name without a stream does no harm.
    CClassFactory::PreCache("CTestEntity.Egg");
    CClassFactory::PreCache("CTestEntity.Egg");
    CClassFactory::PreCache("CTestEntity.Missing");
    CClassFactory::UnCache("CTestEntity.Egg");
    CClassFactory::Purge();
    AssetTracker::Purge();
    EXPECT_TRUE(isLoaded());

    CAssetList* eggs = CClassFactory::CreateInstance("CTestEntity.Egg");
    // Gives up the last hold, so from here the class data stays because of the instance alone.
    CClassFactory::UnCache("CTestEntity.Egg");
    CClassFactory::Purge();
    AssetTracker::Purge();
    EXPECT_TRUE(isLoaded()) << "an instance still plays";
    EXPECT_EQ(CTestEntity::alive, 1);
    // With the instance unused, a single Purge removes it and then the class data it was keeping.
    eggs->DecRefCount();
    AssetTracker::Purge();
    EXPECT_FALSE(isLoaded());

    // A class of the program needs no stream; a name that is neither gives nothing.
    EXPECT_EQ(CClassFactory::CreateInstance("CTestEntity.Missing"), nullptr);
    EXPECT_EQ(CClassFactory::CreateInstance(""), nullptr);
    const auto packet = CAttributePacket::Create(TestEntity("x").U32(0, 3).Write().Take(), "Test");
    // The class is registered but has no stream, so the list holds one entity made from the
    // packet, and no list can be found under the class name afterwards.
    CAssetList* list = CClassFactory::CreateInstance("CTestEntity", &*packet);
    EXPECT_EQ(Find(list, "x")->m_number, 3);
    EXPECT_EQ(AssetTracker::FindList("CTestEntity"), nullptr);
}

TEST_F(Assets, ListsLiveAsLongAsTheyAreHeld) {
    StreamWriter stream;
    stream.Embed(NameGUID("m"), "m.dff", "MODEL", {1}).Create(TestEntity("a")).Create(TestEntity("b"));
    // The last argument loads the list as a source for instances: nobody holds it yet and no
    // entity is created.
    CAssetList* cached = LoadStream("Level", stream.Write(), true);
    EXPECT_EQ(cached->GetRefCount(), 0);
    EXPECT_EQ(CTestEntity::alive, 0);
    CAssetList* first = cached->CreateInstance();
    CAssetList* second = cached->CreateInstance();
    AssetTracker::Purge();
    // The cached list and two instances. The cached one has no references of its own, yet its
    // instances keep it from being purged.
    EXPECT_EQ(AssetTracker::GetCounters().lists, 3u);
    EXPECT_EQ(AssetTracker::FindList("LEVEL"), cached) << "not its instances";

    first->DecRefCount();
    AssetTracker::Purge();
    EXPECT_EQ(CTestEntity::alive, 2);

    // Whoever deletes the stream list takes nothing from the instance.
    delete cached;
    // The resource survives this although its stream list is gone, since the instance holds it as
    // well.
    CResourceManager::Purge();
    EXPECT_EQ(AssetTracker::FindList("Level"), nullptr);
    EXPECT_STREQ(Find(second, "a")->GetDebugName(), "a");
    EXPECT_TRUE(second->FindResourceByName("M.DFF"));

    // A locked list outlives Purge even with no references. Dump removes its entities but leaves
    // the list itself, which is why it can still be unlocked; the next Purge then takes it.
    second->SetLock(true);
    second->DecRefCount();
    AssetTracker::Purge();
    EXPECT_EQ(CTestEntity::alive, 2) << "it is resident";
    second->Dump();
    EXPECT_EQ(CTestEntity::alive, 0);
    second->SetLock(false);
    AssetTracker::Purge();
    EXPECT_EQ(AssetTracker::GetCounters().lists, 0u);
}

TEST_F(Assets, EntitiesLeaveAtTheEndOfTheTick) {
    StreamWriter stream;
    stream.Create(TestEntity("a")).Create(TestEntity("b"));
    PutStream("CTestEntity.Pair", stream);
    CAssetList* level = LoadStream("Level", stream.Write());
    CAssetList* spawned = CClassFactory::CreateInstance("CTestEntity.Pair");
    TakeLog();

    Find(level, "a")->RegisterForDelete();
    // Registering twice must lead to one deletion.
    Find(level, "a")->RegisterForDelete();
    EXPECT_EQ(TakeLog(), "");
    AssetTracker::PurgeDeleteList();
    EXPECT_EQ(TakeLog(), " -a") << "a placed one goes alone";
    Find(spawned, "a")->RegisterForDelete();
    // The first of the two already takes the whole list, so the second entry must not be followed
    // to a deleted entity.
    Find(spawned, "b")->RegisterForDelete();
    AssetTracker::PurgeDeleteList();
    EXPECT_EQ(TakeLog(), " -b -a") << "a spawned one takes its list with it";

    Find(level, "b")->RegisterForDelete();
    // Deletes b while it is still registered; the purge after it must find nothing left to delete.
    delete level;  // somebody else was faster
    AssetTracker::PurgeDeleteList();
    EXPECT_EQ(CTestEntity::alive, 0);
}

TEST_F(Assets, EntitiesMayPurgeWhileTheyDie) {
    StreamWriter stream;
    for (const char* name : {"a", "b", "c"}) stream.Create(TestEntity(name, "CTidyEntity"));
    PutStream("CTidyEntity.Three", stream);
    const auto leave = [](const CAssetList* list) {
        for (const char* name : {"a", "b"}) Find(list, name)->RegisterForDelete();
    };
    // Of six entities, the level loses a and b and keeps c, while the spawned list goes as a
    // whole. That leaves one.
    leave(LoadStream("Level", stream.Write()));
    leave(CClassFactory::CreateInstance("CTidyEntity.Three"));
    AssetTracker::PurgeDeleteList();
    EXPECT_EQ(CTestEntity::alive, 1) << "c of the level";

    CAssetList* unused = LoadStream("Level", stream.Write());
    // Leaves a list for the next Purge to collect, which comes from the destructor of a dumped
    // entity. Seven entities are then alive: c, three here and three in the list being dumped.
    unused->DecRefCount();
    LoadStream("Level", stream.Write())->Dump();  // its first entity takes the unused list with it
    EXPECT_EQ(CTestEntity::alive, 1);
}

TEST_F(Assets, TheLoadingScreenMayPurge) {
    StreamWriter stream;
    stream.Create(TestEntity("a"));
    // Purges while the list is still loading, when it has no references to protect it. The
    // callback outlasts the fixture's objects unless it is reset, as below.
    CStreamHandler::SetLoadingScreenCallback([](void*) { return AssetTracker::Purge(), 1; }, nullptr);
    const CAssetList* cached = LoadStream("Level", stream.Write(), true);
    CStreamHandler::SetLoadingScreenCallback(nullptr, nullptr);
    EXPECT_EQ(AssetTracker::FindList("Level"), cached);
    EXPECT_EQ(cached->GetRefCount(), 0);
}

TEST_F(Assets, StreamsChangeEntities) {
    StreamWriter level, later;
    level.Create(TestEntity("a").U32(0, 1)).Create(TestEntity("b")).Create(TestEntity("c"));
    level.Update(TestEntity("a").U32(0, 2)).Delete(NameGUID("b"));
    CAssetList* list = LoadStream("Level", level.Write());
    // Changes within one stream take effect before anything is created: b leaves no trace, and a
    // takes its attributes once, already with the number 2.
    EXPECT_EQ(TakeLog(), " +a +c !a !c");
    EXPECT_EQ(Find(list, "a")->m_number, 2);

    later.Update(TestEntity("a").Text(1, "later")).Delete(NameGUID("c")).Delete(NameGUID("nobody"));
    // A later stream reaches entities of another list, and its changes stay after its own list is
    // deleted. The update logs a plus but no second PostCreate, c waits for the delete list, and
    // an unknown name is passed over.
    delete LoadStream("Later", later.Write());
    AssetTracker::PurgeDeleteList();
    EXPECT_EQ(TakeLog(), " +a -c");
    EXPECT_STREQ(Find(list, "a")->m_text, "later");
    EXPECT_EQ(Find(list, "a")->m_number, 2);
}

TEST_F(Assets, TwoClassesUnderOneNameAreReported) {
    RWS::CClassFactory::Registrar<CTestEntity>("CTwin");
    RWS::CClassFactory::Registrar<CTidyEntity>("CTwin");
    // Capturing starts after both registrations, so the text looked for must come from creating
    // the instance.
    testing::internal::CaptureStderr();
    delete RWS::CClassFactory::CreateInstance("CTwin");
    EXPECT_NE(testing::internal::GetCapturedStderr().find("Several classes"), std::string::npos);
}

TEST_F(Assets, AFilterChoosesWhoIsEnabled) {
    StreamWriter stream;
    // The filter is text 0 of the CBaseBehaviour section. The entity "always" has no such section,
    // which must count the same as an empty filter.
    auto entity = [](const char* name, const char* filter) {
        return TestEntity(name).Section("CBaseBehaviour").Text(0, filter);
    };
    stream.Create(TestEntity("always")).Create(entity("empty", "")).Create(entity("day", "Day"));
    stream.Create(entity("night", "Night"));
    CAssetList* list = LoadStream("Level", stream.Write());
    auto enabled = [&] {
        std::string names;
        for (const char* name : {"always", "empty", "day", "night"}) {
            if (Find(list, name)->IsEnabled()) names += std::string(name) + " ";
        }
        return names;
    };
    EXPECT_EQ(enabled(), "always empty day night ");
    list->ApplyFilter("day");
    EXPECT_EQ(enabled(), "always empty day ");
    // A null filter changes nothing; it doesn't enable night again.
    list->ApplyFilter(nullptr);
    EXPECT_EQ(enabled(), "always empty day ");
    list->ApplyFilter("NIGHT");
    EXPECT_EQ(enabled(), "always empty night ");
}
