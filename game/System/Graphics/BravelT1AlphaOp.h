// The ways in which a transparent atomic can meet the picture. Each sets its render states and draws the atomic.
#pragma once

#include "platform/rw/RwTypes.h"

struct RpAtomic;

using AlphaOp = void (*)(RpAtomic* atomic);

enum AlphaOpIndex : RwInt32 {
    AlphaOpNUL,  // blended by its alpha, like the next one
    AlphaOpSTD,
    AlphaOpADD,   // its light is added, as much as its alpha says
    AlphaOpSUB,   // taken away from the picture, whatever the alpha
    AlphaOpNONE,  // opaque
    AlphaOpFIXA,  // as the states are
    AlphaOpFIXB,  // half-faded, with its whole clump: what lies behind its front-most surfaces stays hidden
    AlphaOpCount
};

AlphaOp GetAlphaOp(RwInt32 index);  // the first for a number that isn't one
