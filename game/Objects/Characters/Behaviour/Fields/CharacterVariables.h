// A character's handles to the variables that it shares with its state graph.
//
// Requests ("Do...") stay true until the graph or the controller takes them back. Names and first values are in one
// table, in CharacterVariables.cpp.
#pragma once

#include "game/KeskTransition/S_Data.h"

namespace Characters {

struct CharacterVariables {
    using Variable = StateTransition::S_DataObject;

    // What the character tells in every tick.
    Variable mCurrentHealthSDO, mStickMagnitudeSDO, mMovementValueSDO, mTurnAmountSDO, mStateModeSDO;
    Variable mAnimReachedEndSDO, mSubAnimReachedEndSDO, mStateTimeSDO, mSubAnimTimeSDO;
    Variable mBeenHitGroundSDO, mBeenHitAirSDO;
    // Jumping, swimming and other ways to move.
    Variable mJumpSDO, mDoubleJumpSDO, mIsJumpingSDO, mJumpVelocityYSDO, mLandedSDO, mTeleportSDO, m_glideSDO;
    Variable mSwimmingSDO, mForceSwimmingSDO, mUnderWaterSDO, mDiveBlockedSDO, mIsWaterJumping;
    Variable mUpThrustSDO, mUpthrustStartedSDO, mDoBlockPushSDO, m_doPushSDO, mSlowed;
    // Striking.
    Variable mDoAttackSDO, mDoAttackSuperSDO, mDoAttackProjectileSDO, mDoTauntSDO, mCombatIdleSDO, mComboIterationSDO;
    Variable m_projectileChargeTimeSDO, m_hitCounterSDO, m_hitCountModifierSDO, m_specialAttackCounterSDO;
    // Being struck.
    Variable mDoFlinchSDO, mDoKnockdownSDO, mOnFireSDO, mCanDeflectSDO, mDoDeflectSDO, mDyingSDO, mDestroySDO;
    // The graph's own business.
    Variable mDoAnimationOverride, mIdleTypeSDO, mMoveAmountSDO, mProgressStateSDO, mFailStateSDO;

    float mStateMode = 0;
    const char* mOverrideAnim = nullptr;  // stays its giver's
};

}  // namespace Characters
