// Plays a delta-morph animation on atomics, over and over. The first and the last are for RpClumpForAllAtomics.
#pragma once

struct RpAtomic;

RpAtomic* SetDMorphAnimation(RpAtomic* atomic, void* animation);
RpAtomic* DMorphLoopCB(RpAtomic* atomic, void* unused);
RpAtomic* UpdateDMorphAnimation(RpAtomic* atomic, void* seconds);  // points to a float
