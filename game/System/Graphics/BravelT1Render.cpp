/*
 * Draws effect atomics in two steps. The render callbacks that BravelT1RenderAttach installs
 * either draw an atomic at once or put it into s_alphaQueue; BravelT1RenderAlphaPass later orders
 * the queue, draws what is still alive by its RenderType and empties it. Queue and s_queueNumber
 * belong together: an atomic counts as waiting while its record's queued equals the number.
 * BravelT1ResetAlphaPass has to run before the opaque passes, the alpha pass after them.
 */
#include "game/System/Graphics/BravelT1Render.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "game/Objects/Effects/Trails/Trail.h"
#include "game/System/Core/Build.h"
#include "game/System/Graphics/BravelT1AlphaOp.h"
#include "game/System/Graphics/BravelT1Debug.h"
#include "game/System/Graphics/Distortion/cDistortion.h"
#include "game/System/Graphics/ICustomRenderer.h"
#include "game/System/Graphics/Particles/BravelP1Render.h"
#include "game/System/Graphics/Particles/ParticleX.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Animation.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Atomic.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1EffectPlugin.h"
#include "libs/Quorve/Graphics/bravelcommon.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/draw/RwRenderState.h"
#include "platform/rw/math/RwV3d.h"
#include "platform/rw/world/RpClump.h"

bool BravelT1EnableAlphaSort = true;
bool BravelT1EnableAlphaSortBias = false;

