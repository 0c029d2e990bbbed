// The bytes of the engine's own objects, as its stream functions write them:
//
//     assets::WriteObject([&](RwStream* stream) { return RpClumpStreamWrite(clump, stream); })
#pragma once

#include <cstdint>
#include <vector>

#include "platform/rw/core/RwStream.h"

namespace assets {

template <class Write>
std::vector<uint8_t> WriteObject(const Write& write) {
    const RwMemory empty;
    RwStream* stream = RwStreamOpen(rwSTREAMMEMORY, rwSTREAMWRITE, &empty);
    std::vector<uint8_t> bytes;
    if (write(stream)) {
        const RwMemory memory = RwStreamGetMemory(stream);
        bytes.assign(memory.start, memory.start + memory.length);
    }
    RwStreamClose(stream);
    return bytes;
}

}  // namespace assets
