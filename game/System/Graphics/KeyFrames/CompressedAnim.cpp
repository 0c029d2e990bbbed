/*
 * Plays and stores the fixed and plain key forms, and registers all compressed schemes with the
 * engine. The interpolation callbacks expand two short keys into ordinary ones and pass them to
 * the interpolation of the scheme they stand for, so the poses that come out are ordinary too. The
 * describing functions set the layout in the file, one code path serving both reading and writing.
 * Fixed keys can be expanded only with the ranges in their animation's custom data.
 */
#include "game/System/Graphics/KeyFrames/CompressedAnim.h"

#include "game/System/Graphics/KeyFrames/PackedAnim.h"
#include "platform/rw/anim/RtAnimScheme.h"
#include "platform/rw/math/RwV3d.h"

// Undoes StoreQuat, given the same `one`: 1023 with 2047 gives about 0.4998. The result isn't
// normalized again, so it may be a little shorter than 1.
static RtQuat ExpandQuat(int x, int y, int z, int w, RwReal one) {
    const RwReal step = 1 / one;
    return {RwV3d{RwReal(x), RwReal(y), RwReal(z)} * step, RwReal(w) * step};
}

void DeCompressKey_Std_F(const StCompAnim_Std_F_KeyFrame& key, RpHAnimKeyFrame& out, const StCompAnimData_std_f& data) {
    const uint64_t bits = uint64_t{key.Quart_P_32} << 16 | key.Quart_P_16;
    // Fields count from the bottom in steps of 12 bits, so w is 0 and x is 3. In 0x800800800FFF
    // field 0 is 4095 - 2048 = 2047, a w of 1, and field 3 is 2048 - 2048 = 0.
    const auto field = [&](int fromBottom) {
        return static_cast<int>(bits >> fromBottom * key.kQuatBits & ((1 << key.kQuatBits) - 1)) - key.kQuatZero;
    };
    out = {0, key.time, ExpandQuat(field(3), field(2), field(1), field(0), key.kQuatOne),
           CompAnimExpand(key.Trans_X, key.Trans_Y, key.Trans_Z, data.Tbase, data.TScale)};
}

void DeCompressKey_Full_F(const StCompAnim_Full_F_KeyFrame& key, HAnimFullKeyFrame& out,
                          const StCompAnimData_full_f& data) {
    out = {0, key.time, ExpandQuat(key.Quart_I_X, key.Quart_I_Y, key.Quart_I_Z, key.Quart_R, key.kQuatOne),
           CompAnimExpand(key.Trans_X, key.Trans_Y, key.Trans_Z, data.Tbase, data.TScale),
           CompAnimExpand(key.Scale_X, key.Scale_Y, key.Scale_Z, data.Sbase, data.SScale)};
}

void DeCompressKey_Std_P(const StCompAnim_Std_P_KeyFrame& key, RpHAnimKeyFrame& out) {
    out = {0,
           key.time,
           ExpandQuat(key.Quart_X, key.Quart_Y, key.Quart_Z, key.Quart_W, key.kQuatOne),
           {key.Trans_X, key.Trans_Y, key.Trans_Z}};
}

