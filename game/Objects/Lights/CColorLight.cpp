/*
 * Gives a base light its colour and lets messages switch it, each by way of SetState, so that the
 * light comes back on with the flags that CBaseLight has kept.
 */
#include "game/Objects/Lights/CColorLight.h"

#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "platform/rw/math/RwRGBA.h"
#include "platform/rw/world/RpLight.h"

namespace Lights {

const RWS::ClassId CColorLight::kClassId = RWS::CClassFactory::Registrar<CColorLight>("CColorLight");

const RWS::AttributeTable<CColorLight> CColorLight::kAttributes = {
    {0, &CColorLight::ReadColor},
    {1, &CColorLight::ReadState},
    {2, &CColorLight::m_Msg_On, &CColorLight::SwitchOn},
    {3, &CColorLight::m_Msg_Off, &CColorLight::SwitchOff},
    {4, &CColorLight::m_Msg_Toggle, &CColorLight::Toggle},
};

// A command without a colour leaves the old one; bytes become fractions, so 255 turns into 1.
void CColorLight::ReadColor(const RWS::CAttributeCommand& command) {
    if (const RwRGBA* color = command.GetAs_RwRGBA()) {
        const RwRGBAReal real = RwRGBARealFromRwRGBA(*color);
        RpLightSetColor(GetLight(), &real);
    }
}

void CColorLight::ReadState(const RWS::CAttributeCommand& command) { SetState(command.GetAs_bool()); }

}  // namespace Lights
