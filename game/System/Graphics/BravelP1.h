// How particles are drawn. There are none yet.
#pragma once

struct RpAtomic;

inline void BravelP1AtomicRender(RpAtomic*) {}
inline float BravelP1AtomicGetDepthBias(const RpAtomic*) { return 0; }
