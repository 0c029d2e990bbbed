// CAIController: where its character is on the navigation meshes, where it was last safe, and whether they hold it.
#include <algorithm>
#include <cmath>

#include "game/AI/SmartObject/CAiSmartObject.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/CellEdges.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/System/Core/Debug.h"
#include "libs/VuxAI/NavMesh/NavMeshQueries.h"

namespace Characters {

constexpr float kStepHeight = 1;

// Cells reach far up and down: beside those of his own room somebody may be above another one's, or below it.
static float GetHeightAbove(const AILocation& place, const NVec3& feet) {
    const auto& [a, b, c] = place.p_navCell->vertices;
    const auto [lowest, highest] = std::minmax({a.y, b.y, c.y});
    const float height = place.p_navMesh->FromWorld(feet).y;
    return height - std::clamp(height, lowest, highest);
}

static bool IsPlaceToComeBackTo(const AILocation& place, AI::cCustomNavFilter& filter) {
    const uint32_t mesh = place.p_navMesh->flags, cell = place.p_navCell->flags;
    const bool lasts = mesh & AINavMesh::kAlwaysSafe || !(mesh & AINavMesh::kMoves || cell & AINavCell::kHazard);
    return lasts && !(mesh & AINavMesh::kWater) && !(cell & AINavCell::kNoRespot) &&
           !place.p_navCell->IsBlocked(&filter);
}

void CAIController::UpdateNavCell() {
    if (!m_pOwner) return;
    AILocation here;
    AI::GetPositionOnNavMesh(&here, GetPos(), AI::kDefaultTolerance);
    if (here != m_currentAILocation) {
        UnblockAllCells();
        if (here.p_navCell) here.p_navCell->AddBlocker(this);
        m_currentAILocation = here;
    }
    if (!here.p_navMesh || IsJumping() || IsDying() || IsDead()) return;
    if (here == m_lastValidAILocation && here == m_respotLocation) return;
    if (!m_pOwner->IsOnGround() && !m_pOwner->IsSwimming()) return;
    const bool isWater = here.p_navMesh->flags & AINavMesh::kWater;
    if (!isWater || m_pOwner->GetCharacterType() == E_CharacterFilter_ThrennOfSea) m_lastValidAILocation = here;
    if (!IsPlaceToComeBackTo(here, m_navFilter) || std::fabs(GetHeightAbove(here, GetPos())) >= kStepHeight) return;
    m_respotLocation = here;
    m_respotFacing = m_pOwner->GetForward();
}

void CAIController::UnblockAllCells() {
    if (m_currentAILocation.p_navCell) m_currentAILocation.p_navCell->RemoveBlocker(this);
}

void CAIController::ForceRespotLocation(const NVec3& point) {
    AILocation place;
    const bool found = AI::GetPositionOnNavMesh(&place, point, AI::kDefaultTolerance);
    RWS_ASSERT(found, "CAIController::ForceRespotLocation - Failed to find respot location.");
    if (!found) return;
    RWS_ASSERT(!(place.p_navCell->flags & AINavCell::kNoRespot),
               "CAIController::ForceRespotLocation - Respotted to 'no respot' cell");
    m_respotLocation = place;
}

bool CAIController::InRange2D(const AINavMesh* mesh, const AINavCell* cell) const {
    constexpr float kRange = 0.5f;
    return DistanceSq2D(GetWorldPos(mesh, cell)) < kRange * kRange;
}

// A player's hero goes where he likes, but around his blows.
bool CAIController::ShouldClampToNavMesh(AILocation& location) {
    constexpr float kAfterBlow = 0.33f;  // seconds
    location = m_lastValidAILocation;
    if (!m_navMeshClampEnabled || (m_pOwner->IsUnderControl() && m_timeSinceAttacking > kAfterBlow)) return false;
    // A seam lets it through anyway, and the walls beside it must hold.
    if (m_walkingOff && !(location.p_navCell && HasSeam(*location.p_navMesh, *location.p_navCell))) return false;
    if (m_interacting || m_wantsWaterTransition || IsHitKnockdown()) return false;
    if (m_pOwner->IsWaterJumping() || m_pOwner->IsSwimming() || m_pOwner->IsGliding()) return false;
    if (IsJumping()) {
        location = m_jumpEndLoc;
        return true;
    }
    // The borders of a floor above him may run in the walls beside him.
    if (!location.p_navCell || GetHeightAbove(location, GetPos()) <= -kStepHeight) return false;
    return m_controlState != csSmartObject || !m_pSmartObject || m_pSmartObject->ShouldClampToNavMesh(this);
}

}  // namespace Characters
