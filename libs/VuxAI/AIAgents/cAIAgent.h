// All that navigation knows of somebody who walks. In the game that is a character's AI controller.
#pragma once

#include "game/System/toolkits/math/NVec3.h"
#include "libs/VuxAI/NavMesh/AILocation.h"

namespace AI {

class cAIAgent {
public:
    virtual NVec3 GetPos() const = 0;
    virtual AILocation& GetCurrentAILocation() = 0;
    virtual AILocation& GetLastValidAILocation() = 0;
    virtual bool IsJumping() const = 0;
    virtual bool IsJumpPending() const = 0;
    virtual bool IgnoreHazards() const = 0;
    virtual bool IsPlayer() const = 0;  // on the players' side

protected:
    ~cAIAgent() = default;
};

}  // namespace AI
