// Reads a zone's navigation data.
//
// The file is an image of records as they lay in the memory of the tool that made it: big-endian, and joined by 32-bit
// addresses, which count from wherever the header stood. The first mesh follows the header, the rest lies anywhere.
// All is checked here; what comes out can be trusted. A portal without a partner that points back is disabled.
#pragma once

#include <cstdint>
#include <span>

struct AIHeader;
struct RwStream;

namespace AI {

inline constexpr uint32_t kAIWorldChunk = 0x1200;

// From behind the 12-byte chunk header to the end. Null, with a report, when it is damaged.
AIHeader* ReadAIWorld(std::span<const uint8_t> bytes);
AIHeader* AIWorldStreamRead(RwStream* stream);

// Both for a world that was read. The first takes back all that has been marked, blocked, added or removed since.
void ResetAIWorld(AIHeader* world);
void DestroyAIWorld(AIHeader* world);

}  // namespace AI
