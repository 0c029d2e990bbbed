/*
 * Rewrites skeletal animations in forms with shorter keys. CompressedAnimConvert offers an
 * animation to three packers in turn and keeps the first result; a packer answers null when the
 * animation doesn't suit its form. Two of them go key for key through ShortenKeys and store
 * translations as 16-bit fractions of a range kept in the custom data. Compress_Std_V2 instead
 * regroups the keys by node and writes only what changes from key to key, as a stream of words
 * behind two frames per node.
 */
#include "game/System/Graphics/KeyFrames/AnimCompressor.h"

#include <algorithm>
#include <cstring>
#include <span>

#include "game/System/Core/DebugChannels.h"
#include "game/System/Graphics/KeyFrames/CompressedAnim.h"
#include "game/System/Graphics/KeyFrames/PackedAnim.h"
#include "game/System/toolkits/math/MathUtils.h"
#include "platform/rw/anim/RtAnimScheme.h"
#include "platform/rw/math/RwBBox.h"
#include "platform/rw/math/RwV3d.h"

namespace {

constexpr RwInt32 kMostNodes = 100, kMostFixedStandardNodes = 95;

// A view into the animation's own storage, so it lasts no longer than that. Key has to be the key
// type of the scheme, which the callers make sure of with IsOfScheme.
template <class Key>
std::span<const Key> KeysOf(const RtAnimAnimation& animation) {
    return {static_cast<const Key*>(RtAnimAnimationGetKeyFrame(&animation, 0)), size_t(animation.numFrames)};
}

// The box that 16-bit fractions are taken of.
struct ValueRange {
    // `value` picks the member to measure, so translations and scales share this code. The box
    // starts from keys[0], so there must be at least one key.
    template <class Key>
    ValueRange(std::span<const Key> keys, RwV3d Key::*value, RwReal leastSize) {
        RwBBox box{keys[0].*value, keys[0].*value};
        for (const Key& key : keys) RwBBoxAddPoint(&box, &(key.*value));
        base = box.inf;
        size = box.sup - box.inf;
        constexpr RwReal kLongest = 500;
        // The diagonal counts, not the longest axis: a spread of 400 by 400 by 0 is about 566 long
        // and is refused. The negated comparison refuses NaN as well.
        isTooLong = !(RwV3dLength(size) <= kLongest);
        // Done after the length test, so that widening can't make a range too long. With a least
        // size of 0 a flat axis stays at 0, which FractionOf handles.
        size = {std::max(size.x, leastSize), std::max(size.y, leastSize), std::max(size.z, leastSize)};
    }

