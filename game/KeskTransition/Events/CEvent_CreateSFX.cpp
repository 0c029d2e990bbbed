#include "game/KeskTransition/Events/CEvent_CreateSFX.h"

#include "game/KeskTransition/Workspace/PropertyTable.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Effects/Instances/SFXManager.h"
#include "game/QuorveFrameWork/Entities/AttachedResources.h"
#include "game/System/Core/Debug.h"

namespace StateTransition {

void CEvent_CreateSFX::Read(const KeskPropertyGroup& group, CStateMachine* machine,
                            const RWS::CAttributePacket& packet) {
    CSMEvent::Read(group, machine);
    FindResource(packet);
}

bool CEvent_CreateSFX::ReadSettings(const KeskPropertyGroup& group) {
    return ReadProperties(group, {{"SFX Name", m_SFXName}, {"Attach", m_bAttach}});
}

void CEvent_CreateSFX::FindResource(const RWS::CAttributePacket& packet) {
    if (!m_SFXName || !*m_SFXName) return;
    RWS::ForAllResources(packet, [this](const RWS::CResource& resource) {
        if (m_SFXTypeHandle || !UTILS::StringsEqualCI(resource.GetName(), m_SFXName)) return;
        const Effects::SFX_add_info* types = Effects::SFXManager::Instance()->AddSFX(&resource.GetId());
        if (types->m_num_animations_in_resource > 0) m_SFXTypeHandle = types->m_resource_animation[0].m_type;
    });
}

void CEvent_CreateSFX::Fire() {
    CSMEvent::Fire();
    if (!m_SFXTypeHandle || !GetOwner()) return;
    if (m_bAttach) {
        GetOwner()->CreateSFX(m_SFXTypeHandle, Effects::SFXFLAG_HIT, nullptr);
    } else {
        LeaveEffectAt(*GetOwner());
    }
}

void CEvent_CreateSFX::LeaveEffectAt(Characters::CCharacterBehaviour& owner) const {
    Effects::SFXManager& effects = *Effects::SFXManager::Instance();

    Effects::SFX_instance_callbacks callbacks;
    owner.GetEffectsCallbacks(callbacks);
    callbacks.m_get_base_matrix_CB = nullptr;
    callbacks.m_get_matrix_by_tag_CB = nullptr;
    NVec3 forward = owner.GetAt();
    forward.Normalize();
    const RwV3d position = owner.GetNVecPos(), direction = forward;
    const auto* made = effects.CreateHitEffect(m_SFXTypeHandle, owner.GetZone(), callbacks, &position, &direction);
    if (made->m_num_handles == 0) return;
    effects.SetInstanceAttachType(made->m_handles[0], Effects::ATTACHTYPE_HIT);
    effects.DisconnectSFXInstance(made->m_handles[0]);
}

}  // namespace StateTransition
