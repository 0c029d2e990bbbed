// Moves a character that no player holds. Every character has one, from the AI's manager.
//
// It knows friends from enemies, but has no mind and no place on the navigation meshes yet.
#pragma once

#include "game/Objects/Characters/CharacterMsgs.h"
#include "game/Objects/Characters/Controllers/CCharacterController.h"
#include "game/QuorveFrameWork/Messages/WeakPtr.h"
#include "libs/VuxAI/AIAgents/cAIAgent.h"
#include "libs/VuxAI/NavMesh/cAIBlocker.h"

class KeskWorkspace;
namespace AI {
class CStateMachine;
class Waypoint;
struct NavCellSelection;
}  // namespace AI
namespace Interaction {
class CPressurePad;
}
namespace RWS {
class CAttributePacket;
struct CMsg;
}  // namespace RWS

namespace Characters {

class CAIController final : public CCharacterController, public AI::cAIBlocker, public AI::cAIAgent {
public:
    NVec3 GetPos() const override { return CCharacterController::GetPos(); }
    bool IsJumpPending() const override { return false; }
    bool IgnoreHazards() const override { return false; }
    AI::cAIUnit* GetAIUnit() override { return m_pAiUnit; }
    void UpdateNavCell() {}
    void ResetAiControl(bool) {}
    NVec3 GetDestination() const { return {}; }
    void SetLosToDestination(bool) {}
    CCharacterBehaviour* GetFollowing() const { return nullptr; }
    void SetFollowing(CCharacterBehaviour*) {}
    Interaction::CPressurePad* GetPressurePad() const { return nullptr; }
    void SetPressurePad(Interaction::CPressurePad*) {}
    AI::Waypoint* GetWaypoint() const { return nullptr; }
    bool ShouldIgnoreCombat() const { return false; }
    bool IsConstrained() const { return false; }
    bool IsHitKnockdown() const { return false; }
    bool IsIgnoring(const CAIController*) const { return false; }
    bool HasAttackSlot(const CAIController*) const { return false; }
    int GetTargetedRef() const { return 0; }
    float GetRangeTargeting() const { return 0; }
    static bool DetermineJumpPossible(const AI::NavCellSelection&, const AI::NavCellSelection&) { return true; }

    void HandleAttributes(const RWS::CAttributePacket&) {}
    void HandleEvents(RWS::CMsg&) {}
    void SetCharacterType(E_CharacterFilter type) { m_isEnemy = type & E_CharacterFilter_Enemies; }
    const char* GetCharacterTypeString() const;
    bool IsPlayer() const { return !m_isEnemy; }
    bool IsEnemy() const { return m_isEnemy; }
    void SetAttacker(CCharacterBehaviour* attacker) { m_attacker = attacker; }
    CCharacterBehaviour* GetAttacker() const { return m_attacker; }  // or null
    void SetTarget(CCharacterBehaviour* target);
    CCharacterBehaviour* GetTarget() const { return m_pTarget.GetNativePointer(); }
    bool IsDead() const;
    bool IsDying() const;
    void SetEnabled(bool enabled) { m_isEnabled = enabled; }
    bool IsEnabled() const { return m_isEnabled; }
    void SetInteracting(bool interacting) { m_interacting = interacting; }
    bool IsInteracting() const { return m_interacting; }
    AILocation& GetLastValidAILocation() { return m_lastValidAILocation; }

    bool IsJumping() const { return false; }

    void CreateStateMachine(KeskWorkspace*) {}
    void StartStateMachine() {}
    AI::CStateMachine* GetStateMachine() const { return nullptr; }

    void HandleCharacterDeath(CCharacterBehaviour* dead) {
        if (dead == m_attacker) m_attacker = nullptr;
    }
    void ClearConstraintOnShot() {}
    AILocation& GetCurrentAILocation() { return m_currentLocation; }
    AILocation GetRespotLocation() const { return {}; }
    void ForceRespotLocation(const NVec3&) {}
    void SetNavMeshClampEnabled(bool) {}
    bool ShouldClampToNavMesh(AILocation&) const { return false; }
    void ForceUnblockAllCells() {}

private:
    AI::cAIUnit* m_pAiUnit = nullptr;
    AILocation m_lastValidAILocation;
    CCharacterBehaviour* m_attacker = nullptr;
    RWS::WeakPtr<CCharacterBehaviour> m_pTarget;
    AILocation m_currentLocation;
    bool m_isEnemy = false, m_isEnabled = false, m_interacting = false;
};

}  // namespace Characters
