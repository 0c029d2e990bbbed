#include "game/Objects/InteractiveObjects/Held/PortalCrossing.h"

#include <numbers>

#include "game/AI/AIDebug.h"
#include "game/System/Core/Build.h"
#include "libs/VuxAI/NavMesh/NavMeshQueries.h"
#include "libs/VuxAI/NavMesh/RunTimeRecords.h"

namespace Interaction {

static DebugLib::Col Invisible(DebugLib::Col colour) { return {colour.red, colour.green, colour.blue, 0}; }

// Both may be freed already: they are only compared until they are found.
static void TakeOffMesh(AINavMesh* mesh, const AIPortal* portal) {
    if (!AI::g_currentWorld || !AI::HoldsMesh(AI::g_currentWorld, mesh)) return;
    for (AIPortal* listed = mesh->p_firstPortal; listed; listed = listed->p_nextPortal) {
        if (listed == portal) return mesh->RemovePortal(listed);
    }
}

PortalCrossing::PortalCrossing(DebugLib::Col colour, float sourcePulseSeconds, float targetPulseSeconds)
    : m_sourcePulse(Invisible(colour), colour, 1 / sourcePulseSeconds),
      m_targetPulse(colour, Invisible(colour), 1 / targetPulseSeconds) {}

PortalCrossing::~PortalCrossing() {
    if (!Exists()) return;
    TakeOffMesh(m_sourceCells.front().p_mesh, m_pSourcePortal);
    TakeOffMesh(m_targetCells.front().p_mesh, m_pTargetPortal);
}

PortalCrossing::Found PortalCrossing::Create(const Kind& kind, const RwMatrix& source, const NVec3& target,
                                             float radius) {
    const float side = std::numbers::sqrt2_v<float> * radius;
    const RwV3d size{side, kind.height, side};
    RwMatrix box = source;
    RwMatrixScale(&box, &size, rwCOMBINEPRECONCAT);
    m_source = box.pos;
    AI::GetCellsInCube(AI::g_currentWorld, box, m_sourceCells);
    box.pos = m_target = target;
    AI::GetCellsInCube(AI::g_currentWorld, box, m_targetCells);

    const Found found{!m_sourceCells.empty(), !m_targetCells.empty()};
    if (found.source && found.target) {
        const unsigned flags = AIPortal::kArea | kind.hero;
        m_pSourcePortal = AI::CreateAIPortal(m_sourceCells.front(), flags | AIPortal::kEnabled, kind.sourceName);
        m_pTargetPortal = AI::CreateAIPortal(m_targetCells.front(), flags, kind.targetName);
        m_pSourcePortal->mat = source;
        AI::ConnectPortals(m_pSourcePortal, m_pTargetPortal);
    } else {
        m_sourceCells.clear();
        m_targetCells.clear();
    }
    return found;
}

void PortalCrossing::SetEnabled(bool enabled) {
    if (!Exists()) return;
    for (AIPortal* portal : {m_pSourcePortal, m_pTargetPortal}) {
        portal->flags = enabled ? portal->flags | AIPortal::kEnabled : portal->flags & ~AIPortal::kEnabled;
    }
}

void PortalCrossing::Show(float seconds) {
    if (!kDeveloper || !AI::Debug::GetDebugSwitch(AI::Debug::dbgShowFilters)) return;
    const auto showEnd = [&](const auto& cells, const NVec3& place, AI::Debug::ColourPulse& pulse) {
        if (!Exists()) return DebugLib::Sphere(place, 0.15f, DebugLib::g_colRed);
        pulse.Update(seconds);
        AI::Debug::RenderCells(cells, 0.9f, pulse, DebugLib::g_colNull);
        DebugLib::Sphere(place, 0.25f, pulse);
    };
    showEnd(m_sourceCells, m_source, m_sourcePulse);
    showEnd(m_targetCells, m_target, m_targetPulse);
}

}  // namespace Interaction
