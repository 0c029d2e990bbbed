// The effect that an entity's data attaches, and names in one of its attributes.
#pragma once

namespace RWS {
class CAttributePacket;
}

namespace Effects {

struct SFX_type;

enum class NameMatch { kExact, kAnyCase };

// Null for a name that is null, and when no such resource is attached or it is no effect.
SFX_type* FindAttachedEffect(const RWS::CAttributePacket& packet, const char* name, NameMatch match);

}  // namespace Effects
