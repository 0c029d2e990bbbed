// Objects for an entity from the resources that its packet attaches.
#pragma once

#include "game/QuorveFrameWork/Entities/CAttributePacket.h"

struct RpAtomic;
struct RpClump;

namespace RWS {

class CEventHandler;

class CResourceHandler {
public:
    // A clone of the packet's first clump; its atomics lead back to the event handler. Null with a report when there is
    // none.
    static RpClump* CreateClumpFromResource(const CAttributePacket& packet, CEventHandler* handler);
    static RpClump* CreateClumpFromResourceWithoutCheck(const CAttributePacket& packet, CEventHandler* handler);
    // The resource's own clump.
    static RpClump* CreateClumpFromResourceWithoutCheckNoClone(const CAttributePacket& packet, CEventHandler* handler);
    // A clone of the first clump's first atomic; it has no frame yet.
    static RpAtomic* CreateAtomicFromResource(const CAttributePacket& packet, CEventHandler* handler);

    // Ties an atomic to the entity that it belongs to; installed by the start-up with the engine's plug-ins.
    static void SetAtomicHook(void (*hook)(RpAtomic* atomic, CEventHandler* handler));
};

}  // namespace RWS
