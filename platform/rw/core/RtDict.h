// Dictionaries of animations or effects, read from streams by a schema that knows its kind of entry.
//
// A schema keeps all its dictionaries and one that is current: what a stream reads by number is looked up there.
#pragma once

#include <vector>

#include "platform/rw/math/RwTypes.h"

struct RwStream;
struct RtDict;

struct RtDictSchema {
    const char* name;
    RwUInt32 dictionaryType;  // of the chunk
    RwUInt32 entryType;
    RwUInt32 compatibilityVersion;  // older entries are refused
    void (*addRefEntry)(void* entry);
    void (*destroyEntry)(void* entry);  // drops one reference
    const char* (*getEntryName)(const void* entry);
    RwInt32 (*streamGetSizeEntry)(const void* entry);
    void* (*streamReadEntry)(RwStream* stream);                     // behind the entry chunk's header
    bool (*streamWriteEntry)(const void* entry, RwStream* stream);  // without the header

    std::vector<RtDict*> dictionaries;
    size_t capacity = 0;  // no more dictionaries than this are read; 0: any number
    RtDict* current = nullptr;
};

struct RtDict {
    RtDictSchema* schema = nullptr;
    std::vector<void*> entries;
};

void RtDictSchemaInit(RtDictSchema* schema);      // empties it
void RtDictSchemaDestruct(RtDictSchema* schema);  // destroys its dictionaries
void RtDictSchemaReserve(RtDictSchema* schema, size_t capacity);
RtDict* RtDictSchemaGetCurrentDict(const RtDictSchema* schema);
void RtDictSchemaSetCurrentDict(RtDictSchema* schema, RtDict* dictionary);  // null: none
RtDict* RtDictSchemaCreateDict(RtDictSchema* schema);
// Both begin behind the dictionary chunk's header. Null when it is damaged or the schema is full.
RtDict* RtDictSchemaStreamReadDict(RtDictSchema* schema, RwStream* stream);
bool RtDictStreamWrite(const RtDict* dictionary, RwStream* stream);  // writes the header too

void RtDictDestroy(RtDict* dictionary);
void RtDictAddEntry(RtDict* dictionary, void* entry);           // adds a reference
void* RtDictGetEntry(const RtDict* dictionary, RwInt32 index);  // null outside
RwInt32 RtDictGetNumEntries(const RtDict* dictionary);
void* RtDictFindNamedEntry(const RtDict* dictionary, const char* name);  // ignoring case
