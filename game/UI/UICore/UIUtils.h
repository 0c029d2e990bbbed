// Small things that menus and messages share: boxes on the screen, and the mapping from the artists' pictures to it.
#pragma once

#include "platform/rw/draw/RwIm2D.h"

struct RwTexture;

namespace UI {

bool InWideScreen();
// From the artists' 910 by 512, of which a 4:3 screen shows the middle, to 512 by 448.
void MapToDisplay(float& x, float& y, float& width, float& height);

namespace Utils {

// Four vertices for a triangle strip: top left, bottom left, top right, bottom right.
void InitailiseIM2DBox(RwIm2DVertex* vertices, float x, float y, float width, float height, float z, float recipZ,
                       RwRGBA colour, float u, float v, float uSpan, float vSpan, bool mapToDisplay);
void RenderIM2DBox(const RwIm2DVertex* vertices, int count);
void SetTextureRaster(RwTexture* texture);  // clamped; null for none

}  // namespace Utils
}  // namespace UI
