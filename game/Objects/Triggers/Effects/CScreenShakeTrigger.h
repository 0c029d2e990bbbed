// Shakes the camera; not in cutscenes and camera sequences, unless the data allows it.
//
// A shake that is held back doesn't use up a trigger that shakes only once.
#pragma once

#include "game/Objects/Cameras/CameraMsgs.h"
#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace Triggers {

class CScreenShakeTrigger : public RWS::Entity<CScreenShakeTrigger, CBaseBehaviour> {
public:
    void HandleEvents(RWS::CMsg& msg) override;

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CScreenShakeTrigger> kAttributes;
    void BeginCutscene() { m_bIGCPlaying = true; }
    void EndCutscene() { m_bIGCPlaying = false; }
    void SetSequence(RWS::CMsg& msg) { m_bFMAPlaying = RWS::MsgGetInt(msg) != 0; }
    void Shake(RWS::CMsg& msg);

    RWS::CEventId m_Msg_Trigger;
    Camera::CameraShakeParameters m_shake{.useatten = 0};
    bool m_OnceOnly = false, m_allowDuringCutscenes = false;
    bool m_bIGCPlaying = false, m_bFMAPlaying = false;
};

}  // namespace Triggers
