// What the engine writes, as bytes, and what it reads out of them.
#pragma once

#include <gtest/gtest.h>

#include <string>

#include "platform/rw/world/ObjectIo.h"

// Carries objects through memory streams, so that tests can compare or change what was written as
// a plain string. Written hands a fresh stream to a callback and copies the bytes out before
// closing it; ReadFrom does the reverse, and the material helpers put a ChunkIo on top of the two.
template <class Write>
std::string Written(const Write& write) {
    const RwMemory nothing;
    RwStream* stream = RwStreamOpen(rwSTREAMMEMORY, rwSTREAMWRITE, &nothing);
    EXPECT_TRUE(write(stream));
    const RwMemory memory = RwStreamGetMemory(stream);
    const std::string bytes(reinterpret_cast<char*>(memory.start), memory.length);
    RwStreamClose(stream);
    return bytes;
}

template <class Read>
auto* ReadFrom(std::string bytes, const Read& read) {
    // The string is taken by value: the stream reads from this copy, which lives until after the
    // close.
    const RwMemory memory{reinterpret_cast<RwUInt8*>(bytes.data()), static_cast<RwUInt32>(bytes.size())};
    RwStream* stream = RwStreamOpen(rwSTREAMMEMORY, rwSTREAMREAD, &memory);
    auto* object = read(stream);
    RwStreamClose(stream);
    return object;
}

// For functions that begin behind a chunk's header.
template <class Object>
Object* ReadContent(const std::string& bytes, Object* (*read)(RwStream*)) {
    // Gives nullptr without calling read when the 12 bytes of the header can't be skipped.
    return ReadFrom(bytes, [&](RwStream* stream) { return RwStreamSkip(stream, 12) ? read(stream) : nullptr; });
}

inline std::string WrittenMaterial(RpMaterial* material) {
    return Written([&](RwStream* stream) {
        ChunkIo io(stream, ChunkIo::kWrite);
        RpMaterialIo(io, material);
        return io.IsGood();
    });
}

inline RpMaterial* ReadMaterial(const std::string& bytes) {
    return ReadFrom(bytes, [](RwStream* stream) {
        ChunkIo io(stream, ChunkIo::kRead);
        RpMaterial* material = nullptr;
        RpMaterialIo(io, material);
        EXPECT_TRUE(io.IsGood());
        return material;
    });
}
