/*
 * Keeps the table of key-frame schemes and the animations built on them. A scheme's record fixes
 * the size of a key and brings the stream callbacks; an animation points to that record and holds
 * its keys in one flat byte array, where later keys link back to the previous key of the same
 * node. A scheme has to be registered before an animation with its id can be created or read.
 * Sorting turns the links into a list of frames per node, which playback searches, and must be
 * repeated after links or times change.
 */
#include <algorithm>
#include <cmath>
#include <deque>

#include "platform/rw/anim/RpHAnim.h"
#include "platform/rw/anim/RtAnim.h"
#include "platform/rw/core/ChunkIo.h"

// Records stay where they are: animations point to them.
static std::deque<RtAnimInterpolatorInfo>& Schemes() {
    // Made on first use and not freed, so it can be used from static initialisers and still stands
    // while other statics are destroyed at exit.
    static auto* schemes = new std::deque<RtAnimInterpolatorInfo>{kRpHAnimScheme};
    return *schemes;
}

// Stores a copy, so the caller's record need not live on. An id that is already there, the
// built-in one included, is refused rather than replaced, since animations may hold its record.
bool RtAnimRegisterInterpolationScheme(const RtAnimInterpolatorInfo* info) {
    if (RtAnimGetInterpolatorInfo(info->typeID)) {
        return false;
    }
    Schemes().push_back(*info);
    return true;
}

const RtAnimInterpolatorInfo* RtAnimGetInterpolatorInfo(RwInt32 typeID) {
    for (const RtAnimInterpolatorInfo& info : Schemes()) {
        if (info.typeID == typeID) {
            return &info;
        }
    }
    return nullptr;
}

// Keys and custom data start as zeros. The node tables stay empty, which is how the interpolator
// knows that the frames still have to be sorted.
RtAnimAnimation* RtAnimAnimationCreate(RwInt32 typeID, RwInt32 numFrames, RwInt32 numNodes, RwInt32 flags,
                                       RwReal duration) {
    const RtAnimInterpolatorInfo* info = RtAnimGetInterpolatorInfo(typeID);
    // The first numNodes frames are the first keys of the nodes, one each, so there can't be fewer
    // frames than nodes. This also keeps numFrames from being negative before it is cast to
    // size_t.
    if (!info || numNodes < 0 || numFrames < numNodes) {
        return nullptr;
    }
    RtAnimAnimation* animation = new RtAnimAnimation{info, numFrames, numNodes, flags, duration, {}, {}, {}, {}};
    animation->frames.resize(static_cast<size_t>(numFrames) * info->animKeyFrameSize);
    animation->customData.resize(info->customDataSize);
    return animation;
}

void RtAnimAnimationDestroy(RtAnimAnimation* animation) { delete animation; }

RwInt32 RtAnimAnimationGetNumNodes(const RtAnimAnimation* animation) { return animation->numNodes; }

// The frame number isn't checked. The key comes back writable even from a const animation, because
// stream readers and link setters go through here too.
void* RtAnimAnimationGetKeyFrame(const RtAnimAnimation* animation, RwInt32 frame) {
    return const_cast<RwUInt8*>(animation->frames.data()) +
           static_cast<size_t>(frame) * animation->interpInfo->animKeyFrameSize;
}

static RtAnimKeyFrameHeader& Header(const RtAnimAnimation& animation, RwInt32 frame) {
    return *static_cast<RtAnimKeyFrameHeader*>(RtAnimAnimationGetKeyFrame(&animation, frame));
}

// The link is stored as a distance in bytes. With keys of 24 bytes, frame 7 and a distance of 72
// give 7 - 72 / 24 = 4. A distance of 0, of 80 (no whole number of keys) or of 192 (8 keys back,
// before the first) gives -1.
RwInt32 RtAnimAnimationGetPreviousFrame(const RtAnimAnimation* animation, RwInt32 frame) {
    const RwUInt32 distance = Header(*animation, frame).prevFrame, size = animation->interpInfo->animKeyFrameSize;
    const bool isLink = distance > 0 && distance % size == 0 && distance / size <= static_cast<RwUInt32>(frame);
    return isLink ? frame - static_cast<RwInt32>(distance / size) : -1;
}

// Takes -1 for no previous frame, stored as distance 0. Only earlier frames are accepted, so a
// chain of links can't form a circle. The node tables are left as they were.
bool RtAnimAnimationSetPreviousFrame(RtAnimAnimation* animation, RwInt32 frame, RwInt32 previous) {
    if (previous < -1 || previous >= frame) {
        return false;
    }
    Header(*animation, frame).prevFrame =
        previous < 0 ? 0 : (frame - previous) * animation->interpInfo->animKeyFrameSize;
    return true;
}

