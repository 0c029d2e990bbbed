// The gallery of jigsaws.
#pragma once

#include "game/Objects/CrystalConsole/PuzzleGallery.h"

class JigsawPuzzleSelectScreen : public PuzzleGallery {
public:
    JigsawPuzzleSelectScreen();
    void LoadXamlWindow() override;
    void UnloadXamlWindow() override;

private:
    bool IsUnlocked(int puzzle) const override;
    bool IsComplete(int puzzle) const override;
    int GetCountFrame(int puzzle) const override;
    void Open(int puzzle) override;

    RWS::AssetTracker::CAssetList* mpJigsawGalleryAssets = nullptr;
};
