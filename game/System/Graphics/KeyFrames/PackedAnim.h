// The smallest form of a skeletal animation: for each node a stream of records that hold only what has changed.
//
// The engine sees two frames for each node. The first, at time 0, has the node's least translation and says where its
// stream begins; the second, at the animation's end, has the range of its translation. Behind all these lie the
// streams, node by node, filled up to whole frames. Each pose is found by walking from the first record, so it suits
// short animations only.
#pragma once

#include "platform/rw/anim/RpHAnim.h"

class ChunkIo;

inline constexpr RwInt32 kCompAnimPackedScheme = 0x1105;

struct StCompAnim_Std_V2_KeyFrame {
    static constexpr RwUInt32 kFirstAxisBit = 1u << 29;  // x varies; the next two bits say so of y and z
    RwUInt32 GetStreamOffset() const { return KeyData & (kFirstAxisBit - 1); }  // bytes from this frame
    bool Varies(int axis) const { return KeyData & kFirstAxisBit << axis; }

    RwUInt32 KeyData;  // in a node's second frame: the link to its first
    RwReal time;
    RwV3d xyz;
};
static_assert(sizeof(StCompAnim_Std_V2_KeyFrame) == 20);

// The custom data. Every other stream ends where the next one begins.
struct StCompAnimData_V2 {
    RwUInt32 lastStreamWords;
};

// A node as its records have left it. A record is the header, then the translation's varying axes, then the rotation.
struct PackedKey {
    static constexpr RwUInt16 kHasTranslation = 0x8000, kHasRotation = 0x4000, kNegativeW = 0x2000;
    static constexpr RwUInt16 kLastTime = 0x1FFF;  // the header's other bits count the duration in so many steps

    RwUInt16 header = 0;
    RwUInt16 translation[3] = {};                     // fractions of the range
    RwUInt16 rotation[3] = {0x7FFF, 0x7FFF, 0x7FFF};  // x, y and z of the quaternion, from -1 to 1
};

void DeCompressKey_Std_V2(RpHAnimKeyFrame& out, const PackedKey& key, const StCompAnim_Std_V2_KeyFrame& base,
                          const StCompAnim_Std_V2_KeyFrame& range);
void KeyFrameInterpolate_V2_Std(void* out, void* baseFrame, void* rangeFrame, RwReal time, void* customData);
void DescribePackedKeys(ChunkIo& io, RtAnimAnimation& animation);

// Due when all bytes of the frames are in place: hides the streams from the engine. False when one of them lies
// outside, is empty, ends within a record or goes back in time.
bool FinishPackedAnim(RtAnimAnimation& animation);
