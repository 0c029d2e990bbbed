// Key frames of bones that grow and shrink as well as turn and move.
#pragma once

#include "platform/rw/anim/RpHAnim.h"

inline constexpr RwInt32 kHAnimFullScheme = 0x44A07195;

// Both begin as those of the standard scheme do.
struct HAnimFullKeyFrame {
    RwUInt32 prevFrame;
    RwReal time;
    RtQuat q;
    RwV3d pos, scale;
};
struct HAnimFullInterpFrame {
    RwUInt32 keyFrame1, keyFrame2;
    RtQuat q;
    RwV3d pos, scale;
};
static_assert(sizeof(HAnimFullKeyFrame) == 48 && sizeof(HAnimFullInterpFrame) == kRpHAnimLargestInterpFrame);

bool HAnimFullKeyFrameRegister();  // before the compressed and the streamed schemes, which build on it

void HAnimFullKeyFrameToMatrix(void* matrix, const void* interpFrame);
// Both may leave the second input with the negative of its quaternion, which turns alike.
void HAnimFullKeyFrameBlend(void* out, void* in1, void* in2, RwReal alpha);
void HAnimFullKeyFrameInterpolate(void* out, void* key1, void* key2, RwReal time, void* customData);
void HAnimFullKeyFrameAdd(void* out, const void* in1, const void* in2);
void HAnimFullKeyFrameMulRecip(void* frame, const void* start);
