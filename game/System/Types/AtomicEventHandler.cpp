/*
 * Keeps one event handler pointer in the plugin space of each atomic. Attaching reserves that
 * space and gives the setter to the resource handler as its hook; while the offset is negative,
 * setting does nothing and getting gives null.
 */
#include "game/System/Types/AtomicEventHandler.h"

#include "game/QuorveFrameWork/Resources/CResourceHandler.h"
#include "platform/rw/world/RpAtomic.h"

static RwInt32 s_offset = -1;

bool AtomicEventHandlerPluginAttach() {
    constexpr RwUInt32 kId = 0xFE01;  // never written to a stream
    if (s_offset < 0) s_offset = RwRegisterRecord<RWS::CEventHandler*, RpAtomic>(RpAtomicRegisterPlugin, kId);
    RWS::CResourceHandler::SetAtomicHook(RpAtomicSetEventHandler);
    return s_offset >= 0;
}

void RpAtomicSetEventHandler(RpAtomic* atomic, RWS::CEventHandler* handler) {
    if (s_offset >= 0) *RwPluginRecord<RWS::CEventHandler*>(atomic, s_offset) = handler;
}

RWS::CEventHandler* RpAtomicGetEventHandler(const RpAtomic* atomic) {
    return s_offset >= 0 ? *RwPluginRecord<RWS::CEventHandler*>(atomic, s_offset) : nullptr;
}
