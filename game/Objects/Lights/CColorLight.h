// The light that levels are made of: it has a colour, and messages switch it.
#pragma once

#include "game/Objects/Lights/CBaseLight.h"

namespace Lights {

class CColorLight : public RWS::Entity<CColorLight, CBaseLight> {
public:
private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CColorLight> kAttributes;
    void ReadColor(const RWS::CAttributeCommand& command);
    void ReadState(const RWS::CAttributeCommand& command);

    void SwitchOn() { SetState(true); }
    void SwitchOff() { SetState(false); }
    void Toggle() { SetState(!m_State); }

    RWS::CEventId m_Msg_On, m_Msg_Off, m_Msg_Toggle;
};

}  // namespace Lights
