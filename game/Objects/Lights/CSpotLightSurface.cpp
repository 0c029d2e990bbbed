#include "game/Objects/Lights/CSpotLightSurface.h"

#include "game/Objects/Lights/LightParts.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/QuorveFrameWork/Resources/CResourceHandler.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Atomic.h"
#include "libs/Quorve/Graphics/bravelplatform.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/world/RpClump.h"
#include "platform/rw/world/RpWorld.h"

const RWS::ClassId CSpotLightSurface::kClassId = RWS::CClassFactory::Registrar<CSpotLightSurface>("CSpotLightSurface");

const RWS::AttributeTable<CSpotLightSurface> CSpotLightSurface::kAttributes = {
    {0, &CSpotLightSurface::m_Intensity},
};

CSpotLightSurface::CSpotLightSurface(const RWS::CAttributePacket& packet)
    : m_Clump(RWS::CResourceHandler::CreateClumpFromResourceWithoutCheckNoClone(packet, this)) {
    SetRenderer(this);
    if (!s_Current) s_Current = this;
}

CSpotLightSurface::~CSpotLightSurface() {
    SetRenderer(nullptr);
    if (m_Clump && RpClumpGetWorld(m_Clump)) RpWorldRemoveClump(RpClumpGetWorld(m_Clump), m_Clump);
    if (s_Current == this) s_Current = nullptr;
}

void CSpotLightSurface::SetRenderer(ICustomRenderer* renderer) {
    if (!m_Clump) return;
    for (RpAtomic* atomic : m_Clump->atomics) BravelT1SetCRenderCB(atomic, renderer);
}

void CSpotLightSurface::PostCreate(const RWS::CAttributePacket* packet) {
    CBaseBehaviour::PostCreate(packet);
    RpWorld* world = Lights::GetActiveWorld();
    if (world && m_Clump && !RpClumpGetWorld(m_Clump)) RpWorldAddClump(world, m_Clump);
}

void CSpotLightSurface::HandleAttributes(const RWS::CAttributePacket& packet) {
    Entity::HandleAttributes(packet);
    if (m_Clump) RwFrameTransform(RpClumpGetFrame(m_Clump), GetMatrix(), rwCOMBINEREPLACE);
}

void CSpotLightSurface::GetSurfaceMatrix(RwMatrix* matrix) {
    *matrix = s_Current ? *s_Current->GetMatrix() : RwMatrix();
}

void CSpotLightSurface::ReflectRenderClumpAtomics(RpAtomic* atomic) { RwBravelAtomicRender(atomic, 0); }
