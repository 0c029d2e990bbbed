/*
 * Wraps one engine light and fills it from a level packet: kind, cone angle, radius and on whom it
 * shines. The constructor makes a light without a kind, HandleAttributes gives it one, and from
 * PostCreate on AddLightToWorld puts it into the world of its zone. SetType keeps the list of
 * directional lights in CFastLight in step with each change of kind. Switching goes through
 * SetState, which changes the engine light's flags but not m_Flags.
 */
#include "game/Objects/Lights/CBaseLight.h"

#include <iterator>
#include <numbers>

#include "game/Objects/Lights/CFastLight.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/System/Core/Debug.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/world/RpLight.h"
#include "platform/rw/world/RpWorld.h"

namespace Lights {

static constexpr float kRadians = std::numbers::pi_v<float> / 180;
static constexpr float kDefaultConeAngle = 45 * kRadians, kDefaultRadius = 1000;

// As the level editor numbers them.
static constexpr RpLightType kTypes[] = {rpNALIGHTTYPE, rpLIGHTDIRECTIONAL, rpLIGHTAMBIENT,
                                         rpLIGHTPOINT,  rpLIGHTSPOT,        rpLIGHTSPOTSOFT};
static constexpr unsigned kFlags[] = {rpLIGHTLIGHTATOMICS | rpLIGHTLIGHTWORLD, rpLIGHTLIGHTATOMICS, rpLIGHTLIGHTWORLD};

// No class of its own in the levels, but a section of every light's packet.
const RWS::ClassId CBaseLight::kClassId = RWS::CAttributeHandler::RegisterClassName("CBaseLight");

const RWS::AttributeTable<CBaseLight> CBaseLight::kAttributes = {
    {0, &CBaseLight::ReadType},
    {1, &CBaseLight::ReadConeAngle},
    {2, &CBaseLight::ReadRadius},
    {3, &CBaseLight::ReadFlags},
};

CBaseLight::CBaseLight() : m_Flags(kFlags[0]) {
    m_pLight = RpLightCreate(rpNALIGHTTYPE);
    RpLightSetFrame(m_pLight, RwFrameCreate());
    RpLightSetConeAngle(m_pLight, kDefaultConeAngle);
    RpLightSetRadius(m_pLight, kDefaultRadius);
    RpLightSetFlags(m_pLight, m_Flags);
}

// The body runs before m_pLight is destroyed, and it must, as DeRegisterLight still asks the light
// for its type.
CBaseLight::~CBaseLight() { CFastLight::DeRegisterLight(m_pLight); }

void CBaseLight::PostCreate(const RWS::CAttributePacket* packet) {
    CBaseBehaviour::PostCreate(packet);
    m_isPlaced = true;
    AddLightToWorld();
}

void CBaseLight::AddLightToWorld() {
    // A light without a kind stays out, and one that is in a world already is not added twice, so
    // SetType and PostCreate may both call this.
    if (RpLightGetType(m_pLight) == rpNALIGHTTYPE || RpLightGetWorld(m_pLight)) return;
    CZoneManager::GetInstance()->Add(m_pLight, GetZone());
}

void CBaseLight::HandleAttributes(const RWS::CAttributePacket& packet) {
    CBaseBehaviour::HandleAttributes(packet);
    m_pLight.HandleSystemCommands(packet);
    RWS::ReadAttributes(*this, packet, kClassId, kAttributes);
    // ReadFlags only stores m_Flags, so the state is set again here to bring new flags to the
    // engine light; one that is off keeps 0.
    SetState(m_State);
}

void CBaseLight::ReadType(const RWS::CAttributeCommand& command) {
    const unsigned index = command.GetAs_RwUInt32();
    RWS_ASSERT(index < std::size(kTypes), "CBaseLight::HandleAttributes illegal parameter value.");
    if (index < std::size(kTypes)) SetType(kTypes[index]);
}

void CBaseLight::SetType(unsigned type) {
    // CFastLight looks only at directional lights, so the light must leave the list while it still
    // has its old type and enter under the new one.
    CFastLight::DeRegisterLight(m_pLight);
    RpLightSetType(m_pLight, static_cast<RpLightType>(type));
    CFastLight::RegisterLight(m_pLight);
    if (type == rpNALIGHTTYPE) {
        if (RpWorld* world = RpLightGetWorld(m_pLight)) RpWorldRemoveLight(world, m_pLight);
    } else if (m_isPlaced) {
        AddLightToWorld();
    }
}

void CBaseLight::ReadConeAngle(const RWS::CAttributeCommand& command) {
    RpLightSetConeAngle(m_pLight, command.GetAs_float() * kRadians);
}

void CBaseLight::ReadRadius(const RWS::CAttributeCommand& command) {
    RpLightSetRadius(m_pLight, command.GetAs_float());
}

void CBaseLight::ReadFlags(const RWS::CAttributeCommand& command) {
    const unsigned index = command.GetAs_RwUInt32();
    RWS_ASSERT(index < std::size(kFlags), "CBaseLight::HandleAttributes illegal parameter value.");
    if (index < std::size(kFlags)) m_Flags = kFlags[index];
}

void CBaseLight::SetState(bool on) {
    m_State = on;
    RpLightSetFlags(m_pLight, on ? m_Flags : 0);
}

}  // namespace Lights
