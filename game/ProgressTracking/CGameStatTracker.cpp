/*
 * Keeps a LevelStats record for each known level and merges new results into it. When a zone's
 * stats are to be copied, CopyZoneStats builds a temporary LevelStats from the session's totals
 * and sends it as "UpdateLevelStats". This class handles that message too: UpdateLevelStats finds
 * or makes the level's record and merges the result. The constructor must add the story levels
 * first and in the order of eStoryLevels, because GetBestLevel and UnlockAllLevels use that
 * enumeration as an index into the vector.
 */
#include "game/ProgressTracking/CGameStatTracker.h"

#include <algorithm>

#include "game/Objects/Zone/CZone.h"
#include "game/ProgressTracking/CSessionData.h"
#include "game/misc/StringHash.h"

namespace ProgressTracking {

namespace {

std::unique_ptr<CGameStatTracker> s_statTracker;

bool IsDigit(char c) { return c >= '0' && c <= '9'; }

}  // namespace

const RWS::AttributeTable<CGameStatTracker> CGameStatTracker::kAttributes = {
    {"UpdateLevelStats", &CGameStatTracker::UpdateLevelStats, "SummaryScreen::LevelStats*"},
    {"CopyZoneStatsToTracker", &CGameStatTracker::CopyZoneStats, "CopyZoneStatsToTrackerParams"},
};

void CGameStatTracker::CreateInstance() {
    if (!s_statTracker) s_statTracker = std::make_unique<CGameStatTracker>();
}
void CGameStatTracker::DeleteInstance() { s_statTracker.reset(); }
CGameStatTracker* CGameStatTracker::GetInstance() { return s_statTracker.get(); }

CGameStatTracker::CGameStatTracker() {
    for (int i = 0; i < eStory_Num; ++i) CreateLevelStats(GetLevelName(static_cast<eStoryLevels>(i)));
    for (int i = 0; i < eTT_Num; ++i) {
        CreateLevelStats(GetDiveziVarozEtartingZoneName(static_cast<eDiveziVarozeLevels>(i)));
    }
}

LevelStats* CGameStatTracker::GetLevelStats(const char* name) const {
    const auto found =
        std::ranges::find_if(mLevelStats, [&](auto& stats) { return UTILS::StringsEqualCI(stats->GetName(), name); });
    return found == mLevelStats.end() ? nullptr : found->get();
}

LevelStats* CGameStatTracker::CreateLevelStats(const char* name) {
    // The vector holds pointers, so a record that was handed out stays where it is when the vector
    // grows.
    return mLevelStats.emplace_back(std::make_unique<LevelStats>(name)).get();
}

eStoryLevels CGameStatTracker::GetBestLevel() const {
    // Searched from the top, so gaps don't matter: with levels 0 and 3 finished the result is 3.
    for (int i = eStory_Num - 1; i >= 0; --i) {
        if (mLevelStats[i]->GetLevelFinished()) return static_cast<eStoryLevels>(i);
    }
    return eStory_Invalid;
}

void CGameStatTracker::UnlockAllLevels() {
    for (int i = 0; i < eStory_Num - 1; ++i) mLevelStats[i]->SetLevelFinished(true);
}

void CGameStatTracker::Reset() {
    for (const auto& stats : mLevelStats) stats->Clear();
}

void CGameStatTracker::SaveToPersistantData() const {
    for (const auto& stats : mLevelStats) stats->Save();
}

void CGameStatTracker::LoadFromPersistantData() {
    for (const auto& stats : mLevelStats) stats->Load();
}

// "EnForest13" is the third zone of "EnForest1". Zones without two numbers are no part of a story level.
void CGameStatTracker::CopyZoneStats(RWS::CMsg& msg) {
    if (!msg.pData) return;
    const auto& params = *static_cast<const CopyZoneStatsToTrackerParams*>(msg.pData);
    std::string name = params.p_zone->GetName();
    // The last two characters must be the level's digit and the zone's digit. "EnForest1" ends in
    // "t1" and is turned away. The size check comes first and keeps the index in range.
    if (name.size() < 3 || !IsDigit(name.back()) || !IsDigit(name[name.size() - 2])) return;
    // Zones are counted from 0 here, so the '3' of "EnForest13" gives 2.
    const int zone = name.back() - '1';
    name.pop_back();
    // "EnForest13" is now "enforest1". GetLevelStats ignores letter case, so this still finds a
    // record named "EnForest1".
    std::ranges::transform(name, name.begin(), UTILS::ToLower);

    auto* session = Session::CSessionData::GetInstance();
    if (!session) return;
    // Health and the combo meter come from the first player alone, while score, kills and crystals
    // are sums over both.
    const Session::PlayerData& player = *session->GetPlayerData(0u);
    const Session::SharedData& shared = *session->GetSharedData();
    LevelStats stats(name);
    stats.SetTopScore(static_cast<int>(session->GetCombinedScore()));
    stats.SetScore(static_cast<int>(session->GetCombinedScore()));
    stats.SetNumKills(static_cast<int>(session->GetCombinedKills()));
    stats.SetNumCrystals(static_cast<int>(session->GetCombinedCrystals()));
    // The best counts start from the saved record and grow only with items never collected before,
    // so playing a level again doesn't raise them for the same eggs.
    stats.SetNumCollectedEggs(static_cast<int>(shared.bestEggs));
    stats.SetNumCollectedGoldenEggs(static_cast<int>(shared.bestGoldenEggs));
    stats.SetNumCollectedJigsawPieces(static_cast<int>(shared.bestJigsaw));
    stats.SetHealth(player.health);
    stats.SetHitCountMeter(player.hitCountMeter);
    stats.SetBestZone(zone);
    stats.SetLevelFinished(params.zoneComplete);
    // The message carries a pointer to a local object, so a listener must copy whatever it wants
    // to keep.
    RWS::SendMsg("UpdateLevelStats", &stats);  // the summary screen listens, too
}

void CGameStatTracker::UpdateLevelStats(RWS::CMsg& msg) {
    if (!msg.pData) return;
    const auto& result = *static_cast<const LevelStats*>(msg.pData);
    LevelStats* stats = GetLevelStats(result.GetName());
    // A level that the constructor didn't list gets its record with its first result. It goes to
    // the end, which leaves the story indices valid.
    if (!stats) stats = CreateLevelStats(result.GetName());
    stats->Merge(result);
}

}  // namespace ProgressTracking
