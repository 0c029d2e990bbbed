// A plate that notices who stands on it. None is made yet.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace Interaction {

class CPressurePad : public CBaseBehaviour {
public:
    const char* GetGroup() const { return nullptr; }
    bool LockAI() const { return false; }
};

}  // namespace Interaction
