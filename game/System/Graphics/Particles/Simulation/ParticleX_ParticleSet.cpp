/*
 * Holds one item's particles in batches borrowed from a shared pool and runs their update:
 * matrices, clock, motion, then emission. Live particles fill the first m_ParticleCount slots, and
 * links and batches run in the same order, so new ones are appended. Motion comes first so that
 * emission can reuse the slots of the dead.
 */
#include "game/System/Graphics/Particles/Simulation/ParticleX_ParticleSet.h"

#include <algorithm>
#include <utility>

#include "game/System/Graphics/Particles/ParticleX.h"
#include "game/System/Graphics/Particles/Simulation/BravelP1ChainItem.h"
#include "game/System/Graphics/Particles/Simulation/BravelP1Emission.h"
#include "game/System/Graphics/Particles/Simulation/BravelP1Motion.h"
#include "game/System/toolkits/math/FastMath.h"
#include "game/System/toolkits/math/MathUtils.h"

namespace {
constexpr int kBatchSize = ParticleX_Particle_Batch::kSize;
constexpr int kMostIdleUpdates = 20;
constexpr RwReal kRatesPerSecond = 60;
}  // namespace

ParticleX_ParticleSet* ParticleX_ParticleSet::Create(BravelP1ChainItem* item) {
    auto* set = new ParticleX_ParticleSet(item);
    // Reads the emitter, so the item must still have its entry.
    BravelP1InitialiseStdEmitter(*item->GetPxEmitter(), *set, false);
    ParticleX_PeakAllocatedSets = std::max(ParticleX_PeakAllocatedSets, ++ParticleX_AllocatedSets);
    return set;
}

void ParticleX_ParticleSet::Init() {
    ResetParticles();
    EmitterStd = {};
    m_FrameTime = 0;
}

void ParticleX_ParticleSet::Destroy() {
    ResetParticles();
    --ParticleX_AllocatedSets;
    delete this;
}

bool ParticleX_ParticleSet::Update(const PxDeltaTime& delta) {
    BravelP1ChainItem& item = *m_ChainItem;
    if (!BravelP1FieldCacheUpdate(item)) return false;
    if (m_ParticleCount > 0 || m_EmitFlag) BravelP1UpdateStdEmitter(*item.GetPxEmitter(), *this);
    if (m_ParticleCount > 0) {
        m_IdleUpdateCount = 0;
        // May leave no particles; the idle count then starts with the next update.
        BravelP1UpdateEmitterParticles(item, delta.Container);
    } else if (m_Batches && ++m_IdleUpdateCount > kMostIdleUpdates) {
        // On the 21st empty update in a row the batches go back; until then a pause between bursts
        // costs no new allocation.
        ResetParticles();
    }
    if (m_EmitFlag) Emit(delta.Emitter);
    // Moves on last, so the first update still sees time 0.
    EmitterStd.currTime += delta.Container;
    return true;
}

// What finds no room stays owed, and comes when older particles have died.
void ParticleX_ParticleSet::Emit(RwReal seconds) {
    Clock& clock = EmitterStd;
    if (!BravelP1CanEmit(*m_ChainItem)) return;
    // An emitter whose time stands still does not use up its turn.
    if (clock.currTime >= clock.emtEmitTime && seconds > 0) {
        clock.emtEmitTime = clock.currTime + clock.emtEmitGap;
        clock.emtPrevEmitTime = clock.currTime;
        // A rate of 1.5 over 1/60 second adds 1.5: one particle now, and 0.5 stays for later.
        clock.EmitCount +=
            kRatesPerSecond * (clock.emtPrtEmit + clock.emtPrtEmitBias * FastMath::TableFRand()) * seconds;
    }
    if (clock.EmitCount >= 1 && EmitAllocNewParticles(TruncToInt(clock.EmitCount)) > 0) {
        clock.EmitCount -= static_cast<RwReal>(m_EmitParticleCount);
        BravelP1EmitParticles(*m_ChainItem);
    }
}

int ParticleX_ParticleSet::EmitAllocNewParticles(int wanted) {
    // With 6 of 8 slots in use and 5 wanted, one more batch makes 10 free. An empty pool or a full
    // set just yields fewer.
    while (m_ParticleCountPhysical - m_ParticleCount < wanted && m_ParticleCountPhysical < kMostParticles) {
        ParticleX_Particle_Batch* batch = ParticleX_Batch_Get();
        if (!batch) break;
        ParticleX_Particle_Batch** batchLink = &m_Batches;
        ParticleX_Particle** slotLink = &m_Particles;
        // Finds both ends, since the batch and its first particle are each linked on.
        for (; *batchLink; batchLink = &(*batchLink)->Next) slotLink = &(*batchLink)->Particles[kBatchSize - 1].Next;
        *batchLink = batch;
        *slotLink = batch->Particles;
        m_ParticleCountPhysical += kBatchSize;
    }
    m_EmitParticleCount = std::min(wanted, m_ParticleCountPhysical - m_ParticleCount);
    // Must be read before the count grows; it is null when no slot is free.
    m_EmitedParticles = ParticlePointerGetByIndex(m_ParticleCount);
    m_ParticleCount += m_EmitParticleCount;
    return m_EmitParticleCount;
}

void ParticleX_ParticleSet::ResetParticles() {
    while (m_Batches) ParticleX_Batch_Put(std::exchange(m_Batches, m_Batches->Next));
    // The pool may hand those batches to another set, so no pointer into them may remain.
    m_ParticleCount = m_ParticleCountPhysical = m_EmitParticleCount = 0;
    m_Particles = m_EmitedParticles = nullptr;
}

ParticleX_Particle* ParticleX_ParticleSet::ParticlePointerGetByIndex(int index) const {
    ParticleX_Particle_Batch* batch = m_Batches;
    // Index 10 is slot 2 of the second batch.
    for (; batch && index >= kBatchSize; index -= kBatchSize) batch = batch->Next;
    return batch ? &batch->Particles[index] : nullptr;
}
