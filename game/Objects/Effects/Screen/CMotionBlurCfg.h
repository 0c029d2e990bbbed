// Adds its level to the motion blur, wherever the camera is. Messages fade it in and out; it begins faded in.
#pragma once

#include "game/Objects/Effects/Screen/EnableFade.h"
#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

class CMotionBlurCfg : public RWS::Entity<CMotionBlurCfg, CBaseBehaviour> {
public:
    static float GetTotalBlur(float step);  // once a picture: it moves the fades

    explicit CMotionBlurCfg(const RWS::CAttributePacket& packet);
    ~CMotionBlurCfg() override;

    float GetBlur(float step) { return m_Level * m_fade.Step(step, m_Message_Speed_On, m_Message_Speed_Off); }

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CMotionBlurCfg> kAttributes;
    static inline std::vector<CMotionBlurCfg*> s_List;

    void On() { m_fade.On(); }
    void Off() { m_fade.Off(); }

    float m_Level = 1;
    EnableFade m_fade;
    float m_Message_Speed_On = 0, m_Message_Speed_Off = 2.5f;
    RWS::CEventId m_Event_On, m_Event_Off;
};
