// Colours that change over time: the key frames of animated materials.
#pragma once

#include "platform/rw/anim/RtAnim.h"

inline constexpr RwInt32 kBravelT1KeyFrameScheme = 0xA02;

struct BravelT1KeyFrame : RtAnimKeyFrameHeader {
    RwRGBAReal color;
};
struct BravelT1InterpFrame {
    RwUInt32 keyframe1, keyframe2;  // room that all interpolated frames have in front
    RwRGBAReal color;
};
static_assert(sizeof(BravelT1KeyFrame) == 24 && sizeof(BravelT1InterpFrame) == 24);

bool BravelT1KeyFrameRegisterInterpolationScheme();  // once is enough, more does no harm
