// The part of a cutscene's file that is in memory, and the search for a track's next key in it.
//
//     block:  u16 track | u16 size | that many bytes: a key frame without its link, the time first
//
// All is big-endian. A run of blocks with rising tracks is a section. Blocks are taken in any order and marked where
// they lie; the room comes back with Compact. No size in the file leads outside the buffer.
#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

#include "game/misc/ByteOrder.h"

namespace IGC {

struct StDataBlock {
    static constexpr unsigned kHeaderSize = 4;
    // In place of a track. The time keeper holds a time, the audio block the number of a sound in its second word.
    static constexpr unsigned kNoTrack = 0xA000, kTimeKeeper = 0xFF01, kAudio = 0xFF10, kConsumed = 0xFFFF;

    unsigned Track() const { return GetBE16(bytes); }
    unsigned DataSize() const { return GetBE16(bytes + 2); }
    unsigned Size() const { return kHeaderSize + DataSize(); }
    const uint8_t* Data() const { return bytes + kHeaderSize; }
    explicit operator bool() const { return bytes != nullptr; }

    uint8_t* bytes = nullptr;  // valid until the buffer changes
};

class BlockBuffer {
public:
    static constexpr unsigned kSize = 0x40000;

    BlockBuffer();

    unsigned GetUsed() const { return m_ProcData; }
    unsigned GetConsumed() const { return m_DataConsumed; }

    // Behind these two, GetSectionBlocks is due.
    void Append(const uint8_t* bytes, unsigned size);  // there must be room
    void Compact();
    void GetSectionBlocks();

    StDataBlock FindNextBlockFromTrack(unsigned track);  // and consumes it
    StDataBlock FindFirst(unsigned track);               // of any kind, without consuming it
    StDataBlock GetFront();                              // the first one that isn't consumed
    void Consume(StDataBlock block);

private:
    static constexpr size_t kMostSections = 400;  // the last one takes in all that follows

    struct Section {
        uint8_t *first, *last;  // empty once the first lies behind the last
        bool sorted = true;     // rising tracks, all of one size
    };

    StDataBlock BlockAt(unsigned offset);  // none unless all of it is there
    StDataBlock BlockBehind(StDataBlock block);
    static StDataBlock FindBlockFromTrack(Section& section, unsigned track);
    static StDataBlock SearchRight(const Section& section, unsigned track);
    static StDataBlock SearchLeft(const Section& section, unsigned track);

    std::vector<uint8_t> m_ProcBuffer;
    unsigned m_ProcData = 0, m_DataConsumed = 0;  // bytes
    std::vector<Section> m_sectionBlocks;
    size_t m_firstSection = 0;  // those before it are empty
};

}  // namespace IGC
