/*
 * Checks that TPLImage returns an image only if it lies completely inside the given bytes, and an
 * empty span otherwise. The helper builds a small file: four letters, then count, offset and size
 * with the lowest byte first, which makes 16 bytes, and four bytes of image.
 */
#include "platform/console/tpl.h"

#include <gtest/gtest.h>

#include <vector>

namespace {

std::vector<uint8_t> file(uint32_t count, uint32_t offset, uint32_t size) {
    std::vector<uint8_t> bytes{'T', 'P', 'L', '1'};
    for (const uint32_t value : {count, offset, size}) {
        for (int shift = 0; shift < 32; shift += 8) bytes.push_back(uint8_t(value >> shift));
    }
    bytes.insert(bytes.end(), {1, 2, 3, 4});
    return bytes;
}

TEST(TPLImage, GivesOnlyWhatLiesInTheFile) {
    const std::vector<uint8_t> good = file(1, 16, 4);
    const std::span<const uint8_t> image = TPLImage(good.data(), good.size(), 0);
    EXPECT_EQ(std::vector<uint8_t>(image.begin(), image.end()), (std::vector<uint8_t>{1, 2, 3, 4}));
    EXPECT_TRUE(TPLImage(good.data(), good.size(), 1).empty());
    // Every shorter length fails, also 19, where three of the four image bytes are still there.
    for (size_t size = 0; size < good.size(); ++size) {
        const std::vector<uint8_t> cut(good.begin(), good.begin() + size);
        EXPECT_TRUE(TPLImage(cut.data(), cut.size(), 0).empty()) << size;
    }

    // The file has 20 bytes. 16 + 5 ends one too late, 21 starts behind the end even for an empty
    // image, and 4 + ~0u would wrap to 3 in 32 bits and seem to fit. With a huge count, index 1
    // passes the count but its entry would reach past the end.
    const struct {
        uint32_t count, offset, size, index;
    } damaged[] = {{1, 16, 5, 0},  {1, 21, 0, 0},   {1, 4, ~0u, 0},
                   {1, ~0u, 8, 0}, {~0u, 16, 4, 1}, {~0u, 16, 4, ~0u - 1}};
    for (const auto& [count, offset, size, index] : damaged) {
        const std::vector<uint8_t> bytes = file(count, offset, size);
        EXPECT_TRUE(TPLImage(bytes.data(), bytes.size(), index).empty()) << offset << " " << size << " " << index;
    }
}

}  // namespace
