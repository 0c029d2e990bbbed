// Animations of any kind: key frames in a scheme's own layout, and interpolators that play them.
//
// A scheme names its sizes and functions; the engine finds the two key frames around a time and lets the scheme work
// between them. The first frames of an animation are the first keys of its nodes, in order; every later frame says how
// many bytes before it the previous key of its node lies. Links are 32 bits wide, in memory as in files, so the
// schemes' sizes are the same everywhere.
#pragma once

#include <vector>

#include "platform/rw/math/RwTypes.h"

struct RwStream;
struct RtAnimAnimation;
struct RtAnimInterpolator;

inline constexpr RwUInt32 kRtAnimChunk = 0x1B;

struct RtAnimKeyFrameHeader {
    RwUInt32 prevFrame = 0;  // bytes back to the node's previous key; 0: none. Some schemes keep more in it
    RwReal time = 0;
};

// Applied to whatever the scheme animates. Results may be one of the inputs.
using RtAnimKeyFrameApplyCallBack = void (*)(void* result, const void* interpFrame);
using RtAnimKeyFrameBlendCallBack = void (*)(void* out, void* in1, void* in2, RwReal alpha);  // 1 gives in2
// `time` lies between the keys' times, which may be equal. An animation with one key for each node passes it twice.
using RtAnimKeyFrameInterpolateCallBack = void (*)(void* out, void* key1, void* key2, RwReal time, void* customData);
using RtAnimKeyFrameAddCallBack = void (*)(void* out, const void* in1, const void* in2);
using RtAnimKeyFrameMulRecipCallBack = void (*)(void* frame, const void* start);
// Reads all frames and the custom data of an animation that has room for them; false when they are damaged.
using RtAnimKeyFrameStreamReadCallBack = bool (*)(RwStream* stream, RtAnimAnimation* animation);
using RtAnimKeyFrameStreamWriteCallBack = bool (*)(const RtAnimAnimation* animation, RwStream* stream);
using RtAnimKeyFrameStreamGetSizeCallBack = RwInt32 (*)(const RtAnimAnimation* animation);

struct RtAnimInterpolatorInfo {
    RwInt32 typeID = 0;
    RwInt32 interpKeyFrameSize = 0, animKeyFrameSize = 0;
    RtAnimKeyFrameApplyCallBack keyFrameApplyCB = nullptr;
    RtAnimKeyFrameBlendCallBack keyFrameBlendCB = nullptr;
    RtAnimKeyFrameInterpolateCallBack keyFrameInterpolateCB = nullptr;
    RtAnimKeyFrameAddCallBack keyFrameAddCB = nullptr;
    RtAnimKeyFrameMulRecipCallBack keyFrameMulRecipCB = nullptr;
    RtAnimKeyFrameStreamReadCallBack keyFrameStreamReadCB = nullptr;
    RtAnimKeyFrameStreamWriteCallBack keyFrameStreamWriteCB = nullptr;
    RtAnimKeyFrameStreamGetSizeCallBack keyFrameStreamGetSizeCB = nullptr;
    RwInt32 customDataSize = 0;
};

bool RtAnimRegisterInterpolationScheme(const RtAnimInterpolatorInfo* info);  // false: the id is taken
const RtAnimInterpolatorInfo* RtAnimGetInterpolatorInfo(RwInt32 typeID);     // null when it isn't registered

struct RtAnimAnimation {
    const RtAnimInterpolatorInfo* interpInfo = nullptr;
    RwInt32 numFrames = 0, numNodes = 0;
    RwInt32 flags = 0;
    RwReal duration = 0;
    std::vector<RwUInt8> frames;
    std::vector<RwUInt8> customData;
    // The frames of node i in the order of time: from place nodeStarts[i] to nodeStarts[i + 1] in nodeFrames.
    std::vector<RwInt32> nodeStarts, nodeFrames;
};

// Zeroed frames and custom data; null when the scheme isn't registered or there are fewer frames than nodes.
RtAnimAnimation* RtAnimAnimationCreate(RwInt32 typeID, RwInt32 numFrames, RwInt32 numNodes, RwInt32 flags,
                                       RwReal duration);
