// Objects for an entity from the resources that its packet attaches, and the base of who loads some types his own way.
#pragma once

#include "game/QuorveFrameWork/Entities/CAttributePacket.h"

struct RpAtomic;
struct RpClump;
struct RwStream;

namespace RWS {

class CEventHandler;
class CResource;

class CResourceHandler {
public:
    explicit CResourceHandler(RwStream*) {}
    virtual ~CResourceHandler() = default;
    virtual void Open() {}
    virtual void Close() {}
    // By the loader of the type, as CResourceManager does it: with an id the manager keeps the resource, without one
    // the caller deletes it. Null, and a size of 0, when it is damaged.
    virtual CResource* Load(const char* name, const char* type, const char* resourcePath, RwStream* stream,
                            uint32_t size, uint32_t& outSize, const RWSGUID* id);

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
