/*
 * Looks resources up in a bundle by type and position, walking its list in the order of loading.
 * The create functions build on FindResourceOfType, and differ in ownership: a clump is cloned, an
 * animation is handed out as it is.
 */
#include "game/ResourceLoader/RWSHandler.h"

#include <algorithm>

#include "game/QuorveFrameWork/Resources/CResource.h"
#include "game/System/Types/AtomicEventHandler.h"
#include "game/misc/StringHash.h"
#include "platform/rw/world/RpClump.h"

int RWSHandler::GetResourceCountOfType(const RWSDef* bundle, const char* type) {
    if (!bundle) return 0;
    const auto isOfType = [&](const RWS::CResource* resource) {
        return UTILS::StringsEqualCI(resource->GetType(), type);
    };
    return static_cast<int>(std::ranges::count_if(bundle->resource_list, isOfType));
}

void* RWSHandler::FindResourceOfType(const RWSDef* bundle, const char* type, int index) {
    if (!bundle) return nullptr;
    for (const RWS::CResource* resource : bundle->resource_list) {
        // The index counts down on matches alone: with a clump, an animation and a clump, index 1
        // for clumps gives the third entry.
        if (UTILS::StringsEqualCI(resource->GetType(), type) && index-- == 0) return resource->GetData();
    }
    return nullptr;
}

RpClump* RWSHandler::CreateClump(const RWSDef* bundle, RWS::CEventHandler* handler, int index) {
    const auto* source = static_cast<const RpClump*>(FindResourceOfType(bundle, "rwID_CLUMP", index));
    RpClump* clump = source ? RpClumpClone(source) : nullptr;
    if (clump) {
        for (RpAtomic* atomic : clump->atomics) RpAtomicSetEventHandler(atomic, handler);
    }
    return clump;
}

// No copy is made, so the pointer is valid only as long as the bundle.
RtAnimAnimation* RWSHandler::CreateAnimation(const RWSDef* bundle, int index) {
    return static_cast<RtAnimAnimation*>(FindResourceOfType(bundle, "rwID_HANIMANIMATION", index));
}
