/*
 * Goes through a packet's attached resources and registers the one with the wanted name as an
 * effect, returning its first type.
 */
#include "game/Objects/Effects/Instances/AttachedEffect.h"

#include "game/Objects/Effects/Instances/SFXManager.h"
#include "game/QuorveFrameWork/Entities/AttachedResources.h"
#include "game/misc/StringHash.h"

namespace Effects {

SFX_type* FindAttachedEffect(const RWS::CAttributePacket& packet, const char* name, NameMatch match) {
    SFX_type* type = nullptr;
    if (!name) return type;
    RWS::ForAllResources(packet, [&](const RWS::CResource& resource) {
        const bool isNamed = match == NameMatch::kExact ? UTILS::StringsEqual(name, resource.GetName())
                                                        : UTILS::StringsEqualCI(name, resource.GetName());
        // Once a type is found, later resources of the same name aren't registered; they get a
        // turn only while earlier ones gave null.
        if (isNamed && !type) type = SFXManager::Instance()->AddFirstType(&resource.GetId());
    });
    return type;
}

}  // namespace Effects
