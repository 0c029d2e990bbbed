// The developers' overlay of the AI. Others can draw cells through it; it has no menu yet, so every switch is off.
#pragma once

#include <vector>

#include "game/System/Core/DebugUtils/DebugLib.h"

struct AILocation;
struct AINavCell;
struct AINavMesh;
struct AIPortal;
namespace Characters {
class CAIController;
}

namespace AI {
class CStateMachine;
class State;
class Transition;
class UltraPath;
struct NavCellSelection;
struct PathFollowing;
}  // namespace AI

namespace AI::Debug {

enum DebugSwitch {
    dbgDisableAI,
    dbgShowTargets,
    dbgShowBlockers,
    dbgShowNavMeshStatic,
    dbgShowNavMeshDynamic,
    dbgShowNavDiagnostic,
    dbgShowPortalGraph,
    dbgShowPortalGeneration,
    dbgShowSmartObjects,
    dbgShowFilters,
    dbgShowPortalBuilders,
    dbgShowPadGroups,
    dbgShowMemoryStats,
    dbgSelectDiagnosticUnit,
    dbgShowDiagnosticUnit,
    // Of the selected controller only.
    dbgDiagShowInfo,
    dbgDiagShowDestination,
    dbgDiagShowTarget,
    dbgDiagShowTargeters,
    dbgDiagShowFollowers,
    dbgDiagShowIgnored,
    dbgDiagShowAiStateHistory,
    dbgDiagShowAiStateVars,
    dbgDiagShowPathing,
    dbgDiagShowAStar,
    dbgDiagShowCellBlocking,
    dbgDiagShowJumpStatus,
    dbgDiagShowAnimStateHistory,
    dbgDiagShowAnimStateVars,
    dbgDiagAnimStateLogging,
    dbgDiagPointerControl,
    dbgCount
};

// For the manager.
void Init();
inline void Update(float /*seconds*/) {}
inline void Render() {}
inline void RegisterDeath(Characters::CAIController*) {}
inline void AddMatrixArray(const std::vector<RwMatrixTag>&) {}

void RegisterStateTransition(const CStateMachine& machine, const Transition& transition, const State& state);

inline bool GetDebugSwitch(DebugSwitch) { return false; }
inline bool IsDebugSwitchActive(const Characters::CAIController*, DebugSwitch) { return false; }
inline bool OverridingPadButtons() { return false; }
inline Characters::CAIController* GetSelectedController() { return nullptr; }
inline void OnSelectedCharacterUpdate() {}

// Shrunk to the scale. A colour with an alpha of 0 isn't drawn.
void RenderCell(const AINavMesh* mesh, const AINavCell* cell, float scale, DebugLib::Col fill, DebugLib::Col edges);
void RenderCell(const AILocation& location, float scale, DebugLib::Col fill, DebugLib::Col edges);
void RenderCells(const AIPortal* portal, float scale, DebugLib::Col fill, DebugLib::Col edges);
void RenderCells(const std::vector<NavCellSelection>& selections, float scale, DebugLib::Col fill, DebugLib::Col edges);
void RenderPath(const UltraPath& path, DebugLib::Col fill, DebugLib::Col edges, DebugLib::Col lines,
                DebugLib::Col ends);
void RenderPathFollowing(const UltraPath& path, const PathFollowing& following);

}  // namespace AI::Debug
