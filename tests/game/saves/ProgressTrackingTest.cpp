/*
 * Drives the game's progress records with the messages that play would send and reads the results
 * back. Pick-ups, kills and health changes go to CSessionData, which keeps one record per player
 * and one they share. Leaving a zone moves the session's totals into the level results of
 * CGameStatTracker, which can be saved, reset and loaded, and a level can be resumed from them.
 * CCutscenesTracker follows the start and end messages of films and scenes.
 */
#include "game/Objects/Characters/CharacterEvents.h"
#include "game/Objects/Zone/CZone.h"
#include "game/ProgressTracking/CCutscenesTracker.h"
#include "game/ProgressTracking/CGameStatTracker.h"
#include "game/ProgressTracking/CSessionData.h"
#include "game/QuorveFrameWork/Resources/CAssetList.h"
#include "game/System/Physics/CBulletPhysics.h"
#include "tests/game/BareCharacter.h"
#include "tests/game/SavingMachine.h"

using namespace ProgressTracking;
using namespace Session;

namespace {

// A character as the scores see it: it says who holds it, and nothing of its own accord.
struct Hero : BareCharacter {
    explicit Hero(Type type, uint32_t playerNumber = 0) : BareCharacter(type, 20), player(playerNumber) {
        SetHitPoints(10);
        SetHitCounter(5);
    }
    void HandleEvents(RWS::CMsg& msg) override {
        // The session finds its players by sending these two messages. A hero answers GetPlayer
        // only for its own number, and other messages are dropped so that the base class cannot
        // react to them.
        if (msg == Characters::GetCharacterBehaviour) BareCharacter::HandleEvents(msg);
        if (msg != Characters::GetPlayer) return;
        auto& info = *static_cast<Characters::sPlayerInfo*>(msg.pData);
        if (info.PlayerNum == player) info.pPlayer = this;
    }
    // Calls the CDamageReceiver version directly, so a change of health stays silent until a test
    // sends OnHealthChanged itself.
    void SetHitPoints(int points) override { CDamageReceiver::SetHitPoints(static_cast<float>(points)); }
    Characters::CCharacterBehaviour* Get() { return this; }

    uint32_t player;
};

class Progress : public SavingMachine {
protected:
    Progress() {
        Physics::CBulletPhysics::Create();  // zones want it
        CSessionData::Create();
    }
    ~Progress() override {
        // Taken down in the reverse of the order in which they were created.
        CSessionData::Destroy();
        Physics::CBulletPhysics::Release();
    }

    static void Send(const char* name, void* data) {
        // The id is looked up by name, so the text must match the one the receiver registered.
        RWS::CEventId id;
        RWS::CEventHandler::RegisterMsg(id, name);
        RWS::SendMsg(id, data);
    }
    static void LeaveZone(const char* name, bool complete) {
        // The level and zone are read from the list's name. The list is declared before the zone,
        // so it is destroyed after the zone that points to it.
        RWS::AssetTracker::CAssetList list(name);
        CZone zone{*RWS::CAttributePacket::Create(assets::PacketWriter("CZone", {}).Write().Data(), "")};
        zone.SetAssetList(&list);
        CopyZoneStatsToTrackerParams params{&zone, complete};
        Send("CopyZoneStatsToTracker", &params);
    }
    static void PickUp(ePickupTypes type, int value, Hero* collector, eColorTypes colour = eColorTypes_Red,
                       bool before = false) {
        // Without a collector the message carries a null character, as for the eggs, which belong
        // to nobody.
        Characters::PickupInfo info{type, colour, value, before, collector ? collector->Get() : nullptr};
        Send("OnPickupItem", &info);
    }