namespace {

// `data` must be the custom data of the animation that both keys belong to, or the translations
// are expanded over a wrong range.
void KeyFrameInterpolate_F_Std(void* out, void* in1, void* in2, RwReal time, void* data) {
    RpHAnimKeyFrame key1, key2;
    DeCompressKey_Std_F(*static_cast<StCompAnim_Std_F_KeyFrame*>(in1), key1, *static_cast<StCompAnimData_std_f*>(data));
    DeCompressKey_Std_F(*static_cast<StCompAnim_Std_F_KeyFrame*>(in2), key2, *static_cast<StCompAnimData_std_f*>(data));
    RpHAnimKeyFrameInterpolate(out, &key1, &key2, time, nullptr);
}

// The keys are expanded into locals, so when HAnimFullKeyFrameInterpolate negates the second
// quaternion, the stored key stays as it was.
void KeyFrameInterpolate_F_Full(void* out, void* in1, void* in2, RwReal time, void* data) {
    HAnimFullKeyFrame key1, key2;
    DeCompressKey_Full_F(*static_cast<StCompAnim_Full_F_KeyFrame*>(in1), key1,
                         *static_cast<StCompAnimData_full_f*>(data));
    DeCompressKey_Full_F(*static_cast<StCompAnim_Full_F_KeyFrame*>(in2), key2,
                         *static_cast<StCompAnimData_full_f*>(data));
    HAnimFullKeyFrameInterpolate(out, &key1, &key2, time, nullptr);
}

// Translations are whole here, so there is no range to look up; the scheme is registered with no
// custom data.
void KeyFrameInterpolate_P_Std(void* out, void* in1, void* in2, RwReal time, void*) {
    RpHAnimKeyFrame key1, key2;
    DeCompressKey_Std_P(*static_cast<StCompAnim_Std_P_KeyFrame*>(in1), key1);
    DeCompressKey_Std_P(*static_cast<StCompAnim_Std_P_KeyFrame*>(in2), key2);
    RpHAnimKeyFrameInterpolate(out, &key1, &key2, time, nullptr);
}

// Links lie in the file as in memory. The engine refuses those that don't lead to a key.
void DescribeKeyHeader(ChunkIo& io, RtAnimAnimation& animation, RwInt32 frame) {
    auto& header = RtAnimKeyFrameAt<RtAnimKeyFrameHeader>(animation, frame);
    io.Value(header.prevFrame);
    io.Value(header.time);
    // The first key of each node has no key before it, so whatever the file holds there is
    // replaced by 0.
    if (io.IsReading() && frame < animation.numNodes) header.prevFrame = 0;
}

// The ranges, then the links and times of all keys, then their numbers.
void DescribeFixedKeys(ChunkIo& io, RtAnimAnimation& animation) {
    // Both kinds of custom data consist of nothing but vectors, so they can be walked as an array:
    // two for the standard form, four for the one with a scale.
    RwV3d* ranges = &RtAnimCustomData<RwV3d>(animation);
    for (size_t i = 0; i < animation.customData.size() / sizeof(RwV3d); ++i) io.Value(ranges[i]);
    for (RwInt32 frame = 0; frame < animation.numFrames; ++frame) DescribeKeyHeader(io, animation, frame);
    // What follows the link and the time: 20 - 8 = 12 bytes for a standard key, 28 - 8 = 20 for a
    // full one.
    const RwUInt32 size = animation.interpInfo->animKeyFrameSize - sizeof(RtAnimKeyFrameHeader);
    for (RwInt32 frame = 0; frame < animation.numFrames; ++frame) {
        // Adding 1 to the header's address steps over the header to the numbers behind it.
        io.Bytes(&RtAnimKeyFrameAt<RtAnimKeyFrameHeader>(animation, frame) + 1, size);
    }
}

// Here each key is stored in one piece, header and numbers together, unlike the fixed keys.
void DescribePlainKeys(ChunkIo& io, RtAnimAnimation& animation) {
    for (RwInt32 frame = 0; frame < animation.numFrames; ++frame) {
        auto& key = RtAnimKeyFrameAt<StCompAnim_Std_P_KeyFrame>(animation, frame);
        DescribeKeyHeader(io, animation, frame);
        for (RwInt16* part : {&key.Quart_X, &key.Quart_Y, &key.Quart_Z, &key.Quart_W}) io.Value(*part);
        for (RwReal* part : {&key.Trans_X, &key.Trans_Y, &key.Trans_Z}) io.Value(*part);
    }
}

// Its poses are those of the scheme that it shortens.
template <class Key, auto Describe>
bool RegisterShortened(RwInt32 typeID, const RtAnimInterpolatorInfo& source,
                       RtAnimKeyFrameInterpolateCallBack interpolate, RwInt32 customDataSize) {
    // Starts as a copy of the source scheme, so whatever isn't replaced below, such as the
    // callbacks that apply and blend poses, goes on working on the same interpolated frames.
    RtAnimInterpolatorInfo scheme = RtAnimSchemeWithFormat<Describe>(source);
    scheme.typeID = typeID;
    scheme.animKeyFrameSize = sizeof(Key);
    scheme.keyFrameInterpolateCB = interpolate;
    scheme.keyFrameMulRecipCB = nullptr;
    scheme.customDataSize = customDataSize;
    return RtAnimRegisterSchemeOnce(scheme);
}

}  // namespace

bool CompressedAnimRegister() {
    // Looked up at the time of the call, so HAnimFullKeyFrameRegister has to run earlier. Without
    // that scheme the fixed full form is left out, and this doesn't count as a failure; a
    // registration that fails does, and stops those after it.
    const RtAnimInterpolatorInfo* full = RtAnimGetInterpolatorInfo(kHAnimFullScheme);
    return RegisterShortened<StCompAnim_Std_F_KeyFrame, DescribeFixedKeys>(
               kCompAnimFixedStandardScheme, kRpHAnimScheme, KeyFrameInterpolate_F_Std, sizeof(StCompAnimData_std_f)) &&
           RegisterShortened<StCompAnim_Std_V2_KeyFrame, DescribePackedKeys>(
               kCompAnimPackedScheme, kRpHAnimScheme, KeyFrameInterpolate_V2_Std, sizeof(StCompAnimData_V2)) &&
           RegisterShortened<StCompAnim_Std_P_KeyFrame, DescribePlainKeys>(kCompAnimPlainStandardScheme, kRpHAnimScheme,
                                                                           KeyFrameInterpolate_P_Std, 0) &&
           (!full || RegisterShortened<StCompAnim_Full_F_KeyFrame, DescribeFixedKeys>(
                         kCompAnimFixedFullScheme, *full, KeyFrameInterpolate_F_Full, sizeof(StCompAnimData_full_f)));
}
