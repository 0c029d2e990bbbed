// What an artist attached to a clump entity, played without a state graph: a skeletal animation, those of colours (CM)
// and texture coordinates (UV), particles (PX) and a delta-morph. They are grouped into the same named states as the
// entity's models; one state is current.
//
// It moves once a frame, with iMsgRunningTick, which its owner links and hands on. The skeletal animation gives all
// others their length: without one, colours and coordinates move only by their idle flags. What is stopped emits no
// particles. Clumps that are far away or weren't drawn in the last picture skip their updates and catch up later; who
// waits for the end of an animation calls EnableForcedUpdates.
#pragma once

#include "game/QuorveFrameWork/Entities/AttributeTable.h"

#include <cstdint>
#include <forward_list>

#include "platform/rw/core/OwnedPtr.h"

class ParticleX_Handle;
struct RpClump;
struct RpDMorphAnimation;
struct RpHAnimHierarchy;
struct RtAnimAnimation;
struct RtDict;
struct RwMatrixTag;
namespace RWS {
class CAttributeCommand;
class CAttributePacket;
struct CMsg;
namespace MainLoop {
struct sUpdateData;
}
}  // namespace RWS

// What happens when an animation ends.
enum SimpleAnimationStyle {
    SIMPLE_ANIMATION_STYLE_CYCLE,  // it begins again
    SIMPLE_ANIMATION_STYLE_RESET,  // and so do its particles
    SIMPLE_ANIMATION_STYLE_STOP,   // it stands at its end
    SIMPLE_ANIMATION_STYLE_FINAL,  // and the clump is hidden
};
enum SimpleAnimationState { SIMPLE_ANIMATION_STATE_STOPPED, SIMPLE_ANIMATION_STATE_PLAYING };

class CSimpleAnimation {
public:
    struct sClumpAnimState {
        static constexpr int kMaxAnims = 4;
        sClumpAnimState();
        ~sClumpAnimState();

        RpHAnimHierarchy* m_hierarchy = nullptr;
        RtAnimAnimation* m_Anims[kMaxAnims] = {};  // the first is the default
        int m_NumAnims = 0;
        const char* m_stateName = nullptr;  // the caller's, like the clump
        OwnedPtr<ParticleX_Handle> m_PxHandle;
        RpClump* m_clump = nullptr;
        RpDMorphAnimation* mpDMorphAnim = nullptr;
    };

    virtual void HandleEvents(RWS::CMsg& msg);
    virtual void HandleAttributes(const RWS::CAttributePacket& packet);
    virtual ~CSimpleAnimation() = default;
    virtual void SetClumpState(const char* state);  // an unknown name leaves none current
    // Hooks, which may change the state.
    virtual void SAnimationStarted() {}
    virtual void SAnimationStopped() {}  // at every end, also that of a loop
    virtual void SAnimationUpdate() {}   // at every update that isn't skipped

    // The state that a resource belongs to: what stands behind the first @ or + of its name, else "DefaultState".
    static const char* GetStateName(const char* resourceName);
    static bool IsStateName(const char* stateName, const char* file);  // the file's state begins with the name
    // Among the attached resources, whose endings don't count, then in the state's bundles. Null without one.
    static void* FindFirstResourceOfType(const RWS::CAttributePacket& packet, const char* type, const char* stateName);

    void InitState(RpClump* clump, const RWS::CAttributePacket& packet, const char* state);
    void AddState(RpClump* clump, RtAnimAnimation* anim, RpDMorphAnimation* dmAnim, RtDict* uvDict, RtDict* cmDict,
                  RtDict* pxDict, const char* state);
    // "DefaultState" out of the first attached bundle, on a clone of its model that the caller is to destroy.
    void Init(const RWS::CAttributePacket& packet);

    // Playing. Times are seconds.
    void SAnimationStart();
    void SAnimationStop();  // as the style says: one that cycles begins again
    void SAnimationStop(float stopTime);
    void SimpleAnimationFinalise(bool stopRender);  // jumps to the end and stays there
    bool SAnimationIsPlaying() const { return GetDuration() > m_time; }
    float SetTime(float time);
    float SetTimePXA(float time);  // of the particles alone; returns the animation's
    float GetCurrentTime() const { return m_time; }
    float GetDuration() const;  // of what the skeleton plays; 0 without
    void SetTimeModifier(float modifier) { m_TimeModifier = modifier; }
    void SetSAnimationStyle(SimpleAnimationStyle style) { m_AnimationStyle = style; }
    SimpleAnimationStyle GetSAnimationStyle() const { return m_AnimationStyle; }
    void SetSAnimationState(SimpleAnimationState state) { m_AnimationState = state; }
    SimpleAnimationState GetSAnimationState() const { return m_AnimationState; }
    SimpleAnimationState GetAnimationState() const { return m_AnimationState; }
    void SetAnim(uint32_t index);           // of those that the state holds
    void StoreAnim(RtAnimAnimation* anim);  // a fifth is refused
    void PlayNextAnim() {}

