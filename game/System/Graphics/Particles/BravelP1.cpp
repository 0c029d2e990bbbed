/*
 * Connects particle trees to atomics: a dictionary schema holds the shared, counted definitions,
 * and a record on the atomic holds the tree made from them. BravelP1AtomicInitAtom enters an
 * atomic in a table and may give it a tree; BravelP1AtomicBindAtom then looks up the table for the
 * tree's items and creates their particle sets, so it must wait until the atomics the tree refers
 * to are entered. The functions that work on a tree visit its items one by one.
 * BravelP1AtomicReleaseItem ends the connection, also when the atomic itself is forgotten.
 */
#include "game/System/Graphics/Particles/BravelP1.h"

#include <algorithm>
#include <cstdio>
#include <utility>

#include "game/System/Core/Debug.h"
#include "game/System/Graphics/BravelT1Render.h"
#include "game/System/Graphics/Particles/Definitions/BravelP1ChainTemplate.h"
#include "game/System/Graphics/Particles/Definitions/BravelP1Entry.h"
#include "game/System/Graphics/Particles/ParticleX_Handle.h"
#include "game/System/Graphics/Particles/Simulation/BravelP1ChainItem.h"
#include "game/System/Graphics/Particles/Simulation/BravelP1Emission.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Atomic.h"
#include "platform/rw/core/RtDict.h"
#include "platform/rw/core/RwEngine.h"
#include "platform/rw/materials/RpMaterial.h"
#include "platform/rw/materials/RwTexture.h"
#include "platform/rw/world/RpClump.h"

namespace {

constexpr size_t kMostParticleDictionaries = 128;
// Each entry answers to this one name, which is how BravelP1DictionaryGetEntry finds it without
// knowing the file.
constexpr char kParticleEntryName[] = "BravelP1Entry";

void DropEntry(void* data) {
    auto* entry = static_cast<BravelP1Entry*>(data);
    // The count is compared before it falls: 2 becomes 1 and the entry stays, 1 becomes 0 and it
    // is destroyed.
    if (entry->refCount-- < 2) BravelP1EntryDestroy(entry);
}

// An entry keeps nothing of its file but the number of its objects.
RtDictSchema BravelP1Schema{
    .name = "BravelP1DictionarySchema",
    .dictionaryType = kBravelP1DictionaryChunk,
    .entryType = kBravelP1EntryChunk,
    .compatibilityVersion = 0x35000,
    .addRefEntry = [](void* entry) { ++static_cast<BravelP1Entry*>(entry)->refCount; },
    .destroyEntry = DropEntry,
    .getEntryName = [](const void*) -> const char* { return kParticleEntryName; },
    .streamGetSizeEntry = [](const void*) -> RwInt32 { return sizeof(RwInt32); },
    .streamReadEntry = [](RwStream* stream) -> void* { return BravelP1EntryStreamRead(stream); },
    .streamWriteEntry = [](const void*, RwStream*) { return false; },
    .dictionaries = {},
};

// Drops the atomic's own handle and tree first, then has the items forget it, since trees of other
// atomics can point to it as their emitter or container.
void ForgetParticleAtomic(RpAtomic* atomic) {
    BravelP1AtomicReleaseItem(atomic, nullptr);
    BravelP1ChainItem::ForgetAtomic(atomic);
}

}  // namespace

bool BravelP1EffectPluginAttach() {
    BravelP1AtomicSetForgetCallBack(ForgetParticleAtomic);
    return BravelP1AtomicPluginAttach() && BravelP1DictionaryPluginAttach();
}

bool BravelP1DictionaryPluginAttach() {
    if (BravelP1DictionaryPrimeOffset()) return true;
    const auto start = [](RwEngine*, RwInt32, RwInt32) {
        RtDictSchemaInit(&BravelP1Schema);
        RtDictSchemaReserve(&BravelP1Schema, kMostParticleDictionaries);
        return true;
    };
    const auto stop = [](RwEngine*, RwInt32, RwInt32) { RtDictSchemaDestruct(&BravelP1Schema); };
    // The plug-in asks for no bytes in the engine; it is there for its start and stop, and a
    // negative offset means that it was refused.
    return RwEngineRegisterPlugin(0, kBravelP1DictionaryChunk, start, stop, nullptr) >= 0;
}

bool BravelP1DictionaryPrimeOffset() { return RwEngineGetPluginOffset(kBravelP1DictionaryChunk) >= 0; }

RtDictSchema* BravelP1DictionaryGetSchema() { return &BravelP1Schema; }
RtDict* BravelP1DictionaryStreamRead(RwStream* stream) { return RtDictSchemaStreamReadDict(&BravelP1Schema, stream); }

BravelP1Entry* BravelP1DictionaryGetEntry(const RtDict* dictionary) {
    return dictionary ? static_cast<BravelP1Entry*>(RtDictFindNamedEntry(dictionary, kParticleEntryName)) : nullptr;
}

bool BravelP1AtomicHasParticles(const RpAtomic* atomic) { return BravelP1AtomicGetRecord(atomic).item != nullptr; }

RpAtomic* BravelP1AtomicGetEmitterAtomic(const RpAtomic* atomic) {
    const BravelP1ChainItem* item = BravelP1AtomicGetRecord(atomic).item;
    return item ? item->pEAtomic : nullptr;
}

RpAtomic* BravelP1ClumpGetNthEmitterAtomic(const RpClump* clump, RwInt32 n) {
    for (const RpAtomic* atomic : clump->atomics) {
        // Atomics without a tree aren't counted: when the second and third of three have trees, n
        // = 1 gives the emitter atomic of the third.
        if (BravelP1AtomicHasParticles(atomic) && n-- == 0) return BravelP1AtomicGetEmitterAtomic(atomic);
    }
    return nullptr;
}

