// The atomics of a particle effect's clump stand for its objects: each has the number of one, and gives it its place.
#pragma once

#include "platform/rw/math/RwTypes.h"

class BravelP1ChainItem;
class ParticleX_Handle;
struct RpAtomic;

// Files and copies have only the number.
struct BravelP1Atomic {
    RwInt32 index = -1;                  // -1: no part of a particle effect
    BravelP1ChainItem* item = nullptr;   // the tree that a bound emitter owns
    ParticleX_Handle* handle = nullptr;  // that lists this tree
};

bool BravelP1AtomicPluginAttach();
bool BravelP1AtomicPrimeOffset();  // false when the plug-in isn't attached
// Called when an atomic with a number dies, while it still has its frame and geometry.
void BravelP1AtomicSetForgetCallBack(void (*forget)(RpAtomic* atomic));

BravelP1Atomic& BravelP1AtomicGetRecord(RpAtomic* atomic);
const BravelP1Atomic& BravelP1AtomicGetRecord(const RpAtomic* atomic);
RwInt32 BravelP1AtomicGetIndex(const RpAtomic* atomic);  // -1 also without the plug-in
