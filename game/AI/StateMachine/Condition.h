// What a transition of a mind asks. Distances count along the ground; what asks about somebody who isn't there is
// false.
#pragma once

#include <cstdint>

#include "game/System/toolkits/math/NVec3.h"

class KeskPropertyGroup;
namespace Characters {
class CAIController;
class CCharacterBehaviour;
}  // namespace Characters

namespace AI {

class CStateMachine;

class Condition {
public:
    virtual ~Condition() = default;
    virtual bool EvaluateCondition(CStateMachine& machine) = 0;
};

// The caller's. Null for a group of an unknown type, and for one that names a timer that doesn't exist.
Condition* CreateCondition(const KeskPropertyGroup& group, CStateMachine& machine);
Condition* CreateCustomCondition(const KeskPropertyGroup& group, CStateMachine& machine);  // not timers and variables

// Diagrams hold the numbers of these four.
enum eSource : int32_t { eSource_None, eSource_Us, eSource_Target, eSource_Attacker, eSource_Player, eSource_Num };
enum eSituationType : int32_t { eSituation_NumEnemies, eSituation_Num };
enum eRangeType : int32_t {
    eRange_Targeting,
    eRange_Melee,
    eRange_Shoot,
    eRange_GuardMin,
    eRange_GuardMax,
    eRange_Specified,
    eRange_Num
};
enum eStatusType : int32_t {
    eStatus_HasAttackSlot,
    eStatus_IsAttacking,
    eStatus_IsHitNormal,
    eStatus_IsHitKnockdown,
    eStatus_IsDying,
    eStatus_IsDead,
    eStatus_HasNewAttacker,
    eStatus_AttackedByPlayer,
    eStatus_HasTarget,
    eStatus_IsAttackWindowOpen,
    eStatus_IsAttackRequested,
    eStatus_IsInvincible,
    eStatus_HasWaypoint,
    eStatus_AtWaypoint,
    eStatus_FacingWaypointDir,
    eStatus_WaypointComplete,
    eStatus_HasPressurePad,
    eStatus_AtPressurePad,
    eStatus_OnHazard,
    eStatus_IsDoingJumpToMe,
    eStatus_AtSpawnpoint,
    eStatus_FacingSpawnpointDir,
    eStatus_CanShoot,
    eStatus_TargetLineOfSight,
    eStatus_IsStuck,
    eStatus_TargetOnSameMesh,
    eStatus_IsJumping,
    eStatus_Num
};

Characters::CAIController* GetSourceController(const CStateMachine& machine, eSource source);  // or null
float GetCharacterRange(const Characters::CCharacterBehaviour* character, eRangeType type);
bool InRange2D(const NVec3& a, const NVec3& b, float range);
bool InRange2D(const Characters::CCharacterBehaviour* a, const Characters::CCharacterBehaviour* b, float range);
bool IsFacingDir2D(const NVec3& facing, const NVec3& direction, float leastCosine);  // both level, and of length 1

// The modifier, when it is above 0, says how near is "at", in metres, or how exact is "facing", in degrees.
bool HasStatus(const Characters::CAIController& subject, eStatusType status, float modifier);

}  // namespace AI
