/*
 * Keeps the animations in a fixed array and finds them by linear search, either by data pointer or
 * by name. Adding fills the first empty place; clearing empties a place without moving the others,
 * so indices held elsewhere stay good. mNumberAnimations bounds the searches and may count empty
 * places. Each entry also carries the effects that its animation starts.
 */
#include "game/Objects/Animation/CAnimationManager.h"

#include <algorithm>
#include <cstring>

#include "game/Objects/Effects/Instances/SFX_type.h"
#include "game/QuorveFrameWork/Resources/CResourceManager.h"
#include "game/System/Core/Debug.h"
#include "game/misc/TextUtils.h"
#include "platform/rw/anim/RpHAnim.h"

Animation::CAnimationManager gAnimManager;

namespace Animation {

// What is kept of a name; a longer one finds what it was cut to.
static constexpr unsigned kAnimNameLength = S_AnimInfo::kNameSize - 1;

// Both vectors are changed alike, because an effect and its flags share an index. The order is not
// kept: removing place 0 of A, B, C leaves C, B. The index must be below GetNumSFX.
void S_AnimSFXInfo::Remove(uint32_t index) {
    anim_sfx[index] = anim_sfx.back();
    anim_flags[index] = anim_flags.back();
    anim_sfx.pop_back();
    anim_flags.pop_back();
}

S_AnimSFXInfo& S_AnimInfo::GetSFXInfo() {
    if (!m_animSfxInfo) m_animSfxInfo = OwnedPtr(new S_AnimSFXInfo);
    return *m_animSfxInfo;
}

E_AddAnimReturnID CAnimationManager::AddAnimation(const RWSGUID* resourceId, const RpHAnimHierarchy* hierarchy,
                                                  const ClumpBehaviour::CClumpBehaviour* owner) {
    const RWS::CResource* resource = resourceId ? RWS::CResourceManager::FindById(*resourceId) : nullptr;
    if (!resource || !UTILS::StringsEqual(resource->GetType(), "rwID_HANIMANIMATION")) return E_ANIM_ADD_FAILED;
    auto* anim = static_cast<RtAnimAnimation*>(resource->GetData());
    const char* name = resource->GetName();
    const bool isSub = IsSubAnimName(name);
    // An animation is known by its data pointer, not its name, so two resources of the same name
    // get two places.
    if (const uint32_t known = FindAnimation(anim); known != kNoAnim) {
        // An entry whose owner was forgotten passes to whoever adds it next; global ones are left
        // as they are.
        if (!mAnims[known].owner && known >= mGlobalAnimCount) mAnims[known].owner = owner;
        return isSub ? E_ANIM_IS_SUB_ANIM : E_ANIM_ALREADY_EXISTS;
    }

    S_AnimInfo* info = std::ranges::find(mAnims, false, &S_AnimInfo::isValid);
    RWS_ASSERT(info != std::end(mAnims), "Too many animations!");
    if (info == std::end(mAnims)) return E_ANIM_ADD_FAILED;
    // The count is the highest place ever filled plus one: with 10 counted, filling a gap at 3
    // leaves 10, while taking place 10 makes it 11.
    mNumberAnimations = std::max(mNumberAnimations, static_cast<uint32_t>(info - mAnims) + 1);
    info->isValid = true;
    info->anim_data = anim;
    info->owner = owner;
    info->sub_anim = isSub;
    if (!name) return E_ANIM_ADD_OK;
    RWS::Utils::SafeStringCopy(info->anim_name, name, sizeof info->anim_name);
    info->anim_hash = UTILS::GetStringHashCI(name, kAnimNameLength);
    // A sub animation moves only some of the bones, so it leaves before its node count is compared
    // with the skeleton's.
    if (isSub) return E_ANIM_IS_SUB_ANIM;

    int nodes = 0;
    RWS_ASSERT(!hierarchy || AnimationIsCompatibleWithHierarchy(anim, hierarchy, nodes),
               "Animation \"" << name << "\"(" << nodes << " nodes) is incompatible with hierarchy("
                              << hierarchy->numNodes << " nodes)");
    return E_ANIM_ADD_OK;
}

void CAnimationManager::RemoveAnimation(const RtAnimAnimation* anim) {
    RWS_ASSERT(anim, "AnimationManager: Error removing animation, specified anim was invalid!");
    ClearAnim(FindAnimation(anim));
}

void CAnimationManager::ClearAnim(uint32_t index) {
    // kNoAnim falls outside the count and does nothing, so callers can pass on a failed search.
    // The count stays, even when the last place is cleared.
    if (index < mNumberAnimations) mAnims[index].Clear();
}

void CAnimationManager::FreeAnims() {
    RWS_ASSERT(mGlobalAnimCount <= mNumberAnimations,
               "Error clearing animation list: Global animation number > number of animations!");
    while (mNumberAnimations > mGlobalAnimCount) mAnims[--mNumberAnimations].Clear();
}

void CAnimationManager::ForgetOwner(const ClumpBehaviour::CClumpBehaviour* owner) {
    for (uint32_t i = 0; i < mNumberAnimations; ++i) {
        if (mAnims[i].owner == owner) mAnims[i].owner = nullptr;
    }
}

void CAnimationManager::SfxResourceHandleRemoved(const RWSGUID* resourceId) {
    for (uint32_t i = 0; i < mNumberAnimations; ++i) {
        S_AnimSFXInfo* effects = mAnims[i].m_animSfxInfo.get();
        // Runs backwards because Remove fills the hole with the last effect, which has then been
        // checked already; going forwards would skip it.
        for (uint32_t place = effects ? effects->GetNumSFX() : 0; place-- > 0;) {
            if (effects->anim_sfx[place]->m_resourceId == resourceId) effects->Remove(place);
        }
    }
}

uint32_t CAnimationManager::FindAnimationID(const char* name) const {
    const uint32_t hash = UTILS::GetStringHashCI(name, kAnimNameLength);
    for (uint32_t i = 0; name && i < mNumberAnimations; ++i) {
        // The hash rules out most entries cheaply; the comparison settles names that share a hash.
        if (mAnims[i].anim_hash == hash && UTILS::StringsEqualCI(mAnims[i].anim_name, name, kAnimNameLength)) return i;
    }
    return kNoAnim;
}

uint32_t CAnimationManager::FindIGCAnimationID(const char* igcName,
                                               const ClumpBehaviour::CClumpBehaviour* owner) const {
    if (!igcName) return kNoAnim;
    // Only the cutscene name's own length is compared, so "Walk" finds "walk_01.anm".
    const auto length = static_cast<unsigned>(strnlen(igcName, kAnimNameLength));
    for (uint32_t i = 0; i < mNumberAnimations; ++i) {
        const S_AnimInfo& info = mAnims[i];
        // Cleared places have a null owner too, so isValid keeps them out of a search for
        // animations without an owner.
        if (info.isValid && info.owner == owner && UTILS::StringsEqualCI(info.anim_name, igcName, length)) return i;
    }
    return kNoAnim;
}

uint32_t CAnimationManager::FindAnimation(const RtAnimAnimation* anim) const {
    // Cleared places hold null data, so a search for null must not start, or it would find one of
    // them.
    for (uint32_t i = 0; anim && i < mNumberAnimations; ++i) {
        if (mAnims[i].anim_data == anim) return i;
    }
    return kNoAnim;
}

bool CAnimationManager::AlreadyExists(const RtAnimAnimation* anim) const {
    RWS_ASSERT(anim, "AnimationManager: Error checking AlreadyExists(anim) - anim is NULL!");
    return FindAnimation(anim) != kNoAnim;
}

const S_AnimInfo& CAnimationManager::Read(uint32_t index) const {
    // Static because a reference to it is returned. It reads like a cleared place: null data and
    // an empty name.
    static const S_AnimInfo kEmpty;
    RWS_ASSERT(index < mNumberAnimations, "Animation index out of bounds!");
    return index < mNumberAnimations ? mAnims[index] : kEmpty;
}

const char* CAnimationManager::GetAnimationName(uint32_t index) const {
    const S_AnimInfo& info = Read(index);
    return index < mNumberAnimations ? info.anim_name : "Anim not found!";
}

S_AnimInfo* CAnimationManager::GetAnimationInfo(uint32_t index) {
    if (index < mNumberAnimations) return &mAnims[index];
    RWS_WARNING("Animation index invalid!");
    return nullptr;
}

bool CAnimationManager::IsAnimCompatible(const RpHAnimHierarchy* hierarchy, uint32_t index) const {
    int nodes;
    // The validity test must come before the comparison, which reads the node count from the data
    // at once.
    return index < mNumberAnimations && mAnims[index].isValid &&
           AnimationIsCompatibleWithHierarchy(mAnims[index].anim_data, hierarchy, nodes);
}

void CAnimationManager::CheckAnimIsCompatible(const RpHAnimHierarchy* hierarchy, uint32_t index) const {
    RWS_ASSERT(!Read(index).isValid || IsAnimCompatible(hierarchy, index),
               "Animation is not compatible with hierarchy!");
}

bool AnimationIsCompatibleWithHierarchy(const RtAnimAnimation* anim, const RpHAnimHierarchy* hierarchy,
                                        int& animCount) {
    // Set even when the hierarchy is null, so the count is there for AddAnimation's message.
    animCount = RtAnimAnimationGetNumNodes(anim);
    return hierarchy && animCount == hierarchy->numNodes;
}

bool IsSubAnimName(const char* name) {
    // Found anywhere in the name, but only in these spellings: "Wave_Sub01.anm" counts as a sub
    // animation, "Subway.anm" does not.
    static constexpr const char* kMarks[] = {"Sub.anm", "sub.anm", "SUB.anm", "_Sub", "_sub", "_SUB"};
    return name && std::ranges::any_of(kMarks, [name](const char* mark) { return std::strstr(name, mark); });
}

}  // namespace Animation
