/*
 * Creates images of 32-bit pixels and moves them to and from streams. DescribeImage handles both
 * directions and holds streamed images to the size limits that RwImageCreate has. Whoever receives
 * an image owns it and releases it with RwImageDestroy.
 */
#include "platform/rw/materials/RwImage.h"

#include "platform/rw/core/ChunkIo.h"
#include "platform/rw/materials/RwRaster.h"

RwImage* RwImageCreate(RwInt32 width, RwInt32 height) {
    if (width < 1 || height < 1 || width > kRwMaxRasterSize || height > kRwMaxRasterSize) {
        return nullptr;
    }
    RwImage* image = new RwImage{width, height, 32, {}};
    image->pixels.resize(static_cast<size_t>(width) * height);
    return image;
}

void RwImageDestroy(RwImage* image) { delete image; }

static void DescribeImage(ChunkIo& io, RwImage& image) {
    io.Value(image.width);
    io.Value(image.height);
    io.Value(image.depth);
    io.Require(image.depth == 32 && image.width > 0 && image.height > 0 && image.width <= kRwMaxRasterSize &&
               image.height <= kRwMaxRasterSize);
    if (io.IsReading() && io.IsGood()) {
        const size_t count = static_cast<size_t>(image.width) * image.height;
        // Checked before the pixels get their memory, so a damaged header can't ask for more than
        // the stream holds: 64 by 64 needs 4096 pixels to be left.
        io.Require(count * sizeof(RwRGBA) <= io.BytesLeft());
        image.pixels.resize(io.IsGood() ? count : 0);
    }
    io.Bytes(image.pixels.data(), static_cast<RwUInt32>(image.pixels.size() * sizeof(RwRGBA)));
}

RwImage* RwImageStreamRead(RwStream* stream) {
    RwImage* image = new RwImage;
    ChunkIo io(stream, ChunkIo::kRead);
    DescribeImage(io, *image);
    if (!io.IsGood()) {
        delete image;
        return nullptr;
    }
    return image;
}

bool RwImageStreamWrite(const RwImage* image, RwStream* stream) {
    // The cast lets writing share DescribeImage, which resizes the pixels only when reading.
    return WriteChunk(stream, kRwImageChunk, [&](ChunkIo& io) { DescribeImage(io, const_cast<RwImage&>(*image)); });
}
