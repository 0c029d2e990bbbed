// Keeps the bounding spheres of a clump's skinned atomics around their bones, so that a figure that reaches out isn't
// taken for being out of the picture.
//
// It points into the clump's atomics and skeleton: its owner ends it before them.
#pragma once

#include <vector>

#include "platform/rw/math/RwMatrix.h"

struct RpAtomic;
struct RpClump;
struct RpHAnimHierarchy;

class CBoundsUpdater {
public:
    // The caller deletes it. Null when no atomic of the clump follows a skeleton.
    static CBoundsUpdater* CreateFromClump(RpClump* clump);
    void Update();

private:
    struct StBoneRef {
        const RwMatrix* HMatrix;
        float Radius;  // within which its vertices lie
    };
    struct StAtomicList {
        RpAtomic* Atomic;
        const RpHAnimHierarchy* Hierachy;
        std::vector<StBoneRef> BoneTable;  // never empty
    };

    void CheckAtomic(RpAtomic* atomic);

    static constexpr float m_BoundPad = 1;
    std::vector<StAtomicList> m_AtomicList;
};
