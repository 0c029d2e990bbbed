// A model with a skeleton: the base of every character.
//
// In play a state graph makes the pose and only borrows the skeleton and the names of the animations from here. The
// class's own player leads in cutscenes (AdvanceOwnPlay), and keeps the time of one that is hidden (ForceSkip).
//
// Bone matrices are in the entity's space. A model without a skeleton has no bones and plays nothing; everything here
// bears that. Animations are places in gAnimManager.
#pragma once

#include "game/Objects/Animation/CAnimationManager.h"
#include "game/Objects/Animation/EffectList.h"
#include "game/Objects/Animation/s_Mount.h"
#include "game/Objects/Clumps/CClumpWithCollision.h"

class CBoundsUpdater;
struct RpHAnimInterpFrame;
struct RtAnimInterpolator;
namespace Effects {
struct SFX_add_info;
struct SFX_instance;
struct SFX_instance_callbacks;
}  // namespace Effects

namespace Animation {

inline constexpr uint32_t kNoBone = 0xFFFFFFFF;

enum E_AnimState { E_AnimStopped, E_AnimPlaying };
enum E_AnimBlendMode { E_BlendNone, E_BlendDynamic, E_BlendSequential };
enum E_AnimPlayMode { E_PlayOnce, E_PlayForever };
enum E_AnimHierarchySpace { E_LocalSpace, E_WorldSpace };

class CAnimBehaviour : public ClumpBehaviour::CClumpWithCollision {
public:
    explicit CAnimBehaviour(const RWS::CAttributePacket& packet);
    ~CAnimBehaviour() override;

    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    void PostCreate(const RWS::CAttributePacket* packet) override;
    void HandleEvents(RWS::CMsg& msg) override;
    virtual void Update(float seconds);          // effects and bounds; no animation advances
    virtual void SkippingUpdate(float seconds);  // the own player advances; the bones stay
    virtual void PostUpdate(float seconds);      // the mounts
    void ForceSkip(bool skip) { m_forcedSkip = skip; }
    bool IsForcedSkip() const { return m_forcedSkip; }
    bool ShouldSkipUpdate() const { return m_forcedSkip; }  // never for being far or out of sight
    const char* GetCharacterName() const { return mClumpName; }

    // Its animations.
    void AddAnimation(const RWSGUID* resourceId);
    virtual void AddZonalAnimation(const RWSGUID* resourceId);  // one that comes later, with a zone
    void RemoveAnimation(const char* name);
    virtual void SetupMissingStateMachineAnimIndexes() {}
    uint32_t GetAnimationID(const char* name) const { return gAnimManager.FindAnimationID(name); }  // or kNoAnim
    uint32_t GetIGCAnimationID(const char* name) const { return gAnimManager.FindIGCAnimationID(name, this); }
    RtAnimAnimation* GetAnimationData(uint32_t id) const;  // null for none
    uint32_t GetNumAnimations() const { return gAnimManager.GetNumberAnimations(); }

    // Bones: tags (ids) are the artist's numbers, references are places in the hierarchy.
    RpHAnimHierarchy* GetAnimHierarchy() const { return mHierarchy; }
    int GetBoneReference(uint32_t tag) const;           // -1 when there is none
    RwMatrix* GetBoneMatrix(uint32_t reference) const;  // null outside
    bool GetBoneMatrix(uint32_t reference, RwMatrix& matrix) const;
    void SetHierarchySpace(E_AnimHierarchySpace space);

    // The own player (AnimPlayer.cpp). The root-motion bone's way can be taken out of the pose and reported as a
    // velocity (ve), as a change of place (pe), or as a velocity and a turn (re). False when there is nothing to play.
    bool SetAnim(uint32_t id, E_AnimPlayMode mode, bool ve, bool pe, bool preserveSub, bool re);
    void Start();
    void Stop();
    uint32_t GetCurrentAnim() const { return mCurrentAnim; }
    bool IsAnimPlaying() const { return mAnimState == E_AnimPlaying; }
    bool IsAnyAnimPlaying() const { return IsAnimPlaying(); }
    bool AnimReachedEnd() const { return mAnimReachedEnd; }  // in its last step
    bool GetBlending() const { return mNextAnim != kNoAnim; }
    float GetCurrentAnimTime() const;
    float GetCurrentAnimDuration() const;
    void SetCurrentAnimTime(float seconds);
    void AddAnimTime(float seconds);
    virtual void SetAnimTimeModifier(float modifier);
    float GetAnimTimeModifier() const { return mAnimTimeModifier * mGeneralSpeedScaler; }
    // Parts of the skeleton are moved by state graphs, never by the own player.
    bool SubAnimReachedEnd() const { return false; }
    float GetCurrentSubAnimTime() const { return 0; }

