// Takes the game over for the length of one movie, and hands everything back.
//
// The logic is paused meanwhile, so it works in the render messages. It waits up to half a second for the music to end.
// Its finished message goes out also when nothing could be played. In every picture without its movie it switches the
// activators on, whoever has switched them off.
#pragma once

#include <string>

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/UI/MoviePlayer/Movie.h"
#include "platform/rw/core/OwnedPtr.h"

namespace Movie {

extern RWS::CEventId QueryMovieActive;  // a bool*, which only ever becomes true; valid while there is a trigger
inline constexpr char sc_placeholderMovie[] = "placeholder.thp";

class CMovieTrigger : public RWS::Entity<CMovieTrigger, CBaseBehaviour> {
public:
    enum EndFadeMode { efmNone, efmLeaveBlack, efmFadeIn, efmNum };

    ~CMovieTrigger() override;
    void HandleEvents(RWS::CMsg& msg) override;

    static float GetMovieTimer() { return static_cast<float>(m_playData.TimeGoneMs()) / 1000; }  // for the subtitles

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CMovieTrigger> kAttributes;
    void ReadName4x3(const RWS::CAttributeCommand& command) {
        mpMovieName4x3 = ProcessMovieName(command.GetAs_char_ptr());
    }
    void ReadName16x9(const RWS::CAttributeCommand& command) {
        mpMovieName16x9 = ProcessMovieName(command.GetAs_char_ptr());
    }
    void ReadEndFadeMode(const RWS::CAttributeCommand& command);
    const char* GetMovieName() const;

    void HandleTrigger();
    void MovieInit();
    void Update(const RWS::MainLoop::sUpdateData& frame);
    bool WaitsForMenus() const;
    bool WaitsForMusic(float seconds);
    void MovieStart(const char* name);
    void PlayFrame();
    bool IsSkipped() const;
    void MovieEnd();
    void PauseUnderMenus();
    void AnswerActive(RWS::CMsg& msg);

    static inline sPlayData m_playData;

    RWS::CEventId m_Msg_Trigger, m_Msg_OnFinished;
    std::string mpMovieName4x3, mpMovieName16x9;
    bool mStartBlack = false;  // and paused, from the trigger to the first picture
    bool m_allowSkip = true;
    EndFadeMode m_endFadeMode = efmNone;

    bool mbReceivedTriggerMessage = false;  // until the end
    bool mReadyToTrigger = false;           // until the start
    bool mWaitingToEnd = false;             // in its last frame
    bool mIsPaused = false;
    float m_bailOutTimer = 0;
    OwnedPtr<IClip> mpMovieClip;  // null unless it plays
};

}  // namespace Movie
