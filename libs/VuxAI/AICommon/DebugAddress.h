// Enough of an address to tell records apart in what developers read.
#pragma once

#include <cstdint>

namespace AI {

inline unsigned DebugAddress(const void* record) { return static_cast<unsigned>(reinterpret_cast<uintptr_t>(record)); }

}  // namespace AI
