// CCharacterBehaviour: keeping to the navigation meshes. Their data isn't read yet, so no edge holds anybody back.
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"

namespace Characters {

void CCharacterBehaviour::MoveTo(const RwMatrix& matrix) {
    RwMatrix place = matrix;
    NVec3 position = matrix.pos;
    const bool clamped = ConstrainToNavMesh(GetNVecPos(), position);
    place.pos = position;
    SetMatrix(&place, clamped);
}

bool CCharacterBehaviour::ConstrainToNavMesh(const NVec3&, NVec3&) const { return false; }
bool CCharacterBehaviour::IsWalkingOffNavMesh(const NVec3&, const NVec3&) const { return false; }

}  // namespace Characters
