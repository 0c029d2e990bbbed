// Small things that the game does to the engine's lights and atomics.
#pragma once

struct RpAtomic;
struct RpLight;
namespace RWS {
class CAttributePacket;
}

namespace Atomic {

void SetIsVisible(RpAtomic* atomic, bool visible);

}  // namespace Atomic

namespace Light {

void Destroy(RpLight* light);  // with its frame; what hung on that stays
// Puts the light where its entity's packet places it.
void HandleSystemCommands(RpLight* light, const RWS::CAttributePacket& packet);

}  // namespace Light
