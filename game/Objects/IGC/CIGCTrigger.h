// Runs one cutscene, from the fade before it to the message that it is over.
//
// It begins once the screen is black, the stream is ready and the music has stopped; for the music it waits three
// seconds at most. Areas notice nobody meanwhile. Holding both action buttons skips it. A trigger that comes while the
// first player dies is lost.
#pragma once

#include "game/Objects/IGC/IGCInfo.h"
#include "game/Objects/IGC/IGCUtils.h"
#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace RWS::MainLoop {
struct sUpdateData;
}

namespace IGC {

class cIGCStream;

class CIGCTrigger : Msg::Set, public RWS::Entity<CIGCTrigger, CBaseBehaviour> {
public:
    ~CIGCTrigger() override;

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CIGCTrigger> kAttributes;

    void Trigger();
    void PreTick(const RWS::MainLoop::sUpdateData& frame);
    bool IsReady(float seconds);
    void Start();
    void Skip();
    void RequestSkip();
    void PrepareSkip();
    void End(RWS::CMsg& msg);
    void AnswerActive(RWS::CMsg& msg);
    void AnswerReallyActive(RWS::CMsg& msg);
    void RememberMusic(RWS::CMsg& msg);

    void FadeOut();
    void LeaveBlack();
    void StopStream();
    void DisableWorldShadows(bool disable) const;
    void Log(const char* what, const char* message = "") const;

    RWS::CEventId m_Msg_Trigger, m_Msg_OnFinished;
    RWS::CEventId m_msg_ButtonA{"INQ_ACTN_RECALL", "return RwReal"}, m_msg_ButtonB{"INQ_ACTN_SEND", "return RwReal"};
    RWS::CEventId m_msg_StartFadeAtBlack, m_msg_EndFadeAtBlack;
    IGCInfo mInfo;
    bool mDisableWorldShadows = false, mStopAllCues = false, mStayBlackAtEnd = false;

    const char* mStreamFilename = nullptr;
    float mIGCLength = 0;
    int m_NumStreamAnimTracks = 0, m_SizeStreamAnimTracks = 0;
    cIGCStream* mActiveStream = nullptr;  // owned

    bool mReadyToTrigger = false, mCutsceneInProgress = false, mReadyToSkip = false, mSkipping = false;
    float m_bailOutTimer = 0;
    char m_oldMusic[128] = "";
};

}  // namespace IGC