    RwV3d base, size;
    bool isTooLong;
};

// Truncates, so values come back slightly low: 3 in a range of size 4 from 1 gives 32767.5, is
// stored as 32767 and expands to about 2.99997. The clamp catches rounding beyond the ends. A size
// of 0 gives 0, which expands to the base, and avoids the division.
RwUInt16 FractionOf(RwReal value, RwReal base, RwReal size) {
    return size > 0
               ? static_cast<RwUInt16>(std::clamp(TruncToInt((value - base) / size * kCompAnimWholeRange), 0, 0xFFFF))
               : 0;
}

void StoreFractions(const RwV3d& value, const RwV3d& base, const RwV3d& size, RwUInt16& x, RwUInt16& y, RwUInt16& z) {
    x = FractionOf(value.x, base.x, size.x);
    y = FractionOf(value.y, base.y, size.y);
    z = FractionOf(value.z, base.z, size.z);
}

// Normalizing first keeps each part within -1 to 1, so that it fits the bits `one` was chosen for:
// with 2047, a part of 0.5 becomes 1023.
void StoreQuat(const RtQuat& rotation, RwReal one, RwInt16& x, RwInt16& y, RwInt16& z, RwInt16& w) {
    const RtQuat q = RtQuatNormalize(rotation);
    x = static_cast<RwInt16>(TruncToInt(q.imag.x * one));
    y = static_cast<RwInt16>(TruncToInt(q.imag.y * one));
    z = static_cast<RwInt16>(TruncToInt(q.imag.z * one));
    w = static_cast<RwInt16>(TruncToInt(q.real * one));
}

// Stands first in the packers' conditions, because it turns null away before they read from the
// source.
bool IsOfScheme(const RtAnimAnimation* animation, RwInt32 typeID) {
    return animation && animation->interpInfo->typeID == typeID && animation->numNodes > 0;
}

// The packed scheme's custom data is the length of the last stream, which FinishPackedAnim works
// out again on loading, so it takes no room in the file.
size_t BytesOf(const RtAnimAnimation& animation) {
    const bool storesCustomData = animation.interpInfo->typeID != kCompAnimPackedScheme;
    return animation.frames.size() + (storesCustomData ? animation.customData.size() : 0);
}

// The ranges count too, so very short animations don't qualify. Full keys shrink from 48 to 28
// bytes but need 48 for their ranges: 2 keys would take 104 bytes instead of 96, 3 take 132
// instead of 144.
template <class Key, class CustomData>
bool SavesRoom(const RtAnimAnimation& source) {
    return source.numFrames * sizeof(Key) + sizeof(CustomData) < source.frames.size();
}

// Key for key, with the same links and times.
template <class From, class To, class Shorten>
RtAnimAnimation* ShortenKeys(const RtAnimAnimation& source, RwInt32 typeID, Shorten shorten) {
    RtAnimAnimation* result =
        RtAnimAnimationCreate(typeID, source.numFrames, source.numNodes, source.flags, source.duration);
    // When no animation could be created the loop is skipped, and the caller gets null.
    for (RwInt32 frame = 0; result && frame < source.numFrames; ++frame) {
        const From& from = RtAnimKeyFrameAt<From>(source, frame);
        To& to = RtAnimKeyFrameAt<To>(*result, frame);
        // Passed on as the number of a key, which means the same in both although their keys
        // differ in size.
        RtAnimAnimationSetPreviousFrame(result, frame, RtAnimAnimationGetPreviousFrame(&source, frame));
        to.time = from.time;
        shorten(from, to);
    }
    return result;
}

// The keys of each node in the order of time; nothing when the links make no sense.
std::vector<std::vector<RpHAnimKeyFrame>> SplitByNode(RtAnimAnimation source) {
    if (!RtAnimAnimationSortFrames(&source)) return {};
    std::vector<std::vector<RpHAnimKeyFrame>> nodes(source.numNodes);
    for (RwInt32 node = 0; node < source.numNodes; ++node) {
        // nodeStarts has one entry more than there are nodes. Starts of 0, 3 and 5 give node 0 the
        // first three entries of nodeFrames and node 1 the next two.
        for (RwInt32 i = source.nodeStarts[node]; i < source.nodeStarts[node + 1]; ++i) {
            nodes[node].push_back(RtAnimKeyFrameAt<RpHAnimKeyFrame>(source, source.nodeFrames[i]));
        }
    }
    return nodes;
}

// A record is a header, then the varying translation axes if one of them changed, then three
// rotation words if one of those changed. With x and z varying, a key that moves without turning
// takes 3 words. ReadRecord has to take them in the same order.
void WriteRecords(std::span<const RpHAnimKeyFrame> keys, const StCompAnim_Std_V2_KeyFrame& base,
                  const StCompAnim_Std_V2_KeyFrame& range, std::vector<RwUInt16>& words) {
    // Playback also starts from a default PackedKey, so what the first record leaves out is the
    // same on both sides.
    PackedKey last;
    for (const RpHAnimKeyFrame& source : keys) {
        PackedKey key;
        const RtQuat q = RtQuatNormalize(source.q);
        StoreFractions(source.t, base.xyz, range.xyz, key.translation[0], key.translation[1], key.translation[2]);
        // Only x, y and z are stored, as fractions of -1 to 1. DeCompressKey_Std_V2 finds the size
        // of w from the unit length, and its sign from kNegativeW.
        StoreFractions(q.imag, {-1, -1, -1}, {2, 2, 2}, key.rotation[0], key.rotation[1], key.rotation[2]);
        const int time = range.time > 0 ? TruncToInt(source.time / range.time * key.kLastTime) : 0;
        // The clamp keeps the time out of the header bits that hold the flags.
        key.header = static_cast<RwUInt16>(std::clamp<int>(time, 0, key.kLastTime));
        if (q.real < 0) key.header |= key.kNegativeW;
        for (int axis = 0; axis < 3; ++axis) {
            // Compares the stored fractions, not the source's numbers, so a change too small to
            // show in them costs no words.
            if (base.Varies(axis) && key.translation[axis] != last.translation[axis]) key.header |= key.kHasTranslation;
            if (key.rotation[axis] != last.rotation[axis]) key.header |= key.kHasRotation;
        }
        words.push_back(key.header);
        for (int axis = 0; axis < 3 && key.header & key.kHasTranslation; ++axis) {
            if (base.Varies(axis)) words.push_back(key.translation[axis]);
        }
        if (key.header & key.kHasRotation) words.insert(words.end(), key.rotation, key.rotation + 3);
        last = key;
    }
}

}  // namespace

