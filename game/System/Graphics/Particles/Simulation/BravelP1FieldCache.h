// Where an item's container and its force fields are in this update, and the ways into their spaces.
#pragma once

#include <vector>

#include "platform/rw/math/RwMatrix.h"

class BravelP1ChainItem;
struct ParticleX_Field;
struct RpAtomic;

struct BravelP1FieldCacheItem {
    const ParticleX_Field* pField = nullptr;
    RpAtomic* pFieldAtomic = nullptr;  // without it the field stays where it was
    RwMatrix FieldMatrix, FieldIMatrix;
    bool placed = false;  // the matrices are valid
};

struct BravelP1FieldCache {
    bool ctransform = false;     // the particles live in the container's space; only then the matrices are kept
    bool ImatrixUpdate = false;  // they are valid
    RwMatrix ContainerMatrix, ContainerIMatrix;
    std::vector<BravelP1FieldCacheItem> field;
};

// The table has the atomic of each object of the item's entry, or null.
void BravelP1FieldBindAtomics(BravelP1ChainItem& item, RpAtomic* const* atomics);
// False without an entry, without a place for the container, and while a space that is inherited has no extent.
bool BravelP1FieldCacheUpdate(BravelP1ChainItem& item);
