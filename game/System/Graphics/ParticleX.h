// The simulation of all particles. There are none yet.
#pragma once

inline void ParticleX_Purge() {}
inline void ParticleX_RenderDying() {}  // those whose effect has ended
