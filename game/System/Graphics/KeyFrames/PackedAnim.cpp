/*
 * Plays, checks and stores the packed form, where each node has a base frame, a range frame and a
 * stream of records. The engine knows only the two frames, so the interpolation callback gets them
 * and searches the stream itself for the keys around the time. FinishPackedAnim must have run
 * first, after compressing or loading, since playback relies on the links and the stream length
 * that it sets.
 */
#include "game/System/Graphics/KeyFrames/PackedAnim.h"

#include <algorithm>
#include <cmath>

#include "game/System/Graphics/KeyFrames/CompressedAnim.h"
#include "game/System/toolkits/math/MathUtils.h"
#include "platform/rw/anim/RtAnimScheme.h"
#include "platform/rw/math/RwV3d.h"

namespace {

using PackedFrame = StCompAnim_Std_V2_KeyFrame;

int TimeIndexOf(RwUInt16 header) { return header & PackedKey::kLastTime; }

// The offset is in bytes and counts from the frame itself, so the frame must be the one in the
// animation, not a copy.
const RwUInt16* StreamOf(const PackedFrame& base) {
    return reinterpret_cast<const RwUInt16*>(&base) + base.GetStreamOffset() / sizeof(RwUInt16);
}

// Returns where the next record begins.
const RwUInt16* ReadRecord(const RwUInt16* word, const PackedFrame& base, PackedKey& key) {
    // Values that a record leaves out stay in `key` from the record before, so records must be
    // read in order into the same key.
    key.header = *word++;
    for (int axis = 0; axis < 3 && key.header & key.kHasTranslation; ++axis) {
        if (base.Varies(axis)) key.translation[axis] = *word++;
    }
    for (int axis = 0; axis < 3 && key.header & key.kHasRotation; ++axis) key.rotation[axis] = *word++;
    return word;
}

// How many words of a stream are whole records in the order of time. The zeros that fill up the last frame are none,
// though they look like records of time 0.
size_t MeasureStream(const PackedFrame& base, size_t room, bool isLast) {
    const RwUInt16* stream = StreamOf(base);
    const size_t numAxes = base.Varies(0) + base.Varies(1) + base.Varies(2);
    size_t length = 0;
    for (int latest = 0; length < room;) {
        const RwUInt16 header = stream[length];
        const size_t words =
            1 + (header & PackedKey::kHasTranslation ? numAxes : 0) + (header & PackedKey::kHasRotation ? 3 : 0);
        if (words > room - length || TimeIndexOf(header) < latest) break;
        latest = TimeIndexOf(header);
        length += words;
        // A first record at time 0 followed only by zeros ends the stream there. After later times
        // no such test is needed: a zero header would go back in time and stop the loop above.
        if (isLast && latest == 0 &&
            std::all_of(stream + length, stream + room, [](RwUInt16 word) { return word == 0; }))
            break;
    }
    return length;
}

}  // namespace

void DeCompressKey_Std_V2(RpHAnimKeyFrame& out, const PackedKey& key, const PackedFrame& base,
                          const PackedFrame& range) {
    const RwV3d imag = CompAnimExpand(key.rotation[0], key.rotation[1], key.rotation[2], {-1, -1, -1}, {2, 2, 2});
    // Rounding can make the three parts slightly longer than 1; the limit keeps the root from
    // becoming NaN.
    const RwReal real = std::sqrt(std::max(0.0f, 1 - RwV3dDotProduct(imag, imag)));
    out = {0,
           static_cast<RwReal>(TimeIndexOf(key.header)) / key.kLastTime * range.time,
           {imag, key.header & key.kNegativeW ? -real : real},
           CompAnimExpand(key.translation[0], key.translation[1], key.translation[2], base.xyz, range.xyz)};
}

