// The game's levels by name.
//
// A level's name is its domain's with the level's number; its zones add their own number. The trials are named after
// their arena. Saved games contain these names.
#pragma once

enum eDomain { eDomain_Forest, eDomain_Sea, eDomain_Air, eDomain_Earth, eDomain_Volcano, eDomain_Num };

enum eStoryLevels {
    eStory_Forest1,
    eStory_Forest2,
    eStory_Forest3,
    eStory_Forest4,
    eStory_Sea1,
    eStory_Sea2,
    eStory_Sea3,
    eStory_Sea4,
    eStory_Air1,
    eStory_Air2,
    eStory_Air3,
    eStory_Air4,
    eStory_Earth1,
    eStory_Earth2,
    eStory_Earth3,
    eStory_Earth4,
    eStory_Lava1,
    eStory_Lava2,
    eStory_Lava3,
    eStory_Num,
    eStory_Invalid,
    eStory_FirstLevel = eStory_Forest1,
    eStory_LastLevel = eStory_Lava3,
    eStory_LastSelectableLevel = eStory_Lava2,
};

enum eDiveziVarozeLevels {
    eTT_Forest,
    eTT_Sea,
    eTT_Air,
    eTT_Earth,
    eTT_Lava,
    eTT_Num,
    eTT_Invalid,
    eTT_First = eTT_Forest,
    eTT_Last = eTT_Lava,
};

// "", with a report, for what doesn't exist. Titles are keys of the string table; the last story level has none.
const char* GetDomainName(eDomain domain);
const char* GetLevelName(eStoryLevels level);
const char* GetLevelStartingZone(eStoryLevels level);
const char* GetLevelTitleUIStringID(eStoryLevels level);
const char* GetLevelName(eDiveziVarozeLevels level);
const char* GetDiveziVarozEtartingZoneName(eDiveziVarozeLevels level);
const char* GetTribalTrialUIStringID(eDiveziVarozeLevels level);

// From the name of the level or of any of its zones, ignoring case.
eStoryLevels GetStoryLevelFromName(const char* name);                // or eStory_Invalid
eDiveziVarozeLevels GetDiveziVarozeLevelFromName(const char* name);  // or eTT_Invalid
int GetDomainNumber(const char* levelName);                          // or -1

// Where the player was last; eStory_Invalid before his first level. It isn't saved.
eStoryLevels GetLastStoryLevelPlayed();
void SetLastStoryLevelPlayed(eStoryLevels level);
const char* GetLastStoryLevelPlayedName();  // of its first zone
