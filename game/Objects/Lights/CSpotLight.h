// A cone of light that can ride on another entity, with a beam to be seen and a flare at its source.
//
// None can be switched on until EnableGlobalLights allows it, which the game never does. Main thread only.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"
#include "game/System/Graphics/ICustomRenderer.h"
#include "game/System/Types/EngineLight.h"
#include "platform/rw/math/RwMatrix.h"

struct RwRaster;
namespace RWS::MainLoop {
struct sUpdateData;
}

class CSpotLight : public CBaseBehaviour, public ICustomRenderer {
public:
    // With effects alone they are seen, but light nothing.
    static void EnableGlobalLights(bool lighting, bool effects);
    static CSpotLight* GetLight();  // the first that is on, or null

    // Inside a camera's update.
    static void WorldRenderHalos(const RWS::MainLoop::sUpdateData& frame);
    static void WorldRenderSpots();     // this chip projects no pictures; leaves the usual blending set
    static void WorldComputeShadows();  // the volumes of those that are on; the last one's remains
    static void MaskVolume();           // adds white where that volume lies before the scene

    // What a pass with shadow buffers has to know. This graphics chip has none.
    static inline int g_ShadowBufferRez = 128;  // nudged, it goes on to the next multiple of 64
    static void Poll(const RWS::MainLoop::sUpdateData& frame);
    static void SetRenderTargetSize(float x, float y) { s_RenderTargetSizeX = x, s_RenderTargetSizeY = y; }
    static void SetOverideRaster(RwRaster* raster) { s_PendingOverideRaster = raster; }

    CSpotLight();
    ~CSpotLight() override;
    void PostCreate(const RWS::CAttributePacket* packet) override;
    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    void HandleEvents(RWS::CMsg& msg) override;
    void CustomRender(RwCamera* camera, RpAtomic* atomic) override;

    bool GetState() const { return m_State; }
    void SetState(bool on);
    const RwMatrix& GetLightMatrix() const;

private:
    struct StGlow {
        float Position = 0;
        int frame = 0;
        float Size = 0, Intensity = 0;
    };

    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CSpotLight> kAttributes;
    void ReadAngle(const RWS::CAttributeCommand& command);
    void ReadLightVertices(const RWS::CAttributeCommand& command);
    void ReadGlow(const RWS::CAttributeCommand& command);

    void SwitchOn();
    void SwitchOff();
    void HearOn() { SetState(true); }
    void Toggle() { SetState(!m_State); }
    void UpdateMount(RWS::CMsg& msg);

    void DrawFan(const RwMatrix& place, int shade) const;
    void HaloICheck(RwCamera* camera);
    void ComputeVolume() const;

    static inline CSpotLight* s_SpotList = nullptr;
    static inline bool s_GlobalLightingEnabled = false, s_GlobalLightingEffectsEnabled = false;
    static inline RwRaster *s_PendingOverideRaster = nullptr, *s_OverideRaster = nullptr;
    static inline float s_RenderTargetSizeX = 640, s_RenderTargetSizeY = 480;

    CSpotLight* m_SpotListNext;
    Light::CSmartPtr m_HardwareLight;
    RpAtomic* m_Atomic = nullptr;  // owned; it has no geometry, and brings the beam into the alpha pass
    RWS::CEventId m_Msg_UpdateMount, m_Msg_On, m_Msg_Off, m_Msg_Toggle;
    bool m_State = false, m_LightVertices = false, m_HaveLightWorld;
    unsigned m_Mask = 0;  // a bit of its own among those that are on

    float m_LightAngleRad = 0.7853981f;  // from the axis to the edge
    float m_BeamSize = 1;                // the length of the beam's side
    float m_StartRadius = 0;             // of the cone at the lamp: its apex lies behind that
    float m_BaseHaloIntensity = 0;
    StGlow m_GlowList[8];
    const char *m_BeamTexture_Name = nullptr, *m_FlareTexture_Name = nullptr;
    RwRaster *m_BeamTexture_Raster = nullptr, *m_FlareTexture_Raster = nullptr;
};

RwInt32 CSpotLight_AtomicDepthCB(RpAtomic* atomic);  // a filter for passes: all are drawn past their callbacks
void RwBravelSetupThroughMode();                     // leaves the chip as immediate drawing sets it up
