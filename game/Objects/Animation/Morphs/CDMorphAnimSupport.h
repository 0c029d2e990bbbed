// The delta-morph animations of one character: its face, its ropes, its weapon. One of them plays at a time.
//
// The name of a resource says what it deforms: "wink.Face.dma" belongs to the atomic tagged "Face", and goes with the
// cutscene "wink" and the skeletal animation "wink.anm".
#pragma once

#include <cstdint>
#include <vector>

#include "game/QuorveFrameWork/RWSGUID.h"
#include "game/System/Types/AtomicTags.h"

namespace RWS {
class CResource;
}

namespace Animation {

enum E_DMorph_PlayMode { E_DMPMode_PlayOnce, E_DMPMode_Loop };
enum E_DMorph_State { E_DMState_Stopped, E_DMState_Started, E_DMState_Playing, E_DMState_Ended };

struct SDMorphAnimInfo {
    static constexpr unsigned kNameSize = 48;

    char dmAnimName[kNameSize] = "";
    char igcName[kNameSize] = "";  // what stands before the first dot
    AtomicTags::E_AtomicType atomicType = AtomicTags::E_AtomicTypeCount;
    RpAtomic* atomic = nullptr;  // without one it can be selected, but never plays
    RWSGUID resourceId;          // not its data: a zone's animation may go before the character does
    int animIndex = -1;          // of the skeletal animation that it goes with
};

class CDMorphAnimSupport {
public:
    static constexpr uint32_t kMaxAnims = 10, kNone = 0xFFFFFFFF;

    explicit CDMorphAnimSupport(RpClump* clump = nullptr) : mClump(clump) {}
    CDMorphAnimSupport(const CDMorphAnimSupport&) = delete;
    CDMorphAnimSupport& operator=(const CDMorphAnimSupport&) = delete;

    // False for another kind of resource, for one without a name or with a known one, and when the list is full.
    bool AddAnimation(const RWSGUID* resourceId);
    bool AddAnimation(const RWS::CResource* resource, const char* type, const char* name);
    void SetClump(RpClump* clump);  // only while nothing plays
    void PrepareAllAnimAtomics();   // each looks for its atomic again

    // Selecting stops what plays.
    bool SetAnimation(const char* animName);
    bool SetAnimationByAnimIndex(int animIndex);
    bool SetIGCAnimation(const char* igcName);
    uint32_t GetAnimIndex(const char* animName) const;

    void Start();
    void Stop();  // the mesh is itself again
    bool StartAnimation(const char* animName);
    bool StartIGCAnimation(const char* igcName);
    void Skip();  // the next update stops it
    void NotifyAnimEnded() { mState = E_DMState_Ended; }
    void Update(float seconds);

    void SetPlayMode(E_DMorph_PlayMode mode) { mPlayMode = mode; }
    void SetAnimTimeModifier(float modifier);
    void SetAnimTime(float seconds);
    E_DMorph_State GetState() const { return mState; }

    uint32_t GetNumAnimations() const { return static_cast<uint32_t>(mDMorphAnims.size()); }
    const char* GetAnimationBaseName(int index) const;  // null outside
    int GetLinkedAnimIndex(int index) const;            // -1 outside
    void LinkDMorphToAnim(int index, int animIndex);

private:
    static RpAtomic* DMorphLoopCB(RpAtomic* atomic, void* data);
    bool Has(int index) const { return static_cast<uint32_t>(index) < GetNumAnimations(); }
    void PrepareAnimAtomic(SDMorphAnimInfo* info);
    void ClearAllAnimAtomics();
    void StopIfRunning();
    SDMorphAnimInfo* GetPlayable();  // the selected one; null, with a report, when it can't play

    std::vector<SDMorphAnimInfo> mDMorphAnims;
    E_DMorph_PlayMode mPlayMode = E_DMPMode_PlayOnce;
    E_DMorph_State mState = E_DMState_Stopped;
    uint32_t mCurrentAnimIndex = kNone;
    float mAnimTimeModifier = 1;
    RpClump* mClump;
};

}  // namespace Animation
