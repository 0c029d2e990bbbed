#pragma once

#include <gtest/gtest.h>

#include <vector>

#include "game/PersistantData/CEntry.h"
#include "game/PersistantData/SaveGroups.h"

// All is forgotten, and what a full save would have written is read again.
inline void KeepOnlyWhatIsSaved() {
    using namespace PersistantData;
    int size = GetSaveRoot(ESDG_Full)->GetRequiredSaveBufferSize();
    std::vector<char> block(size);
    GetSaveRoot(ESDG_Full)->SaveToBuffer(block.data(), size);
    ClearSaveRoot();
    EXPECT_TRUE(GetSaveRoot(ESDG_Full)->LoadFromBuffer(block.data(), &size));
}
