// Darkens the whole screen and brings it back.
//
// The level moves with each picture, by the time that has passed before any slow motion. A fade that runs only while
// the game does lies under the interface, every other one over it. Only eFadeMode_Normal is drawn; a fade-out in
// another mode that belongs to a change of zones sends "ZoneTransitionBegin", the next fade-in "ZoneTransitionEnd".
#pragma once

#include "game/QuorveFrameWork/Messages/CEventHandler.h"
#include "game/System/Graphics/FullScreenEffects/EffectBase.h"

struct RwRaster;

class CFadeManager : public RWS::CEventHandler, public FullScreenEffects::EffectBase {
public:
    enum eFadeMode { eFadeMode_Normal, eFadeMode_SyncFade, eFadeMode_Mirror };

    static void Init();
    static void Release();
    static CFadeManager* GetInstance() { return sInstance; }  // null before Init
    static bool IsFading();                                   // never without a camera, nor during a SyncFX

    void HandleEvents(RWS::CMsg& msg) override;

    // The rate is the part of the way in a second. During a movie or a cutscene the game stays paused.
    void StartFadeOut(eFadeMode mode, float rate, bool zoneTransition, bool pauseGame, bool onlyWhileRunning);
    void StartFadeIn(eFadeMode mode, float rate, bool unpauseGame, bool onlyWhileRunning);
    void SetFaded();  // ten seconds of the fade that runs, and it is over
    void SetFadedIn();
    void SetFadedOut() { Rest(0); }
    bool IsFadedIn() const { return mFadeVal == 1; }
    bool IsFadedOut() const { return mFadeVal == 0; }

    void SetIcon(RwRaster* raster);
    void StopSyncFX();

private:
    static inline CFadeManager* sInstance = nullptr;

    CFadeManager();
    void Start(eFadeMode mode, float rate, bool onlyWhileRunning);
    void Rest(float level);
    void EndZoneTransition();
    void UpdateFade(float step);
    static void RenderFade(float level);

    float mFadeVal = 1;  // 0: black
    float mFadeOp = 0;   // added to it in a second
    eFadeMode mFadeMode = eFadeMode_Normal;
    bool m_InZoneTransition = true;  // the start of the program counts as one
    bool m_UpdateWhilePaused = true;
    RWS::CEventId m_transitionBegin, m_transitionEnd;
};
