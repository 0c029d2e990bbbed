// What all displays share: their clock, the safe frame, and the freeze that stops every menu and window at once.
//
// The HUD's manager drives it once a picture. The HOME menu and the panel for a lost remote freeze.
#pragma once

#include <cstdint>

#include "game/UI/Hud/Values/FlagWord.h"
#include "platform/rw/math/RwTypes.h"

struct _GXRenderModeObj;

namespace HUD {

enum PadConnectFlag {
    kRemote1Connected = 0x1,
    kNunchuk1Connected = 0x2,
    kRemote2Connected = 0x4,
    kNunchuk2Connected = 0x8,
};

inline int AnimTime = 10, AnimTimeInc = 25;  // their product is the milliseconds of the usual movement
inline bool g_uiPausedMusic = false, g_uiSubtitlesPaused = false;

class UI_Manager {
public:
    static void Create();
    static void Destroy();
    static void LoadStrings();  // in the console's language
    static void Update();

    static bool IsFrozen() { return bFrozen; }
    static void FreezeUI(bool freeze);
    static bool UIBusy();  // the program boots, or a zone loads
    // In the pixels of the video mode, of which there are 574 lines when 528 are drawn.
    static void GetSafeFrame(float* x0, float* y0, float* x1, float* y1);

    static void UIPauseMusicAndSFX(bool pause);  // outside of cutscenes only the subtitles
    static void UIPauseMusicAndSFX(bool subtitles, bool music, bool sfx);
    static void UIPauseSubtitles(bool pause) { g_uiSubtitlesPaused = pause; }

    // While a player's remote is missing it holds the game and its sounds, and shows a panel that says whose. Plus on
    // the first remote goes on without the second player.
    class PadStatus {
    public:
        static void EnableDetection(bool enable);  // off, it stands still as it is
        static bool Disconnected();
        static void Update();
        static void Reset();  // as the program begins
    };

    static inline uint32_t timeNow = 0, dt = 0;  // milliseconds; while frozen, dt keeps its value
    static inline RwV2d safeFrame{};             // width and height
    static inline FlagWord padConnectFlags;      // written in every tick; set, too, for a player who isn't in the game

private:
    static void UpdateTime();
    static void UpdateSafeFrame();

    static inline bool bFrozen = false;
    static inline const _GXRenderModeObj* rm = nullptr;
};

}  // namespace HUD
