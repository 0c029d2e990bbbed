#include "game/UI/Hud/Entities/cUIParameters.h"

#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/UI/Hud/Entities/PackedColour.h"

namespace HUD {

template <auto& value>
static void IntoStatic(cUIParameters&, const RWS::CAttributeCommand& command) {
    RWS::ReadValue(value, command);
}

const RWS::ClassId cUIParameters::kClassId = RWS::CClassFactory::Registrar<cUIParameters>("cUIParameters");

const RWS::AttributeTable<cUIParameters> cUIParameters::kAttributes = {
    {0, IntoStatic<s_minDist>},
    {1, IntoStatic<s_minDistFade>},
    {2, IntoStatic<s_maxDist>},
    {3, IntoStatic<s_maxDistFade>},
    {4, IntoStatic<s_scale>},
    {5,
     [](cUIParameters&, const auto& command) {
         if (const RwV3d* centre = command.GetAs_RwV3d()) s_minimapCentre = *centre;
     }},
    {6, IntoStatic<s_minimapWorldRadius>},
    {7, IntoStatic<s_minimapScreenScale>},
    {8, IntoStatic<s_minimapRotateMap>},
    {9, IntoStatic<s_minimapRotateIcon>},
    {10, IntoStatic<s_cursorShadowEnable>},
    {11, IntoStatic<s_cursorShadowRingEnable>},
    {12, IntoStatic<s_cursorShadowSize>},
    {13, [](cUIParameters&, const auto& command) { s_cursorShadowColor = UnpackColour(command.GetAs_RwUInt32()); }},
};

void cUIParameters::HandleAttributes(const RWS::CAttributePacket& packet) {
    RWS::ReadAttributes(*this, packet, kClassId, kAttributes);
}

}  // namespace HUD
