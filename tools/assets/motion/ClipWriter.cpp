/*
 * Turns lists of keys, one for each node, into an engine animation and streams it to bytes. Each
 * list is thinned first, which settles how many frames to create. The frames are then filled and
 * chained backwards, each to the one before it on the same node. Neither the outer list nor a
 * node's list may be empty, since first and last keys are read without a check.
 */
#include "tools/assets/motion/ClipWriter.h"

#include "platform/rw/anim/RpHAnim.h"
#include "platform/rw/math/RwV3d.h"
#include "tools/assets/EngineObject.h"

namespace assets {

ClipKey KeyOf(float seconds, const RwMatrix& node) {
    ClipKey key{seconds, {}, node.pos};
    RtQuatConvertFromMatrix(&key.rotation, &node);
    return key;
}

static bool LiesBetween(const ClipKey& key, const ClipKey& before, const ClipKey& after) {
    constexpr float kMetres = 0.0005f, kSineOfHalfAngle = 0.001f;
    const float share = (key.seconds - before.seconds) / (after.seconds - before.seconds);
    const RwV3d position = before.position + (after.position - before.position) * share;
    const RtQuat rotation = RtQuatSlerp(before.rotation, after.rotation, share);
    // The turn that leads from the interpolated rotation to the real one. The length of its
    // imaginary part is the sine of half the angle, so the limit of 0.001 allows about 0.11
    // degrees, whichever sign the quaternions have.
    const RtQuat difference = RtQuatMultiply({-rotation.imag, rotation.real}, key.rotation);
    return RwV3dLength(position - key.position) < kMetres && RwV3dLength(difference.imag) < kSineOfHalfAngle;
}

// Near half a turn the shorter way from one key to the next is a matter of rounding.
static bool IsWithinQuarterTurn(const RtQuat& a, const RtQuat& b) {
    // The dot product is the cosine of half the turn, and 0.7 stands for about 91 degrees. A
    // quaternion and its negative are the same rotation, hence the absolute value.
    return std::fabs(RwV3dDotProduct(a.imag, b.imag) + a.real * b.real) > 0.7f;
}

static std::vector<ClipKey> ThinOut(const std::vector<ClipKey>& keys) {
    std::vector<ClipKey> kept{keys.front()};
    size_t from = 0;
    // Stretches the span from the last kept key as far as all keys inside it can be interpolated,
    // then keeps the key before the one that failed. With x at 0, 1, 2, 0 metres in even steps,
    // the span to the third key holds and the span to the fourth doesn't, so the third is kept.
    for (size_t to = 2; to < keys.size(); ++to) {
        bool reaches = IsWithinQuarterTurn(keys[from].rotation, keys[to].rotation);
        for (size_t i = from + 1; reaches && i < to; ++i) reaches = LiesBetween(keys[i], keys[from], keys[to]);
        if (!reaches) kept.push_back(keys[from = to - 1]);
    }
    // The last key is kept without a test; a list of one key therefore yields it twice.
    kept.push_back(keys.back());
    return kept;
}

std::vector<uint8_t> WriteClip(const std::vector<std::vector<ClipKey>>& nodes) {
    std::vector<std::vector<ClipKey>> thin;
    size_t numKeys = 0;
    for (const std::vector<ClipKey>& keys : nodes) numKeys += thin.emplace_back(ThinOut(keys)).size();
    const auto numNodes = static_cast<RwInt32>(nodes.size());
    // The duration comes from the first node, so all lists must end at the same time.
    RtAnimAnimation* clip = RtAnimAnimationCreate(kRpHAnimStandardScheme, static_cast<RwInt32>(numKeys), numNodes, 0,
                                                  nodes.front().back().seconds);
    RwInt32 next = numNodes;  // the first keys of all nodes lie in front
    for (RwInt32 node = 0; node < numNodes; ++node) {
        RwInt32 previous = -1;
        for (const ClipKey& key : thin[node]) {
            // Two nodes with 3 and 2 keys get the frames 0, 2, 3 and 1, 4; a node's first key has
            // -1 as its previous frame.
            const RwInt32 frame = previous < 0 ? node : next++;
            *static_cast<RpHAnimKeyFrame*>(RtAnimAnimationGetKeyFrame(clip, frame)) = {0, key.seconds, key.rotation,
                                                                                       key.position};
            RtAnimAnimationSetPreviousFrame(clip, frame, previous);
            previous = frame;
        }
    }
    std::vector<uint8_t> bytes =
        WriteObject([&](RwStream* stream) { return RtAnimAnimationStreamWrite(clip, stream); });
    RtAnimAnimationDestroy(clip);
    return bytes;
}

}  // namespace assets
