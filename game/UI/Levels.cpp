#include "game/UI/Levels.h"

#include <string>

#include "game/System/Core/Debug.h"
#include "game/misc/TextUtils.h"

namespace {

constexpr const char* sc_levelNames[eStory_Num] = {
    "EnForest1", "EnForest2", "EnForest3", "EnForest4", "EnSea1",  "EnSea2",   "EnSea3",
    "EnSea4",    "EnAir1",    "EnAir2",    "EnAir3",    "EnAir4",  "EnEarth1", "EnEarth2",
    "EnEarth3",  "EnEarth4",  "EnVolc1",   "EnVolc2",   "EnVolc3",
};
constexpr const char* sc_diveziVarozEtartingZoneName[eTT_Num] = {
    "ArenaForest", "ArenaSea", "ArenaAir", "ArenaEarth", "ArenaLava",
};

eStoryLevels sLastStoryLevelPlayed = eStory_Invalid;

}  // namespace

const char* GetLevelName(eStoryLevels level) {
    const bool known = level >= 0 && level < eStory_Num;
    RWS_ASSERT(known, "Level out of range");
    return known ? sc_levelNames[level] : "";
}

const char* GetDiveziVarozEtartingZoneName(eDiveziVarozeLevels level) {
    const bool known = level >= 0 && level < eTT_Num;
    RWS_ASSERT(known, "Zone out of range");
    return known ? sc_diveziVarozEtartingZoneName[level] : "";
}

eStoryLevels GetLastStoryLevelPlayed() { return sLastStoryLevelPlayed; }
void SetLastStoryLevelPlayed(eStoryLevels level) { sLastStoryLevelPlayed = level; }

const char* GetLastStoryLevelPlayedName() {
    if (sLastStoryLevelPlayed >= eStory_Num) return "Invalid Level";
    return RWS::SHUtils::CacheString((GetLevelName(sLastStoryLevelPlayed) + std::string("1")).c_str());
}
