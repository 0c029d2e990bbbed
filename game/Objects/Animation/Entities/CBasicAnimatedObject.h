// A model with one animation that the level starts, stops, skips, shows and hides: a mill, a bridge that falls.
//
// It may play along with a cutscene, and says when it has stopped. One message may both show it and start it.
#pragma once

#include "game/Objects/Animation/CBoundsUpdater.h"
#include "game/Objects/Clumps/CClumpBehaviour.h"
#include "game/PersistantData/SavedState.h"

namespace Animation {

class CBasicAnimatedObject : public RWS::Entity<CBasicAnimatedObject, ClumpBehaviour::CClumpBehaviour> {
public:
    explicit CBasicAnimatedObject(const RWS::CAttributePacket& packet);
    void PostCreate(const RWS::CAttributePacket* packet) override;
    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    void HandleEvents(RWS::CMsg& msg) override;

    void SetVisible(bool visible);
    void StartAnim();
    void StopAnim();  // a loop may be played to its end first
    void SkipAnimToEnd() { SimpleAnimationFinalise(false); }

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CBasicAnimatedObject> kAttributes, kVisibilityMsgs, kPlayingMsgs;
    void ShowObject() { SetVisible(true); }
    void HideObject() { SetVisible(false); }
    void Tick(const RWS::MainLoop::sUpdateData& frame);
    void FollowCutscene(const RWS::CMsg& msg);
    void SnapToPlayer();
    void ChooseStyle(bool loop);

    OwnedPtr<CBoundsUpdater> m_BoundsUpdater;  // null without a skin
    RWS::CEventId m_StartMsg, m_StopMsg, m_SkipMsg, m_SetVisibleMsg, m_SetInvisibleMsg, m_OnStopMsg, mSnapToPlayerMsg;
    RWS::CEventId m_cutsceneStartMsg, m_cutsceneEndMsg;
    const char* m_CutsceneId = nullptr;
    bool m_AutoVisibility = false;  // it is seen only while it plays
    bool m_StartVisible = true, m_StartPlaying = true, m_Loop = true;
    bool m_StopAtEndOfLoop = false, m_ResetToBeginning = false;
    SimpleAnimationState m_PrevAnimState = SIMPLE_ANIMATION_STATE_STOPPED;  // that it has acted on
    const char* mp_skipToEndDataName = nullptr;  // of a flag that tells the rest of the game that it has played
    Settings::SavedState m_savedVisibility{*this, "_Visibility"}, m_savedPlaying{*this, "_Playing"};
};

}  // namespace Animation
