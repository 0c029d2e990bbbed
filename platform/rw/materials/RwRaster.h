// A picture for drawing: the pixels of its levels in memory, and what the drawing side keeps of them.
//
// Locking a level gives its pixels in rows from the top: r, g, b, a for 32-bit rasters, one byte (an intensity, or an
// index into the palette) for 8-bit and palettised ones, blocks as they are for block formats. Unlocking after writing
// makes the next draw take the new pixels. A camera texture has no pixels in memory until somebody locks it.
#pragma once

#include <vector>

#include "platform/rw/core/RwResources.h"

struct RwImage;

inline constexpr RwInt32 kRwMaxRasterSize = 4096;

enum RwRasterFlag : RwInt32 {
    rwRASTERTYPENORMAL = 0,
    rwRASTERTYPEZBUFFER = 1,
    rwRASTERTYPECAMERA = 2,
    rwRASTERTYPETEXTURE = 4,
    rwRASTERTYPECAMERATEXTURE = 5,
    rwRASTERTYPEMASK = 7,

    rwRASTERFORMATDEFAULT = 0,  // with 8 bits: an intensity
    rwRASTERFORMAT1555 = 0x100,
    rwRASTERFORMAT565 = 0x200,
    rwRASTERFORMAT4444 = 0x300,
    rwRASTERFORMATLUM8 = 0x400,
    rwRASTERFORMAT8888 = 0x500,
    rwRASTERFORMAT888 = 0x600,
    rwRASTERFORMAT16 = 0x700,
    rwRASTERFORMAT24 = 0x800,
    rwRASTERFORMAT555 = 0xA00,
    rwRASTERFORMATPAL8 = 0x2000,
    rwRASTERFORMATPAL4 = 0x4000,
    rwRASTERFORMATMIPMAP = 0x8000,
    rwRASTERFORMATMASK = 0x0F00,
    rwRASTERPALETTEMASK = 0x6000,
};

enum RwRasterLockMode { rwRASTERLOCKREAD = 1, rwRASTERLOCKWRITE = 2, rwRASTERLOCKRAW = 4 };

// The graphics chip's own formats: `platformFormat` of a raster, as the texture overviews name them.
enum RwPlatformFormat : RwUInt32 {
    rwPLATFORMFORMATI8 = 1,
    rwPLATFORMFORMATRGBA8 = 6,
    rwPLATFORMFORMATBLOCKS = 14,  // 4 x 4 texels in 8 bytes: two 5-6-5 colours, 16 two-bit weights
};

struct RwRaster {
    RwInt32 width = 0, height = 0, depth = 0;
    RwInt32 offsetX = 0, offsetY = 0;
    RwInt32 flags = 0;  // type, pixel format and palette bits
    RwUInt32 platformFormat = rwPLATFORMFORMATRGBA8, platformFlags = 0;
    std::vector<std::vector<RwUInt8>> levels;
    std::vector<RwRGBA> palette;
    RwUInt32 version = 0;   // grows with each change of the pixels
    RwResEntryPtr texture;  // the drawing side's
};

// Null for sizes outside 1 to 4096 and unknown depths. Depth 0 is that of the format.
RwRaster* RwRasterCreate(RwInt32 width, RwInt32 height, RwInt32 depth, RwInt32 flags);
void RwRasterDestroy(RwRaster* raster);

// A level that holds the raster's pixels in half the size, and so on down to a single texel.
RwInt32 RwRasterGetLevelWidth(const RwRaster* raster, RwInt32 level);
RwInt32 RwRasterGetLevelHeight(const RwRaster* raster, RwInt32 level);

size_t RwRasterGetLevelSize(const RwRaster* raster, RwInt32 level);  // in bytes, as it is locked

RwInt32 RwRasterGetWidth(const RwRaster* raster);
RwInt32 RwRasterGetHeight(const RwRaster* raster);
RwInt32 RwRasterGetNumLevels(const RwRaster* raster);
RwInt32 RwRasterGetStride(const RwRaster* raster);  // bytes from row to row in level 0
RwInt32 RwRasterGetType(const RwRaster* raster);

// Null for a level that the raster doesn't have. `mode` is made of RwRasterLockModes.
RwUInt8* RwRasterLock(RwRaster* raster, RwInt32 level, RwInt32 mode);
void RwRasterUnlock(RwRaster* raster);
RwRGBA* RwRasterLockPalette(RwRaster* raster, RwInt32 mode);  // 16 or 256 entries; null without a palette

// Copies the picture into level 0; null when their sizes differ or the raster isn't a 32-bit one.
RwRaster* RwRasterSetFromImage(RwRaster* raster, const RwImage* image);
// What a raster of the type needs to take the picture; false when no raster can.
bool RwImageFindRasterFormat(const RwImage* image, RwInt32 type, RwInt32* width, RwInt32* height, RwInt32* depth,
                             RwInt32* flags);
// A level as r, g, b, a, whatever its format. An intensity fills all four.
std::vector<RwRGBA> RwRasterGetPixels(const RwRaster* raster, RwInt32 level);

// Puts a camera's picture on the screen.
void RwRasterShowRaster(RwRaster* raster);
