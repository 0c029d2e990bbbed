/*
 * Closes, or marks, the navigation cells inside the entity's box. PostCreate collects the cells
 * once, from the navigation that is current then. The two messages go through ProcessBlocking,
 * which calls MarkCells only when the state changes, and the destructor opens whatever is still
 * closed. On each running tick Draw shows the box and its cells to developers.
 */
#include "game/AI/CellBlocker.h"

#include "game/AI/AIDebug.h"
#include "game/AI/ColourPulse.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Core/Build.h"
#include "game/System/mainloop/MainLoop.h"
#include "libs/VuxAI/GeometryTests/AIGeometryTests.h"
#include "libs/VuxAI/NavMesh/NavMeshQueries.h"

namespace AI {

const RWS::ClassId CellBlocker::kClassId = RWS::CClassFactory::Registrar<CellBlocker>("CellBlocker");

// The first two entries pair a message with the method that answers it, the next two fill in the
// flags that MarkCells reads.
const RWS::AttributeTable<CellBlocker> CellBlocker::kAttributes = {
    {0, &CellBlocker::m_msgBlockCells, &CellBlocker::Block},
    {1, &CellBlocker::m_msgClearCells, &CellBlocker::Release},
    {2, &CellBlocker::m_hazard},
    {3, &CellBlocker::m_noRespot},
    {RWS::iMsgRunningTick, &CellBlocker::Draw},
};

// Cells hold a pointer to their blocker, which must not outlive it.
CellBlocker::~CellBlocker() { Release(); }

// Who is made before it may have asked for the block already.
void CellBlocker::PostCreate(const RWS::CAttributePacket* packet) {
    CBaseBehaviour::PostCreate(packet);
    m_navigation = g_currentWorld;
    m_cells.clear();
    GetCellsInCube(g_currentWorld, *GetMatrix(), m_cells);
    // An early request found no cells but has already set m_doneBlock. ProcessBlocking would see
    // no change and do nothing, so the cells are marked directly.
    if (m_doneBlock) MarkCells(true);
}

void CellBlocker::ProcessBlocking(bool block) {
    // A message that comes twice has no further effect, so a cell doesn't get the same blocker
    // added again.
    if (block != m_doneBlock) MarkCells(block);
    m_doneBlock = block;
}

void CellBlocker::MarkCells(bool mark) {
    // The cells belong to the navigation they were collected from. Once another is current, the
    // pointers to them must not be followed.
    if (m_navigation != g_currentWorld) return;
    // Both attributes may be set, and then both bits are. No bits at all means a real block, for
    // which the cells get this blocker instead of a flag.
    const uint32_t flags = (m_hazard ? +AINavCell::kHazard : 0) | (m_noRespot ? +AINavCell::kNoRespot : 0);
    for (const NavCellSelection& selection : m_cells) {
        for (AINavCell* cell : selection.cells) {
            cell->flags = mark ? cell->flags | flags : cell->flags & ~flags;
            if (!mark) cell->RemoveBlocker(this);
            if (mark && flags == 0) cell->AddBlocker(this);
        }
    }
}

// Its faces differ in shade, so that it has a shape without light.
static void DrawShadedBox(const RwMatrix& box, DebugLib::Col colour) {
    if constexpr (!kDeveloper) return;
    constexpr struct {
        int corners[4];
        float shade;
    } kFaces[] = {{{0, 1, 2, 3}, 1},    {{4, 5, 6, 7}, 0.125f}, {{0, 1, 5, 4}, 0.5f},
                  {{2, 3, 7, 6}, 0.5f}, {{1, 2, 6, 5}, 0.25f},  {{3, 0, 4, 7}, 0.25f}};
    for (const auto& face : kFaces) {
        const auto corner = [&](int i) { return Transformed(c_unitCubeVerts[face.corners[i]], box); };
        // Each face is split along the diagonal from its first corner to its third.
        DebugLib::Triangle(corner(0), corner(1), corner(2), colour.Scaled(face.shade));
        DebugLib::Triangle(corner(0), corner(2), corner(3), colour.Scaled(face.shade));
    }
}

void CellBlocker::Draw(const RWS::MainLoop::sUpdateData& frame) {
    constexpr DebugLib::Col kClosed{255, 0, 0, 64}, kOpen{128, 128, 128, 32};
    static Debug::ColourPulse s_pulse(DebugLib::g_colRed, {128, 0, 0, 64}, 1);
    if (!kDeveloper) return;
    s_pulse.Update(frame.FrameTick);
    if (!Debug::GetDebugSwitch(Debug::dbgShowBlockers) || m_navigation != g_currentWorld) return;
    DebugLib::Col colour = m_doneBlock ? kClosed : kOpen;
    if constexpr (kDeveloper) DrawShadedBox(*GetMatrix(), colour);
    // The box is see-through, while the outlines of the cells take the same colour at full
    // strength.
    colour.alpha = 255;
    for (const auto& [mesh, cells] : m_cells) {
        for (const AINavCell* cell : cells) {
            Debug::RenderCell(mesh, cell, 1, cell->flags & AINavCell::kHazard ? s_pulse : DebugLib::g_colNull, colour);
        }
    }
}

}  // namespace AI
