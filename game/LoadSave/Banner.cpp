#include "game/LoadSave/Banner.h"

#include <algorithm>
#include <memory>

#include "game/QuorveFrameWork/Files/FileSystem.h"
#include "platform/console/tpl.h"

namespace LoadSave {

namespace {

constexpr const char16_t* sc_bannerTitle = u"Tarvoni";
constexpr const char16_t* sc_bannerComment = u"";
constexpr uint8_t kNormalSpeed = 0xAA;  // 2 bits for each icon

template <size_t imageSize>
void CopyImages(const char* file, uint8_t (*out)[imageSize], uint32_t count) {
    uint32_t size = 0;
    const std::unique_ptr<char[]> bytes(RWS::FileSystem::LoadFile(file, &size));
    for (uint32_t i = 0; bytes && i < count; ++i) {
        const std::span<const uint8_t> image = TPLImage(bytes.get(), size, i);
        std::copy_n(image.begin(), std::min(image.size(), imageSize), out[i]);
    }
}

}  // namespace

void InitBanner(NANDBanner& banner) {
    NANDInitBanner(&banner, 0, sc_bannerTitle, sc_bannerComment);
    std::ranges::fill(banner.iconSpeed, kNormalSpeed);
    CopyImages("savebanner.tpl", &banner.bannerTexture, 1);
    CopyImages("saveicon.tpl", banner.iconTexture, std::size(banner.iconTexture));
}

}  // namespace LoadSave
