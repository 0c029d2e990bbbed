#include "platform/host/WavWriter.h"

#include <algorithm>
#include <cmath>
#include <initializer_list>

#include "platform/host/host.h"

namespace host {
namespace {

void put(std::ostream& file, uint32_t value, int bytes) {
    for (; bytes > 0; --bytes, value >>= 8) file.put(char(value & 0xFF));
}

}  // namespace

WavWriter::WavWriter(const std::string& file) : m_name(file), m_file(file, std::ios::binary) { writeHeader(); }

WavWriter::~WavWriter() {
    m_file.seekp(0);
    writeHeader();
    m_file.close();
    if (!m_file) outputFailed(m_name);
}

void WavWriter::writeHeader() {
    constexpr uint32_t kRate = 48000, kFrame = 4;
    m_file << "RIFF";
    put(m_file, 36 + m_bytes, 4);
    m_file << "WAVEfmt ";
    put(m_file, 16, 4);
    put(m_file, 1, 2);  // PCM
    put(m_file, 2, 2);
    put(m_file, kRate, 4);
    put(m_file, kRate * kFrame, 4);
    put(m_file, kFrame, 2);
    put(m_file, 16, 2);
    m_file << "data";
    put(m_file, m_bytes, 4);
}

void WavWriter::write(const float* stereo, int frames) {
    for (const float* sample = stereo; sample < stereo + 2 * frames; ++sample) {
        put(m_file, uint32_t(std::lround(std::clamp(*sample, -1.0f, 1.0f) * 32767)), 2);
    }
    m_bytes += uint32_t(frames) * 4;
    if (!m_file) outputFailed(m_name);
}

}  // namespace host
