// Random numbers that come out the same in every run.
#pragma once

#include "platform/rw/math/RwTypes.h"

inline bool RpRandomPluginAttach() { return true; }  // built in

RwUInt32 RpRandom();    // 0 to 0x7FFFFFFF
RwUInt32 RpRandomMT();  // all 32 bits
