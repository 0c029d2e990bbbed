/*
 * Holds a single root entry with a container for each of the three groups, found by the
 * case-insensitive hash of its token. Init has to run first: until then GetSaveRoot returns null
 * and ClearSaveRoot does nothing.
 */
#include "game/PersistantData/SaveGroups.h"

#include "game/System/Core/Debug.h"

namespace PersistantData {

namespace {

constexpr const char* TOKEN_Save_RootTemp = "SaveDataTemp";
constexpr const char* TOKEN_Save_RootAuto = "SaveDataAuto";
constexpr const char* TOKEN_Save_RootFull = "SaveDataFull";
constexpr const char* kTokens[ESDG_MaxNum] = {TOKEN_Save_RootTemp, TOKEN_Save_RootAuto, TOKEN_Save_RootFull};
// Indexed by eSaveDataGroup like kTokens, so both must keep the order of the enumeration.
constexpr uint32_t kTokenHashes[ESDG_MaxNum] = {
    UTILS::GetStringHashCI(kTokens[ESDG_Temp]),
    UTILS::GetStringHashCI(kTokens[ESDG_Auto]),
    UTILS::GetStringHashCI(kTokens[ESDG_Full]),
};

std::unique_ptr<CEntry> sRoot;

bool IsGroup(eSaveDataGroup group) {
    const bool known = group >= ESDG_Temp && group < ESDG_MaxNum;
    RWS_ASSERT(known, "Error: Invalid svae token");
    return known;
}

}  // namespace

// A second call destroys the old root, so pointers from GetRoot don't survive it.
void Init() { sRoot = CreateStash("Root"); }

CEntry* GetRoot() { return sRoot.get(); }

std::unique_ptr<CEntry> CreateStash(const char* name) { return std::make_unique<CEntry>(name, DataType_container); }

const char* GetSaveGroupToken(eSaveDataGroup group) { return IsGroup(group) ? kTokens[group] : nullptr; }

CEntry* GetSaveRoot(eSaveDataGroup group) {
    if (!sRoot) return nullptr;
    return sRoot->FindContainer(IsGroup(group) ? kTokenHashes[group] : 0, true);
}

void ClearSaveRoot() {
    if (!sRoot) return;
    // The root itself stays, and GetSaveRoot makes a group's container again when it is next asked
    // for.
    for (uint32_t group : kTokenHashes) sRoot->Remove(sRoot->Find(group, true));
}

}  // namespace PersistantData
