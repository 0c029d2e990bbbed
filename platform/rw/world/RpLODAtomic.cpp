/*
 * Gives an atomic a plug-in record with up to six geometries and a current level, and answers
 * which of them to draw. Attaching reserves the place of the record in s_offset, and the functions
 * reach the levels through it. Until then the setters do nothing and drawing falls back to the
 * atomic's own geometry.
 */
#include "platform/rw/world/RpLODAtomic.h"

#include "platform/rw/world/RpAtomic.h"
#include "platform/rw/world/RpGeometry.h"

namespace {

constexpr RwUInt32 kLODAtomicId = 0xF18;

struct Levels {
    RpGeometry* geometries[kRpMaxLODLevels] = {};  // a reference to each
    RwInt32 current = 0;

    Levels() = default;
    // A memberwise copy would hold the same pointers without counting them, and its destructor
    // would drop references that it never took.
    Levels(const Levels&) = delete;
    ~Levels() {
        for (RpGeometry* geometry : geometries) {
            RpGeometryDestroy(geometry);
        }
    }
    void Set(RwInt32 level, RpGeometry* geometry) {
        // The new reference is taken before the old one is dropped, so setting the geometry that a
        // level already holds can't destroy it in between.
        RpGeometry* before = geometries[level];
        geometries[level] = geometry ? RpGeometryAddRef(geometry) : nullptr;
        RpGeometryDestroy(before);
    }
    Levels& operator=(const Levels& other) {
        for (RwInt32 level = 0; level < kRpMaxLODLevels; ++level) {
            Set(level, other.geometries[level]);
        }
        current = other.current;
        return *this;
    }
};

RwInt32 s_offset = -1;

Levels* LevelsOf(const RpAtomic* atomic) {
    return s_offset >= 0 ? const_cast<Levels*>(RwPluginRecord<Levels>(atomic, s_offset)) : nullptr;
}

bool IsLevel(RwInt32 level) { return level >= 0 && level < kRpMaxLODLevels; }

}  // namespace

bool RpLODAtomicPluginAttach() {
    if (s_offset < 0) {
        s_offset = RwRegisterRecord<Levels, RpAtomic>(RpAtomicRegisterPlugin, kLODAtomicId);
    }
    return s_offset >= 0;
}

// The level is kept unchecked. With 7, IsLevel fails later and the atomic's own geometry is drawn.
void RpLODAtomicSetLevel(RpAtomic* atomic, RwInt32 level) {
    if (Levels* levels = LevelsOf(atomic)) {
        levels->current = level;
    }
}

void RpLODAtomicSetGeometry(RpAtomic* atomic, RpGeometry* geometry, RwInt32 level) {
    Levels* levels = LevelsOf(atomic);
    if (levels && IsLevel(level)) {
        levels->Set(level, geometry);
    }
}

RpGeometry* RpLODAtomicGetGeometry(const RpAtomic* atomic, RwInt32 level) {
    const Levels* levels = LevelsOf(atomic);
    return levels && IsLevel(level) ? levels->geometries[level] : nullptr;
}

RpGeometry* RpLODAtomicGetCurrentGeometry(const RpAtomic* atomic) {
    const Levels* levels = LevelsOf(atomic);
    RpGeometry* geometry = levels ? RpLODAtomicGetGeometry(atomic, levels->current) : nullptr;
    return geometry ? geometry : atomic->geometry;
}
