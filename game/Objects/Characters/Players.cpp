#include "game/Objects/Characters/Players.h"

namespace Characters {

// Nobody plays yet.
void ForEveryPlayer(bool (*)(CPlayerController*, void*), void*) {}
void SendMsgToPlayer(const char*, void*, CPlayerController*) {}
CBaseBehaviour* GetFirstPlayer() { return nullptr; }
void TeleportPlayers(const NVec3&, const NVec3&) {}

}  // namespace Characters
