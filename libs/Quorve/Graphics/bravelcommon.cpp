/*
 * Sorts the atomics of the sectors it is given into eight linked lists, one for each bit of an
 * atomic's pass mask, and later draws the lists that are asked for. The entries come from one
 * static buffer through a cursor, which must be set before RwBravelWorldRenderAtomics runs. The
 * frame number stored with the lists ties them to one camera update, and drawing refuses lists of
 * another.
 */
#include "libs/Quorve/Graphics/bravelcommon.h"

#include "platform/rw/core/RwEngine.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/world/RpAtomic.h"
#include "platform/rw/world/RpLight.h"
#include "platform/rw/world/RpWorld.h"

StAtomicRef RwBravelAtomicsBuffer[MAX_ATOMIC_REFS];
StAtomicRef* RwBravelAtomicPasses[8];
StAtomicRef* RwBravelCurrentAtomicRef = nullptr;
RwUInt16 RwBravelPassesFrame = 0;

RwUInt32 RwBravelAtomics_UsedCurrent = 0, RwBravelAtomics_UsedMax = 0;
RwUInt32 RwBravelAtomics_OverflowCurrent = 0, RwBravelAtomics_OverflowMax = 0;

RpAtomic* RwBravelAtomicSetPass(RpAtomic* atomic, RwUInt32 passMask) {
    // The pass mask is the high byte, the light mask the low one, and each setter keeps the
    // other's: mask 0x05 turns 0x0102 into 0x0502.
    atomic->BrFlags = static_cast<RwUInt16>((passMask & 0xFF) << 8 | (atomic->BrFlags & 0xFF));
    return atomic;
}

RwUInt32 RwBravelAtomicGetPass(const RpAtomic* atomic) { return atomic->BrFlags >> 8; }

void RwBravelAtomicSetLightMask(RpAtomic* atomic, RwUInt32 mask) {
    atomic->BrFlags = static_cast<RwUInt16>((atomic->BrFlags & 0xFF00) | (mask & 0xFF));
}

void RwBravelLightSetFlags(RpLight* light, RwUInt32 flags) { light->brFlags = static_cast<RwUInt16>(flags); }
RwUInt32 RwBravelLightGetFlags(const RpLight* light) { return light->brFlags; }

static void AddToPasses(RpAtomic* atomic) {
    RwUInt32 passes = RwBravelAtomicGetPass(atomic);
    // The list pointer moves along with the mask's bits: 0x05 puts the atomic into lists 0 and 2
    // and uses two entries.
    for (StAtomicRef** list = RwBravelAtomicPasses; passes; passes >>= 1, ++list) {
        if (!(passes & 1)) {
            continue;
        }
        // Goes on with the other passes when the buffer is full, so that the overflow counts
        // entries, not atomics.
        if (RwBravelCurrentAtomicRef == RwBravelAtomicsBuffer + MAX_ATOMIC_REFS) {
            ++RwBravelAtomics_OverflowCurrent;
            continue;
        }
        StAtomicRef* entry = RwBravelCurrentAtomicRef++;
        *entry = {*list, atomic};
        *list = entry;
    }
}

static bool IsWanted(const RwSphere* sphere) {
    return RwAssert(sphere, "atomicBoundingSphere") &&
           RwCameraFrustumTestSphere(RwCameraGetCurrentCamera(), sphere) != rwSPHEREOUTSIDE;
}

void RwBravelWorldRenderAtomics(RpWorldSector* sector) {
    const RwUInt16 renderFrame = RwCameraGetRenderFrame();
    for (RpAtomic* atomic : sector->atomics) {
        // An atomic may lie in several sectors; the frame number keeps it from being entered once
        // for each.
        if (!(atomic->flags & rpATOMICRENDER) || atomic->renderFrame == renderFrame) {
            continue;
        }
        // Also when it isn't seen: another sector needn't ask again.
        atomic->renderFrame = renderFrame;
        if (IsWanted(RpAtomicGetWorldBoundingSphere(atomic))) {
            AddToPasses(atomic);
        }
    }
}

static void RenderFiltered(RpAtomic* atomic, RwBravelAtomicFilter filter) {
    const RwInt32 choice = filter ? filter(atomic) : 1;
    if (choice == 1) {
        RpAtomicRender(atomic);
    } else if (choice == 2) {
        RpAtomicDefaultRenderCallBack(atomic);
    }
}

void RwBravelAtomicRenderPass(RwUInt32 passMask, RwUInt32 flags, RwBravelAtomicFilter filter) {
    // Since an earlier update the atomics may have been destroyed.
    if (!RwAssert(RwBravelPassesFrame == RwCameraGetRenderFrame(), "The passes are those of an earlier picture")) {
        return;
    }
    // Put back at the end, so that a pass drawn inside another render leaves that one's flags as
    // they were.
    const RwUInt32 flagsBefore = RwBravelWorldRenderFlags;
    RwBravelWorldRenderFlags |= flags;
    // Lists are drawn by rising number, and an atomic in two of the chosen lists is drawn twice.
    // Another order takes several calls.
    for (RwUInt32 pass = 0; pass < 8; ++pass) {
        if (passMask >> pass & 1) {
            for (StAtomicRef* entry = RwBravelAtomicPasses[pass]; entry; entry = entry->next) {
                RenderFiltered(entry->atomic, filter);
            }
        }
    }
    RwBravelWorldRenderFlags = flagsBefore;
}
