// A block that heroes push. None is made yet.
#pragma once

#include "game/AI/DynamicPortalBuilder.h"
#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace Interaction {

class CPushObject : public CBaseBehaviour, public AI::DynamicPortalBuilder {
public:
    AINavMesh* GetNavMesh() const { return GetDynamicNavMesh(); }
    const AI::NavCellSelection& GetNavMeshCells() const { return GetDynamicCells(); }
};

inline CPushObject* FindPushObject(const char* /*name*/) { return nullptr; }

}  // namespace Interaction
