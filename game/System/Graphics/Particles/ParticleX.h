// Particles: one pool for all, and the care of those whose effect has ended. Main thread only.
//
// A dictionary holds the definition of an effect (Definitions/). Binding a clump to it (ParticleX_Handle.h) gives each
// emitter atomic a tree of items (Simulation/), which that atomic owns. Items that are let go with particles in the air
// are moved and drawn from here until the last one has died.
//
// Clump, handle and dictionary may go in any order: whoever goes takes itself out of the items.
#pragma once

struct ParticleX_Particle_Batch;

inline constexpr int kParticleX_NumBatches = 500;

extern int ParticleX_AllocatedBatches, ParticleX_PeakAllocatedBatches;
extern int ParticleX_AllocatedSets, ParticleX_PeakAllocatedSets;

void ParticleX_Initialise();
// The items whose effect has ended.
void ParticleX_Update(float seconds);
void ParticleX_RenderDying();
void ParticleX_Purge();
const char* ParticleX_GetStatString();

ParticleX_Particle_Batch* ParticleX_Batch_Get();  // null when all are in use
void ParticleX_Batch_Put(ParticleX_Particle_Batch* batch);

// A step that can't be meant becomes a usual one.
inline float ParticleX_CheckStep(float seconds) { return seconds >= 0 && seconds <= 10 ? seconds : 0.02f; }
