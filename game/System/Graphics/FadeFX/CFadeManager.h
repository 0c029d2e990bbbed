// Darkens the whole screen and brings it back. So far each fade is over at once.
//
// A fade-out that belongs to a change of zones sends "ZoneTransitionBegin", the next fade-in "ZoneTransitionEnd".
#pragma once

class CFadeManager {
public:
    enum eFadeMode { eFadeMode_Normal, eFadeMode_SyncFade, eFadeMode_Mirror };

    static CFadeManager* GetInstance();
    static bool IsFading() { return false; }

    // The rate is the part of the way in a second.
    void StartFadeOut(eFadeMode mode, float rate, bool zoneTransition, bool pauseGame, bool onlyWhileRunning);
    void StartFadeIn(eFadeMode mode, float rate, bool unpauseGame, bool onlyWhileRunning);
    void SetFaded() {}  // to the end of the fade that runs
    void SetFadedOut() { mFadeVal = 0; }
    void SetFadedIn();
    bool IsFadedIn() const { return mFadeVal == 1; }
    void StopSyncFX() {}

private:
    float mFadeVal = 1;  // 0: black
    bool m_InZoneTransition = true;
};
