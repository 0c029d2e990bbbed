// CCharacterBehaviour: the names and first values of the variables that it shares with its state graph.
#include "game/KeskTransition/CStateMachine.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"

namespace Characters {

namespace {

using StateTransition::E_Boolean;
using StateTransition::E_Float;
using StateTransition::E_Integer;
using Variables = CharacterVariables;

// They are made in this order; those without a type by whoever writes them first.
constexpr struct {
    Variables::Variable Variables::*handle;
    const char* name;
    StateTransition::E_DataType type = StateTransition::E_NoData;
    int initial = 0;
} kStateVariables[] = {
    {&Variables::mLandedSDO, "Landed", E_Boolean, true},
    {&Variables::mMovementValueSDO, "MovementValue", E_Float},
    {&Variables::mIsJumpingSDO, "IsJumping", E_Boolean},
    {&Variables::mJumpSDO, "DoJump", E_Boolean},
    {&Variables::mTeleportSDO, "DoTeleport", E_Boolean},
    {&Variables::mDoubleJumpSDO, "DoDoubleJump", E_Boolean},
    {&Variables::mJumpVelocityYSDO, "JumpVelocityY", E_Float},
    {&Variables::mCombatIdleSDO, "CombatIdle", E_Boolean},
    {&Variables::mDestroySDO, "Destroy", E_Boolean},
    {&Variables::mDyingSDO, "Dying", E_Boolean},
    {&Variables::mDoFlinchSDO, "DoFlinch", E_Boolean},
    {&Variables::mDoDeflectSDO, "DoDeflect", E_Boolean},
    {&Variables::mCanDeflectSDO, "CanDeflect", E_Boolean},
    {&Variables::mDoKnockdownSDO, "DoKnockdown", E_Boolean},
    {&Variables::mOnFireSDO, "OnFire", E_Boolean},
    {&Variables::mDoAnimationOverride, "DoAnimOverride", E_Boolean},
    {&Variables::mDoTauntSDO, "DoTaunt", E_Boolean},
    {&Variables::mDoBlockPushSDO, "DoBlockPush", E_Boolean},
    {&Variables::mSwimmingSDO, "DoSwim", E_Boolean},
    {&Variables::mUpThrustSDO, "DoUpThrust", E_Boolean},
    {&Variables::mForceSwimmingSDO, "ForceSwim", E_Boolean},
    {&Variables::mUnderWaterSDO, "UnderWater", E_Boolean},
    {&Variables::mDiveBlockedSDO, "DiveBlocked", E_Boolean},
    {&Variables::mUpthrustStartedSDO, "UpthrustStarted", E_Boolean},
    {&Variables::mComboIterationSDO, "CombatIteration", E_Integer},
    {&Variables::mDoAttackSDO, "DoAttack", E_Boolean},
    {&Variables::mDoAttackSuperSDO, "DoAttackSuper", E_Boolean},
    {&Variables::mDoAttackProjectileSDO, "DoAttackProjectile", E_Boolean},
    {&Variables::mIsWaterJumping, "WaterJump", E_Boolean},
    {&Variables::mSlowed, "Slowed", E_Boolean},
    {&Variables::m_projectileChargeTimeSDO, "ProjectileChargeTime", E_Float},
    {&Variables::m_hitCounterSDO, "HitCounter", E_Float},
    {&Variables::m_hitCountModifierSDO, "HitCountModifier", E_Float, 1},
    {&Variables::m_specialAttackCounterSDO, "SpecialAttackCounter", E_Integer},
    {&Variables::m_doPushSDO, "DoPush", E_Boolean},
    {&Variables::m_glideSDO, "DoGlide", E_Boolean},
    {&Variables::mCurrentHealthSDO, "CurrentHealth"},
    {&Variables::mStickMagnitudeSDO, "StickMagnitude"},
    {&Variables::mTurnAmountSDO, "TurnAmount"},
    {&Variables::mStateModeSDO, "StateMode"},
    {&Variables::mAnimReachedEndSDO, "AnimReachedEnd"},
    {&Variables::mSubAnimReachedEndSDO, "SubAnimReachedEnd"},
    {&Variables::mStateTimeSDO, "StateTime"},
    {&Variables::mSubAnimTimeSDO, "SubAnimTime"},
    {&Variables::mBeenHitGroundSDO, "BeenHitGround"},
    {&Variables::mBeenHitAirSDO, "BeenHitAir"},
    {&Variables::mIdleTypeSDO, "IdleType"},
    {&Variables::mMoveAmountSDO, "MoveAmount"},
    {&Variables::mProgressStateSDO, "ProgressState"},
    {&Variables::mFailStateSDO, "FailState"},
};

}  // namespace

void CCharacterBehaviour::Set(Variable& variable, bool value) { mStateMachine->SetData(variable, value); }
void CCharacterBehaviour::Set(Variable& variable, float value) { mStateMachine->SetData(variable, value); }

void CCharacterBehaviour::NameStateVariables() {
    for (const auto& variable : kStateVariables) (this->*variable.handle).SetName(variable.name);
}

void CCharacterBehaviour::InitialiseStateMachineVariables() {
    for (const auto& [handle, name, type, initial] : kStateVariables) {
        if (type == E_Boolean) Set(this->*handle, initial != 0);
        if (type == E_Integer) mStateMachine->SetData(this->*handle, initial);
        if (type == E_Float) Set(this->*handle, static_cast<float>(initial));
    }
}

}  // namespace Characters
