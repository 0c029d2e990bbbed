// What those who bring a key-frame scheme of their own would all have to write.
#pragma once

#include "platform/rw/anim/RtAnim.h"
#include "platform/rw/core/ChunkIo.h"

template <class Key>
Key& RtAnimKeyFrameAt(const RtAnimAnimation& animation, RwInt32 frame) {
    return *static_cast<Key*>(RtAnimAnimationGetKeyFrame(&animation, frame));
}

template <class Data>
Data& RtAnimCustomData(RtAnimAnimation& animation) {
    return *reinterpret_cast<Data*>(animation.customData.data());
}

// A scheme outlives the engine, whose plug-ins are attached at each of its starts.
inline bool RtAnimRegisterSchemeOnce(const RtAnimInterpolatorInfo& scheme) {
    return RtAnimGetInterpolatorInfo(scheme.typeID) || RtAnimRegisterInterpolationScheme(&scheme);
}

// How far a time is from one key to the next; 0 at a cut, where both have the same time.
inline RwReal RtAnimKeyFrameFraction(RwReal time1, RwReal time2, RwReal time) {
    return time2 > time1 ? (time - time1) / (time2 - time1) : 0;
}

// A link that is stored as the number of the previous frame, -1 for none.
inline void RtAnimDescribeLink(ChunkIo& io, RtAnimAnimation& animation, RwInt32 frame) {
    RwInt32 previous = RtAnimAnimationGetPreviousFrame(&animation, frame);
    io.Value(previous);
    if (io.IsReading()) {
        io.Require(RtAnimAnimationSetPreviousFrame(&animation, frame, previous));
    }
}

// The scheme with the stream functions of a format that one function reads and writes. A file holds as many bytes as
// memory does.
template <void (*Describe)(ChunkIo& io, RtAnimAnimation& animation)>
constexpr RtAnimInterpolatorInfo RtAnimSchemeWithFormat(RtAnimInterpolatorInfo scheme) {
    scheme.keyFrameStreamReadCB = [](RwStream* stream, RtAnimAnimation* animation) {
        ChunkIo io(stream, ChunkIo::kRead);
        Describe(io, *animation);
        return io.IsGood();
    };
    scheme.keyFrameStreamWriteCB = [](const RtAnimAnimation* animation, RwStream* stream) {
        ChunkIo io(stream, ChunkIo::kWrite);
        Describe(io, const_cast<RtAnimAnimation&>(*animation));
        return io.IsGood();
    };
    scheme.keyFrameStreamGetSizeCB = [](const RtAnimAnimation* animation) {
        return static_cast<RwInt32>(animation->frames.size()) + animation->interpInfo->customDataSize;
    };
    return scheme;
}
