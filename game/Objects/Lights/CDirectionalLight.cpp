/*
 * Keeps directional lights in a chain from s_firstLight, each with a parallel camera that looks
 * along it, and applies their shadow maps to the scene. Constructing a light chains it and puts
 * light and camera into the active world. Poll then has each light in a world update the maps for
 * the viewer's camera. ShadowSceneInit binds the shared textures together with this light's own
 * bases, and ShadowSceneDeInit undoes that after the receivers are drawn.
 */
#include "game/Objects/Lights/CDirectionalLight.h"

#include <strings.h>

#include <cmath>

#include "game/Objects/Lights/LightParts.h"
#include "game/Objects/Lights/ShadowStages.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/misc/Chain.h"
#include "libs/Quorve/Graphics/bravelplatform.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/materials/RpMultiTexture.h"
#include "platform/rw/math/RwRGBA.h"
#include "platform/rw/math/RwV3d.h"
#include "platform/rw/world/RpLight.h"
#include "platform/rw/world/RpWorld.h"

const RWS::ClassId CDirectionalLight::kClassId = RWS::CClassFactory::Registrar<CDirectionalLight>("CDirectionalLight");

const RWS::AttributeTable<CDirectionalLight> CDirectionalLight::kAttributes = {
    {0, &CDirectionalLight::ReadColor},
};

void CDirectionalLight::Init() {
    AddDebugEntries();
    InitShadowMap();
}

void CDirectionalLight::AddDebugEntries() {
    using namespace RWS::DebugMenu;
    CEntry* lighting = Add("Lighting", Add("Graphics"));
    CEntry* projection = Add("Projection", lighting);
    Add("High Res Near", s_Config_NearField_HighRes, projection);
    Add("High Res Far", s_Config_FarField_HighRes, projection);
    Add("Low Res Near", s_Config_NearField_LowRes, projection);
    Add("Low Res Far", s_Config_FarField_LowRes, projection);
    Add("Depth Pad Near", s_Config_DepthField_NearPad, projection);
    Add("Depth Pad Far", s_Config_DepthField_FarPad, projection);
    CEntry* options = Add("Debug Options", lighting);
    Add("Show Shadow Maps", s_debugRenderShadowMap, options);
    Add("Show Ramp", s_debugShowRamp, options);
    Add("Animate Direction", s_debugAnimateDirection, options);
    Add("Show Shadow Light Frustum", s_debugRenderFrustum, options);
    CEntry* configuration = Add("Configuration", lighting);
    Add("Enable Shadows", s_Config_ShadowEnable, configuration);
    Add("World Shadowing", s_Config_WorldShadowing, configuration);
    Add("Negative Lighting", s_Config_NegativeLighting, configuration);
    Add("Stabalise Lighting", s_Config_StableProjection, configuration);
    Add("Ramp Bias Offset (cm)", s_Config_RampBiasOffset, configuration);
    Add("Enable Material Light Disabling", s_Config_EnableMatDisable, configuration);
}

// The new light goes to the head of the chain, so the newest comes first. m_light must exist
// before ProcessLightMatrix, which works on its frame.
CDirectionalLight::CDirectionalLight() : m_camera(Lights::CreateCamera(rwPARALLEL)), m_nextLight(s_firstLight) {
    s_firstLight = this;
    m_light = Lights::CreateLight(rpLIGHTDIRECTIONAL);
    ProcessLightMatrix();
    InitInWorld();
}

CDirectionalLight::~CDirectionalLight() {
    // GetCurrent hands this pointer out, so it must not outlive the light.
    if (s_CurrentShadowMapLight == this) s_CurrentShadowMapLight = nullptr;
    Lights::DestroyCamera(m_camera);
    Unchain(s_firstLight, this, &CDirectionalLight::m_nextLight);
}

void CDirectionalLight::InitInWorld() {
    RpWorld* world = Lights::GetActiveWorld();
    // Without an active world neither light nor camera is added, and Poll passes over a light
    // whose camera has no world.
    if (!world) return;
    RpWorldAddCamera(world, m_camera);
    RpWorldAddLight(world, m_light);
    // Marks the foliage materials that the world holds at this moment; the effect's name is
    // compared without regard to case.
    for (const RpMaterial* material : world->materials) {
        RpMultiTexture* effect = RpMaterialGetMultiTexture(material);
        if (effect && strcasecmp(effect->effect.c_str(), "Effect_T_Foliage.mte") == 0) {
            *RpGameCubeMTEffectGetConfig(effect) |= rpMTEFFECTNOSHADOWS;
        }
    }
}

