// A walk over the resources that a packet attaches to its entity.
#pragma once

#include "game/QuorveFrameWork/Entities/CSystemCommands.h"
#include "game/QuorveFrameWork/Resources/CResourceManager.h"

namespace RWS {

// Calls visit(const CResource&) in the order of attachment. What isn't loaded is passed over.
template <class Visit>
void ForAllResources(const CAttributePacket& packet, Visit visit) {
    for (CAttributeCommandIterator command(packet, CSystemCommands::GetClassId()); !command.IsFinished(); ++command) {
        if (command->GetCommandId() != CSystemCommands::AttachResource) continue;
        const RWSGUID* id = command->GetAs_RWSGUID();
        if (const CResource* resource = id ? CResourceManager::FindById(*id) : nullptr) visit(*resource);
    }
}

}  // namespace RWS
