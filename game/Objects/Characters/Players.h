// What is done to all players at once.
#pragma once

#include "game/QuorveFrameWork/Messages/CEventId.h"
#include "game/System/toolkits/math/NVec3.h"

class CBaseBehaviour;
namespace Camera {
class CBaseCamera;
}

namespace Characters {

class CPlayerController;

// With the pad in the data word; the ids are valid while there is a controller.
extern RWS::CEventId PlayerDropIn, PlayerDropOut;      // ask for it
extern RWS::CEventId OnPlayerDropIn, OnPlayerDropOut;  // he has taken a hero, or left him

// The second player can join once a level has allowed it.
inline bool gbBlockPlayer2Join = true;
inline bool GetBlockPlayer2Join() { return gbBlockPlayer2Join; }
inline void SetBlockPlayer2Join(bool block) { gbBlockPlayer2Join = block; }
void DropPlayer2();

Camera::CBaseCamera* GetSelectedCamera();  // that they all look through, or null

// In the order of their numbers, until a call returns false.
void ForEveryPlayer(bool (*callback)(CPlayerController* player, void* data), void* data);

CBaseBehaviour* GetFirstPlayer();  // the frame record's, or null

// Their characters, and the heroes that nobody plays now.
void TeleportPlayers(const NVec3& position, const NVec3& direction);

}  // namespace Characters
