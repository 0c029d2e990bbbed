// The best results of every level.
//
// Each zone that is left, and each level that is finished, is merged into its level's record. The records live as long
// as the program, are begun anew with each profile, and are part of full saves.
#pragma once

#include <memory>
#include <vector>

#include "game/ProgressTracking/LevelStats.h"
#include "game/QuorveFrameWork/Entities/AttributeTable.h"
#include "game/QuorveFrameWork/Messages/CEventHandler.h"
#include "game/UI/Levels.h"

class CZone;

namespace ProgressTracking {

// What "CopyZoneStatsToTracker" carries. "UpdateLevelStats" carries a LevelStats*.
struct CopyZoneStatsToTrackerParams {
    const CZone* p_zone;
    bool zoneComplete;
};

class CGameStatTracker : public RWS::Entity<CGameStatTracker, RWS::CEventHandler> {
public:
    static void CreateInstance();
    static void DeleteInstance();
    static CGameStatTracker* GetInstance();  // null without one

    CGameStatTracker();

    LevelStats* GetLevelStats(const char* name) const;  // null when there is none; letter case does not count
    eStoryLevels GetBestLevel() const;                  // the highest that is finished, or eStory_Invalid
    void Reset();                                       // clears all records
    void UnlockAllLevels();                             // all of the story but the last count as finished
    void SaveToPersistantData() const;
    void LoadFromPersistantData();

private:
    void CopyZoneStats(RWS::CMsg& msg);
    void UpdateLevelStats(RWS::CMsg& msg);
    LevelStats* CreateLevelStats(const char* name);

    friend Entity;
    static const RWS::AttributeTable<CGameStatTracker> kAttributes;

    std::vector<std::unique_ptr<LevelStats>> mLevelStats;
};

}  // namespace ProgressTracking