    // The own player leads from SetAnim or BlendToAnim until a state graph enters a state and calls EndOwnPlay. A state
    // without an animation calls AdvanceOwnPlay: when that is true, the entity has been moved by the animation's change
    // of place, and the skeleton's interpolator holds the pose to be shown.
    bool AdvanceOwnPlay(float seconds);
    void EndOwnPlay();
    bool OwnPlayerLeads() const { return m_ownPlayerLeads; }

    // Root motion of the own player.
    void SetVEBone(uint32_t reference);
    virtual NVec3 GetCurrentVEDisplacement() { return mVEBoneDisplacement; }
    float GetCurrentRERotation() const { return mRERotation; }  // degrees
    bool IsREEnabled() const { return mNextInterpolator->RE_enabled; }
    // The entity goes to where the bone is: now, or when the animation ends or changes.
    void RemoveEndDisplacement();
    void SetRemoveEndDisplacement(bool remove) { mRemoveEndDisplacement = remove; }

    // Mounts (AnimMounts.cpp).
    void UpdateMounts() { UpdateMountsUsingFrameMatrix(GetMatrix()); }
    void UpdateMountsUsingFrameMatrix(const RwMatrix* matrix);
    void SendMounts();
    int GetMountAlpha(int mount) const;

    // Effects that belong to the entity and to its animations (AnimEffects.cpp).
    class CallbackRegister;
    // The data of their callbacks is the CAnimBehaviour*.
    virtual void GetEffectsCallbacks(Effects::SFX_instance_callbacks& callbacks);
    void AddEffectType(const Effects::SFX_add_info* info);  // constant ones begin, the others wait for their animation
    void UpdateSFX();                                       // starts those of the own player's animation, at each loop
    void AddAnimSFX(S_AnimInfo* anim);
    void DestroyAnimSFX(S_AnimInfo* anim);  // lets go of those that are linked to it
    // With a name, that effect from now on; at first the general one. A blocked blow looks like any other.
    void CreateHitEffect(const RwV3d* position, const RwV3d* direction, bool blocked, const char* name);
    void ShowConstantSfx(bool show);
    void DestroyConstantSFX();
    void DestroyCurrentSFX(bool all);  // else only those that are linked or never end
    void KillCurrentSFX() { DestroyCurrentSFX(true); }
    void DisconnectSFXInstances();  // they stay where they are
    void DisconnectSFXSystem();     // what ends by itself plays on alone; no animation starts any again
    void RemoveSFXInstance(const Effects::SFX_instance* instance) { m_current_sfx_handles.Remove(instance); }
    void RemoveConstantSFXInstance(const Effects::SFX_instance* instance) { m_ConstantEffects.Remove(instance); }
    // What an animation starts, for everybody who plays it. kNoAnim stands for the current one.
    void AssociateAnimation(uint32_t anim, Effects::SFX_type* type, uint8_t flags);
    uint32_t GetNumSFX(uint32_t anim) const;
    bool GetLocalTrails() const { return mLocalTrails; }

    uint32_t mVEBoneTag = 9999;       // of the root-motion bone
    uint32_t mVEBoneIndex = kNoBone;  // its reference

    // The game itself doesn't use these.
    virtual void SetupStateMachineAnimIndexes() {}
    float GetAnimDuration(uint32_t id) const;
    bool GetAnimIsSub(uint32_t id) const { return gAnimManager.GetAnimationIsSub(id); }
    // From the pose of the moment, which stands still meanwhile.
    bool BlendToAnim(uint32_t id, float seconds, E_AnimPlayMode mode, bool ve, bool pe, bool preserveSub, bool re);
    bool SyncAnim(uint32_t id, E_AnimPlayMode mode, bool);
    void SetAnimPlayMode(E_AnimPlayMode mode) { mAnimPlayMode = mode; }
    E_AnimPlayMode GetAnimPlayMode() const { return mAnimPlayMode; }
    bool IsFinished() const { return mAnimState == E_AnimStopped; }
    uint32_t GetLoopCount() const { return m_loopCount; }
    void SubAnimTime(float seconds) { AddAnimTime(-seconds); }
    bool IsSubAnimPlaying() const { return false; }
    NVec3 GetCurrentPEDisplacement() const { return mPEBoneDisplacement; }
    void ClearVEDisplacement();
    void RemoveVENextFrame() { mRemoveVENextFrame = true; }
    RpHAnimInterpFrame* GetCentreBoneInterpFrame() const;  // of the bone with tag 0, or null
    Effects::SFX_type* GetSFXType(uint32_t index, uint32_t anim) const;
    uint8_t GetSFXFlag(uint32_t index, uint32_t anim) const;
    void SetSFXFlag(uint32_t anim, uint32_t index, uint8_t flags);  // adds them
    void RemoveSFXType(uint32_t index, uint32_t anim);              // the last one takes its place
    void RemoveSFXTypes(uint32_t index1, uint32_t index2, uint32_t anim);
    void SetLocalTrails(bool local) { mLocalTrails = local; }
    void SetLocalHitEffects(bool local) { mLocalHitEffects = local; }
    bool GetLocalHitEffects() const { return mLocalHitEffects; }

protected:
    void Advance(float step);  // the own player, by so much of its own time
    void MoveByPEDisplacement();
    void TurnRootEffects();  // those that hang on the entity's root face anew after a sudden turn

