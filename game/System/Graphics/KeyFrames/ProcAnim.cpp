/*
 * Closes very short gaps between two linked keys of an animation by moving the later key, and
 * whatever other keys lie in the gap, back to the earlier time.
 */
#include "game/System/Graphics/KeyFrames/ProcAnim.h"

#include "game/System/Core/DebugChannels.h"
#include "platform/rw/anim/RtAnimScheme.h"

void ProcAnim_ExtractCuts(RtAnimAnimation* animation) {
    constexpr RwReal kLongestCut = 0.002f;
    const auto timeOf = [&](RwInt32 frame) -> RwReal& {
        return RtAnimKeyFrameAt<RtAnimKeyFrameHeader>(*animation, frame).time;
    };
    // The first keys have none before them, whatever their links say.
    for (RwInt32 frame = animation->numNodes; frame < animation->numFrames; ++frame) {
        const RwInt32 previous = RtAnimAnimationGetPreviousFrame(animation, frame);
        if (previous < 0) continue;
        // Copies, since the inner loop rewrites the later key itself.
        const RwReal from = timeOf(previous), to = timeOf(frame);
        // Keys at 1.000 and 1.001 are a cut and both end at 1.000; a pair already closed has equal
        // times and is passed over.
        if (to <= 0 || to <= from || to - from > kLongestCut) continue;
        DBG_SECTION(DCS_ANIMATION, "Found Cut frame at %0.5f to %0.5f (duration=%0.5f)", from, to, to - from);
        for (RwInt32 other = 0; other < animation->numFrames; ++other) {
            if (timeOf(other) <= from || timeOf(other) > to) continue;
            DBG_SECTION(DCS_ANIMATION, "Fixed frame with time %0.5f", timeOf(other));
            timeOf(other) = from;
        }
    }
}
