// The pass renderer: one walk through the visible world sorts its atomics into eight lists, which the caller then draws
// in the order that he wants, between other drawing.
//
// The lists hold until the next collecting walk or the camera's next update, in one static array. An atomic's passes
// and the lights that may shine on it are masks of its own: pass 0 and light channel 0 unless somebody sets them. Main
// thread only; a pass may be drawn from inside another render, a walk may not.
#pragma once

#include "platform/rw/draw/RwPipe.h"

struct RpAtomic;
struct RpLight;
struct RpWorldSector;

inline constexpr RwUInt32 MAX_ATOMIC_REFS = 800;

struct StAtomicRef {
    StAtomicRef* next;
    RpAtomic* atomic;
};
extern StAtomicRef RwBravelAtomicsBuffer[MAX_ATOMIC_REFS];
extern StAtomicRef* RwBravelAtomicPasses[8];   // the last one collected is the first
extern StAtomicRef* RwBravelCurrentAtomicRef;  // the next free one; null outside a collecting walk
extern RwUInt16 RwBravelPassesFrame;           // the camera's update that the lists are of

// Of the last collecting walk, and the highest since the start. What overflowed isn't drawn.
extern RwUInt32 RwBravelAtomics_UsedCurrent, RwBravelAtomics_UsedMax;
extern RwUInt32 RwBravelAtomics_OverflowCurrent, RwBravelAtomics_OverflowMax;

RpAtomic* RwBravelAtomicSetPass(RpAtomic* atomic, RwUInt32 passMask);
RwUInt32 RwBravelAtomicGetPass(const RpAtomic* atomic);
void RwBravelAtomicSetLightMask(RpAtomic* atomic, RwUInt32 mask);

// The eight channels of a light, which an atomic's light mask names; sectors are lit by channel 1.
enum RpLightChannel : RwUInt8 {
    rpLIGHTCHANNEL0 = 0x01,
    rpLIGHTCHANNEL1 = 0x02,
    rpLIGHTCHANNEL2 = 0x04,
    rpLIGHTCHANNEL3 = 0x08,
    rpLIGHTCHANNEL4 = 0x10,
    rpLIGHTCHANNEL5 = 0x20,
    rpLIGHTCHANNEL6 = 0x40,
    rpLIGHTCHANNEL7 = 0x80,
};
void RwBravelLightSetFlags(RpLight* light, RwUInt32 flags);  // rwBRAVELLIGHTSECONDCOLOR or 0
RwUInt32 RwBravelLightGetFlags(const RpLight* light);

void RwBravelWorldRenderAtomics(RpWorldSector* sector);  // sorts them into the lists

// 1: draw it through its own callback, 2: through the engine's default one, anything else: skip it.
using RwBravelAtomicFilter = RwInt32 (*)(RpAtomic* atomic);
// Bit n of the mask stands for list n. The flags are added to those in force.
void RwBravelAtomicRenderPass(RwUInt32 passMask, RwUInt32 flags, RwBravelAtomicFilter filter = nullptr);
