/*
 * Reads the rest of the stream into memory and has libjpeg decode it row by row into an image.
 * JPEG_StreamRead owns the buffers, the decoder and the image, and Decode gets them by reference,
 * so they can still be released after an error has jumped out of it.
 */
#include "game/misc/JPEG_StreamRead.h"

// The library's header wants the first two before it.
#include <csetjmp>
#include <cstdio>

#include <jpeglib.h>

#include <vector>

#include "game/System/Core/Debug.h"
#include "platform/rw/core/RwStream.h"
#include "platform/rw/materials/RwImage.h"

namespace {

// The library ends the program on errors unless somebody jumps out.
struct ErrorHandler : jpeg_error_mgr {
    std::jmp_buf escape;

    // The library counts on error_exit not to return. The cast holds because Decode sets err to an
    // ErrorHandler.
    static void Fail(j_common_ptr decoder) {
        Report(decoder);
        std::longjmp(static_cast<ErrorHandler*>(decoder->err)->escape, 1);
    }
    static void Report(j_common_ptr decoder) {
        char text[JMSG_LENGTH_MAX];
        decoder->err->format_message(decoder, text);
        RWS_WARNING("JPEG picture: " << text);
    }
};

// Nothing that has a destructor lives in here: an error jumps over it.
bool Decode(jpeg_decompress_struct& decoder, const std::vector<RwUInt8>& bytes, std::vector<JSAMPLE>& row,
            RwImage*& image) {
    ErrorHandler errors;
    decoder.err = jpeg_std_error(&errors);
    errors.error_exit = ErrorHandler::Fail;
    errors.output_message = ErrorHandler::Report;
    // Stands before the first call that can fail. It gives 0 now and 1 when Fail jumps back.
    if (setjmp(errors.escape)) return false;

    jpeg_create_decompress(&decoder);
    jpeg_mem_src(&decoder, bytes.data(), bytes.size());
    jpeg_read_header(&decoder, TRUE);
    // Reading the header sets a default here, so the choice has to follow it.
    decoder.out_color_space = JCS_RGB;
    jpeg_start_decompress(&decoder);
    image = RwImageCreate(static_cast<RwInt32>(decoder.output_width), static_cast<RwInt32>(decoder.output_height));
    if (!image) return false;
    row.resize(size_t{decoder.output_width} * 3);
    for (RwRGBA* out = image->pixels.data(); decoder.output_scanline < decoder.output_height;) {
        JSAMPROW samples = row.data();
        jpeg_read_scanlines(&decoder, &samples, 1);
        for (const JSAMPLE* p = samples; p < samples + row.size(); p += 3) *out++ = {p[0], p[1], p[2], 255};
    }
    jpeg_finish_decompress(&decoder);
    return true;
}

}  // namespace

RwImage* JPEG_StreamRead(RwStream* stream) {
    if (!stream) return nullptr;
    std::vector<RwUInt8> bytes(RwStreamGetLength(stream) - RwStreamGetPosition(stream));
    bytes.resize(RwStreamRead(stream, bytes.data(), static_cast<RwUInt32>(bytes.size())));

    jpeg_decompress_struct decoder{};
    std::vector<JSAMPLE> row;
    RwImage* image = nullptr;
    // An error halfway through the rows leaves an image that is only partly filled.
    if (!Decode(decoder, bytes, row, image) && image) {
        RwImageDestroy(image);
        image = nullptr;
    }
    // The decoder began zeroed, so this works even if creating it failed.
    jpeg_destroy_decompress(&decoder);
    return image;
}
