// How long and how bright a trail is over time: key frames of one node.
#pragma once

#include "platform/rw/anim/RtAnim.h"

inline constexpr RwInt32 kBravelTrailKeyFrameScheme = 0xA0B;

struct BravelTrailKeyFrame : RtAnimKeyFrameHeader {
    RwReal length = 0, intensity = 0;
};
struct BravelTrailInterpFrame {
    RwUInt32 keyframe1, keyframe2;  // room that all interpolated frames have in front
    RwReal length, intensity;
};
static_assert(sizeof(BravelTrailKeyFrame) == 16 && sizeof(BravelTrailInterpFrame) == 16);

// What they are applied to.
struct BravelTrailValues {
    RwReal intensity = 0, length = 0;
};

bool BravelTrailKeyFrameRegisterInterpolationScheme();  // once is enough, more does no harm
inline bool BravelTrailEffectPluginAttach() { return BravelTrailKeyFrameRegisterInterpolationScheme(); }
