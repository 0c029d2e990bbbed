// What stands behind an instance: the open file, and the records that were read and not yet taken.
#pragma once

#include <deque>
#include <vector>

#include "platform/movies/FilmFile.h"
#include "platform/movies/PictureReader.h"
#include "platform/movies/movies.h"

namespace movies {

class Decoder {
public:
    Decoder(const MO_MEDIUM_CONTROL& medium, const MO_DEBUG_FUNCS& debug) : m_medium(medium), m_debug(debug) {}
    ~Decoder() { close(); }

    MOResult open(const char* name);
    MOResult close();
    const FilmHeader& header() const { return m_header; }
    void setTrack(uint32_t track) { m_track = track < m_header.tracks ? track : 0; }

    bool readOn();
    uint32_t picturesWaiting() const { return static_cast<uint32_t>(m_pictures.size()); }
    uint32_t picturesTaken() const { return m_picturesTaken; }
    MOResult takePicture(uint8_t* const planes[3], const uint32_t pitches[3]);  // without planes it is dropped
    MOResult getPacketSize(uint32_t* bytes) const;
    MOResult takePacket(void* buffer);

private:
    using Data = std::vector<uint8_t>;

    bool read(void* destination, uint32_t bytes) { return m_medium.Read(m_file, destination, bytes) == bytes; }
    bool readRecord(FilmRecord::Kind kind, uint32_t track, uint32_t fewestBytes, uint32_t mostBytes, Data& data);
    bool readRecords(Data& sound, Data& picture);

    const MO_MEDIUM_CONTROL& m_medium;
    const MO_DEBUG_FUNCS& m_debug;
    void* m_file = nullptr;
    FilmHeader m_header;
    uint32_t m_track = 0;
    uint32_t m_next = 0;  // picture to read; it counts on through the silence at the end
    uint32_t m_picturesTaken = 0;
    bool m_broken = false;  // no further record can be found
    std::deque<Data> m_pictures, m_packets;
    Data m_otherTrack;
    PictureReader m_reader;
};

}  // namespace movies
