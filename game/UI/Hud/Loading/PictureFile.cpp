/*
 * Turns the bytes of a picture file into a raster. ReadPictureFile takes the big-endian word in
 * front and hands the rest either to CreateFromBuffer, which copies ready-made texture blocks, or
 * to CreateFromImage, which has the engine read an image and convert it. Both copy the pixels, so
 * the file's buffer may go afterwards.
 */
#include "game/UI/Hud/Loading/PictureFile.h"

#include <algorithm>

#include "game/System/Core/Debug.h"
#include "game/misc/ByteOrder.h"
#include "platform/rw/core/RwStream.h"
#include "platform/rw/materials/RwImage.h"
#include "platform/rw/materials/RwRaster.h"

namespace HUD {

static RwRaster* CreateFromBuffer(std::span<const uint8_t> payload) {
    constexpr size_t kHeaderSize = 12;
    constexpr uint32_t kBlockDepth = 4, kBlockSide = 4;
    if (payload.size() < kHeaderSize) return nullptr;
    const uint32_t width = GetBE32(&payload[0]), height = GetBE32(&payload[4]), depth = GetBE32(&payload[8]);
    const auto blocks = payload.subspan(kHeaderSize);
    if (depth != kBlockDepth || width % kBlockSide || height % kBlockSide) return nullptr;
    // At 4 bits a pixel, 64 x 64 needs 2048 bytes. The 64-bit product keeps huge sizes from
    // wrapping round and passing the check below.
    const uint64_t size = uint64_t{width} * height / (8 / kBlockDepth);
    if (size > blocks.size()) return nullptr;

    RwRaster* raster =
        RwRasterCreate(static_cast<RwInt32>(width), static_cast<RwInt32>(height), kBlockDepth, rwRASTERTYPETEXTURE);
    if (!raster) return nullptr;
    raster->platformFormat = rwPLATFORMFORMATBLOCKS;
    raster->platformFlags |= 1;
    // The blocks go in as they are, without conversion; surplus bytes at the end of the file are
    // ignored.
    std::copy_n(blocks.begin(), size, RwRasterLock(raster, 0, rwRASTERLOCKWRITE | rwRASTERLOCKRAW));
    RwRasterUnlock(raster);
    return raster;
}

static RwRaster* CreateFromImage(std::span<const uint8_t> payload) {
    const RwMemory memory{const_cast<uint8_t*>(payload.data()), static_cast<RwUInt32>(payload.size())};
    RwStream* stream = RwStreamOpen(rwSTREAMMEMORY, rwSTREAMREAD, &memory);
    RwUInt32 length, version;
    RwImage* image = RwStreamFindChunk(stream, kRwImageChunk, &length, &version) ? RwImageStreamRead(stream) : nullptr;
    RwStreamClose(stream);
    if (!image) return nullptr;

    RwRaster* raster = nullptr;
    RwInt32 width, height, depth, flags;
    if (RwImageFindRasterFormat(image, rwRASTERTYPETEXTURE, &width, &height, &depth, &flags)) {
        raster = RwRasterCreate(width, height, depth, flags | rwRASTERTYPETEXTURE);
    }
    if (raster) RwRasterSetFromImage(raster, image);
    // The raster has pixels of its own by now, so the image goes whether or not a raster was made.
    RwImageDestroy(image);
    return raster;
}

RwRaster* ReadPictureFile(std::span<const uint8_t> file) {
    constexpr uint32_t kBlocksFollow = 666, kImageFollows = 0;
    if (file.size() < 4) return nullptr;
    const uint32_t format = GetBE32(file.data());
    RWS_ASSERT(format == kBlocksFollow || format == kImageFollows, "Wrong ID\n");
    return format == kBlocksFollow ? CreateFromBuffer(file.subspan(4)) : CreateFromImage(file.subspan(4));
}

}  // namespace HUD
