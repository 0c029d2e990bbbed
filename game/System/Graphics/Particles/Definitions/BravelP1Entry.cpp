/*
 * Loads one effect from a stream into an entry that its instances then share. The stream holds a
 * count and, for each object, two blocks: the properties, which become a ParticleXObject, and the
 * numbers of its children. The child lists are gathered until all objects exist, and only then
 * joined into chain templates. A failure at any step returns null, and the owning pointer frees
 * what was built.
 */
#include "game/System/Graphics/Particles/Definitions/BravelP1Entry.h"

#include <algorithm>
#include <cmath>

#include "game/System/Core/DebugChannels.h"
#include "game/System/Graphics/Particles/Definitions/BravelP1ChainTemplate.h"
#include "game/System/Graphics/Particles/Simulation/BravelP1ChainItem.h"
#include "libs/Quorve/Graphics/Particles/BravelS1.h"
#include "platform/rw/core/RwStream.h"

namespace {

constexpr RwUInt32 kSmallestObject = 32;  // bytes: two blocks that hold only their tables of contents

bool HasOnlyNumbers(const BravelS1Data* data) {
    for (RwInt32 array = 0; array < BravelS1DataGetNumArrays(data); ++array) {
        if (BravelS1DataGetArrayType(data, array) != BravelS1Reals) continue;
        BravelS1AttributeF reals;
        BravelS1DataAssignAttributeF(data, array, &reals);
        if (!std::all_of(reals.data, reals.data + reals.size, [](RwReal x) { return std::isfinite(x); })) return false;
    }
    return true;
}

std::vector<RwInt32> ChildrenOf(const BravelS1Data* data) {
    BravelS1AttributeI children;
    if (BravelS1DataGetNumArrays(data) > BravelP1Array::Children) {
        BravelS1DataAssignAttributeI(data, BravelP1Array::Children, &children);
    }
    return {children.data, children.data + children.size};
}

}  // namespace

BravelP1Entry* BravelP1EntryCreate(RwInt32 numObjects) {
    return new BravelP1Entry{0, numObjects, std::vector<OwnedPtr<ParticleXObject>>(numObjects)};
}

BravelP1Entry* BravelP1EntryStreamRead(RwStream* stream) {
    RwInt32 count = 0;
    // A negative count turns into a huge unsigned one and fails here as well. With 100 bytes left,
    // 100 / 32 allows at most 3 objects, so a damaged count can't ask for a giant array.
    if (!RwStreamReadInt32(stream, &count, sizeof count) ||
        static_cast<RwUInt32>(count) > (RwStreamGetLength(stream) - RwStreamGetPosition(stream)) / kSmallestObject) {
        return nullptr;
    }
    DBG_SECTION(DCS_GFX, "BravelP1EntryStreamRead %d", count);
    OwnedPtr<BravelP1Entry> entry(BravelP1EntryCreate(count));
    entry->refCount = 1;
    std::vector<std::vector<RwInt32>> children;
    for (OwnedPtr<ParticleXObject>& object : entry->ObjectPtrs) {
        const OwnedPtr<BravelS1Data> RawData(BravelS1DataStreamRead(stream));
        const OwnedPtr<BravelS1Data> ChildRawData(BravelS1DataStreamRead(stream));
        if (!RawData || !ChildRawData || !HasOnlyNumbers(RawData.get())) return nullptr;
        object = OwnedPtr(ParticleXObject::Create(RawData.get()));
        children.push_back(ChildrenOf(ChildRawData.get()));
    }
    return BravelP1EntryBuildChainTemplates(entry.get(), children) ? entry.release() : nullptr;
}

void BravelP1EntryDestroy(BravelP1Entry* entry) {
    // Items hold a bare pointer to the entry, so they have to drop it before it is deleted.
    BravelP1ChainItem::ForgetEntry(entry);
    delete entry;
}
