// Unpacks the pictures of a film, one after the other, into the planes that they are stored in.
#pragma once

#include <csetjmp>
#include <cstdint>
#include <cstdio>
#include <span>
// After <cstdio>, which it needs.
#include <jpeglib.h>

namespace movies {

class PictureReader {
public:
    PictureReader();
    ~PictureReader() { jpeg_destroy_decompress(&m_decoder); }
    PictureReader(const PictureReader&) = delete;
    PictureReader& operator=(const PictureReader&) = delete;

    // False for one that is damaged, or isn't what a film of this size holds.
    bool read(std::span<const uint8_t> jpeg, unsigned width, unsigned height, uint8_t* const planes[3],
              const uint32_t pitches[3]);

private:
    struct Errors : jpeg_error_mgr {
        std::jmp_buf escape;
    };

    bool hasShape(unsigned width, unsigned height) const;
    void readRows(uint8_t* const planes[3], const uint32_t pitches[3]);

    Errors m_errors{};
    jpeg_decompress_struct m_decoder{};
};

}  // namespace movies