// A counting sort by node, which keeps each node's frames in their order. Take 2 nodes and 5
// frames where 2 links to 0, 3 to 1 and 4 to 2: the nodes are 0 1 0 1 0, nodeStarts becomes 0 3 5
// and nodeFrames 0 2 4 1 3. On failure both tables are left empty.
bool RtAnimAnimationSortFrames(RtAnimAnimation* animation) {
    const RwInt32 numNodes = animation->numNodes;
    animation->nodeStarts.clear();
    animation->nodeFrames.clear();
    std::vector<RwInt32> nodeOf(animation->numFrames);
    std::vector<RwReal> latest(numNodes);
    std::vector<RwInt32> ends(numNodes + 1);
    for (RwInt32 frame = 0; frame < animation->numFrames; ++frame) {
        // The first frames may keep other things in their links.
        const RwInt32 previous = frame < numNodes ? frame : RtAnimAnimationGetPreviousFrame(animation, frame);
        const RwReal time = Header(*animation, frame).time;
        if (previous < 0 || !std::isfinite(time)) {
            return false;
        }
        // Links lead to earlier frames only, so the node of the previous frame is known by now.
        const RwInt32 node = nodeOf[frame] = frame < numNodes ? frame : nodeOf[previous];
        // Equal times pass, as they make a cut; going back in time would break the binary search
        // for keys.
        if (frame >= numNodes && time < latest[node]) {
            return false;
        }
        latest[node] = time;
        ++ends[node + 1];
    }
    for (RwInt32 node = 0; node < numNodes; ++node) {
        ends[node + 1] += ends[node];
    }
    // Copied before the next loop, which moves each entry of `ends` on as it fills that node's
    // part.
    animation->nodeStarts = ends;
    animation->nodeFrames.resize(animation->numFrames);
    for (RwInt32 frame = 0; frame < animation->numFrames; ++frame) {
        animation->nodeFrames[ends[nodeOf[frame]]++] = frame;
    }
    return true;
}

// Begins behind the chunk's header, which the caller must have read. The counts are checked
// against the bytes left before anything is allocated for them. An unknown scheme, one without a
// read callback, or keys that can't be sorted give null.
RtAnimAnimation* RtAnimAnimationStreamRead(RwStream* stream) {
    ChunkIo io(stream, ChunkIo::kRead);
    RwInt32 typeID = 0, numFrames = 0, numNodes = 0, flags = 0;
    RwReal duration = 0;
    for (RwInt32* value : {&typeID, &numFrames, &numNodes, &flags}) {
        io.Value(*value);
    }
    io.Value(duration);
    // Each frame has a link and a time at least, or that many bytes of something else.
    io.Require(duration >= 0 && numNodes > 0 && numFrames >= numNodes &&
               static_cast<RwUInt32>(numFrames) <= io.BytesLeft() / sizeof(RtAnimKeyFrameHeader));
    RtAnimAnimation* animation =
        io.IsGood() ? RtAnimAnimationCreate(typeID, numFrames, numNodes, flags, duration) : nullptr;
    // The callback must run first, as sorting needs the links and times it fills in.
    if (animation &&
        !(animation->interpInfo->keyFrameStreamReadCB &&
          animation->interpInfo->keyFrameStreamReadCB(stream, animation) && RtAnimAnimationSortFrames(animation))) {
        RtAnimAnimationDestroy(animation);
        return nullptr;
    }
    return animation;
}

bool RtAnimAnimationStreamWrite(const RtAnimAnimation* animation, RwStream* stream) {
    const RtAnimInterpolatorInfo& info = *animation->interpInfo;
    return WriteChunk(stream, kRtAnimChunk, [&](ChunkIo& io) {
        // A scheme may keep fewer frames than its room; the reader needs the room.
        RwInt32 room = static_cast<RwInt32>(animation->frames.size()) / info.animKeyFrameSize;
        for (RwInt32 value : {info.typeID, room, animation->numNodes, animation->flags}) {
            io.Value(value);
        }
        RwReal duration = animation->duration;
        io.Value(duration);
        // When this fails, nothing reaches the caller's stream, because the chunk is gathered in
        // memory first.
        io.Require(info.keyFrameStreamWriteCB && info.keyFrameStreamWriteCB(animation, io.Stream()));
    });
}

RwInt32 RtAnimAnimationStreamGetSize(const RtAnimAnimation* animation) {
    // Four integers and the duration make 5 * 4 = 20 bytes; the chunk's own header isn't counted.
    return 20 + animation->interpInfo->keyFrameStreamGetSizeCB(animation);
}
