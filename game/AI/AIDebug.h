// The developers' overlay of the AI: the folder "AI" of their menu, and cells and paths that others may draw.
//
// "Select Diagnostic Unit" lets one point at a character and take him with A or B. The cross then brings up his own
// menu: up and down choose a line, left and right switch it. In game_final nothing happens and all switches are off.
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
class cCustomNavFilter;
class CStateMachine;
class State;
class Transition;
class UltraPath;
struct NavCellSelection;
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

// For the manager, with whom the overlay lives.
FOR_DEVELOPERS(void, Init());
FOR_DEVELOPERS(void, Release());
FOR_DEVELOPERS(void, Update(float seconds));
FOR_DEVELOPERS(void, Render());
FOR_DEVELOPERS(void, RegisterDeath(const Characters::CAIController* controller));
FOR_DEVELOPERS(void, ForgetNavigation());                                     // its cells are about to end
FOR_DEVELOPERS(void, AddMatrixArray(const std::vector<RwMatrixTag>& boxes));  // of the newest moving mesh

FOR_DEVELOPERS(bool, GetDebugSwitch(DebugSwitch which));
// Only for the selected controller, and while he is shown.
FOR_DEVELOPERS(bool, IsDebugSwitchActive(const Characters::CAIController* controller, DebugSwitch which));
FOR_DEVELOPERS(bool, OverridingPadButtons());  // they aren't meant for the heroes
FOR_DEVELOPERS(Characters::CAIController*, GetSelectedController());
FOR_DEVELOPERS(Characters::CAIController*, GetHighlightedController());
FOR_DEVELOPERS(void, EnableControllerHighlighting(bool enable));
FOR_DEVELOPERS(void, OnSelectedCharacterUpdate());  // a place for a breakpoint
FOR_DEVELOPERS(void,
               RegisterStateTransition(const CStateMachine& machine, const Transition& transition, const State& state));

// What searches tell. It is kept when the filter is the selected controller's, and "Show AStar" is on.
FOR_DEVELOPERS(void,
               AStarDebugSetStartAndGoal(cCustomNavFilter* filter, AINavMesh* mesh, AINavCell* start, AINavCell* goal));
FOR_DEVELOPERS(void, AStarDebugAddCell(cCustomNavFilter* filter, AINavMesh* mesh, AINavCell* cell, bool successor));
FOR_DEVELOPERS(void, AStarDebugSetFGH(cCustomNavFilter* filter, AINavCell* cell, float f, float g, float h));

// Shrunk to the scale. A colour with an alpha of 0 isn't drawn, nor is a cell or a portal that is null.
using DebugLib::Col;
FOR_DEVELOPERS(void, RenderCell(const AINavMesh* mesh, const AINavCell* cell, float scale, Col fill, Col edges));
FOR_DEVELOPERS(void, RenderCell(const AILocation& location, float scale, Col fill, Col edges));
FOR_DEVELOPERS(void, RenderCells(const AIPortal* portal, float scale, Col fill, Col edges));
FOR_DEVELOPERS(void, RenderCells(const std::vector<NavCellSelection>& selections, float scale, Col fill, Col edges));
FOR_DEVELOPERS(void, RenderPath(const UltraPath& path, Col fill, Col edges, Col lines, Col ends));

}  // namespace AI::Debug
