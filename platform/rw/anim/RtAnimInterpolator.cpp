/*
 * Plays animations into poses, with one interpolated frame for each node. Setting a time wraps it
 * into the animation's duration, finds the two keys around it for each node and has the scheme's
 * callback write the frame between them; blending combines the frames of two interpolators, and
 * applying converts a frame into the caller's result. An animation must be set before a time can
 * be. The callbacks and the frame size always change together, and a blend can leave an
 * interpolator with a scheme that isn't its animation's until the next time is set.
 */
#include <algorithm>
#include <cmath>
#include <cstring>
#include <new>

#include "platform/rw/anim/RtAnim.h"

// The frames lie in the same block, right behind the structure. Room is reserved for the largest
// frame size, so a change of scheme needs no new memory, but a scheme with larger frames is
// refused later on.
RtAnimInterpolator* RtAnimInterpolatorCreate(RwInt32 numNodes, RwInt32 maxInterpKeyFrameSize) {
    if (numNodes < 0 || maxInterpKeyFrameSize < 0) {
        return nullptr;
    }
    const size_t frames = static_cast<size_t>(numNodes) * maxInterpKeyFrameSize;
    void* block = ::operator new(sizeof(RtAnimInterpolator) + frames);
    std::memset(static_cast<char*>(block) + sizeof(RtAnimInterpolator), 0, frames);
    RtAnimInterpolator* interpolator = new (block) RtAnimInterpolator;
    interpolator->numNodes = numNodes;
    interpolator->maxInterpKeyFrameSize = interpolator->currentInterpKeyFrameSize = maxInterpKeyFrameSize;
    return interpolator;
}

// Frees the one block with its frames. The animation isn't owned and stays alive.
void RtAnimInterpolatorDestroy(RtAnimInterpolator* interpolator) { ::operator delete(interpolator); }

// Frames are packed by the current size, not the largest: with 64 bytes reserved for each and a
// current size of 32, node 3 begins at byte 96. Pointers from before a change of scheme may
// therefore point into another node's frame. The node isn't checked.
void* RtAnimInterpolatorGetFrame(const RtAnimInterpolator* interpolator, RwInt32 node) {
    char* frames = reinterpret_cast<char*>(const_cast<RtAnimInterpolator*>(interpolator) + 1);
    return frames + static_cast<size_t>(node) * interpolator->currentInterpKeyFrameSize;
}

static RwReal TimeOf(const RtAnimAnimation& animation, RwInt32 frame) {
    return static_cast<const RtAnimKeyFrameHeader*>(RtAnimAnimationGetKeyFrame(&animation, frame))->time;
}

// The two keys of a node around a time; at a cut, where two keys have one time, those behind it.
static void FindKeys(const RtAnimAnimation& animation, RwInt32 node, RwReal& time, RwInt32& key1, RwInt32& key2) {
    // The node's own part of nodeFrames, in order of time. It holds at least one frame, because
    // the first frames are one for each node.
    const RwInt32* first = &animation.nodeFrames[animation.nodeStarts[node]];
    const RwInt32* end = animation.nodeFrames.data() + animation.nodeStarts[node + 1];
    if (end - first == 1) {
        key1 = key2 = *first;
        return;
    }
    // Leaving out the first and the last key keeps both later[-1] and *later within the node. With
    // keys at 0, 1, 1 and 2, a time of 1 gives the third and fourth key, and a time of 0.5 the
    // first and second.
    const RwInt32* later = std::upper_bound(first + 1, end - 1, time,
                                            [&](RwReal t, RwInt32 frame) { return t < TimeOf(animation, frame); });
    key1 = later[-1];
    key2 = *later;
    // Before the first key or behind the last, the pose holds still instead of being extrapolated.
    time = std::max(TimeOf(animation, key1), std::min(time, TimeOf(animation, key2)));
}

