#include "game/UI/Levels.h"

#include <strings.h>

#include <cstring>
#include <span>

#include "game/System/Core/Debug.h"

namespace {

constexpr const char* sc_domainNames[eDomain_Num] = {"EnForest", "EnSea", "EnAir", "EnEarth", "EnVolc"};

constexpr const char* sc_levelNames[eStory_Num] = {
    "EnForest1", "EnForest2", "EnForest3", "EnForest4", "EnSea1",  "EnSea2",   "EnSea3",
    "EnSea4",    "EnAir1",    "EnAir2",    "EnAir3",    "EnAir4",  "EnEarth1", "EnEarth2",
    "EnEarth3",  "EnEarth4",  "EnVolc1",   "EnVolc2",   "EnVolc3",
};
constexpr const char* sc_startingZoneNames[eStory_Num] = {
    "EnForest11", "EnForest21", "EnForest31", "EnForest41", "EnSea11",  "EnSea21",   "EnSea31",
    "EnSea41",    "EnAir11",    "EnAir21",    "EnAir31",    "EnAir41",  "EnEarth11", "EnEarth21",
    "EnEarth31",  "EnEarth41",  "EnVolc11",   "EnVolc21",   "EnVolc31",
};
constexpr const char* sc_levelTitleUIStringID[eStory_LastSelectableLevel + 1] = {
    "ui_Name_Forest_01", "ui_Name_Forest_02",  "ui_Name_Forest_03",  "ui_Name_Forest_04", "ui_Name_Sea_01",
    "ui_Name_Sea_02",    "ui_Name_Sea_03",     "ui_Name_Sea_04",     "ui_Name_Air_01",    "ui_Name_Air_02",
    "ui_Name_Air_03",    "ui_Name_Air_04",     "ui_Name_Earth_01",   "ui_Name_Earth_02",  "ui_Name_Earth_03",
    "ui_Name_Earth_04",  "ui_Name_Volcano_01", "ui_Name_Volcano_02",
};

constexpr const char* sc_diveziVarozEtartingZoneName[eTT_Num] = {
    "ArenaForest", "ArenaSea", "ArenaAir", "ArenaEarth", "ArenaLava",
};
constexpr const char* sc_diveziVarozeTitleUIStringID[eTT_Num] = {
    "ui_Name_TT_Forest", "ui_Name_TT_Sea", "ui_Name_TT_Air", "ui_Name_TT_Earth", "ui_Name_TT_Volcano",
};

eStoryLevels sLastStoryLevelPlayed = eStory_Invalid;

const char* NameAt(std::span<const char* const> names, int index, const char* complaint) {
    const bool known = index >= 0 && index < std::ssize(names);
    RWS_ASSERT(known, complaint);
    return known ? names[index] : "";
}

// A zone's last character doesn't count.
template <class Level>
Level FindLevelOfZone(std::span<const char* const> zones, const char* name, Level none) {
    for (int level = 0; name && level < std::ssize(zones); ++level) {
        if (strncasecmp(name, zones[level], std::strlen(zones[level]) - 1) == 0) return static_cast<Level>(level);
    }
    return none;
}

}  // namespace

const char* GetDomainName(eDomain domain) { return NameAt(sc_domainNames, domain, "Domain out of range"); }
const char* GetLevelName(eStoryLevels level) { return NameAt(sc_levelNames, level, "Level out of range"); }

const char* GetLevelStartingZone(eStoryLevels level) {
    return NameAt(sc_startingZoneNames, level, "Level out of range");
}

const char* GetLevelTitleUIStringID(eStoryLevels level) {
    return NameAt(sc_levelTitleUIStringID, level, "Invalid level");
}

const char* GetLevelName(eDiveziVarozeLevels level) {
    return NameAt(sc_diveziVarozEtartingZoneName, level, "Level out of range");
}

const char* GetDiveziVarozEtartingZoneName(eDiveziVarozeLevels level) {
    return NameAt(sc_diveziVarozEtartingZoneName, level, "Zone out of range");
}

const char* GetTribalTrialUIStringID(eDiveziVarozeLevels level) {
    return NameAt(sc_diveziVarozeTitleUIStringID, level, "Level out of range");
}

eStoryLevels GetStoryLevelFromName(const char* name) {
    return FindLevelOfZone(sc_startingZoneNames, name, eStory_Invalid);
}

eDiveziVarozeLevels GetDiveziVarozeLevelFromName(const char* name) {
    return FindLevelOfZone(sc_diveziVarozEtartingZoneName, name, eTT_Invalid);
}

int GetDomainNumber(const char* levelName) {
    for (int domain = 0; domain < eDomain_Num; ++domain) {
        if (std::strstr(levelName, sc_domainNames[domain])) return domain;
    }
    return -1;
}

eStoryLevels GetLastStoryLevelPlayed() { return sLastStoryLevelPlayed; }
void SetLastStoryLevelPlayed(eStoryLevels level) { sLastStoryLevelPlayed = level; }

const char* GetLastStoryLevelPlayedName() {
    return sLastStoryLevelPlayed < eStory_Num ? GetLevelStartingZone(sLastStoryLevelPlayed) : "Invalid Level";
}
