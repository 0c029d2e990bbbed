// Atomics with several geometries, one for each level of detail. A callback says which level is drawn.
//
// The level is chosen when the atomic is drawn, whatever its render callback does: see RpLODAtomicGetCurrentGeometry.
#pragma once

#include "platform/rw/RwTypes.h"

struct RpAtomic;
struct RpGeometry;

inline constexpr RwInt32 kRpMaxLODLevels = 6;

using RpLODAtomicCallBack = RwInt32 (*)(RpAtomic* atomic);  // the level to draw

bool RpLODAtomicPluginAttach();

void RpLODAtomicSetLODCallBack(RpAtomic* atomic, RpLODAtomicCallBack callback);
void RpLODAtomicSetGeometry(RpAtomic* atomic, RpGeometry* geometry, RwInt32 level);  // shared; null takes it out
RpGeometry* RpLODAtomicGetGeometry(const RpAtomic* atomic, RwInt32 level);           // null when there is none
// What to draw now: the geometry of the level that the callback names, or the atomic's own.
RpGeometry* RpLODAtomicGetCurrentGeometry(RpAtomic* atomic);
