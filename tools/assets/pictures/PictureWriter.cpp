/*
 * Turns images into files of bytes. WritePicture squeezes each block of 4 by 4 texels into eight
 * bytes, WriteScreen keeps the image as a chunk of the engine, and the first number of either file
 * tells which of the two follows. WriteTPL joins images that are already encoded behind a table of
 * their offsets and sizes.
 */
#include "tools/assets/pictures/PictureWriter.h"

#include <algorithm>

#include "platform/rw/materials/RwImage.h"
#include "tools/assets/Bytes.h"
#include "tools/assets/EngineObject.h"

namespace assets {

namespace {

// Squared and weighted, green most and blue least; alpha doesn't count. The largest result, 7 *
// 255 * 255 = 455175, fits easily.
int Distance(const RwRGBA& a, const RwRGBA& b) {
    const int red = a.red - b.red, green = a.green - b.green, blue = a.blue - b.blue;
    return red * red * 2 + green * green * 4 + blue * blue;
}

uint16_t To565(const RwRGBA& c) { return static_cast<uint16_t>(c.red >> 3 << 11 | c.green >> 2 << 5 | c.blue >> 3); }

// Repeats the top bits in the empty low ones, so that full stays full: a red of 31 becomes 248 | 7
// = 255.
RwRGBA From565(uint16_t c) {
    const int red = c >> 11, green = c >> 5 & 63, blue = c & 31;
    return {static_cast<uint8_t>(red << 3 | red >> 2), static_cast<uint8_t>(green << 2 | green >> 4),
            static_cast<uint8_t>(blue << 3 | blue >> 2), 255};
}

RwRGBA Between(const RwRGBA& a, const RwRGBA& b) {  // a third of the way to b
    const auto mix = [](int x, int y) { return static_cast<uint8_t>((2 * x + y) / 3); };
    return {mix(a.red, b.red), mix(a.green, b.green), mix(a.blue, b.blue), 255};
}

// The two colours that differ most, and for each texel the nearest of them and of two steps between.
void PutBlock(Bytes& bytes, const RwRGBA (&texels)[16]) {
    // Both start at the same texel, so a block of a single colour ends with two equal ones.
    const RwRGBA *first = texels, *second = texels;
    for (const RwRGBA& a : texels) {
        for (const RwRGBA& b : texels) {
            if (Distance(a, b) > Distance(*first, *second)) {
                first = &a;
                second = &b;
            }
        }
    }
    // The order carries meaning in this format (BC1): only with the larger number first do the
    // weights choose among four colours.
    const uint16_t high = std::max(To565(*first), To565(*second)), low = std::min(To565(*first), To565(*second));
    const RwRGBA from = From565(high), to = From565(low);
    const RwRGBA colours[] = {from, to, Between(from, to), Between(to, from)};
    uint32_t weights = 0;
    // Skipped when both ends round to the same number, as reds of 200 and 203 do (both 25). The
    // weights then stay zero, which picks the first colour for every texel.
    for (int i = 0; i < 16 && high > low; ++i) {
        uint32_t best = 0;
        for (uint32_t k = 1; k < 4; ++k) {
            if (Distance(texels[i], colours[k]) < Distance(texels[i], colours[best])) best = k;
        }
        // Two bits for each texel, the first in the lowest.
        weights |= best << (2 * i);
    }
    bytes.U16(high).U16(low).U32(weights);
}

}  // namespace

std::vector<uint8_t> WritePicture(const RwImage& image) {
    constexpr uint32_t kBlocksFollow = 666, kDepth = 4;
    Bytes bytes;
    bytes.U32BE(kBlocksFollow).U32BE(static_cast<uint32_t>(image.width)).U32BE(static_cast<uint32_t>(image.height));
    bytes.U32BE(kDepth);
    for (int top = 0; top + 4 <= image.height; top += 4) {
        for (int left = 0; left + 4 <= image.width; left += 4) {
            RwRGBA texels[16];
            for (int i = 0; i < 16; ++i) {
                // Walks the block row by row: i = 6 is the third texel of its second row.
                texels[i] = image.pixels[static_cast<size_t>(top + i / 4) * image.width + left + i % 4];
            }
            PutBlock(bytes, texels);
        }
    }
    return bytes.Take();
}

std::vector<uint8_t> WriteScreen(const RwImage& image) {
    constexpr uint32_t kImageChunkFollows = 0;
    const std::vector<uint8_t> chunk =
        WriteObject([&](RwStream* stream) { return RwImageStreamWrite(&image, stream); });
    return Bytes().U32BE(kImageChunkFollows).Raw(chunk.data(), chunk.size()).Take();
}

std::vector<uint8_t> WriteTPL(std::span<const std::vector<uint8_t>> images) {
    Bytes table, data;
    table.Raw("TPL1", 4).U32(static_cast<uint32_t>(images.size()));
    // Offsets count from the start of the file, past the head and eight bytes for each image. With
    // two images the data starts at 24, and if the first has 100 bytes, the second lies at 124.
    const size_t dataStart = 8 + 8 * images.size();
    for (const std::vector<uint8_t>& image : images) {
        table.U32(static_cast<uint32_t>(dataStart + data.Size())).U32(static_cast<uint32_t>(image.size()));
        data.Raw(image.data(), image.size());
    }
    return table.Append(data).Take();
}

}  // namespace assets