    CGameStatTracker& Tracker() { return *CGameStatTracker::GetInstance(); }
    CSessionData& Session() { return *CSessionData::GetInstance(); }
};

TEST_F(Progress, ZonesCountForTheirLevel) {
    // The level's score is the sum of both players: 300 + 200 = 500.
    Session().GetPlayerData(0u)->score = 300;
    Session().GetPlayerData(1u)->score = 200;
    Session().GetPlayerData(0u)->health = 7;
    // The name is a level and a zone digit: "EnForest13" is zone 3 of EnForest1, kept as index 2.
    // The level is found whatever the case of its letters.
    LeaveZone("EnForest13", false);
    // These are sent as complete, yet none may touch the forest's result or become the best level.
    for (const char* other : {"EnForestx3", "ArenaSea", "13", ""}) LeaveZone(other, true);
    const LevelStats& stats = *Tracker().GetLevelStats("ENFOREST1");
    EXPECT_EQ(stats.GetBestZone(), 2);
    EXPECT_EQ(stats.GetTopScore(), 500);
    EXPECT_EQ(Tracker().GetBestLevel(), eStory_Invalid);

    Session().GetPlayerData(0u)->score = 0;
    Session().GetPlayerData(0u)->health = 3;
    // This time the session holds only 0 + 200 and the zone has index 0, both lower than before.
    // The zone is complete, though, so the level now counts as the best.
    LeaveZone("EnForest11", true);
    EXPECT_EQ(stats.GetTopScore(), 500);  // the better result stays, the health is the last
    EXPECT_EQ(stats.GetBestZone(), 2);
    EXPECT_EQ(stats.GetHealth(), 3);
    EXPECT_EQ(Tracker().GetBestLevel(), eStory_Forest1);
    Tracker().Reset();
    // Reset clears the results in place, so references to them stay good.
    EXPECT_EQ(Tracker().GetLevelStats("EnForest1"), &stats);
    EXPECT_EQ(stats.GetTopScore(), 0);
}

TEST_F(Progress, ResultsArePartOfTheSave) {
    // A result of the test's own. The tracker finds its entry for the same level by the name and
    // takes over the values.
    LevelStats result("ArenaLava");
    result.SetSurvivalTime(95);
    result.SetHitCountMeter(0.5f);
    result.SetLevelFinished(true);
    Send("UpdateLevelStats", &result);
    Tracker().SaveToPersistantData();
    Tracker().Reset();
    // Written after the save, so loading has to bring back the 0.
    Tracker().GetLevelStats("EnSea2")->SetScore(5);
    Tracker().LoadFromPersistantData();
    const LevelStats& stats = *Tracker().GetLevelStats("ArenaLava");
    EXPECT_EQ(stats.GetSurvivalTime(), 95);
    EXPECT_EQ(stats.GetHitCountMeter(), 0.5f);
    EXPECT_TRUE(stats.GetLevelFinished());
    EXPECT_EQ(Tracker().GetLevelStats("EnSea2")->GetScore(), 0);
    EXPECT_EQ(Tracker().GetBestLevel(), eStory_Invalid);  // trials don't count
}

TEST_F(Progress, PickUpsScoreForTheirCollector) {
    // Player numbers start at 1 while GetPlayerData counts from 0, so earth fills record 0 and sea
    // record 1.
    Hero earth(Hero::kEarth, 1), sea(Hero::kSea, 2);
    Hero stranger(Hero::kFriend);
    const PlayerData &one = *Session().GetPlayerData(0u), &two = *Session().GetPlayerData(1u);
    // The same yellow shard is worth 500 to earth and 100 to sea. The shard without a colour and
    // the stranger's add no score.
    PickUp(ePickupTypes_CrystalShard, 1, &earth, eColorTypes_Yellow);
    PickUp(ePickupTypes_CrystalShard, 1, &sea, eColorTypes_Yellow);
    PickUp(ePickupTypes_CrystalShard, 1, &sea, eColorTypes_None);
    PickUp(ePickupTypes_CrystalShard, 1, &stranger, eColorTypes_Yellow);
    EXPECT_EQ(one.score, 500u);
    EXPECT_EQ(two.score, 100u);
    // Taking away more shards than there are stops at 0, and the score already earned stays.
    for (int i = 0; i < 2; ++i) PickUp(ePickupTypes_CrystalShard, -1, &sea, eColorTypes_Yellow);
    EXPECT_EQ(two.GetTotalShards(), 0u);
    EXPECT_EQ(two.score, 100u);

    PickUp(ePickupTypes_SuperAttack, 2, &earth);
    // Only 2 are there, so a loss of 3 is refused as a whole.
    PickUp(ePickupTypes_SuperAttack, -3, &earth);
    EXPECT_EQ(one.superAttacks, 2u);

    Send("OnHealthChanged", earth.Get());
    // One heart is two hit points: 10 + 3 * 2 = 16.
    PickUp(ePickupTypes_Heart, 3, &earth);
    EXPECT_EQ(earth.GetCurrentHitPoints(), 16);
    PickUp(ePickupTypes_Heart, -11, &earth);  // more than the player has
    EXPECT_EQ(earth.GetCurrentHitPoints(), 16);
    // Nine hearts are 18 points, which would leave -2; the result stops at 0.
    PickUp(ePickupTypes_Heart, -9, &earth);
    EXPECT_EQ(earth.GetCurrentHitPoints(), 0);

    // Nine eggs are sent and the count ends at 8. Only the first three are new, and only those
    // raise bestEggs.
    for (int i = 0; i < 9; ++i) PickUp(ePickupTypes_Egg, 1, nullptr, eColorTypes_Red, i > 2);
    PickUp(ePickupTypes_GoldenEgg, 1, nullptr);
    EXPECT_EQ(Session().GetSharedData()->eggs, 8u);
    EXPECT_EQ(Session().GetSharedData()->bestEggs, 3u);
    SummaryStats stats;
    Send("GatherSummaryScreenStats", &stats);
    EXPECT_EQ(stats.NumPlayers, 2);
    // Earth's single shard, as sea has none left.
    EXPECT_EQ(stats.Crystals, 1);
    EXPECT_EQ(stats.Score[0], 500);
    EXPECT_EQ(stats.Eggs, 8);
    EXPECT_EQ(stats.GoldenEggs, 1);
}

TEST_F(Progress, FightsScoreAndHurt) {
    Hero hero(Hero::kAir, 1), friendly(Hero::kFriend);
    Hero boss(Hero::kBoss);
    const PlayerData& player = *Session().GetPlayerData(0u);
    // Two defenders fall, but the friend earns nothing.
    for (Hero* defender : {&friendly, &boss}) {
        Characters::EnemyKilledParams params{hero.Get(), defender};
        Send("OnEnemyKilled", &params);
    }
    EXPECT_EQ(player.enemiesKilled, 1u);
    EXPECT_EQ(player.score, 100u);

    // A death is the step down to 0: the second 0 in a row is not another one.
    for (int health : {4, 0, 0, 3}) {
        hero.SetHitPoints(health);
        Send("OnHealthChanged", hero.Get());
    }
    EXPECT_EQ(player.health, 3);
    EXPECT_EQ(player.timesDied, 1u);
    Session().Clear();
    hero.SetHitPoints(0);
    Send("OnHealthChanged", hero.Get());  // the first that is heard of it
    EXPECT_EQ(player.timesDied, 1u);

    Characters::SPlayerCharacterSelectData select{hero.Get(), 0};
    Send("OnPlayerCharacterSelect", &select);
    EXPECT_EQ(player.characterType, ctThrennOfAir);

    // The first frame leaves part of the 0.05, the second uses it up, and then the counter drops
    // from 5 to 0.
    Session().GetPlayerData(0u)->hitCountTimeout = 0.05f;
    Frame();
    EXPECT_EQ(hero.GetHitCounter(), 5);
    Frame();
    EXPECT_EQ(hero.GetHitCounter(), 0);
}

TEST_F(Progress, MessagesThatCarryNothingCountForNothing) {
    // Handlers must check the message's data before reading it, as each of these messages can
    // arrive with null.
    for (const char* name : {"OnEnemyKilled", "OnPlayerCharacterSelect", "OnPickupItem", "OnHealthChanged",
                             "GatherSummaryScreenStats", "CopyZoneStatsToTracker", "UpdateLevelStats"}) {
        Send(name, nullptr);
    }
    EXPECT_EQ(Session().GetCombinedScore(), 0u);
}

TEST_F(Progress, ALevelGoesOnWhereItWasLeft) {
    LevelStats& stats = *Tracker().GetLevelStats("EnSea2");
    stats.SetScore(700);
    stats.SetNumCrystals(4);
    stats.SetNumCollectedEggs(2);
    // This score must not survive: the level's stored result goes to the first player and the
    // second starts from 0.
    Session().GetPlayerData(1u)->score = 50;
    Session().RestoreInformationForLevel("EnSea2");
    EXPECT_EQ(Session().GetPlayerData(0u)->score, 700u);
    // The level keeps only a number of crystals, without colours, so they all come back as red
    // shards.
    EXPECT_EQ(Session().GetPlayerData(0u)->crystalShardsRed, 4u);
    EXPECT_EQ(Session().GetPlayerData(0u)->health, -1);
    EXPECT_EQ(Session().GetPlayerData(1u)->score, 0u);
    EXPECT_EQ(Session().GetSharedData()->bestEggs, 2u);

    // A finished level is begun afresh, without its old score, and is only marked as finished.
    stats.SetLevelFinished(true);
    Session().RestoreInformationForLevel("EnSea2");
    EXPECT_EQ(Session().GetPlayerData(0u)->score, 0u);
    EXPECT_TRUE(Session().GetSharedData()->finished);
}

TEST_F(Progress, CutscenesAreFollowed) {
    const CCutscenesTracker& tracker = *CCutscenesTracker::GetInstance();
    Send("MovieStart", nullptr);
    EXPECT_TRUE(tracker.IsInMovie());
    // The scene starts before the film ends, so the two states have to be kept apart.
    Send("IGCStart", nullptr);
    Send("MovieEnd", nullptr);
    EXPECT_TRUE(tracker.IsInCutscene());
    EXPECT_FALSE(tracker.IsInMovie());
    // The number travels in the message's pointer itself, so null in the later message is 0 and
    // means the end. IGCEnd in between does not end this kind of scene.
    Send("StartFMAEvent", RWS::MsgWordFromInt(1));
    Send("IGCEnd", nullptr);
    EXPECT_TRUE(tracker.IsInCutscene());
    Send("StartFMAEvent", nullptr);
    EXPECT_FALSE(tracker.IsInCutscene());
}

}  // namespace
