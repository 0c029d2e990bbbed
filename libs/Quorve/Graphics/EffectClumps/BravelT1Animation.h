// Colours (CM) and texture coordinates (UV) of an atomic's materials that move with time.
//
// Clones share their materials, so each atomic plays its animations for itself and writes them into the materials right
// before it is drawn. It has two slots of either kind: one is current, and may be blended towards the other. Animations
// come from dictionaries, which must live as long as their time is moved. An atomic without animated materials, or one
// that was never bound, ignores all of this; so does a null atomic or clump.
#pragma once

#include <vector>

#include "platform/rw/math/RwTypes.h"

struct RpAtomic;
struct RpClump;
struct RpMaterial;
struct RtAnimInterpolator;
struct RtDict;

inline constexpr RwInt32 BRAVELT1ANIMATION_SLOTS = 2;

struct BravelT1Animation {
    struct Track {
        RwInt32 material;  // its place in the geometry, so that it holds for a copy of that too
        RtAnimInterpolator* slots[BRAVELT1ANIMATION_SLOTS] = {};  // owned, like the result of a blend
        RtAnimInterpolator* result = nullptr;
    };
    struct Kind {
        std::vector<Track> tracks;  // one for each material that is animated in this way
        RwInt32 current = 0, blend = 0;
    };
    Kind cm, uv;
    bool isBlending = false;  // the results are applied instead of the current slots
};

RwInt32 BravelT1AnimationNumCMAnimations(const RpAtomic* atomic);
RwInt32 BravelT1AnimationNumUVAnimations(const RpAtomic* atomic);
BravelT1Animation* BravelT1AnimationCreate(const RpAtomic* atomic);  // primed; null without animated materials
void BravelT1AnimationPrimeMaterials(const RpAtomic* atomic, BravelT1Animation* animation);  // all slots are empty
void BravelT1AnimationDestroy(BravelT1Animation* animation);
const char* BravelT1AnimationGetName(const RpMaterial* material);  // of its own UV animation; null without one

// Empties the slot of both kinds and fills it from the dictionaries: colours by number, coordinates by name. One of the
// two may be null; without either nothing changes.
void BravelT1AtomicBindAnimations(RpAtomic* atomic, RwInt32 slot, const RtDict* cmaDict, const RtDict* uvaDict);
void BravelT1AtomicSetCurrentCMAnimation(RpAtomic* atomic, RwInt32 slot);
void BravelT1AtomicSetCurrentUVAnimation(RpAtomic* atomic, RwInt32 slot);

// To blend: choose the other slot, switch mode and flag on, and blend after each change of time.
void BravelT1AtomicSetBlendCMAnimation(RpAtomic* atomic, RwInt32 slot);
void BravelT1AtomicSetBlendUVAnimation(RpAtomic* atomic, RwInt32 slot);
void BravelT1AtomicSetBlendMode(RpAtomic* atomic, bool on);  // makes room for results where both slots are alike
void BravelT1AtomicSetBlendFlag(RpAtomic* atomic, bool isBlending);
void BravelT1AtomicBlendAnimations(RpAtomic* atomic, RwReal alpha);  // 1 is the other slot

// Seconds, of the current slots only.
void BravelT1AtomicAnimationsSetCMTime(RpAtomic* atomic, RwReal time);
void BravelT1AtomicAnimationsSetUVTime(RpAtomic* atomic, RwReal time);
void BravelT1AtomicAnimationsSetTime(RpAtomic* atomic, RwReal time);
void BravelT1AtomicAnimationsAddCMTime(RpAtomic* atomic, RwReal step);
void BravelT1AtomicAnimationsAddUVTime(RpAtomic* atomic, RwReal step);
void BravelT1AtomicAnimationsAddTime(RpAtomic* atomic, RwReal step);

// Gives the atomic's materials their colours and coordinates of now. True: a colour has changed.
bool BravelT1AtomicApplyAnimations(RpAtomic* atomic);

// The same for all atomics of a clump.
void BravelT1ClumpBindAnimations(RpClump* clump, RwInt32 slot, const RtDict* cmaDict, const RtDict* uvaDict);
void BravelT1ClumpSetCurrentCMAnimation(RpClump* clump, RwInt32 slot);
void BravelT1ClumpSetCurrentUVAnimation(RpClump* clump, RwInt32 slot);
void BravelT1ClumpSetBlendCMAnimation(RpClump* clump, RwInt32 slot);
void BravelT1ClumpSetBlendUVAnimation(RpClump* clump, RwInt32 slot);
void BravelT1ClumpSetBlendMode(RpClump* clump, bool on);
void BravelT1ClumpSetBlendFlag(RpClump* clump, bool isBlending);
void BravelT1ClumpBlendAnimations(RpClump* clump, RwReal alpha);
void BravelT1ClumpAnimationsSetCMTime(RpClump* clump, RwReal time);
void BravelT1ClumpAnimationsSetUVTime(RpClump* clump, RwReal time);
void BravelT1ClumpAnimationsSetTime(RpClump* clump, RwReal time);
void BravelT1ClumpAnimationsAddCMTime(RpClump* clump, RwReal step);
void BravelT1ClumpAnimationsAddUVTime(RpClump* clump, RwReal step);
void BravelT1ClumpAnimationsAddTime(RpClump* clump, RwReal step);  // 2 s at most; a step back becomes a short one ahead
void BravelT1ClumpApplyAnimations(RpClump* clump);