// From a scheme, or from another interpolator.
template <class Source>
static void TakeScheme(RtAnimInterpolator& interpolator, const Source& info, RwInt32 frameSize) {
    // The size comes as an argument because schemes and interpolators keep it under different
    // names. Frames already there aren't converted, and callers must have checked that the size
    // fits into the room reserved.
    interpolator.currentInterpKeyFrameSize = frameSize;
    interpolator.keyFrameApplyCB = info.keyFrameApplyCB;
    interpolator.keyFrameBlendCB = info.keyFrameBlendCB;
    interpolator.keyFrameInterpolateCB = info.keyFrameInterpolateCB;
    interpolator.keyFrameAddCB = info.keyFrameAddCB;
}

// Fills the frames from the current animation at the current time. A sub-interpolator of 5 nodes
// with offset 12 takes nodes 12 to 16 of an animation with 30 nodes, but nodes 0 to 4 of one with
// 5, which is taken to be made for the part alone. Frames for which the animation has no node
// aren't written.
static void TakePose(RtAnimInterpolator& interpolator) {
    RtAnimAnimation& animation = *interpolator.currentAnim;
    const bool isPartOfWhole = interpolator.isSubInterpolator && animation.numNodes > interpolator.numNodes;
    const RwInt32 offset = isPartOfWhole ? interpolator.offsetInParent : 0;
    const RwInt32 count = std::min(interpolator.numNodes, animation.numNodes - offset);
    // A blend may have left it with another scheme than that of its animation.
    TakeScheme(interpolator, *animation.interpInfo, animation.interpInfo->interpKeyFrameSize);
    for (RwInt32 node = 0; node < count; ++node) {
        // A fresh copy for each node, since FindKeys clamps it to that node's keys.
        RwReal time = interpolator.currentTime;
        RwInt32 key1, key2;
        FindKeys(animation, node + offset, time, key1, key2);
        interpolator.keyFrameInterpolateCB(
            RtAnimInterpolatorGetFrame(&interpolator, node), RtAnimAnimationGetKeyFrame(&animation, key1),
            RtAnimAnimationGetKeyFrame(&animation, key2), time, animation.customData.data());
    }
}

bool RtAnimInterpolatorSetCurrentAnim(RtAnimInterpolator* interpolator, RtAnimAnimation* animation) {
    return RtAnimInterpolatorSetCurrentAnimAtTime(interpolator, animation, 0);
}

// Null detaches the animation and leaves the pose as it is. Otherwise the scheme's frames must fit
// and the frames must be sortable, which is tried here if it hasn't been done; a refusal leaves
// the interpolator unchanged.
bool RtAnimInterpolatorSetCurrentAnimAtTime(RtAnimInterpolator* interpolator, RtAnimAnimation* animation, RwReal time) {
    if (!animation) {
        interpolator->currentAnim = nullptr;
        return true;
    }
    const RtAnimInterpolatorInfo& info = *animation->interpInfo;
    if (info.interpKeyFrameSize > interpolator->maxInterpKeyFrameSize || !info.keyFrameInterpolateCB ||
        (animation->nodeStarts.empty() && !RtAnimAnimationSortFrames(animation))) {
        return false;
    }
    interpolator->currentAnim = animation;
    // A loop callback can run before TakePose does, and so finds the new scheme in place already.
    TakeScheme(*interpolator, info, info.interpKeyFrameSize);
    return RtAnimInterpolatorSetCurrentTime(interpolator, time);
}

// Changes how the frames are laid out and handled, not what is in them. With an animation set, the
// next pose brings back that animation's scheme.
bool RtAnimInterpolatorSetKeyFrameCallBacks(RtAnimInterpolator* interpolator, RwInt32 typeID) {
    const RtAnimInterpolatorInfo* info = RtAnimGetInterpolatorInfo(typeID);
    if (!info || info->interpKeyFrameSize > interpolator->maxInterpKeyFrameSize) {
        return false;
    }
    TakeScheme(*interpolator, *info, info->interpKeyFrameSize);
    return true;
}

void RtAnimInterpolatorSetAnimLoopCallBack(RtAnimInterpolator* interpolator, RtAnimCallBack callback, void* data) {
    interpolator->animLoopCallBack = callback;
    interpolator->animLoopCallBackData = data;
}

