/*
 * Brings key frames from the disc to the animations that ask for them. In each tick HandleEvents
 * takes a piece from the loader, appends it to m_blocks and drops what is used up. On the other
 * side GetAnimTrackPair, set as a hook, finds the track's two keys and lets GetNewKey refill them
 * from the blocks. As the hook is static, s_Current leads it to the stream made last. When a track
 * lags too far behind, m_FailState tells the trigger to skip.
 */
#include "game/Objects/IGC/cIGCStream.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <utility>

#include "game/QuorveFrameWork/Files/FileSystem.h"
#include "game/System/Core/Debug.h"
#include "game/System/Core/DebugChannels.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "game/System/Graphics/KeyFrames/StreamAnim.h"
#include "game/System/mainloop/MainLoop.h"
#include "platform/rw/anim/RtAnim.h"

namespace IGC {

namespace {

constexpr unsigned kReadSize = 0x10000, kCompactFrom = 0x4000;
constexpr unsigned kWordSize = 4;
// The table gets one entry more than this, so its highest index is kNoTrack - 1 and kNoTrack
// itself finds no entry.
constexpr int kMostTracks = StDataBlock::kNoTrack - 1, kMostTrackData = 1 << 22;
constexpr float kLongestLag = 0.5f;  // seconds

// Disc reads want a buffer aligned to 32 bytes. kReadSize is a multiple of 32 too, so the padded
// last piece still fits.
alignas(32) uint8_t s_ReadBuffer[kReadSize];

// A block holds a key without its first word: for a key of 36 bytes it must have 32. A value that
// isn't finite rules the block out, since it would upset the comparisons of time and the poses.
bool HoldsKey(StDataBlock block, unsigned itemSize) {
    if (block.DataSize() != itemSize - kWordSize) return false;
    for (unsigned at = 0; at < block.DataSize(); at += kWordSize) {
        if (!std::isfinite(GetBEReal(block.Data() + at))) return false;
    }
    return true;
}

}  // namespace

cIGCStream* cIGCStream::CreateStream(const char* name, float length, int maxTracks, int trackDataSize) {
    SetStreamedKeysHook(GetAnimTrackPair);
    return name ? new cIGCStream(std::string("IGC/") + name, length, maxTracks, trackDataSize) : nullptr;
}

// The key data is doubled because each track keeps two keys. With maxTracks 5 the table has 6
// entries, for tracks 0 to 5.
cIGCStream::cIGCStream(std::string path, float length, int maxTracks, int trackDataSize)
    : m_Pathname(std::move(path)),
      m_Length(length),
      m_TrackTable(std::clamp(maxTracks, 0, kMostTracks) + 1),
      m_TrackData(2 * std::clamp(trackDataSize, 0, kMostTrackData)) {
    // Opened here only to learn the size, then closed, as the loader opens the file for itself. A
    // size of 0 marks the failure for HandleEvents.
    RwStream* file = RWS::FileSystem::Open(m_Pathname.c_str(), &m_FileSize);
    if (file) RWS::FileSystem::Close(file);
    if (!file || !m_loader.FileOpen(m_Pathname.c_str(), 0)) {
        RWS_WARNING("cIGCStream failed to open file " << m_Pathname.c_str());
        m_FileSize = 0;
    }
    s_Current = this;
    LinkMsg(RWS::iMsgRunningTick);
    // While the buffer fills the game runs paused frames, and without this message reading would
    // stand still in them.
    LinkMsg(RWS::iMsgPausedTick);
}

cIGCStream::~cIGCStream() {
    // A newer stream may have taken the place already and must keep it.
    if (s_Current == this) s_Current = nullptr;
}

void cIGCStream::HandleEvents(RWS::CMsg&) {
    if (m_FileSize == 0) {
        if (!m_ReadDone) DBG_SECTION(DCS_IO, "Error: Stream open failed. \"%s\".", m_Pathname.c_str());
        // Makes Ready say yes, so a cutscene whose file is missing isn't held up by its stream.
        m_ReadDone = true;
        return;
    }
    if (kDeveloper) RWS::DebugMenu::SetIGCStreamStats(static_cast<float>(m_blocks.GetUsed()) / BlockBuffer::kSize);
    // Room for a whole piece is needed beforehand, because its size is known only when ReadFile
    // hands it over.
    const bool hasRoom = BlockBuffer::kSize - m_blocks.GetUsed() >= kReadSize;
    const bool grew = !m_ReadDone && hasRoom && ReadPiece() > 0;
    const bool shrinks = m_blocks.GetConsumed() > kCompactFrom;
    if (shrinks) m_blocks.Compact();
    if (grew || shrinks) m_blocks.GetSectionBlocks();
}

unsigned cIGCStream::ReadPiece() {
    // Cuts off the padding of the last piece: of a file of 65606 bytes 70 remain after the first
    // piece, the loader reports 96, and 70 are taken.
    const unsigned size = std::min(m_loader.ReadFile(s_ReadBuffer, kReadSize), m_FileSize - m_DataTotalRead);
    m_DataTotalRead += size;
    m_blocks.Append(s_ReadBuffer, size);
    m_ReadDone = m_DataTotalRead == m_FileSize || m_loader.HasFailed();
    if (m_ReadDone) DBG_SECTION(DCS_IO, "Read complete \"%s\"  %u bytes.", m_Pathname.c_str(), size);
    return size;
}

bool cIGCStream::Ready() {
    // A file smaller than the buffer can't fill it, so having read everything is enough as well.
    if (m_DataTotalRead < BlockBuffer::kSize && !m_ReadDone) return false;
    if (std::exchange(m_ReadyDeclared, true)) return true;
    const StDataBlock audio = m_blocks.FindFirst(StDataBlock::kAudio);
    if (audio && audio.DataSize() >= 2 * kWordSize)
        m_AudioTrackId = static_cast<int>(GetBE32(audio.Data() + kWordSize));
    return true;
}

bool cIGCStream::PullTimeKeeper(float& time) {
    const StDataBlock block = m_blocks.GetFront();
    if (!block || block.Track() != StDataBlock::kTimeKeeper || block.DataSize() < kWordSize) return false;
    time = GetBEReal(block.Data());
    m_blocks.Consume(block);
    return true;
}

// The first request gives the track its two keys, one right behind the other, and fixes their
// size; a later one with another size gets null. m_TrackData isn't resized afterwards, so the
// pointers last as long as the stream. The new keys are zeroed, and their time of 0 makes
// GetAnimTrackPair fetch real ones.
cIGCStream::StAnimTrackItem* cIGCStream::FindTrack(unsigned track, unsigned itemSize) {
    if (track >= m_TrackTable.size()) return nullptr;
    StAnimTrackItem& item = m_TrackTable[track];
    if (item.Key1) return item.ItemSize == itemSize ? &item : nullptr;
    const bool isKeySize = itemSize >= sizeof(RtAnimKeyFrameHeader) && itemSize % kWordSize == 0;
    if (!isKeySize || m_TrackDataUsed + 2 * size_t{itemSize} > m_TrackData.size()) return nullptr;
    for (RtAnimKeyFrameHeader** key : {&item.Key1, &item.Key2}) {
        *key = reinterpret_cast<RtAnimKeyFrameHeader*>(&m_TrackData[m_TrackDataUsed]);
        m_TrackDataUsed += itemSize;
    }
    item.ItemSize = itemSize;
    return &item;
}

bool cIGCStream::GetNewKey(unsigned track, StAnimTrackItem& item) {
    StDataBlock block;
    do {
        // Blocks that don't hold a proper key are passed over, and the search goes on in the same
        // track.
        block = m_blocks.FindNextBlockFromTrack(track);
        if (!block) return false;
    } while (!HoldsKey(block, item.ItemSize));
    // The contents move and the pointers stay, so a caller who still holds these keys sees them
    // change.
    std::memcpy(item.Key1, item.Key2, item.ItemSize);
    // The block lacks this first word. Key1 lies exactly ItemSize bytes before Key2, so that is
    // the way back to the earlier key.
    item.Key2->prevFrame = item.ItemSize;
    auto* words = reinterpret_cast<uint8_t*>(item.Key2) + kWordSize;
    for (unsigned at = 0; at < block.DataSize(); at += kWordSize) {
        const float value = GetBEReal(block.Data() + at);
        std::memcpy(words + at, &value, kWordSize);
    }
    ++item.numKeys;
    return true;
}

bool cIGCStream::GetAnimTrackPair(unsigned track, unsigned keyFrameSize, float time, RtAnimKeyFrameHeader*& key1,
                                  RtAnimKeyFrameHeader*& key2) {
    StAnimTrackItem* item = s_Current ? s_Current->FindTrack(track, keyFrameSize) : nullptr;
    if (!item) return false;
    RtAnimKeyFrameHeader *earlier = item->Key1, *later = item->Key2;
    if (item->numKeys >= 2 && earlier->time < time && time < later->time) {
        key1 = earlier;
        key2 = later;
        return true;
    }
    // Pulls keys until the later one lies beyond the time or the buffer has none left. With keys
    // at 0, 0.5 and 1 and a time of 0.7 it takes all three, and 0.5 and 1 remain as the pair.
    while (time >= later->time && s_Current->GetNewKey(track, *item)) {
    }
    // Key1 is real only after two keys have come. It replaces the caller's only if it is nearer to
    // the time without passing it.
    if (item->numKeys >= 2 && earlier->time > key1->time && earlier->time <= time) key1 = earlier;
    // A later key that the time has already passed serves as the caller's key1, so the pose can
    // still move on towards his own key2.
    if (item->numKeys >= 1 && later->time < key2->time) (later->time > time ? key2 : key1) = later;
    // With the last key at 4.0 a time of 4.4 is still fine, and 4.6 marks the failure, which isn't
    // taken back.
    if (time - later->time > kLongestLag) s_Current->m_FailState = true;
    return true;
}

}  // namespace IGC
