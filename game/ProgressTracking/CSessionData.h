// The running scores of the level that is being played: of each player, and what both have collected.
//
// They last from zone to zone, feed the displays and the summary screen, and become the level's result. There is one
// record from the program's start to its end.
#pragma once

#include "game/Objects/Characters/CharacterEvents.h"
#include "game/Objects/Characters/CharacterMsgs.h"
#include "game/QuorveFrameWork/Entities/AttributeTable.h"
#include "game/QuorveFrameWork/Messages/CEventHandler.h"
#include "game/QuorveFrameWork/Messages/MsgSet.h"

// What "GatherSummaryScreenStats" fills; the sender clears it.
struct SummaryStats {
    int NumPlayers = 0;
    int EnemiesKilled[2] = {};
    int Crystals = 0;
    int Eggs = 0, GoldenEggs = 0, Jigsaws = 0;
    int TotalTime = 0;  // seconds; not filled here
    int Score[2] = {};
};

namespace Session {

enum CharacterType {
    ctThrennOfEarth,
    ctThrennOfAir,
    ctThrennOfForest,
    ctThrennOfSea,
    ctPyrovar,
    ctNum,
    ctInvalid,
};

struct PlayerData {
    CharacterType characterType = ctInvalid;
    int health = -1, maxHealth = -1;  // -1: not known yet
    unsigned superAttacks = 0;
    unsigned score = 0;
    unsigned crystalShardsRed = 0, crystalShardsGreen = 0, crystalShardsBlue = 0;
    unsigned crystalShardsYellow = 0, crystalShardsPurple = 0;
    unsigned timesDied = 0, enemiesKilled = 0;
    float hitCountMeter = 0;    // the combo meter, kept between zones
    float hitCountTimeout = 0;  // seconds until it lapses
    unsigned specialAttackCounter = 0;

    unsigned GetTotalShards() const {
        return crystalShardsRed + crystalShardsGreen + crystalShardsBlue + crystalShardsYellow + crystalShardsPurple;
    }
};

struct SharedData {
    unsigned bestEggs = 0, bestGoldenEggs = 0, bestJigsaw = 0;  // only those never collected before
    unsigned eggs = 0, goldenEggs = 0, jigsawPieces = 0;        // all of this run
    float gameTime = 0;                                         // seconds of play
    bool finished = false;                                      // the level was finished before
};

class CSessionData : RWS::MsgSet<Characters::RegisterCharacterEvents, Characters::UnregisterCharacterEvents>,
                     public RWS::Entity<CSessionData, RWS::CEventHandler> {
public:
    static constexpr unsigned kNumPlayers = 2;

    static void Create();
    static void Destroy();
    static CSessionData* GetInstance();  // null without one

    void Clear();
    // Begins a level, with what its last result left.
    void RestoreInformationForLevel(const char* levelName);

    PlayerData* GetPlayerData(unsigned player) { return &mPlayer[player]; }
    PlayerData* GetPlayerData(
        const Characters::CCharacterBehaviour* character);  // null for characters without a player
    unsigned GetPlayerNum(const Characters::CCharacterBehaviour* character) const;  // 0 for them
    Characters::CCharacterBehaviour* GetPlayerCharacter(unsigned player) const;
    SharedData* GetSharedData() { return &mSharedData; }
    unsigned GetCombinedKills() const { return mPlayer[0].enemiesKilled + mPlayer[1].enemiesKilled; }
    unsigned GetCombinedCrystals() const { return mPlayer[0].GetTotalShards() + mPlayer[1].GetTotalShards(); }
    unsigned GetCombinedScore() const { return mPlayer[0].score + mPlayer[1].score; }

    static CharacterType GetPlayerCharacterType(uint32_t characterFilter);

private:
    void Tick(const RWS::MainLoop::sUpdateData& frame);
    void OnHealthChanged(RWS::CMsg& msg);
    void OnEnemyKilled(RWS::CMsg& msg);
    void OnPlayerCharacterSelect(RWS::CMsg& msg);
    void OnPickupItem(RWS::CMsg& msg);
    void GatherSummaryScreenStats(RWS::CMsg& msg);
    void PickUpShard(const Characters::PickupInfo& info, PlayerData& player);

    friend Entity;
    static const RWS::AttributeTable<CSessionData> kAttributes;

    PlayerData mPlayer[kNumPlayers];
    SharedData mSharedData;
};

}  // namespace Session
