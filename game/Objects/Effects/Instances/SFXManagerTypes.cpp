// How resources become the effects manager's types.
#include <algorithm>
#include <cstdio>
#include <cstring>
#include <span>
#include <utility>

#include "game/Objects/Animation/CAnimationManager.h"
#include "game/Objects/Effects/Instances/AttachData.h"
#include "game/Objects/Effects/Instances/SFXManager.h"
#include "game/QuorveFrameWork/Resources/AssetTracker.h"
#include "game/QuorveFrameWork/Resources/CResourceManager.h"
#include "game/ResourceLoader/RWSHandler.h"
#include "game/System/Core/Debug.h"
#include "game/System/Core/DebugChannels.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "game/misc/StringHash.h"

namespace Effects {

namespace {

const RWS::CResource* FindEffectResource(const RWSGUID* id) {
    return id ? RWS::CResourceManager::FindById(*id) : nullptr;
}

const char* NameOrBroken(const RWS::CResource& resource) {
    if (resource.GetName()) return resource.GetName();
    static constexpr char kPlea[] = "AddSFX: Please send sfx names to target on object %s";
    RWS::DebugMenu::AddWarning(kPlea, RWS::AssetTracker::GetLastLoadedAssetGUID());
    DBG_SECTION(DCS_WARNING, kPlea, RWS::AssetTracker::GetLastLoadedAssetGUID());
    return "Broken.Name";
}

}  // namespace

RWSDef* SFXManager::AsBundle(const RWS::CResource* resource) {
    const bool isBundle = resource && UTILS::StringsEqualCI(resource->GetType(), "rwID_RWS");
    return isBundle ? static_cast<RWSDef*>(resource->GetData()) : nullptr;
}

const SFX_add_info* SFXManager::AddSFX(const RWSGUID* resourceId) {
    m_sfx_add_info = {};
    const RWS::CResource* resource = FindEffectResource(resourceId);
    const RWSDef* bundle = AsBundle(resource);
    if (!bundle) return &m_sfx_add_info;
    return bundle->SFXCacheData ? bundle->SFXCacheData : AddSFX(resource);
}

const SFX_add_info* SFXManager::AddSFX(const RWS::CResource* resource) {
    m_sfx_add_info = {};
    const RWSDef* bundle = AsBundle(resource);
    if (!bundle) return nullptr;
    m_sfx_add_info.name = NameOrBroken(*resource);
    const auto* clump = static_cast<const RpClump*>(RWSHandler::FindFirstResourceOfType(bundle, "rwID_CLUMP"));
    if (const char* text = clump ? FindAttachText(clump) : nullptr) {
        ProcessSFXUserData(text, CloneResourceId(&resource->GetId()));
    }
    return &m_sfx_add_info;
}

const SFX_add_info* SFXManager::AddSFX(const RWSGUID* resourceId, const char* animationName, const SFX_attach_tag* tags,
                                       uint8_t numTags) {
    m_sfx_add_info = {};
    const RWS::CResource* resource = FindEffectResource(resourceId);
    if (!AsBundle(resource)) return &m_sfx_add_info;
    if (numTags > SFX_type::kMaxTags) {
        RWS_WARNING("The effect " << *resourceId << " can't have " << int{numTags} << " tags");
        return &m_sfx_add_info;
    }
    if (resource->GetName()) m_sfx_add_info.name = resource->GetName();
    SFX_type type;
    InitializeSFXType(&type, CloneResourceId(resourceId));
    type.m_num_tags = numTags;
    if (tags) std::copy_n(tags, numTags, type.m_tag_array);
    AddAnimationType(animationName ? animationName : "", type);
    return &m_sfx_add_info;
}

SFX_type* SFXManager::AddFirstType(const RWSGUID* resourceId) {
    const SFX_add_info* added = AddSFX(resourceId);
    return added->m_num_animations_in_resource > 0 ? added->m_resource_animation[0].m_type : nullptr;
}

void SFXManager::CacheSFX(RWS::CResource* resource) {
    RWSDef* bundle = AsBundle(resource);
    if (!bundle) return;
    DumpResourceId(&resource->GetId());  // the types of its last stay, as they may have been changed
    delete bundle->SFXCacheData;
    bundle->SFXCacheData = resource->GetName() ? new SFX_add_info(*AddSFX(resource)) : nullptr;
}

void SFXManager::UnCacheSFX(RWS::CResource* resource) {
    RWSDef* bundle = AsBundle(resource);
    if (!bundle) return;
    if (m_Instance) m_Instance->EndAtOnce(nullptr, bundle);  // they play its animations
    delete std::exchange(bundle->SFXCacheData, nullptr);
}

void SFXManager::ProcessSFXUserData(const char* attachText, const RWSGUID* tableId) {
    for (AttachEntry& entry : ParseAttachText(attachText)) {
        entry.type.m_resourceId = tableId;
        AddAnimationType(entry.name.c_str(), entry.type);
    }
}

// A name that is there already gets the new type.
void SFXManager::AddAnimationType(const char* animationName, const SFX_type& type) {
    SFX_type* registered = RegisterType(type);
    if (!registered) return;
    auto& [animations, count, resourceName] = m_sfx_add_info;
    uint32_t place = 0;
    while (place < count && std::strcmp(animations[place].m_animation_name, animationName) != 0) ++place;
    if (place == SFX_add_info::kMaxAnimations) {
        RWS_WARNING("The effect \"" << resourceName << "\" has no room for the animation \"" << animationName << '"');
        return;
    }
    count = std::max(count, place + 1);
    std::snprintf(animations[place].m_animation_name, sizeof animations[place].m_animation_name, "%s", animationName);
    animations[place].m_type = registered;
}

SFX_type* SFXManager::RegisterType(const SFX_type& type) {
    if (!type.m_resourceId) return nullptr;
    if (SFX_type* equal = FindSFXType(&type)) return equal;
    SFX_type* slot = GetAvailSFXType();
    if (slot) CopySFXType(&type, slot);
    return slot;
}

void SFXManager::AddChildType(SFX_type* parent, SFX_type* child) {
    RWS_ASSERT(parent, "Error! parent handle passed to AddChildType is invalid");
    RWS_ASSERT(child, "Error! child handle passed to AddChildType is invalid");
    if (!parent || !child) return;
    for (const SFX_type* below = child; below; below = below->m_child) {
        if (below != parent) continue;
        RWS_WARNING("An effect can't be its own child");
        return;
    }
    parent->m_child = child;
}

SFX_type* SFXManager::FindSFXType(const SFX_type* equal) {
    SFX_type* end = m_sfx_types + m_num_sfx_types;
    SFX_type* found = std::find(m_sfx_types, end, *equal);
    return found != end ? found : nullptr;
}

SFX_type* SFXManager::GetAvailSFXType() {
    for (SFX_type& type : std::span(m_sfx_types, m_num_sfx_types)) {
        if (!type.m_resourceId) return &type;
    }
    if (m_num_sfx_types < kMaxTypes) return &m_sfx_types[m_num_sfx_types++];
    RWS_WARNING("GetAvailSFXType has run out of types!!");
    return nullptr;
}

const RWSGUID* SFXManager::FindResourceId(const RWSGUID* resourceId) const {
    const RWSGUID* end = m_sfx_resource_array + m_sfx_num_resources;
    const RWSGUID* found = std::find(m_sfx_resource_array, end, *resourceId);
    return found != end ? found : nullptr;
}

const RWSGUID* SFXManager::CloneResourceId(const RWSGUID* resourceId) {
    if (const RWSGUID* known = FindResourceId(resourceId)) return known;
    const std::optional<uint8_t> index = GetAvailResourceIndex();
    return index ? &(m_sfx_resource_array[*index] = *resourceId) : nullptr;
}

std::optional<uint8_t> SFXManager::GetAvailResourceIndex() {
    constexpr RWSGUID kFree;
    if (const RWSGUID* free = FindResourceId(&kFree)) return static_cast<uint8_t>(free - m_sfx_resource_array);
    RWS_ASSERT(m_sfx_num_resources < kMaxResources, "SFX Resource count exceeded");
    if (m_sfx_num_resources == kMaxResources) return std::nullopt;
    return static_cast<uint8_t>(m_sfx_num_resources++);
}

void SFXManager::DumpResourceId(const RWSGUID* resourceId) {
    const RWSGUID* entry = FindResourceId(resourceId);
    if (!entry) return;
    gAnimManager.SfxResourceHandleRemoved(entry);
    const std::span types(m_sfx_types, m_num_sfx_types);
    for (SFX_type& type : types) {
        if (type.m_child && type.m_child->m_resourceId == entry) type.m_child = nullptr;  // its slot will be another's
    }
    for (SFX_type& type : types) {
        if (type.m_resourceId == entry) type.m_resourceId = nullptr;
    }
    m_sfx_resource_array[entry - m_sfx_resource_array] = {};
}

void SFXManager::DumpMissingResources() {
    for (const RWSGUID& id : std::span(m_sfx_resource_array, m_sfx_num_resources)) {
        if (id == RWSGUID{} || FindEffectResource(&id)) continue;
        RWS_WARNING("Resource " << id << " dumped");
        DumpResourceId(&id);
    }
}

}  // namespace Effects
