/*
 * Keeps a picture's levels as byte vectors that start out empty and get their storage from the
 * first RwRasterLock. RwRasterGetLevelSize works out from platformFormat and depth how many bytes
 * a level takes, and locking and decoding rely on it, so both fields must be settled before a
 * level is locked. Locking for writing raises version, while RwRasterGetPixels turns the stored
 * layout into r, g, b, a without changing the raster.
 */
#include "platform/rw/materials/RwRaster.h"

#include <algorithm>
#include <cstring>

#include "platform/gx/Texture.h"
#include "platform/rw/draw/RwDevice.h"
#include "platform/rw/draw/RwRenderState.h"
#include "platform/rw/materials/RwImage.h"

namespace {

// The palette bits are tested first, as they settle the depth whatever the pixel format says: PAL8
// together with 8888 gives 8.
RwInt32 DepthOf(RwInt32 flags) {
    if (flags & rwRASTERPALETTEMASK) {
        return flags & rwRASTERFORMATPAL8 ? 8 : 4;
    }
    switch (flags & rwRASTERFORMATMASK) {
        case rwRASTERFORMATLUM8:
            return 8;
        case rwRASTERFORMAT1555:
        case rwRASTERFORMAT565:
        case rwRASTERFORMAT4444:
        case rwRASTERFORMAT555:
        case rwRASTERFORMAT16:
            return 16;
        default:
            return 32;
    }
}

bool IsBlocks(const RwRaster& raster) { return raster.platformFormat == rwPLATFORMFORMATBLOCKS; }

}  // namespace

RwRaster* RwRasterCreate(RwInt32 width, RwInt32 height, RwInt32 depth, RwInt32 flags) {
    if (depth == 0) {
        depth = DepthOf(flags);
    }
    const bool known = depth == 4 || depth == 8 || depth == 16 || depth == 24 || depth == 32;
    if (!known || width < 1 || height < 1 || width > kRwMaxRasterSize || height > kRwMaxRasterSize) {
        return nullptr;
    }
    RwRaster* raster = new RwRaster;
    raster->width = width;
    raster->height = height;
    raster->depth = depth;
    raster->flags = flags;
    // The palette's size follows the flags, not the depth. Without a palette, 4 and 8 bits start
    // as intensities; the dictionary reader changes that afterwards for blocks.
    if (flags & rwRASTERPALETTEMASK) {
        raster->palette.resize(flags & rwRASTERFORMATPAL8 ? 256 : 16);
    } else if (depth <= 8) {
        raster->platformFormat = rwPLATFORMFORMATI8;
    }
    // Adds levels until the longer side has shrunk to 1: 64 x 16 gives 7, as 64 >> 6 is 1 and 64
    // >> 7 is 0.
    RwInt32 levels = 1;
    while (flags & rwRASTERFORMATMIPMAP && std::max(width, height) >> levels) {
        ++levels;
    }
    raster->levels.resize(levels);
    return raster;
}

void RwRasterDestroy(RwRaster* raster) {
    // A raster that is still bound must be unbound first, or the render state would keep a pointer
    // to freed memory.
    void* current = nullptr;
    RwRenderStateGet(rwRENDERSTATETEXTURERASTER, &current);
    if (current == raster) {
        RwRenderStateSet(rwRENDERSTATETEXTURERASTER, nullptr);
    }
    delete raster;
}

// The shorter side stays at 1 when the shift would make it 0: level 5 of 64 x 16 is 2 x 1.
RwInt32 RwRasterGetLevelWidth(const RwRaster* raster, RwInt32 level) { return std::max(raster->width >> level, 1); }
RwInt32 RwRasterGetLevelHeight(const RwRaster* raster, RwInt32 level) { return std::max(raster->height >> level, 1); }

size_t RwRasterGetLevelSize(const RwRaster* raster, RwInt32 level) {
    const size_t width = RwRasterGetLevelWidth(raster, level), height = RwRasterGetLevelHeight(raster, level);
    if (IsBlocks(*raster)) {
        // Partly covered blocks count as whole ones: 10 x 6 texels take 3 x 2 blocks, 48 bytes.
        return (width + 3) / 4 * ((height + 3) / 4) * 8;
    }
    return width * height * (raster->depth <= 8 ? 1 : 4);  // colours of 16 and 24 bits are kept as r, g, b, a too
}

