/*
 * Keeps dictionaries as lists of untyped entry pointers and leaves all knowledge of the entries to
 * the functions in their schema. A dictionary is listed in its schema from creation on, and
 * reading fills it entry by entry or destroys it again, so the caller gets a complete one or null.
 * Destruction goes back through the schema to drop the entries, so a schema must outlive its
 * dictionaries.
 */
#include "platform/rw/core/RtDict.h"

#include <strings.h>

#include <algorithm>

#include "platform/rw/core/ChunkIo.h"

static constexpr RwUInt32 kEntryBuild = 0x55;

void RtDictSchemaInit(RtDictSchema* schema) {
    schema->dictionaries.clear();
    schema->capacity = 0;
    schema->current = nullptr;
}

void RtDictSchemaDestruct(RtDictSchema* schema) {
    // RtDictDestroy takes the dictionary off this list, which is what ends the loop.
    while (!schema->dictionaries.empty()) {
        RtDictDestroy(schema->dictionaries.back());
    }
}

void RtDictSchemaReserve(RtDictSchema* schema, size_t capacity) {
    schema->capacity = capacity;
    schema->dictionaries.reserve(capacity);
}

RtDict* RtDictSchemaGetCurrentDict(const RtDictSchema* schema) { return schema->current; }
void RtDictSchemaSetCurrentDict(RtDictSchema* schema, RtDict* dictionary) { schema->current = dictionary; }

RtDict* RtDictSchemaCreateDict(RtDictSchema* schema) {
    // With a capacity of 2 the third dictionary is refused until one of the others is destroyed.
    if (schema->capacity > 0 && schema->dictionaries.size() >= schema->capacity) {
        return nullptr;
    }
    schema->dictionaries.push_back(new RtDict{schema, {}});
    return schema->dictionaries.back();
}

static bool ReadEntry(RtDict& dictionary, RwStream* stream) {
    const RtDictSchema& schema = *dictionary.schema;
    RwChunkHeaderInfo info;
    // The position is already behind the header here, so the length is compared with what is
    // really left in the stream.
    if (!RwStreamReadChunkHeaderInfo(stream, &info) || info.type != schema.entryType ||
        info.version < schema.compatibilityVersion ||
        info.length > RwStreamGetLength(stream) - RwStreamGetPosition(stream)) {
        return false;
    }
    // Taken before the entry is read, so the next entry is found even if the reader leaves part of
    // this one unread.
    const RwUInt32 end = RwStreamGetPosition(stream) + info.length;
    void* entry = schema.streamReadEntry(stream);
    if (!entry) {
        return false;
    }
    // Unlike RtDictAddEntry this adds no reference: the dictionary takes over the one from
    // reading. The entry is listed before the seek, so if that fails RtDictDestroy still drops it.
    dictionary.entries.push_back(entry);
    return RwFseek(stream, end);
}

RtDict* RtDictSchemaStreamReadDict(RtDictSchema* schema, RwStream* stream) {
    RtDict* dictionary = RtDictSchemaCreateDict(schema);
    if (!dictionary) {
        return nullptr;
    }
    RwInt32 count = 0;
    bool good = RwStreamReadInt32(stream, &count, sizeof count);
    // A count of zero or less leaves the dictionary empty.
    for (RwInt32 i = 0; i < count && good; ++i) {
        good = ReadEntry(*dictionary, stream);
    }
    if (!good) {
        RtDictDestroy(dictionary);
        return nullptr;
    }
    return dictionary;
}

bool RtDictStreamWrite(const RtDict* dictionary, RwStream* stream) {
    const RtDictSchema& schema = *dictionary->schema;
    return WriteChunk(stream, schema.dictionaryType, [&](ChunkIo& io) {
        RwInt32 count = RtDictGetNumEntries(dictionary);
        io.Value(count);
        for (const void* entry : dictionary->entries) {
            // The header goes out first, so the size must be exact: an entry of 40 bytes that
            // starts at 100 has to end at 140, otherwise the write fails.
            const RwUInt32 length = schema.streamGetSizeEntry(entry);
            io.Require(RwStreamWriteChunkHeader(io.Stream(), schema.entryType, length, kRwVersion, kEntryBuild));
            const RwUInt32 start = RwStreamGetPosition(io.Stream());
            io.Require(schema.streamWriteEntry(entry, io.Stream()) &&
                       RwStreamGetPosition(io.Stream()) == start + length);
        }
    });
}

void RtDictDestroy(RtDict* dictionary) {
    if (!dictionary) {
        return;
    }
    RtDictSchema& schema = *dictionary->schema;
    for (void* entry : dictionary->entries) {
        schema.destroyEntry(entry);
    }
    std::erase(schema.dictionaries, dictionary);
    if (schema.current == dictionary) {
        schema.current = nullptr;
    }
    delete dictionary;
}

void RtDictAddEntry(RtDict* dictionary, void* entry) {
    dictionary->schema->addRefEntry(entry);
    dictionary->entries.push_back(entry);
}

void* RtDictGetEntry(const RtDict* dictionary, RwInt32 index) {
    return index >= 0 && index < RtDictGetNumEntries(dictionary) ? dictionary->entries[index] : nullptr;
}

RwInt32 RtDictGetNumEntries(const RtDict* dictionary) { return static_cast<RwInt32>(dictionary->entries.size()); }

// Searches in order, so the first of several equal names wins; a null name finds nothing.
void* RtDictFindNamedEntry(const RtDict* dictionary, const char* name) {
    for (void* entry : dictionary->entries) {
        if (name && strcasecmp(dictionary->schema->getEntryName(entry), name) == 0) {
            return entry;
        }
    }
    return nullptr;
}
