// Which entity an atomic belongs to: who hits a model finds its entity here. A clone belongs to the same one.
#pragma once

namespace RWS {
class CEventHandler;
}
struct RpAtomic;

bool AtomicEventHandlerPluginAttach();
void RpAtomicSetEventHandler(RpAtomic* atomic, RWS::CEventHandler* handler);
RWS::CEventHandler* RpAtomicGetEventHandler(const RpAtomic* atomic);  // null: nobody's
