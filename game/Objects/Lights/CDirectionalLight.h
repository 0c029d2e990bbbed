// The sun of a zone: it lights from one direction, and what it shines on throws shadows.
//
// Before each picture it draws two maps of what it sees, a fine one near the viewer and a coarse one beyond. They hold
// no depth but the value of a ramp that falls along the light's way through the player's view; whoever has a lower
// value than the map lies in shadow. All lights share the two maps, so the one drawn last counts. Main thread only.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"
#include "game/System/Types/EngineLight.h"
#include "platform/rw/math/RwMatrix.h"

struct RwCamera;
struct RwTexture;
namespace RWS::MainLoop {
struct sUpdateData;
}

class CDirectionalLight : public CBaseBehaviour {
public:
    static inline bool s_Config_ShadowEnable = true, s_Config_WorldShadowing = true;
    static inline bool s_Config_StableProjection = true;   // the maps move by whole texels
    static inline bool s_Config_EnableMatDisable = true;   // foliage receives no shadows
    static inline bool s_Config_NegativeLighting = false;  // shadows take the light away from all the others
    // Metres: the slices of the view that the maps cover, and how far before and behind them casters may stand.
    static inline float s_Config_NearField_HighRes = 2, s_Config_FarField_HighRes = 11;
    static inline float s_Config_NearField_LowRes = 10.8f, s_Config_FarField_LowRes = 35;
    static inline float s_Config_DepthField_NearPad = 15, s_Config_DepthField_FarPad = 50;
    static inline float s_Config_RampBiasOffset = 5;  // centimetres

    static void Init();
    static void FreeShadowMap();
    // Between the cameras' update and the scene; it draws in the frame buffer.
    static void Poll(const RWS::MainLoop::sUpdateData& frame);
    static CDirectionalLight* GetCurrent() { return s_CurrentShadowMapLight; }
    static void DebugRenderAllShadowMapsToFrameBuffer();

    CDirectionalLight();
    ~CDirectionalLight() override;
    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    void SetDirection(const RwV3d& direction);

    // What is drawn between the two receives shadows.
    void ShadowSceneInit();
    void ShadowSceneDeInit();

private:
    static constexpr int s_shadowMapWidth = 512, s_shadowMapHeight = 512;
    static constexpr float s_debugQuadWidth = 200, s_debugQuadHeight = 200;
    static constexpr int kRampSteps = 256;

    struct Slice {
        RwV3d corners[8];  // round the near end, then round the far one
    };

    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CDirectionalLight> kAttributes;
    void ReadColor(const RWS::CAttributeCommand& command);

    static void AddDebugEntries();
    static void InitShadowMap();
    void InitInWorld();
    void ProcessLightMatrix();

    void UpdateShadowMap(RwCamera* viewer);
    void CalculateRampBasis(RwCamera* viewer);
    void CalculateProjectionBasis(RwMatrix& basis) const;
    static Slice GetSlice(RwCamera* viewer, float near, float far);
    void FitCamera(const Slice& slice, float& scale);
    void RenderToShadowMap(bool clearFirst, const Slice& slice, float& scale, RwTexture* map, RwMatrix& basis);
    void RenderCasters(const Slice& slice);

    static inline CDirectionalLight *s_firstLight = nullptr, *s_CurrentShadowMapLight = nullptr;
    static inline RwTexture *s_shadowMap1Texture = nullptr, *s_shadowMap2Texture = nullptr;
    static inline RwTexture* s_shadowRampTexture = nullptr;
    static inline bool s_debugRenderShadowMap = false, s_debugRenderFrustum = false;
    static inline bool s_debugShowRamp = false, s_debugAnimateDirection = false;

    Light::CSmartPtr m_light;
    RwCamera* m_camera;  // looks along the light, in its world
    RwV3d m_lightDirection;
    RwMatrix m_RampBasis, m_ProjectionBasis1, m_ProjectionBasis2;  // from the world to texture coordinates
    float m_ScaleProj1 = 1, m_ScaleProj2 = 1;                      // half of what each map covers, in metres
    CDirectionalLight* m_nextLight;
};
