// A particle, and the batches in which the pool hands them out.
#pragma once

#include "platform/rw/math/RwTypes.h"

// In the world, or in its container's space when that is inherited. It lives while currTime is below endTime.
struct alignas(64) ParticleX_Particle {
    RwV3d Position;
    RwReal Size = 0;
    RwV3d Velocity;
    RwReal currTime = 0, endTime = 0;  // seconds
    RwReal FrameS = 0;                 // its age in key frames
    RwReal FrameT = 0;                 // added to the number of its picture in the texture
    RwReal FrameR = 0;                 // radians
    ParticleX_Particle* Next = nullptr;
};
static_assert(sizeof(ParticleX_Particle) == 64, "one line of the cache");

struct ParticleX_Particle_Batch {
    static constexpr int kSize = 8;

    ParticleX_Particle Particles[kSize];  // linked in their order
    ParticleX_Particle_Batch* Next = nullptr;
};

// Seconds.
struct PxDeltaTime {
    RwReal Emitter;    // drives the emitter's key frames and how much it emits
    RwReal Container;  // drives the particles and the pauses between bursts
};
