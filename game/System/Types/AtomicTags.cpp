/*
 * Reads the mark of an atomic from the user data of its geometry, and searches a clump by that
 * mark. Both searches go through GetAtomicType, so atomics without a usable mark turn up under
 * E_Other. Apart from this, visibility is switched by a flag.
 */
#include "game/System/Types/AtomicTags.h"

#include <cstring>

#include "game/misc/StringHash.h"
#include "platform/rw/core/RpUserData.h"
#include "platform/rw/world/RpClump.h"

namespace AtomicTags {

E_AtomicType GetAtomicType(const RpAtomic* atomic) {
    const RpGeometry* geometry = RpAtomicGetGeometry(atomic);
    const RwInt32 count = geometry ? RpGeometryGetUserDataArrayCount(geometry) : 0;
    for (RwInt32 i = 0; i < count; ++i) {
        const RpUserDataArray* array = RpGeometryGetUserDataArray(geometry, i);
        // The first array of this name decides, even if its value is out of range; later ones
        // aren't looked at.
        if (std::strcmp(RpUserDataArrayGetName(array), "atomicType") != 0) continue;
        const RwInt32 type = RpUserDataArrayGetInt(array, 0);
        return type >= 0 && type < E_AtomicTypeCount ? static_cast<E_AtomicType>(type) : E_Other;
    }
    return E_Other;
}

E_AtomicType ParseAtomicTypeStr(const char* text, int length) {
    constexpr const char* kNames[] = {"Face", "Other", "Ropes", "Weapon"};
    int type = 0;
    // The names stand in the order of the enum, so the index is the type: "Ropes" stops at 2, and
    // a text that matches none runs on to 4, which is E_AtomicTypeCount.
    while (type < E_AtomicTypeCount && !UTILS::StringsEqualCI(text, kNames[type], static_cast<unsigned>(length))) {
        ++type;
    }
    return static_cast<E_AtomicType>(type);
}

RpAtomic* FindAtomicByType(const RpClump* clump, E_AtomicType type) {
    const std::vector<RpAtomic*> atomics = FindAllAtomicsByType(clump, type);
    return atomics.empty() ? nullptr : atomics.front();
}

std::vector<RpAtomic*> FindAllAtomicsByType(const RpClump* clump, E_AtomicType type) {
    std::vector<RpAtomic*> found;
    if (!clump) return found;
    for (RpAtomic* atomic : clump->atomics) {
        if (GetAtomicType(atomic) == type) found.push_back(atomic);
    }
    return found;
}

}  // namespace AtomicTags

namespace Atomic {

void SetIsVisible(RpAtomic* atomic, bool visible) {
    const RwUInt32 flags = RpAtomicGetFlags(atomic);
    // Only the render bit changes; the atomic's other flags stay.
    RpAtomicSetFlags(atomic, visible ? flags | rpATOMICRENDER : flags & ~rpATOMICRENDER);
}

}  // namespace Atomic
