// What the game does to the engine's lights.
#pragma once

struct RpLight;
namespace RWS {
class CAttributePacket;
}

namespace Light {

void Destroy(RpLight* light);  // with its frame; what hung on that stays
// Puts the light where its entity's packet places it.
void HandleSystemCommands(RpLight* light, const RWS::CAttributePacket& packet);

}  // namespace Light
