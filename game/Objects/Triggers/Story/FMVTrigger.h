// The older way to show a video: fades out, plays it, and then fades in again or leaves the level.
//
// A video that doesn't start counts as played. It ticks also while its own fade holds the game paused.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace Triggers {

class FMVTrigger : public RWS::Entity<FMVTrigger, CBaseBehaviour> {
public:
private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<FMVTrigger> kAttributes;
    void Begin();
    void EnableTicks(bool enable);
    void Tick();
    void StartFMV();
    bool CheckForPadInput();
    void EndFMV();

    RWS::CEventId m_MsgRecvEnableFMV, m_MsgSendEndOfFMV;
    const char* m_pcFMVName = "";
    bool m_bFadeBeforeFMV = true, m_bQuitToMainMenu = true, mEasySkip = false;
    float mFadeInTime = 1.5f, mFadeOutTime = 1.5f;  // seconds

    bool m_bFadeActive = false, m_bMoviePlaying = false;
    uint32_t m_iPrevButtonMask = 0;
};

}  // namespace Triggers
