/*
 * Manages the life of the items, each of which pairs an emitter with the container it fills. A new
 * item joins the live list, and its tree is copied from a template. When the effect ends,
 * WantsToDie takes the tree apart: items without particles are deleted, and the others move to the
 * dying list with their own copies of the atomics. Both lists exist so that an entry or atomic
 * that goes away can be found and cleared in the items that point to it. An item is in exactly one
 * list, told by m_isDying.
 */
#include "game/System/Graphics/Particles/Simulation/BravelP1ChainItem.h"

#include <initializer_list>
#include <utility>

#include "game/System/Graphics/Particles/Definitions/BravelP1ChainTemplate.h"
#include "game/System/Graphics/Particles/Definitions/BravelP1Entry.h"
#include "libs/Quorve/Graphics/Particles/BravelP1Atomic.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/world/RpAtomic.h"
#include "platform/rw/world/RpGeometry.h"

BravelP1ChainItem *g_wantsToDieFirst = nullptr, *g_wantsToDieLast = nullptr;

namespace {

BravelP1ChainItem *s_liveFirst = nullptr, *s_liveLast = nullptr;

// Null without an atomic or a frame, so callers can ask for a matrix at any time.
const RwMatrix* WorldMatrixOf(const RpAtomic* atomic) {
    return atomic && atomic->frame ? RwFrameGetLTM(atomic->frame) : nullptr;
}

// The clone has a frame of its own, which must be read before the atomic is destroyed and freed
// after it.
void DestroyClone(RpAtomic* clone) {
    if (!clone) return;
    RwFrame* frame = clone->frame;
    RpAtomicDestroy(clone);
    RwFrameDestroy(frame);
}

void SetEmitFlags(BravelP1ChainItem& tree, bool emits) {
    tree.ForTree([&](BravelP1ChainItem& item) {
        if (item.PxSet) item.PxSet->m_EmitFlag = emits;
    });
}

}  // namespace

BravelP1ChainItem::BravelP1ChainItem(const BravelP1ChainTemplate* chainTemplate)
    : entry(chainTemplate->entry),
      emitterIndex(chainTemplate->emitterIndex),
      containerIndex(chainTemplate->containerIndex),
      m_template(chainTemplate) {
    // Joins a list at once, so that ForgetEntry and ForgetAtomic can find the item from the start.
    Link();
}

// Appends to the end of the list that m_isDying selects. The flag may therefore change only
// between Unlink and Link; otherwise the ends of the wrong list would be altered.
void BravelP1ChainItem::Link() {
    BravelP1ChainItem*& first = m_isDying ? g_wantsToDieFirst : s_liveFirst;
    BravelP1ChainItem*& last = m_isDying ? g_wantsToDieLast : s_liveLast;
    m_next = nullptr;
    m_previous = std::exchange(last, this);
    (m_previous ? m_previous->m_next : first) = this;
}

// At either end there is no neighbour to mend, so the head or tail of the list is changed instead.
// The item's own pointers stay as they were.
void BravelP1ChainItem::Unlink() {
    (m_previous ? m_previous->m_next : m_isDying ? g_wantsToDieFirst : s_liveFirst) = m_next;
    (m_next ? m_next->m_previous : m_isDying ? g_wantsToDieLast : s_liveLast) = m_previous;
}

// Dying items still read their key frames from the entry, so both lists are searched. No item is
// unlinked here, which keeps the walk valid.
void BravelP1ChainItem::ForgetEntry(const BravelP1Entry* entry) {
    for (BravelP1ChainItem* item : {s_liveFirst, g_wantsToDieFirst}) {
        for (; item; item = item->m_next) {
            if (item->entry != entry) continue;
            item->entry = nullptr;
            item->m_fieldCache.field.clear();
            if (item->PxSet) item->PxSet->ResetParticles();  // nothing would ever age them
        }
    }
}

void BravelP1ChainItem::ForgetAtomic(const RpAtomic* atomic) {
    // The dying list is left out: its items hold clones that nobody else owns, and their field
    // atomics are already null.
    for (BravelP1ChainItem* item = s_liveFirst; item; item = item->m_next) {
        if (item->pEAtomic == atomic) item->pEAtomic = nullptr;
        if (item->pCAtomic == atomic) {
            item->pCAtomic = nullptr;
            item->PxSet->ResetParticles();
        }
        for (BravelP1FieldCacheItem& field : item->m_fieldCache.field) {
            if (field.pFieldAtomic == atomic) field.pFieldAtomic = nullptr;
        }
    }
}

void BravelP1ChainItem::StartEmissions() { SetEmitFlags(*this, true); }
void BravelP1ChainItem::StopEmissions() { SetEmitFlags(*this, false); }

void BravelP1ChainItem::DestroyParticles() {
    ForTree([](BravelP1ChainItem& item) {
        if (item.PxSet) item.PxSet->ResetParticles();
    });
}

void BravelP1ChainItem::SetScale(RwReal factor) {
    ForTree([&](BravelP1ChainItem& item) { item.scale = factor; });
}

// Covers the whole tree, unlike GetParticleCount, which asks a single item.
bool BravelP1ChainItem::HasActiveParticles() {
    bool any = false;
    ForTree([&](const BravelP1ChainItem& item) { any |= item.GetParticleCount() > 0; });
    return any;
}

