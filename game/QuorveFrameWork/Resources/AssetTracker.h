// Who owns what a stream created.
//
// Loading a stream makes a stream list: its resources and packets. Instantiating one makes an instance list with
// entities; it carries the stream list's name and keeps it alive. Purging destroys the lists that are neither locked
// nor referenced. Entities that registered for deletion go at the end of the tick: one of a run-time instance takes its
// whole list with it.
#pragma once

#include "game/QuorveFrameWork/Resources/CAssetList.h"

struct RwStream;

namespace RWS::AssetTracker {

// Reads all chunks of a stream into a new list of this name. With justCache nothing is built and the list has no
// reference, otherwise its entities live in it and it has one. Null when there was nothing to read.
CAssetList* LoadStream(const char* name, RwStream* stream, bool justCache);
CAssetList* FindList(const char* name);  // stream lists only, ignoring case
const char* GetLastLoadedAssetGUID();    // for reports

void RegisterForDelete(CAttributeHandler* entity);
void EntityDied(CAttributeHandler* entity);  // before its turn
void PurgeDeleteList();
void Purge(bool force = false);

// Gives the zone of entities that are created without one. Null: none.
void SetZoneHook(CZone* (*hook)());
CZone* GetDefaultZone();
void ZoneDied(const CZone* zone);  // entities and lists that outlive it belong to none
// Tells a zone that a list which it owns is deleted, by whomever.
void SetOwnedListDiedHook(void (*hook)(CAssetList* list));
void ListDied(CAssetList* list);

// For tests and benchmarks.
struct Counters {
    uint32_t lists, entities;
};
Counters GetCounters();

}  // namespace RWS::AssetTracker
