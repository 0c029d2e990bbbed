// What stands behind the functions of AIDebug.h: the switches, the selected character, and all drawing.
//
// It keeps plain pointers to controllers and cells; the manager tells it when they end. Each section names its source
// file.
#pragma once

#include <vector>

#include "game/AI/AIDebug.h"
#include "game/AI/ColourPulse.h"
#include "game/QuorveFrameWork/Entities/AttributeTable.h"
#include "game/QuorveFrameWork/Messages/CEventHandler.h"
#include "libs/VuxAI/NavMesh/AILocation.h"
#include "libs/VuxAI/Pathfinder/PathObserver.h"

namespace AI {

// The selected character's own menu: the switches from dbgDiagShowInfo on.
inline constexpr const char* sc_debugMenuStrings[Debug::dbgCount - Debug::dbgDiagShowInfo] = {
    "Show Info",
    "Show Destination",
    "Show Target",
    "Show Targeters",
    "Show Followers",
    "Show Ignored",
    "Show AI State History",
    "Show AI State Vars",
    "Show Pathing",
    "Show AStar",
    "Show Cell Blocking",
    "Show Jump",
    "Show Anim State History",
    "Show Anim State Vars",
    "Anim State Logging",
    "Pointer Control",
};

DebugLib::Col GetCol(float phase);  // blue that brightens and fades once in each whole unit

class CAiDebug final : public RWS::Entity<CAiDebug, RWS::CEventHandler> {
public:
    using CAIController = Characters::CAIController;
    using Col = DebugLib::Col;
    static constexpr float kTextSize = 12, kMarkerRadius = 0.25f, kAboveGround = 0.05f;

    // Switches, the pointer and the selected character's menu: CAiDebug.cpp.
    void Update(float seconds);
    void Render();
    bool& AccessDebugSwitch(Debug::DebugSwitch which) { return m_debugSwitches[which]; }
    bool OverridingPadButtons() const { return m_padOverrideTime > 0; }
    CAIController* GetSelectedController() const { return m_pSelectedController; }
    CAIController* GetHighlightedController() const { return m_pHighlightedController; }
    void EnableControllerHighlighting(bool enable);
    void RegisterDeath(const CAIController* controller);
    void ForgetNavigation();
    void AddMatrixArray(const std::vector<RwMatrix>& boxes) { m_matrixArrays = boxes; }

    // Cells, paths and searches: AiDebugWays.cpp.
    static void RenderNavCell(const AINavMesh& mesh, const AINavCell& cell, float scale, Col fill, Col edges,
                              float height = kAboveGround);
    static void RenderPath(const UltraPath& path, Col fill, Col edges, Col lines, Col ends);
    static void RenderPathFollowing(const PathFollowing& following);
    void SetAStarEnds(const AILocation& start, const AILocation& goal);
    void AddAStarEntry(const AStarEntry& met);
    AStarEntry* FindAStarEntry(const AINavCell* cell);  // or null

private:
    // CAiDebug.cpp
    friend Entity;
    static const RWS::AttributeTable<CAiDebug> kAttributes;
    void OnCharacterIsDead(RWS::CMsg& msg);
    void UpdateControllerHighlighting();
    void UpdateSelectDiagnosticUnit(float seconds);
    void UpdateUnitMenu(float seconds);
    void RenderDiagnosticUnit() const;

    // AiDebugWays.cpp
    void RenderAStar(float seconds);

    // All that needs no selected character: AiDebugWorld.cpp.
    void UpdateNavMeshDiagnostic() const;
    void RenderWorldStuff();
    void RenderNavMesh(const AINavMesh& mesh) const;
    void RenderPortalGraph();
    bool RenderPortalAt(const AILocation& location, bool faint) const;  // false when there is none
    void RenderPortalGeneration() const;

    // The selected character: AiDebugUnit.cpp.
    void RenderStateStuff(float seconds);
    void RenderJump(const CAIController& unit) const;
    void RenderRelations(const CAIController& unit) const;

    bool m_debugSwitches[Debug::dbgCount] = {};
    float m_padOverrideTime = 0;
    std::vector<RwMatrix> m_matrixArrays;

    CAIController* m_pSelectedController = nullptr;
    Debug::ColourPulse m_selectedColour{{255, 128, 128, 255}, {255, 64, 64, 64}, 2};
    bool m_highlightControllers = false;
    Debug::ColourPulse m_highlightColour{{0, 0, 255, 64}, {255, 255, 0, 64}, 0.5f};
    CAIController* m_pHighlightedController = nullptr;
    float m_menuDisplayDuration = 0;
    unsigned m_menuSelectionIndex = 0;

    std::vector<AStarEntry> m_aStarEntries;
    AILocation m_aStarBeg, m_aStarEnd;
    AILocation m_markedLocation;  // whose portal stays lit
    Debug::ColourPulse m_colPulseHazard{{128, 128, 255, 128}, {128, 128, 255, 0}, 1};
    Debug::ColourPulse m_colPulseRed{DebugLib::g_colRed, {255, 0, 0, 64}, 1};
    Debug::ColourPulse m_colPulseYellow{DebugLib::g_colYellow, {255, 255, 0, 64}, 1};
};

namespace Debug {
inline CAiDebug* s_pAiDebug = nullptr;  // while there is a manager
}

}  // namespace AI
