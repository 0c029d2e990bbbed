/*
 * Gives the rest of the game plain functions for the AI overlay, whose state lives in one CAiDebug
 * behind s_pAiDebug. Init creates it, hooks the path observer to it and fills the menu, and
 * Release undoes all three. Calls that need the object do nothing, or answer false or null, while
 * it doesn't exist. What a search or a followed path reports is passed on only for the selected
 * controller and with the matching switch on.
 */
#include "game/AI/AIDebug.h"

#include <utility>

#include "game/AI/Debug/CAiDebug.h"
#include "game/AI/StateMachine/CStateMachine.h"
#include "game/AI/StateMachine/State.h"
#include "game/AI/StateMachine/Transition.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "libs/VuxAI/AIAgents/cAIUnit.h"
#include "libs/VuxAI/NavMesh/NavCellSelection.h"

namespace AI::Debug {

using Characters::CAIController;

namespace {

// Init adds the folder by this name and Release removes it by the same one.
constexpr char kMenuFolder[] = "AI";
// The order here is the order in the menu and is independent of the enum. The switches for the
// selected controller aren't listed.
constexpr struct {
    const char* label;
    DebugSwitch which;
} kMenuEntries[] = {
    {"Select Diagnostic Unit", dbgSelectDiagnosticUnit},
    {"Show Diagnostic Unit", dbgShowDiagnosticUnit},
    {"Show Targets", dbgShowTargets},
    {"Show Blockers", dbgShowBlockers},
    {"Show Nav Dynamic", dbgShowNavMeshDynamic},
    {"Show Nav Static", dbgShowNavMeshStatic},
    {"Show Nav Diagnostic", dbgShowNavDiagnostic},
    {"Show PortalGraph", dbgShowPortalGraph},
    {"Show Smart Objects", dbgShowSmartObjects},
    {"Show Filters", dbgShowFilters},
    {"Show Portal Builders", dbgShowPortalBuilders},
    {"Show Pad Groups", dbgShowPadGroups},
    {"Show Memory Stats", dbgShowMemoryStats},
    {"Disable AI", dbgDisableAI},
};

// The menu would be in the pointer's way.
void EditFunc_AutoCloseOnSet(void* data, int) {
    // The data must point at the switch's bool. The function flips it itself and closes the menu
    // only when the switch goes on.
    bool& isOn = *static_cast<bool*>(data);
    isOn = !isOn;
    if (isOn) RWS::DebugMenu::SetActive(false);
}

bool IsActiveForAgent(const cAIAgent* agent, DebugSwitch which) {
    const CAIController* selected = GetSelectedController();
    // With nobody selected, a null agent would equal the null selection, but IsDebugSwitchActive
    // turns down a null controller, so the answer is still false.
    return agent == selected && IsDebugSwitchActive(selected, which);
}

bool IsSearchShown(const cCustomNavFilter* filter) {
    return filter && IsActiveForAgent(filter->GetParent(), dbgDiagShowAStar);
}

void OnPathFollowed(const UltraPath& path, const PathFollowing& following) {
    if (IsActiveForAgent(path.GetParent()->GetParent(), dbgDiagShowPathing)) CAiDebug::RenderPathFollowing(following);
}

}  // namespace

void Init() {
    // A second call changes nothing. Without this the first object would leak and the menu would
    // get its entries twice.
    if (s_pAiDebug) return;
    // Comes before the menu, whose entries are made from the switches inside this object.
    s_pAiDebug = new CAiDebug;
    SetPathObserver({AStarDebugSetStartAndGoal, AStarDebugAddCell, AStarDebugSetFGH, OnPathFollowed});
    RWS::DebugMenu::CEntry* folder = RWS::DebugMenu::Add(kMenuFolder);
    for (const auto& [label, which] : kMenuEntries) {
        RWS::DebugMenu::CEntry* entry = RWS::DebugMenu::Add(label, s_pAiDebug->AccessDebugSwitch(which), folder);
        if (which == dbgSelectDiagnosticUnit) RWS::DebugMenu::SetEditFunc(entry, EditFunc_AutoCloseOnSet);
    }
}

void Release() {
    // The menu and the observer let go first, because the entries were made from switches in the
    // object that is deleted last.
    RWS::DebugMenu::Remove(kMenuFolder);
    SetPathObserver({});
    // The pointer is already null while the destructor runs, so a call back into these functions
    // at that time finds no overlay.
    delete std::exchange(s_pAiDebug, nullptr);
}

void Update(float seconds) {
    if (s_pAiDebug) s_pAiDebug->Update(seconds);
}

void Render() {
    if (s_pAiDebug) s_pAiDebug->Render();
}

void RegisterDeath(const CAIController* controller) {
    if (s_pAiDebug) s_pAiDebug->RegisterDeath(controller);
}

void ForgetNavigation() {
    if (s_pAiDebug) s_pAiDebug->ForgetNavigation();
}

void AddMatrixArray(const std::vector<RwMatrix>& boxes) {
    if (s_pAiDebug) s_pAiDebug->AddMatrixArray(boxes);
}

bool GetDebugSwitch(DebugSwitch which) { return s_pAiDebug && s_pAiDebug->AccessDebugSwitch(which); }

bool IsDebugSwitchActive(const CAIController* controller, DebugSwitch which) {
    // Four conditions: there is a controller, he is the selected one, the selected unit is being
    // shown, and the switch itself is on. The first also keeps null from matching an empty
    // selection.
    return controller && controller == GetSelectedController() && GetDebugSwitch(dbgShowDiagnosticUnit) &&
           GetDebugSwitch(which);
}

bool OverridingPadButtons() { return s_pAiDebug && s_pAiDebug->OverridingPadButtons(); }
CAIController* GetSelectedController() { return s_pAiDebug ? s_pAiDebug->GetSelectedController() : nullptr; }
CAIController* GetHighlightedController() { return s_pAiDebug ? s_pAiDebug->GetHighlightedController() : nullptr; }

void EnableControllerHighlighting(bool enable) {
    if (s_pAiDebug) s_pAiDebug->EnableControllerHighlighting(enable);
}

void OnSelectedCharacterUpdate() {}

void RegisterStateTransition(const CStateMachine& machine, const Transition& transition, const State& state) {
    machine.GetOwner()->GetDebugging().mAiStateHistory.Add({state.GetName(), transition.GetName()});
}

void AStarDebugSetStartAndGoal(cCustomNavFilter* filter, AINavMesh* mesh, AINavCell* start, AINavCell* goal) {
    // No check of s_pAiDebug is needed after IsSearchShown: it is true only with a selected
    // controller, and GetSelectedController gives null without the object. The next two functions
    // rely on the same.
    if (IsSearchShown(filter)) s_pAiDebug->SetAStarEnds({mesh, start}, {mesh, goal});
}

void AStarDebugAddCell(cCustomNavFilter* filter, AINavMesh* mesh, AINavCell* cell, bool successor) {
    if (IsSearchShown(filter)) s_pAiDebug->AddAStarEntry({mesh, cell, successor});
}

void AStarDebugSetFGH(cCustomNavFilter* filter, AINavCell* cell, float f, float g, float h) {
    // The values go into an entry that is already there. If the search isn't shown or the cell has
    // no entry, they are dropped.
    AStarEntry* entry = IsSearchShown(filter) ? s_pAiDebug->FindAStarEntry(cell) : nullptr;
    if (!entry) return;
    entry->f = f;
    entry->g = g;
    entry->h = h;
}

void RenderCell(const AINavMesh* mesh, const AINavCell* cell, float scale, Col fill, Col edges) {
    // The other overloads for cells end here, so this one check covers a null mesh or cell from
    // any of them.
    if (mesh && cell) CAiDebug::RenderNavCell(*mesh, *cell, scale, fill, edges);
}

void RenderCell(const AILocation& location, float scale, Col fill, Col edges) {
    RenderCell(location.p_navMesh, location.p_navCell, scale, fill, edges);
}

void RenderCells(const AIPortal* portal, float scale, Col fill, Col edges) {
    // Wraps the portal's cells in a list of one, which the overload for selections then walks
    // through.
    if (portal) RenderCells({GetPortalCells(*portal)}, scale, fill, edges);
}

void RenderCells(const std::vector<NavCellSelection>& selections, float scale, Col fill, Col edges) {
    for (const auto& [mesh, cells] : selections) {
        for (const AINavCell* cell : cells) RenderCell(mesh, cell, scale, fill, edges);
    }
}

void RenderPath(const UltraPath& path, Col fill, Col edges, Col lines, Col ends) {
    // Like the drawing of cells, this goes to a static function and works without the overlay
    // object.
    CAiDebug::RenderPath(path, fill, edges, lines, ends);
}

}  // namespace AI::Debug
