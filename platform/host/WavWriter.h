// Writes 16-bit stereo sound, 48,000 frames a second, as a WAV file. The file is whole once the writer is gone.
#pragma once

#include <cstdint>
#include <fstream>
#include <string>

namespace host {

class WavWriter {
public:
    explicit WavWriter(const std::string& file);
    ~WavWriter();
    WavWriter(const WavWriter&) = delete;
    WavWriter& operator=(const WavWriter&) = delete;

    void write(const float* stereo, int frames);

private:
    void writeHeader();

    std::string m_name;
    std::ofstream m_file;
    uint32_t m_bytes = 0;
};

}  // namespace host
