#pragma once

#include "platform/rw/draw/RwRenderState.h"

// Blends one colour over the whole picture, whatever the render states are; they stay so, but for the texture.
void CoverScreen(RwRGBA colour, RwBlendFunction source, RwBlendFunction destination);