    void SAnimationUpdate(const RWS::MainLoop::sUpdateData& frame);
    // One kind by itself, for an owner that doesn't hand on the tick.
    void SAnimationUpdateANM(float seconds);
    void SAnimationUpdateCMA(float seconds);
    void SAnimationUpdateUVA(float seconds);
    void SAnimationUpdatePXA(float seconds);

    // What is idle runs on while the animation is stopped.
    void SetIdleUVA(int idle) { m_UVAIdle = idle; }
    void SetIdleCMA(int idle) { m_CMAIdle = idle; }
    void SetIdlePXAE(int idle);
    void SetIdlePXAC(int idle);

    // Particles.
    void SAnimationStartParticlesEmissions();  // unless they are held off
    void SAnimationStopParticlesEmissions();
    void SAnimationStartParticles();
    void SAnimationStopParticles();  // holds them off
    void UpdateParticlesInternal(float dtEmitter, float dtContainer);
    void SetParticleUpdate(bool update) { m_ParticleUpdate = update; }
    int GetNumParticles() const;
    void ClearParticles();    // at once
    void DestroyParticles();  // of all states, for good: those that fly live out their time
    void SetPXScale(float scale);

    // Skipping.
    void HandleCameraDistance(float squaredDistance);  // in every tick, before the update
    void EnableForcedUpdates(bool force);              // counts while an animation that ends by itself plays
    void AlwaysForceUpdate(bool force);
    bool IsForcedUpdated() const { return m_ForceUpdate; }
    bool IsAlwaysForceUpdate() const { return m_AlwaysForceUpdate; }

    // Of the current state; null, 0 or -1 where there is none.
    RpClump* GetClump() const { return mpCurrentAnimationState ? mpCurrentAnimationState->m_clump : nullptr; }
    RpHAnimHierarchy* GetSimpleAnimationHierarchy() const;
    const char* GetName() const { return nullptr; }
    RwMatrixTag* GetBoneMatrix(uint32_t boneRef) const;
    RwMatrixTag* GetNodeMatrix(uint32_t boneRef) const;  // of its frame, relative to the one above
    int GetBonesCount() const;
    int GetBoneRef(uint32_t boneId) const;

protected:
    sClumpAnimState* mpCurrentAnimationState = nullptr;
    float m_forceUpdateRadius = 100;  // squared; nearer clumps never skip an update
    bool m_skipUpdate = false;        // the last update was skipped, unseen or by turns
    bool m_forceSkip = false;         // too far away for any
    bool m_isVisible = true;          // in the last picture

private:
    static const RWS::AttributeTable<CSimpleAnimation> kAttributes;
    void ReadAlwaysForceUpdate(const RWS::CAttributeCommand& command);
    void ReadParticleRadius(const RWS::CAttributeCommand& command);

    ParticleX_Handle* GetParticles() const;
    ParticleX_Handle* GetLeftParticles() const;
    bool IsPlaying() const { return m_AnimationState == SIMPLE_ANIMATION_STATE_PLAYING; }
    bool EndsByItself() const { return m_AnimationStyle >= SIMPLE_ANIMATION_STYLE_STOP; }
    bool DecideToSkip();
    void ChooseDefaultAnim();
    void AdvanceSkeleton(float step);
    void AdvancePlaying(float step);

    sClumpAnimState* m_pPrevState = nullptr;          // its particles run out
    std::forward_list<sClumpAnimState> m_statesList;  // the newest first
    bool m_UVAIdle = false, m_CMAIdle = false, m_PXACIdle = false, m_PXAEIdle = false;
    SimpleAnimationStyle m_AnimationStyle = SIMPLE_ANIMATION_STYLE_CYCLE;
    SimpleAnimationState m_AnimationState = SIMPLE_ANIMATION_STATE_STOPPED;
    float m_time = 0, m_lastUpdatedTime = 0, m_TimeModifier = 1;
    uint32_t m_numSkips = 0, m_currentSkip = 0;  // updates between two full ones; how many of them are gone
    float mPXBoundingRadius = 0;
    bool m_ParticleUpdate = true, m_particlesStopped = false;
    bool m_ForceUpdate = false, m_AlwaysForceUpdate = false;
    bool m_ownerForcesUpdates = false;  // apart from the distance, which is told anew in every tick
};
