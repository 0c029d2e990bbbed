// Two portals that tell the AI of a way through the air, which one kind of hero takes by his interact button.
//
// They are taken off their meshes when it ends, unless the zone has gone first.
#pragma once

#include <cstdint>
#include <vector>

#include "game/AI/ColourPulse.h"
#include "libs/VuxAI/NavMesh/NavCellSelection.h"

namespace Interaction {

class PortalCrossing {
public:
    struct Kind {
        const char *sourceName, *targetName;
        uint16_t hero;  // an AIPortal::kFor... flag
        float height;   // of the boxes in which cells are looked for
    };
    struct Found {
        bool source, target;
    };

    // How the developers' overlay shows the cells of its ends.
    PortalCrossing(DebugLib::Col colour, float sourcePulseSeconds, float targetPulseSeconds);
    PortalCrossing(const PortalCrossing&) = delete;
    ~PortalCrossing();

    // Only with cells at both ends. The source's portal alone is enabled.
    Found Create(const Kind& kind, const RwMatrix& source, const NVec3& target, float radius);
    bool Exists() const { return m_pSourcePortal != nullptr; }
    void SetEnabled(bool enabled);  // both
    void MarkOnly(const NVec3& place) { m_source = m_target = place; }
    void Show(float seconds);

private:
    std::vector<AI::NavCellSelection> m_sourceCells, m_targetCells;
    NVec3 m_source, m_target;
    AIPortal *m_pSourcePortal = nullptr, *m_pTargetPortal = nullptr;
    AI::Debug::ColourPulse m_sourcePulse, m_targetPulse;
};

}  // namespace Interaction
