/*
 * Makes working poses out of pooled interpolators, and copies and blends key frames between them.
 * A new pose first takes the frame size and callbacks of its source, then the frames. A copy
 * between whole poses may switch the target to the source's scheme, while a copy to or from a part
 * is refused when frame sizes differ.
 */
#include "game/KeskTransition/Pose.h"

#include <algorithm>
#include <cstring>

#include "game/System/Core/Debug.h"
#include "game/System/Graphics/cAnimInterpolatorPool.h"

namespace StateTransition {

void ReleasePose(RtAnimInterpolator*& pose) {
    if (pose) cAnimInterpolatorPool::GetInst()->Release(pose);
}

static void TakeScheme(RtAnimInterpolator& out, const RtAnimInterpolator& in) {
    RWS_ASSERT(in.keyFrameAddCB && in.keyFrameApplyCB && in.keyFrameBlendCB && in.keyFrameInterpolateCB,
               "Null callbacks when creating interpolator");
    out.currentInterpKeyFrameSize = in.currentInterpKeyFrameSize;
    out.keyFrameAddCB = in.keyFrameAddCB;
    out.keyFrameApplyCB = in.keyFrameApplyCB;
    out.keyFrameBlendCB = in.keyFrameBlendCB;
    out.keyFrameInterpolateCB = in.keyFrameInterpolateCB;
}

RtAnimInterpolator* CreateInterpolatorFromHierarchy(const RpHAnimHierarchy* skeleton, int keyFrameSize) {
    const RtAnimInterpolator& shown = *skeleton->currentAnim;
    RtAnimInterpolator* pose = nullptr;
    cAnimInterpolatorPool::GetInst()->Acquire(pose, skeleton->numNodes,
                                              std::max(shown.maxInterpKeyFrameSize, keyFrameSize));
    // Needed although CopyPose can take a scheme too: it does so only when frame sizes differ, so
    // a pooled interpolator of equal size would keep whatever callbacks it came with.
    TakeScheme(*pose, shown);
    CopyPose(pose, &shown);
    return pose;
}

RtAnimInterpolator* CreateInterpolatorForPart(RtAnimInterpolator* whole, int firstNode, const RpHAnimHierarchy* part) {
    RtAnimInterpolator* pose = nullptr;
    cAnimInterpolatorPool::GetInst()->AcquireSub(pose, whole, firstNode, part->numNodes, whole->maxInterpKeyFrameSize);
    TakeScheme(*pose, *whole);
    RtAnimInterpolatorCopyToSub(pose, whole);
    return pose;
}

// Equal frame size stands for equal scheme; the callbacks are not compared.
static bool Mix(const RtAnimInterpolator* a, const RtAnimInterpolator* b) {
    return a->currentInterpKeyFrameSize == b->currentInterpKeyFrameSize;
}

static bool CopyFrames(RtAnimInterpolator* out, int outNode, const RtAnimInterpolator* in, int inNode, int count) {
    // A range that doesn't fit is refused whole, not clipped: 3 frames to node 8 of a 10-node pose
    // copy nothing.
    if (!Mix(out, in) || outNode + count > out->numNodes || inNode + count > in->numNodes) return false;
    // Source and target may be the same frames, as when BlendPoses gets `to` as `out` at weight 1,
    // so memcpy won't do.
    std::memmove(RtAnimInterpolatorGetFrame(out, outNode), RtAnimInterpolatorGetFrame(in, inNode),
                 static_cast<size_t>(count) * in->currentInterpKeyFrameSize);
    return true;
}

void CopyPose(RtAnimInterpolator* out, const RtAnimInterpolator* in) {
    if (in->currentInterpKeyFrameSize > out->maxInterpKeyFrameSize) return;
    if (!Mix(out, in)) TakeScheme(*out, *in);
    CopyFrames(out, 0, in, 0, in->numNodes);
}

void BlendPoses(RtAnimInterpolator* out, RtAnimInterpolator* from, RtAnimInterpolator* to, float weight) {
    // Tested before Mix, so weight 0 gives `from` even when the poses don't mix.
    if (weight <= 0) return CopyPose(out, from);
    if (weight >= 1 || !Mix(from, to)) return CopyPose(out, to);
    // Brings `out` to the scheme of the two inputs before blending. It can't overwrite an input,
    // since an `out` that is `from` or `to` already mixes here.
    if (!Mix(out, to)) CopyPose(out, to);
    RtAnimInterpolatorBlend(out, from, to, weight);
}

bool RtAnimInterpolatorCopyToSub(RtAnimInterpolator* sub, const RtAnimInterpolator* parent) {
    RWS_ASSERT(sub && parent, "Invalid ptr");
    return sub && parent && CopyFrames(sub, 0, parent, sub->offsetInParent, sub->numNodes);
}

bool RtAnimInterpolatorCopyFromSub(RtAnimInterpolator* parent, const RtAnimInterpolator* sub) {
    RWS_ASSERT(sub && parent, "Invalid ptr");
    return sub && parent && CopyFrames(parent, sub->offsetInParent, sub, 0, sub->numNodes);
}

// The index is unsigned, so the -1 of FindFrameFromBoneID becomes a huge number, fails the range
// test and gives null.
RwV3d* GetTranslation(RtAnimInterpolator* pose, unsigned node) {
    const bool exists = pose && node < static_cast<unsigned>(pose->numNodes) &&
                        pose->currentInterpKeyFrameSize >= static_cast<int>(sizeof(RpHAnimInterpFrame));
    return exists ? &static_cast<RpHAnimInterpFrame*>(RtAnimInterpolatorGetFrame(pose, node))->t : nullptr;
}

int FindFrameFromBoneID(const RpHAnimHierarchy* skeleton, int boneId) {
    int node = skeleton->numNodes - 1;
    while (node >= 0 && skeleton->nodeInfo[node].nodeID != boneId) --node;
    return node;
}

}  // namespace StateTransition
