/*
 * Both functions draw from one generator with the default seed, so their calls advance the same
 * sequence.
 */
#include "platform/rw/math/RpRandom.h"

#include <random>

static std::mt19937 s_generator;

RwUInt32 RpRandom() { return RpRandomMT() >> 1; }
RwUInt32 RpRandomMT() { return static_cast<RwUInt32>(s_generator()); }