    const RWS::CAttributePacket mAttr;  // that it was made from
    static constexpr uint32_t C_MAX_CONST_SFX_PER_ENTITY = 4;
    EffectList<C_MAX_CONST_SFX_PER_ENTITY> m_ConstantEffects;

private:
    // One side of a blend.
    struct S_Interpolator {
        RtAnimInterpolator* interpolator = nullptr;  // the pool's
        NVec3 VE_prev_disp;                          // the root-motion bone at the last step
        float RE_prev_rot = 0;
        bool VE_enabled = false, PE_enabled = false, RE_enabled = false;
    };
    struct s_MountRef {
        s_Mount MountData;
        int BoneTag = 0;                      // below 0: the entity's own frame
        const RwMatrix* SrcMatrix = nullptr;  // the bone's
        bool Enable = false;
        RWS::CEventId Message;
    };
    static constexpr uint32_t kNumMounts = 8;
    using CurrentEffects = EffectList<16>;

    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CAnimBehaviour> kAttributes;
    void ReadMount(const RWS::CAttributeCommand& command);
    void InitMounts();

    void AddEffectResource(const RWSGUID& id);
    void CreateConstantSFX();  // those that wait
    S_AnimSFXInfo* FindSFXInfo(uint32_t anim) const;
    bool HasSFX(uint32_t index, uint32_t anim) const;

    static RtAnimInterpolator* InterpolatorLoopCB(RtAnimInterpolator* interpolator, void* data);
    void SetNextInterpolator();
    void BeginAnim(E_AnimPlayMode mode, bool ve, bool pe, bool re);
    void OnBlendFinished();
    void CalculateAnimDisplacement();
    bool HasLiveAnim() const;

    RpHAnimHierarchy* mHierarchy = nullptr;  // the clump's
    OwnedPtr<CBoundsUpdater> m_BoundsUpdater;
    std::vector<s_MountRef> mMounts;  // all, or none
    char mClumpName[32] = "";
    bool m_forcedSkip = false;

    S_Interpolator mInterpolators[2];
    S_Interpolator* mNextInterpolator = &mInterpolators[0];  // comes in
    S_Interpolator* mPrevInterpolator = &mInterpolators[1];
    RtAnimInterpolator* mTargetInterpolator = nullptr;     // whose time advances: the skeleton's, or that coming in
    uint32_t mCurrentAnim = kNoAnim, mNextAnim = kNoAnim;  // the second only during a blend
    float mBlendDuration = 0, mBlendTime = 0;              // seconds: in all, left
    float mAnimTimeModifier = 1, mGeneralSpeedScaler = 1;
    E_AnimState mAnimState = E_AnimStopped;
    E_AnimBlendMode mBlendMode = E_BlendSequential;
    E_AnimPlayMode mAnimPlayMode = E_PlayOnce;
    uint32_t m_loopCount = 0;
    bool mAnimReachedEnd = false;
    bool m_ownPlayerLeads = false;

    NVec3 mVEBoneDisplacement, mPEBoneDisplacement;  // of the last step
    float mRERotation = 0;
    bool mRemoveEndDisplacement = false, mRemoveVENextFrame = false;

    CurrentEffects m_current_sfx_handles;
    std::vector<Effects::SFX_type*> m_waitingConstants;
    Effects::SFX_type* m_HitEffect = nullptr;
    const RtAnimAnimation* m_CurrentSFXAnimPtr = nullptr;  // whose effects were started last
    float m_CurrentSFXAnimTime = 0;
    bool m_SFXEnabled = true;
    bool mLocalTrails = false, mLocalHitEffects = false;
};

}  // namespace Animation
