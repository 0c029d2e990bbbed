// The gallery of jigsaws.
#pragma once

#include "game/Objects/CrystalConsole/PuzzleGallery.h"

class JigsawPuzzleSelectScreen : public PuzzleGallery {
public:
    JigsawPuzzleSelectScreen();
    ~JigsawPuzzleSelectScreen() override;
    void LoadXamlWindow() override;
    void UnloadXamlWindow() override;
    bool AreAllUnlocked() const { return mbUnlockAllJigsaws; }  // by a developer

private:
    bool IsUnlocked(int puzzle) const override;
    bool IsComplete(int puzzle) const override;
    int GetCountFrame(int puzzle) const override;
    void Open(int puzzle) override;

    bool mbUnlockAllJigsaws = false;
    RWS::AssetTracker::CAssetList* mpJigsawGalleryAssets = nullptr;
};
