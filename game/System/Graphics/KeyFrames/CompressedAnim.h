// Skeletal animations in less room. They play like any other: the engine finds their schemes by the id in the file.
//
// "Fixed" keys keep translations and scales as fractions of a range that the whole animation shares; "plain" ones only
// shorten the rotation. For the fourth kind see PackedAnim.h, for how they are made AnimCompressor.h.
#pragma once

#include "game/System/Graphics/KeyFrames/HAnimFullKeyFrame.h"

inline constexpr RwInt32 kCompAnimFixedStandardScheme = 0x1103, kCompAnimFixedFullScheme = 0x1104,
                         kCompAnimPlainStandardScheme = 0x1106;

inline constexpr RwReal kCompAnimWholeRange = 65535;  // a fraction that stands for all of its range

struct StCompAnim_Std_F_KeyFrame : RtAnimKeyFrameHeader {
    // The quaternion is x, y, z and w in 12 bits each, from the top of the first word to the bottom of the second.
    static constexpr int kQuatBits = 12, kQuatZero = 2048, kQuatOne = 2047;
    RwUInt32 Quart_P_32;
    RwUInt16 Quart_P_16;
    RwUInt16 Trans_X, Trans_Y, Trans_Z;
};
struct StCompAnim_Full_F_KeyFrame : RtAnimKeyFrameHeader {
    static constexpr RwReal kQuatOne = 16383;
    RwInt16 Quart_I_X, Quart_I_Y, Quart_I_Z, Quart_R;
    RwUInt16 Trans_X, Trans_Y, Trans_Z, Scale_X, Scale_Y, Scale_Z;
};
struct StCompAnim_Std_P_KeyFrame : RtAnimKeyFrameHeader {
    static constexpr RwReal kQuatOne = 32767;
    RwInt16 Quart_X, Quart_Y, Quart_Z, Quart_W;
    RwReal Trans_X, Trans_Y, Trans_Z;
};
static_assert(sizeof(StCompAnim_Std_F_KeyFrame) == 20 && sizeof(StCompAnim_Full_F_KeyFrame) == 28 &&
              sizeof(StCompAnim_Std_P_KeyFrame) == 28);

// The custom data: where each range begins, and how long it is.
struct StCompAnimData_std_f {
    RwV3d Tbase, TScale;
};
struct StCompAnimData_full_f {
    RwV3d Tbase, TScale, Sbase, SScale;
};

bool CompressedAnimRegister();  // all four; that with a scale only when the scheme that it shortens is there

inline RwV3d CompAnimExpand(RwUInt16 x, RwUInt16 y, RwUInt16 z, const RwV3d& base, const RwV3d& range) {
    constexpr RwReal kStep = 1 / kCompAnimWholeRange;
    return {base.x + x * kStep * range.x, base.y + y * kStep * range.y, base.z + z * kStep * range.z};
}

// The results have no link.
void DeCompressKey_Std_F(const StCompAnim_Std_F_KeyFrame& key, RpHAnimKeyFrame& out, const StCompAnimData_std_f& data);
void DeCompressKey_Full_F(const StCompAnim_Full_F_KeyFrame& key, HAnimFullKeyFrame& out,
                          const StCompAnimData_full_f& data);
void DeCompressKey_Std_P(const StCompAnim_Std_P_KeyFrame& key, RpHAnimKeyFrame& out);
