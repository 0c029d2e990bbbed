// Moves a character that no player holds. Every character has one, from the AI's manager, who ticks it.
//
// Its mind (AI::CStateMachine) gives it commands, it asks its unit for a path, and it steers the character as a stick
// would: a direction and a share of the speed. A command lasts until the next: who is told nothing walks on. It also
// knows where on the navigation meshes the character is, a player's hero too, and who fights whom.
//
// It hears of each character's end, and forgets him. Waypoints, pads and smart objects may end without a word.
// Without navigation data, and while its character is parked, nothing here runs. Each section names its source file.
#pragma once

#include <vector>

#include "game/AI/StateMachine/CVariableSet.h"
#include "game/Objects/Characters/CharacterMsgs.h"
#include "game/Objects/Characters/Controllers/CCharacterController.h"
#include "game/Objects/Characters/Controllers/cTarvoniCustomNavFilter.h"
#include "game/QuorveFrameWork/Entities/AttributeTable.h"
#include "game/QuorveFrameWork/Messages/WeakPtr.h"
#include "libs/VuxAI/AIAgents/cAIAgent.h"
#include "libs/VuxAI/NavMesh/AILocation.h"
#include "libs/VuxAI/NavMesh/cAIBlocker.h"

class KeskWorkspace;
namespace AI {
class CAiSmartObject;
class CStateMachine;
class UltraPath;
class Waypoint;
struct NavCellSelection;
}  // namespace AI
namespace Interaction {
class CPressurePad;
}
namespace RWS {
class CAttributeCommand;
class CAttributePacket;
}  // namespace RWS

namespace Characters {

class CAIController final : public CCharacterController, public AI::cAIBlocker, public AI::cAIAgent {
public:
    enum ControlState {
        csIdle,
        csGoTo,    // straight at its destination
        csMoveTo,  // along its path
        csSmartObject,
        csFilter,  // through a portal at which something in the level takes over
    };
    enum JumpStatus { jsNone, jsNeeded, jsInitialJump, jsFinalJump, jsFalling };
    enum JumpType { jtNone, jtSingle, jtDouble, jtFall };

    // Made, configured, ticked and ended: CAIController.cpp.
    CAIController();
    ~CAIController() override;
    void CreateStateMachine(KeskWorkspace* workspace);
    void StartStateMachine();
    AI::CStateMachine* GetStateMachine() const { return m_pStateMachine.get(); }  // or null
    void HandleAttributes(const RWS::CAttributePacket& packet);
    void HandleEvents(RWS::CMsg& msg);
    void SetCharacterType(E_CharacterFilter type);
    void SetEnabled(bool enabled) { m_isEnabled = enabled; }
    bool IsEnabled() const { return m_isEnabled && (!m_isDisabledHandle || m_isDisabledHandle->value == 0); }
    void Update(float seconds) override;

    // Who it is, and how it fares.
    NVec3 GetPos() const override { return CCharacterController::GetPos(); }
    const char* GetCharacterTypeString() const;
    bool IsPlayer() const override { return !m_isEnemy; }  // a hero, held by a player or not; friends count as enemies
    bool IsEnemy() const { return m_isEnemy; }
    bool CanJump() const { return !m_isEnemy; }
    bool CanBeSlid() const { return false; }
    bool IsAttacking() const;
    bool IsHitNormal() const;
    bool IsHitKnockdown() const;
    bool IsDying() const;
    bool IsDead() const;
    bool IsStuck() const { return m_isStuck; }
    float GetTimeOnSameSpot() const { return m_timeMovingOnSpot; }  // while it tries to move
    bool InWater() const;
    bool IgnoreHazards() const override { return m_ignoreHazards; }
    bool IsEnemyInPlayerRange() const { return m_enemyInPlayerRange; }
    float GetTimeSinceAttacking() const { return m_timeSinceAttacking; }
    float GetTurnRate() const { return m_turnRate; }  // degrees a second, like all rates here
    float GetRangeTargeting() const { return m_rangeTargeting; }
    float GetRangeMelee() const { return m_rangeMelee; }
    float GetRangeShoot() const { return m_rangeShoot; }
    float GetRangeGuardMin() const { return m_rangeGuardMin; }
    float GetRangeGuardMax() const { return m_rangeGuardMax; }

