// The light that levels are made of: it has a colour, and messages switch it.
#pragma once

#include "game/Objects/Lights/CBaseLight.h"

namespace Lights {

class CColorLight : public CBaseLight {
public:
    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    void HandleEvents(RWS::CMsg& msg) override;

private:
    static const RWS::ClassId kClassId;
    static const RWS::Attribute<CColorLight> kAttributes[];
    void ReadColor(const RWS::CAttributeCommand& command);
    void ReadState(const RWS::CAttributeCommand& command);

    void SwitchOn() { SetState(true); }
    void SwitchOff() { SetState(false); }
    void Toggle() { SetState(!m_State); }

    RWS::CEventId m_Msg_On, m_Msg_Off, m_Msg_Toggle;
};

}  // namespace Lights
