// One emitter of an effect's instance with one container that it fills.
//
// A live item is part of a tree that its root emitter's atomic owns. A dying one has left its tree: it belongs to the
// dying list, emits nothing, and owns copies of its two atomics. Entry and atomics may go before an item does; it then
// has null in their place and does without.
#pragma once

#include "game/System/Graphics/Particles/Simulation/BravelP1FieldCache.h"
#include "game/System/Graphics/Particles/Simulation/ParticleX_ParticleSet.h"

struct BravelP1ChainTemplate;
struct BravelP1Entry;
struct ParticleX_Container;
struct ParticleX_Emitter;
struct RpMaterial;

class BravelP1ChainItem {
public:
    // The item, all below it, and its later siblings with all below them; an item comes before its children.
    template <class Visit>
    void ForTree(const Visit& visit) {
        for (BravelP1ChainItem* item = this; item; item = item->sibling) {
            visit(*item);
            if (item->child) item->child->ForTree(visit);
        }
    }

    // These count for the tree.
    void StartEmissions();
    void StopEmissions();
    void DestroyParticles();
    void SetScale(RwReal factor);
    bool HasActiveParticles();
    // Its particles finish their life. The tree is gone afterwards, and whoever owned it forgets it.
    void WantsToDie(const RwMatrix* matrix);

    // Null without the entry, the atomic or its frame.
    const BravelP1ChainTemplate* GetTemplate() const { return entry ? m_template : nullptr; }
    const ParticleX_Emitter* GetPxEmitter() const;
    const ParticleX_Container* GetPxContainer() const;
    const RwMatrix* GetPxEmitterMatrix() const;
    const RwMatrix* GetPxEmitterMatrixM() const;  // relative to the frame above
    const RwMatrix* GetPxContainerMatrix() const;
    RpMaterial* GetContainerMaterial() const;

    BravelP1FieldCache& FieldCacheGet() { return m_fieldCache; }
    const BravelP1FieldCache& FieldCacheGet() const { return m_fieldCache; }
    int GetParticleCount() const { return PxSet ? PxSet->GetParticleCount() : 0; }
    bool IsGoingToDie() const { return m_isDying; }
    BravelP1ChainItem* GetNextDying() const { return m_next; }

    // Take what is about to go out of all items.
    static void ForgetEntry(const BravelP1Entry* entry);
    static void ForgetAtomic(const RpAtomic* atomic);

    ParticleX_ParticleSet* PxSet = nullptr;  // once it is bound
    const BravelP1Entry* entry;
    const RwInt32 emitterIndex, containerIndex;
    BravelP1ChainItem *child = nullptr, *sibling = nullptr, *parent = nullptr;
    RpAtomic *pEAtomic = nullptr, *pCAtomic = nullptr;
    char texName[256] = "";  // of the container's texture, for whoever looks into it with a debugger
    RwReal emitterTime = 0;  // seconds
    RwReal scale = 1;        // of new particles
    // Of the emitter's atomic. 0: it is left alone; negative: as far as the particles are.
    RwReal mBoundingRadius = 0;

private:
    friend BravelP1ChainItem* BravelP1ChainItemCreate(const BravelP1ChainTemplate* chainTemplate);
    friend void BravelP1ChainItemWantsDestroy(const RwMatrix* matrix, BravelP1ChainItem* item);
    friend void BravelP1ChainItemFinalDestroy(BravelP1ChainItem* item);

    explicit BravelP1ChainItem(const BravelP1ChainTemplate* chainTemplate);
    void Link();
    void Unlink();

    const BravelP1ChainTemplate* m_template;
    BravelP1FieldCache m_fieldCache;
    bool m_isDying = false;
    BravelP1ChainItem *m_previous = nullptr, *m_next = nullptr;  // in the list of the live ones or of the dying
};

extern BravelP1ChainItem *g_wantsToDieFirst, *g_wantsToDieLast;

BravelP1ChainItem* BravelP1ChainItemCreate(const BravelP1ChainTemplate* chainTemplate);            // one alone
BravelP1ChainItem* BravelP1EntryConstructChainGraphR(const BravelP1ChainTemplate* chainTemplate);  // null for null
bool BravelP1ChainItemUpdate(BravelP1ChainItem* item, const PxDeltaTime& delta);  // one alone; false: it stood still

// One that is in no tree goes to the dying list, or ends at once when it has nothing to show. Its atomics' copies stand
// at the matrix; without one, where they are.
void BravelP1ChainItemWantsDestroy(const RwMatrix* matrix, BravelP1ChainItem* item);
void BravelP1ChainItemDestroy(BravelP1ChainItem* item);       // the same for its tree, where it stands
void BravelP1ChainItemFinalDestroy(BravelP1ChainItem* item);  // one alone, now
// With a frame of its own, outside any clump. Null without an atomic or its frame.
RpAtomic* BravelP1ChainCloneAtomic(const RwMatrix* matrix, const RpAtomic* atomic);
