/*
 * Keeps the clock, safe frame and freeze that the displays share, and passes pauses on to the
 * sound by messages. Update renews frame and clock and polls the textures still loading; a freeze
 * stops only the clock.
 */
#include "game/UI/Hud/UI_Manager.h"

#include <utility>

#include "game/QuorveFrameWork/Time.h"
#include "game/System/Locale/Locale.h"
#include "game/UI/Hud/Loading/cAsyncTexture.h"
#include "game/UI/Hud/Manager.h"
#include "game/UI/Hud/Quads.h"
#include "game/UI/Hud/cManager.h"
#include "platform/console/vi.h"

namespace HUD {

void UI_Manager::Create() {
    UpdateSafeFrame();
    timeNow = RWS::Time::GetTime();
}

void UI_Manager::Destroy() {
    PadStatus::Reset();
    padConnectFlags.Clear();
    bFrozen = g_uiPausedMusic = g_uiSubtitlesPaused = false;
    dt = 0;
}

void UI_Manager::LoadStrings() {
    Locale::UseConsoleLanguage();
    Locale::LoadStringDB();
}

void UI_Manager::Update() {
    UpdateSafeFrame();
    UpdateTime();
    cAsyncTexture::Poll();
}

void UI_Manager::UpdateSafeFrame() { GetSafeFrameInfo(&rm, &safeFrame.x, &safeFrame.y); }

void UI_Manager::UpdateTime() {
    if (bFrozen) return;
    const uint32_t timePrev = std::exchange(timeNow, RWS::Time::GetTime());
    dt = timeNow - timePrev;
}

void UI_Manager::FreezeUI(bool freeze) {
    bFrozen = freeze;
    UpdateTime();  // the next step begins now, not before the freeze
}

// Both managers must exist, as neither pointer is tested.
bool UI_Manager::UIBusy() {
    const auto& firstScreens = *WZQFrontEnd::cManager::GetInst();
    return firstScreens.IsActive() || firstScreens.IsBooting() || Manager::GetInst()->InLoadingSequence();
}

void UI_Manager::GetSafeFrame(float* x0, float* y0, float* x1, float* y1) {
    // No mode is known before the first UpdateSafeFrame. The margins are equal: of 574 lines about
    // 464 are safe, so y runs from about 55 to 519.
    if (!rm) UpdateSafeFrame();
    *x0 = (rm->viWidth - safeFrame.x) / 2;
    *y0 = (rm->viHeight - safeFrame.y) / 2;
    *x1 = *x0 + safeFrame.x;
    *y1 = *y0 + safeFrame.y;
}

void UI_Manager::UIPauseMusicAndSFX(bool pause) {
    const Manager& hud = *Manager::GetInst();
    const bool cutscene = hud.IGCActive() || hud.FMAActive();
    // With pause false all three are false, so music paused in a cutscene resumes even if that has
    // ended meanwhile.
    UIPauseMusicAndSFX(pause, pause && cutscene, pause && cutscene);
}

void UI_Manager::UIPauseMusicAndSFX(bool subtitles, bool music, bool sfx) {
    UIPauseSubtitles(subtitles);
    // Music is told only of a change, the effects at every call.
    if (std::exchange(g_uiPausedMusic, music) != music) RWS::SendMsg(music ? "AudioPauseMusic" : "AudioUnpauseMusic");
    RWS::SendMsg(sfx ? "AudioPauseSFX" : "AudioUnpauseSFX");
}

}  // namespace HUD