void RtAnimAnimationDestroy(RtAnimAnimation* animation);
RwInt32 RtAnimAnimationGetNumNodes(const RtAnimAnimation* animation);
void* RtAnimAnimationGetKeyFrame(const RtAnimAnimation* animation, RwInt32 frame);
// The link of a frame as a number of a frame, -1 for none. Setting fails unless the previous frame lies before it.
RwInt32 RtAnimAnimationGetPreviousFrame(const RtAnimAnimation* animation, RwInt32 frame);
bool RtAnimAnimationSetPreviousFrame(RtAnimAnimation* animation, RwInt32 frame, RwInt32 previous);
// Finds each node's frames; due after frames or links of a finished animation have changed. False: the links make no
// sense, or a node's times go back.
bool RtAnimAnimationSortFrames(RtAnimAnimation* animation);

// Reading begins behind the chunk's header; null when it is damaged or its scheme isn't registered.
RtAnimAnimation* RtAnimAnimationStreamRead(RwStream* stream);
bool RtAnimAnimationStreamWrite(const RtAnimAnimation* animation, RwStream* stream);  // writes the header too
RwInt32 RtAnimAnimationStreamGetSize(const RtAnimAnimation* animation);               // without the header

using RtAnimCallBack = RtAnimInterpolator* (*)(RtAnimInterpolator* interpolator, void* data);

// A pose, and the animation that it comes from. Its frames lie behind the record.
struct alignas(16) RtAnimInterpolator {
    RtAnimAnimation* currentAnim = nullptr;
    RwReal currentTime = 0;
    RwInt32 numNodes = 0;
    RwInt32 maxInterpKeyFrameSize = 0, currentInterpKeyFrameSize = 0;
    RtAnimKeyFrameApplyCallBack keyFrameApplyCB = nullptr;
    RtAnimKeyFrameBlendCallBack keyFrameBlendCB = nullptr;
    RtAnimKeyFrameInterpolateCallBack keyFrameInterpolateCB = nullptr;
    RtAnimKeyFrameAddCallBack keyFrameAddCB = nullptr;
    RtAnimCallBack animLoopCallBack = nullptr;
    void* animLoopCallBackData = nullptr;
    // Of a part of another one: it plays the nodes from `offsetInParent` on of animations of the whole.
    bool isSubInterpolator = false;
    RwInt32 offsetInParent = 0;
    RtAnimInterpolator* parentAnimation = nullptr;
};

RtAnimInterpolator* RtAnimInterpolatorCreate(RwInt32 numNodes, RwInt32 maxInterpKeyFrameSize);
void RtAnimInterpolatorDestroy(RtAnimInterpolator* interpolator);
void* RtAnimInterpolatorGetFrame(const RtAnimInterpolator* interpolator, RwInt32 node);

// At time 0. False when the animation's frames are too large or it is unsound; null takes the animation away.
bool RtAnimInterpolatorSetCurrentAnim(RtAnimInterpolator* interpolator, RtAnimAnimation* animation);
bool RtAnimInterpolatorSetCurrentAnimAtTime(RtAnimInterpolator* interpolator, RtAnimAnimation* animation, RwReal time);
// With the scheme's frame size. False when it is unknown or its frames are too large.
bool RtAnimInterpolatorSetKeyFrameCallBacks(RtAnimInterpolator* interpolator, RwInt32 typeID);
// Called when the time passes the end: it has wrapped by then, and the function may set it anew.
void RtAnimInterpolatorSetAnimLoopCallBack(RtAnimInterpolator* interpolator, RtAnimCallBack callback, void* data);
// False without an animation.
bool RtAnimInterpolatorSetCurrentTime(RtAnimInterpolator* interpolator, RwReal time);
bool RtAnimInterpolatorAddAnimTime(RtAnimInterpolator* interpolator, RwReal seconds);
bool RtAnimInterpolatorSubAnimTime(RtAnimInterpolator* interpolator, RwReal seconds);

// The pose with its animation and time; loop callbacks stay with their interpolators. False when it doesn't fit.
bool RtAnimInterpolatorCopy(RtAnimInterpolator* out, const RtAnimInterpolator* in);
// The result takes the scheme of the inputs. False when their frames differ in size or don't fit.
bool RtAnimInterpolatorBlend(RtAnimInterpolator* out, RtAnimInterpolator* in1, RtAnimInterpolator* in2, RwReal alpha);
void RtAnimKeyFrameApply(const RtAnimInterpolator* interpolator, void* result, RwInt32 node);
