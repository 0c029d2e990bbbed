// What is done to all players at once.
#pragma once

#include "game/System/toolkits/math/NVec3.h"

class CBaseBehaviour;

namespace Characters {

class CPlayerController;

// In the order of their numbers, until a call returns false.
void ForEveryPlayer(bool (*callback)(CPlayerController* player, void* data), void* data);

CBaseBehaviour* GetFirstPlayer();  // the frame record's, or null

// Their characters, and the heroes that nobody plays now.
void TeleportPlayers(const NVec3& position, const NVec3& direction);

}  // namespace Characters
