// An effect's graph as a tree of pairs: an emitter, and a container that it fills. Each instance copies this tree.
#pragma once

#include <vector>

#include "platform/rw/core/OwnedPtr.h"
#include "platform/rw/math/RwTypes.h"

struct BravelP1Entry;
struct ParticleX_Field;

struct BravelP1ChainTemplate_Field {
    RwInt32 Index;  // its number among the entry's objects
    const ParticleX_Field* Field;
};

struct BravelP1ChainTemplate {
    const BravelP1Entry* entry = nullptr;
    RwInt32 emitterIndex = 0, containerIndex = 0;
    OwnedPtr<BravelP1ChainTemplate> child;    // the first whose emitter uses this container's particles as sources
    OwnedPtr<BravelP1ChainTemplate> sibling;  // children come in the reverse of their order in the file
    const BravelP1ChainTemplate* parent = nullptr;
    std::vector<BravelP1ChainTemplate_Field> Fields;  // of the container
};

// Gives each root emitter its templates; `children` has a list for each object, whose numbers may be anything. False
// when the graph unfolds into more than an effect can be.
bool BravelP1EntryBuildChainTemplates(BravelP1Entry* entry, const std::vector<std::vector<RwInt32>>& children);

// Those of a root emitter; null for any other object.
const BravelP1ChainTemplate* BravelP1CreateChainTemplate(RwInt32 index, const BravelP1Entry* entry);
