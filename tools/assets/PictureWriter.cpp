/*
 * Packs pictures into two containers: one engine image chunk behind a big-endian word, or a table
 * of offsets and sizes with the finished images behind it.
 */
#include "tools/assets/PictureWriter.h"

#include "platform/rw/RwImage.h"
#include "tools/assets/Bytes.h"
#include "tools/assets/EngineObject.h"

namespace assets {

std::vector<uint8_t> WriteScreen(const RwImage& image) {
    constexpr uint32_t kImageChunkFollows = 0;
    const std::vector<uint8_t> chunk =
        WriteObject([&](RwStream* stream) { return RwImageStreamWrite(&image, stream); });
    return Bytes().U32BE(kImageChunkFollows).Raw(chunk.data(), chunk.size()).Take();
}

std::vector<uint8_t> WriteTPL(std::span<const std::vector<uint8_t>> images) {
    Bytes table, data;
    table.Raw("TPL1", 4).U32(static_cast<uint32_t>(images.size()));
    // Offsets count from the start of the result: 8 bytes of head, then 8 for each image. Images
    // of 100 and 50 bytes thus start at 24 and 124, with no padding between them.
    const size_t dataStart = 8 + 8 * images.size();
    for (const std::vector<uint8_t>& image : images) {
        table.U32(static_cast<uint32_t>(dataStart + data.Size())).U32(static_cast<uint32_t>(image.size()));
        data.Raw(image.data(), image.size());
    }
    return table.Append(data).Take();
}

}  // namespace assets
