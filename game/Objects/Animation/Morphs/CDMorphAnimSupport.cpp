#include "game/Objects/Animation/Morphs/CDMorphAnimSupport.h"

#include <algorithm>
#include <cstring>

#include "game/Objects/Animation/Morphs/DMorphAtomic.h"
#include "game/QuorveFrameWork/Resources/CResourceManager.h"
#include "game/System/Core/Debug.h"
#include "game/System/Core/DebugChannels.h"
#include "game/misc/TextUtils.h"
#include "platform/rw/anim/RpDMorph.h"

namespace Animation {

template <class Test>
static uint32_t FindDMorph(const std::vector<SDMorphAnimInfo>& anims, Test test) {
    const auto found = std::ranges::find_if(anims, test);
    return found == anims.end() ? CDMorphAnimSupport::kNone : static_cast<uint32_t>(found - anims.begin());
}

// Null while its resource isn't loaded.
static const RpDMorphAnimation* DataOf(const SDMorphAnimInfo& info) {
    const RWS::CResource* resource = RWS::CResourceManager::FindById(info.resourceId);
    return resource ? static_cast<const RpDMorphAnimation*>(resource->GetData()) : nullptr;
}

bool CDMorphAnimSupport::AddAnimation(const RWSGUID* resourceId) {
    const RWS::CResource* resource = resourceId ? RWS::CResourceManager::FindById(*resourceId) : nullptr;
    if (!resource || !UTILS::StringsEqual(resource->GetType(), "rwID_DMORPHANIMATION")) return false;
    return AddAnimation(resource, resource->GetType(), resource->GetName());
}

bool CDMorphAnimSupport::AddAnimation(const RWS::CResource* resource, const char*, const char* name) {
    if (mDMorphAnims.size() == kMaxAnims) return false;
    RWS_ASSERT(name, "DMorph anim has been added to a stream with 'Send name to target' not set");
    if (!name || GetAnimIndex(name) != kNone) return false;
    SDMorphAnimInfo& info = mDMorphAnims.emplace_back();
    info.resourceId = resource->GetId();
    RWS::Utils::SafeStringCopy(info.dmAnimName, name, sizeof info.dmAnimName);
    PrepareAnimAtomic(&info);
    return true;
}

void CDMorphAnimSupport::SetClump(RpClump* clump) {
    RWS_ASSERT(mState == E_DMState_Stopped, "Can't change clump while playing DMorph animation");
    if (mState != E_DMState_Stopped) return;
    mClump = clump;
    ClearAllAnimAtomics();
    if (clump) PrepareAllAnimAtomics();
}

void CDMorphAnimSupport::ClearAllAnimAtomics() {
    for (SDMorphAnimInfo& info : mDMorphAnims) info.atomic = nullptr;
}

void CDMorphAnimSupport::PrepareAllAnimAtomics() {
    RWS_ASSERT(mClump, "Can't update anim atomics if there is no clump");
    RWS_ASSERT(mState == E_DMState_Stopped, "Can't prepare atomics while playing DMorph animation");
    for (SDMorphAnimInfo& info : mDMorphAnims) PrepareAnimAtomic(&info);
}

void CDMorphAnimSupport::PrepareAnimAtomic(SDMorphAnimInfo* info) {
    RWS_ASSERT(mClump, "Can't update anim atomic if there is no clump");
    const char* name = info->dmAnimName;
    const char* firstDot = std::strchr(name, '.');
    const char* secondDot = firstDot ? std::strchr(firstDot + 1, '.') : nullptr;
    RWS_ASSERT(secondDot, "Invalid DMorph anim name '" << name << "'. Format is <animId>.<atomicType>.dma");
    if (!secondDot) return;
    RWS::Utils::SafeStringCopy(info->igcName, name, static_cast<int>(firstDot - name) + 1);
    info->atomicType = AtomicTags::ParseAtomicTypeStr(firstDot + 1, static_cast<int>(secondDot - firstDot) - 1);
    RWS_ASSERT(info->atomicType != AtomicTags::E_AtomicTypeCount,
               "Could not find atomic type for DMorph anim '" << name);
    info->atomic = mClump ? AtomicTags::FindAtomicByType(mClump, info->atomicType) : nullptr;
    RWS_ASSERT(info->atomic, "Could not find atomic with DMorph anim '" << name);
}

uint32_t CDMorphAnimSupport::GetAnimIndex(const char* animName) const {
    return FindDMorph(mDMorphAnims, [animName](const SDMorphAnimInfo& info) {
        return UTILS::StringsEqualCI(info.dmAnimName, animName, SDMorphAnimInfo::kNameSize - 1);
    });
}

void CDMorphAnimSupport::StopIfRunning() {
    if (mState != E_DMState_Stopped) Stop();
}

bool CDMorphAnimSupport::SetAnimation(const char* animName) {
    RWS_ASSERT(animName, "Can't set DMorph animation with no name");
    StopIfRunning();
    mCurrentAnimIndex = GetAnimIndex(animName);
    return mCurrentAnimIndex != kNone;
}

bool CDMorphAnimSupport::SetAnimationByAnimIndex(int animIndex) {
    StopIfRunning();
    if (mCurrentAnimIndex != kNone && mDMorphAnims[mCurrentAnimIndex].animIndex == animIndex) return true;
    if (animIndex == -1) return false;
    const uint32_t found = FindDMorph(mDMorphAnims, [=](const auto& info) { return info.animIndex == animIndex; });
    if (found != kNone) mCurrentAnimIndex = found;
    return found != kNone;
}

bool CDMorphAnimSupport::SetIGCAnimation(const char* igcName) {
    RWS_ASSERT(igcName, "Can't set DMorph IGC animation with no name");
    StopIfRunning();
    mCurrentAnimIndex =
        FindDMorph(mDMorphAnims, [=](const auto& info) { return UTILS::StringsEqualCI(info.igcName, igcName); });
    if (mCurrentAnimIndex == kNone && igcName && !mDMorphAnims.empty()) {
        RWS_WARNING("Missing DMorph animation for IGC '" << igcName << "'");
    }
    return mCurrentAnimIndex != kNone;
}

SDMorphAnimInfo* CDMorphAnimSupport::GetPlayable() {
    if (mCurrentAnimIndex == kNone) return nullptr;
    SDMorphAnimInfo& info = mDMorphAnims[mCurrentAnimIndex];
    const bool typed = info.atomicType != AtomicTags::E_AtomicTypeCount;
    RWS_ASSERT(info.atomic, "Can't play DMorph animation '"
                                << info.dmAnimName << (typed ? "' with missing atomic" : "' with invalid atomic type"));
    return info.atomic && DataOf(info) ? &info : nullptr;
}

void CDMorphAnimSupport::Start() {
    RWS_ASSERT(mCurrentAnimIndex != kNone, "Can't play DMorph animation until it has been set sucessfully");
    const SDMorphAnimInfo* info = mState == E_DMState_Stopped ? GetPlayable() : nullptr;
    if (!info) return;
    RpDMorphAtomicSetAnimation(info->atomic, DataOf(*info));
    RpDMorphAtomicInitialize(info->atomic);
    RpDMorphAtomicSetAnimLoopCallBack(info->atomic, DMorphLoopCB, this);
    mState = E_DMState_Started;
    DBG_CHANNELS(0, 32, "Started animation %s (IGC=%s)", info->dmAnimName, info->igcName);
}

void CDMorphAnimSupport::Stop() {
    RWS_ASSERT(mCurrentAnimIndex != kNone, "Can't play DMorph animation until it has been set sucessfully");
    if (mCurrentAnimIndex != kNone && mState != E_DMState_Stopped) {
        const SDMorphAnimInfo& info = mDMorphAnims[mCurrentAnimIndex];
        RWS_ASSERT(info.atomic, "Can't stop DMorph animation '" << info.dmAnimName << "' with missing atomic");
        DMorphAtomicReset(info.atomic);
    }
    mState = E_DMState_Stopped;
}

bool CDMorphAnimSupport::StartAnimation(const char* animName) {
    const bool found = SetAnimation(animName);
    if (found) Start();
    return found;
}

bool CDMorphAnimSupport::StartIGCAnimation(const char* igcName) {
    const bool found = SetIGCAnimation(igcName);
    if (found) Start();
    return found;
}

void CDMorphAnimSupport::Skip() {
    if (mState != E_DMState_Stopped) NotifyAnimEnded();
}

void CDMorphAnimSupport::Update(float seconds) {
    if (mState == E_DMState_Stopped || mCurrentAnimIndex == kNone) return;
    const SDMorphAnimInfo& info = mDMorphAnims[mCurrentAnimIndex];
    if (!info.atomic) return;
    if (mState == E_DMState_Ended || DataOf(info) != RpDMorphAtomicGetData(info.atomic)->animation) {
        Stop();  // also when it has gone with its zone
    } else if (mState == E_DMState_Started) {
        mState = E_DMState_Playing;
    } else {
        RpDMorphAtomicAddTime(info.atomic, seconds * mAnimTimeModifier);
    }
}

RpAtomic* CDMorphAnimSupport::DMorphLoopCB(RpAtomic* atomic, void* data) {
    DMorphAtomicFlush(atomic);
    auto& self = *static_cast<CDMorphAnimSupport*>(data);
    DBG_CHANNELS(0, 32, "DMorph anim looped");
    if (self.mPlayMode == E_DMPMode_PlayOnce) {
        DBG_CHANNELS(0, 32, "DMorph anim set to play once - will stop next update");
        self.NotifyAnimEnded();
        RpDMorphAtomicSetAnimation(atomic, nullptr);  // or it would show its beginning once more
    }
    return atomic;
}

void CDMorphAnimSupport::SetAnimTimeModifier(float modifier) {
    RWS_ASSERT(modifier > 0, "DMorph anim time modifier must be > 0.0");
    mAnimTimeModifier = modifier;
}

void CDMorphAnimSupport::SetAnimTime(float seconds) {
    RWS_ASSERT(mCurrentAnimIndex != kNone, "Can't set DMorph anim time when no animation is set.");
    RWS_ASSERT(seconds >= 0, "Can't set negative DMorph anim time");
    const SDMorphAnimInfo* info = GetPlayable();
    if (!info) return;
    RpDMorphAtomicSetAnimation(info->atomic, DataOf(*info));
    if (seconds > 0) RpDMorphAtomicAddTime(info->atomic, seconds);
}

const char* CDMorphAnimSupport::GetAnimationBaseName(int index) const {
    return Has(index) ? mDMorphAnims[index].igcName : nullptr;
}

int CDMorphAnimSupport::GetLinkedAnimIndex(int index) const { return Has(index) ? mDMorphAnims[index].animIndex : -1; }

void CDMorphAnimSupport::LinkDMorphToAnim(int index, int animIndex) {
    if (Has(index)) mDMorphAnims[index].animIndex = animIndex;
}

}  // namespace Animation