RtAnimAnimation* Compress_Std_V2(const RtAnimAnimation* source) {
    using Frame = StCompAnim_Std_V2_KeyFrame;
    constexpr RwReal kLongestSeconds = 10, kLeastMovement = 0.0001f;
    if (!IsOfScheme(source, kRpHAnimStandardScheme) || source->numNodes > kMostNodes ||
        source->duration > kLongestSeconds || source->numFrames < 3 * source->numNodes) {
        return nullptr;
    }
    const auto nodes = SplitByNode(*source);
    if (nodes.empty()) return nullptr;
    std::vector<Frame> frames(2 * nodes.size());
    std::vector<RwUInt16> words;
    for (size_t node = 0; node < nodes.size(); ++node) {
        const ValueRange moves(std::span(nodes[node]), &RpHAnimKeyFrame::t, 0);
        if (moves.isTooLong) return nullptr;
        // Bytes from this node's base frame to its stream: the frames from it on, plus the words
        // of the nodes before. It must be taken before WriteRecords adds this node's own.
        const size_t offset = (frames.size() - node) * sizeof(Frame) + words.size() * sizeof(RwUInt16);
        // One bit per axis, x lowest: movement along x and z gives 5. Axes that hardly move are
        // left out of the records.
        const RwUInt32 axes = (moves.size.x > kLeastMovement) | (moves.size.y > kLeastMovement) << 1 |
                              (moves.size.z > kLeastMovement) << 2;
        frames[node] = {static_cast<RwUInt32>(offset) | axes * Frame::kFirstAxisBit, 0, moves.base};
        // The range frame carries the duration as its time, so the engine sees two keys per node,
        // at 0 and at the end, and hands both to the interpolation.
        frames[nodes.size() + node] = {0, source->duration, moves.size};
        WriteRecords(nodes[node], frames[node], frames[nodes.size() + node], words);
    }
    const size_t streamBytes = words.size() * sizeof(RwUInt16);
    // The engine makes room in whole frames, so the stream is rounded up: one that is two bytes
    // longer than a frame takes two.
    const auto room = static_cast<RwInt32>(frames.size() + (streamBytes + sizeof(Frame) - 1) / sizeof(Frame));
    RtAnimAnimation* result =
        RtAnimAnimationCreate(kCompAnimPackedScheme, room, source->numNodes, source->flags, source->duration);
    if (!result) return nullptr;
    std::memcpy(result->frames.data(), frames.data(), frames.size() * sizeof(Frame));
    std::memcpy(result->frames.data() + frames.size() * sizeof(Frame), words.data(), streamBytes);
    // Needs the frames and streams in place. It cuts the number of frames from the room to two per
    // node, links them and measures the last stream.
    FinishPackedAnim(*result);
    return result;
}

RtAnimAnimation* Compress_Std_F(const RtAnimAnimation* source) {
    using Key = StCompAnim_Std_F_KeyFrame;
    if (!IsOfScheme(source, kRpHAnimStandardScheme) || source->numNodes > kMostFixedStandardNodes ||
        !SavesRoom<Key, StCompAnimData_std_f>(*source)) {
        return nullptr;
    }
    const ValueRange moves(KeysOf<RpHAnimKeyFrame>(*source), &RpHAnimKeyFrame::t, 1);
    if (moves.isTooLong) return nullptr;
    RtAnimAnimation* result =
        ShortenKeys<RpHAnimKeyFrame, Key>(*source, kCompAnimFixedStandardScheme, [&](const auto& from, Key& to) {
            RwInt16 parts[4];
            StoreQuat(from.q, Key::kQuatOne, parts[0], parts[1], parts[2], parts[3]);
            uint64_t bits = 0;
            // Adding 2048 turns -2047 to 2047 into 1 to 4095, which fits 12 bits without a sign.
            // No rotation (0, 0, 0, 1) becomes 0x800800800FFF, split into 0x80080080 and 0x0FFF.
            for (const RwInt16 part : parts) bits = bits << Key::kQuatBits | (part + Key::kQuatZero);
            to.Quart_P_32 = static_cast<RwUInt32>(bits >> 16);
            to.Quart_P_16 = static_cast<RwUInt16>(bits);
            StoreFractions(from.t, moves.base, moves.size, to.Trans_X, to.Trans_Y, to.Trans_Z);
        });
    // Decoding needs the very base and size that the fractions were taken with.
    if (result) RtAnimCustomData<StCompAnimData_std_f>(*result) = {moves.base, moves.size};
    return result;
}

