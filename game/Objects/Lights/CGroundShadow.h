// The shadow that goes with a moving model: a soft blot on the ground below it and, if its packet attaches a second
// model, that one as its caster in the shadow maps.
//
// Its owner calls Update in each frame and RenderShadowAtomic for the blot. His clump must outlive it. The game
// makes none. Main thread only.
#pragma once

#include "platform/rw/math/RwMatrix.h"

struct RpClump;
struct RwTexture;
class CZone;
namespace RWS {
class CAttributePacket;
}

class CGroundShadow {
public:
    static inline float s_GlobalIntensity = 0.125f;
    static inline bool s_ShadowAAMode = true;  // the blot's layers lie a little apart

    static void Init();
    // Somewhere on the ground near one of the first sixteen, and how many those are. False when there is none.
    static bool GetSplashLocation(RwV3d* point, int* count);

    CGroundShadow(const RWS::CAttributePacket& packet, RpClump* owner);
    ~CGroundShadow();
    CGroundShadow(const CGroundShadow&) = delete;
    CGroundShadow& operator=(const CGroundShadow&) = delete;

    void Update(float seconds, const RwMatrix* owner);
    void RenderShadowAtomic() const;

    // These concern the caster.
    void ZoneEnter(CZone* zone);
    void ZoneExit(CZone* zone);
    void Visible(bool visible);
    void ShadowWorldDisable() { Visible(false); }
    void SetRenderClump(RpClump* owner) { m_ParentClump = owner; }

    void SetExtents(float at, float right);  // half the blot's length and width
    void SetIntensity(float intensity) { m_Intensity = intensity < 1 ? intensity : 1; }

private:
    static inline CGroundShadow* sShadowList = nullptr;

    CGroundShadow* m_Next;
    RpClump* m_ParentClump;
    RpClump* m_Clump_ShadowMesh = nullptr;  // owned
    RwTexture* m_ProjectedShadowTexture;    // owned
    RwV3d m_PlaneNormal{0, 1, 0};           // the ground: normal . point + D = 0
    float m_PlaneD = 0;
    RwMatrix m_Matrix_Shadow;
    float m_Scale_At = 0.5f, m_Scale_Right = 0.5f, m_Intensity = 1;
};
