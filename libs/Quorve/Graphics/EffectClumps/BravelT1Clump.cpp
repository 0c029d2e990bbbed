/*
 * Keeps a fade value on each clump and passes fading, visibility and frame updates down to what
 * the clump holds. The value lives in a plug-in record found through s_clumpOffset, so the attach
 * must succeed before the alpha functions touch a clump. Configuring the alpha goes to the atomics
 * first and then stores the number, which the next call compares with.
 */
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Clump.h"

#include <algorithm>

#include "libs/Quorve/Graphics/EffectClumps/BravelT1Atomic.h"
#include "libs/Quorve/Graphics/EffectClumps/EffectRecord.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/world/RpClump.h"

namespace {

struct ClumpAlpha {
    RwInt32 alpha = 255;
};

RwInt32 s_clumpOffset = -1;

}  // namespace

bool BravelT1ClumpPluginAttach() {
    constexpr RwUInt32 kId = 0xA0D;  // never written to a stream
    return AttachEffectRecord<ClumpAlpha, RpClump>(s_clumpOffset, kId, RpClumpGetPluginOffset, RpClumpRegisterPlugin);
}

RwInt32 BravelT1ClumpGetAlpha(const RpClump* clump) {
    return clump ? RwPluginRecord<ClumpAlpha>(clump, s_clumpOffset)->alpha : 0;
}

void BravelT1ClumpSetAlpha(RpClump* clump, RwInt32 alpha) {
    if (clump) RwPluginRecord<ClumpAlpha>(clump, s_clumpOffset)->alpha = std::clamp(alpha, 0, 255);
}

void BravelT1ClumpConfigureAlpha(RpClump* clump, RwInt32 alpha) {
    alpha = std::clamp(alpha, 0, 255);
    // Clamping comes first, so 300 on a clump at 255 counts as 255 and ends here. Atomics that
    // were faded on their own aren't brought back by an equal value.
    if (!clump || alpha == BravelT1ClumpGetAlpha(clump)) return;
    for (RpAtomic* atomic : clump->atomics) BravelT1AtomicConfigureAlpha(atomic, alpha);
    BravelT1ClumpSetAlpha(clump, alpha);
}

void BravelT1ClumpStartRendering(RpClump* clump) {
    if (!clump) return;
    for (RpAtomic* atomic : clump->atomics) RpAtomicSetFlags(atomic, RpAtomicGetFlags(atomic) | rpATOMICRENDER);
}

void BravelT1ClumpStopRendering(RpClump* clump) {
    if (!clump) return;
    for (RpAtomic* atomic : clump->atomics) RpAtomicSetFlags(atomic, RpAtomicGetFlags(atomic) & ~rpATOMICRENDER);
}

void BravelT1ClumpForcedFrameSync(RpClump* clump) {
    if (!clump || !clump->frame) return;
    RwFrameUpdateObjects(clump->frame);
    RwFrameSyncHierarchy(clump->frame);
}
