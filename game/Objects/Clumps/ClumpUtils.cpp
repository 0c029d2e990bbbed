/*
 * Treats a clump as a whole by walking its atomics, to set passes and visibility or to gather
 * bounds from their geometries. Both size queries rest on BoundsOf, which decides whether an
 * atomic has bounds at all. A second group collects the clumps that an attribute packet brings,
 * and reads the level of detail out of resource names. Nothing is kept between calls: results go
 * into the atomics, the out parameters or the returned list.
 */
#include "game/Objects/Clumps/ClumpUtils.h"

#include <algorithm>
#include <cctype>
#include <cstdlib>
#include <cstring>

#include "game/QuorveFrameWork/Entities/CSystemCommands.h"
#include "game/QuorveFrameWork/GeometryPlugin/cGeometryData.h"
#include "game/ResourceLoader/RWSHandler.h"
#include "game/System/Core/Debug.h"
#include "game/System/mainloop/MainLoop.h"
#include "libs/Quorve/Graphics/bravelcommon.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/math/RwBBox.h"
#include "platform/rw/world/RpClump.h"
#include "platform/rw/world/RpGeometry.h"

namespace ClumpBehaviour {

RpAtomic* GetAtomic(const RpClump* clump, int index) {
    return index >= 0 && index < RpClumpGetNumAtomics(clump) ? clump->atomics[index] : nullptr;
}

void SetAtomicRenderFlags(RpAtomic* atomic, int passMask, bool combine) {
    // With combine the old bits stay: an atomic in pass 1 that is given 4 ends with 5. Without it,
    // it ends with 4.
    const RwUInt32 before = combine ? RwBravelAtomicGetPass(atomic) : 0;
    RwBravelAtomicSetPass(atomic, before | static_cast<RwUInt32>(passMask));
}

void SetClumpRenderFlags(RpClump* clump, int passMask, bool combine) {
    for (RpAtomic* atomic : clump->atomics) SetAtomicRenderFlags(atomic, passMask, combine);
}

int GetClumpRenderPass(const RpClump* clump) {
    // Atomics may differ in their passes; the last one speaks for all. A clump without atomics
    // gives 0, which is no pass.
    return clump->atomics.empty() ? 0 : static_cast<int>(RwBravelAtomicGetPass(clump->atomics.back()));
}

void SetClumpRenderPass(RpClump* clump, uint32_t choice) {
    if (choice == 3) SetClumpRenderFlags(clump, ePass_AfterShadows, false);
}

void SetAtomicRenderable(RpClump* clump, AtomicTags::E_AtomicType type, bool renderable) {
    for (RpAtomic* atomic : clump->atomics) {
        if (AtomicTags::GetAtomicType(atomic) == type) Atomic::SetIsVisible(atomic, renderable);
    }
}

static const RwBBox* BoundsOf(const RpAtomic* atomic) {
    RpGeometry* geometry = RpAtomicGetGeometry(atomic);
    // A geometry without vertices counts as none, so that its box can't stretch the clump's.
    const cGeometryData* data = geometry && RpGeometryGetNumVertices(geometry) ? RpGeometryGetData(geometry) : nullptr;
    return data ? &data->m_BoundingBox : nullptr;
}

bool GetClumpBounds(const RpClump* clump, RwBBox& box) {
    box = {};
    bool found = false;
    for (const RpAtomic* atomic : clump->atomics) {
        const RwBBox* bounds = BoundsOf(atomic);
        if (!bounds) continue;
        // The first box found replaces the empty one. If it were only added, the origin would be
        // part of the result: an atomic from x 5 to 6 would give 0 to 6.
        if (!found) box = *bounds;
        RwBBoxAddPoint(&box, &bounds->inf);
        RwBBoxAddPoint(&box, &bounds->sup);
        found = true;
    }
    return found;
}

bool GetDimensionsFromClump(const RpClump* clump, NVec3& size) {
    for (const RpAtomic* atomic : clump->atomics) {
        if (const RwBBox* bounds = BoundsOf(atomic)) {
            size = NVec3(bounds->sup) - NVec3(bounds->inf);
            return true;
        }
    }
    return false;
}

bool GetSquaredCameraDistance(const RWS::MainLoop::sUpdateData& frame, const NVec3& position, float& squaredDistance) {
    RwFrame* camera = frame.Camera ? RwCameraGetFrame(frame.Camera) : nullptr;
    if (!camera) return false;
    // Left squared to save the root, so limits must be squared too: 10 units away is 100.
    squaredDistance = position.SquareDistance(RwFrameGetLTM(camera)->pos);
    return true;
}

std::vector<SNamedClump> GetClumpResources(const RWS::CAttributePacket& packet) {
    using RWS::CSystemCommands;
    std::vector<SNamedClump> found;
    const char* name = nullptr;
    // Indices run without gaps from 0, and the first null ends the search.
    for (int i = 0; auto* clump = CSystemCommands::FindResource<RpClump>(packet, "rwID_CLUMP", i, &name); ++i) {
        found.push_back({clump, name});
    }
    for (int i = 0; const auto* bundle = CSystemCommands::FindResource<RWSDef>(packet, "rwID_RWS", i, &name); ++i) {
        // All clumps of one bundle get the bundle's name, so names in the list needn't be unique.
        for (int j = 0; void* clump = RWSHandler::FindResourceOfType(bundle, "rwID_CLUMP", j); ++j) {
            found.push_back({static_cast<RpClump*>(clump), name});
        }
    }
    return found;
}

static const char* FindLevel(const char* name) {
    // Tries each position, in any case of letters, and takes the first match. A null name gives
    // null, like a name without the mark.
    for (; name && *name; ++name) {
        if (strncasecmp(name, "lvl", 3) == 0) return name;
    }
    return nullptr;
}

int GetLODNumber(const char* resourceName) {
    const char* mark = FindLevel(resourceName);
    if (!mark) return 0;
    // The number ends at the first character that isn't a digit: "rock_lvl2.dff" gives 2, and so 1
    // as the result. The digit is tested separately because strtol would also take blanks and a
    // sign.
    const long level = std::strtol(mark + 3, nullptr, 10);
    const bool known = std::isdigit(static_cast<unsigned char>(mark[3])) && level >= 1 && level <= kNumLODs;
    RWS_ASSERT(known, "Levels of detail go from lvl1 to lvl" << kNumLODs << ": " << resourceName);
    // Whatever the name says, the result is a valid index from 0 to 5: "lvl9" is held at 6 and
    // gives 5, "lvl" without a number reads as 0 and gives 0.
    return static_cast<int>(std::clamp<long>(level, 1, kNumLODs)) - 1;
}

const char* FindLODMark(const char* resourceName) {
    const char* mark = FindLevel(resourceName);
    // Unlike GetLODNumber this needs a name that isn't null. An "lvl" without a digit after it is
    // part of an ordinary word, and the name then has no mark.
    if (!mark || !std::isdigit(static_cast<unsigned char>(mark[3]))) return resourceName + std::strlen(resourceName);
    // The underscore belongs to the mark, so what stands before the result is the bare name:
    // "rock" for "rock_lvl2.dff". The first test keeps mark[-1] inside the string.
    return mark > resourceName && mark[-1] == '_' ? mark - 1 : mark;
}

}  // namespace ClumpBehaviour
