/*
 * Holds the load, save and merge logic for one level's results. A single table of key endings and
 * members serves both Save and Load, so the two can't drift apart. Merge has its own list, as its
 * rule differs by member.
 */
#include "game/ProgressTracking/LevelStats.h"

#include <algorithm>

#include "game/PersistantData/SaveDataValue.h"
#include "game/System/Core/DebugChannels.h"

namespace ProgressTracking {

// Self is deduced as const from Save and as mutable from Load, so one table can hand out members
// for reading or for writing. The endings are part of the saved keys: after a change, values
// stored under the old ending are no longer found.
template <class Self, class Function>
void LevelStats::ForEachValue(Self& self, Function function) {
    function("_TopScore", self.mTopScore);
    function("_SurvivalTime", self.mSurvivalTime);
    function("_NumCollectedEggs", self.mNumCollectedEggs);
    function("_NumCollectedGoldenEggs", self.mNumCollectedGoldenEggs);
    function("_NumCollectedJigsawPieces", self.mNumCollectedJigsawPieces);
    function("_NumCrystals", self.mNumCrystals);
    function("_BestZone", self.mBestZone);
    function("_Score", self.mScore);
    function("_NumKills", self.mNumKills);
    function("_Health", self.mHealth);
    function("_LevelFinished", self.mLevelFinished);
    function("_HitCountMeter", self.mHitCountMeter);
}

void LevelStats::Merge(const LevelStats& result) {
    // These members share the type int, so one loop can take the larger of each: 500 merged with
    // 300 stays 500. A new int member needs an entry here too.
    for (auto value :
         {&LevelStats::mTopScore, &LevelStats::mSurvivalTime, &LevelStats::mNumCollectedEggs,
          &LevelStats::mNumCollectedGoldenEggs, &LevelStats::mNumCollectedJigsawPieces, &LevelStats::mNumKills,
          &LevelStats::mNumCrystals, &LevelStats::mScore, &LevelStats::mBestZone}) {
        this->*value = std::max(this->*value, result.*value);
    }
    // Once finished, a level stays finished, even when a later result isn't.
    mLevelFinished |= result.mLevelFinished;
    mHealth = result.mHealth;
    mHitCountMeter = result.mHitCountMeter;
}

void LevelStats::Save() const {
    DBG_SECTION(DCS_PLAYER, "Saving level data : %s", GetName());
    ForEachValue(*this, [&](const char* ending, const auto& value) {
        // A level named "A" stores its top score under "A_TopScore", so two objects of equal name
        // share their values.
        const std::string key = m_name + ending;
        DBG_SECTION(DCS_PLAYER, "\t%s\t= %s", key.c_str(), std::to_string(value).c_str());
        Settings::SetSaveDataValue(Settings::sc_containerDataTriggers, key.c_str(), value, PersistantData::ESDG_Full);
    });
}

void LevelStats::Load() {
    // Resets first, so no value from before the load can remain.
    Clear();
    ForEachValue(*this, [&](const char* ending, auto& value) {
        Settings::GetSaveDataValue(Settings::sc_containerDataTriggers, (m_name + ending).c_str(), value,
                                   PersistantData::ESDG_Full);
    });
}

}  // namespace ProgressTracking
