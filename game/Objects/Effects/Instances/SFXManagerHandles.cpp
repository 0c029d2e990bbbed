// What the effects manager says about types and instances.
#include <algorithm>

#include "game/Objects/Effects/Instances/SFXManager.h"
#include "game/Objects/Zone/CZone.h"
#include "game/QuorveFrameWork/Resources/CResourceManager.h"
#include "game/System/Core/Debug.h"

namespace Effects {

namespace {

bool AssertHandle(const void* handle, const char* operation) {
    RWS_ASSERT(handle, "Error! handle passed to " << operation << " is invalid");
    return handle != nullptr;
}

bool WarnOfHandle(const void* handle, const char* operation) {
    if (!handle) RWS_WARNING("Error! handle passed to " << operation << " is invalid");
    return handle != nullptr;
}

bool IsTagNumber(int number) {
    const bool inRange = number >= 0 && number < SFX_type::kMaxTags;
    RWS_ASSERT(inRange, "An effect has no tag number " << number);
    return inRange;
}

}  // namespace

bool SFX_VALIDATEHANDLE(const SFX_instance* handle) {
    RWS_ASSERT(handle, "Effect handle NULL");
    RWS_ASSERT(!handle || handle->IsUsed(), "Effect handle marked as unused");
    return handle && handle->IsUsed();
}

bool SFXManager::Validate(const SFX_instance* handle, const char* operation) {
    const bool isUsed = SFX_VALIDATEHANDLE(handle);
    return AssertHandle(handle, operation) && isUsed;
}

E_SFX_AttatchType SFXManager::GetTypeAttachType(const SFX_type* type, uint8_t tagNumber) const {
    if (!WarnOfHandle(type, "GetTypeAttachType") || !IsTagNumber(tagNumber)) return ATTACHTYPE_LOCAL;
    return static_cast<E_SFX_AttatchType>(type->m_tag_array[tagNumber].m_attach_type);
}

void SFXManager::SetTypeAttachType(SFX_type* type, const SFX_attach_tag& tag, int tagNumber) {
    if (AssertHandle(type, "SetTypeAttachType") && IsTagNumber(tagNumber)) type->m_tag_array[tagNumber] = tag;
}

bool SFXManager::HasConstants(const SFX_type* type) const {
    return AssertHandle(type, "IsConstant") && std::any_of(type->m_tag_array, type->m_tag_array + type->m_num_tags,
                                                           [](const SFX_attach_tag& tag) { return tag.m_constant; });
}

uint8_t SFXManager::GetTypeNumAttach(const SFX_type* type) const {
    return AssertHandle(type, "GetTypeNumAttach") ? type->m_num_tags : 0;
}

const char* SFXManager::GetResourceName(const SFX_type* type) const {
    if (!AssertHandle(type, "GetResourceName") || !type->m_resourceId) return nullptr;
    const RWS::CResource* resource = RWS::CResourceManager::FindById(*type->m_resourceId);
    return resource ? resource->GetName() : nullptr;
}

const RWSGUID* SFXManager::GetResourceId(const SFX_type* type) const {
    return AssertHandle(type, "GetResourceId") ? type->m_resourceId : nullptr;
}

RpClump* SFXManager::GetClump(const SFX_instance* handle) const {
    return Validate(handle, "GetClump") ? handle->m_clump : nullptr;
}

SFX_type* SFXManager::GetType(const SFX_instance* handle) const {
    return Validate(handle, "GetType") ? handle->m_type : nullptr;
}

E_SFX_AttatchType SFXManager::GetInstanceAttachType(const SFX_instance* handle) const {
    WarnOfHandle(handle, "GetInstanceAttachType");
    return SFX_VALIDATEHANDLE(handle) ? static_cast<E_SFX_AttatchType>(handle->GetTag().m_attach_type)
                                      : ATTACHTYPE_LOCAL;
}

void SFXManager::SetInstanceAttachType(SFX_instance* handle, uint8_t attachType) {
    WarnOfHandle(handle, "SetInstanceAttachType");
    if (SFX_VALIDATEHANDLE(handle)) handle->GetTag().m_attach_type = attachType;
}

void SFXManager::SetInstanceFlag(SFX_instance* handle, uint8_t flags) {
    if (Validate(handle, "SetInstanceFlag")) handle->m_flag |= flags;
}

void SFXManager::ClearInstanceFlag(SFX_instance* handle, uint8_t flags) {
    if (Validate(handle, "ClearInstanceFlag")) handle->m_flag &= static_cast<uint8_t>(~flags);
}

bool SFXManager::LinkedToAnim(const SFX_instance* handle) const {
    return Validate(handle, "LinkedToAnim") && handle->GetTag().m_linked_to_anim;
}

bool SFXManager::WillLastForever(const SFX_instance* handle) const {
    return Validate(handle, "WillLastForever") && (!handle->m_anim || (handle->m_flag & SFXFLAG_LOOP));
}

CZone* SFXManager::GetInstanceZone(const SFX_instance* handle) const {
    return Validate(handle, "GetInstanceZone") ? handle->m_zone.GetNativePointer() : nullptr;
}

bool SFXManager::GetCurrentMatrix(SFX_instance* handle, RwMatrix* matrix) {
    return SFX_VALIDATEHANDLE(handle) && handle->GetCurrentMatrix(*matrix);
}

}  // namespace Effects
