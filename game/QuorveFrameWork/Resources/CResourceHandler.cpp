/*
 * Gives entities their clumps and atomics out of the resources attached to a packet, and passes
 * loads on to CResourceManager. The creators look the clump up in the packet, clone what they need
 * unless the caller wants the resource's own, and run the installed hook over the atomics. The
 * hook is shared by all callers and has to be installed first, since atomics made earlier stay
 * untied.
 */
#include "game/QuorveFrameWork/Resources/CResourceHandler.h"

#include "game/QuorveFrameWork/Entities/CAttributePacket.h"
#include "game/QuorveFrameWork/Entities/CSystemCommands.h"
#include "game/QuorveFrameWork/Resources/CResourceManager.h"
#include "game/System/Core/Debug.h"
#include "platform/rw/world/RpClump.h"

namespace RWS {

static void (*s_atomicHook)(RpAtomic* atomic, CEventHandler* handler) = nullptr;

static RpClump* FindClump(const CAttributePacket& packet) {
    return CSystemCommands::FindResource<RpClump>(packet, "rwID_CLUMP");
}

// Returns the atomic even without a hook, because a null from the callback would end
// RpClumpForAllAtomics early.
static RpAtomic* Tie(RpAtomic* atomic, void* handler) {
    if (s_atomicHook) s_atomicHook(atomic, static_cast<CEventHandler*>(handler));
    return atomic;
}

static RpClump* Tie(RpClump* clump, CEventHandler* handler) {
    if (clump) RpClumpForAllAtomics(clump, Tie, handler);
    return clump;
}

CResource* CResourceHandler::Load(const char* name, const char* type, const char*, RwStream* stream, uint32_t size,
                                  uint32_t& outSize, const RWSGUID* id) {
    CResource* resource = id ? CResourceManager::Load(name, type, stream, size, *id)
                             : CResourceManager::LoadUnmanaged(name, type, stream, size, {});
    // For an id that is already loaded this is the size of the resource that is there, not the
    // size passed in.
    outSize = resource ? resource->GetSize() : 0;
    return resource;
}

RpClump* CResourceHandler::CreateClumpFromResource(const CAttributePacket& packet, CEventHandler* handler) {
    RpClump* clump = CreateClumpFromResourceWithoutCheck(packet, handler);
    RWS_ASSERT(clump, "A \"" << packet.GetClassName() << "\" has no clump");
    return clump;
}

RpClump* CResourceHandler::CreateClumpFromResourceWithoutCheck(const CAttributePacket& packet, CEventHandler* handler) {
    const RpClump* clump = FindClump(packet);
    return clump ? Tie(RpClumpClone(clump), handler) : nullptr;
}

RpClump* CResourceHandler::CreateClumpFromResourceWithoutCheckNoClone(const CAttributePacket& packet,
                                                                      CEventHandler* handler) {
    // Without a clone the hook works on the very atomics that everyone using this resource shares.
    return Tie(FindClump(packet), handler);
}

RpAtomic* CResourceHandler::CreateAtomicFromResource(const CAttributePacket& packet, CEventHandler* handler) {
    const RpClump* clump = FindClump(packet);
    RWS_ASSERT(clump && !clump->atomics.empty(), "A \"" << packet.GetClassName() << "\" has no atomic");
    // Tested again so that an empty clump gives null rather than a front() on an empty list.
    return clump && !clump->atomics.empty() ? Tie(RpAtomicClone(clump->atomics.front()), handler) : nullptr;
}

void CResourceHandler::SetAtomicHook(void (*hook)(RpAtomic* atomic, CEventHandler* handler)) { s_atomicHook = hook; }

}  // namespace RWS
