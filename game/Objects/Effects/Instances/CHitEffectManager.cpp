/*
 * Registers the resources attached to the manager as effects and keeps each one's first type under
 * its resource name. The static lookups search the list of the current manager, and a lookup by
 * kind goes through the table of file names first.
 */
#include "game/Objects/Effects/Instances/CHitEffectManager.h"

#include <cstring>

#include "game/Objects/Effects/Instances/SFXManager.h"
#include "game/QuorveFrameWork/Entities/AttachedResources.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Core/Debug.h"
#include "game/System/Core/DebugChannels.h"

const RWS::ClassId CHitEffectManager::kClassId = RWS::CClassFactory::Registrar<CHitEffectManager>("CHitEffectManager");
CHitEffectManager* CHitEffectManager::sCurrentManager = nullptr;

// A new kind needs its name here: an entry left out would be null, and strcmp can't take that.
static constexpr const char* sc_hitFxFilenames[CHitEffectManager::EffectType_MAX] = {"Generic_Hit_SFX.rws"};

CHitEffectManager::~CHitEffectManager() {
    // An older manager that dies must not unseat a newer one.
    if (sCurrentManager == this) sCurrentManager = nullptr;
}

void CHitEffectManager::HandleAttributes(const RWS::CAttributePacket& packet) {
    CBaseBehaviour::HandleAttributes(packet);
    RWS::ForAllResources(packet, [this](const RWS::CResource& resource) {
        const Effects::SFX_add_info* info = Effects::SFXManager::Instance()->AddSFX(&resource.GetId());
        // A resource without animations has no first type to keep, so it is skipped.
        if (info->m_num_animations_in_resource == 0) return;
        Effects::SFX_type* type = info->m_resource_animation[0].m_type;
        // The kind matters for the debug output alone; resources with other names are listed too
        // and can be found by name.
        if (const eEffectType kind = GetEffectTypeFromString(info->name); kind != EffectType_Invalid) {
            DBG_SECTION(DCS_RESOURCE, "Found hit effect \"%s\" type=%d  effecttype=%d.", info->name, kind,
                        static_cast<int>(reinterpret_cast<uintptr_t>(type)));
        }
        // Inserted in front, so of two resources with the same name the one attached later is
        // found.
        m_effectTypesList.insert(m_effectTypesList.begin(), {type, info->name});
    });
}

Effects::SFX_type* CHitEffectManager::GetEffectHandle(const char* name) {
    if (!sCurrentManager || !name) return nullptr;
    for (const StEffectType& effect : sCurrentManager->m_effectTypesList) {
        if (effect.m_name == name) return effect.m_effectTypeHandle;
    }
    return nullptr;
}

Effects::SFX_type* CHitEffectManager::GetEffectHandle(eEffectType kind) {
    Effects::SFX_type* type = GetEffectHandle(GetEffectStringFromType(kind));
    // Without a manager the result is null as well, but there is no warning.
    if (!type && sCurrentManager) RWS_WARNING("Trying to use missing effect type " << GetEffectStringFromType(kind));
    return type;
}

CHitEffectManager::eEffectType CHitEffectManager::GetEffectTypeFromString(const char* name) {
    for (int kind = 0; name && kind < EffectType_MAX; ++kind) {
        if (std::strcmp(name, sc_hitFxFilenames[kind]) == 0) return static_cast<eEffectType>(kind);
    }
    return EffectType_Invalid;
}

const char* CHitEffectManager::GetEffectStringFromType(eEffectType kind) {
    // The range check also covers EffectType_Invalid, which is -1 and would index before the
    // table.
    return kind >= 0 && kind < EffectType_MAX ? sc_hitFxFilenames[kind] : "";
}
