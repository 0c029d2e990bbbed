/*
 * Keeps a level from 0, black, to 1, clear, and moves it by mFadeOp whenever iMsgRenderPrepared
 * arrives. StartFadeOut and StartFadeIn set the rate through Start, Rest ends a fade at a given
 * level, and UpdateFade does the step and the drawing. While a SyncFX is active the level stands
 * still and nothing is drawn. Init must come before any use of the instance.
 */
#include "game/System/Graphics/FadeFX/CFadeManager.h"

#include <algorithm>
#include <utility>

#include "game/FMV/FMV.h"
#include "game/Objects/Cameras/CCameraDirector.h"
#include "game/Objects/IGC/cIGCStream.h"
#include "game/Objects/Zone/ZoneMsg.h"
#include "game/PauseManager/PauseManager.h"
#include "game/System/Graphics/FadeFX/CoverScreen.h"
#include "game/System/Graphics/FadeFX/SyncFX.h"
#include "game/System/mainloop/MainLoop.h"
#include "platform/console/os.h"

// Priorities among those who draw at iMsgRenderPrepared.
static constexpr uint16_t kUnderInterface = 6, kOverInterface = 1;

void CFadeManager::Init() { sInstance = new CFadeManager; }

void CFadeManager::Release() {
    SyncFX::Stop();
    SyncFX::SetIconRaster(nullptr);
    // The pointer is null before the destructor runs, so GetInstance no longer gives out the dying
    // object.
    delete std::exchange(sInstance, nullptr);
}

CFadeManager::CFadeManager() {
    RegisterMsg(m_transitionBegin, ZoneMsg::ZoneTransitionBeginStr);
    RegisterMsg(m_transitionEnd, ZoneMsg::ZoneTransitionEndStr);
    LinkMsg(RWS::iMsgRenderPrepared, nullptr, kOverInterface);
}

bool CFadeManager::IsFading() {
    const auto* director = Camera::CCameraDirector::Instance();
    return !SyncFX::IsActive() && sInstance && director && director->GetCameraCount() > 0 && sInstance->mFadeOp != 0;
}

void CFadeManager::Start(eFadeMode mode, float rate, bool onlyWhileRunning) {
    mFadeMode = mode;
    mFadeOp = rate;
    m_UpdateWhilePaused = !onlyWhileRunning;
    // Linked anew because the priority, and with it the place under or over the interface, is
    // given when linking.
    UnLinkMsg(RWS::iMsgRenderPrepared);
    LinkMsg(RWS::iMsgRenderPrepared, nullptr, onlyWhileRunning ? kUnderInterface : kOverInterface);
}

void CFadeManager::StartFadeOut(eFadeMode mode, float rate, bool zoneTransition, bool pauseGame,
                                bool onlyWhileRunning) {
    // Callers give a positive rate: 2 becomes -2, which takes the level from 1 to 0 in half a
    // second.
    Start(mode, -rate, onlyWhileRunning);
    if (zoneTransition && mode != eFadeMode_Normal) {
        m_InZoneTransition = true;
        RWS::SendMsg(m_transitionBegin);
    }
    if (pauseGame) Pause::gPauseManager.SetPaused(Pause::ePC_Default);
}

void CFadeManager::StartFadeIn(eFadeMode mode, float rate, bool unpauseGame, bool onlyWhileRunning) {
    Start(mode, rate, onlyWhileRunning);
    EndZoneTransition();
    if (unpauseGame && !FMV::IsPlaying() && !IGC::cIGCStream::Instance()) {
        Pause::gPauseManager.SetUnPaused(Pause::ePC_Default);
    }
}

// At level 1 a rate of -0.5 gives -4, clamped to 0; a rate of -0.05 stops at 0.5. Without a
// running fade the level stays.
void CFadeManager::SetFaded() { Rest(std::clamp(mFadeVal + 10 * mFadeOp, 0.0f, 1.0f)); }

void CFadeManager::SetFadedIn() {
    EndZoneTransition();
    Rest(1);
}

void CFadeManager::Rest(float level) {
    mFadeVal = level;
    mFadeOp = 0;
    m_UpdateWhilePaused = true;
}

void CFadeManager::EndZoneTransition() {
    // The flag is cleared before sending, so a handler that gets back here sends no second
    // message.
    if (std::exchange(m_InZoneTransition, false)) RWS::SendMsg(m_transitionEnd);
}

void CFadeManager::SetIcon(RwRaster* raster) { SyncFX::SetIconRaster(raster); }
void CFadeManager::StopSyncFX() { SyncFX::Stop(); }

void CFadeManager::HandleEvents(RWS::CMsg& msg) {
    constexpr float kStepWithoutRecord = 0.02f;
    // Only a clear screen at rest needs no work. A black one at rest must still be drawn over each
    // picture.
    if (!(msg == RWS::iMsgRenderPrepared) || (IsFadedIn() && mFadeOp == 0)) return;
    const auto* frame = static_cast<const RWS::MainLoop::sUpdateData*>(msg.pData);
    UpdateFade(frame ? frame->ActualFrameTick : kStepWithoutRecord);
}

void CFadeManager::UpdateFade(float step) {
    if (SyncFX::IsActive()) return;
    // Without time a fade would seem to have arrived where it only begins; and its rate may be endless.
    if (step > 0 && (m_UpdateWhilePaused || RWS::MainLoop::Logic::IsRunning())) {
        // The clamp yields exactly 0 or 1 at the ends, which the equality tests of IsFadedIn and
        // IsFadedOut rely on.
        mFadeVal = std::clamp(mFadeVal + step * mFadeOp, 0.0f, 1.0f);
        if (IsFadedIn() || IsFadedOut()) mFadeOp = 0;
        if (IsFadedIn()) EndZoneTransition();
    }
    if (mFadeMode == eFadeMode_Normal) RenderFade(mFadeVal);
}

void CFadeManager::RenderFade(float level) {
    // The picture is multiplied by the alpha: level 0.5 leaves about half of it. Alpha is at least
    // 1, so even level 0 leaves a 255th.
    CoverScreen({0, 0, 0, std::max<uint8_t>(OSf32tou8(255 * level), 1)}, rwBLENDZERO, rwBLENDSRCALPHA);
}
