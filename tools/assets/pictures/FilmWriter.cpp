/*
 * Compresses single pictures to JPEG in memory, and joins finished pictures with their sound to a
 * film. WriteFilm puts the header first, then for each picture the piece of every sound track that
 * belongs to it, and the picture itself last.
 */
#include "tools/assets/pictures/FilmWriter.h"

#include <cstdio>
#include <cstdlib>
// After <cstdio>, which it needs.
#include <jpeglib.h>

#include "tools/assets/Bytes.h"

namespace assets {

// The pixels must fill whole rows, as the height is their number divided by the width.
std::vector<uint8_t> EncodeFilmPicture(std::span<const uint32_t> pixels, int width, int quality) {
    jpeg_error_mgr errors;
    jpeg_compress_struct encoder;
    // The error handler must be in place before the encoder is created, and must live as long as
    // it.
    encoder.err = jpeg_std_error(&errors);
    jpeg_create_compress(&encoder);
    unsigned char* packed = nullptr;
    unsigned long size = 0;
    jpeg_mem_dest(&encoder, &packed, &size);
    encoder.image_width = width;
    encoder.image_height = static_cast<JDIMENSION>(pixels.size() / width);
    encoder.input_components = sizeof(uint32_t);
    encoder.in_color_space = JCS_EXT_RGBX;
    // Needs the colour space set above, and resets the quality, so it stands between the two.
    jpeg_set_defaults(&encoder);  // they halve the colour planes
    jpeg_set_quality(&encoder, quality, TRUE);
    jpeg_start_compress(&encoder, TRUE);
    for (size_t first = 0; first < pixels.size(); first += width) {
        auto* row = reinterpret_cast<JSAMPROW>(const_cast<uint32_t*>(&pixels[first]));
        jpeg_write_scanlines(&encoder, &row, 1);
    }
    jpeg_finish_compress(&encoder);
    jpeg_destroy_compress(&encoder);
    // The library allocated this buffer and leaves it to the caller, so it is copied before it is
    // freed.
    std::vector<uint8_t> picture(packed, packed + size);
    std::free(packed);
    return picture;
}

std::vector<uint8_t> WriteFilm(movies::FilmHeader header, const std::vector<std::vector<uint8_t>>& pictures,
                               std::vector<std::vector<int16_t>> tracks) {
    using movies::FilmRecord;
    header.pictures = static_cast<uint32_t>(pictures.size());
    header.tracks = static_cast<uint8_t>(tracks.size());
    // Relies on the number of pictures set above: the sound before the picture after the last is
    // the sound of the whole film. Added samples are zero.
    for (std::vector<int16_t>& track : tracks) track.resize(header.soundBytesBefore(header.pictures) / sizeof(int16_t));

    Bytes file;
    file.Raw(&header, sizeof header);
    const auto add = [&](FilmRecord::Kind kind, uint8_t track, const void* data, size_t size) {
        file.U8(kind).U8(track).U16(0).U32(static_cast<uint32_t>(size)).Raw(data, size);
    };
    for (uint32_t picture = 0; picture < header.pictures; ++picture) {
        // The header counts in bytes, the tracks in samples of two bytes.
        const size_t first = header.soundBytesBefore(picture) / sizeof(int16_t);
        for (uint8_t track = 0; track < header.tracks; ++track) {
            add(FilmRecord::kSound, track, &tracks[track][first], header.soundBytesOf(picture));
        }
        add(FilmRecord::kPicture, 0, pictures[picture].data(), pictures[picture].size());
    }
    return file.Take();
}

}  // namespace assets