namespace {

// Serves two sorts: in the alpha queue Depth is the distance along the view, in SortRenderClump
// the radius in the world.
struct Waiting {
    RpAtomic* atomic;  // null: it has died
    RwReal Depth;
    size_t place;  // in which it came
};
// Keeps its room, so that nothing is allocated while the game runs.
std::vector<Waiting> s_alphaQueue;
// Raising it unmarks the records all at once, without a visit to the atomics. A record whose
// queued is 0 never counts as waiting.
RwUInt32 s_queueNumber = 1;

// The highest first, and equals in the order in which they came.
void Sort(std::vector<Waiting>& list) {
    for (Waiting& waiting : list) {
        if (std::isnan(waiting.Depth)) waiting.Depth = 0;  // would have no place among the others
    }
    // std::sort doesn't keep the order of equals, so place decides: depths 5, 9, 5 come out as 9,
    // the first 5, the second 5. A NaN left in would break the strict ordering that std::sort
    // requires.
    std::sort(list.begin(), list.end(), [](const Waiting& a, const Waiting& b) {
        return a.Depth != b.Depth ? a.Depth > b.Depth : a.place < b.place;
    });
}

void Add(std::vector<Waiting>& list, RpAtomic* atomic, RwReal depth) { list.push_back({atomic, depth, list.size()}); }

// Along the view; where the camera stands makes no difference to the order.
RwReal DepthOf(RpAtomic* atomic, const RwV3d& at) {
    // With the camera looking along z, a centre at z 10 is drawn before one at 4. No sphere gives
    // depth 0. A bias of 3 turns 10 into 13, so those particles come before a mesh at 12.
    const RwSphere* sphere = RpAtomicGetWorldBoundingSphere(atomic);
    const RwReal depth = sphere ? RwV3dDotProduct(at, sphere->center) : 0;
    const bool biased =
        BravelT1EnableAlphaSortBias && BravelT1AtomicGetRecord(atomic).RenderType == BravelT1Atomic::Particles;
    return biased ? depth + BravelP1AtomicGetDepthBias(atomic) : depth;
}

void AlphaSortList() {
    const RwCamera* camera = RwCameraGetCurrentCamera();
    // Without a camera nothing is sorted, and the queue is drawn in the order in which it was
    // filled.
    if (!camera || !RwCameraGetFrame(camera)) return;
    const RwV3d at = RwFrameGetLTM(RwCameraGetFrame(camera))->at;
    for (Waiting& waiting : s_alphaQueue) {
        if (waiting.atomic) waiting.Depth = DepthOf(waiting.atomic, at);
    }
    Sort(s_alphaQueue);
}

void BlendBySourceAlpha() {
    RwRenderStateSet(rwRENDERSTATESRCBLEND, rwBLENDSRCALPHA);
    RwRenderStateSet(rwRENDERSTATEDESTBLEND, rwBLENDINVSRCALPHA);
}

// Whatever is drawn comes with its material animations and its own cull mode.
RpAtomic* DrawOpaque(RpAtomic* atomic, RwCullMode cullMode) {
    BravelT1AtomicApplyAnimations(atomic);
    const RwRenderStateScope cull(rwRENDERSTATECULLMODE, cullMode);
    BravelT1AtomicRender(atomic);
    return atomic;
}
RpAtomic* DrawBlended(RpAtomic* atomic, RwInt32 alphaOp) {
    BravelT1AtomicApplyAnimations(atomic);
    const bool hasTwoSides = BravelT1AtomicGetRecord(atomic).hasTwoSides;
    const RwRenderStateScope cull(rwRENDERSTATECULLMODE, hasTwoSides ? rwCULLMODECULLNONE : rwCULLMODECULLBACK);
    BravelT1AtomicDrawWithAlphaOp(atomic, alphaOp);
    return atomic;
}

RpAtomic* DrawUnlessTransparent(RpAtomic* atomic, RwCullMode cullMode) {
    // Tested at each draw, so a change of material or pass counts from the next one. What waits
    // isn't drawn here; BravelT1AtomicRenderAlpha does it later.
    const bool fades = BravelT1AtomicHasAnimatedMaterial(atomic) && BravelT1AtomicHasBlendedAlphaMaterial(atomic);
    if (fades || RwBravelAtomicGetPass(atomic) == kBravelT1AlphaPass) return AlphaSortRenderCB(atomic);
    return DrawOpaque(atomic, cullMode);
}

void BravelT1AtomicRenderAlpha(RpAtomic* atomic) {
    BravelT1Atomic& record = BravelT1AtomicGetRecord(atomic);
    record.Rendered = true;  // whoever draws it: a model of nothing but particles emits only while it is seen
    const auto& renderer = record.CustomRenderData;
    switch (record.RenderType) {
        case BravelT1Atomic::Mesh:
            DrawBlended(atomic, record.hasBlendOps);
            break;
        case BravelT1Atomic::Particles:
            BravelP1AtomicRender(atomic);
            break;
        case BravelT1Atomic::Distortion:
            if (renderer.Distortion) renderer.Distortion->Render();
            break;
        case BravelT1Atomic::Trail:
            if (renderer.Trail) renderer.Trail->ImediateRender();
            break;
        case BravelT1Atomic::Custom:
            if (renderer.CRender) renderer.CRender->CustomRender(RwCameraGetCurrentCamera(), atomic);
            break;
    }
}

// Its place in the queue remains, so that it may die while the others are drawn.
void Forget(RpAtomic* atomic) {
    // The number spares the search for atomics that aren't waiting. Entries are set to null, not
    // erased, since that would shift the indices under the loop in BravelT1RenderAlphaPass.
    if (BravelT1AtomicGetRecord(atomic).queued != s_queueNumber) return;
    for (Waiting& waiting : s_alphaQueue) {
        if (waiting.atomic == atomic) waiting.atomic = nullptr;
    }
}

}  // namespace

bool BravelT1RenderAttach() {
    BravelT1AtomicSetRenderCallBacks({BravelT1StandardRenderCB, BravelT1TwoSidedRenderCB, BravelT1ZWriteRenderCB,
                                      BravelT1NoSortRenderCB, AlphaSortRenderCB, Forget});
    return BravelT1EffectPluginAttach();
}

void BravelT1ResetAlphaPass() {
    s_alphaQueue.clear();
    // On overflow the number goes from 4294967295 to 1.
    if (++s_queueNumber == 0) ++s_queueNumber;
}

RwUInt32 BravelT1GetAlphaPassNumber() { return s_queueNumber; }

