#include "game/UI/Levels.h"

#include "game/System/Core/Debug.h"

namespace {

constexpr const char* sc_levelNames[eStory_Num] = {
    "EnForest1", "EnForest2", "EnForest3", "EnForest4", "EnSea1",  "EnSea2",   "EnSea3",
    "EnSea4",    "EnAir1",    "EnAir2",    "EnAir3",    "EnAir4",  "EnEarth1", "EnEarth2",
    "EnEarth3",  "EnEarth4",  "EnVolc1",   "EnVolc2",   "EnVolc3",
};
constexpr const char* sc_diveziVarozEtartingZoneName[eTT_Num] = {
    "ArenaForest", "ArenaSea", "ArenaAir", "ArenaEarth", "ArenaLava",
};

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
