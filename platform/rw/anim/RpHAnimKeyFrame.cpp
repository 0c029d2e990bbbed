/*
 * Supplies the operations of an animation scheme whose frames hold a rotation quaternion and a
 * translation, gathered in kRpHAnimScheme for the animation engine to call through. Interpolating
 * two keys and blending two poses both end in Blend, and applying turns the resulting frame into a
 * matrix. Reading and writing convert each key's link between its form in memory and a frame
 * number.
 */
#include "platform/rw/anim/RpHAnim.h"
#include "platform/rw/core/ChunkIo.h"
#include "platform/rw/math/RwV3d.h"

void RpHAnimKeyFrameApply(void* matrix, const void* interpFrame) {
    const RpHAnimInterpFrame& frame = *static_cast<const RpHAnimInterpFrame*>(interpFrame);
    RwMatrix& result = *static_cast<RwMatrix*>(matrix);
    RtQuatUnitConvertToMatrix(&frame.q, &result);
    result.pos = frame.t;
}

// Turns by slerp and moves in a straight line: from x = 2 to x = 6, alpha 0.25 gives 3. Writing
// out.q leaves t1 and t2 intact, so out may be one of the inputs.
static void Blend(RpHAnimInterpFrame& out, const RtQuat& q1, const RwV3d& t1, const RtQuat& q2, const RwV3d& t2,
                  RwReal alpha) {
    out.q = RtQuatSlerp(q1, q2, alpha);
    out.t = t1 + (t2 - t1) * alpha;
}

void RpHAnimKeyFrameBlend(void* out, void* in1, void* in2, RwReal alpha) {
    const RpHAnimInterpFrame &a = *static_cast<RpHAnimInterpFrame*>(in1), &b = *static_cast<RpHAnimInterpFrame*>(in2);
    Blend(*static_cast<RpHAnimInterpFrame*>(out), a.q, a.t, b.q, b.t, alpha);
}

void RpHAnimKeyFrameInterpolate(void* out, void* key1, void* key2, RwReal time, void*) {
    const RpHAnimKeyFrame &a = *static_cast<RpHAnimKeyFrame*>(key1), &b = *static_cast<RpHAnimKeyFrame*>(key2);
    // Equal times, as when a node's single key is passed twice, give 0 instead of a division by
    // zero. Keys at 2 and 4 with time 3 give 0.5.
    const RwReal alpha = b.time > a.time ? (time - a.time) / (b.time - a.time) : 0;
    Blend(*static_cast<RpHAnimInterpFrame*>(out), a.q, a.t, b.q, b.t, alpha);
}

void RpHAnimKeyFrameAdd(void* out, const void* in1, const void* in2) {
    const RpHAnimInterpFrame &a = *static_cast<const RpHAnimInterpFrame*>(in1),
                             &b = *static_cast<const RpHAnimInterpFrame*>(in2);
    RpHAnimInterpFrame& sum = *static_cast<RpHAnimInterpFrame*>(out);
    const RwV3d t = a.t + b.t;
    sum.q = RtQuatMultiply(a.q, b.q);
    sum.t = t;
}

void RpHAnimKeyFrameMulRecip(void* frame, const void* start) {
    RpHAnimInterpFrame& result = *static_cast<RpHAnimInterpFrame*>(frame);
    const RpHAnimInterpFrame& from = *static_cast<const RpHAnimInterpFrame*>(start);
    // The conjugate of a unit quaternion is its inverse. It stands on the left, so
    // RpHAnimKeyFrameAdd with start as its first input restores the frame.
    result.q = RtQuatMultiply({-from.q.imag, from.q.real}, result.q);
    result.t = result.t - from.t;
}

namespace {

// In a file the number of the previous frame takes the place of the link.
bool ReadKeyFrames(RwStream* stream, RtAnimAnimation* animation) {
    ChunkIo io(stream, ChunkIo::kRead);
    for (RwInt32 i = 0; i < animation->numFrames && io.IsGood(); ++i) {
        RpHAnimKeyFrame& key = *static_cast<RpHAnimKeyFrame*>(RtAnimAnimationGetKeyFrame(animation, i));
        RwInt32 previous = -1;
        io.Value(previous);
        io.Value(key.time);
        io.Value(key.q.imag);
        io.Value(key.q.real);
        io.Value(key.t);
        // RpHAnimKeyFrameApply converts with a function that takes unit quaternions.
        key.q = RtQuatNormalize(key.q);
        io.Require(RtAnimAnimationSetPreviousFrame(animation, i, previous));
    }
    return io.IsGood();
}

bool WriteKeyFrames(const RtAnimAnimation* animation, RwStream* stream) {
    ChunkIo io(stream, ChunkIo::kWrite);
    for (RwInt32 i = 0; i < animation->numFrames; ++i) {
        // A copy, because the link in the animation must stay a byte distance. The record goes out
        // whole, so its layout must match the order in which ReadKeyFrames takes the fields.
        RpHAnimKeyFrame key = *static_cast<const RpHAnimKeyFrame*>(RtAnimAnimationGetKeyFrame(animation, i));
        key.prevFrame = static_cast<RwUInt32>(RtAnimAnimationGetPreviousFrame(animation, i));
        io.Value(key);
    }
    return io.IsGood();
}

RwInt32 SizeOfKeyFrames(const RtAnimAnimation* animation) {
    return animation->numFrames * static_cast<RwInt32>(sizeof(RpHAnimKeyFrame));
}

}  // namespace

constinit const RtAnimInterpolatorInfo kRpHAnimScheme{kRpHAnimStandardScheme,  sizeof(RpHAnimInterpFrame),
                                                      sizeof(RpHAnimKeyFrame), RpHAnimKeyFrameApply,
                                                      RpHAnimKeyFrameBlend,    RpHAnimKeyFrameInterpolate,
                                                      RpHAnimKeyFrameAdd,      RpHAnimKeyFrameMulRecip,
                                                      ReadKeyFrames,           WriteKeyFrames,
                                                      SizeOfKeyFrames,         0};