RwInt32 RwRasterGetWidth(const RwRaster* raster) { return raster->width; }
RwInt32 RwRasterGetHeight(const RwRaster* raster) { return raster->height; }
RwInt32 RwRasterGetNumLevels(const RwRaster* raster) { return static_cast<RwInt32>(raster->levels.size()); }
RwInt32 RwRasterGetStride(const RwRaster* raster) { return raster->width * (raster->depth <= 8 ? 1 : 4); }
RwInt32 RwRasterGetType(const RwRaster* raster) { return raster->flags & rwRASTERTYPEMASK; }

RwUInt8* RwRasterLock(RwRaster* raster, RwInt32 level, RwInt32 mode) {
    if (level < 0 || level >= RwRasterGetNumLevels(raster)) {
        return nullptr;
    }
    std::vector<RwUInt8>& bytes = raster->levels[level];
    // The first lock allocates the level, filled with zeros. Later ones find the size unchanged,
    // so the bytes and their address stay. version grows here already, since RwRasterUnlock does
    // nothing.
    bytes.resize(RwRasterGetLevelSize(raster, level));
    raster->version += mode & rwRASTERLOCKWRITE ? 1 : 0;
    return bytes.data();
}

void RwRasterUnlock(RwRaster*) {}

RwRGBA* RwRasterLockPalette(RwRaster* raster, RwInt32 mode) {
    raster->version += mode & rwRASTERLOCKWRITE ? 1 : 0;
    return raster->palette.empty() ? nullptr : raster->palette.data();
}

RwRaster* RwRasterSetFromImage(RwRaster* raster, const RwImage* image) {
    if (raster->width != image->width || raster->height != image->height || raster->depth <= 8) {
        return nullptr;
    }
    RwUInt8* pixels = RwRasterLock(raster, 0, rwRASTERLOCKWRITE);
    // The byte count comes from the raster, so the image must really hold width * height pixels.
    // Smaller levels aren't rebuilt from the new picture.
    std::memcpy(pixels, image->pixels.data(), raster->levels[0].size());
    RwRasterUnlock(raster);
    return raster;
}

bool RwImageFindRasterFormat(const RwImage* image, RwInt32 type, RwInt32* width, RwInt32* height, RwInt32* depth,
                             RwInt32* flags) {
    *width = image->width;
    *height = image->height;
    *depth = 32;
    *flags = type | rwRASTERFORMAT8888;
    return true;
}

std::vector<RwRGBA> RwRasterGetPixels(const RwRaster* raster, RwInt32 level) {
    if (level < 0 || level >= RwRasterGetNumLevels(raster)) {
        return {};
    }
    const RwInt32 width = RwRasterGetLevelWidth(raster, level), height = RwRasterGetLevelHeight(raster, level);
    std::vector<RwRGBA> pixels(static_cast<size_t>(width) * height);
    if (raster->levels[level].size() < RwRasterGetLevelSize(raster, level)) {
        return pixels;  // nobody has written it
    }
    const RwUInt8* bytes = raster->levels[level].data();
    // Blocks are tested before the depth, because such a raster can have a depth of 4 and would
    // pass for intensities.
    if (IsBlocks(*raster)) {
        gx::decodeBlocks(bytes, width, height, &pixels[0].red);
    } else if (!raster->palette.empty()) {
        // Indices beyond the palette take its last entry: with 16 colours, 200 reads entry 15.
        const size_t last = raster->palette.size() - 1;
        std::transform(bytes, bytes + pixels.size(), pixels.begin(),
                       [&](RwUInt8 index) { return raster->palette[std::min<size_t>(index, last)]; });
    } else if (raster->depth <= 8) {
        std::transform(bytes, bytes + pixels.size(), pixels.begin(), [](RwUInt8 i) { return RwRGBA{i, i, i, i}; });
    } else {
        std::memcpy(pixels.data(), bytes, pixels.size() * sizeof(RwRGBA));
    }
    return pixels;
}

void RwRasterShowRaster(RwRaster* raster) { RwGetDevice().show(raster); }
