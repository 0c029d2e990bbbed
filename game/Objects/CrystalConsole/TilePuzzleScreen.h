// A puzzle of sliding tiles. Its pictures are read ahead; a board that is whole leads on to its creature.
#pragma once

#include "game/Objects/CrystalConsole/TilePuzzle.h"
#include "game/UI/WiiUIScreen.h"

class TilePuzzleScreen : public WiiUIScreen {
public:
    TilePuzzleScreen()
        : WiiUIScreen("slidingpuzzle", "UI_CrystalPuzzle.xaml", EScreen_TilePuzzle, EScreen_Main, true) {}

    void LoadXamlWindow() override;
    void UnloadXamlWindow() override;
    const char* GetExitAnim() override { return mNotifyCompleted ? "Solved" : "Exit"; }
    void SetPopScreenID(EScreen cameFrom) override;
    void Update(float seconds) override;
    void ProcessButtonMessage(const char* event) override;
    bool AsyncLoadStart() override;
    void AsyncPreActivate() override;

    void SetPuzzleId(TilePuzzleNames::eThumbID puzzle) { mPuzzleId = puzzle; }  // before it is asked for
    TilePuzzle* GetTilePuzzle() { return &mTilePuzzle; }

private:
    TilePuzzleNames::eThumbID mPuzzleId = TilePuzzleNames::eThumbID_First;
    TilePuzzle mTilePuzzle;
    bool mNotifyCompleted = false;
    RWS::AssetTracker::CAssetList* mpCurrentPuzzleAssets = nullptr;
};
