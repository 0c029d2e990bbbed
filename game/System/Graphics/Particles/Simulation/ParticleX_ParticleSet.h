// The particles that one emitter has put into one container, and the clock that says when the next ones come.
//
// The live ones lie at the front of its slots, the oldest first. Slots come from the pool in batches, and go back when
// the set has been empty for a while.
#pragma once

#include "game/System/Graphics/Particles/Simulation/ParticleX_Particle.h"

class BravelP1ChainItem;

class ParticleX_ParticleSet {
public:
    static constexpr int kMostParticles = 64;

    // Times are seconds.
    struct Clock {
        RwReal currTime = 0;
        RwReal emtEmitTime = 0, emtPrevEmitTime = 0;  // of the next burst and of the last
        RwReal emtEmitGap = 1 / 24.0f;
        RwReal emtPrtEmit = 1, emtPrtEmitBias = 0;  // particles in 1/60 s of a burst, and what chance adds
        RwReal prtLife = 10, prtLifeBias = 0;
        RwReal EmitCount = 0;  // particles that it owes
    };

    // The item has an entry.
    static ParticleX_ParticleSet* Create(BravelP1ChainItem* item);
    void Init();
    void Destroy();

    // False, and nothing happens, while its item lacks its entry or its container's place.
    bool Update(const PxDeltaTime& delta);
    // How many there is room for. They count as live, and the caller fills them.
    int EmitAllocNewParticles(int wanted);
    void ResetParticles();

    int GetParticleCount() const { return m_ParticleCount; }
    void SetParticleCount(int count) { m_ParticleCount = count; }
    ParticleX_Particle* ParticlePointerGet() const { return m_Particles; }
    ParticleX_Particle* ParticlePointerGetByIndex(int index) const;  // null behind the last slot
    static ParticleX_Particle* ParticlePointerNext(ParticleX_Particle*& cursor) {
        ParticleX_Particle* particle = cursor;
        cursor = particle->Next;
        return particle;
    }
    // Those of the last EmitAllocNewParticles.
    int GetEmitParticleCount() const { return m_EmitParticleCount; }
    ParticleX_Particle* EmitParticlePointerGet() const { return m_EmitedParticles; }

    BravelP1ChainItem* const m_ChainItem;
    Clock EmitterStd;
    RwReal m_FrameTime = 0;  // as it was set last
    bool m_EmitFlag = false;

private:
    explicit ParticleX_ParticleSet(BravelP1ChainItem* item) : m_ChainItem(item) {}
    ~ParticleX_ParticleSet() = default;
    void Emit(RwReal seconds);

    int m_ParticleCount = 0, m_ParticleCountPhysical = 0;
    int m_IdleUpdateCount = 0;
    int m_EmitParticleCount = 0;
    ParticleX_Particle *m_Particles = nullptr, *m_EmitedParticles = nullptr;
    ParticleX_Particle_Batch* m_Batches = nullptr;
};
