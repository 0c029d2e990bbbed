// What came of the whole game, on two pages: the puzzles that were found, then a rating and the score of all levels.
//
// The last level's data opens it with "ShowEndSummaryScreen"; it leads to the credits.
#pragma once

#include "game/UI/Screens/Level/SummaryBase.h"

class EndSummaryScreen : public SummaryBase {
public:
    EndSummaryScreen();
    void HandleEvents(RWS::CMsg& msg) override;

private:
    void InitDebugEvent() override { RWS::SendMsg(m_show); }
    void Show() override;
    void LoadUIAssets() override;
    void UnloadUIAssets() override;
    void Open() override;
    void ShowRating(float percentage);
    void Update(float seconds) override;
    void ExitAnimCallbackArrived() override;

    RWS::CEventId m_show;
    RWS::AssetTracker::CAssetList *m_endAssets = nullptr, *m_ratingAssets = nullptr;
    bool m_onSecondPage = false;
};
