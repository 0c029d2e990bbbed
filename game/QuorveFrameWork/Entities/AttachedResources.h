// A walk over the resources that a packet attaches to its entity.
//
// The packet of a spawned entity has its spawner's sections too. The spawner's models, animations and collision shapes
// are his own, though: a shard that a hero drops doesn't get the hero's body.
#pragma once

#include "game/QuorveFrameWork/Entities/CSystemCommands.h"
#include "game/QuorveFrameWork/Resources/CResourceManager.h"

namespace RWS {

// Null for another command, and for a resource that isn't loaded or isn't meant for this entity.
const CResource* GetAttachedResource(const CAttributeCommandIterator& systemCommand);

// Calls visit(const CResource&) in the order of attachment.
template <class Visit>
void ForAllResources(const CAttributePacket& packet, Visit visit) {
    for (CAttributeCommandIterator command(packet, CSystemCommands::GetClassId()); !command.IsFinished(); ++command) {
        if (const CResource* resource = GetAttachedResource(command)) visit(*resource);
    }
}

}  // namespace RWS
