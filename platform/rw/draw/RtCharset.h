// Plain text in the camera's picture, for developers: letters of one size on a coloured ground.
#pragma once

#include "platform/rw/math/RwTypes.h"

struct RtCharset;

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

// Keeps the text until the next flush, which draws it: pixels from the top left corner. Unknown letters are filled
// boxes.
void RtCharsetPrint(RtCharset* charset, const char* text, RwInt32 x, RwInt32 y);
void RtCharsetFlush(RtCharset* charset);