    // Moving and turning: AIMovement.cpp.
    void DoIdle(float seconds);
    void DoMoveTo(const NVec3& target, float seconds, bool walk);
    void DoMoveFrom(const NVec3& point, float seconds);
    void DoEscapeHazard(float seconds);
    void DoSnapToFace(const NVec3& point, float seconds) { DoSnapToFaceDir(point - GetPos(), seconds); }
    void DoSnapToFaceDir(const NVec3& direction, float seconds);
    void DoTurnToFace(const NVec3& point, float rate, float seconds) {
        DoTurnToFaceDir(point - GetPos(), rate, seconds);
    }
    void DoTurnToFaceDir(const NVec3& direction, float rate, float seconds);
    NVec3 GetFacing() const;  // level and of length 1, whatever the character's size
    bool IsFacingTargetPoint(const NVec3& point, float leastCosine) const;
    bool SetDestination(const NVec3& point);  // not in the air
    NVec3 GetDestination() const;
    void SetLosToDestination(bool isFree) { m_losToDestination = isFree; }
    bool HasLosToDestination() const { return m_losToDestination; }
    NVec3& GetCustomTargetLocation() { return m_customTargetLocation; }
    void SetControlState(ControlState state);
    ControlState GetControlState() const { return m_controlState; }
    void ResetAiControl(bool clearLocations);
    void SetMovementBlocked(bool blocked) { m_movementBlocked = blocked; }
    bool GetMovementBlocked() const { return m_movementBlocked; }  // it has found no room to back away
    void OnExitAIState() { SetMovementBlocked(false); }

    // What things in the level do with it.
    void SetInteracting(bool interacting);
    bool IsInteracting() const { return m_interacting; }
    bool InteractTriggered() const { return m_interactTriggered; }  // as if it pressed the button
    bool WantsWaterTransition() const { return m_wantsWaterTransition; }
    void BeginSmartObject(AI::CAiSmartObject* object);
    void EndSmartObject(AI::CAiSmartObject* object);
    AI::CAiSmartObject* GetSmartObject() const { return m_pSmartObject.GetNativePointer(); }
    bool InSmartObject() const { return GetSmartObject() != nullptr; }
    void SetPressurePad(Interaction::CPressurePad* pad);
    Interaction::CPressurePad* GetPressurePad() const { return m_pPressurePad.GetNativePointer(); }

    // Its place on the navigation meshes: AILocations.cpp.
    void UpdateNavCell();
    AILocation& GetCurrentAILocation() override { return m_currentAILocation; }
    AILocation& GetLastValidAILocation() override { return m_lastValidAILocation; }  // on which it last stood
    const AILocation& GetCurrentAILocation() const { return m_currentAILocation; }
    const AILocation& GetLastValidAILocation() const { return m_lastValidAILocation; }
    const AILocation& GetRespotLocation() const { return m_respotLocation; }  // to come back to after a fall
    const NVec3& GetRespotFacing() const { return m_respotFacing; }           // as it came there
    void ForceRespotLocation(const NVec3& point);
    bool InRange2D(const AINavMesh* mesh, const AINavCell* cell) const;  // of its centre
    void SetNavMeshClampEnabled(bool enabled) { m_navMeshClampEnabled = enabled; }
    bool ShouldClampToNavMesh(AILocation& location);
    bool IsWalkingOff() const { return m_walkingOff; }
    void UnblockAllCells();
    void ForceUnblockAllCells() { UnblockAllCells(); }
    AI::cAIUnit* GetAIUnit() override { return m_pAiUnit; }
    AI::cTarvoniCustomNavFilter* GetNavFilter() { return &m_navFilter; }

