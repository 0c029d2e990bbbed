#include "game/AI/Debug/CAiDebug.h"
#include "game/AI/Manager.h"
#include "game/AI/StateMachine/CStateMachine.h"
#include "game/KeskTransition/CStateMachine.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "libs/VuxAI/AIAgents/cAIUnit.h"
#include "libs/VuxAI/AICommon/DebugAddress.h"

namespace AI {

using Characters::CAIController;
using DebugLib::Col;
using DebugLib::g_colNull;

namespace {

#define PRINT_LINE(...) DebugLib::Print(DebugLib::g_colWhite, CAiDebug::kTextSize, __VA_ARGS__)

void PrintTruth(const char* name, bool value) { PRINT_LINE("%s = %s", name, value ? "TRUE" : "FALSE"); }
void PrintPoint(const char* name, const NVec3& point) {
    PRINT_LINE("%s = (%.2f, %.2f, %.2f)", name, point.x, point.y, point.z);
}
void ShowLocation(const char* name, const AILocation& location, float scale, Col colour) {
    PRINT_LINE("%s = 0x%X 0x%X", name, DebugAddress(location.p_navMesh), DebugAddress(location.p_navCell));
    Debug::RenderCell(location, scale, g_colNull, colour);
}

void ShowUnitInfo(const CAIController& unit) {
    constexpr const char* kControlStates[] = {"csIdle", "csGoTo", "sMoveTo", "csSmartObject", "csFilter"};
    const Characters::CCharacterBehaviour& character = *unit.GetOwner();
    const CStateMachine* mind = unit.GetStateMachine();
    PrintTruth("Stuck", unit.IsStuck());
    PRINT_LINE("Time On Same Spot = %.2f", unit.GetTimeOnSameSpot());
    PrintPoint("Position", unit.GetPos());
    PRINT_LINE("Control Stated = %s", kControlStates[unit.GetControlState()]);
    PRINT_LINE("Move Speed = %.2f", character.GetMovementSpeed());
    PRINT_LINE("Move Speed Modifier = %.2f", character.GetMovementSpeedModifier());
    PRINT_LINE("Anim Speed Modifier = %.2f", character.GetAnimationSpeed());
    ShowLocation("Current Location", unit.GetCurrentAILocation(), 0.9f, DebugLib::g_colGreen);
    ShowLocation("Last valid Location", unit.GetLastValidAILocation(), 0.8f, DebugLib::g_colYellow);
    PrintTruth("In water", unit.InWater());
    PrintTruth("Is swimming", character.IsSwimming());
    PrintTruth("Is water jumping", character.IsWaterJumping());
    PrintTruth("Is jumping", character.IsJumping());
    PrintTruth("Is falling", character.IsFalling());
    PrintTruth("Is slowed", character.GetSlowed());
    PrintTruth("Is doing jump to me", character.IsDoingJumpToMe());
    PrintTruth("Is walking off", unit.IsWalkingOff());
    PrintTruth("Wants water transition", unit.WantsWaterTransition());
    PRINT_LINE("Num Hits = %d", mind ? TruncToInt(mind->GetVariable(sc_varNameBeenHitCount, 0)) : 0);
    PRINT_LINE("Num Target Ref = %d", unit.GetTargetedRef());
}

void ShowDestination(const CAIController& unit) {
    PrintPoint("Destination", unit.GetDestination());
    DebugLib::Sphere(unit.GetDestination(), CAiDebug::kMarkerRadius, DebugLib::g_colGreen);
}

void PrintHistory(const Characters::StateHistory& history, Col colour) {
    for (uint32_t i = 0; i < history.size(); ++i) {
        DebugLib::Print(colour, CAiDebug::kTextSize, "(%s to) %s", history[i].transition, history[i].state);
    }
}

void PrintVariableSet(const char* title, const CVariableSet& set) {
    PRINT_LINE("%s", title);
    for (unsigned i = 0; i < set.GetNumVariables(); ++i) {
        PRINT_LINE("%s = %f", set.GetVariableNameByIndex(i), set.GetVariableValueByIndex(i));
    }
}

void PrintMindVariables(CStateMachine* mind) {
    PrintVariableSet("Globals:", CStateMachine::GetGlobalVariableSet());
    if (mind) PrintVariableSet("Locals:", mind->GetVariableSet());
}

void PrintAnimVariables(const StateTransition::CStateMachine& graph) {
    for (unsigned i = 0; i < graph.GetVariableCount(); ++i) {
        const StateTransition::S_Data& variable = *graph.GetVariable(i);
        const StateTransition::E_DataType type = variable.data_type;
        if (type == StateTransition::E_Boolean)
            PRINT_LINE("%s = %s", variable.name, variable.GetBool() ? "true" : "false");
        if (type == StateTransition::E_Integer) PRINT_LINE("%s = %d", variable.name, variable.GetInt());
        if (type == StateTransition::E_Float) PRINT_LINE("%s = %f", variable.name, variable.GetFloat());
    }
}

void RenderRelation(const CAIController& unit, const CAIController& other, Col line, Col sphere) {
    constexpr NVec3 kWaist(0, 0.5f, 0);
    DebugLib::Line(unit.GetPos() + kWaist, other.GetPos() + kWaist, line);
    DebugLib::Sphere(other.GetPos() + kWaist, CAiDebug::kMarkerRadius, sphere);
}

}  // namespace

void CAiDebug::RenderStateStuff(float seconds) {
    constexpr Col kMindHistory{128, 192, 128, 255}, kAnimHistory{128, 128, 192, 255};
    constexpr Col kPathCells{0, 0, 255, 48}, kBlocked{128, 0, 128, 255};
    CAIController& unit = *m_pSelectedController;
    const Characters::CCharacterBehaviour& character = *unit.GetOwner();
    const auto& isOn = m_debugSwitches;
    if (isOn[Debug::dbgDiagShowInfo]) ShowUnitInfo(unit);
    if (isOn[Debug::dbgDiagShowDestination]) ShowDestination(unit);
    if (isOn[Debug::dbgDiagShowJumpStatus]) RenderJump(unit);
    if (isOn[Debug::dbgDiagShowCellBlocking]) Debug::RenderCell(unit.GetCurrentAILocation(), 1, g_colNull, kBlocked);
    if (isOn[Debug::dbgDiagShowAiStateHistory]) PrintHistory(character.GetDebugging().mAiStateHistory, kMindHistory);
    if (isOn[Debug::dbgDiagShowAiStateVars]) PrintMindVariables(unit.GetStateMachine());
    if (isOn[Debug::dbgDiagShowAnimStateHistory]) PrintHistory(character.GetDebugging().mStateHistory, kAnimHistory);
    if (isOn[Debug::dbgDiagShowAnimStateVars]) PrintAnimVariables(*character.GetStateMachine());
    RenderRelations(unit);
    if (isOn[Debug::dbgDiagShowAStar]) RenderAStar(seconds);
    if (isOn[Debug::dbgDiagShowPathing]) {
        RenderPath(*unit.GetAIUnit()->GetUltraPath(), kPathCells, DebugLib::g_colBlue, DebugLib::g_colYellow,
                   DebugLib::g_colYellow);
    }
}

void CAiDebug::RenderJump(const CAIController& unit) const {
    constexpr const char* kTypes[] = {"jtNone", "jtSingle", "jtDouble", "jtFall"};
    constexpr const char* kStatuses[] = {"jsNone", "jsNeeded", "jsInitialJump", "jsFinalJump", "jsFalling"};
    PRINT_LINE("Jump Type = %s", kTypes[unit.GetJumpType()]);
    PRINT_LINE("Jump Status = %s", kStatuses[unit.GetJumpStatus()]);
    if (unit.GetJumpStatus() == CAIController::jsNone) return;
    Debug::RenderCell(unit.GetJumpBegLocation(), 1, m_colPulseYellow, m_colPulseYellow);
    Debug::RenderCell(unit.GetJumpEndLocation(), 1, m_colPulseRed, m_colPulseRed);
}

void CAiDebug::RenderRelations(const CAIController& unit) const {
    constexpr Col kTarget = DebugLib::g_colRed, kTargeter{255, 128, 0, 255}, kIgnored{128, 128, 128, 255};
    for (const CAIController* other : Manager::Instance()->GetAIControllers()) {
        if (m_debugSwitches[Debug::dbgDiagShowTarget] && unit.GetTargetController() == other) {
            RenderRelation(unit, *other, kTarget, kTarget);
        }
        if (m_debugSwitches[Debug::dbgDiagShowTargeters] && other->GetTargetController() == &unit) {
            const bool mayStrike = unit.HasAttackSlot(other);
            RenderRelation(unit, *other, mayStrike ? m_colPulseYellow.GetColour() : kTargeter,
                           mayStrike ? m_colPulseRed.GetColour() : kTargeter);
        }
        if (m_debugSwitches[Debug::dbgDiagShowIgnored] && unit.IsIgnoring(other)) {
            RenderRelation(unit, *other, kIgnored, kIgnored);
        }
    }
}

}  // namespace AI

#undef PRINT_LINE
