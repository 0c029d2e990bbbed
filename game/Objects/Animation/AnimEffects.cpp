// CAnimBehaviour: the effects that belong to it and to its animations.
#include <algorithm>
#include <cstring>
#include <span>

#include "game/Objects/Animation/CallbackRegister.h"
#include "game/Objects/Effects/Instances/CHitEffectManager.h"
#include "game/Objects/Effects/Instances/SFXManager.h"
#include "game/System/Core/Debug.h"
#include "game/System/Core/DebugChannels.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Clump.h"
#include "platform/rw/anim/RtAnim.h"

namespace Animation {

using Effects::SFX_instance;
using Effects::SFX_type;
using Effects::SFXManager;

namespace {

CAnimBehaviour* OwnerInCallback(void* data) {
    CAnimBehaviour* owner = FindAnimBehaviour(data);
    if (!owner) RWS_WARNING("Attempt to use unregistered anim behaviour in sfx callback");
    return owner;
}

void GetBaseMatrix(RwMatrix* matrix, void* data) {
    if (const CAnimBehaviour* owner = OwnerInCallback(data)) owner->GetMatrix(matrix);
}

void GetMatrixByTag(uint32_t tag, RwMatrix* matrix, void* data) {
    const CAnimBehaviour* owner = OwnerInCallback(data);
    if (owner && !owner->GetBoneMatrix(owner->GetBoneReference(tag), *matrix)) RwMatrixSetIdentity(matrix);
}

void GetTimeModifier(float& modifier, void* data) {
    if (const CAnimBehaviour* owner = OwnerInCallback(data)) modifier = owner->GetAnimTimeModifier();
}

void InstanceDestroy(SFX_instance* instance, void* data) {
    if (CAnimBehaviour* owner = OwnerInCallback(data)) owner->RemoveSFXInstance(instance);
}

void InstanceDestroyConstant(SFX_instance* instance, void* data) {
    if (CAnimBehaviour* owner = OwnerInCallback(data)) owner->RemoveConstantSFXInstance(instance);
}

void GetSFXAttatchType(Effects::E_SFX_AttatchType& type, void* data) {
    const CAnimBehaviour* owner = OwnerInCallback(data);
    type = owner && owner->GetLocalTrails() ? Effects::ATTACHTYPE_LOCAL : Effects::ATTACHTYPE_WORLD;
}

bool IsDataValid(void* data) { return FindAnimBehaviour(data) != nullptr; }

// The trail that is named after its resource goes with all the resource's other effects.
SFX_type* FindResourceTrail(std::span<const Effects::SFX_resource_animation> entries, const char* resourceName) {
    const size_t baseLength = std::strcspn(resourceName, ".");
    for (const auto& [name, type] : entries) {
        const bool isTrail = type && SFXManager::Instance()->GetTypeAttachType(type, 0) == Effects::ATTACHTYPE_TRAIL;
        if (isTrail && std::strncmp(name, resourceName, baseLength) == 0) return type;
    }
    return nullptr;
}

bool IsWhollyConstant(const SFX_type& type) {
    return std::all_of(type.m_tag_array, type.m_tag_array + type.m_num_tags,
                       [](const Effects::SFX_attach_tag& tag) { return tag.m_constant; });
}

}  // namespace

void CAnimBehaviour::GetEffectsCallbacks(Effects::SFX_instance_callbacks& callbacks) {
    callbacks = {
        .m_get_base_matrix_CB = GetBaseMatrix,
        .m_get_matrix_by_tag_CB = GetMatrixByTag,
        .m_get_anim_time_modifier_CB = GetTimeModifier,
        .m_InstanceDestroy_CB = InstanceDestroy,
        .m_IsDataValid_CB = IsDataValid,
        .m_GetSFXAttatchType_CB = GetSFXAttatchType,
        .p_visibleCallback = callbacks.p_visibleCallback,
        .m_data = this,
    };
    if (CallbackRegister* owners = CallbackRegister::Instance()) owners->Register(this);
}

void CAnimBehaviour::AddEffectResource(const RWSGUID& id) {
    if (!SFXManager::Exists()) return;
    const Effects::SFX_add_info* effect = SFXManager::Instance()->AddSFX(&id);
    if (effect->m_num_animations_in_resource > 0) AddEffectType(effect);
}

void CAnimBehaviour::AddEffectType(const Effects::SFX_add_info* info) {
    SFXManager& effects = *SFXManager::Instance();
    const std::span entries(info->m_resource_animation, info->m_num_animations_in_resource);
    SFX_type* trail = FindResourceTrail(entries, info->name);
    for (const auto& [animName, type] : entries) {
        if (!type || type == trail) continue;
        if (trail) effects.AddChildType(type, trail);
        if (effects.HasConstants(type)) {
            // While a stream's entity reads its attributes, it has no zone to show anything in.
            m_waitingConstants.push_back(type);
            if (GetZone()) CreateConstantSFX();
            if (IsWhollyConstant(*type)) continue;
        }
        if (effects.GetTypeAttachType(type, 0) == Effects::ATTACHTYPE_HIT) {
            DBG_SECTION(DCS_GFX, "A HIt/BLOCK effect is present on this stream, it should not be");
        } else if (const uint32_t anim = GetAnimationID((std::string(animName) + ".anm").c_str()); anim != kNoAnim) {
            AssociateAnimation(anim, type, 0);
        } else {
            DBG_SECTION(DCS_ANIMATION,
                        "Warning: sfx_type unreferenced on resource %s, can't find anything to associate it with",
                        info->name);
        }
    }
}

void CAnimBehaviour::CreateConstantSFX() {
    for (SFX_type* type : std::exchange(m_waitingConstants, {})) {
        if (std::ranges::count(m_ConstantEffects, type, &SFX_instance::GetType)) continue;  // a second packet's
        SFXManager& effects = *SFXManager::Instance();
        Effects::SFX_instance_callbacks callbacks;
        GetEffectsCallbacks(callbacks);
        callbacks.m_InstanceDestroy_CB = InstanceDestroyConstant;
        const Effects::SFX_instance_list& made = *effects.CreateSFX(
            type, GetZone(), callbacks, Effects::SFXFLAG_LOOP | Effects::SFXFLAG_CONSTANTS_ONLY, true, nullptr);
        for (SFX_instance* instance : std::span(made.m_handles, made.m_num_handles)) {
            if (instance->GetType() != type) continue;  // a child ends with its parent, and nobody is told
            RWS_ASSERT(!m_ConstantEffects.IsFull(),
                       "Too many constant effects on this entity, count exceeds C_MAX_CONST_SFX_PER_ENTITY");
            if (!m_ConstantEffects.Add(instance)) effects.DestroySFX(instance);
        }
    }
}

void CAnimBehaviour::AssociateAnimation(uint32_t anim, SFX_type* type, uint8_t flags) {
    S_AnimInfo* info = gAnimManager.GetAnimationInfo(anim);
    if (!info) return;
    S_AnimSFXInfo& list = info->GetSFXInfo();
    if (std::ranges::count(list.anim_sfx, type)) return;
    list.anim_sfx.push_back(type);
    list.anim_flags.push_back(flags);
}

S_AnimSFXInfo* CAnimBehaviour::FindSFXInfo(uint32_t anim) const {
    const S_AnimInfo* info = gAnimManager.GetAnimationInfo(anim == kNoAnim ? mCurrentAnim : anim);
    return info ? info->m_animSfxInfo.get() : nullptr;
}

uint32_t CAnimBehaviour::GetNumSFX(uint32_t anim) const {
    const S_AnimSFXInfo* list = FindSFXInfo(anim);
    return list ? list->GetNumSFX() : 0;
}

bool CAnimBehaviour::HasSFX(uint32_t index, uint32_t anim) const {
    const bool has = index < GetNumSFX(anim);
    RWS_ASSERT(has, "Invalid index passed to CAnimBehaviour::GetSFXType");
    return has;
}

SFX_type* CAnimBehaviour::GetSFXType(uint32_t index, uint32_t anim) const {
    return HasSFX(index, anim) ? FindSFXInfo(anim)->anim_sfx[index] : nullptr;
}

uint8_t CAnimBehaviour::GetSFXFlag(uint32_t index, uint32_t anim) const {
    return HasSFX(index, anim) ? FindSFXInfo(anim)->anim_flags[index] : 0;
}

void CAnimBehaviour::SetSFXFlag(uint32_t anim, uint32_t index, uint8_t flags) {
    if (HasSFX(index, anim)) FindSFXInfo(anim)->anim_flags[index] |= flags;
}

void CAnimBehaviour::RemoveSFXType(uint32_t index, uint32_t anim) {
    if (HasSFX(index, anim)) FindSFXInfo(anim)->Remove(index);
}

void CAnimBehaviour::RemoveSFXTypes(uint32_t index1, uint32_t index2, uint32_t anim) {
    RWS_ASSERT(index1 < GetNumSFX(anim), "Invalid index1 passed to CAnimBehaviour::RemoveSFXTypes");
    RWS_ASSERT(index2 < GetNumSFX(anim), "Invalid index2 passed to CAnimBehaviour::RemoveSFXTypes");
    // The later one first, or the other might be moved.
    RemoveSFXType(std::max(index1, index2), anim);
    if (index1 != index2) RemoveSFXType(std::min(index1, index2), anim);
}

void CAnimBehaviour::UpdateSFX() {
    const RtAnimAnimation* anim = mTargetInterpolator ? mTargetInterpolator->currentAnim : nullptr;
    const float time = GetCurrentAnimTime(), lastTime = std::exchange(m_CurrentSFXAnimTime, time);
    const bool same = anim == m_CurrentSFXAnimPtr, looped = same && time < lastTime;
    if (looped) {
        DBG_SECTION(DCS_SOUND,
                    "Anim Looped! currentSFXAnimPtr=%p; currentAnimPtr=%p;  lastAnimTime = %0.3f, currentanimtim=%0.3f",
                    static_cast<const void*>(m_CurrentSFXAnimPtr), static_cast<const void*>(anim), lastTime, time);
    }
    if (same && !looped) return;
    m_CurrentSFXAnimPtr = anim;
    AddAnimSFX(gAnimManager.GetAnimationInfo(GetBlending() ? mNextAnim : mCurrentAnim));
}

void CAnimBehaviour::AddAnimSFX(S_AnimInfo* anim) {
    if (!m_SFXEnabled || !anim || !anim->m_animSfxInfo) return;
    Effects::SFX_instance_callbacks callbacks;
    GetEffectsCallbacks(callbacks);
    const auto& [types, flags] = *anim->m_animSfxInfo;
    for (size_t i = 0; i < types.size() && !m_current_sfx_handles.IsFull(); ++i) {
        const auto* made =
            SFXManager::Instance()->CreateSFX(types[i], GetZone(), callbacks, flags[i], false, GetMatrix());
        if (made->m_num_handles > 0) m_current_sfx_handles.Add(made->m_handles[0]);
    }
}

void CAnimBehaviour::DestroyAnimSFX(S_AnimInfo* anim) {
    if (!anim || !anim->m_animSfxInfo) return;
    for (const SFX_type* type : anim->m_animSfxInfo->anim_sfx) {
        const auto linked = std::ranges::find_if(m_current_sfx_handles, [type](const SFX_instance* instance) {
            return instance->GetType() == type && SFXManager::Instance()->LinkedToAnim(instance);
        });
        if (linked == m_current_sfx_handles.end()) continue;
        SFX_instance* instance = *linked;
        RemoveSFXInstance(instance);
        // The others play to their end. Nobody would ever end this one.
        if (SFXManager::Instance()->WillLastForever(instance)) SFXManager::Instance()->DestroySFX(instance);
    }
}

void CAnimBehaviour::DestroyCurrentSFX(bool all) {
    for (SFX_instance* instance : CurrentEffects(m_current_sfx_handles)) {
        SFXManager& effects = *SFXManager::Instance();
        if (!all && !effects.WillLastForever(instance) && !effects.LinkedToAnim(instance)) continue;
        effects.DestroySFX(instance);
        RemoveSFXInstance(instance);
    }
}

void CAnimBehaviour::DestroyConstantSFX() {
    for (SFX_instance* instance : std::exchange(m_ConstantEffects, {})) SFXManager::Instance()->DestroySFX(instance);
}

void CAnimBehaviour::DisconnectSFXInstances() {
    for (SFX_instance* instance : CurrentEffects(m_current_sfx_handles)) {
        SFXManager::Instance()->DisconnectSFXMotion(instance);
        if (!instance->IsUsed()) RemoveSFXInstance(instance);  // a trail with nothing left to fade
    }
}

// Also those that aren't in its list: a later entity at the same address would be taken for their owner.
void CAnimBehaviour::DisconnectSFXSystem() {
    DestroyConstantSFX();
    m_SFXEnabled = false;
    DestroyCurrentSFX(false);
    m_current_sfx_handles = {};
    if (!SFXManager::Exists()) return;
    SFXManager& effects = *SFXManager::Instance();
    effects.ForAllOf(this, [&](SFX_instance* instance) {
        const bool endless = effects.WillLastForever(instance);
        effects.DisconnectSFXInstance(instance);
        if (endless && instance->IsUsed()) effects.DestroySFX(instance);
    });
}

void CAnimBehaviour::ShowConstantSfx(bool show) {
    for (const SFX_instance* instance : m_ConstantEffects) {
        RpClump* clump = SFXManager::Instance()->GetClump(instance);
        if (clump && show) BravelT1ClumpStartRendering(clump);
        if (clump && !show) BravelT1ClumpStopRendering(clump);
    }
}

void CAnimBehaviour::TurnRootEffects() {
    for (SFX_instance* instance : m_current_sfx_handles) {
        SFXManager& effects = *SFXManager::Instance();
        if (effects.GetInstanceAttachType(instance) != Effects::ATTACHTYPE_ROOT) continue;
        effects.SetInstanceFlag(instance, Effects::SFXFLAG_REFRESH_ROOT_ONCE);
    }
}

void CAnimBehaviour::CreateHitEffect(const RwV3d* position, const RwV3d* direction, bool, const char* name) {
    if (name) m_HitEffect = CHitEffectManager::GetEffectHandle(name);
    if (!m_HitEffect) m_HitEffect = CHitEffectManager::GetEffectHandle(CHitEffectManager::EffectType_Generic_Hit);
    if (!m_HitEffect || m_current_sfx_handles.IsFull()) return;
    SFXManager& effects = *SFXManager::Instance();
    Effects::SFX_instance_callbacks callbacks;
    GetEffectsCallbacks(callbacks);
    callbacks.m_get_base_matrix_CB = nullptr;
    callbacks.m_get_matrix_by_tag_CB = nullptr;
    const auto* made = effects.CreateHitEffect(m_HitEffect, GetZone(), callbacks, position, direction);
    if (made->m_num_handles == 0) return;
    m_current_sfx_handles.Add(made->m_handles[0]);
    effects.SetInstanceAttachType(made->m_handles[0],
                                  mLocalHitEffects ? Effects::ATTACHTYPE_LOCAL : Effects::ATTACHTYPE_HIT);
}

}  // namespace Animation
