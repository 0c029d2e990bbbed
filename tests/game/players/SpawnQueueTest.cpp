/*
 * Puts spawn requests into the queue of CBaseSpawner in a running game and checks which are made
 * and in what order. Request passes a class name, an optional packet and a letter, and the
 * callback adds that letter to s_made. Nothing is made while queueing: the requests wait for
 * Frames, so the tests queue first, then run frames and compare. The last two tests turn to the
 * spawners themselves, to the saved flags and the message they wait for.
 */
#include <string_view>

#include "game/Objects/Spawning/CBaseSpawner.h"
#include "game/Objects/Spawning/CPlayerSpawner.h"
#include "game/Objects/Zone/SPlayerRestartData.h"
#include "game/PersistantData/SaveDataValue.h"
#include "tests/game/ZoneGame.h"

namespace {

using Spawning::CBaseSpawner;

class SpawnQueue : public ZoneGame {
protected:
    SpawnQueue() {
        for (const char* zone : {"EnForest11", "EnForest12"}) PutFile(zone, ZoneFile({Zone(), Ground()}));
        Open();
        Enter("EnForest11");
        s_made.clear();
    }

    // A checkpoint, whose letter is noted once it is made. "a" asks for "z" then.
    static void Request(char letter, const RWS::CAttributePacket* packet = nullptr) {
        // Name and letter are gone when this returns, before the callback runs, so the queue has
        // to keep copies of both.
        const std::string name = "CPlayerCheckpoint";
        CBaseSpawner::QueueSpawn(name.c_str(), packet, nullptr, &letter, 1, [](RWS::CAttributeHandler*, void* data) {
            s_made += *static_cast<char*>(data);
            if (s_made.back() == 'a') Request('z');
        });
    }

    static inline std::string s_made;
};

}  // namespace

TEST_F(SpawnQueue, AllIsMadeInOrderButWhatASpawnerThatIsGoneAskedFor) {
    const RWS::CAttributePacket packet;
    {
        CBaseSpawner spawner(packet);
        Request('x', &packet);
        Request('a');
        Request('y', &packet);
        // Its data is the spawner's address, which dangles after this block. A '!' in the result
        // would show that it was called all the same.
        CBaseSpawner::QueueSpawn(
            "CPlayerCheckpoint", nullptr, [](auto*, void*) { s_made += '!'; }, &spawner, 0, nullptr);
        CBaseSpawner::QueueSpawn("NoSuchClass", nullptr, nullptr, nullptr, 0, nullptr);
        Request('b');
    }
    EXPECT_EQ(s_made, "");
    Frames();
    // x and y go with the spawner that was made from their packet, though the packet still lives.
    // The unknown class makes nothing and doesn't hold up b. z is asked for while a is made, so it
    // queues up behind b.
    EXPECT_EQ(s_made, "abz");
    EXPECT_TRUE(CBaseSpawner::QueueStatus());
}

TEST_F(SpawnQueue, ARequestOutlivesItsPacket) {
    Packet checkpoint("CPlayerCheckpoint", {});
    checkpoint.Place({.pos = {1, 2, 3}}).Section("CPlayerCheckpoint").Text(0, "reached");
    {
        const auto packet = RWS::CAttributePacket::Create(checkpoint.Write().Data(), "");
        Request('b', &*packet);
    }
    Frames();
    RWS::SendMsg("reached");
    EXPECT_EQ(NVec3(Zones().GetActiveZone()->GetPlayerRespawnData()->m_playerNewTransform.pos), NVec3(1, 2, 3));
}

TEST_F(SpawnQueue, NothingIsLeftForTheNextZone) {
    // Paused before the request, so that it still waits when the zone changes.
    RWS::MainLoop::Logic::Paused();
    Request('b');
    Enter("EnForest12");
    RWS::MainLoop::Logic::Running();
    Frames(3);
    EXPECT_EQ(s_made, "");
}

TEST_F(SpawnQueue, TwoSavedFlagsOpenASpawnersGate) {
    struct Gated : CBaseSpawner {
        explicit Gated(const RWS::CAttributePacket& packet) : CBaseSpawner(packet) {
            m_pDataName = "own";
            m_oldSpawnDataTriggerName = "other";
        }
        char Gate() { return UpdateDataCanSpawn(), mDoSpawn ? 'y' : 'n'; }
    };
    const RWS::CAttributePacket packet;
    Gated spawner(packet);
    std::string gates(1, spawner.Gate());
    spawner.PostCreate(&packet);
    gates += spawner.Gate();
    for (const auto& [flag, value] : {std::pair{"other", false}, {"other", true}, {"own", false}}) {
        Settings::SetSaveDataValue(Settings::sc_containerDataTriggers, flag, value, PersistantData::ESDG_Full);
        spawner.PostCreate(&packet);
        gates += spawner.Gate();
    }
    // Closed before PostCreate, open while neither flag is stored, closed by a false "other", open
    // once that is true, and closed by a false "own" although "other" is still true.
    EXPECT_EQ(gates, "nynyn");
}

TEST_F(SpawnQueue, AHeroWaitsForHisTriggerAndTakesHisSoundsAlong) {
    const auto streamOf = [](const Packet& entity) {
        assets::StreamWriter stream;
        stream.Create(entity);
        return stream.Write();
    };
    const auto spawner = [](const char* name, uint32_t hero) {
        return Packet("CPlayerSpawner", assets::NameGUID(name))
            .Section("CPlayerSpawner")
            .Text(1, "come")
            .Flag(2, true)
            .U32(4, hero);
    };
    PutFile("CCharacterBehaviour.TOE", streamOf(Packet("CCharacterBehaviour", assets::NameGUID("hero"))));
    PutFile("CCharacterBehaviour.TOEAudio", streamOf(TestEntity("sounds")));
    PutFile("TestZone",
            ZoneFile({Zone(), Ground(), spawner("good", 0), spawner("without a stream", 1), spawner("wrong", 77)}));
    static Characters::CCharacterBehaviour* hero;
    RWS::SetMsgObserver([](const RWS::CMsg& msg, const char* name) {
        if (std::string_view(name) == "MsgCharacterCreated") hero = static_cast<decltype(hero)>(msg.pData);
    });
    Enter("TestZone");
    Frames(3);
    EXPECT_EQ(CTestEntity::alive, 0);
    for (int round = 0; round < 2; ++round) {
        RWS::SendMsg("come");
        Frames(3);
        // The sound stream holds one CTestEntity, so a second message that made him again would
        // show as 2. The spawners with 1 and 77 add nothing.
        EXPECT_EQ(CTestEntity::alive, 1);
    }
    Spawning::CPlayerSpawner::PlayerCharacterSuicide(hero);
    RWS::SendMsg("come");
    Frames(3);
    EXPECT_EQ(CTestEntity::alive, 1) << "called before he was gone, he comes anew";
    RWS::SetMsgObserver(nullptr);
    Enter("EnForest11");
    EXPECT_EQ(CTestEntity::alive, 0);
}
