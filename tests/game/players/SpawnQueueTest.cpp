#include "game/Objects/Spawning/CBaseSpawner.h"
#include "game/Objects/Zone/SPlayerRestartData.h"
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
        CBaseSpawner::QueueSpawn(
            "CPlayerCheckpoint", nullptr, [](auto*, void*) { s_made += '!'; }, &spawner, 0, nullptr);
        CBaseSpawner::QueueSpawn("NoSuchClass", nullptr, nullptr, nullptr, 0, nullptr);
        Request('b');
    }
    EXPECT_EQ(s_made, "");
    Frames();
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
    RWS::MainLoop::Logic::Paused();
    Request('b');
    Enter("EnForest12");
    RWS::MainLoop::Logic::Running();
    Frames(3);
    EXPECT_EQ(s_made, "");
}
