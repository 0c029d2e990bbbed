// CPushObject: the navigation cells that it closes, and those that it warns of.
#include <algorithm>
#include <cmath>

#include "game/AI/Manager.h"
#include "game/Objects/InteractiveObjects/Moving/CPushObject.h"

namespace Interaction {

static constexpr float kLeastMovementSq = 0.0001f;  // in a tick

// Not those that have gone since, with their platform or their zone.
template <class Visit>
static void ForAllLivingCells(const std::vector<AI::NavCellSelection>& selections, Visit visit) {
    for (const AI::NavCellSelection& selection : selections) {
        if (!AI::HoldsMesh(AI::Manager::Instance()->GetAIData(), selection.p_mesh)) continue;
        for (AINavCell* cell : selection.cells) visit(*cell);
    }
}

// In a box that is turned as the block is; the offset is in the world.
void CPushObject::SelectCells(const NVec3& size, const NVec3& offset, std::vector<AI::NavCellSelection>& selections) {
    RwMatrix box = *GetMatrix();
    const RwV3d scale = size;
    RwMatrixScale(&box, &scale, rwCOMBINEPRECONCAT);
    box.pos = box.pos + offset;
    AI::GetCellsInCube(AI::Manager::Instance()->GetAIData(), box, selections);
    std::erase_if(selections, [&](const AI::NavCellSelection& found) { return found.p_mesh == GetDynamicNavMesh(); });
}

void CPushObject::HandleCellBlocking() {
    constexpr NVec3 kHeadroom(0, 0.5f, 0);
    ForAllLivingCells(mBlockedCells, [this](AINavCell& cell) { cell.RemoveBlocker(this); });
    mBlockedCells.clear();
    if (!mActive) return;
    SelectCells(m_physicsSize + kHeadroom, {}, mBlockedCells);
    ForAllLivingCells(mBlockedCells, [this](AINavCell& cell) { cell.AddBlocker(this); });
}

void CPushObject::HandleCellHazards(NVec3 movement) {
    // Of a block that goes over a ledge: how many times taller the box is, and how many of its lengths lower.
    constexpr float sc_yScale = 4, kDrop = 3;
    ForAllLivingCells(mHazardCells, [](AINavCell& cell) { cell.flags &= ~AINavCell::kHazard; });
    mHazardCells.clear();
    if (std::abs(movement.x) > std::abs(movement.z)) movement.z = 0;
    if (std::abs(movement.z) > std::abs(movement.x)) movement.x = 0;
    if (!mActive || !(movement.SquaredLength() > kLeastMovementSq)) return;

    const bool falls = mEdgeFallVelocity.SquaredLength() > 0;
    movement.Normalize();
    movement.y = falls ? -kDrop : 0;
    NVec3 size = m_physicsSize;
    if (falls) size.y *= sc_yScale;
    SelectCells(size, movement * std::max(size.x, size.z), mHazardCells);
    ForAllLivingCells(mHazardCells, [](AINavCell& cell) { cell.flags |= AINavCell::kHazard; });
}

void CPushObject::UpdateMarks() {
    constexpr float kPortalsReachSq = 0.25f;
    const NVec3 position = GetNVecPos(), movement = position - mDynamicRefreshPos;
    mDynamicRefreshPos = position;
    if (movement.SquaredLength() > kLeastMovementSq) {
        HandleCellBlocking();
        if (GetDynamicNavMesh() && position.SquareDistance(mPortalRefreshPos) > kPortalsReachSq) {
            RefreshPortals();
            mPortalRefreshPos = position;
        }
    }
    HandleCellHazards(movement);
}

void CPushObject::ClearMarks() {
    mActive = 0;
    HandleCellBlocking();
    HandleCellHazards({});
}

}  // namespace Interaction
