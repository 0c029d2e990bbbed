/*
 * Binds an effect to a clump and passes the owner's commands on to each root item. The items
 * belong to the atomics, so the handle keeps only pairs of bare pointers, and each atomic's record
 * points back to the handle. That link has to be cut from whichever side goes first: the
 * destructor clears the records, and Forget removes an atomic's pair. With no pairs left, the
 * commands loop over nothing.
 */
#include "game/System/Graphics/Particles/ParticleX_Handle.h"

#include <algorithm>

#include "game/System/Graphics/Particles/BravelP1.h"
#include "game/System/Graphics/Particles/Definitions/BravelP1Entry.h"
#include "game/System/Graphics/Particles/ParticleX.h"
#include "game/System/Graphics/Particles/Simulation/BravelP1ChainItem.h"
#include "platform/rw/world/RpClump.h"

ParticleX_Handle* ParticleX_Handle::BindParticles(RpClump* clump, const RtDict* dictionary) {
    const BravelP1Entry* entry = BravelP1DictionaryGetEntry(dictionary);
    if (!clump || !entry) return nullptr;
    // One slot for each object of the effect, null at first. The first pass runs over the whole
    // clump before anything is bound, so that binding sees the finished table.
    std::vector<RpAtomic*> atomics(entry->NumObjects);
    for (RpAtomic* atomic : clump->atomics) BravelP1AtomicInitAtom(atomic, atomics.data(), dictionary);
    auto* handle = new ParticleX_Handle(clump);
    for (RpAtomic* atomic : clump->atomics) {
        BravelP1Atomic& record = BravelP1AtomicGetRecord(atomic);
        // Only atomics that own a tree are listed; the others are reached through those trees.
        if (!record.item) continue;
        BravelP1AtomicBindAtom(atomic, atomics.data());
        record.handle = handle;
        handle->m_Items.push_back({atomic, record.item});
    }
    return handle;
}

ParticleX_Handle::~ParticleX_Handle() {
    // The records outlive the handle and must not point to it afterwards.
    for (const StHandle_Item& root : m_Items) BravelP1AtomicGetRecord(root.atomic).handle = nullptr;
}

void ParticleX_Handle::Forget(const RpAtomic* atomic) {
    std::erase_if(m_Items, [&](const StHandle_Item& root) { return root.atomic == atomic; });
}

void ParticleX_Handle::StartEmissions() {
    for (const StHandle_Item& root : m_Items) root.item->StartEmissions();
    m_emits = true;
}

void ParticleX_Handle::StopEmissions() {
    for (const StHandle_Item& root : m_Items) root.item->StopEmissions();
    m_emits = false;
}

void ParticleX_Handle::DestroyParticles() {
    for (const StHandle_Item& root : m_Items) root.item->DestroyParticles();
}

void ParticleX_Handle::ResetAtomics() {
    for (const StHandle_Item& root : m_Items) BravelP1AtomicResetPXItem(root.item);
}

// Each release has to remove its pair through Forget, or this would never end. It starts from the
// front each time, since that removal would invalidate an iterator.
void ParticleX_Handle::WantsToDie(const RwMatrix* matrix) {
    while (!m_Items.empty()) BravelP1AtomicReleaseItem(m_Items.front().atomic, matrix);
}

void ParticleX_Handle::UpdateSeparately(float emitterStep, float containerStep) {
    // Each step is checked on its own: 0.5 and -1 become 0.5 and 0.02.
    const PxDeltaTime delta{ParticleX_CheckStep(emitterStep), ParticleX_CheckStep(containerStep)};
    for (const StHandle_Item& root : m_Items) BravelP1AtomicUpdatePXItem(root.item, delta);
}

void ParticleX_Handle::SetTime(float seconds) {
    for (const StHandle_Item& root : m_Items) BravelP1AtomicSetTimePXItem(root.item, seconds);
}

void ParticleX_Handle::Scale(float factor) {
    for (const StHandle_Item& root : m_Items) root.item->SetScale(factor);
}

void ParticleX_Handle::SetBoundingRadius(float radius) {
    for (const StHandle_Item& root : m_Items) BravelP1AtomicUpdatePXItemSetBoundingRadius(root.item, radius);
}

// The same variable goes through all trees and gathers the maximum; without items it stays 0.
float ParticleX_Handle::GetMaxEmitterAnimationLength() const {
    float longest = 0;
    for (const StHandle_Item& root : m_Items) BravelP1ItemGetMaxEmitterAnimationLength(root.item, &longest);
    return longest;
}

bool ParticleX_Handle::HasActiveParticles() const {
    return std::ranges::any_of(m_Items, [](const StHandle_Item& root) { return root.item->HasActiveParticles(); });
}

int ParticleX_Handle::GetParticleCount() const {
    int count = 0;
    for (const StHandle_Item& root : m_Items) count += root.item->GetParticleCount();
    return count;
}

RpAtomic* ParticleX_Handle::GetNthEmitterAtomic(int n) const {
    // The clump pointer may dangle once the items are gone, so it is used only while there are
    // some.
    return m_Items.empty() ? nullptr : BravelP1ClumpGetNthEmitterAtomic(m_Clump, n);
}