    // Jumping from mesh to mesh: AIJumps.cpp.
    bool DoJump(const AILocation& landing, bool twice);
    bool IsJumping() const override;
    bool IsJumpPending() const override { return m_jumpStatus == jsNeeded; }
    JumpStatus GetJumpStatus() const { return m_jumpStatus; }
    JumpType GetJumpType() const { return m_jumpType; }
    const AILocation& GetJumpBegLocation() const { return m_jumpBegLoc; }
    const AILocation& GetJumpEndLocation() const { return m_jumpEndLoc; }
    static JumpType DetermineJumpType(const AINavMesh* fromMesh, const NVec3& from, const AINavMesh* toMesh,
                                      const NVec3& to);
    static bool DetermineJumpPossible(const AI::NavCellSelection& from, const AI::NavCellSelection& to);

    // Who fights whom: AITargets.cpp. A slot is asked of the victim's controller: he has one.
    void SetTarget(CCharacterBehaviour* target);
    CCharacterBehaviour* GetTarget() const { return m_pTarget.GetNativePointer(); }
    CAIController* GetTargetController() const;  // or null
    void IncTargetedRef() { ++m_targetedRef; }
    void DecTargetedRef();
    int GetTargetedRef() const { return m_targetedRef; }
    void SetAttacker(CCharacterBehaviour* attacker);
    CCharacterBehaviour* GetAttacker() const { return m_pLastAttacker.GetNativePointer(); }
    bool AcquireAttackSlot(const CAIController* attacker);
    bool ReleaseAttackSlot(const CAIController* attacker);
    bool HasAttackSlot(const CAIController* attacker) const { return m_pAttackSlot == attacker; }
    void IgnoreTarget(CCharacterBehaviour* character, float seconds);
    bool IsIgnoring(const CAIController* other) const;
    bool ShouldIgnoreCombat() const;
    bool IsConstrained() const {
        return m_isEnemy && m_constrained;
    }  // to its range around its waypoint or spawn place
    void ClearConstraintOnShot();
    void HandleCharacterDeath(CCharacterBehaviour* dead);

    // Following a hero or a round: AIFollowing.cpp.
    void DoFollowPlayer(float seconds);
    void SetFollowing(CCharacterBehaviour* leader);
    CCharacterBehaviour* GetFollowing() const { return m_pFollow.GetNativePointer(); }
    void SetWaypoint(AI::Waypoint* waypoint);
    AI::Waypoint* GetWaypoint() const { return m_pWaypoint.GetNativePointer(); }
    const char* GetFirstWaypointId() const { return m_pFirstWaypointId; }  // or null
    AI::Waypoint* FindNextWaypoint() const;
    bool UseRandomWaypoints() const;
    void DoWaypointActions(float /*seconds*/) {}
    bool SetWaypointActionsComplete();  // true the first time
    bool GetWaypointActionsComplete() const { return m_waypointActionsComplete; }

private:
    static constexpr int kNumTriggers = 5;
    static constexpr float kSteeringRate = 720, kJumpCooldown = 0.1f;

    struct IgnoreData {
        const CCharacterBehaviour* pIgnore;
        float time;  // seconds left
    };

    // CAIController.cpp
    static const RWS::AttributeTable<CAIController> kAttributes, kSpawnerAttributes;
    void ReadRange(const RWS::CAttributeCommand& command);
    void ReadTrigger(const RWS::CAttributeCommand& command);
    void Listen(RWS::CEventId& id, const RWS::CAttributeCommand& command);
    bool IsSwitchedOff();
    void Think(float seconds);
    void WatchProgress(float seconds, bool isAiDriven);
    void BehaviourPointerControl_Update();

    // AIMovement.cpp
    AI::UltraPath& GetPath() const;
    void UpdateMovement(float seconds);
    void ApproachPortal();
    void UpdateInSmartObject(float seconds);
    void UpdateInFilter(float seconds);
    void UpdateFollowPath(float seconds, float lookAhead);
    void DoSeek(float seconds, const NVec3& target, float rate);
    NVec3 TurnToward(const NVec3& direction, float rate, float seconds);
    void ResetSmartObject();