void CDirectionalLight::HandleAttributes(const RWS::CAttributePacket& packet) {
    CBaseBehaviour::HandleAttributes(packet);
    m_light.HandleSystemCommands(packet);
    // The system commands come first, so that m_lightDirection follows whatever they did to the
    // light's frame.
    ProcessLightMatrix();
    RWS::ReadAttributes(*this, packet, kClassId, kAttributes);
}

void CDirectionalLight::ReadColor(const RWS::CAttributeCommand& command) {
    if (const RwRGBA* color = command.GetAs_RwRGBA()) {
        const RwRGBAReal real = RwRGBARealFromRwRGBA(*color);
        RpLightSetColor(m_light, &real);
    }
}

void CDirectionalLight::SetDirection(const RwV3d& direction) {
    // Only the at axis is replaced; the up axis from before goes to AimFrame along with it.
    RwFrameGetMatrix(RpLightGetFrame(m_light))->at = direction;
    ProcessLightMatrix();
}

void CDirectionalLight::ProcessLightMatrix() {
    RwFrame* frame = RpLightGetFrame(m_light);
    const RwMatrix& matrix = *RwFrameGetMatrix(frame);
    Lights::AimFrame(frame, matrix.at, matrix.up);
    // matrix refers to the frame's own matrix, so this takes the axis as AimFrame left it.
    // SetDirection and HandleAttributes come through here to keep the copy current.
    m_lightDirection = matrix.at;
}

void CDirectionalLight::Poll(const RWS::MainLoop::sUpdateData& frame) {
    // Stands before the shadow test, so the newest light turns even with shadows off. It circles
    // at one radian a second, always twice as far down as sideways: at angle 0 the direction is
    // (0, -2, 1).
    if (s_debugAnimateDirection && s_firstLight) {
        static float s_angle = 0;
        s_angle += frame.FrameTick;
        s_firstLight->SetDirection({std::sin(s_angle), -2, std::cos(s_angle)});
    }
    if (!s_Config_ShadowEnable || !CZoneManager::GetInstance()->GetRenderZone() || !frame.Camera) return;
    // The chain runs from the newest light to the oldest, so among lights in a world the oldest
    // updates the shared maps last.
    for (CDirectionalLight* light = s_firstLight; light; light = light->m_nextLight) {
        if (light->m_camera->world) light->UpdateShadowMap(frame.Camera);
    }
}

void CDirectionalLight::ShadowSceneInit() {
    // Even with shadows off the stages are ended, so that none set up earlier stay active.
    if (!s_Config_ShadowEnable) return ShadowStages::End();
    RwBravelSetTexture(s_shadowMap2Texture, ShadowStages::kFarMap);
    RwBravelSetTexture(s_shadowMap1Texture, ShadowStages::kNearMap);
    RwBravelSetTexture(s_shadowRampTexture, ShadowStages::kRampMap);
    // The ramp display goes before negative lighting when both are switched on. The first map
    // belongs to m_ProjectionBasis1 and the second to m_ProjectionBasis2; swapping one without the
    // other would look up the wrong slice.
    const auto look = s_debugShowRamp             ? ShadowStages::kShowRamp
                      : s_Config_NegativeLighting ? ShadowStages::kNegative
                                                  : ShadowStages::kMasked;
    ShadowStages::BeginReceivers(look, m_RampBasis, m_ProjectionBasis1, m_ProjectionBasis2);
    RwBravelLightSetFlags(m_light, RwBravelLightGetFlags(m_light) | rwBRAVELLIGHTSECONDCOLOR);
}

void CDirectionalLight::ShadowSceneDeInit() {
    ShadowStages::End();
    // Clears just the one bit and leaves the light's other flags. That also holds when
    // ShadowSceneInit returned early and never set it.
    RwBravelLightSetFlags(m_light, RwBravelLightGetFlags(m_light) & ~RwUInt32{rwBRAVELLIGHTSECONDCOLOR});
}