void KeyFrameInterpolate_V2_Std(void* out, void* baseFrame, void* rangeFrame, RwReal time, void* customData) {
    const PackedFrame *base = static_cast<PackedFrame*>(baseFrame), *range = static_cast<PackedFrame*>(rangeFrame);
    // Behind the last node's first frame lies the first node's second, and all second frames have the same link.
    const bool isLastNode = base[1].KeyData == range->KeyData;
    // A stream ends where the next node's begins. The last node has none after it, so its measured
    // length is used.
    const RwUInt16* end =
        isLastNode ? StreamOf(*base) + static_cast<StCompAnimData_V2*>(customData)->lastStreamWords : StreamOf(base[1]);
    // The time in the units of the headers. Without a duration it is -1, which no record reaches,
    // so the first record gives the pose.
    const int target = range->time > 0 ? TruncToInt(PackedKey::kLastTime * time / range->time) : -1;

    PackedKey key;
    // Read without a test, as FinishPackedAnim refuses streams that have no record.
    const RwUInt16* next = ReadRecord(StreamOf(*base), *base, key);
    while (next != end && TimeIndexOf(*next) <= target) next = ReadRecord(next, *base, key);
    RpHAnimKeyFrame before, after;
    DeCompressKey_Std_V2(before, key, *base, *range);
    // Behind the last record, before the first or right at one, there is nothing to mix, and the
    // key itself is the pose.
    if (next == end || TimeIndexOf(key.header) >= target) {
        *static_cast<RpHAnimInterpFrame*>(out) = {0, 0, before.q, before.t};
        return;
    }
    ReadRecord(next, *base, key);
    DeCompressKey_Std_V2(after, key, *base, *range);
    // Expanding may round the later key's time to just before `time`, which would take the
    // fraction past 1.
    after.time = std::max(after.time, time);
    RpHAnimKeyFrameInterpolate(out, &before, &after, time, nullptr);
}

bool FinishPackedAnim(RtAnimAnimation& animation) {
    const RwInt32 numNodes = animation.numNodes;
    const size_t streamsBegin = 2 * sizeof(PackedFrame) * numNodes;
    size_t end = animation.frames.size();
    if (end < streamsBegin) return false;
    animation.numFrames = 2 * numNodes;
    // Goes backwards, so that the beginning of one stream is the end of the one before. Thus
    // streams must follow each other in node order without gaps, filled exactly by whole records;
    // only the last may have zeros behind it.
    for (RwInt32 node = numNodes - 1; node >= 0; --node) {
        const auto& base = RtAnimKeyFrameAt<PackedFrame>(animation, node);
        const size_t begin = node * sizeof(PackedFrame) + base.GetStreamOffset();
        if (begin < streamsBegin || begin >= end || begin % sizeof(RwUInt16) != 0) return false;
        const bool isLast = node == numNodes - 1;
        const size_t room = (end - begin) / sizeof(RwUInt16), length = MeasureStream(base, room, isLast);
        if (length == 0 || (!isLast && length != room)) return false;
        if (isLast) RtAnimCustomData<StCompAnimData_V2>(animation).lastStreamWords = static_cast<RwUInt32>(length);
        // Links the node's range frame to its base frame.
        RtAnimAnimationSetPreviousFrame(&animation, numNodes + node, node);
        end = begin;
    }
    return true;
}

// The number of frames that the engine sees, these frames, the streams. The custom data isn't stored, but is as large
// as the number.
void DescribePackedKeys(ChunkIo& io, RtAnimAnimation& animation) {
    RwInt32 count = animation.numFrames;
    static_assert(sizeof count == sizeof(StCompAnimData_V2));
    io.Value(count);
    // The second condition keeps the loop below within the animation's frames.
    io.Require(count == 2 * animation.numNodes && count <= animation.numFrames);
    if (!io.IsGood()) return;
    for (RwInt32 frame = 0; frame < count; ++frame) {
        auto& key = RtAnimKeyFrameAt<PackedFrame>(animation, frame);
        io.Value(key.KeyData);
        io.Value(key.time);
        io.Value(key.xyz);
    }
    const size_t streamsBegin = count * sizeof(PackedFrame);
    io.Bytes(animation.frames.data() + streamsBegin, static_cast<RwUInt32>(animation.frames.size() - streamsBegin));
    // Only after all bytes are in can the offsets and streams be checked; a stream that doesn't
    // fit fails the reading.
    if (io.IsReading() && io.IsGood()) io.Require(FinishPackedAnim(animation));
}
