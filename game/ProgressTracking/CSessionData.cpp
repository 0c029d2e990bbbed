/*
 * Counts what happens in the level being played, for each player and for both together, driven by
 * messages about ticks, health, kills and pickups. Handlers that are given a character find its
 * record with GetPlayerData, which asks by message who the players' characters are.
 * RestoreInformationForLevel begins a level by clearing the counts and copying from the record in
 * CGameStatTracker, whose instance must exist by then. The results leave through
 * GatherSummaryScreenStats and through the getters, which CGameStatTracker reads when a zone's
 * stats are copied.
 */
#include "game/ProgressTracking/CSessionData.h"

#include <algorithm>
#include <memory>

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/CharacterEvents.h"
#include "game/ProgressTracking/CGameStatTracker.h"
#include "game/System/Core/Debug.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/UI/XamlHud/CUIHud.h"

namespace Session {

using Characters::CCharacterBehaviour;

namespace {

constexpr unsigned sc_maxEggs = 8, sc_maxGoldenEggs = 1, sc_maxJigsaws = 8;
constexpr unsigned kKillPoints = 100, kShardPoints = 100, kOwnShardPoints = 500;

// Shards of a hero's own element are worth more to him.
struct Shard {
    eColorTypes colour;
    // A pointer to member, so that PickUpShard can serve all five counters with the same code.
    unsigned PlayerData::*count;
    // Whose own element this is; ctInvalid for red, which belongs to no hero.
    CharacterType hero;
};
constexpr Shard kShards[] = {
    {eColorTypes_Red, &PlayerData::crystalShardsRed, ctInvalid},
    {eColorTypes_Yellow, &PlayerData::crystalShardsYellow, ctThrennOfEarth},
    {eColorTypes_Blue, &PlayerData::crystalShardsBlue, ctThrennOfSea},
    {eColorTypes_Green, &PlayerData::crystalShardsGreen, ctThrennOfForest},
    {eColorTypes_Purple, &PlayerData::crystalShardsPurple, ctThrennOfAir},
};

std::unique_ptr<CSessionData> s_instance;

// False when a player has fewer than are to be taken away.
bool Change(unsigned& count, int value) {
    // Compared in 64 bits, so that negating the lowest int can't overflow. With a count of 2, a
    // value of -3 is refused and -2 leaves 0.
    if (value < 0 && static_cast<int64_t>(count) < -static_cast<int64_t>(value)) return false;
    // Unsigned arithmetic wraps, so adding a converted negative value subtracts: 5 and -2 give 3.
    count += static_cast<unsigned>(value);
    return true;
}

// Counts one pickup for this run, and among the best only if it wasn't collected before. Both
// numbers stop at max, even if execution goes on after the assertion. With 3 eggs in both, picking
// up a known egg gives 4 for the run and leaves the best at 3.
void Collect(unsigned& count, unsigned& best, unsigned max, bool collectedBefore, const char* name) {
    RWS_ASSERT(count < max, "Too many of pickup type '" << name << "'!");
    if (!collectedBefore) best = std::min(best + 1, max);
    count = std::min(count + 1, max);
}

}  // namespace

const RWS::AttributeTable<CSessionData> CSessionData::kAttributes = {
    {RWS::iMsgRunningTick, &CSessionData::Tick},
    {"GatherSummaryScreenStats", &CSessionData::GatherSummaryScreenStats, "SummaryStats*"},
    {Characters::GetPlayer, "GetPlayer", "sPlayerInfo*"},
    {Characters::OnPickupItem, &CSessionData::OnPickupItem},
    {Characters::OnPlayerCharacterSelect, &CSessionData::OnPlayerCharacterSelect},
    {Characters::OnEnemyKilled, &CSessionData::OnEnemyKilled},
    {Characters::OnHealthChanged, &CSessionData::OnHealthChanged},
};

void CSessionData::Create() {
    if (!s_instance) s_instance = std::make_unique<CSessionData>();
}
void CSessionData::Destroy() { s_instance.reset(); }
CSessionData* CSessionData::GetInstance() { return s_instance.get(); }

void CSessionData::Clear() {
    std::ranges::fill(mPlayer, PlayerData{});
    mSharedData = {};
}

void CSessionData::RestoreInformationForLevel(const char* levelName) {
    // Cleared before the lookup, so a level without a record begins with the defaults and not with
    // the counts of the level before.
    Clear();
    const auto* stats = ProgressTracking::CGameStatTracker::GetInstance()->GetLevelStats(levelName);
    if (!stats) return;
    // An unfinished level goes on with its score, kills, crystals, health and combo meter. A
    // finished one begins these anew and takes over just the collected items.
    if (!stats->GetLevelFinished()) {
        PlayerData& player = mPlayer[0];
        // The record has one total without colours. Putting it all into the first player's red
        // shards keeps GetTotalShards and GetCombinedCrystals right.
        player.crystalShardsRed = stats->GetNumCrystals();
        player.enemiesKilled = stats->GetNumKills();
        player.score = stats->GetScore();
        // A stored health of 0 is not taken over; the player then keeps -1, not known.
        if (stats->GetHealth() != 0) player.health = stats->GetHealth();
        player.hitCountMeter = stats->GetHitCountMeter();
    }
    mSharedData.eggs = mSharedData.bestEggs = stats->GetNumCollectedEggs();
    mSharedData.goldenEggs = mSharedData.bestGoldenEggs = stats->GetNumCollectedGoldenEggs();
    mSharedData.jigsawPieces = mSharedData.bestJigsaw = stats->GetNumCollectedJigsawPieces();
    mSharedData.finished = stats->GetLevelFinished();
}

CCharacterBehaviour* CSessionData::GetPlayerCharacter(unsigned player) const {
    // Players count from 0 here but from 1 in the message. The pointer starts as null and stays so
    // when nobody answers.
    Characters::sPlayerInfo info{nullptr, player + 1};
    RWS::SendMsg(Characters::GetPlayer, &info);
    return info.pPlayer;
}

PlayerData* CSessionData::GetPlayerData(const CCharacterBehaviour* character) {
    for (unsigned i = 0; character && i < kNumPlayers; ++i) {
        // Asked anew at each call, so nothing here has to be updated when a player's character
        // changes.
        if (GetPlayerCharacter(i) == character) return &mPlayer[i];
    }
    return nullptr;
}

unsigned CSessionData::GetPlayerNum(const CCharacterBehaviour* character) const {
    // A result of 0 doesn't prove that the character belongs to the first player. Use
    // GetPlayerData where that matters.
    return character && GetPlayerCharacter(1) == character ? 1 : 0;
}

CharacterType CSessionData::GetPlayerCharacterType(uint32_t characterFilter) {
    // The value must match exactly: a filter that combines several characters gives ctInvalid.
    switch (characterFilter) {
        case Characters::E_CharacterFilter_ThrennOfEarth:
            return ctThrennOfEarth;
        case Characters::E_CharacterFilter_ThrennOfAir:
            return ctThrennOfAir;
        case Characters::E_CharacterFilter_ThrennOfForrest:
            return ctThrennOfForest;
        case Characters::E_CharacterFilter_ThrennOfSea:
            return ctThrennOfSea;
        case Characters::E_CharacterFilter_PyrovarPlayable:
            return ctPyrovar;
        default:
            return ctInvalid;
    }
}

void CSessionData::Tick(const RWS::MainLoop::sUpdateData& frame) {
    mSharedData.gameTime += frame.FrameTick;
    for (unsigned i = 0; i < kNumPlayers; ++i) {
        mPlayer[i].hitCountTimeout -= frame.FrameTick;
        // The timeout keeps falling below 0, so the hit counter is set to 0 at every tick until
        // the timeout is positive again.
        if (mPlayer[i].hitCountTimeout > 0) continue;
        if (auto* character = GetPlayerCharacter(i)) character->SetHitCounter(0);
    }
}

void CSessionData::OnHealthChanged(RWS::CMsg& msg) {
    const auto* character = static_cast<const CCharacterBehaviour*>(msg.pData);
    // Gives null for a null character too, so the check below also covers a message without data.
    PlayerData* player = GetPlayerData(character);
    if (!player) return;
    const bool wasAlive = player->health != 0;  // also when it was not known
    // Never stored below 0, which keeps -1 free for "not known".
    player->health = std::max(character->GetCurrentHitPoints(), 0);
    // Only the step down to 0 is a death: going from 5 to 0 adds one, and further messages at 0
    // add nothing.
    if (wasAlive && player->health == 0) ++player->timesDied;
}

void CSessionData::OnEnemyKilled(RWS::CMsg& msg) {
    if (!msg.pData) return;
    const auto& params = *static_cast<const Characters::EnemyKilledParams*>(msg.pData);
    PlayerData* player = GetPlayerData(params.p_attacker);
    CCharacterBehaviour* defender = nullptr;
    // The defender writes its behaviour into the pointer. If it doesn't answer, the pointer stays
    // null and the kill isn't counted.
    RWS::SendMsgToEventHandler(Characters::GetCharacterBehaviour, &defender, params.p_defender);
    if (!player || !defender) return;
    if (!(defender->GetCharacterType() & Characters::E_CharacterFilter_Enemies)) return;
    ++player->enemiesKilled;
    player->score += kKillPoints;
}

void CSessionData::OnPlayerCharacterSelect(RWS::CMsg& msg) {
    if (!msg.pData) return;
    const auto& data = *static_cast<const Characters::SPlayerCharacterSelectData*>(msg.pData);
    // The pad number is used directly as an index into mPlayer, so anything but 0 and 1 has to be
    // dropped.
    if (data.m_PadNumber < 0 || data.m_PadNumber >= static_cast<int>(kNumPlayers)) return;
    const uint32_t filter = data.m_character ? data.m_character->GetCharacterType() : 0u;
    mPlayer[data.m_PadNumber].characterType = GetPlayerCharacterType(filter);
}

void CSessionData::OnPickupItem(RWS::CMsg& msg) {
    if (!msg.pData) return;
    const auto& info = *static_cast<const Characters::PickupInfo*>(msg.pData);
    SharedData& shared = mSharedData;
    const bool before = info.mCollectedBefore;
    PlayerData* player = GetPlayerData(info.mCollector);
    switch (info.mPickupType) {
        case ePickupTypes_SuperAttack:
            if (player) Change(player->superAttacks, info.mValue);
            break;
        case ePickupTypes_Heart:
            if (player && (info.mValue >= 0 || -info.mValue <= player->health)) {
                // Each unit of value is worth two hit points: health 5 and value 1 give 7. This
                // changes the character only; the player's record is set in OnHealthChanged.
                info.mCollector->SetHitPoints(std::max(player->health + 2 * info.mValue, 0));
            }
            break;
        case ePickupTypes_Egg:
            Collect(shared.eggs, shared.bestEggs, sc_maxEggs, before, "Egg");
            break;
        case ePickupTypes_JigsawPiece:
            Collect(shared.jigsawPieces, shared.bestJigsaw, sc_maxJigsaws, before, "Jigsaw");
            break;
        case ePickupTypes_GoldenEgg:
            Collect(shared.goldenEggs, shared.bestGoldenEggs, sc_maxGoldenEggs, before, "Golden Egg");
            break;
        case ePickupTypes_CrystalShard:
            if (player) PickUpShard(info, *player);
            break;
        default:
            break;
    }
}

void CSessionData::PickUpShard(const Characters::PickupInfo& info, PlayerData& player) {
    const auto shard = std::ranges::find(kShards, info.mPickupColor, &Shard::colour);
    if (shard == std::end(kShards)) return;
    unsigned& count = player.*shard->count;
    // Only the sign of the value counts: 5 adds one shard, -5 takes one away if there is one, and
    // 0 does nothing.
    if (info.mValue < 0) {
        Change(count, -1);
    } else if (info.mValue > 0) {
        const CharacterType collector = GetPlayerCharacterType(info.mCollector->GetCharacterType());
        // A collector who is none of the known heroes also gives ctInvalid. Without the first test
        // he would match red and get 500 points instead of 100.
        const bool own = shard->hero != ctInvalid && shard->hero == collector;
        auto* display = UIComponents::CUIHud::GetInstance();
        // Done before the score is raised, since the type is meant for the next update. Without a
        // display the points still count.
        if (own && display) display->SetNextScoreUpdateType(GetPlayerNum(info.mCollector), collector);
        player.score += own ? kOwnShardPoints : kShardPoints;
        ++count;
    }
}

void CSessionData::GatherSummaryScreenStats(RWS::CMsg& msg) {
    if (!msg.pData) return;
    auto& stats = *static_cast<SummaryStats*>(msg.pData);
    stats.NumPlayers = GetPlayerCharacter(1) ? 2 : 1;
    for (unsigned i = 0; i < kNumPlayers; ++i) {
        stats.EnemiesKilled[i] = static_cast<int>(mPlayer[i].enemiesKilled);
        // Crystals and Score are added to what the struct holds, so it must arrive cleared; the
        // other fields set here are overwritten.
        stats.Crystals += static_cast<int>(mPlayer[i].GetTotalShards());
        stats.Score[i] += static_cast<int>(mPlayer[i].score);
    }
    stats.Eggs = static_cast<int>(mSharedData.eggs);
    stats.GoldenEggs = static_cast<int>(mSharedData.goldenEggs);
    stats.Jigsaws = static_cast<int>(mSharedData.jigsawPieces);
}

}  // namespace Session
