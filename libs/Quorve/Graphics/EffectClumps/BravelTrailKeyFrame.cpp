/*
 * Teaches the animation system to handle a trail's length and intensity, much as the colour scheme
 * does for materials. Most callbacks come down to CombineTrailFrames, which applies one operation
 * to both values. The result of an animation lands in a BravelTrailValues, so that is what the
 * caller must pass as the target. The scheme must be registered before such animations are read.
 */
#include "libs/Quorve/Graphics/EffectClumps/BravelTrailKeyFrame.h"

#include "platform/rw/anim/RtAnimScheme.h"

namespace {

// The inputs may be keys or interpolated frames, as `Frame` says, but the output is always an
// interpolated one. `out` may be the same frame as an input, since each value is read before its
// own place is written and not needed after.
template <class Frame, class Function>
void CombineTrailFrames(void* out, const void* in1, const void* in2, Function combine) {
    const Frame &a = *static_cast<const Frame*>(in1), &b = *static_cast<const Frame*>(in2);
    BravelTrailInterpFrame& result = *static_cast<BravelTrailInterpFrame*>(out);
    result.length = combine(a.length, b.length);
    result.intensity = combine(a.intensity, b.intensity);
}

template <class Frame>
void MixTrailFrames(void* out, void* in1, void* in2, RwReal alpha) {
    CombineTrailFrames<Frame>(out, in1, in2, [&](RwReal a, RwReal b) { return a + alpha * (b - a); });
}

void DescribeTrailKeys(ChunkIo& io, RtAnimAnimation& animation) {
    for (RwInt32 frame = 0; frame < animation.numFrames && io.IsGood(); ++frame) {
        auto& key = RtAnimKeyFrameAt<BravelTrailKeyFrame>(animation, frame);
        RtAnimDescribeLink(io, animation, frame);
        // Intensity comes before length in files, the other way round than in BravelTrailKeyFrame.
        for (RwReal* value : {&key.time, &key.intensity, &key.length}) io.Value(*value);
    }
}

constexpr RtAnimInterpolatorInfo kTrailScheme = RtAnimSchemeWithFormat<DescribeTrailKeys>({
    .typeID = kBravelTrailKeyFrameScheme,
    .interpKeyFrameSize = sizeof(BravelTrailInterpFrame),
    .animKeyFrameSize = sizeof(BravelTrailKeyFrame),
    .keyFrameApplyCB =
        [](void* values, const void* interpFrame) {
            // The target has intensity first and the frame length first, so the two must be
            // crossed here; both are plain numbers and a mix-up would compile.
            const auto& frame = *static_cast<const BravelTrailInterpFrame*>(interpFrame);
            *static_cast<BravelTrailValues*>(values) = {frame.intensity, frame.length};
        },
    .keyFrameBlendCB = MixTrailFrames<BravelTrailInterpFrame>,
    .keyFrameInterpolateCB =
        [](void* out, void* key1, void* key2, RwReal time, void*) {
            const auto *a = static_cast<BravelTrailKeyFrame*>(key1), *b = static_cast<BravelTrailKeyFrame*>(key2);
            MixTrailFrames<BravelTrailKeyFrame>(out, key1, key2, RtAnimKeyFrameFraction(a->time, b->time, time));
        },
    .keyFrameAddCB =
        [](void* out, const void* in1, const void* in2) {
            CombineTrailFrames<BravelTrailInterpFrame>(out, in1, in2, [](RwReal a, RwReal b) { return a + b; });
        },
    .keyFrameMulRecipCB =
        [](void* frame, const void* start) {
            // A start value of 0 leaves the number undivided: 6 by 2 gives 3, 6 by 0 stays 6.
            const auto divide = [](RwReal a, RwReal b) { return b != 0 ? a / b : a; };
            CombineTrailFrames<BravelTrailInterpFrame>(frame, frame, start, divide);
        },
});

}  // namespace

bool BravelTrailKeyFrameRegisterInterpolationScheme() { return RtAnimRegisterSchemeOnce(kTrailScheme); }
