// Shows that a player has changed heroes: one effect travels from the old one to the new, another plays on him.
//
// There is one for each player, in a stream that outlives the zones. The effects are attached to it, and named.
#pragma once

#include "game/Objects/Effects/Instances/EffectWrapper.h"
#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"
#include "game/System/Audio/CAudioRelay.h"

struct RpSpline;
namespace RWS::MainLoop {
struct sUpdateData;
}

namespace Characters {

class CCharacterSwap : public RWS::Entity<CCharacterSwap, CBaseBehaviour>, public Audio::CAudioRelay {
public:
    CCharacterSwap();
    ~CCharacterSwap() override;
    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    void PostCreate(const RWS::CAttributePacket* packet) override;

    // Nothing is shown without both heroes, or without a swap for that pad's player.
    static void Swap(uint32_t pad, CCharacterBehaviour* source, CCharacterBehaviour* target);
    static bool IsShowing(uint32_t pad) { return pad < kNumSlots && mInstancePl[pad] && mInstancePl[pad]->mIsActive; }

private:
    static constexpr uint32_t kNumSlots = 5;
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CCharacterSwap> kAttributes;
    static inline CCharacterSwap* mInstancePl[kNumSlots] = {};

    void Begin(CCharacterBehaviour* source, CCharacterBehaviour* target);
    void PlaySwapSound(const NVec3&);
    void Tick(const RWS::MainLoop::sUpdateData& frame);
    void End() { mIsActive = false; }

    unsigned mPlayerNumber = 0;  // from 1
    const char *mSwapTransitionEffectName = nullptr, *mSwapTargetEffectName = nullptr, *mSoundEffectName = nullptr;
    Effects::SFX_type *mSFXTypeHandleTransition = nullptr, *mSFXTypeHandleTarget = nullptr;
    float mTransitionEffectSpeed = 0;  // parts of the way in a second

    bool mIsActive = false;
    RWS::WeakPtr<CCharacterBehaviour> mSource, mTarget;
    Sfx::EffectWrapper mTransitionEffectWrapper, mTargetEffectWrapper;
    float mTransitionEffectPos = 0;  // 0: at the source, 1: at the target
    RpSpline* m_spline;
};

}  // namespace Characters
