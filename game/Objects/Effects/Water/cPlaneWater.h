// A level rectangle of water at the top of the entity's box, along the world's x and z.
//
// It is opaque: an eighth of its texture and the tinted mirror image of the sky dome, mixed with a copy of what lies
// behind it. The scenery isn't mirrored. The sky is mirrored once a picture, in the plane of the newest water.
#pragma once

#include "game/Objects/Effects/Water/NamedTexture.h"
#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

struct RwCamera;
namespace RWS::MainLoop {
struct sUpdateData;
}

class cPlaneWater : public RWS::Entity<cPlaneWater, CBaseBehaviour> {
public:
    static bool IsAnyActive(const CZone* zone);
    static void Reflect(RwMatrixTag* matrix);  // without any water it stays
    // All that are active in the zone; with `overridden` in the given look instead of their own.
    static void Render(CZone* zone, bool overridden, float transparency, float red, float green, float blue);
    // A window around where the current camera looks, in a texture of the whole sky.
    static void CalculateReflUV(RwV2d (&corners)[4], float halfU, float halfV);

    explicit cPlaneWater(const RWS::CAttributePacket& packet);
    ~cPlaneWater() override;
    void PostCreate(const RWS::CAttributePacket* packet) override;
    void HandleEvents(RWS::CMsg& msg) override;

    void Update(const RWS::MainLoop::sUpdateData& frame);
    void UpdateCameraEvents(const RwCamera* camera);

private:
    struct Look {
        float m_transparency = 0, m_colourR = 0, m_colourG = 0, m_colourB = 1;
    };

    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<cPlaneWater> kAttributes;
    static inline std::vector<cPlaneWater*> s_List;  // the first one mirrors

    bool IsActiveIn(const CZone* zone) const { return m_Active && GetZone() == zone; }
    void On() { m_Active = true; }
    void Off() { m_Active = false; }
    void Elevate();
    void Render(const Look& look) const;
    void SetStages(const Look& look) const;

    // The base; what bends sky and scene; one that is only kept in memory; what bends the base.
    NamedTexture m_STexture, m_DTexture, m_PTexture, m_TTexture;
    Look m_look;
    float m_Map_Base = 0.075f, m_Map_Detile = 0.04f;  // repeats a metre
    int m_DetileMagnitude = 2;                        // a power of two
    // In so many thirtieths of a second the base moves by so many repeats.
    int m_ShiftTex_Frames = 60, m_ShiftTex_UCount = 26, m_ShiftTex_VCount = 37;
    float m_TexOffsetU = 0, m_TexOffsetV = 0, m_DTileCycle = 0;
    RwV2d m_waterHalfSize;
    float mElevationValue = 0;
    bool m_Active = true, m_Camera_Underwater = false;
    RWS::CEventId m_Msg_On, m_Msg_Off, mElevateMsg, m_Trigger_Cam_Under, m_Trigger_Cam_Over;
};
