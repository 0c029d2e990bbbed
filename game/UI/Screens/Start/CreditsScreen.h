// The credits: a movie, and after a while the names over it. They end with the movie or with A, and lead to the map.
#pragma once

#include "game/UI/WiiUIScreen.h"

namespace Movie {
class IClip;
}

class CreditsScreen : public WiiUIScreen {
public:
    CreditsScreen();
    ~CreditsScreen() override;

    void HandleEvents(RWS::CMsg& msg) override;
    void PreActivate() override;
    void PostExit() override;
    void OnActivate(int padId) override;
    void OnDeactivate(int padId) override;
    void Update(float seconds) override;
    void OnButtonAccept() override;
    bool CanPop() override { return false; }
    void OnEscape() override { OnButtonAccept(); }

private:
    void StartMovie();
    void CreateClip();
    void StopMovie();
    void MovieEnd();

    float mCreditsDelayTimer;  // seconds until the names roll
    Movie::IClip* mpMovieClip = nullptr;
    bool mbWaitingToStart = false;  // for the next picture
    bool mbExiting = true;
};
