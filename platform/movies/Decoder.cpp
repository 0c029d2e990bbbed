/*
 * Reads a film forwards and queues its records until they are taken. After open has accepted the
 * header, each readOn adds a packet of sound and, while the film lasts, a picture; the take
 * methods remove from the front of each queue independently.
 */
#include "platform/movies/Decoder.h"

#include <cstring>

namespace movies {

// Its sound alone says how long a file must be: no header makes a short file play for hours.
static bool fitsInto(const FilmHeader& header, uint32_t fileBytes) {
    return header.pictures < fileBytes && header.soundBytesBefore(header.pictures) * header.tracks < fileBytes;
}

MOResult Decoder::open(const char* name) {
    if (m_file) return MO_RESULT_ALREADY_OPENED;
    m_file = m_medium.Open(name);
    if (!m_file) return MO_RESULT_OPEN_FAILED;
    // The track goes back to 0 here, so setTrack has to follow open.
    m_track = m_next = m_picturesTaken = 0;
    m_broken = false;
    // The order matters: fitsInto divides by fps256, which isPlayable has just shown to be at
    // least 3840.
    if (read(&m_header, sizeof m_header) && m_header.isPlayable() && fitsInto(m_header, m_medium.GetSize(m_file))) {
        return MO_RESULT_OK;
    }
    m_debug.logFunction(this, "The file is no film, or not the whole of one");
    close();
    return MO_RESULT_OPEN_FAILED;
}

MOResult Decoder::close() {
    if (!m_file) return MO_RESULT_NOT_OPENED;
    m_medium.Close(m_file);
    m_file = nullptr;
    m_pictures.clear();
    m_packets.clear();
    return MO_RESULT_OK;
}

bool Decoder::readRecord(FilmRecord::Kind kind, uint32_t track, uint32_t fewestBytes, uint32_t mostBytes, Data& data) {
    FilmRecord record;
    if (!read(&record, sizeof record) || record.kind != kind || record.track != track) return false;
    // Checked before resize, so a damaged size can't ask for a huge block.
    if (record.size < fewestBytes || record.size > mostBytes) return false;
    data.resize(record.size);
    return read(data.data(), record.size);
}

bool Decoder::readRecords(Data& sound, Data& picture) {
    constexpr uint32_t kTableBytes = 4096, kPixelBytes = 3;  // at the worst
    const uint32_t bytes = m_header.soundBytesOf(m_next);
    for (uint32_t track = 0; track < m_header.tracks; ++track) {
        // The other tracks are read too, into a scratch buffer, because reading is the only way
        // past them.
        if (!readRecord(FilmRecord::kSound, track, bytes, bytes, track == m_track ? sound : m_otherTrack)) return false;
    }
    return readRecord(FilmRecord::kPicture, 0, 1, kTableBytes + kPixelBytes * m_header.width * m_header.height,
                      picture);
}

bool Decoder::readOn() {
    // At 30 pictures a second this is 7 + 1 = 8 packets, at 15 it is 3 + 1 = 4: both about 0.27
    // seconds.
    const uint32_t silentPackets = m_header.fps256 / 256 / 4 + 1;
    if (!m_file || m_next >= m_header.pictures + silentPackets) return false;
    Data& sound = m_packets.emplace_back();
    if (m_next < m_header.pictures) {
        Data& picture = m_pictures.emplace_back();
        // After a failure the entries stay in both queues, emptied, so that the counts still match
        // the header.
        if (!m_broken && !readRecords(sound, picture)) {
            m_debug.logFunction(this, "The film breaks off");
            m_broken = true;
            sound.clear();
            picture.clear();
        }
    }
    // A packet that was read already has this size; an emptied or silent one is filled with zeros.
    sound.resize(m_header.soundBytesOf(m_next++));
    return true;
}

MOResult Decoder::takePicture(uint8_t* const planes[3], const uint32_t pitches[3]) {
    if (m_pictures.empty()) return MO_RESULT_NULL;
    // Without planes nothing is unpacked, but the picture still counts as taken.
    const bool whole = !planes || m_reader.read(m_pictures.front(), m_header.width, m_header.height, planes, pitches);
    m_pictures.pop_front();
    ++m_picturesTaken;
    return whole ? MO_RESULT_OK : MO_RESULT_FATAL;
}

MOResult Decoder::getPacketSize(uint32_t* bytes) const {
    *bytes = m_packets.empty() ? 0 : static_cast<uint32_t>(m_packets.front().size());
    return m_packets.empty() ? MO_RESULT_NULL : MO_RESULT_OK;
}

MOResult Decoder::takePacket(void* buffer) {
    if (m_packets.empty()) return MO_RESULT_NULL;
    // The buffer must hold what getPacketSize reports for this same front packet.
    std::memcpy(buffer, m_packets.front().data(), m_packets.front().size());
    m_packets.pop_front();
    return MO_RESULT_OK;
}

}  // namespace movies
