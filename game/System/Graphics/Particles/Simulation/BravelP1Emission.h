// When particles are born, where, and as what.
#pragma once

#include "platform/rw/math/RwTypes.h"

class BravelP1ChainItem;
class ParticleX_ParticleSet;
struct ParticleX_Emitter;

inline constexpr RwReal kParticleRadiansPerDegree = 0.0174f;  // as effects are made for

// Sets the set's clock: to its beginning, and by the key frame of its item's time. Without `keep` its particles go.
void BravelP1InitialiseStdEmitter(const ParticleX_Emitter& emitter, ParticleX_ParticleSet& set, bool keep);
void BravelP1UpdateStdEmitter(const ParticleX_Emitter& emitter, ParticleX_ParticleSet& set);

// False for an emitter without a place, and for a mesh without vertices.
bool BravelP1CanEmit(const BravelP1ChainItem& item);
// Fills the slots that the item's set has just handed out. Its field cache is up to date.
void BravelP1EmitParticles(BravelP1ChainItem& item);

// In the world. Without a live particle in the item above: the origin, and upwards.
void BravelP1FromParentEmitterGetPositionOfRandomParticle(const BravelP1ChainItem& item, RwV3d* position,
                                                          RwV3d* direction);
// Two axes at right angles to the direction and to each other.
void BravelP1MakeMatrix(const RwV3d& direction, RwV3d* first, RwV3d* second);
