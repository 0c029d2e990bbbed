/*
 * Manages atomics, each of which draws a geometry that it may share with others. An atomic holds a
 * reference to its geometry and is linked into that geometry's list of atomics;
 * RpAtomicSetGeometry changes both together, so the geometry field must not be set directly.
 * Drawing goes through the atomic's render callback, whose default hands it to the device. The
 * bounding sphere starts as the geometry's and is brought into the world on request.
 */
#include "platform/rw/world/RpAtomic.h"

#include <algorithm>
#include <utility>

#include "platform/rw/core/PluginRegistry.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/draw/RwDevice.h"
#include "platform/rw/math/RwV3d.h"
#include "platform/rw/world/RpClump.h"
#include "platform/rw/world/RpGeometry.h"
#include "platform/rw/world/RpWorld.h"

RW_DEFINE_PLUGIN_FUNCTIONS(RpAtomic)

static PluginRegistry<RpAtomic>& Registry() { return PluginRegistry<RpAtomic>::Instance(); }

// Puts the atomic at the head of the list of the geometry it already points to. It must not be in
// a list at that time, as its links are overwritten.
static void JoinGeometry(RpAtomic* atomic) {
    if (!atomic->geometry) {
        return;
    }
    atomic->previousOfGeometry = nullptr;
    atomic->nextOfGeometry = std::exchange(atomic->geometry->atomics, atomic);
    if (atomic->nextOfGeometry) {
        atomic->nextOfGeometry->previousOfGeometry = atomic;
    }
}

// Has to run while the geometry field still names the old geometry, whose list head may need to
// change. The atomic's own links stay as they were until JoinGeometry sets them.
static void LeaveGeometry(RpAtomic* atomic) {
    if (!atomic->geometry) {
        return;
    }
    RpAtomic *previous = atomic->previousOfGeometry, *next = atomic->nextOfGeometry;
    (previous ? previous->nextOfGeometry : atomic->geometry->atomics) = next;
    if (next) {
        next->previousOfGeometry = previous;
    }
}

RpAtomic* RpAtomicCreate() { return Registry().Create(); }

void RpAtomicDestroy(RpAtomic* atomic) {
    if (!atomic) {
        return;
    }
    if (atomic->world) {
        RpWorldRemoveAtomic(atomic->world, atomic);
    }
    if (atomic->clump) {
        RpClumpRemoveAtomic(atomic->clump, atomic);
    }
    // Kept aside because the atomic is gone when the reference is given back. Releasing it last
    // keeps the geometry alive while the registry destroys the atomic.
    RpGeometry* geometry = atomic->geometry;
    LeaveGeometry(atomic);
    Registry().Destroy(atomic);
    RpGeometryDestroy(geometry);
}

// The clone shares the geometry under a reference of its own. Frame, clump and world are not
// carried over here.
RpAtomic* RpAtomicClone(const RpAtomic* atomic) {
    RpAtomic* clone = RpAtomicCreate();
    if (!clone) {
        return nullptr;
    }
    // Comes before the sphere is copied, because it resets the sphere to the geometry's and would
    // wipe out one set for this atomic.
    RpAtomicSetGeometry(clone, atomic->geometry);
    clone->flags = atomic->flags;
    clone->boundingSphere = atomic->boundingSphere;
    clone->renderCallBack = atomic->renderCallBack;
    clone->pipeline = atomic->pipeline;
    clone->alpha = atomic->alpha;
    clone->overrideAlpha = atomic->overrideAlpha;
    // If the registry can't copy its part, the half-made clone is destroyed, which also gives back
    // its geometry reference.
    if (!Registry().Copy(clone, atomic)) {
        RpAtomicDestroy(clone);
        return nullptr;
    }
    return clone;
}

RpAtomic* RpAtomicRender(RpAtomic* atomic) { return atomic->renderCallBack(atomic); }

RpAtomic* RpAtomicDefaultRenderCallBack(RpAtomic* atomic) {
    return RwGetDevice().drawAtomic(atomic) ? atomic : nullptr;
}