RtAnimAnimation* Compress_Full_F(const RtAnimAnimation* source) {
    using Key = StCompAnim_Full_F_KeyFrame;
    if (!IsOfScheme(source, kHAnimFullScheme) || source->numNodes > kMostNodes ||
        !SavesRoom<Key, StCompAnimData_full_f>(*source)) {
        return nullptr;
    }
    const auto keys = KeysOf<HAnimFullKeyFrame>(*source);
    // Translations and scales have ranges of their own, and either one can rule the animation out.
    const ValueRange moves(keys, &HAnimFullKeyFrame::pos, 1), scales(keys, &HAnimFullKeyFrame::scale, 1);
    if (moves.isTooLong || scales.isTooLong) return nullptr;
    RtAnimAnimation* result =
        ShortenKeys<HAnimFullKeyFrame, Key>(*source, kCompAnimFixedFullScheme, [&](const auto& from, Key& to) {
            StoreQuat(from.q, Key::kQuatOne, to.Quart_I_X, to.Quart_I_Y, to.Quart_I_Z, to.Quart_R);
            StoreFractions(from.pos, moves.base, moves.size, to.Trans_X, to.Trans_Y, to.Trans_Z);
            StoreFractions(from.scale, scales.base, scales.size, to.Scale_X, to.Scale_Y, to.Scale_Z);
        });
    if (result) RtAnimCustomData<StCompAnimData_full_f>(*result) = {moves.base, moves.size, scales.base, scales.size};
    return result;
}

// Has no limit on nodes or spread, because translations are copied whole; only the rotation loses
// precision. CompressedAnimConvert doesn't try it.
RtAnimAnimation* PackStreamAnim(const RtAnimAnimation* source) {
    using Key = StCompAnim_Std_P_KeyFrame;
    if (!IsOfScheme(source, kRpHAnimStandardScheme)) return nullptr;
    return ShortenKeys<RpHAnimKeyFrame, Key>(*source, kCompAnimPlainStandardScheme, [](const auto& from, Key& to) {
        StoreQuat(from.q, Key::kQuatOne, to.Quart_X, to.Quart_Y, to.Quart_Z, to.Quart_W);
        to.Trans_X = from.t.x;
        to.Trans_Y = from.t.y;
        to.Trans_Z = from.t.z;
    });
}

// The order decides: a standard animation gets the fixed form only if the packed one refuses it.
// On success the argument is gone, so callers must go on with the returned pointer. Null comes
// back as null.
RtAnimAnimation* CompressedAnimConvert(RtAnimAnimation* animation) {
    for (const auto compress : {Compress_Std_V2, Compress_Std_F, Compress_Full_F}) {
        RtAnimAnimation* compressed = compress(animation);
        if (!compressed) continue;
        // Before the source is destroyed, since its size and number of frames are read.
        AddLog(animation, compressed);
        RtAnimAnimationDestroy(animation);
        return compressed;
    }
    return animation;
}

void AddLog(const RtAnimAnimation* source, const RtAnimAnimation* compressed) {
    static struct {
        RwInt32 typeID;
        const char* name;
        int count = 0, frames = 0;
    } kinds[] = {{kCompAnimPackedScheme, "V2 Standard"},
                 {kCompAnimFixedStandardScheme, "Fixed Standard"},
                 {kCompAnimFixedFullScheme, "Fixed Full"}};
    static int count = 0, bytesIn = 0, bytesOut = 0;
    ++count;
    bytesIn += static_cast<int>(source->frames.size());
    bytesOut += static_cast<int>(BytesOf(*compressed));
    DBG_SECTION(DCS_ANIMATION, "Compressed %d animations", count);
    DBG_SECTION(DCS_ANIMATION, "Bytes %d into %d", bytesIn, bytesOut);
    DBG_SECTION(DCS_ANIMATION, "Saved %dk", (bytesIn - bytesOut) / 1024);
    for (auto& kind : kinds) {
        if (kind.typeID == compressed->interpInfo->typeID) {
            ++kind.count;
            kind.frames += source->numFrames;
        }
        if (kind.count > 0) DBG_SECTION(DCS_ANIMATION, "%d(%d) %s ", kind.count, kind.frames, kind.name);
    }
    // The share saved, not the share left: 1000 bytes into 250 shows 75.00.
    DBG_SECTION(DCS_ANIMATION, "Ratio %0.2f percent.", 100 * (1 - static_cast<double>(bytesOut) / bytesIn));
}