void BravelP1AtomicInitAtom(RpAtomic* atomic, RpAtomic** atomics, const RtDict* dictionary) {
    BravelP1Atomic& record = BravelP1AtomicGetRecord(atomic);
    // Without an index there is no object to bind, and the render callback stays as it is.
    if (record.index < 0) return;
    BravelP1AtomicReleaseItem(atomic, nullptr);  // of an earlier binding
    record.item = BravelP1DictionarySchemaCreateChainGraphFromDict(record.index, atomic, dictionary, atomics);
    if (record.item) {
        BravelT1SetParticleRenderType(atomic);
    } else {
        // Also the way of containers and of emitters that aren't roots: they are in the table but
        // have no tree to draw.
        RpAtomicSetRenderCallBack(atomic, BravelT1HasDeflatedRenderCB);
    }
}

void BravelP1AtomicBindAtom(RpAtomic* atomic, RpAtomic* const* atomics) {
    if (BravelP1ChainItem* tree = BravelP1AtomicGetRecord(atomic).item) BravelP1AtomicBindItem(tree, atomics);
}

void BravelP1AtomicBindItem(BravelP1ChainItem* tree, RpAtomic* const* atomics) {
    tree->ForTree([&](BravelP1ChainItem& item) {
        // An item with a set is bound already, so a second call changes nothing for it.
        if (!item.entry || item.PxSet) return;
        item.pEAtomic = atomics[item.emitterIndex];
        item.pCAtomic = atomics[item.containerIndex];
        BravelP1FieldBindAtomics(item, atomics);
        // The set is made from the item, so the atomics and fields have to be in place before.
        item.PxSet = ParticleX_ParticleSet::Create(&item);
        if (const RpMaterial* material = item.GetContainerMaterial()) {
            std::snprintf(item.texName, sizeof item.texName, "%s",
                          material->texture ? RwTextureGetName(material->texture) : "NULL");
        }
    });
}

BravelP1ChainItem* BravelP1DictionarySchemaCreateChainGraphFromDict(RwInt32 index, RpAtomic* atomic,
                                                                    const RtDict* dictionary, RpAtomic** atomics) {
    const BravelP1Entry* entry = BravelP1DictionaryGetEntry(dictionary);
    if (!entry || !atomic || !atomics) return nullptr;
    RWS_ASSERT(entry->GetObject(index), "BravelP1DictionarySchemaCreateChainGraphFromDict: Index out of range");
    if (!entry->GetObject(index)) return nullptr;
    // Entered before the search for a template, because containers and lower emitters get no tree
    // but are looked up here when other trees are bound.
    atomics[index] = atomic;
    return BravelP1EntryConstructChainGraphR(BravelP1CreateChainTemplate(index, entry));
}

BravelP1ChainItem* BravelP1DictionarySchemaCreateChainGraph(RwInt32 index, RpAtomic* atomic) {
    const BravelP1Entry* entry = BravelP1DictionaryGetEntry(RtDictSchemaGetCurrentDict(&BravelP1Schema));
    if (!entry || !atomic) return nullptr;
    ParticleXObject* object = entry->GetObject(index);
    RWS_ASSERT(object, "BravelP1DictionarySchemaCreateChainGraph: Index out of range");
    if (!object) return nullptr;
    // There is no table in this form, so the object itself holds the atomic, and a later call for
    // the same index replaces it.
    object->Atomic = atomic;
    return BravelP1EntryConstructChainGraphR(BravelP1CreateChainTemplate(index, entry));
}

void BravelP1AtomicReleaseItem(RpAtomic* atomic, const RwMatrix* matrix) {
    BravelP1Atomic& record = BravelP1AtomicGetRecord(atomic);
    // Each pointer is cleared before its call, so the call finds it gone if it comes back here,
    // and a second release does nothing.
    if (record.handle) std::exchange(record.handle, nullptr)->Forget(atomic);
    if (record.item) std::exchange(record.item, nullptr)->WantsToDie(matrix);
}

void BravelP1AtomicUpdatePXItem(BravelP1ChainItem* tree, const PxDeltaTime& delta) {
    tree->ForTree([&](BravelP1ChainItem& item) { BravelP1ChainItemUpdate(&item, delta); });
}

void BravelP1AtomicSetTimePXItem(BravelP1ChainItem* tree, RwReal seconds) {
    tree->ForTree([&](BravelP1ChainItem& item) {
        if (!item.PxSet) return;
        item.PxSet->m_FrameTime = item.emitterTime = seconds;
        if (item.entry) BravelP1UpdateStdEmitter(*item.GetPxEmitter(), *item.PxSet);
    });
}

void BravelP1AtomicResetPXItem(BravelP1ChainItem* tree) {
    tree->ForTree([](BravelP1ChainItem& item) {
        item.emitterTime = 0;
        if (item.entry && item.PxSet) BravelP1InitialiseStdEmitter(*item.GetPxEmitter(), *item.PxSet, false);
    });
}

void BravelP1AtomicUpdatePXItemSetBoundingRadius(BravelP1ChainItem* tree, RwReal radius) {
    tree->ForTree([&](BravelP1ChainItem& item) {
        if (item.PxSet) item.mBoundingRadius = radius;
    });
}

void BravelP1ItemGetMaxEmitterAnimationLength(BravelP1ChainItem* tree, RwReal* longest) {
    tree->ForTree([&](const BravelP1ChainItem& item) {
        // The caller's value takes part: from 2.0, emitters of 1.5 and 3.0 give 3.0, so it must be
        // set before the call.
        if (item.entry) *longest = std::max(*longest, item.GetPxEmitter()->emitterTimeMax);
    });
}
