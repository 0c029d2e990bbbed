/*
 * Reads, writes and deletes keyed values in named containers under a group's root, with keyed
 * access going through FindSaveDataContainer.
 */
#include "game/PersistantData/SaveDataValue.h"

#include "game/PersistantData/SaveGroups.h"

namespace Settings {

using PersistantData::CEntry;
using PersistantData::eSaveDataGroup;

CEntry* FindSaveDataContainer(const char* container, const char* key, eSaveDataGroup group, bool create) {
    if (!key || !*key) return nullptr;
    // GetSaveRoot makes a missing group container even for a read; create governs just the named
    // container below it.
    CEntry* root = PersistantData::GetSaveRoot(group);
    return root ? root->FindContainer(container, create) : nullptr;
}

void SetSaveDataValueCustom(const char* container, const char* key, const void* data, int size, eSaveDataGroup group) {
    if (CEntry* entry = FindSaveDataContainer(container, key, group, true)) entry->Set(key, data, size);
}

bool GetSaveDataValueCustom(const char* container, const char* key, void* data, int& size, eSaveDataGroup group) {
    const CEntry* entry = FindSaveDataContainer(container, key, group, false);
    return entry && entry->Get(key, data, size);
}

void DeleteSaveDataContainer(const char* container, eSaveDataGroup group) {
    // Looked up without create, so that deleting doesn't first make the container it is to remove.
    if (CEntry* root = PersistantData::GetSaveRoot(group)) root->Remove(root->FindContainer(container, false));
}

}  // namespace Settings
