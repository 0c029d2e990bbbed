// How particles age, move and die.
#pragma once

#include "platform/rw/math/RwTypes.h"

class BravelP1ChainItem;
struct BravelP1FieldCacheItem;

// Also keeps the emitter atomic's bounding sphere, as the item asks. Its field cache is up to date.
void BravelP1UpdateEmitterParticles(BravelP1ChainItem& item, RwReal seconds);

// Position and force are in the field's space. True, and no force, when the position lies outside.
bool BravelP1NewtonFieldCompute(const RwV3d& position, RwV3d* force, const BravelP1FieldCacheItem& field, RwInt32 key);
bool BravelP1VortexFieldCompute(const RwV3d& position, RwV3d* force, const BravelP1FieldCacheItem& field, RwInt32 key);

inline RwReal BravelP1FieldCacheClamp(RwReal value) { return value < 0 ? 0 : value > 1 ? 1 : value; }

inline RwV3d BravelP1FieldGravity{0, -1, 0};
inline void BravelP1FieldSetGravity(const RwV3d& gravity) { BravelP1FieldGravity = gravity; }
