#include "game/Objects/Lights/CSpotLight.h"

#include <algorithm>
#include <utility>

#include "game/Objects/Lights/LightParts.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/QuorveFrameWork/Messages/Payload.h"
#include "game/misc/Chain.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Atomic.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/materials/RwTexture.h"
#include "platform/rw/world/RpAtomic.h"
#include "platform/rw/world/RpWorld.h"

static constexpr uint32_t kFirstGlowCommand = 16, kLastGlowCommand = 47;

const RWS::ClassId CSpotLight::kClassId = RWS::CClassFactory::Registrar<CSpotLight>("CSpotLight");

// Command 6 names a picture to project, which this graphics chip doesn't do.
const RWS::AttributeTable<CSpotLight> CSpotLight::kAttributes = {
    {0, &CSpotLight::m_Msg_UpdateMount, &CSpotLight::UpdateMount, "RwMatrix*"},
    {2, &CSpotLight::ReadAngle},
    {5, &CSpotLight::ReadLightVertices},
    {7, &CSpotLight::m_StartRadius},
    {8, [](CSpotLight& self, const auto& command) { self.SetState(command.GetAs_bool()); }},
    {9, &CSpotLight::m_Msg_On, &CSpotLight::HearOn},
    {10, &CSpotLight::m_Msg_Off, &CSpotLight::SwitchOff},
    {11, &CSpotLight::m_Msg_Toggle, &CSpotLight::Toggle},
    {13, &CSpotLight::m_BeamTexture_Name},
    {14, &CSpotLight::m_BeamSize},
    {15, &CSpotLight::m_FlareTexture_Name},
    {kFirstGlowCommand, kLastGlowCommand, &CSpotLight::ReadGlow},
};

void CSpotLight::EnableGlobalLights(bool lighting, bool effects) {
    s_GlobalLightingEnabled = lighting;
    s_GlobalLightingEffectsEnabled = effects;
}

CSpotLight* CSpotLight::GetLight() {
    CSpotLight* light = s_SpotList;
    while (light && !light->m_State) light = light->m_SpotListNext;
    return light;
}

CSpotLight::CSpotLight()
    : m_SpotListNext(std::exchange(s_SpotList, this)), m_HaveLightWorld(Lights::GetActiveLightWorld()) {
    constexpr float kConeAngle = 1, kReach = 200;
    m_HardwareLight = Lights::CreateLight(rpLIGHTSPOTSOFT);
    RpLightSetFlags(m_HardwareLight, 0);
    RpLightSetConeAngle(m_HardwareLight, kConeAngle);
    RpLightSetRadius(m_HardwareLight, kReach);
    if (RpWorld* world = Lights::GetActiveWorld()) RpWorldAddLight(world, m_HardwareLight);
}

CSpotLight::~CSpotLight() {
    if (m_Atomic) RpAtomicDestroy(m_Atomic);
    UnchainAndReverse(s_SpotList, this, &CSpotLight::m_SpotListNext);
}

void CSpotLight::PostCreate(const RWS::CAttributePacket* packet) {
    CBaseBehaviour::PostCreate(packet);
    const auto find = [&](const char* name) {
        const RwTexture* texture = FindTexture(name, false);
        return texture ? RwTextureGetRaster(texture) : nullptr;
    };
    m_BeamTexture_Raster = find(m_BeamTexture_Name);
    m_FlareTexture_Raster = find(m_FlareTexture_Name);
    if (!m_BeamTexture_Raster && !m_FlareTexture_Raster) return;
    m_Atomic = RpAtomicCreate();
    RpAtomicSetFrame(m_Atomic, RpLightGetFrame(m_HardwareLight));
    *RpAtomicGetBoundingSphere(m_Atomic) = {{0, 0, 0}, std::max(m_BeamSize, 1.0f)};
    BravelT1SetCRenderCB(m_Atomic, this);
    CZoneManager::GetInstance()->Add(m_Atomic, GetZone());
}

void CSpotLight::HandleAttributes(const RWS::CAttributePacket& packet) {
    CBaseBehaviour::HandleAttributes(packet);
    m_HardwareLight.HandleSystemCommands(packet);
    RWS::ReadAttributes(*this, packet, kClassId, kAttributes);
}

void CSpotLight::HandleEvents(RWS::CMsg& msg) {
    CBaseBehaviour::HandleEvents(msg);
    RWS::AnswerMsg(*this, msg, kAttributes);
}

void CSpotLight::ReadAngle(const RWS::CAttributeCommand& command) {
    constexpr float kDegreesPerRadian = 57.295826f;
    m_LightAngleRad = command.GetAs_float() / kDegreesPerRadian;
    RpLightSetConeAngle(m_HardwareLight, m_LightAngleRad);
}

void CSpotLight::ReadLightVertices(const RWS::CAttributeCommand& command) {
    m_LightVertices = command.GetAs_bool();
    if (m_State) SwitchOn();
}

void CSpotLight::ReadGlow(const RWS::CAttributeCommand& command) {
    const uint32_t index = command.GetCommandId() - kFirstGlowCommand;
    StGlow& glow = m_GlowList[index / 4];
    if (index % 4 == 0) glow.Position = command.GetAs_float();
    if (index % 4 == 1) glow.frame = command.GetAs_int();
    if (index % 4 == 2) glow.Size = command.GetAs_float();
    if (index % 4 == 3) glow.Intensity = command.GetAs_float();
}

void CSpotLight::SetState(bool on) {
    if (on != m_State) on ? SwitchOn() : SwitchOff();
}

void CSpotLight::SwitchOn() {
    const RwUInt32 flags = m_HaveLightWorld ? rpLIGHTLIGHTATOMICS : rpLIGHTLIGHTATOMICS | rpLIGHTLIGHTWORLD;
    RpLightSetFlags(m_HardwareLight, s_GlobalLightingEnabled && m_LightVertices ? flags : 0);
    m_State = s_GlobalLightingEnabled || s_GlobalLightingEffectsEnabled;
}

void CSpotLight::SwitchOff() {
    RpLightSetFlags(m_HardwareLight, 0);
    m_State = false;
}

void CSpotLight::UpdateMount(RWS::CMsg& msg) {
    const auto* mount = RWS::GetPayload<const RwMatrix>(msg, "RwMatrix*");
    if (!mount) return;
    SetMatrix(mount);
    RwFrameTransform(RpLightGetFrame(m_HardwareLight), mount, rwCOMBINEREPLACE);
}

const RwMatrix& CSpotLight::GetLightMatrix() const { return *RwFrameGetMatrix(RpLightGetFrame(m_HardwareLight)); }

void CSpotLight::Poll(const RWS::MainLoop::sUpdateData&) {
    constexpr int kStep = 64, kFinest = 256;
    const CZoneManager& zones = *CZoneManager::GetInstance();
    if (!zones.GetActiveZone() || !zones.GetRenderZone()) return;
    const int wanted = std::clamp(g_ShadowBufferRez, 0, kFinest), nearest = (wanted + kStep / 2) / kStep * kStep;
    g_ShadowBufferRez = wanted < nearest ? nearest - kStep : wanted > nearest ? nearest + kStep : nearest;
    unsigned bit = 1;
    for (CSpotLight* light = s_SpotList; light; light = light->m_SpotListNext) {
        if (light->m_State) light->m_Mask = std::exchange(bit, bit << 1);
    }
    s_OverideRaster = s_PendingOverideRaster;
}
