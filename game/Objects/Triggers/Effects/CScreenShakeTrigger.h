// Shakes the camera; not in cutscenes and camera sequences, unless the data allows it.
//
// A shake that is held back doesn't use up a trigger that shakes only once.
#pragma once

#include "game/Objects/Cameras/CameraMsgs.h"
#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace Triggers {

class CScreenShakeTrigger : public CBaseBehaviour {
public:
    CScreenShakeTrigger();
    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    void HandleEvents(RWS::CMsg& msg) override;

private:
    static const RWS::ClassId kClassId;
    static const RWS::Attribute<CScreenShakeTrigger> kAttributes[];
    void Shake(RWS::CMsg& msg);

    RWS::CEventId m_Msg_Trigger, m_igcStart, m_igcEnd, m_startFMA;
    Camera::CameraShakeParameters m_shake{.useatten = 0};
    bool m_OnceOnly = false, m_allowDuringCutscenes = false;
    bool m_bIGCPlaying = false, m_bFMAPlaying = false;
};

}  // namespace Triggers