// Times outside the animation wrap around: with a duration of 2, 5 becomes 1 and -0.5 becomes 1.5,
// while exactly 2 stays, so that the last keys can be reached. NaN, infinity and any time outside
// a duration of 0 become 0.
bool RtAnimInterpolatorSetCurrentTime(RtAnimInterpolator* interpolator, RwReal time) {
    if (!interpolator->currentAnim) {
        return false;
    }
    const RwReal duration = interpolator->currentAnim->duration;
    // Noted before the time is wrapped. Going back past the start doesn't count as a loop, and
    // passing the end several times over in one step makes one call.
    const bool passedEnd = time > duration;
    if (!(time >= 0 && time <= duration)) {
        time = duration > 0 && std::isfinite(time) ? std::fmod(time, duration) : 0;
        time += time < 0 ? duration : 0;
    }
    interpolator->currentTime = time;
    if (passedEnd && interpolator->animLoopCallBack) {
        interpolator->animLoopCallBack(interpolator, interpolator->animLoopCallBackData);
    }
    // Asked again because the callback may have detached the animation or set another; the pose is
    // taken from whatever is set now.
    if (interpolator->currentAnim) {
        TakePose(*interpolator);
    }
    return true;
}

bool RtAnimInterpolatorAddAnimTime(RtAnimInterpolator* interpolator, RwReal seconds) {
    return RtAnimInterpolatorSetCurrentTime(interpolator, interpolator->currentTime + seconds);
}

bool RtAnimInterpolatorSubAnimTime(RtAnimInterpolator* interpolator, RwReal seconds) {
    return RtAnimInterpolatorSetCurrentTime(interpolator, interpolator->currentTime - seconds);
}

// Copies animation, time, scheme and pose, but not the loop callback or the place in a parent.
// Both sizes must fit: after a blend the current frames can be smaller than those of the
// animation's scheme, which the next pose will need.
bool RtAnimInterpolatorCopy(RtAnimInterpolator* out, const RtAnimInterpolator* in) {
    const RwInt32 animationSize = in->currentAnim ? in->currentAnim->interpInfo->interpKeyFrameSize : 0;
    if (in->numNodes > out->numNodes ||
        std::max(in->currentInterpKeyFrameSize, animationSize) > out->maxInterpKeyFrameSize) {
        return false;
    }
    out->currentAnim = in->currentAnim;
    out->currentTime = in->currentTime;
    TakeScheme(*out, *in, in->currentInterpKeyFrameSize);
    std::memmove(RtAnimInterpolatorGetFrame(out, 0), RtAnimInterpolatorGetFrame(in, 0),
                 static_cast<size_t>(in->numNodes) * in->currentInterpKeyFrameSize);
    return true;
}

// Takes the scheme of the first input. The inputs are compared by frame size only, so the caller
// has to see to it that their schemes match. The animation and time of `out` stay, and setting its
// time replaces the blend with its own pose.
bool RtAnimInterpolatorBlend(RtAnimInterpolator* out, RtAnimInterpolator* in1, RtAnimInterpolator* in2, RwReal alpha) {
    const bool sameFrames = in1->currentInterpKeyFrameSize == in2->currentInterpKeyFrameSize;
    if (!sameFrames || in1->currentInterpKeyFrameSize > out->maxInterpKeyFrameSize || !in1->keyFrameBlendCB) {
        return false;
    }
    // Where `out` is one of the inputs too, its frames stay in place, as the sizes are equal.
    TakeScheme(*out, *in1, in1->currentInterpKeyFrameSize);
    const RwInt32 count = std::min({out->numNodes, in1->numNodes, in2->numNodes});
    for (RwInt32 node = 0; node < count; ++node) {
        in1->keyFrameBlendCB(RtAnimInterpolatorGetFrame(out, node), RtAnimInterpolatorGetFrame(in1, node),
                             RtAnimInterpolatorGetFrame(in2, node), alpha);
    }
    return true;
}

// A scheme with an apply callback must have been taken before; what `result` points to is up to
// that callback.
void RtAnimKeyFrameApply(const RtAnimInterpolator* interpolator, void* result, RwInt32 node) {
    interpolator->keyFrameApplyCB(result, RtAnimInterpolatorGetFrame(interpolator, node));
}
