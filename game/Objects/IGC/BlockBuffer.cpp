/*
 * Steps through blocks by their size fields in one buffer of fixed size, and hands them out by
 * track. Once bytes are appended or compacted, the runs of rising tracks are indexed anew;
 * searches go through that index in the order of the file and mark what they return by overwriting
 * its track. Consumed bytes are counted until compacting closes the gaps, which moves blocks and
 * so ends the life of earlier block pointers.
 */
#include "game/Objects/IGC/BlockBuffer.h"

#include <cstring>

namespace IGC {

static bool IsTrack(unsigned id) {
    return id != StDataBlock::kNoTrack && id != StDataBlock::kTimeKeeper && id != StDataBlock::kAudio &&
           id != StDataBlock::kConsumed;
}

BlockBuffer::BlockBuffer() : m_ProcBuffer(kSize) { m_sectionBlocks.reserve(kMostSections); }

StDataBlock BlockBuffer::BlockAt(unsigned offset) {
    // The header must be there before its size is read, then the whole block: with 10 bytes used,
    // a header at 4 fits, but 4 bytes of data behind it would end at 12, so there is no block yet.
    if (offset + StDataBlock::kHeaderSize > m_ProcData) return {};
    const StDataBlock block{&m_ProcBuffer[offset]};
    return offset + block.Size() <= m_ProcData ? block : StDataBlock{};
}

StDataBlock BlockBuffer::BlockBehind(StDataBlock block) {
    return BlockAt(static_cast<unsigned>(block.bytes - m_ProcBuffer.data()) + block.Size());
}

void BlockBuffer::Append(const uint8_t* bytes, unsigned size) {
    std::memcpy(m_ProcBuffer.data() + m_ProcData, bytes, size);
    m_ProcData += size;
}

void BlockBuffer::Compact() {
    unsigned kept = 0, runStart = 0, offset = 0;
    const auto keepRun = [&](unsigned end) {
        // Runs only move towards the front and end at or before the block being looked at, so
        // those not yet walked stay whole.
        std::memmove(m_ProcBuffer.data() + kept, m_ProcBuffer.data() + runStart, end - runStart);
        kept += end - runStart;
    };
    // Behind the last consumed block nothing has to be looked at.
    for (StDataBlock block; m_DataConsumed > 0 && (block = BlockAt(offset));) {
        const unsigned size = block.Size();
        if (block.Track() == StDataBlock::kConsumed) {
            keepRun(offset);
            runStart = offset + size;
            m_DataConsumed -= size < m_DataConsumed ? size : m_DataConsumed;
        }
        offset += size;
    }
    // The last run also holds a block that is cut off at the end, whose rest a later Append can
    // add.
    keepRun(m_ProcData);
    m_ProcData = kept;
    m_DataConsumed = 0;
}

void BlockBuffer::GetSectionBlocks() {
    m_sectionBlocks.clear();
    m_firstSection = 0;
    StDataBlock previous;  // in the section that is open
    for (StDataBlock block = BlockAt(0); block; block = BlockBehind(block)) {
        if (!IsTrack(block.Track())) {
            previous = {};
            continue;
        }
        const bool rises = previous && block.Track() > previous.Track();
        // An equal or lower track opens a new section: 1 4 9 3 5 becomes 1 4 9 and 3 5.
        if (!rises && m_sectionBlocks.size() < kMostSections) {
            m_sectionBlocks.push_back({block.bytes, block.bytes});
        } else {
            Section& section = m_sectionBlocks.back();
            section.last = block.bytes;
            if (!rises || block.DataSize() != previous.DataSize()) section.sorted = false;
        }
        previous = block;
    }
}

StDataBlock BlockBuffer::FindNextBlockFromTrack(unsigned track) {
    for (size_t i = m_firstSection; i < m_sectionBlocks.size(); ++i) {
        Section& section = m_sectionBlocks[i];
        if (const StDataBlock block = FindBlockFromTrack(section, track)) {
            Consume(block);
            return block;
        }
        if (i == m_firstSection && section.first > section.last) ++m_firstSection;
    }
    return {};
}

StDataBlock BlockBuffer::FindBlockFromTrack(Section& section, unsigned track) {
    while (section.first <= section.last && StDataBlock{section.first}.Track() == StDataBlock::kConsumed) {
        section.first += StDataBlock{section.first}.Size();
    }
    if (section.first > section.last) return {};
    if (!section.sorted) return SearchRight(section, track);
    const unsigned first = StDataBlock{section.first}.Track(), last = StDataBlock{section.last}.Track();
    if (track < first || track > last) return {};
    // Starts from the nearer end: 15 in a section from 2 to 20 is 5 from the last and 13 from the
    // first. A consumed last block reads as 0xFFFF and tells nothing about the distance.
    const bool nearEnd = last != StDataBlock::kConsumed && last - track < track - first;
    return nearEnd ? SearchLeft(section, track) : SearchRight(section, track);
}

StDataBlock BlockBuffer::SearchRight(const Section& section, unsigned track) {
    for (StDataBlock block{section.first}; block.bytes <= section.last; block.bytes += block.Size()) {
        if (block.Track() == track) return block;
    }
    return {};
}

// For sorted sections only: stepping back by a block's own size finds the header before it because
// all sizes there are equal.
StDataBlock BlockBuffer::SearchLeft(const Section& section, unsigned track) {
    for (StDataBlock block{section.last};; block.bytes -= block.Size()) {
        if (block.Track() == track) return block;
        if (block.bytes == section.first) return {};
    }
}

StDataBlock BlockBuffer::FindFirst(unsigned track) {
    for (StDataBlock block = BlockAt(0); block; block = BlockBehind(block)) {
        if (block.Track() == track) return block;
    }
    return {};
}

StDataBlock BlockBuffer::GetFront() {
    for (StDataBlock block = BlockAt(0); block; block = BlockBehind(block)) {
        if (block.Track() != StDataBlock::kConsumed) return block;
    }
    return {};
}

void BlockBuffer::Consume(StDataBlock block) {
    // The size stays as it was, so that walks can still step over the block.
    PutBE16(block.bytes, StDataBlock::kConsumed);
    m_DataConsumed += block.Size();
}

}  // namespace IGC
