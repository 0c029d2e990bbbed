#include "game/Objects/Effects/Instances/SFXMaterialMap.h"

#include "game/Objects/Effects/Instances/SFXManager.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/QuorveFrameWork/Entities/AttachedResources.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Core/Debug.h"
#include "game/misc/StringHash.h"

namespace SFX {

using Effects::SFXManager;

namespace {

constexpr struct {
    const char* resourceName;
    SurfaceTags::E_SurfaceType surface;
    int variant = 0;
} kSurfaceEffects[] = {
    {"Generic_Floor_Carpet.rws", SurfaceTags::E_Carpet},
    {"Generic_Floor_DirtFloor.rws", SurfaceTags::E_DirtFloor},
    {"Generic_Floor_Dust.rws", SurfaceTags::E_DirtRoad},
    {"Generic_Floor_Grass.rws", SurfaceTags::E_Grass},
    {"Generic_Floor_Gravel.rws", SurfaceTags::E_Gravel},
    {"Generic_Floor_Laminate.rws", SurfaceTags::E_Laminate},
    {"Generic_Floor_Stillmarsh.rws", SurfaceTags::E_Stillmarsh},
    {"Generic_Floor_Mesh.rws", SurfaceTags::E_Mesh},
    {"Generic_Floor_Metal.rws", SurfaceTags::E_Metal},
    {"Generic_Floor_MetalRusty1.rws", SurfaceTags::E_MetalRust1},
    {"Generic_Floor_MetalRusty2.rws", SurfaceTags::E_MetalRust2},
    {"Generic_Floor_Squelchy.rws", SurfaceTags::E_Squelchy},
    {"Generic_Floor_Stone.rws", SurfaceTags::E_Stone},
    {"Generic_Floor_Tarmac.rws", SurfaceTags::E_Tarmac},
    {"Generic_Floor_Tile.rws", SurfaceTags::E_Tile},
    {"Generic_Floor_Water.rws", SurfaceTags::E_Water},
    {"Generic_Foot_Splash.rws", SurfaceTags::E_Water},
    {"Generic_Foot_Splash_rings.rws", SurfaceTags::E_Water, 1},
    {"Generic_Floor_Wood.rws", SurfaceTags::E_Wood},
};

}  // namespace

const RWS::ClassId SFXMaterialMap::pSFXMaterialMapClassID =
    RWS::CClassFactory::Registrar<SFXMaterialMap>("SFXMaterialMap");
SFXMaterialMap* SFXMaterialMap::ms_pInstance = nullptr;

SFXMaterialMap* SFXMaterialMap::Instance() {
    RWS_ASSERT(ms_pInstance, "SFX::MaterialMap::Instance - Instance does not exist");
    return ms_pInstance;
}

SFXMaterialMap::SFXMaterialMap() {
    RWS_ASSERT(!ms_pInstance, "SFX::MaterialMap::MaterialMap - Instance already created (2 behaviours present)");
    ms_pInstance = this;
}

SFXMaterialMap::~SFXMaterialMap() {
    for (const SFXData& slot : mSFXData) {
        if (slot.mInstance) SFXManager::Instance()->DisconnectSFXInstance(slot.mInstance);
    }
    if (ms_pInstance == this) ms_pInstance = nullptr;
}

void SFXMaterialMap::HandleAttributes(const RWS::CAttributePacket& packet) {
    CBaseBehaviour::HandleAttributes(packet);
    RWS::ForAllResources(packet, [this](const RWS::CResource& resource) {
        int family, variant;
        if (!GetSFXIndex(resource.GetName(), family, variant)) return;
        const Effects::SFX_add_info* info = SFXManager::Instance()->AddSFX(&resource.GetId(), "", nullptr, 1);
        if (info->m_num_animations_in_resource > 0) mSFXType[family][variant] = info->m_resource_animation[0].m_type;
    });
}

bool SFXMaterialMap::GetSFXIndex(const char* resourceName, int& family, int& variant) {
    for (const auto& effect : kSurfaceEffects) {
        if (!resourceName || !UTILS::StringsEqualCI(resourceName, effect.resourceName)) continue;
        family = SurfaceTags::GetFamily(effect.surface);
        variant = effect.variant;
        return true;
    }
    return false;
}

Effects::SFX_type* SFXMaterialMap::FindType(SurfaceTags::E_SurfaceType surface, int variant) const {
    const bool known = surface >= 0 && surface < SurfaceTags::E_NumTypes && variant >= 0 && variant < kNumVariants;
    return known ? mSFXType[SurfaceTags::GetFamily(surface)][variant] : nullptr;
}

int SFXMaterialMap::GetSFXCountOfType(SurfaceTags::E_SurfaceType surface, int variant) const {
    int count = 0;
    for (const SFXData& slot : mSFXData)
        count += slot.mInstance && slot.mInstance->GetType() == FindType(surface, variant);
    return count;
}

void SFXMaterialMap::PlayFootStepSFX(const RwV3d& position, SurfaceTags::E_SurfaceType surface, int variant,
                                     int maxCount) {
    Effects::SFX_type* type = FindType(surface, variant);
    SFXData& slot = mSFXData[smNextSFXIndex];
    if (!type || slot.mInstance || GetSFXCountOfType(surface, variant) >= maxCount) return;
    slot.mPos = position;
    const Effects::SFX_instance_callbacks callbacks{
        .m_get_base_matrix_CB = GetBaseSFXMatrix, .m_InstanceDestroy_CB = InstanceDestroyCB, .m_data = &slot};
    CZone* zone = CZoneManager::GetInstance()->GetActiveZone();
    const auto* made = SFXManager::Instance()->CreateSFX(type, zone, callbacks, 0, false, nullptr);
    if (made->m_num_handles > 0) slot.mInstance = made->m_handles[0];
    smNextSFXIndex = (smNextSFXIndex + 1) % kNumSlots;
}

void SFXMaterialMap::GetBaseSFXMatrix(RwMatrix* matrix, void* slot) {
    *matrix = {.pos = static_cast<SFXData*>(slot)->mPos};
}
void SFXMaterialMap::InstanceDestroyCB(Effects::SFX_instance*, void* slot) {
    static_cast<SFXData*>(slot)->mInstance = nullptr;
}

}  // namespace SFX
