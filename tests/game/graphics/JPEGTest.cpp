/*
 * Encodes a small picture with libjpeg in memory and reads it back through JPEG_StreamRead on a
 * memory stream. Size and colours must survive, while empty or foreign data must give null.
 * Damaged copies may give either an image or null, but must not bring the reader down.
 */
#include <gtest/gtest.h>

#include <cstdio>
#include <cstdlib>
#include <memory>
#include <random>

#include <jpeglib.h>

#include "game/misc/JPEG_StreamRead.h"
#include "platform/rw/core/RwStream.h"
#include "platform/rw/materials/RwImage.h"

namespace {

// The left half red, the right half blue.
std::vector<uint8_t> MakePicture(unsigned width, unsigned height) {
    jpeg_compress_struct encoder{};
    jpeg_error_mgr errors;
    encoder.err = jpeg_std_error(&errors);
    jpeg_create_compress(&encoder);
    unsigned char* bytes = nullptr;
    unsigned long size = 0;
    // Starting from a null pointer, libjpeg allocates the buffer itself. Address and size are
    // final only after jpeg_finish_compress, and the caller has to free the buffer.
    jpeg_mem_dest(&encoder, &bytes, &size);
    encoder.image_width = width;
    encoder.image_height = height;
    encoder.input_components = 3;
    encoder.in_color_space = JCS_RGB;
    jpeg_set_defaults(&encoder);
    jpeg_start_compress(&encoder, TRUE);
    std::vector<JSAMPLE> row(size_t{width} * 3);
    // One row serves for all lines: at width 64, pixels 0 to 31 get full red and 32 to 63 full
    // blue.
    for (unsigned x = 0; x < width; ++x) row[x * 3 + (x < width / 2 ? 0 : 2)] = 255;
    for (unsigned y = 0; y < height; ++y) {
        JSAMPROW samples = row.data();
        jpeg_write_scanlines(&encoder, &samples, 1);
    }
    jpeg_finish_compress(&encoder);
    jpeg_destroy_compress(&encoder);
    const std::vector<uint8_t> picture(bytes, bytes + size);
    std::free(bytes);
    return picture;
}

RwImage* Read(std::vector<uint8_t> bytes) {
    // The stream reads straight from this vector, so it must outlive the stream.
    const RwMemory memory{bytes.data(), static_cast<RwUInt32>(bytes.size())};
    RwStream* stream = RwStreamOpen(rwSTREAMMEMORY, rwSTREAMREAD, &memory);
    RwImage* image = JPEG_StreamRead(stream);
    RwStreamClose(stream);
    return image;
}

}  // namespace

TEST(JPEG, ReadsPicturesAndRefusesOthers) {
    const std::vector<uint8_t> picture = MakePicture(64, 32);
    RwImage* image = Read(picture);
    ASSERT_TRUE(image);
    EXPECT_TRUE(image->width == 64 && image->height == 32);
    // Pixels lie row by row: column 10 of the last row is red, column 50 of the first is blue.
    const RwRGBA red = image->pixels[64 * 31 + 10], blue = image->pixels[50];
    // JPEG is lossy, so the colours are only compared within a margin.
    EXPECT_TRUE(red.red > 240 && red.blue < 15 && blue.blue > 240 && blue.red < 15 && red.alpha == 255);
    RwImageDestroy(image);

    EXPECT_EQ(Read({}), nullptr);
    EXPECT_EQ(Read({'n', 'o'}), nullptr);
    std::mt19937 random(5);
    for (int i = 0; i < 100; ++i) {
        std::vector<uint8_t> damaged = picture;
        damaged[random() % damaged.size()] = static_cast<uint8_t>(random());
        // Odd rounds also cut the file short, possibly down to nothing.
        if (i % 2) damaged.resize(random() % damaged.size());
        if (RwImage* image = Read(damaged)) RwImageDestroy(image);
    }
}
