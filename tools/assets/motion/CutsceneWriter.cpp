/*
 * Splits a cutscene's animations into small clips and one common file of key frames. AddClip gives
 * each node the next track number, stores all its keys as blocks and returns a clip with the first
 * and last of them, plus a reference to the tracks. Write then sorts the blocks of all clips by
 * time. Numbers run on from call to call, so Write and GetTrackDataSize belong after the last
 * AddClip.
 */
#include "tools/assets/motion/CutsceneWriter.h"

#include <algorithm>
#include <bit>

#include "libs/Quorve/Graphics/CutsceneFormat.h"
#include "platform/rw/anim/RpHAnim.h"
#include "tools/assets/Bytes.h"
#include "tools/assets/EngineObject.h"

namespace assets {

// The scheme of streamed clips belongs to the game; here is just enough of it to write one.
static std::vector<uint8_t> WriteStreamedClip(RtAnimAnimation clip, const StStreamKeyExtraData& reference) {
    // A changed copy of the standard scheme. The clip points to it, so it has to live until
    // WriteObject is done.
    RtAnimInterpolatorInfo scheme = kRpHAnimScheme;
    scheme.typeID = kStreamAnimStandardScheme;
    scheme.keyFrameStreamWriteCB = [](const RtAnimAnimation* animation, RwStream* stream) {
        // The reference travels in the clip's custom data, because this callback captures nothing.
        // It goes in front of the keys, which the standard callback writes.
        RwStreamWrite(stream, animation->customData.data(), static_cast<RwUInt32>(animation->customData.size()));
        return kRpHAnimScheme.keyFrameStreamWriteCB(animation, stream);
    };
    clip.interpInfo = &scheme;
    clip.customData = Bytes().Raw(&reference, sizeof reference).Take();
    return WriteObject([&](RwStream* stream) { return RtAnimAnimationStreamWrite(&clip, stream); });
}

std::vector<uint8_t> CutsceneWriter::AddClip(const std::vector<std::vector<ClipKey>>& nodes) {
    const auto numNodes = static_cast<RwInt32>(nodes.size());
    // Takes the track count before the loop raises it, as the clip's first track: after a clip of
    // 3 nodes, the next one starts at track 3.
    StStreamKeyExtraData reference{"", kRpHAnimStandardScheme, 0, m_numClips++, m_numTracks, numNodes};
    // At most one character less than the field holds, so the name stays zero-ended; a longer id
    // is cut.
    m_id.copy(reference.IGCName, sizeof reference.IGCName - 1);
    RtAnimAnimation* clip =
        RtAnimAnimationCreate(kRpHAnimStandardScheme, 2 * numNodes, numNodes, 0, nodes.front().back().seconds);
    const auto setKey = [clip](RwInt32 frame, const ClipKey& key) {
        *static_cast<RpHAnimKeyFrame*>(RtAnimAnimationGetKeyFrame(clip, frame)) = {0, key.seconds, key.rotation,
                                                                                   key.position};
    };
    for (RwInt32 node = 0; node < numNodes; ++node, ++m_numTracks) {
        setKey(node, nodes[node].front());
        // First keys fill the front half and last keys the back half. With 3 nodes, node 1 has the
        // frames 1 and 4, and 4 points back to 1.
        setKey(numNodes + node, nodes[node].back());
        RtAnimAnimationSetPreviousFrame(clip, numNodes + node, node);
        for (const ClipKey& key : nodes[node]) m_blocks.push_back({m_numTracks, key});
    }
    std::vector<uint8_t> bytes = WriteStreamedClip(*clip, reference);
    RtAnimAnimationDestroy(clip);
    return bytes;
}

int CutsceneWriter::GetTrackDataSize() const { return m_numTracks * static_cast<int>(sizeof(RpHAnimKeyFrame)); }

std::vector<uint8_t> CutsceneWriter::Write() const {
    std::vector<Block> blocks = m_blocks;  // by track so far
    // The sort must be stable: two keys of one track at the same time make a cut, and swapping
    // them would reverse it.
    std::ranges::stable_sort(blocks, {}, [](const Block& block) { return block.key.seconds; });
    Bytes bytes;
    for (const auto& [track, key] : blocks) {
        const RwV3d &axis = key.rotation.imag, &place = key.position;
        const float values[] = {key.seconds, axis.x, axis.y, axis.z, key.rotation.real, place.x, place.y, place.z};
        // Each block has 4 bytes of head and 8 floats, so the size says 32. The track number must
        // fit 16 bits.
        bytes.U16BE(static_cast<uint16_t>(track)).U16BE(sizeof values);
        for (const float value : values) bytes.U32BE(std::bit_cast<uint32_t>(value));
    }
    return bytes.Take();
}

}  // namespace assets