    // AIJumps.cpp
    void UpdateJump(float seconds);
    void PlanJump();
    void TakeOff(float seconds);
    void EndJump();
    NVec3 GetLandingPoint() const;

    // AITargets.cpp
    void UpdateIgnoredTargets(float seconds);
    void StopIgnoring(const CCharacterBehaviour* character);

    // AIFollowing.cpp
    void ChooseLeader();
    void ChangeLeader();
    void Follow(const CAIController& leader);
    bool MakeWay(const CAIController& leader, float seconds);  // false: he isn't in the way

    OwnedPtr<AI::CStateMachine> m_pStateMachine;
    const AI::CVariableSet::Entry* m_isDisabledHandle = nullptr;
    bool m_isEnemy = false, m_isEnabled = false;
    bool m_constrained = false, m_ignoreHazards = false, m_ignoreAsBoss = false;
    float m_rangeTargeting = 0, m_rangeMelee = 0, m_rangeShoot = 0, m_rangeGuardMin = 0, m_rangeGuardMax = 0;
    float m_turnRate = 0;
    // Its owner hears the first, and its mind is told the second: a spawner's names for what any mind of its kind
    // knows.
    RWS::CEventId m_customTriggerIds[kNumTriggers], m_customMessageIds[kNumTriggers];
    RWS::CEventId m_msgConstraintEnable, m_msgConstraintDisable;

    ControlState m_controlState = csIdle;
    AI::cAIUnit* m_pAiUnit = nullptr;  // the manager's
    AI::cTarvoniCustomNavFilter m_navFilter;
    AILocation m_currentAILocation, m_lastValidAILocation, m_respotLocation;
    NVec3 m_respotFacing;
    bool m_navMeshClampEnabled = true, m_losToDestination = false, m_movementBlocked = false, m_walkingOff = false;
    bool m_isStuck = false;
    NVec3 m_sameSpotCentre;
    float m_timeMovingOnSpot = 0, m_timeSinceAttacking = 0;

    RWS::WeakPtr<AI::CAiSmartObject> m_pSmartObject;
    RWS::WeakPtr<Interaction::CPressurePad> m_pPressurePad;
    NVec3 m_customTargetLocation, m_customTargetLocationFacePoint;  // the two sides of a filter's portal
    bool m_filterFlagSet = false;                                   // that portal leads out of the water
    bool m_interactTriggered = false, m_interacting = false, m_wantsWaterTransition = false;

    JumpStatus m_jumpStatus = jsNone;
    JumpType m_jumpType = jtNone;
    float m_jumpCooldown = kJumpCooldown;  // seconds that it still looks at where it will land
    AILocation m_jumpBegLoc, m_jumpEndLoc;

    RWS::WeakPtr<CCharacterBehaviour> m_pTarget, m_pLastAttacker;
    int m_targetedRef = 0;
    const CAIController* m_pAttackSlot = nullptr;
    std::vector<IgnoreData> m_ignoredTargets;
    bool m_enemyInPlayerRange = false;

    RWS::WeakPtr<CCharacterBehaviour> m_pFollow;
    bool m_followWalk = false;
    bool m_followed = false;  // in this tick
    const char* m_pFirstWaypointId = nullptr;
    RWS::WeakPtr<AI::Waypoint> m_pWaypoint;
    bool m_waypointActionsComplete = false;
};

CAIController* FindFollower(const CAIController* leader);  // the first, or null
float GetFollowDistanceMin(const CAIController* leader);   // more while he fights
float SquaredDistance2D(const NVec3& a, const NVec3& b);
// Away from all others within the radius, the more the nearer they are.
NVec3 GenerateRepulsion(const CAIController* self, const CAIController* leftOut, float radius);

}  // namespace Characters
