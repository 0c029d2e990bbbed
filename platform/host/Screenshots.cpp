#include <png.h>

#include <algorithm>

#include "platform/host/Modules.h"
#include "platform/host/host.h"

namespace host {
namespace {

std::vector<Screenshot> s_wanted;

bool due(const Screenshot& picture) { return picture.frame <= frame(); }

}  // namespace

void startScreenshots() { s_wanted = options().screenshots; }

void reportMissingScreenshots() {
    for (const Screenshot& picture : s_wanted) {
        log("No picture was shown in frame " + std::to_string(picture.frame) + " or later: " + picture.file +
            " was not written");
    }
    s_wanted.clear();
}

bool pictureWanted() { return std::any_of(s_wanted.begin(), s_wanted.end(), due); }

void addScreenshot(const Screenshot& picture) { s_wanted.push_back(picture); }

bool frameIsSeen() {
    if (pictureIsLeftOut()) return false;
    const int frames = options().drawLast;
    return !frames || std::ranges::any_of(s_wanted, [&](auto& picture) { return picture.frame - frames <= frame(); });
}

void savePicture(const uint8_t* rgb, int width, int height) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = png_uint_32(width);
    image.height = png_uint_32(height);
    image.format = PNG_FORMAT_RGB;
    image.flags = PNG_IMAGE_FLAG_FAST;
    for (const Screenshot& picture : s_wanted) {
        if (due(picture) && !png_image_write_to_file(&image, picture.file.c_str(), 0, rgb, 0, nullptr)) {
            log(picture.file + " was not written: " + image.message);
        }
    }
    std::erase_if(s_wanted, due);
}

}  // namespace host