RpAtomicCallBackRender RpAtomicGetRenderCallBack(const RpAtomic* atomic) { return atomic->renderCallBack; }

void RpAtomicSetRenderCallBack(RpAtomic* atomic, RpAtomicCallBackRender callback) {
    // Null restores the default, so that RpAtomicRender can call the pointer without a test.
    atomic->renderCallBack = callback ? callback : RpAtomicDefaultRenderCallBack;
}

RwFrame* RpAtomicGetFrame(const RpAtomic* atomic) { return atomic->frame; }
void RpAtomicSetFrame(RpAtomic* atomic, RwFrame* frame) { RwObjectSetFrame(atomic, frame); }
RpGeometry* RpAtomicGetGeometry(const RpAtomic* atomic) { return atomic->geometry; }

void RpAtomicSetGeometry(RpAtomic* atomic, RpGeometry* geometry) {
    RpGeometry* before = atomic->geometry;
    LeaveGeometry(atomic);
    // The new reference is taken before the old one is released below. If the same geometry is set
    // again and this atomic holds its only reference, the count goes 1, 2, 1; the other order
    // would destroy it at 0.
    atomic->geometry = geometry ? RpGeometryAddRef(geometry) : nullptr;
    JoinGeometry(atomic);
    atomic->boundingSphere = geometry ? geometry->boundingSphere : RwSphere{};
    atomic->moved = true;
    RpGeometryDestroy(before);
}

RpClump* RpAtomicGetClump(const RpAtomic* atomic) { return atomic->clump; }
RpWorld* RpAtomicGetWorld(const RpAtomic* atomic) { return atomic->world; }
RwUInt32 RpAtomicGetFlags(const RpAtomic* atomic) { return atomic->flags; }
// Only the low eight bits are kept: 0x104 becomes 0x04.
void RpAtomicSetFlags(RpAtomic* atomic, RwUInt32 flags) { atomic->flags = static_cast<RwUInt8>(flags); }

// The caller may write through the pointer, so the atomic is marked as moved on every call, even
// for one who only reads.
RwSphere* RpAtomicGetBoundingSphere(RpAtomic* atomic) {
    atomic->moved = true;
    return &atomic->boundingSphere;
}

const RwSphere* RpAtomicGetWorldBoundingSphere(RpAtomic* atomic) {
    if (!atomic->frame) {
        return nullptr;
    }
    const RwMatrix* ltm = RwFrameGetLTM(atomic->frame);
    RwV3dTransformPoint(&atomic->worldBoundingSphere.center, &atomic->boundingSphere.center, ltm);
    // The longest axis sets the scale, so the sphere still encloses the object when it is
    // stretched unevenly. Axes of length 1, 2 and 3 give squares 1, 4 and 9, hence scale 3, and a
    // radius of 2 becomes 6. Comparing squares needs just one root.
    const RwReal scale = std::sqrt(std::max({RwV3dDotProduct(ltm->right, ltm->right), RwV3dDotProduct(ltm->up, ltm->up),
                                             RwV3dDotProduct(ltm->at, ltm->at)}));
    atomic->worldBoundingSphere.radius = atomic->boundingSphere.radius * scale;
    // The result lives in the atomic and is overwritten by the next call for it.
    return &atomic->worldBoundingSphere;
}

void RpAtomicSetAlpha(RpAtomic* atomic, RwUInt8 alpha) {
    atomic->alpha = alpha;
    // A separate flag marks the override, so every alpha from 0 to 255 can be set, including full
    // opacity.
    atomic->overrideAlpha = 1;
}

bool RpAtomicOverridesAlpha(const RpAtomic* atomic) { return atomic->overrideAlpha != 0; }

RwUInt8 RpAtomicOverrideAlpha(const RpAtomic* atomic, RwUInt8 alpha) {
    return atomic->overrideAlpha ? atomic->alpha : alpha;
}
