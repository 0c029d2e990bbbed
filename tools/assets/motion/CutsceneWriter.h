// Writes a cutscene: the file of its key frames, and for each of its animations the clip that refers to that file.
#pragma once

#include <string>

#include "tools/assets/motion/ClipWriter.h"

namespace assets {

class CutsceneWriter {
public:
    explicit CutsceneWriter(std::string id) : m_id(std::move(id)) {}

    // A list of keys for each node, in the order of time, from 0 to the clip's end; two at one time make a cut. Each
    // node becomes a track. Returns the clip ("rwID_HANIMANIMATION"), which has only their first and last keys.
    std::vector<uint8_t> AddClip(const std::vector<std::vector<ClipKey>>& nodes);

    int GetNumTracks() const { return m_numTracks; }
    int GetTrackDataSize() const;  // of one key of each
    std::vector<uint8_t> Write() const;

private:
    struct Block {
        int track;
        ClipKey key;
    };

    std::string m_id;
    int m_numClips = 0, m_numTracks = 0;
    std::vector<Block> m_blocks;
};

}  // namespace assets
