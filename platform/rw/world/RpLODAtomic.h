// Atomics with several geometries, one for each level of detail. Their owner says which level is drawn.
//
// It is drawn whatever the atomic's render callback does: see RpLODAtomicGetCurrentGeometry. A clone begins with the
// same level.
#pragma once

#include "platform/rw/math/RwTypes.h"

struct RpAtomic;
struct RpGeometry;

inline constexpr RwInt32 kRpMaxLODLevels = 6;

bool RpLODAtomicPluginAttach();

void RpLODAtomicSetLevel(RpAtomic* atomic, RwInt32 level);                           // 0 at first
void RpLODAtomicSetGeometry(RpAtomic* atomic, RpGeometry* geometry, RwInt32 level);  // shared; null takes it out
RpGeometry* RpLODAtomicGetGeometry(const RpAtomic* atomic, RwInt32 level);           // null when there is none
// What to draw now: the geometry of the level, or the atomic's own when the level has none.
RpGeometry* RpLODAtomicGetCurrentGeometry(const RpAtomic* atomic);
