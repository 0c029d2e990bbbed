/*
 * Walks a world's sectors to draw them and, on request, to fill the pass lists, which it resets
 * before the walk and closes after it. The flags reach the sector callback through the global
 * RwBravelWorldRenderFlags, not through its argument. A second walk prepares the graphics driver
 * without changing a pixel, and small helpers draw one atomic or set chip state.
 */
#include "libs/Quorve/Graphics/bravelplatform.h"

#include <algorithm>

#include "platform/gx/gx.h"
#include "platform/rw/core/RwEngine.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/draw/RwDevice.h"
#include "platform/rw/pipe/RxTexture.h"
#include "platform/rw/pipe/Transform.h"
#include "platform/rw/world/RpAtomic.h"
#include "platform/rw/world/RpWorld.h"

RpWorldSector* RwBravelWorldSectorRender(RpWorldSector* sector, void*) {
    // Skipped sectors count as drawn, so their atomics are still collected; those of a sector that
    // fails to draw are not.
    const bool drawn = RwBravelWorldRenderFlags & rwBRAVELSKIPSECTORS || RpWorldSectorRender(sector);
    if (drawn && RwBravelWorldRenderFlags & rwBRAVELCOLLECT) {
        RwBravelWorldRenderAtomics(sector);
    }
    return sector;
}

static void BeginCollection() {
    RwBravelAtomics_OverflowCurrent = 0;
    RwBravelCurrentAtomicRef = RwBravelAtomicsBuffer;
    RwBravelPassesFrame = RwCameraGetRenderFrame();
    // The buffer is filled from its start again, so the old lists would run through overwritten
    // entries.
    std::fill(std::begin(RwBravelAtomicPasses), std::end(RwBravelAtomicPasses), nullptr);
}

static void EndCollection() {
    // Read before the cursor is cleared. If 810 entries are wanted, 800 are used and 10 overflow.
    RwBravelAtomics_UsedCurrent = static_cast<RwUInt32>(RwBravelCurrentAtomicRef - RwBravelAtomicsBuffer);
    RwBravelCurrentAtomicRef = nullptr;
    RwBravelAtomics_UsedMax = std::max(RwBravelAtomics_UsedMax, RwBravelAtomics_UsedCurrent);
    RwBravelAtomics_OverflowMax = std::max(RwBravelAtomics_OverflowMax, RwBravelAtomics_OverflowCurrent);
}

RpWorld* RwBravelWorldRender(RpWorld* world, RwUInt32 flags, void*) {
    RwCamera* camera = RwCameraGetCurrentCamera();
    if (!RwAssert(world, "world") || !RwAssert(world->type == rpWORLD, "(((const RwObject *)(world))->type)==( 7)") ||
        !camera) {
        return world;
    }
    RwBravelWorldRenderFlags = flags;
    if (flags & rwBRAVELCOLLECT) {
        BeginCollection();
    }
    RpWorldForAllWorldSectorsInFrustum(world, camera, RwBravelWorldSectorRender, nullptr);
    if (flags & rwBRAVELCOLLECT) {
        EndCollection();
    }
    // Cleared, not restored, unlike in RwBravelAtomicRender: this walk can't be nested in another
    // render.
    RwBravelWorldRenderFlags = 0;
    return world;
}

void RwBravelWorldPrepare(RpWorld* world, RwUInt32 passMask, RwUInt32 flags) {
    const gx::Rect scissor = gx::state().scissor;
    // An empty scissor rectangle lets no pixel through while everything is still submitted.
    GXSetScissor({0, 0, 0, 0});
    // Collecting is masked out because the cursor is null outside RwBravelWorldRender's walk.
    RwBravelWorldRenderFlags = flags & ~rwBRAVELCOLLECT;
    RpWorldForAllWorldSectors(world, RwBravelWorldSectorRender, nullptr);
    for (RpAtomic* atomic : world->atomics) {
        if (RwBravelAtomicGetPass(atomic) & passMask) RwBravelAtomicRender(atomic, 0);
    }
    RwBravelWorldRenderFlags = 0;
    GXSetScissor(scissor);
}

bool RwBravelAtomicRender(RpAtomic* atomic, RwUInt32 flags) {
    const RwUInt32 flagsBefore = RwBravelWorldRenderFlags;
    RwBravelWorldRenderFlags |= flags;
    const bool drawn = RwGetDevice().drawAtomic(atomic);
    RwBravelWorldRenderFlags = flagsBefore;
    return drawn;
}

void RwBravelRVLSetRenderCallbacks(RwBravelRvlTransformCB transform, RwBravelRvlTevCB preTev,
                                   RwBravelRvlTevCB postTev) {
    // All three are replaced together; to change one, pass the other two again.
    _Current_RwBravelRvlTransformCB = transform;
    _Current_RwBravelRvlPreTevCB = preTev;
    _Current_RwBravelRvlPostTevCB = postTev;
}

void RwBravelRVLConvertMatrix(const RwMatrix* matrix, Mtx* out) { *out = RxToMtx(*matrix); }

void RwBravelSetTexture(const RwTexture* texture, RwInt32 map) {
    if (texture) {
        RxLoadTexture(texture, map);
    }
}
