#include "game/System/Types/AtomicTags.h"

#include <cstring>

#include "platform/rw/RpAtomic.h"
#include "platform/rw/RpUserData.h"

namespace AtomicTags {

E_AtomicType GetAtomicType(const RpAtomic* atomic) {
    const RpGeometry* geometry = RpAtomicGetGeometry(atomic);
    const RwInt32 count = geometry ? RpGeometryGetUserDataArrayCount(geometry) : 0;
    for (RwInt32 i = 0; i < count; ++i) {
        const RpUserDataArray* array = RpGeometryGetUserDataArray(geometry, i);
        if (std::strcmp(RpUserDataArrayGetName(array), "atomicType") != 0) continue;
        const RwInt32 type = RpUserDataArrayGetInt(array, 0);
        return type >= 0 && type < E_AtomicTypeCount ? static_cast<E_AtomicType>(type) : E_Other;
    }
    return E_Other;
}

}  // namespace AtomicTags

namespace Atomic {

void SetIsVisible(RpAtomic* atomic, bool visible) {
    const RwUInt32 flags = RpAtomicGetFlags(atomic);
    RpAtomicSetFlags(atomic, visible ? flags | rpATOMICRENDER : flags & ~rpATOMICRENDER);
}

}  // namespace Atomic
