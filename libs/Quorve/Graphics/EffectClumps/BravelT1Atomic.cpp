/*
 * Keeps a record inside each atomic, as a plugin, and turns it into the callback that draws the
 * atomic. The record gathers the blending and the sides from the materials, or is set directly for
 * particles, distortions, trails and custom renderers, which all go to the alpha pass. The
 * callbacks themselves are handed in from outside and should be set before atomics choose among
 * them, since a later set doesn't reach those that have chosen. The plugin must be attached before
 * any record is used. A fade borrows the blend operation and the callback and gives both back at
 * its end.
 */
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Atomic.h"

#include <algorithm>
#include <new>
#include <utility>

#include "libs/Quorve/Graphics/EffectClumps/BravelT1Animation.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Geometry.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Material.h"
#include "libs/Quorve/Graphics/EffectClumps/EffectRecord.h"
#include "libs/Quorve/Graphics/bravelcommon.h"
#include "platform/rw/materials/RpMaterial.h"
#include "platform/rw/world/RpGeometry.h"

namespace {

constexpr RwUInt32 kChunk = 0xA06;

constexpr RpAtomicCallBackRender kPlain = RpAtomicDefaultRenderCallBack;
// Filled from the start, so they can be called without a check for null; the last one does
// nothing.
BravelT1RenderCallBacks s_draw{kPlain, kPlain, kPlain, kPlain, kPlain, [](RpAtomic*) {}};

// Negative until attached. The records are found by it without a check.
RwInt32 s_offset = -1;

void Describe(ChunkIo& io, RpAtomic& atomic) {
    // Writing first brings the record up to date with the materials, which can change the live
    // atomic as well. Reading takes the numbers as stored.
    if (!io.IsReading()) BravelT1AtomicCheck(&atomic);
    BravelT1Atomic& record = BravelT1AtomicGetRecord(&atomic);
    // The order is that of the file: two values of 4 bytes, the 8 announced when the stream is
    // attached.
    io.Value(record.hasTwoSides);
    io.Value(record.hasBlendOps);
    if (io.IsReading()) BravelT1AtomicChooseCallBack(&atomic);
}

bool Construct(RpAtomic* atomic, RwInt32 offset, RwInt32) {
    new (RwPluginRecord<BravelT1Atomic>(atomic, offset)) BravelT1Atomic;
    return true;
}

void Destruct(RpAtomic* atomic, RwInt32, RwInt32) {
    // Comes first, while the record and its animation still exist.
    s_draw.forget(atomic);
    BravelT1AnimationDestroy(BravelT1AtomicGetAnimation(atomic));
}

bool Copy(RpAtomic* to, const RpAtomic* from, RwInt32, RwInt32) {
    BravelT1Atomic& record = BravelT1AtomicGetRecord(to);
    record = BravelT1AtomicGetRecord(from);
    // The marks of the alpha pass belong to the source. The animation must go as well, or both
    // atomics would destroy it; the custom pointer stays shared.
    record.queued = record.depthDrawn = 0;
    record.animation = nullptr;
    BravelT1AtomicChooseCallBack(to);
    return true;
}

void TakeOver(BravelT1Atomic& record, const RpMaterial* material) {
    if (BravelT1MaterialGetIsDoubleSided(material)) record.hasTwoSides = 1;
    // From 2 on the operation is settled, so the first material with a blend mode wins. A 1 can
    // still be raised by a later one.
    if (record.hasBlendOps >= 2) return;
    // The alpha of an animated colour is only that of the moment, so it doesn't decide.
    if (!RpMaterialCMAnimExists(material) && material->color.alpha != 255) record.hasBlendOps = 1;
    if (const RwUInt32 mode = BravelT1MaterialGetFrameBlendMode(material)) {
        record.hasBlendOps = static_cast<RwInt32>(mode + 1);
    }
}

void SetRenderer(RpAtomic* atomic, BravelT1Atomic::Type type, void* renderer) {
    BravelT1Atomic& record = BravelT1AtomicGetRecord(atomic);
    record.RenderType = type;
    record.CustomRenderData.data = renderer;
    BravelT1AtomicSetAlphaSort(atomic);
}

}  // namespace

void BravelT1AtomicSetRenderCallBacks(const BravelT1RenderCallBacks& callBacks) { s_draw = callBacks; }

bool BravelT1AtomicPluginAttach() {
    s_offset = RpAtomicGetPluginOffset(kChunk);
    // A second attach finds the plugin registered and reuses its place.
    if (s_offset < 0) {
        s_offset = RpAtomicRegisterPlugin(sizeof(BravelT1Atomic), kChunk, Construct, Destruct, Copy);
    }
    return s_offset >= 0 && AttachEffectStream<RpAtomic, 8, Describe>(s_offset, kChunk, RpAtomicRegisterPluginStream);
}

BravelT1Atomic& BravelT1AtomicGetRecord(RpAtomic* atomic) { return *RwPluginRecord<BravelT1Atomic>(atomic, s_offset); }
const BravelT1Atomic& BravelT1AtomicGetRecord(const RpAtomic* atomic) {
    return *RwPluginRecord<BravelT1Atomic>(atomic, s_offset);
}

