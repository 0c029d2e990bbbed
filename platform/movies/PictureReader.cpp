/*
 * Unpacks a JPEG through libjpeg's raw output, which leaves the three planes as they are stored,
 * without enlarging the colours or converting them. One decompressor serves all pictures: read
 * resets it, checks the shape and then fetches 16 rows at a time. Errors of the library jump back
 * into read, which returns false.
 */
#include "platform/movies/PictureReader.h"

#include "platform/movies/FilmFile.h"

namespace movies {

PictureReader::PictureReader() {
    m_decoder.err = jpeg_std_error(&m_errors);
    jpeg_create_decompress(&m_decoder);
    m_errors.error_exit = [](j_common_ptr decoder) { std::longjmp(static_cast<Errors*>(decoder->err)->escape, 1); };
    // The library would paint on behind damage; the picture before looks better than that.
    m_errors.emit_message = [](j_common_ptr decoder, int level) {
        // Negative levels are warnings about damaged data; the others are only traces and are
        // dropped.
        if (level < 0) decoder->err->error_exit(decoder);
    };
}

bool PictureReader::read(std::span<const uint8_t> jpeg, unsigned width, unsigned height, uint8_t* const planes[3],
                         const uint32_t pitches[3]) {
    jpeg_abort_decompress(&m_decoder);  // whatever the last one left undone
    if (setjmp(m_errors.escape)) return false;
    jpeg_mem_src(&m_decoder, jpeg.data(), jpeg.size());
    jpeg_read_header(&m_decoder, TRUE);
    if (!hasShape(width, height)) return false;
    // Has to stand between reading the header, which sets the defaults, and the start, which acts
    // on them.
    m_decoder.raw_data_out = TRUE;
    jpeg_start_decompress(&m_decoder);
    while (m_decoder.output_scanline < m_decoder.output_height) readRows(planes, pitches);
    jpeg_finish_decompress(&m_decoder);
    return true;
}

bool PictureReader::hasShape(unsigned width, unsigned height) const {
    const auto isSampled = [&](int plane, int times) {
        return m_decoder.comp_info[plane].h_samp_factor == times && m_decoder.comp_info[plane].v_samp_factor == times;
    };
    // Checked before any row is written: readRows relies on three planes, with 16 rows of the
    // first to 8 of the others.
    return m_decoder.image_width == width && m_decoder.image_height == height && !m_decoder.progressive_mode &&
           m_decoder.num_components == 3 && isSampled(0, 2) && isSampled(1, 1) && isSampled(2, 1);
}

void PictureReader::readRows(uint8_t* const planes[3], const uint32_t pitches[3]) {
    JSAMPROW rows[3][FilmHeader::kBlock];
    for (int plane = 0; plane < 3; ++plane) {
        const unsigned shrunk = plane == 0 ? 1 : 2;
        for (unsigned row = 0; row < FilmHeader::kBlock / shrunk; ++row) {
            // At scanline 32 the first plane gets rows 32 to 47, the others rows 16 to 23.
            rows[plane][row] = planes[plane] + size_t{m_decoder.output_scanline / shrunk + row} * pitches[plane];
        }
    }
    JSAMPARRAY all[] = {rows[0], rows[1], rows[2]};
    jpeg_read_raw_data(&m_decoder, all, FilmHeader::kBlock);
}

}  // namespace movies
