/*
 * Supplies the engine with an animation scheme whose frames hold a rotation, a position and a
 * scale. Interpolating between keys and blending two poses both end in MixFullFrames; the result
 * is turned into a bone's matrix by HAnimFullKeyFrameToMatrix. HAnimFullKeyFrameMulRecip makes a
 * frame relative to another, and HAnimFullKeyFrameAdd puts such a difference back on.
 */
#include "game/System/Graphics/KeyFrames/HAnimFullKeyFrame.h"

#include "platform/rw/anim/RtAnimScheme.h"
#include "platform/rw/math/RwV3d.h"

void HAnimFullKeyFrameToMatrix(void* matrix, const void* interpFrame) {
    const auto& frame = *static_cast<const HAnimFullInterpFrame*>(interpFrame);
    RwMatrix& result = *static_cast<RwMatrix*>(matrix);
    RtQuatUnitConvertToMatrix(&frame.q, &result);
    // Each axis of the rotation is stretched by itself, so the scale works along the bone's own
    // axes, before the turn.
    result.right = result.right * frame.scale.x;
    result.up = result.up * frame.scale.y;
    result.at = result.at * frame.scale.z;
    result.pos = frame.pos;
    // A scaled matrix is neither the identity nor made of unit axes. With these flags left on, the
    // engine could take short cuts that ignore the scale.
    result.flags &= ~(rwMATRIXINTERNALIDENTITY | rwMATRIXTYPENORMAL);
}

// Works on keys and interpolated frames alike, as both name their members q, pos and scale. `b`
// isn't const because its quaternion may be negated.
template <class Frame>
static void MixFullFrames(void* out, const Frame& a, Frame& b, RwReal alpha) {
    constexpr RwReal kAlmostAlike = 0.999f;  // from this cosine on the straight way is good enough
    RwReal cosine = RwV3dDotProduct(a.q.imag, b.q.imag) + a.q.real * b.q.real;
    // A quaternion and its negative are the same rotation. Flipping one makes the blend take the
    // shorter way: a cosine of -0.5 becomes 0.5, 60 degrees instead of 120.
    if (cosine < 0) {
        b.q = {-b.q.imag, -b.q.real};
        cosine = -cosine;
    }
    RwReal weightA = 1 - alpha, weightB = alpha;
    // Close to 1 the sine nears 0 and dividing by it would fail, so plain weights are kept. At a
    // cosine of 0 and an alpha of 0.5, both weights become about 0.707 and the result keeps unit
    // length.
    if (cosine < kAlmostAlike) {
        const RwReal angle = std::acos(cosine), scale = 1 / std::sin(angle);
        weightA = std::sin(weightA * angle) * scale;
        weightB = std::sin(weightB * angle) * scale;
    }
    auto& result = *static_cast<HAnimFullInterpFrame*>(out);
    result.q = {a.q.imag * weightA + b.q.imag * weightB, a.q.real * weightA + b.q.real * weightB};
    result.pos = a.pos + (b.pos - a.pos) * alpha;
    result.scale = a.scale + (b.scale - a.scale) * alpha;
}

void HAnimFullKeyFrameBlend(void* out, void* in1, void* in2, RwReal alpha) {
    MixFullFrames(out, *static_cast<HAnimFullInterpFrame*>(in1), *static_cast<HAnimFullInterpFrame*>(in2), alpha);
}

void HAnimFullKeyFrameInterpolate(void* out, void* key1, void* key2, RwReal time, void*) {
    auto &a = *static_cast<HAnimFullKeyFrame*>(key1), &b = *static_cast<HAnimFullKeyFrame*>(key2);
    MixFullFrames(out, a, b, RtAnimKeyFrameFraction(a.time, b.time, time));
}

void HAnimFullKeyFrameAdd(void* out, const void* in1, const void* in2) {
    const auto &a = *static_cast<const HAnimFullInterpFrame*>(in1), &b = *static_cast<const HAnimFullInterpFrame*>(in2);
    auto& sum = *static_cast<HAnimFullInterpFrame*>(out);
    sum.q = RtQuatMultiply(a.q, b.q);
    sum.pos = a.pos + b.pos;
    // Scales are added, not multiplied, to match HAnimFullKeyFrameMulRecip: 1.5 relative to 1 is
    // 0.5, and 1 + 0.5 is 1.5 again.
    sum.scale = a.scale + b.scale;
}

void HAnimFullKeyFrameMulRecip(void* frame, const void* start) {
    auto& result = *static_cast<HAnimFullInterpFrame*>(frame);
    const auto& from = *static_cast<const HAnimFullInterpFrame*>(start);
    // For a unit quaternion the negated imaginary part gives the inverse.
    result.q = RtQuatMultiply({-from.q.imag, from.q.real}, result.q);
    result.pos = result.pos - from.pos;
    result.scale = result.scale - from.scale;
}

// A link comes last, as bytes from the first key; those of the nodes' first keys mean nothing.
static void DescribeFullKeys(ChunkIo& io, RtAnimAnimation& animation) {
    constexpr RwInt32 kSize = sizeof(HAnimFullKeyFrame);
    for (RwInt32 frame = 0; frame < animation.numFrames && io.IsGood(); ++frame) {
        auto& key = RtAnimKeyFrameAt<HAnimFullKeyFrame>(animation, frame);
        const bool isLinked = frame >= animation.numNodes;
        // The file counts in bytes, 48 to a key, so a link to key 3 is written as 144.
        RwInt32 offset = isLinked ? RtAnimAnimationGetPreviousFrame(&animation, frame) * kSize : 0;
        io.Value(key.time);
        io.Value(key.q.imag);
        io.Value(key.q.real);
        io.Value(key.pos);
        io.Value(key.scale);
        io.Value(offset);
        if (io.IsReading() && isLinked) {
            // An offset inside a key, or one that the engine won't take as a link, fails the
            // reading and ends the loop.
            io.Require(offset % kSize == 0 && RtAnimAnimationSetPreviousFrame(&animation, frame, offset / kSize));
        }
    }
}

bool HAnimFullKeyFrameRegister() {
    constexpr RtAnimInterpolatorInfo kScheme = RtAnimSchemeWithFormat<DescribeFullKeys>({
        .typeID = kHAnimFullScheme,
        .interpKeyFrameSize = sizeof(HAnimFullInterpFrame),
        .animKeyFrameSize = sizeof(HAnimFullKeyFrame),
        .keyFrameApplyCB = HAnimFullKeyFrameToMatrix,
        .keyFrameBlendCB = HAnimFullKeyFrameBlend,
        .keyFrameInterpolateCB = HAnimFullKeyFrameInterpolate,
        .keyFrameAddCB = HAnimFullKeyFrameAdd,
        .keyFrameMulRecipCB = HAnimFullKeyFrameMulRecip,
    });
    return RtAnimRegisterSchemeOnce(kScheme);
}
