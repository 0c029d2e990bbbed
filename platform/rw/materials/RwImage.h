// A picture in memory: rows of r, g, b, a from the top.
#pragma once

#include <vector>

#include "platform/rw/math/RwTypes.h"

struct RwStream;

inline constexpr RwUInt32 kRwImageChunk = 0x18;

struct RwImage {
    RwInt32 width = 0, height = 0;
    RwInt32 depth = 32;
    std::vector<RwRGBA> pixels;
};

RwImage* RwImageCreate(RwInt32 width, RwInt32 height);  // black and transparent; null for sizes outside 1 to 4096
void RwImageDestroy(RwImage* image);

// Both begin with the chunk's content, behind its header. Null or false when it is damaged or can't be written.
RwImage* RwImageStreamRead(RwStream* stream);
bool RwImageStreamWrite(const RwImage* image, RwStream* stream);  // writes the header too
