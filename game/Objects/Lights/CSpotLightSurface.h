// A model that is seen only by the pictures which spot lights project on it: on this graphics chip, never.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"
#include "game/System/Graphics/ICustomRenderer.h"

struct RpClump;

class CSpotLightSurface : public RWS::Entity<CSpotLightSurface, CBaseBehaviour>, public ICustomRenderer {
public:
    static void GetSurfaceMatrix(RwMatrixTag* matrix);  // of the first one made; the identity without it
    static int MaskReflection() { return 0; }
    static void ReflectRenderClumpAtomics(RpAtomic* atomic);

    explicit CSpotLightSurface(const RWS::CAttributePacket& packet);
    ~CSpotLightSurface() override;
    void PostCreate(const RWS::CAttributePacket* packet) override;
    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    void CustomRender(RwCamera*, RpAtomic*) override {}

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CSpotLightSurface> kAttributes;
    void SetRenderer(ICustomRenderer* renderer);

    static inline CSpotLightSurface* s_Current = nullptr;
    RpClump* m_Clump;  // the resource's own
    float m_Intensity = 0;
};
