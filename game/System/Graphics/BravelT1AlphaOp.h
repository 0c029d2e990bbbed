// The ways in which a transparent atomic can meet the picture.
#pragma once

#include "platform/rw/math/RwTypes.h"

struct RpAtomic;

// Sets the render states of the blend operation (AlphaOpIndex) and draws the atomic. A number that isn't one counts as
// 0.
void BravelT1AtomicDrawWithAlphaOp(RpAtomic* atomic, RwInt32 operation);
