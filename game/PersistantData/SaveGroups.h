// The root of the persistent data and its three groups.
#pragma once

#include "game/PersistantData/CEntry.h"

namespace PersistantData {

void Init();  // begins with an empty tree
CEntry* GetRoot();
std::unique_ptr<CEntry> CreateStash(const char* name);  // a container outside the tree

const char* GetSaveGroupToken(eSaveDataGroup group);
// The group's container, made when it is missing. Null before Init.
CEntry* GetSaveRoot(eSaveDataGroup group);
void ClearSaveRoot();  // forgets everything in all groups

}  // namespace PersistantData
