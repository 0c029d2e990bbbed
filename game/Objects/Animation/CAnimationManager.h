// The one list of all skeletal animations that are loaded. Everybody names an animation by its place in it.
//
// The animations belong to their resources, and leave the list when those go. A place stays what it is for as long as
// its animation is there; places that have become empty are filled again. Main thread only.
#pragma once

#include <cstdint>
#include <vector>

#include "game/QuorveFrameWork/RWSGUID.h"
#include "platform/rw/core/OwnedPtr.h"

struct RpHAnimHierarchy;
struct RtAnimAnimation;
namespace ClumpBehaviour {
class CClumpBehaviour;
}
namespace Effects {
struct SFX_type;
}

namespace Animation {

inline constexpr uint32_t kNoAnim = 0xFFFFFFFF;

// The effects that an animation starts, whoever plays it.
struct S_AnimSFXInfo {
    std::vector<Effects::SFX_type*> anim_sfx;
    std::vector<uint8_t> anim_flags;  // with which each of them is created

    uint32_t GetNumSFX() const { return static_cast<uint32_t>(anim_sfx.size()); }
    void Remove(uint32_t index);  // the last one takes its place
};

struct S_AnimInfo {
    static constexpr unsigned kNameSize = 32;

    char anim_name[kNameSize] = "";  // with its ending; cut where it is too long
    uint32_t anim_hash = 0xFFFFFFFF;
    RtAnimAnimation* anim_data = nullptr;
    const ClumpBehaviour::CClumpBehaviour* owner = nullptr;  // who added it first, while he lives
    OwnedPtr<S_AnimSFXInfo> m_animSfxInfo;
    bool sub_anim = false;  // moves only a part of the skeleton
    bool isValid = false;

    S_AnimSFXInfo& GetSFXInfo();  // made when it is first asked for
    void Clear() { *this = {}; }
};

enum E_AddAnimReturnID { E_ANIM_ADD_FAILED, E_ANIM_ALREADY_EXISTS, E_ANIM_IS_SUB_ANIM, E_ANIM_ADD_OK };

class CAnimationManager {
public:
    static constexpr uint32_t mMaxAnimations = 512;

    // Fails for a resource that is no skeletal animation, and when the list is full. One that doesn't fit the
    // hierarchy is reported and added all the same. Hierarchy and owner may be null.
    E_AddAnimReturnID AddAnimation(const RWSGUID* resourceId, const RpHAnimHierarchy* hierarchy,
                                   const ClumpBehaviour::CClumpBehaviour* owner);
    void RemoveAnimation(const RtAnimAnimation* anim);
    void ClearAnim(uint32_t index);
    void FreeAnims();  // all but the global ones
    void SetGlobalAnimCount(uint32_t count) { mGlobalAnimCount = count; }
    // His animations go to the next one who adds them.
    void ForgetOwner(const ClumpBehaviour::CClumpBehaviour* owner);
    void SfxResourceHandleRemoved(const RWSGUID* resourceId);  // the effects manager's own copy of the id

    // kNoAnim when there is none; case is ignored.
    uint32_t FindAnimationID(const char* name) const;
    // Among those that he has added, the first whose name begins with that of the cutscene.
    uint32_t FindIGCAnimationID(const char* igcName, const ClumpBehaviour::CClumpBehaviour* owner) const;
    bool AlreadyExists(const RtAnimAnimation* anim) const;

    uint32_t GetNumberAnimations() const { return mNumberAnimations; }  // empty places among them
    // A place outside the list is reported and reads as an empty one.
    RtAnimAnimation* GetAnimationData(uint32_t index) const { return Read(index).anim_data; }
    const char* GetAnimationName(uint32_t index) const;
    uint32_t GetAnimationNameHash(uint32_t index) const { return Read(index).anim_hash; }
    bool GetAnimationIsSub(uint32_t index) const { return Read(index).sub_anim; }
    S_AnimInfo* GetAnimationInfo(uint32_t index);  // null outside

    bool IsAnimCompatible(const RpHAnimHierarchy* hierarchy, uint32_t index) const;
    void CheckAnimIsCompatible(const RpHAnimHierarchy* hierarchy, uint32_t index) const;  // only reports

private:
    const S_AnimInfo& Read(uint32_t index) const;
    uint32_t FindAnimation(const RtAnimAnimation* anim) const;

    S_AnimInfo mAnims[mMaxAnimations];
    uint32_t mNumberAnimations = 0;
    uint32_t mGlobalAnimCount = 0;  // at the front
};

bool AnimationIsCompatibleWithHierarchy(const RtAnimAnimation* anim, const RpHAnimHierarchy* hierarchy, int& animCount);
bool IsSubAnimName(const char* name);

}  // namespace Animation

extern Animation::CAnimationManager gAnimManager;
