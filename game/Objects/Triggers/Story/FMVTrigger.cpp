#include "game/Objects/Triggers/Story/FMVTrigger.h"

#include "game/Controllers/PadMsgs.h"
#include "game/FMV/FMV.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Core/DebugChannels.h"
#include "game/System/Graphics/FadeFX/CFadeManager.h"
#include "game/System/mainloop/MainLoop.h"

namespace Triggers {

static constexpr unsigned kFadeChannel = 0x10;

const RWS::ClassId FMVTrigger::kClassId = RWS::CClassFactory::Registrar<FMVTrigger>("FMVTrigger");

const RWS::AttributeTable<FMVTrigger> FMVTrigger::kAttributes = {
    {0, &FMVTrigger::m_MsgRecvEnableFMV, &FMVTrigger::Begin},
    {1, &FMVTrigger::m_MsgSendEndOfFMV},
    {2, &FMVTrigger::m_pcFMVName},
    {4, &FMVTrigger::m_bFadeBeforeFMV},
    {5, &FMVTrigger::m_bQuitToMainMenu},
    {7, &FMVTrigger::mFadeInTime},
    {8, &FMVTrigger::mFadeOutTime},
    {9, &FMVTrigger::mEasySkip},
    {RWS::iMsgRunningTick, &FMVTrigger::Tick, RWS::kAtTimes},
    {RWS::iMsgPausedTick, &FMVTrigger::Tick, RWS::kAtTimes},
};

void FMVTrigger::Begin() {
    EnableTicks(true);
    if (!m_bFadeBeforeFMV) return StartFMV();
    m_bFadeActive = true;
    DBG_SECTION(kFadeChannel, "Fading out to darkenss (FMV TRIGGER)");
    CFadeManager::GetInstance()->StartFadeOut(CFadeManager::eFadeMode_Normal, 1 / mFadeOutTime, false, true, false);
}

void FMVTrigger::EnableTicks(bool enable) {
    SetLinked(RWS::iMsgRunningTick, enable);
    SetLinked(RWS::iMsgPausedTick, enable);
}

void FMVTrigger::Tick() {
    if (m_bFadeActive && !CFadeManager::IsFading()) {
        m_bFadeActive = false;
        CFadeManager::GetInstance()->SetFadedIn();  // or the black would cover the video
        StartFMV();
    } else if (!FMV::IsPlaying()) {
        if (m_bMoviePlaying) EndFMV();
    } else if (mEasySkip && CheckForPadInput()) {
        FMV::Stop();
        if (m_bMoviePlaying) EndFMV();
    }
}

void FMVTrigger::StartFMV() {
    CFadeManager::GetInstance()->SetFaded();
    m_bMoviePlaying = FMV::Play(m_pcFMVName, 0);
    if (!m_bMoviePlaying) EndFMV();
}

bool FMVTrigger::CheckForPadInput() {
    InputDevices::GetPadButtons pad{0};
    RWS::SendMsg(InputDevices::GetPadButtonsEvent, &pad);
    const uint32_t pressed = pad.buttons & ~std::exchange(m_iPrevButtonMask, pad.buttons);
    return pressed & (EButton_Start | EButton_Accept | EButton_Escape);
}

void FMVTrigger::EndFMV() {
    RWS::SendMsg(m_MsgSendEndOfFMV);
    m_bMoviePlaying = false;
    EnableTicks(false);
    CFadeManager& fades = *CFadeManager::GetInstance();
    fades.SetFadedOut();
    if (m_bQuitToMainMenu) return CZoneManager::GetInstance()->Quit();
    DBG_SECTION(kFadeChannel, "Fading back to normal (FMV TRIGGER)");
    fades.StartFadeIn(CFadeManager::eFadeMode_Normal, 1 / mFadeInTime, true, false);
}

}  // namespace Triggers
