#include "game/Objects/Weapons/CProjectileWeaponType.h"

#include "game/Objects/Effects/Instances/SFXManager.h"
#include "game/QuorveFrameWork/Entities/AttachedResources.h"
#include "game/misc/StringHash.h"

namespace Weapons {

static void TakeEffectIfNamed(Effects::SFX_type*& handle, const std::string& name, const RWS::CResource& resource) {
    if (handle || !UTILS::StringsEqualCI(name.c_str(), resource.GetName()) || !Effects::SFXManager::Exists()) return;
    handle = Effects::SFXManager::Instance()->AddSFX(&resource.GetId())->m_resource_animation[0].m_type;
}

void CProjectileWeaponType::FindEffects(const RWS::CAttributePacket& packet) {
    RWS::ForAllResources(packet, [this](const RWS::CResource& resource) {
        TakeEffectIfNamed(mExplodeHandle, mExplodeSFXName, resource);
        TakeEffectIfNamed(mSfxHandle, mProjSFXName, resource);
    });
}

}  // namespace Weapons
