// The picture that covers a change of zones, and the screens that are shown for a while when the program starts.
//
// A zone:   game to black, picture in, wait for the zone, picture to black, game in.
// A splash: [to black,] picture in, wait for its time or a press[, to black]. That black is the caller's to take back.
//
// No state waits for what may never come: a missing picture, another's fade, a zone that nobody loads. All fades are
// the screen fader's, under eFC_LoadingScreen.
#pragma once

#include <cstdint>
#include <string>

#include "game/System/Locale/Locale.h"
#include "game/UI/Hud/Layout/eLayoutId.h"
#include "game/UI/Hud/Loading/cAsyncTexture.h"

namespace HUD {

enum eScreenImg {
    eScreenImg_WZQLegal,
    eScreenImg_WZQStrap_A,
    eScreenImg_WZQStrap_B,
    eScreenImg_MenuGameOver,
    eScreenImg_Nunchuk,
    eScreenImg_NumImgs,
    eScreenImg_None,
};

struct sLoadingScreen {
    enum eState {
        eState_Fadeout_1,
        eState_Fadein_1,
        eState_WaitForZoneActivation,
        eState_TimedWait,
        eState_Fadeout_2 = 5,
        eState_Fadein_2,
        eState_None,
    };

    // Shows "NAME_16x9.img" or "NAME_4x3.img", or else the picture of the first load.
    void StartZoneTransition(const char* name, float fadeSeconds);
    void EndZoneTransition();  // without one under way it only takes back the black of eFC_LoadingScreen

    void ShowScreen(eScreenImg image, unsigned milliseconds, bool doFadeIn, bool doFadeOut);
    void LoadStrapScreens();  // the straps are read ahead, all other screens when they are shown
    void UnloadStrapScreens();
    bool GetStrapScreenLoaded(int index) const { return m_strapScreens[index].GetRaster() != nullptr; }
    bool IsStrapScreenLoading(int index) const { return m_strapScreens[index].IsLoading(); }
    void SetCanSkip(bool allow) { m_canSkip = allow; }
    void SetCanSkip(unsigned delayMilliseconds) { m_skipDelay = delayMilliseconds; }
    bool WasSkipped() const { return m_skipped; }  // until the next screen begins

    eState GetState() const { return m_state; }
    bool IsBecomingActive() const { return m_state == eState_Fadeout_1 || m_state == eState_Fadein_1; }
    bool IsActive() const { return m_state == eState_WaitForZoneActivation || m_state == eState_TimedWait; }
    bool SequenceFinished() const { return m_state == eState_None; }

    void Render();  // once a picture; it also steps
    void Close();   // ends all at once, and frees the pictures

private:
    void Begin(bool zone, bool doFadeIn, bool doFadeOut);
    void InitImage(const char* name);
    void WatchSkipping();
    void WaitForBlack();
    void BeginPicture();
    void WaitForPicture();
    void WaitForZone();
    void WaitForTime();
    void FadePictureOut(float seconds);
    void WaitForPictureGone();
    void ScreenDone();
    void WaitForGame();
    bool CountDown();

    void RenderLoadingScreen();
    void RenderZonePicture() const;
    void RenderAnim();

    eState m_state = eState_None;
    bool m_isZoneLoad = false;
    bool m_doFadeIn = false, m_doFadeOut = false;
    bool m_canSkip = false, m_skipped = false;
    uint32_t m_skipDelay = 0, m_duration = 0;  // milliseconds that are left
    eScreenImg m_splashScreenId = eScreenImg_None;
    cAsyncTexture m_splashScreen, m_strapScreens[2], m_background;
    int m_loadIcon = 0;
    float m_loadIconTime = 0;
};

extern sLoadingScreen loadingScreen;

std::string LocaliseFilename(const char* base, Locale::eLocaleID locale);  // "strapA_French.img"
void LoadScreen(eScreenImg image, cAsyncTexture* texture);

}  // namespace HUD