// Cuts all links before an item is handed on, since it may be deleted at once and the survivors go
// on alone. Children go first, and the sibling is fetched before its owner can vanish. Siblings
// are handled by the loop, so the recursion is only as deep as the tree.
void BravelP1ChainItem::WantsToDie(const RwMatrix* matrix) {
    for (BravelP1ChainItem *item = this, *next; item; item = next) {
        next = std::exchange(item->sibling, nullptr);
        if (item->child) std::exchange(item->child, nullptr)->WantsToDie(matrix);
        item->parent = nullptr;
        BravelP1ChainItemWantsDestroy(matrix, item);
    }
}

// Null once the entry is forgotten. The cast is unchecked and relies on the template naming an
// emitter here, and a container below.
const ParticleX_Emitter* BravelP1ChainItem::GetPxEmitter() const {
    return entry ? static_cast<const ParticleX_Emitter*>(entry->GetObject(emitterIndex)) : nullptr;
}

const ParticleX_Container* BravelP1ChainItem::GetPxContainer() const {
    return entry ? static_cast<const ParticleX_Container*>(entry->GetObject(containerIndex)) : nullptr;
}

const RwMatrix* BravelP1ChainItem::GetPxEmitterMatrix() const { return WorldMatrixOf(pEAtomic); }
const RwMatrix* BravelP1ChainItem::GetPxContainerMatrix() const { return WorldMatrixOf(pCAtomic); }

// The frame's own matrix, relative to its parent, where GetPxEmitterMatrix gives the one in world
// space.
const RwMatrix* BravelP1ChainItem::GetPxEmitterMatrixM() const {
    return pEAtomic && pEAtomic->frame ? RwFrameGetMatrix(pEAtomic->frame) : nullptr;
}

RpMaterial* BravelP1ChainItem::GetContainerMaterial() const {
    return pCAtomic && pCAtomic->geometry ? RpGeometryGetMaterial(pCAtomic->geometry, 0) : nullptr;
}

BravelP1ChainItem* BravelP1ChainItemCreate(const BravelP1ChainTemplate* chainTemplate) {
    return new BravelP1ChainItem(chainTemplate);
}

// Copies a template with its children and siblings; null ends each branch. The parent is set for
// direct children only, as deeper ones got theirs in their own call. The top item keeps none.
BravelP1ChainItem* BravelP1EntryConstructChainGraphR(const BravelP1ChainTemplate* chainTemplate) {
    if (!chainTemplate) return nullptr;
    BravelP1ChainItem* item = BravelP1ChainItemCreate(chainTemplate);
    item->child = BravelP1EntryConstructChainGraphR(chainTemplate->child.get());
    item->sibling = BravelP1EntryConstructChainGraphR(chainTemplate->sibling.get());
    for (BravelP1ChainItem* child = item->child; child; child = child->sibling) child->parent = item;
    return item;
}

// The emitter's time advances even without a particle set. False means that there was nothing to
// update or that the set could not be updated.
bool BravelP1ChainItemUpdate(BravelP1ChainItem* item, const PxDeltaTime& delta) {
    item->emitterTime += delta.Emitter;
    return item->PxSet && item->PxSet->Update(delta);
}

// Expects an item already cut from its tree, and may delete it. The field cache is refreshed while
// the field atomics are still known, because afterwards the item has to manage with what the cache
// holds.
void BravelP1ChainItemWantsDestroy(const RwMatrix* matrix, BravelP1ChainItem* item) {
    if (item->m_isDying) return;
    if (item->GetParticleCount() == 0 || !BravelP1FieldCacheUpdate(*item)) {
        BravelP1ChainItemFinalDestroy(item);
        return;
    }
    item->StopEmissions();
    // From here on the item owns both atomics, and the clump may go. A given matrix places both
    // clones alike.
    item->pEAtomic = BravelP1ChainCloneAtomic(matrix, item->pEAtomic);
    item->pCAtomic = BravelP1ChainCloneAtomic(matrix, item->pCAtomic);
    // ForgetAtomic doesn't search the dying list, so these pointers could not be cleared later.
    for (BravelP1FieldCacheItem& field : item->m_fieldCache.field) field.pFieldAtomic = nullptr;
    // Unlinked while the flag still names the live list, and linked again once it names the dying
    // one.
    item->Unlink();
    item->m_isDying = true;
    item->Link();
}

void BravelP1ChainItemDestroy(BravelP1ChainItem* item) { item->WantsToDie(nullptr); }

// Frees the item alone: children and siblings must have been detached before. Atomics are
// destroyed only for a dying item, whose clones are its own; those of a live item belong to the
// clump.
void BravelP1ChainItemFinalDestroy(BravelP1ChainItem* item) {
    item->Unlink();
    if (item->PxSet) item->PxSet->Destroy();
    if (item->m_isDying) {
        DestroyClone(item->pEAtomic);
        DestroyClone(item->pCAtomic);
    }
    delete item;
}

RpAtomic* BravelP1ChainCloneAtomic(const RwMatrix* matrix, const RpAtomic* atomic) {
    // An atomic without a frame has no place in the world and gives no clone.
    RpAtomic* clone = WorldMatrixOf(atomic) ? RpAtomicClone(atomic) : nullptr;
    if (!clone) return nullptr;
    BravelP1AtomicGetRecord(clone).index = -1;  // no other item knows it
    // A frame of its own keeps the clone in place when the clump's frames move or go. The matrix
    // replaces the new frame's, and without one the clone stays where the atomic is now.
    RpAtomicSetFrame(clone, RwFrameCreate());
    RwFrameTransform(clone->frame, matrix ? matrix : WorldMatrixOf(atomic), rwCOMBINEREPLACE);
    return clone;
}
