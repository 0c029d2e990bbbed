// Plain text in the camera's picture, for developers: letters of one size on a coloured ground.
#pragma once

#include "platform/rw/math/RwTypes.h"

struct RtCharset;

inline constexpr RwInt32 kRtCharsetWidth = 8, kRtCharsetHeight = 14;  // of a letter's box, in pixels

struct RtCharsetDesc {
    RwInt32 width, height;  // of a letter on the screen
    RwInt32 width_internal, height_internal;
    RwInt32 count;                  // of letters, from the space on
    RwInt32 tilewidth, tileheight;  // of its raster, in letters
};

bool RtCharsetOpen();
void RtCharsetClose();
RtCharset* RtCharsetCreate(const RwRGBA* foreColor, const RwRGBA* backColor);
void RtCharsetDestroy(RtCharset* charset);
const RtCharsetDesc* RtCharsetGetDesc(const RtCharset* charset);
// Whether the letter covers this pixel of its box, for who draws without the graphics chip.
bool RtCharsetHasPixel(char letter, RwInt32 x, RwInt32 y);

// Keeps the text until the next flush, which draws it: pixels from the top left corner. Unknown letters are filled
// boxes.
void RtCharsetPrint(RtCharset* charset, const char* text, RwInt32 x, RwInt32 y);
void RtCharsetFlush(RtCharset* charset);
