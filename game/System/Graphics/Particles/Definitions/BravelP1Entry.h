// One particle effect as it was loaded: the entry of a particle dictionary. Its file: BravelP1Format.h.
#pragma once

#include "game/System/Graphics/Particles/Definitions/ParticleXObject.h"

struct RwStream;

struct BravelP1Entry {
    // Null for a number outside.
    ParticleXObject* GetObject(RwInt32 index) const {
        return index >= 0 && index < NumObjects ? ObjectPtrs[index].get() : nullptr;
    }

    RwInt32 refCount = 0;
    RwInt32 NumObjects = 0;
    std::vector<OwnedPtr<ParticleXObject>> ObjectPtrs;
};

BravelP1Entry* BravelP1EntryCreate(RwInt32 numObjects);    // without objects and references
BravelP1Entry* BravelP1EntryStreamRead(RwStream* stream);  // with one reference; null when it is damaged
// Whatever its references. Its instances stand still and show nothing from then on.
void BravelP1EntryDestroy(BravelP1Entry* entry);
