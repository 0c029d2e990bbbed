// How the effects' records hang on the engine's objects and travel in their files.
#pragma once

#include "platform/rw/core/ChunkIo.h"
#include "platform/rw/core/RwPlugin.h"

// Whoever attaches a second time gets the offset of the first.
template <class Record, class Object>
bool AttachEffectRecord(RwInt32& offset, RwUInt32 id, RwInt32 (*getOffset)(RwUInt32),
                        typename RwPlugin<Object>::Register registerPlugin) {
    offset = getOffset(id);
    if (offset < 0) offset = RwRegisterRecord<Record, Object>(registerPlugin, id);
    return offset >= 0;
}

// A chunk that always has the same length, read and written by one function.
template <class Object, RwInt32 kLength, void (*DescribeRecord)(ChunkIo& io, Object& object)>
bool AttachEffectStream(RwInt32 offset, RwUInt32 id, typename RwPlugin<Object>::RegisterStream registerStream) {
    const auto read = [](RwStream* stream, RwInt32 length, Object* object, RwInt32, RwInt32) {
        ChunkIo io(stream, ChunkIo::kRead);
        io.Require(length >= kLength);
        DescribeRecord(io, *object);
        return io.IsGood();
    };
    const auto write = [](RwStream* stream, RwInt32, const Object* object, RwInt32, RwInt32) {
        ChunkIo io(stream, ChunkIo::kWrite);
        DescribeRecord(io, *const_cast<Object*>(object));
        return io.IsGood();
    };
    return registerStream(id, read, write, [](const Object*, RwInt32, RwInt32) { return kLength; }) == offset;
}
