// What spawners of all kinds do with the class that they spawn.
#pragma once

namespace RWS {
class CAttributeHandler;
class CEventHandler;
struct CMsg;
}  // namespace RWS

namespace Spawning {

// The class is loaded with the zone, and not in the midst of play. The name may be null.
void LinkCacheMsgs(RWS::CEventHandler& spawner);
void CacheWithZone(const RWS::CMsg& msg, const char* className);

bool CheckClassName(const char* className);  // false, with a warning, without one

// What is spawned anew each time must not remember that it was taken. Returns its handler, if it is one.
RWS::CEventHandler* DisablePersistency(RWS::CAttributeHandler* entity);

}  // namespace Spawning