RpAtomic* AlphaSortRenderCB(RpAtomic* atomic) {
    BravelT1Atomic& record = BravelT1AtomicGetRecord(atomic);
    // With the number at 7, the first call sets queued to 7 and adds the atomic; a second pass
    // finds 7 and adds nothing. The depth is 0 until AlphaSortList.
    if (record.queued != s_queueNumber) {
        record.queued = s_queueNumber;
        Add(s_alphaQueue, atomic, 0);
    }
    return atomic;
}

void BravelT1RenderAlphaPass(bool sort) {
    const RwRenderStateScope zWrite(rwRENDERSTATEZWRITEENABLE, false), cullMode(rwRENDERSTATECULLMODE);
    if (BravelT1EnableAlphaSort && sort) {
        AlphaSortList();
    } else {
        std::reverse(s_alphaQueue.begin(), s_alphaQueue.end());
    }
    // What is queued from here on is too late.
    const size_t count = s_alphaQueue.size();
    // By index and not by iterator, because drawing may queue more and so move the vector's
    // storage.
    for (size_t i = 0; i < count; ++i) {
        if (s_alphaQueue[i].atomic) BravelT1AtomicRenderAlpha(s_alphaQueue[i].atomic);
    }
    ParticleX_RenderDying();
    BlendBySourceAlpha();
    // Comes last because Forget compares with the current number: were it raised before the loop,
    // an atomic that dies during the loop would leave a dangling pointer in the queue.
    BravelT1ResetAlphaPass();
}

void SortRenderClump(RpClump* clump) {
    // Kept for its room, like the queue.
    static std::vector<Waiting> layers;
    layers.clear();
    for (RpAtomic* atomic : clump->atomics) {
        const RwMatrix* matrix = atomic->frame ? RwFrameGetLTM(atomic->frame) : nullptr;
        // The length of the right axis stands for the scale on all axes: radius 2 at scale 3
        // counts as 6 and goes before radius 5 at scale 1.
        const RwReal scale = matrix ? std::sqrt(RwV3dDotProduct(matrix->right, matrix->right)) : 0;
        Add(layers, atomic, atomic->boundingSphere.radius * scale);
    }
    Sort(layers);
    for (const Waiting& layer : layers) RpAtomicRender(layer.atomic);
}

RpAtomic* BravelT1AtomicRender(RpAtomic* atomic) {
    // Set before the debug check, so a model hidden by it still counts as rendered.
    BravelT1AtomicGetRecord(atomic).Rendered = true;
    if constexpr (kDeveloper) {
        if (!BravelT1DrawDebug(atomic)) return atomic;
    }
    return RpAtomicDefaultRenderCallBack(atomic);
}

RpAtomic* BravelT1StandardRenderCB(RpAtomic* atomic) { return DrawUnlessTransparent(atomic, rwCULLMODECULLBACK); }
RpAtomic* BravelT1TwoSidedRenderCB(RpAtomic* atomic) { return DrawUnlessTransparent(atomic, rwCULLMODECULLNONE); }

// Opaque atomics set no blending of their own, so those that are blended among them leave the usual one behind.
RpAtomic* BravelT1ZWriteRenderCB(RpAtomic* atomic) {
    // Only the low 16 bits are passed on here; the queued path passes them all.
    DrawBlended(atomic, BravelT1AtomicGetRecord(atomic).hasBlendOps & 0xFFFF);
    BlendBySourceAlpha();
    return atomic;
}

RpAtomic* BravelT1NoSortRenderCB(RpAtomic* atomic) {
    const RwRenderStateScope zWrite(rwRENDERSTATEZWRITEENABLE, false),
        vertexAlpha(rwRENDERSTATEVERTEXALPHAENABLE, true), reference(rwRENDERSTATEALPHATESTFUNCTIONREF, 0);
    DrawBlended(atomic, BravelT1AtomicGetRecord(atomic).hasBlendOps);
    BlendBySourceAlpha();
    return atomic;
}

RpAtomic* BravelT1HasDeflatedRenderCB(RpAtomic* atomic) { return atomic; }
