// Who reads which type of resource. A type that isn't here gives its raw bytes, with a zero behind them: collision
// shapes ("BDYN"), tables ("CSV") and pictures ("JPEG") are taken as they are.
#pragma once

#include <cstddef>
#include <cstdint>

namespace ResourceLoader {

void RegisterLoaders();
// How many dictionaries of this kind can be loaded at a time; 0: it has no limit.
size_t GetSchemeAllocCount(uint32_t chunkType);

}  // namespace ResourceLoader
