/*
 * Holds the pool that all particles come from and looks after the items whose effect has ended.
 * The pool is allocated once as an array of batches, and the free ones form a list from which Get
 * takes the head and to which Put returns it. ParticleX_Initialise has to run first, or Get finds
 * the list empty. The dying items are a separate list: Update ages them and destroys those without
 * particles, and RenderDying draws the rest.
 */
#include "game/System/Graphics/Particles/ParticleX.h"

#include <algorithm>
#include <cstdio>
#include <utility>

#include "game/System/Core/Debug.h"
#include "game/System/Core/DebugChannels.h"
#include "game/System/Graphics/Particles/BravelP1Render.h"
#include "game/System/Graphics/Particles/Simulation/BravelP1ChainItem.h"

int ParticleX_AllocatedBatches = 0, ParticleX_PeakAllocatedBatches = 0;
int ParticleX_AllocatedSets = 0, ParticleX_PeakAllocatedSets = 0;

namespace {

ParticleX_Particle_Batch* s_particlePool = nullptr;  // lives to the program's end
ParticleX_Particle_Batch* ParticleX_Master_BatchList = nullptr;

// Warns once per run, as a full pool would otherwise warn at every request.
void ReportLimit() {
    static bool reported = false;
    if (std::exchange(reported, true)) return;
    DBG_SECTION(DCS_GFX, "Particle limit reached!");
    RWS_WARNING("Particle limit reached.");
}

}  // namespace

void ParticleX_Initialise() {
    if (s_particlePool) return;
    s_particlePool = new ParticleX_Particle_Batch[kParticleX_NumBatches];
    // Goes backwards, so that the finished list begins with batch 0. The slots within a batch are
    // chained only here, so a batch has to come back with that chain intact.
    for (int i = kParticleX_NumBatches - 1; i >= 0; --i) {
        ParticleX_Particle_Batch& batch = s_particlePool[i];
        for (int slot = 1; slot < batch.kSize; ++slot) batch.Particles[slot - 1].Next = &batch.Particles[slot];
        batch.Next = std::exchange(ParticleX_Master_BatchList, &batch);
    }
}

void ParticleX_Update(float seconds) {
    const float step = ParticleX_CheckStep(seconds);
    for (BravelP1ChainItem *item = g_wantsToDieFirst, *next; item; item = next) {
        // Fetched first, because the item may be deleted below.
        next = item->GetNextDying();
        if (!item->entry) {
            RWS_WARNING(
                "ParticleX_Update() - avoided updating an item with no emitter or container. Was probably a "
                "constant effect with particles on a now destroyed object. Destroying item now.");
        }
        // What can't be updated now never will be: nobody moves its atomics any more.
        const bool livesOn = BravelP1ChainItemUpdate(item, {step, step}) && item->GetParticleCount() > 0;
        if (!livesOn) BravelP1ChainItemFinalDestroy(item);
    }
}

void ParticleX_RenderDying() {
    for (BravelP1ChainItem* item = g_wantsToDieFirst; item; item = item->GetNextDying()) {
        BravelP1ChainItemImediateRender(item);
    }
}

// Ends because each final destruction takes the head off the list.
void ParticleX_Purge() {
    while (g_wantsToDieFirst) BravelP1ChainItemFinalDestroy(g_wantsToDieFirst);
}

const char* ParticleX_GetStatString() {
    // One buffer for all calls: the text holds until the next call.
    static char text[96];
    std::snprintf(text, sizeof text, "Sets  %03d/%03d , Batches %03d/%03d/%03d", ParticleX_AllocatedSets,
                  ParticleX_PeakAllocatedSets, ParticleX_AllocatedBatches, ParticleX_PeakAllocatedBatches,
                  kParticleX_NumBatches);
    return text;
}

ParticleX_Particle_Batch* ParticleX_Batch_Get() {
    ParticleX_Particle_Batch* batch = ParticleX_Master_BatchList;
    if (!batch) {
        ReportLimit();
        return nullptr;
    }
    ParticleX_Master_BatchList = std::exchange(batch->Next, nullptr);
    // Ends the chain of slots at this batch, whatever its last slot pointed to before.
    batch->Particles[batch->kSize - 1].Next = nullptr;
    ParticleX_PeakAllocatedBatches = std::max(ParticleX_PeakAllocatedBatches, ++ParticleX_AllocatedBatches);
    return batch;
}

// The batch must come from Get and be put back once; a second time would tie the list into a loop.
void ParticleX_Batch_Put(ParticleX_Particle_Batch* batch) {
    batch->Next = std::exchange(ParticleX_Master_BatchList, batch);
    --ParticleX_AllocatedBatches;
}
