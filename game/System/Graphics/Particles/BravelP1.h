// How particles hang on the engine: the dictionaries of their definitions ("PXA"), and atomics that own trees of items.
//
// Owners of effects need only ParticleX_Handle.h.
#pragma once

#include "game/System/Graphics/Particles/Simulation/ParticleX_Particle.h"
#include "libs/Quorve/Graphics/Particles/BravelP1Atomic.h"

struct BravelP1Entry;
struct RpClump;
struct RtDict;
struct RtDictSchema;
struct RwMatrixTag;
struct RwStream;

bool BravelP1EffectPluginAttach();  // behind the plug-ins of effect clumps
bool BravelP1DictionaryPluginAttach();
bool BravelP1DictionaryPrimeOffset();  // false when the plug-in isn't attached

// A dictionary holds one effect, and can't be written back.
RtDictSchema* BravelP1DictionaryGetSchema();
RtDict* BravelP1DictionaryStreamRead(RwStream* stream);  // behind the chunk's header; null when it is damaged
BravelP1Entry* BravelP1DictionaryGetEntry(const RtDict* dictionary);  // null without one, or without the dictionary

bool BravelP1AtomicHasParticles(const RpAtomic* atomic);  // it owns a tree
RpAtomic* BravelP1AtomicGetEmitterAtomic(const RpAtomic* atomic);
RpAtomic* BravelP1ClumpGetNthEmitterAtomic(const RpClump* clump, RwInt32 n);  // null when there aren't so many

// The steps of binding. `atomics` has room for each object of the entry: first all atomics enter themselves and get
// their trees, then the trees find their atomics.
void BravelP1AtomicInitAtom(RpAtomic* atomic, RpAtomic** atomics, const RtDict* dictionary);
void BravelP1AtomicBindAtom(RpAtomic* atomic, RpAtomic* const* atomics);
void BravelP1AtomicBindItem(BravelP1ChainItem* tree, RpAtomic* const* atomics);
// A new tree for a root emitter, else null. The second form takes the current dictionary.
BravelP1ChainItem* BravelP1DictionarySchemaCreateChainGraphFromDict(RwInt32 index, RpAtomic* atomic,
                                                                    const RtDict* dictionary, RpAtomic** atomics);
BravelP1ChainItem* BravelP1DictionarySchemaCreateChainGraph(RwInt32 index, RpAtomic* atomic);
// Lets the particles of its tree finish, if it has one; neither it nor a handle knows the tree afterwards.
void BravelP1AtomicReleaseItem(RpAtomic* atomic, const RwMatrixTag* matrix);

void BravelP1AtomicUpdatePXItem(BravelP1ChainItem* tree, const PxDeltaTime& delta);
void BravelP1AtomicSetTimePXItem(BravelP1ChainItem* tree, RwReal seconds);
void BravelP1AtomicResetPXItem(BravelP1ChainItem* tree);
void BravelP1AtomicUpdatePXItemSetBoundingRadius(BravelP1ChainItem* tree, RwReal radius);
void BravelP1ItemGetMaxEmitterAnimationLength(BravelP1ChainItem* tree, RwReal* longest);  // only raises it