void BravelT1AtomicChooseCallBack(RpAtomic* atomic) {
    const BravelT1Atomic& record = BravelT1AtomicGetRecord(atomic);
    // Two sides count only for opaque atomics. Of the others, 0x10002 has a high half and goes to
    // zWrite, 2 goes to alphaSort. A negative number leaves the callback alone.
    if (record.hasBlendOps == 0) {
        RpAtomicSetRenderCallBack(atomic, record.hasTwoSides >= 1 ? s_draw.twoSided : s_draw.standard);
    } else if (record.hasBlendOps > 0) {
        RpAtomicSetRenderCallBack(atomic, record.hasBlendOps >> 16 ? s_draw.zWrite : s_draw.alphaSort);
    }
}

void BravelT1AtomicCheck(RpAtomic* atomic) {
    if (const RpGeometry* geometry = RpAtomicGetGeometry(atomic)) {
        for (const RpMaterial* material : geometry->materials) TakeOver(BravelT1AtomicGetRecord(atomic), material);
    }
    // The pass outweighs the materials: even an opaque atomic waits if it is in the alpha pass
    // alone.
    if (RwBravelAtomicGetPass(atomic) == kBravelT1AlphaPass) {
        BravelT1AtomicSetAlphaSort(atomic);
    } else {
        BravelT1AtomicChooseCallBack(atomic);
    }
}

void BravelT1AtomicSetAlphaSort(RpAtomic* atomic) { RpAtomicSetRenderCallBack(atomic, s_draw.alphaSort); }

void BravelT1AtomicSetBlendOP(RpAtomic* atomic, RwInt32 hasBlendOps) {
    BravelT1AtomicGetRecord(atomic).hasBlendOps = hasBlendOps;
    BravelT1AtomicSetAlphaSort(atomic);
}

void BravelT1SetParticleRenderType(RpAtomic* atomic) {
    BravelT1AtomicGetRecord(atomic).RenderType = BravelT1Atomic::Particles;
    BravelT1AtomicSetAlphaSort(atomic);
}
void BravelT1SetDistortCB(RpAtomic* atomic, cDistortion* distortion) {
    SetRenderer(atomic, BravelT1Atomic::Distortion, distortion);
}
void BravelT1SetTrailCB(RpAtomic* atomic, Effects::Trail* trail) { SetRenderer(atomic, BravelT1Atomic::Trail, trail); }
void BravelT1SetCRenderCB(RpAtomic* atomic, ICustomRenderer* renderer) {
    SetRenderer(atomic, BravelT1Atomic::Custom, renderer);
}

void BravelT1SetNoSort(RpAtomic* atomic) { RpAtomicSetRenderCallBack(atomic, s_draw.noSort); }

void BravelT1AtomicSetCustomLight(RpAtomic* atomic, CFastLight* light) {
    // Shares its place with the distortion, trail or renderer, so it replaces any of them.
    BravelT1AtomicGetRecord(atomic).CustomRenderData.CustomLight = light;
}

BravelT1Animation* BravelT1AtomicGetAnimation(const RpAtomic* atomic) {
    return atomic ? BravelT1AtomicGetRecord(atomic).animation : nullptr;
}

void BravelT1AtomicSetAnimation(RpAtomic* atomic, BravelT1Animation* animation) {
    // If the atomic has an animation already, the new one stays with the caller, who must destroy
    // it.
    if (!BravelT1AtomicGetAnimation(atomic)) BravelT1AtomicGetRecord(atomic).animation = animation;
}

void BravelT1AtomicConfigureAlpha(RpAtomic* atomic, RwInt32 alpha) {
    BravelT1Atomic& record = BravelT1AtomicGetRecord(atomic);
    // Only crossing 255 saves or restores. From 255 to 200 saves, 200 to 100 just stores the
    // number, and 100 to 255 restores. Saving at each step would take the fade's own state for the
    // original.
    const bool faded = record.alpha < 255, fades = alpha < 255;
    record.alpha = alpha;
    if (fades && !faded) {
        // Both must be saved before the blend operation is set, which overwrites them.
        record.OtherCallback = RpAtomicGetRenderCallBack(atomic);
        record.isAlpha = record.hasBlendOps;
        BravelT1AtomicSetBlendOP(atomic, AlphaOpFIXB);
    } else if (faded && !fades) {
        RpAtomicSetRenderCallBack(atomic, record.OtherCallback);
        record.hasBlendOps = record.isAlpha;
        record.isAlpha = 0;
    }
}

void BravelT1AtomicSetMaterialAlpha(RpAtomic* atomic, RwUInt8 alpha) {
    if (RpGeometry* geometry = RpAtomicGetGeometry(atomic)) {
        for (RpMaterial* material : geometry->materials) material->color.alpha = alpha;
    }
}

bool BravelT1AtomicHasAnimatedMaterial(const RpAtomic* atomic) {
    const RpGeometry* geometry = RpAtomicGetGeometry(atomic);
    return RpAtomicOverridesAlpha(atomic) || (geometry && BravelT1GeometryHasAnimatedMaterials(geometry));
}

bool BravelT1AtomicHasBlendedAlphaMaterial(const RpAtomic* atomic) {
    const RpGeometry* geometry = RpAtomicGetGeometry(atomic);
    // One material is enough, and the atomic's override is applied to its alpha first. Without
    // geometry the answer is false.
    return geometry &&
           std::any_of(geometry->materials.begin(), geometry->materials.end(), [&](const RpMaterial* material) {
               return RpAtomicOverrideAlpha(atomic, material->color.alpha) != 255;
           });
}

bool BravelT1AtomicWasRendered(RpAtomic* atomic) {
    // Reading clears the mark, so of two callers only the first learns of a drawing.
    return std::exchange(BravelT1AtomicGetRecord(atomic).Rendered, false);
}
