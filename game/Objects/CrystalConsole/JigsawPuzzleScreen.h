// A jigsaw on its board. One that is finished shows its picture only.
#pragma once

#include "game/Objects/CrystalConsole/JigsawPuzzle.h"
#include "game/UI/WiiUIScreen.h"

class JigsawPuzzleScreen : public WiiUIScreen {
public:
    JigsawPuzzleScreen()
        : WiiUIScreen("jigsawpuzzle", "UI_CrystalJigsaw.xaml", EScreen_JigsawPuzzle, EScreen_Main, true) {}

    void LoadXamlWindow() override;
    void UnloadXamlWindow() override;
    void PreActivate() override;
    const char* GetEnterAnim() override;
    const char* GetExitAnim() override;
    void SetPopScreenID(EScreen cameFrom) override;
    void OnDeactivate(int padId) override;
    void Update(float seconds) override;

    void SetPuzzleId(JisawPuzzleNames::eThumbID puzzle) { mPuzzleId = puzzle; }  // before it is asked for
    JigsawPuzzle* GetJigsawPuzzle() { return &mJigsawPuzzle; }

private:
    bool IsComplete() const { return mJigsawPuzzle.IsPuzzleComplete(mPuzzleId); }

    JigsawPuzzle mJigsawPuzzle;
    JisawPuzzleNames::eThumbID mPuzzleId = JisawPuzzleNames::eThumbID_First;
    RWS::AssetTracker::CAssetList* mpCurrentPuzzleAssets = nullptr;
};
