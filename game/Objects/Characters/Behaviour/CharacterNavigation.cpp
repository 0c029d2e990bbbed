// CCharacterBehaviour: keeping to the navigation meshes.
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/CellEdges.h"
#include "game/Objects/Characters/Controllers/CAIController.h"

namespace Characters {

void CCharacterBehaviour::MoveTo(const RwMatrix& matrix) {
    RwMatrix place = matrix;
    NVec3 position = matrix.pos;
    const bool clamped = ConstrainToNavMesh(GetNVecPos(), position);
    place.pos = position;
    SetMatrix(&place, clamped);
}

bool CCharacterBehaviour::ConstrainToNavMesh(const NVec3& from, NVec3& to) const {
    constexpr int kNeighboursOfNeighbours = 2;
    AILocation place;
    if (!mp_aiController || !mp_aiController->ShouldClampToNavMesh(place) || !place.p_navCell) return false;
    const bool changed =
        RecurseConstrainToCellEdges(to, from, to, *place.p_navMesh, *place.p_navCell, kNeighboursOfNeighbours);
    // Where thin cells fan out from a corner, the nearest border is more links away than that; at a seam, in another
    // mesh.
    return (!mp_aiController->IsJumping() && ConstrainToNearbyEdges(from, to, place)) || changed;
}

bool CCharacterBehaviour::IsWalkingOffNavMesh(const NVec3& from, const NVec3& to) const {
    if (IsJumping() || !mp_aiController) return false;
    const auto [mesh, cell] = mp_aiController->GetLastValidAILocation();
    if (!cell) return false;
    const NVec3 a = mesh->FromWorld(from), b = mesh->FromWorld(to);
    for (int edge = 0; edge < 3; ++edge) {
        if (LineIntersectsNavCellFlatY(mesh->GetNeighbour(*cell, edge), a, b)) return true;
    }
    return LineIntersectsNavCellFlatY(cell, a, b);
}

}  // namespace Characters
