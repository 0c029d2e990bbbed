/*
 * Moves pictures between the frame buffer, PNG files and memory, as rows of three bytes a pixel.
 * expectPicture brings these together: it reads what is drawn, loads the stored picture and counts
 * the pixels that differ, and writes the drawn one out when they are too many.
 */
#include "tests/platform/Picture.h"

#include <gtest/gtest.h>
#include <png.h>

#include "platform/gx/gx.h"

Picture Picture::ofFrameBuffer(int width, int height) {
    Picture picture{width, height, std::vector<uint8_t>(size_t(width) * height * 3)};
    gx::readPixels({0, 0, width, height}, picture.rgb.data());
    return picture;
}

Picture Picture::read(const std::string& file) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_file(&image, file.c_str())) return {};
    image.format = PNG_FORMAT_RGB;
    Picture picture{int(image.width), int(image.height), std::vector<uint8_t>(PNG_IMAGE_SIZE(image))};
    // A file that breaks off in its pixels counts as missing too: no half-read picture gets out.
    return png_image_finish_read(&image, nullptr, picture.rgb.data(), 0, nullptr) ? picture : Picture{};
}

void Picture::write(const std::string& file) const {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = png_uint_32(width);
    image.height = png_uint_32(height);
    image.format = PNG_FORMAT_RGB;
    png_image_write_to_file(&image, file.c_str(), 0, rgb.data(), 0, nullptr);
}

void expectPicture(const std::string& name, int width, int height) {
    const Picture drawn = Picture::ofFrameBuffer(width, height);
    const Picture stored = Picture::read("tests/pictures/" + name + ".png");
    const std::string file = testing::TempDir() + name + ".png";
    int different = 0;
    // With unequal sizes, as when the stored picture is missing, nothing is compared and the check
    // below fails with a count of 0.
    for (size_t i = 0; i < drawn.rgb.size() && drawn.rgb.size() == stored.rgb.size(); i += 3) {
        for (size_t c = i; c < i + 3; ++c) {
            if (std::abs(drawn.rgb[c] - stored.rgb[c]) > 8) {
                // The break counts a pixel once, even if all three channels are off.
                ++different;
                break;
            }
        }
    }
    // The division is in whole numbers: 640 x 480 allows 307 pixels, and 308 fail.
    if (drawn.rgb.size() != stored.rgb.size() || different > width * height / 1000) {
        drawn.write(file);
        ADD_FAILURE() << name << ": " << different << " pixels differ. The new picture is " << file;
    }
}
