/*
 * Ties one effect type to an owner that supplies its matrix, its character and its visibility.
 * Setup picks the type, Start creates an instance in a zone, and the manager then asks for
 * matrices and visibility through the static callbacks. These get the wrapper's address as their
 * data, so it must stay in place while an instance lives. When the tracked instance is destroyed,
 * the handle is cleared and the end callback runs.
 */
#include "game/Objects/Effects/Instances/EffectWrapper.h"

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Effects/Instances/FaceAlong.h"
#include "game/Objects/Effects/Instances/SFXManager.h"

namespace Sfx {

using Effects::SFX_instance;
using Effects::SFXManager;

bool EffectWrapper::Setup(const RWSGUID* resourceId, const char* animationName,
                          Characters::CCharacterBehaviour* character) {
    m_pCharacter = character;
    if (!resourceId) return false;
    SFXManager& effects = *SFXManager::Instance();
    const Effects::SFX_add_info* info =
        animationName ? effects.AddSFX(resourceId, animationName, nullptr, 1) : effects.AddSFX(resourceId);
    // Just the resource's first animation is used. When there is none, the type set earlier stays,
    // although the character has already changed.
    return info->m_num_animations_in_resource > 0 && Setup(info->m_resource_animation[0].m_type, character);
}

bool EffectWrapper::Setup(Effects::SFX_type* type, Characters::CCharacterBehaviour* character) {
    m_typeHandle = type;
    m_pCharacter = character;
    return type != nullptr;
}

bool EffectWrapper::Start(CZone* zone, bool loop, bool freezeAtEnd, EndCallback callback, void* data) {
    // Cleared before the checks, so even a refused start drops the earlier callback.
    m_callbackFn = nullptr;
    if (!zone || !m_typeHandle || IsActive()) return false;
    const Effects::SFX_instance_callbacks callbacks{.m_get_base_matrix_CB = BaseMatrix,
                                                    .m_get_matrix_by_tag_CB = BoneMatrix,
                                                    .m_InstanceDestroy_CB = EffectInstanceDestroy,
                                                    .p_visibleCallback = GetVisibilityCallback,
                                                    .m_data = this};
    const uint8_t flags = (loop ? Effects::SFXFLAG_LOOP : 0) | (freezeAtEnd ? Effects::SFXFLAG_FREEZE_AT_END : 0);
    const auto* made = SFXManager::Instance()->CreateSFX(m_typeHandle, zone, callbacks, flags, true, nullptr);
    if (made->m_num_handles == 0) return false;
    m_instanceHandle = made->m_handles[0];
    // Set once an instance exists, so a failed start doesn't report an end.
    m_callbackFn = callback;
    m_callbackData = data;
    return true;
}

bool EffectWrapper::Stop(bool immediate) {
    const bool ran = IsActive();
    // With the handle gone first, EffectInstanceDestroy no longer recognises the instance, and an
    // immediate stop doesn't run the end callback.
    if (immediate) m_instanceHandle = nullptr;
    SFXManager& effects = *SFXManager::Instance();
    if (immediate) effects.DestroyAllOf(this);
    // A gentle stop only ends the looping. The handle stays, so the end is still reported when the
    // instance is destroyed.
    effects.ForAllOf(this, [&](SFX_instance* instance) { effects.ClearInstanceFlag(instance, Effects::SFXFLAG_LOOP); });
    return ran;
}

// An idle wrapper counts as finished, and its duration is 0.
bool EffectWrapper::AnimationFinished() const { return !IsActive() || m_instanceHandle->AnimFinished(); }
float EffectWrapper::GetAnimDuration() const { return IsActive() ? m_instanceHandle->GetAnimDuration() : 0; }

void EffectWrapper::SetPosition(const NVec3& position) {
    m_matrix.pos = position;
    // RenderWare keeps flags about a matrix's contents, so it must be told after a direct write.
    RwMatrixUpdate(&m_matrix);
}

void EffectWrapper::SetDirection(const NVec3& direction) {
    constexpr float kNearlyVertical = 0.999999f;
    Effects::FaceAlong(m_matrix, direction, kNearlyVertical);
}

void EffectWrapper::SetMatrix(const RwMatrix& matrix) {
    m_matrix = matrix;
    RwMatrixUpdate(&m_matrix);
}

void EffectWrapper::BaseMatrix(RwMatrix* matrix, void* wrapper) {
    *matrix = static_cast<EffectWrapper*>(wrapper)->m_matrix;
}

void EffectWrapper::BoneMatrix(uint32_t tag, RwMatrix* matrix, void* wrapper) {
    const Characters::CCharacterBehaviour* character = static_cast<EffectWrapper*>(wrapper)->GetCharacter();
    const int bone = character ? character->GetBoneReference(tag) : -1;
    // Without a character the bone is -1, so the first test also keeps the null pointer from being
    // used. A bone that can't be found gives the identity matrix, not the wrapper's own.
    if (bone < 0 || !character->GetBoneMatrix(static_cast<uint32_t>(bone), *matrix)) RwMatrixSetIdentity(matrix);
}

bool EffectWrapper::GetVisibilityCallback(void* wrapper) { return static_cast<EffectWrapper*>(wrapper)->GetVisible(); }

void EffectWrapper::EffectInstanceDestroy(SFX_instance* instance, void* wrapper) {
    EffectWrapper& self = *static_cast<EffectWrapper*>(wrapper);
    // Instances other than the tracked one end without a report.
    if (instance != self.m_instanceHandle) return;
    // Cleared before the callback runs, so that the callback finds no running effect and can start
    // the next one.
    self.m_instanceHandle = nullptr;
    if (self.m_callbackFn) self.m_callbackFn(self.m_callbackData);
}

}  // namespace Sfx
