// How particles age, move and die.
#pragma once

#include "platform/rw/math/RwTypes.h"

class BravelP1ChainItem;

// Also keeps the emitter atomic's bounding sphere, as the item asks. Its field cache is up to date.
void BravelP1UpdateEmitterParticles(BravelP1ChainItem& item, RwReal seconds);
